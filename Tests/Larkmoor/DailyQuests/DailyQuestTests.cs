using Larkmoor.DailyQuests;


namespace Larkmoor.Tests;

/// <summary>The tasks of the day: which there are, and what becomes of them.</summary>
public sealed class DailyQuestTests : EconomyTest
{
    private const string Pearl = "Items.Others.Pearl";

    private static DailyQuestController Tasks => DailyQuestController.Instance;
    private static RepeatedDailyQuest Shell => Tasks.Quests.OfType<RepeatedDailyQuest>().Single();
    private static List<BaseDailyQuest> Small => Tasks.Quests.FindAll(static task => task is not RepeatedDailyQuest);

    /// <summary>So many tasks that each ask for three albums.</summary>
    private void Begin(int tasks)
    {
        Host.DeviceTime = new DateTime(2026, 5, 4, 11, 0, 0);
        EconomyTest.Begin([
            (Pearl, """{ "$type": "Item", "MaxCountInInventory": -1 }"""),
            ("Settings.GameSettingsModel", """{ "$type": "GameSettings", "DailyQuestsButtonMinLevel": 1 }"""),
            ("Locations.Attic", """{ "$type": "Location", "GameType": "HO" }"""),
            (DailyQuestSettings.DataPath, """{ "$type": "DailyQuestSettings", "DailyQuestNum": 2, "Duration": 7 }"""),
            ("DailyQuests.Shell", $$"""
                { "$type": "PearlQuest", "ResetInterval": 1, "PoolCount": 0, "RewardsByLevels": [[{ "ItemName": "Items.Rope", "Count": 1 }], [{ "ItemName": "Items.Lamp", "Count": 1 }]],
                  "MiniQuest": { "$type": "FindItemWithDestroyMiniQuest", "Target": 4, "ItemToFind": { "ItemName": "{{Pearl}}" } } }
                """),
            .. Enumerable.Range(0, tasks).Select(static i => ($"DailyQuests.Albums{i}", """{ "$type": "DailyQuest", "MiniQuest": { "$type": "CollectionsMiniQuest", "Target": 3 } }""")),
        ]);
    }

    private static void HandIn(int albums)
    {
        for (var i = 0; i < albums; i++) GameController.Instance.Notify(null, GameController.EventType.CollectionCompleted);
    }

    [Fact]
    public void TheDayTurnsWhileTheGameRunsAndWhileItIsClosed()
    {
        Begin(5);
        Assert.Equal(3, Tasks.Quests.Count);
        HandIn(2);
        PlayerController.Instance.Inventory.AddInventoryItem(Pearl, 3, false);
        Close(TimeSpan.FromMinutes(30));
        Assert.Equal((4, 3), (Small.Sum(static t => t.DailyQuestData.Counter), Shell.DailyQuestData.Counter));

        var news = 0;
        Tasks.OnDailyQuestsListUpdate += () => news++;
        Host.Step(31, 60);
        Assert.Equal((1, 2, 0, 0), (news, Small.Count, Small.Sum(static t => t.DailyQuestData.Counter), Held(Pearl)));

        HandIn(1);
        Close(TimeSpan.FromDays(7));
        Assert.Equal((2, 0), (Small.Count, Small.Sum(static t => t.DailyQuestData.Counter)));
        Close(TimeSpan.FromDays(-3));  // a clock set back brings no second day
        HandIn(1);
        Tasks.UpdateDailyQuests();
        Assert.Equal(2, Small.Sum(static t => t.DailyQuestData.Counter));
    }

    [Fact]
    public void TheShellPaysAsksForMoreAndKeepsWhatIsLeft()
    {
        Begin(2);
        PlayerController.Instance.Inventory.AddInventoryItem(Pearl, 7, false);
        var shell = Shell;
        Assert.Equal((true, "Items.Rope"), (shell.IsDone(), shell.CurRewards[0].ItemName));
        shell.Complete();
        Assert.Same(shell, Tasks.DoneQuest(shell));
        Assert.Equal((2, 8, 3, 3, false, "Items.Lamp"), (shell.Level, shell.Target, shell.DailyQuestData.Counter, Held(Pearl), shell.IsDone(), shell.CurRewards[0].ItemName));
    }

    [Fact]
    public void ATaskGoesOnlyWhenAnotherComes()
    {
        Begin(2);
        var listed = Small;
        Assert.Null(Tasks.UpdateQuest(listed[0]));  // all there are stand in the list
        Assert.Equal(listed, Small);

        Begin(3);
        var gone = Small[0];
        Assert.NotNull(Tasks.UpdateQuest(gone));
        Assert.Null(Tasks.UpdateQuest(gone));
        Assert.Equal((2, false), (Small.Count, Small.Contains(gone)));
    }

    [Fact]
    public void OneEventThatCompletesTwoTellsOnce()
    {
        Begin(2);
        var told = 0;
        Tasks.OnDailyQuestComplete += () => told++;
        HandIn(5);
        Assert.Equal((1, 3, true), (told, Small[0].DailyQuestData.Counter, Tasks.UncheckedNewDayQuestNewDailyQuestComplete));
    }

    [Fact]
    public void APassHoldsItsDaysFromTheLastOne()
    {
        Begin(0);
        Assert.False(Tasks.Settings.IsVip);
        Tasks.Settings.SetVip();
        Host.DeviceTime += TimeSpan.FromDays(5);
        Host.Step();
        Tasks.Settings.SetVip();
        Assert.Equal(7, Tasks.Settings.TimeTillVipPassEnd / 86_400_000.0, 0.001);
    }

    /// <summary>Each kind hears of its own event, and of no other.</summary>
    [Fact]
    public void EveryKindCountsItsOwnEvent()
    {
        Begin(0);
        var (album, place, monster) = (new CollectionModel(), Get<LocationModel>("Locations.Attic"), new NPCModel());
        place.HOData.CurrentMode = new();
        Dictionary<Type, (object? Source, GameController.EventType Event, int Adds)> counted = new()
        {
            [typeof(CollectionsMiniQuest)] = (album, GameController.EventType.CollectionCompleted, 1),
            [typeof(CompleteDailyTaskMiniQuest)] = (null, GameController.EventType.DailyTaskCompleted, 1),
            [typeof(CompleteHOWithAnomalyMiniQuest)] = (place, GameController.EventType.HOCompleted, 1),
            [typeof(CompleteQuestMiniQuest)] = (new QuestModel("A"), GameController.EventType.QuestCompleted, 1),
            [typeof(CompleteTournamentTaskMiniQuest)] = (new QuestSetController.QuestUniqueTask(), GameController.EventType.TournamentTaskCompleted, 1),
            [typeof(CraftMiniQuest)] = (null, GameController.EventType.ItemWasCrafted, 1),
            [typeof(DressMiniQuest)] = (new InventoryModel.Item(new ClothingItemModel(), 1), GameController.EventType.ItemWasFound, 1),
            [typeof(EarnExpMiniQuest)] = (new PlayerController.PlayerParameterDiff(PlayerInfoModel.ParameterType.XP, 40), GameController.EventType.PlayerParameterChanged, 40),
            [typeof(HouseMiniQuest)] = (null, GameController.EventType.PlayerRoomSlotWasOpened, 1),
            [typeof(InviteFriendMiniQuest)] = (null, GameController.EventType.InviteFriendByCode, 1),
            [typeof(KillMiniQuest)] = (monster, GameController.EventType.MonsterKilled, 1),
            [typeof(MakeFriendsMiniQuest)] = (new InGameDynDataWrapper<int>(2), GameController.EventType.FriendAdded, 2),
            [typeof(MiniGameMiniQuest)] = (place, GameController.EventType.HOCompleted, 1),
            [typeof(NewLevelMiniQuest)] = (new PlayerController.PlayerParameterDiff(PlayerInfoModel.ParameterType.Level, 2), GameController.EventType.PlayerParameterChanged, 2),
            [typeof(RechargeClothMiniQuest)] = (null, GameController.EventType.RechargeCloth, 1),
            [typeof(RequestGiftMiniQuest)] = (null, GameController.EventType.GiftRequested, 1),
            [typeof(SaveBattleLivesMiniQuest)] = (new Vital(3, 5), GameController.EventType.BattleWon, 3),
            [typeof(ScratchCardUseMiniQuest)] = (null, GameController.EventType.ScratchCardUse, 1),
            [typeof(SendChatMessageMiniQuest)] = (new ChatMessage(), GameController.EventType.SendChatMessage, 1),
            [typeof(SendStickerMiniQuest)] = (new ChatMessage { ChatMessageEnum = ChatMessage.ChatMessageType.StickerChatMessage }, GameController.EventType.SendChatMessage, 1),
            [typeof(SendGiftMiniQuest)] = (null, GameController.EventType.GiftSent, 1),
            [typeof(TournamentPointsMiniQuest)] = (12, GameController.EventType.TournamentPointsChanged, 12),
            [typeof(UseEnergyDrinkMiniQuest)] = (new EnergyItemModel(), GameController.EventType.ItemWasUsed, 1),
        };
        foreach (var (type, (source, own, adds)) in counted)
        {
            var kind = (MiniQuest)Activator.CreateInstance(type)!;
            kind.Target = adds;
            kind.Init(Get<ItemModel>("Items.Rope"));
            kind.Start();
            foreach (var other in counted.Values.Where(o => o.Event != own)) Assert.False(kind.OnNotify(other.Source, other.Event), type.Name);
            Assert.Equal((type, 0), (type, kind.Counter));
            Assert.True(kind.OnNotify(source, own), type.Name);
            Assert.Equal((type, adds, true), (type, kind.Counter, kind.IsDone()));
        }
    }
}

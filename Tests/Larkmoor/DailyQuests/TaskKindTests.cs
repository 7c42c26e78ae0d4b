/*
 * Holds a table of the kinds of mini-quest against a table of what can happen in the game.
 * Happenings makes the source and type of each event; Kinds says which of them count for a task,
 * by how much, and who is offered it. One test sends each happening to each kind, another applies
 * the changes listed under Offer and reads Available after each. Both need BeginTown first,
 * because the tables look models up in the loaded town. Time left on the clock and spent coins
 * hang on more than one event and have tests of their own.
 */
using Larkmoor.DailyQuests;
using static Larkmoor.Economy.GameController;
using static Larkmoor.Models.PlayerInfoModel;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.Tests;

/// <summary>All kinds of small tasks: what counts for each, and who is offered it.</summary>
public sealed class TaskKindTests : EconomyTest
{
    private const string Attic = "Locations.Attic", Hat = "Items.Clothes.Female.Hat", Charm = "Items.Amulets.Charm", Moss = "NPC.Enemies.Fairy.Moss", Pearl = "Items.Others.Pearl";

    /// <summary>
    /// A hint without a game behind it, used as the source of HintWasUsed. It finishes at once, so
    /// nothing is left waiting.
    /// </summary>
    private sealed class Tool() : HOHint(null)
    {
        public override void StartHint(Action finish) => finish();
        public override void FinishHint() { }
        public override void Dispose() { }
    }

    /// <summary>
    /// Adds nothing to BaseGame: Finish needs a game only to carry the clock.
    /// </summary>
    private sealed class Round : BaseGame;

    /// <param name="Task">At the target that its happenings reach.</param>
    /// <param name="Counts">The happenings that count, with what each adds; no other does.</param>
    private sealed record Kind(MiniQuest Task, params (string Happening, int Adds)[] Counts)
    {
        /// <summary>Whether somebody new is offered the task, and whether they are after each change. Without any, everybody always is.</summary>
        public (bool Newcomer, (Action Change, bool Offered)[] Later) Offer { get; init; } = (true, []);

        /// <summary>Tells even when an event leads past the target.</summary>
        public bool TellsBeyond { get; init; }
    }

    /// <summary>
    /// The gates for crafting, mahjong, the attic, the booth and the charm stand at level 3, so
    /// that Rise opens them in one go. Models come in pairs where a task has to tell them apart: a
    /// place with a clock and one without, a fairy and a ghost, a hat for each sex, a slot with a
    /// price and one whose PriceResource is None.
    /// </summary>
    private static void BeginTown() => Begin(
        ("Settings.GameSettingsModel", """{ "$type": "GameSettings", "craftPlayerLevel": 3 }"""),
        ("Settings.MahjongSettingsModel", """{ "$type": "Mahjong", "minLevelForMahjong": 3 }"""),
        ("Map.Tower", """{ "$type": "Sector", "Locations": ["Locations.Attic", "Locations.Booth"] }"""),
        (Attic, """{ "$type": "Location", "neededLevel": 3, "timeModeValues": { "0": 100 }, "LocationLevels": { "LocLevels": [{ "Level": 0 }] } }"""),
        ("Locations.Cellar", """{ "$type": "Location", "LocationLevels": { "LocLevels": [{ "Level": 0 }] } }"""),
        ("Locations.Booth", """{ "$type": "Location", "GameType": 0, "MiniGameType": 4, "neededLevel": 3 }"""),
        (Pearl, """{ "$type": "Item", "MaxCountInInventory": -1 }"""),
        (Hat, """{ "$type": "Clothing", "Type": 9, "ExpInc": 0.1 }"""),
        ("Items.Clothes.Male.Hat", """{ "$type": "Clothing", "Type": 9 }"""),
        (Charm, """{ "$type": "FactorAmulet", "LifeTime": 600, "NeededLevel": 3 }"""),
        ("Items.Amulets.Bell", """{ "$type": "FactorAmulet", "LifeTime": 600 }"""),
        (Moss, """{ "$type": "Character", "Type": 0 }"""), ("NPC.Enemies.Ghost.Sheet", """{ "$type": "Character", "Type": 0 }"""),
        ("PlayerRooms.Hall", """{ "$type": "Room", "Location": "Locations.Attic" }"""), ("PlayerRooms.Hall.Shelf", """{ "$type": "Slot", "Items": ["Items.Rope"] }"""),
        ("PlayerRooms.Hall.Door", """{ "$type": "Slot", "Items": ["Items.Rope"], "PriceResource": "None" }"""));

    /// <summary>
    /// Sets experience rather than the level, so the level rises in the game's own way.
    /// </summary>
    private static void Rise() => Player.Experience = Player.Settings!.GetXPForLevel(3);

    /// <summary>What can happen in the game, with all that only differs in a detail.</summary>
    private static Dictionary<string, (Func<object?> Source, EventType Event)> Happenings() => new()
    {
        ["an album"] = (static () => new CollectionModel(), EventType.CollectionCompleted),
        ["a task"] = (static () => null, EventType.DailyTaskCompleted),
        ["the attic by night, against time"] = (static () => Finish(Attic, [SceneModifier.HOClassicGame, SceneModifier.HONightGame]), EventType.HOCompleted),
        ["the cellar"] = (static () => Finish("Locations.Cellar", [SceneModifier.HOClassicGame]), EventType.HOCompleted),
        ["a booth"] = (static () => Finish("Locations.Booth", []), EventType.HOCompleted),
        ["a lost round"] = (static () => Get<LocationModel>(Attic), EventType.HOFailed),
        ["a quest"] = (static () => new QuestModel("A"), EventType.QuestCompleted),
        ["a quest behind the scenes"] = (static () => new QuestModel("B") { Visible = false }, EventType.QuestCompleted),
        ["a quest in time"] = (static () => new QuestModel("C") { Lifetime = 60 }, EventType.QuestCompleted),
        ["a tournament's task"] = (static () => new QuestSetController.QuestUniqueTask(), EventType.TournamentTaskCompleted),
        ["12 cups"] = (static () => 12, EventType.TournamentPointsChanged),
        ["a thing made"] = (static () => new CraftModel(), EventType.ItemWasCrafted),
        ["a hat"] = (static () => new InventoryModel.Item(Get<ItemModel>(Hat), 1), EventType.ItemWasFound),
        ["7 ropes"] = (static () => Item("Rope", 7), EventType.ItemWasFound),
        ["4 pearls"] = (static () => new InventoryModel.Item(Get<ItemModel>(Pearl), 4), EventType.ItemWasFound),
        ["40 experience"] = (static () => new PlayerController.PlayerParameterDiff(ParameterType.XP, 40), EventType.PlayerParameterChanged),
        ["2 levels"] = (static () => new PlayerController.PlayerParameterDiff(ParameterType.Level, 2), EventType.PlayerParameterChanged),
        ["5 coins"] = (static () => new PlayerController.PlayerParameterDiff(ParameterType.Coins, 5), EventType.PlayerParameterChanged),
        ["a shelf"] = (static () => null, EventType.PlayerRoomSlotWasOpened),
        ["an invitation"] = (static () => null, EventType.InviteFriendByCode),
        ["2 friends"] = (static () => new InGameDynDataWrapper<int>(2), EventType.FriendAdded),
        ["a fairy beaten"] = (static () => Get<NPCModel>(Moss), EventType.MonsterKilled),
        ["a fairy called"] = (static () => Get<NPCModel>(Moss), EventType.MonsterSummoned),
        ["a ghost called"] = (static () => Get<NPCModel>("NPC.Enemies.Ghost.Sheet"), EventType.MonsterSummoned),
        ["a duel with 3 lives left"] = (static () => new Vital(3, 5), EventType.BattleWon),
        ["a charged hat"] = (static () => Get<ClothingItemModel>(Hat), EventType.RechargeCloth),
        ["a gift asked for"] = (static () => Get<ItemModel>("Items.Rope"), EventType.GiftRequested),
        ["a gift given"] = (static () => Get<ItemModel>("Items.Rope"), EventType.GiftSent),
        ["a scratch card"] = (static () => null, EventType.ScratchCardUse),
        ["a line"] = (static () => new ChatMessage(), EventType.SendChatMessage),
        ["a sticker"] = (static () => new ChatMessage { ChatMessageEnum = ChatMessage.ChatMessageType.StickerChatMessage }, EventType.SendChatMessage),
        ["a charm"] = (static () => Get<ItemModel>(Charm), EventType.ItemWasUsed),
        ["a bell"] = (static () => Get<ItemModel>("Items.Amulets.Bell"), EventType.ItemWasUsed),
        ["a drink"] = (static () => new EnergyItemModel(), EventType.ItemWasUsed),
        ["a tool"] = (static () => new Tool(), EventType.HintWasUsed),
    };

    /// <summary>
    /// Builds new tasks at each call, so the state of one run does not reach the next. Since it
    /// looks up models while it runs, the town has to be loaded before the result is enumerated.
    /// </summary>
    private static IEnumerable<Kind> Kinds()
    {
        // These must match the keys in Happenings letter by letter. A name that matches none is
        // never looked up, and the happening it meant is then expected to add 0.
        const string Night = "the attic by night, against time", Cellar = "the cellar", Booth = "a booth";
        yield return new(new CollectionsMiniQuest(), ("an album", 1));
        yield return new(new CompleteDailyTaskMiniQuest(), ("a task", 1));
        // Level alone is not enough here: the attic must also be in night mode, which Finish sets.
        // An item that the attic still needs then takes the offer back.
        yield return new(new CompleteHOWithAnomalyMiniQuest { SceneModifiers = [SceneModifier.HONightGame] }, (Night, 1))
        {
            Offer = (false, [(Rise, false), (static () => Finish(Attic, [SceneModifier.HOClassicGame, SceneModifier.HONightGame]), true),
                (static () => Get<LocationModel>(Attic).LocationData.AddItemNeeded(Item("Lamp")), false)]),
        };
        yield return new(new CompleteLocationMiniQuest { LocationPath = Attic }, (Night, 1)) { Offer = (false, [(Rise, true)]) };
        // Hidden quests and quests with a lifetime raise the same event but must not count.
        yield return new(new CompleteQuestMiniQuest(), ("a quest", 1));
        yield return new(new CompleteTournamentTaskMiniQuest(), ("a tournament's task", 1)) { Offer = (false, []) };
        yield return new(new TournamentPointsMiniQuest(), ("12 cups", 12)) { Offer = (false, []), TellsBeyond = true };
        yield return new(new CraftMiniQuest(), ("a thing made", 1)) { Offer = (false, [(Rise, true)]) };
        // Owning the female hat ends the offer although the male one is still missing, so only
        // clothes for the player's own sex matter.
        yield return new(new DressMiniQuest(), ("a hat", 1)) { Offer = (true, [(static () => Inventory.AddInventoryItem(Hat, 1, false), false)]) };
        yield return new(new EarnExpMiniQuest(), ("40 experience", 40));
        yield return new(new NewLevelMiniQuest(), ("2 levels", 2));
        // Needs both a place that contains the rope and the level to enter it; the first change
        // alone leaves the offer closed.
        yield return new(new FindItemMiniQuest { ItemToFind = Item("Rope") }, ("7 ropes", 7))
        {
            Offer = (false, [(static () => Get<LocationModel>(Attic).LocationData.ContainingItems.Add(Item("Rope")), false), (Rise, true)]), TellsBeyond = true,
        };
        yield return new(new FindItemWithDestroyMiniQuest { ItemToFind = new(Get<ItemModel>(Pearl), 1) }, ("4 pearls", 4)) { TellsBeyond = true };
        // Needs the room unlocked and the level of its location. Once the shelf is open the offer
        // ends, though the door is still shut: a slot with no price resource is nothing to open.
        yield return new(new HouseMiniQuest(), ("a shelf", 1))
        {
            Offer = (false, [(static () => Get<PlayerRoomModel>("PlayerRooms.Hall").Data.State = PlayerRoomData.StateType.Unlocked, false), (Rise, true),
                (static () => Get<PlayerRoomSlotModel>("PlayerRooms.Hall.Shelf").Data!.IsUnlocked = true, false)]),
        };
        yield return new(new InviteFriendMiniQuest(), ("an invitation", 1));
        yield return new(new MakeFriendsMiniQuest(), ("2 friends", 2));
        yield return new(new KillMiniQuest(), ("a fairy beaten", 1)) { Offer = (false, [(static () => Player.SummoningEnabled = true, true)]) };
        // Summoning must be enabled and a monster of the wanted group must be in the history
        // before the task can be done.
        yield return new(new SummonMonstersMiniQuest { TargetMonsterGroup = "Fairy" }, ("a fairy called", 1))
        {
            Offer = (false, [(static () => Player.SummoningEnabled = true, false), (static () => GameController.Instance.QuestMonstersHistory.Add(Moss), true)]),
        };
        // The group None takes whichever monster is called, so the ghost counts here and not
        // above.
        yield return new(new SummonMonstersMiniQuest { TargetMonsterGroup = "None" }, ("a fairy called", 1), ("a ghost called", 1)) { Offer = (false, []) };
        // Adds the lives left, 3 of 5, and not one for the battle.
        yield return new(new SaveBattleLivesMiniQuest(), ("a duel with 3 lives left", 3)) { TellsBeyond = true };
        // Without a type set, the searches in the attic and the cellar count and the booth does
        // not; with Pairs it is the other way round.
        yield return new(new MiniGameMiniQuest(), (Night, 1), (Cellar, 1));
        yield return new(new MiniGameMiniQuest { MiniGameType = MiniGameType.Pairs }, (Booth, 1)) { Offer = (false, [(Rise, true)]) };
        yield return new(new MiniGameMiniQuest { MiniGameType = MiniGameType.Mahjong }) { Offer = (false, [(Rise, true)]) };
        // There must be something to charge: the offer opens when the hat is worn and closes once
        // it is charged.
        yield return new(new RechargeClothMiniQuest { Target = 1 }, ("a charged hat", 1))
        {
            Offer = (false, [(static () => Player.SetDressed(ItemModel.ItemType.AvatarHat, Hat), true), (static () => ClothRechargeController.Recharge(Get<ClothingItemModel>(Hat), 60_000, false), false)]),
        };
        yield return new(new RequestGiftMiniQuest(), ("a gift asked for", 1));
        yield return new(new SendGiftMiniQuest(), ("a gift given", 1));
        // The 42.9 seconds left count as 42 whole ones. The cellar has no time values, so winning
        // there adds nothing although the same timer is set.
        yield return new(new SaveGameTimeMiniQuest(), (Night, 42)) { TellsBeyond = true };
        yield return new(new ScratchCardUseMiniQuest(), ("a scratch card", 1));
        yield return new(new SendChatMessageMiniQuest(), ("a line", 1));
        yield return new(new SendStickerMiniQuest(), ("a sticker", 1));
        yield return new(new SpendMoneyMiniQuest());  // looks into the purse
        // The charm has to be within the player's level and not already at work.
        yield return new(new UseAmuletMiniQuest { ItemToUse = new(Get<ItemModel>(Charm), 1) }, ("a charm", 1))
        {
            Offer = (false, [(Rise, true), (static () => PlayerController.Instance.Modifiers.UseAmulet(Get<AmuletItemModel>(Charm)), false)]),
        };
        // With None as its item, the task takes either amulet; the energy drink comes with the
        // same event and still does not count.
        yield return new(new UseAmuletMiniQuest { ItemToUse = new() { ItemName = "None" } }, ("a charm", 1), ("a bell", 1));
        // A newcomer has full energy and no use for a drink; one point less is enough for the
        // offer.
        yield return new(new UseEnergyDrinkMiniQuest(), ("a drink", 1)) { Offer = (false, [(static () => Player.Energy--, true)]) };
        yield return new(new UseHintMiniQuest(), ("a tool", 1));
    }

    /// <summary>Wins a round there, with 42.9 seconds left.</summary>
    private static LocationModel Finish(string path, List<SceneModifier> mode)
    {
        var place = Get<LocationModel>(path);
        // Mounted before mode and game are set, so that the round belongs to this place.
        UniversalController.Instance.MountLocationModel(place);
        place.HOData.CurrentMode = new() { sceneModifiers = mode, guiModifiers = [SceneAndGUIModifier.GUIModifier.TextMode] };
        var round = new Round();
        UniversalController.Instance.Game = round;
        round.RunTimer();
        // Replaces the clock after RunTimer, so the time left is 42.9 seconds whatever the timer
        // was started with.
        round.Timer = new Timer("Clock", 42_900);
        return place;
    }

    /// <summary>A star that the search fills changes whether the place is played against time.</summary>
    [Theory]
    [InlineData(0, 42)]
    [InlineData(1, 0)]
    public void SecondsAreLeftWhereTheSearchBeganWithAClock(int timedAt, int left)
    {
        Begin((Attic, $$"""{ "$type": "Location", "timeModeValues": { "{{timedAt}}": 100 }, "LocationLevels": { "LocLevels": [{ "Level": 0 }, { "Level": 1 }] } }"""));
        var place = Finish(Attic, [SceneModifier.HOClassicGame]);
        // The points come after the round has begun and lift the place from level 0 to 1. Timed at
        // 0, the round had a clock and its 42 seconds count; timed at 1, it began without one and
        // gives 0, though the place is timed by now.
        place.HOData.Points = 100;
        // The target lies well above 42, so the counter shows the seconds themselves.
        var task = new SaveGameTimeMiniQuest { Target = 120 };
        task.Init(Get<ItemModel>("Items.Rope"));
        task.Start();
        task.OnNotify(place, EventType.HOCompleted);
        Assert.Equal(left, task.Counter);
    }

    /// <summary>
    /// Stands on both sides of the comparisons below, where it cannot differ; it is there so that a
    /// failure names the kind.
    /// </summary>
    private static string About(Kind kind) => $"{kind.Task.GetType().Name} {string.Join(", ", kind.Counts)}";

    [Fact]
    public void EachCountsWhatItIsAboutAndNothingElse()
    {
        BeginTown();
        var (happenings, kinds) = (Happenings(), Kinds().ToList());
        // Reflection finds the concrete subclasses of MiniQuest, so a new kind fails here until
        // Kinds has an entry for it. Distinct is needed because some kinds have several entries.
        Assert.Equal(typeof(MiniQuest).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(MiniQuest)) && !type.IsAbstract).Select(static type => type.Name).Order(),
            kinds.Select(static kind => kind.Task.GetType().Name).Distinct().Order());
        foreach (var kind in kinds)
        {
            var task = kind.Task;
            task.Init(Get<ItemModel>("Items.Rope"));
            foreach (var (name, (source, type)) in happenings)
            {
                // A happening that is not listed gives the default tuple, hence 0: the event must
                // then neither complete the task nor move its counter.
                var adds = kind.Counts.FirstOrDefault(counted => counted.Happening == name).Adds;
                // The target is exactly what the event adds, so one event completes the task. For
                // 0 it becomes 1, as a target of 0 would be reached from the start.
                task.Target = Math.Max(adds, 1);
                // Start has to empty the counter, because the same task goes through the
                // happenings one after another.
                task.Start();
                Assert.Equal((About(kind), name, adds > 0, adds), (About(kind), name, task.OnNotify(source(), type), task.Counter));
                if (adds < 2) continue;
                // Now the event leads one past the target: 7 ropes against 6. The task is done in
                // either case, but OnNotify returns true only for kinds with TellsBeyond; 40
                // experience against 39 returns false.
                task.Target = adds - 1;
                task.Start();
                Assert.Equal((About(kind), kind.TellsBeyond, true), (About(kind), task.OnNotify(source(), type), task.IsDone()));
            }
        }
    }

    [Fact]
    public void EachIsOfferedToThoseWhoCanDoIt()
    {
        BeginTown();
        // The town is loaded once before this just to count the kinds. Each turn then loads it
        // afresh and builds the kinds again, so that a task does not hold models of the town
        // before or feel the changes made for another kind.
        for (var i = Kinds().Count() - 1; i >= 0; i--)
        {
            BeginTown();
            var kind = Kinds().ElementAt(i);
            kind.Task.Init(Get<ItemModel>("Items.Rope"));
            Assert.Equal((About(kind), kind.Offer.Newcomer), (About(kind), kind.Task.Available));
            // The changes add up and are not undone in between, so their order in Kinds is part of
            // the case.
            foreach (var (change, offered) in kind.Offer.Later)
            {
                change();
                Assert.Equal((About(kind), offered), (About(kind), kind.Task.Available));
            }
        }
    }

    /// <summary>What comes in does not count, nor what else is spent; and it counts once, however often the task was taken up.</summary>
    [Fact]
    public void SpendingCountsFromTheFirstCoinToTheLast()
    {
        BeginTown();
        Player.Coins = 100;
        var task = new SpendMoneyMiniQuest { Target = 30 };
        task.Init(Get<ItemModel>("Items.Rope"));
        task.Start();
        // Taking the task up a second time must not make it listen twice; otherwise the first 10
        // coins would count as 20.
        task.Continue();
        Player.Coins -= 10;
        Player.Coins += 50;
        Player.Crystals--;
        Assert.Equal(10, task.Counter);
        // While the task is stopped, the next 10 coins go unseen. After Continue the 25 are added
        // to the 10 from before: 35, past the target of 30 and not cut down to it.
        task.Stop();
        Player.Coins -= 10;
        task.Continue();
        Player.Coins -= 25;
        Assert.Equal((35, true), (task.Counter, task.IsDone()));
        // A task that is done has stopped counting, so the counter stays at 35.
        Player.Coins -= 10;
        Assert.Equal(35, task.Counter);
    }
}

/*
 * Opens the windows and scenes of the game one after another and has a Proofreader go through what
 * they show, once for English and once for German. Read lets the game run a little and then calls
 * the reader; its overload opens a window, reads it, leafs through it if asked, and closes it.
 * Faults gather in the reader and stop nothing until AllIsWhole, which therefore ends each test
 * here. Names and codes that are in no table of texts have to be given to Learn before they come
 * into view.
 */
using System.Text.RegularExpressions;
using Larkmoor.Services;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Tests;

/// <summary>
/// Adds no test of its own: the inherited ones run here with the English texts.
/// </summary>
public sealed class EnglishTextTests() : WholeTextTests("en");

/// <summary>
/// Besides the inherited tests, this checks the bare table of texts. The polite Sie is refused only
/// after a letter or comma and a space, as in "wenn Sie", because at the start of a sentence it can
/// also mean she or they. The English words are refused in any case of letters, and straight quotes
/// and apostrophes are refused as well.
/// </summary>
public sealed class GermanTextTests() : WholeTextTests("de")
{
    /// <summary>Nothing is left in English, the player is called du, and each thing has one name.</summary>
    [Fact]
    public void TheGermanIsOfOnePiece() => Assert.All(Proofreader.Texts.Values, static text =>
        Assert.DoesNotMatch(@"\b(?i:the|you|your|and|of|with|is)\b|[\p{L},] (Sie|Ihre?|Ihnen)\b|\b(Stufe|Sachen?)\b|[""']", text));
}

/// <summary>Goes through all that players get to see, in the narrowest window: no id, no cut or tiny word, no missing picture.</summary>
public abstract class WholeTextTests : VisitTest
{
    private readonly Proofreader reader;

    protected WholeTextTests(string language) : base(language)
    {
        // The size is set before any window is read, since it decides which texts are cut. The
        // base constructor has loaded the game by then.
        Host.Resize(1024, 768);
        reader = new Proofreader();
    }

    private static List<ItemModel> Items => CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items");
    /// <summary>
    /// Depends on Map, so it is used after Enter. Places whose asset is not there are left out, as
    /// they cannot be shown.
    /// </summary>
    private static IEnumerable<LocationModel> Rooms => Map.Locations.Where(static place => Assets.Has(place.AssetName));

    private void Read()
    {
        Host.Step(3, seconds: 0.5f);  // whatever pops up has its size by then
        reader.ReadWindows();
    }

    /// <param name="leafThrough">Reads what the window does not show at first.</param>
    private void Read(IWindowStarter starter, Action<ViewController>? leafThrough = null)
    {
        var window = InstancesManager.WindowsManager.CreateWindow(starter)!.View!;
        // Set before Show, so that the window is read at its full size and not on its way there,
        // and closes without delay.
        window.AnimatedShow = window.AnimatedClose = false;
        window.Show();
        Read();
        // Runs after the first reading and while the window is still open, so it can click,
        // scroll, or change data that closing would act on.
        leafThrough?.Invoke(window);
        window.Close();
        Host.Step();
    }

    private void ReadPages(ViewController options)
    {
        // The pages share one window, so each tab is clicked and read in turn. The cast means that
        // this suits the options window alone.
        foreach (var tab in ((OptionsViewController)options).tabs.tabs)
        {
            tab.OnClick();
            Read();
        }
    }

    /// <summary>
    /// Lists the faults one to a line, so that a single run shows everything the walk has found.
    /// </summary>
    private void AllIsWhole() => Assert.True(reader.Faults.Count == 0, string.Join('\n', reader.Faults));

    [Fact]
    public void TheStartAndAllMessages()
    {
        var account = GameServices.GetAccounts()[0];
        // Codes and addresses are split into runs of letters, as digits are no words to the
        // reader: AB12CD teaches it AB and CD.
        reader.Learn([.. Regex.Matches($"{account.Code} {account.Email} {account.Name} {PlayfabController.Instance.playFabID}", @"\p{L}+").Select(static word => word.Value)]);
        // What the start itself brings up is read first, before other windows are opened over it.
        Host.Step(120);
        Read();
        foreach (var starter in (IWindowStarter[])[new PlayFabLoginWindowStarter(), new PlayFabRegistrationWindowStarter(), new AccountPickerStarter(), new UpdateAvailableStarter(),
            new UpdateCompletedStarter(), new MultiLoginDetectedWindowStarter(TimeSpan.FromHours(3)), new ReplaceFormServerWithVersionsStarter(), new NoInternetWindowStarter(),
            new QuitGameWindowStarter(), new NotificationChannelsStarter(), new UserReportWindowStarter()]) Read(starter);
        // Filled in before the options open, so that they are read with the four pages in place.
        ServiceSettings.Current.WikiPage = ServiceSettings.Current.FacebookPage = ServiceSettings.Current.TwitterPage = ServiceSettings.Current.InstagramPage = "https://larkmoor.localhost";
        Read(new OptionsWindowStarter(), ReadPages);
        var table = InstancesManager.LocalizationManager!.CurLocalization!;
        // Takes the texts whose style ends in "message" and shows them in a message box.
        // Sentence.Fill gets four numbers of three digits, so that the box is judged by a finished
        // sentence and not by its placeholders.
        foreach (var (id, text) in Proofreader.Texts.Where(text => table.GetItem<LocalizedString>(text.Key)!.styleID.EndsWith("message")))
            Read(new MessageBoxWindowStarter(new(id, null, "ID_Text_Yes", null, "ID_Text_No", default) { messageText = Sentence.Fill(text, Extensions.Culture, 100, 100, 100, 100) }));
        AllIsWhole();
    }

    [Fact]
    public void TheTownAndWhatItGives()
    {
        Enter();
        Read();
        foreach (var starter in (IWindowStarter[])[new AvatarSelectorWindowStarter(Player), new EnterYourNameWindowStarter(), new PlayerNameWindowStarter(), new RateMeStarter(), new LowPowerStarter(),
            new RechargeWindowStarter("")]) Read(starter);
        for (var week = 0; week < 4; week++)
        {
            // The shifts add up: the calendar is opened 7, 14, 21 and 28 days ahead.
            TimeService.PutForward(TimeSpan.FromDays(7));
            Read(new DailyBonusWindowStarter(true));
        }
        // A thousand of each makes a number of four digits, a harder test for a narrow label than
        // a single one.
        var presents = Items.FindAll(static item => item is not ItemPackModel).ConvertAll(static item => new InventoryModel.Item(item, 1000));
        // Ten to a window, and the last takes the rest: 23 presents would make windows of 10, 10
        // and 3.
        foreach (var some in presents.Chunk(10)) Read(new BoughtWindowStarter([.. some], default, true, onlyShow: true));
        AllIsWhole();
    }

    /// <summary>What is asked for, and the thanks.</summary>
    [Fact]
    public void EveryQuest()
    {
        Enter();
        var game = GameController.Instance;
        // Quests that the storage does not find, or that are not Visible, are passed over.
        foreach (var quest in game.StorylineData.Storyline)
            if (game.QuestsStorage.GetQuest(quest.Name, temporary: true) is { Visible: true } model)
                foreach (var state in new[] { QuestModel.QuestState.New, QuestModel.QuestState.Completed })
                {
                    // New data for each state, because the callback below changes State before the
                    // window closes.
                    var data = new QuestModel.QuestData(model) { State = state, StartMessageWasShown = true, QuestChainRewardReceived = true, QuestsChain = quest.QuestsChain };
                    Read(new QuestWindowStarter(data), window =>
                    {
                        // A window that did not show would have nothing to read, and so no faults.
                        // This makes it fail under the quest's name instead.
                        Assert.True(window.IsVisible, quest.Name);
                        data.State = QuestModel.QuestState.New;  // or closing it pays
                    });
                }
        AllIsWhole();
    }

    [Fact]
    public void LevelsBagShopAndAlbums()
    {
        Player.Experience = 10_000_000;
        // Comes after the line above, as the range runs up to the level that this experience
        // gives. Levels marked as passed before Enter need no congratulation on entry.
        Player.LevelsArePassed.AddRange(Enumerable.Range(1, Player.Level));
        Enter();
        // The second number is a count: these are levels 2 to 12.
        foreach (var level in Enumerable.Range(2, 11)) Read(new CongratulationWindowStarter(level));
        // Comes before the shop and the bag are opened, so that both show things the player owns,
        // in numbers of three digits.
        foreach (var item in Items.Where(static item => item.Type != ItemType.Resources)) PlayerController.Instance.Inventory.AddInventoryItem(item, 120, true);
        foreach (var kind in (ItemType[])[ItemType.HOTool, ItemType.Energetic, ItemType.Amulets, ItemType.LocationKey, ItemType.Weapon, ItemType.CollectionsCharger,
            ItemType.MiraclesRequirement, ItemType.ScratchCard]) Read(new ShopWindowStarter(kind), Leaf);
        Read(new InventoryWindowStarter(), window =>
        {
            // Clicking a cell changes what the window tells about the chosen thing, so it is read
            // again after each one.
            foreach (var cell in ((InventoryWindowViewController)window).GetPages()[0].ItemCells)
            {
                ((InventoryItem)cell).OnCellClick();
                Read();
            }
        });
        Read(new CollectionsStarter(), window =>
        {
            var list = ((CollectionsView)window).list!;
            // Scrolls to rows 0, 3, 6 and so on. No row is missed as long as at least three are in
            // view at once; a lower window would need a smaller step.
            for (var row = 0; row < list.Count; row += 3)
            {
                list.ScrollTo(row);
                Read();
            }
        });
        foreach (var item in Items)
        {
            Read(new ItemInfoWindowStarter(new(item, 1), null, null, 0, false));
            // The window for exchange suits only things whose price is another thing.
            if (item.PriceResource == ItemModel.PriceType.Item) Read(new ItemsChangeWindowStarter(new(item, 1)));
        }
        foreach (var wonder in Map.Miracles)
        {
            Read(new BuildMiracleWindowStarter(wonder));
            // Added between the two readings: the window for building is read without this data,
            // the window of the wonder itself with it.
            wonder.AddDynamicModel(MiracleOfTheWorldData.DataTypeName, new MiracleOfTheWorldData());
            // The open window is itself a starter, so a second window is made from it and read
            // while the first is still open.
            Read(new MiracleWindowStarter(wonder, false, null), window => Read((IWindowStarter)window));
        }
        Read(new UnlockPlayerHouseWindowStarter(Map.Locations.First(static place => place.GameType == GameType.PlayerRoom)));
        Read(new CraftStarter(), window =>
        {
            var workshop = (CraftView)window;
            foreach (var tab in workshop.toggles)
            {
                tab.Value = true;
                // Count is asked for again under each tab, because the tab decides what the list
                // holds.
                for (var row = 0; row < workshop.list!.Count; row += 3)
                {
                    workshop.list.ScrollTo(row);
                    Read();
                }
            }
        });
        foreach (var tool in (string[])[HOBulbHint.Path, HOMagnetHint.Path, HOHammerHint.Path]) Read(new BuyHintsWindowStarter(tool));
        AllIsWhole();
    }

    private void Leaf(ViewController window)
    {
        var shop = (ShopWindowViewController)window;
        // The first page has been read before this is called, so one turn fewer than there are
        // active pages is needed: four pages take three. The count is taken once, before anything
        // scrolls.
        for (var i = shop.GetPages().Count(static page => page.SceneObject.Active); i > 1; i--)
        {
            shop.ScrollToNextPage();
            // Lets the page come to rest; one still sliding could be taken for cut.
            Host.Step(60);
            Read();
        }
    }

    [Fact]
    public void TheCottage()
    {
        Player.Experience = 10_000;
        Player.LevelsArePassed.AddRange(Enumerable.Range(1, Player.Level));
        (Player.Rating, Player.Coupons) = (500, 9000);
        Enter();
        Read(new PlayerRoomMenuStarter(""));
        foreach (var room in PlayerRoomController.Instance.GetAllRooms())
        {
            PlayerRoomController.Instance.UnlockRoom(room);
            PlayerRoomController.Instance.LaunchRoom(room);
            // HasArrived may still hold for the room before, so the path is compared too.
            // Otherwise the slots of the former room could be read again.
            Assert.True(Host.StepUntil(() => HasArrived && PlayerRoom.Inst?.Path == room.GetFullPath(), 2000));
            Host.Step(60);
            Read();
            foreach (var slot in PlayerRoom.Inst!.Slots)
            {
                Read(new UnlockSlotStarter(slot));
                Read(new DeliverySlotStarter(slot.Model, finished: true));
                Read(new ItemShopStarter(slot), window =>
                {
                    foreach (var piece in ((ItemShopView)window).Items)
                    {
                        // The shop stays open while its pieces are clicked, and each click is
                        // read, as the choice can change the texts around it.
                        piece.OnClick();
                        Read();
                    }
                });
            }
        }
        AllIsWhole();
    }

    [Fact]
    public void TheWardrobe()
    {
        Player.Experience = 10_000;
        Player.LevelsArePassed.AddRange(Enumerable.Range(1, Player.Level));
        Enter();
        GameController.GoToStage(GameController.GameStageType.AvatarCustomizator, "");
        Arrive("CharCustomization");
        Host.Step(60);
        var wardrobe = InstancesManager.WindowsManager.VisibleViews.OfType<AvatarShopWindowController>().Single();
        foreach (var avatar in (PlayerInfoModel.AvatarType[])[PlayerInfoModel.AvatarType.Male, PlayerInfoModel.AvatarType.Female])
        {
            // Set before the tabs are opened, so that they are gone through once for each figure.
            Player.Avatar = avatar;
            foreach (var tab in wardrobe.tabs)
            {
                wardrobe.OnTabClick(tab.Button!);
                Host.Step(90);
                Read();
                // The list is fixed before anything is tried on, because TryOn and the way back
                // can change the cells while the loop runs. Owned things are left out here and
                // read in the second round of tabs below.
                foreach (var cell in wardrobe.GetPages()[0].ItemCells.OfType<AvatarShopItem>().Where(static cell => cell is not AvatarShopGenderItem && cell.SceneObject.Active && !cell.IsOwned).ToList())
                {
                    wardrobe.TryOn(cell.Item);
                    Read();
                    // Without the way back, the next piece would be tried on from the page of this
                    // one.
                    wardrobe.BackToItemsList();
                }
            }
        }
        // Has to come after the loop above, which skips what is owned and would find nothing to
        // try on. The tabs are then read once more with everything owned.
        foreach (var item in Items.OfType<ClothingItemModel>()) PlayerController.Instance.Inventory.AddInventoryItem(item, 1, true);
        foreach (var tab in wardrobe.tabs)
        {
            wardrobe.OnTabClick(tab.Button!);
            Host.Step(90);
            Read();
        }
        foreach (var starter in (IWindowStarter[])[new AvatarShopTutorialWindowStarter(), new MakePhotoStarter()]) Read(starter);
        AllIsWhole();
    }

    [Fact]
    public void TheFairAndMonsters()
    {
        Enter();
        Read(new GameHouseStarter(""));
        // The same window is read before and after the rise to level 30, as the level can change
        // what it offers.
        RiseTo(30);
        Read(new GameHouseStarter(""));
        foreach (var game in Map.Locations.Where(static place => place.GameType == GameType.MiniGame)) Read(new HOPreviewWindowStarter(game, null, Player));
        var monsters = NPCGenerator.Instance.AllMonsters;
        GameController.Instance.QuestMonstersHistory.AddRange(monsters.Select(static monster => monster.GetFullPath()));
        Read(new MonsterSummonWindowStarter(null));
        foreach (var monster in monsters)
        {
            // This state is made for the window alone. CreateNewState, used for the battle below,
            // would also enter it in the generator's list.
            Read(new NPCWindowStarter(monster, new NPCData.NPCState { NPCPath = monster.GetFullPath() }));
            Read(new MonsterSummonWindowStarter(monster));
        }
        // Weapons are given before the battle begins, so that it is read with a full choice of
        // them.
        foreach (var weapon in Items.Where(static item => item.Type == ItemType.Weapon)) PlayerController.Instance.Inventory.AddInventoryItem(weapon, 9, true);
        Assert.True(Map.StartMonsterBattle(NPCGenerator.Instance.CreateNewState(monsters[0], "")));
        Arrive("MemoryCardsGame");
        reader.Learn(["Win"]);  // for developers
        Host.Step(400);
        Read();
        ((MiniGame)UniversalController.Instance.Game!).GameFail(0);
        // Time for the end of the lost game to appear before it is read.
        Host.Step(200);
        Read();
        AllIsWhole();
    }

    [Fact]
    public void TheGuildTheChatAndLetters()
    {
        Enter();
        RiseTo(14);
        var guilds = GuildsController.Instance;
        Assert.True(Host.StepUntil(() => PlayfabController.Instance.Logged && guilds.Inited, 4000));
        // Windows may have opened during the wait for the login, and would lie over the guild's.
        CloseWindows();
        // What players of earlier tests wrote is in none of the texts.
        Services.Database.Run("DELETE FROM guilds");
        Services.Database.Run("DELETE FROM chat");
        reader.Learn("Wren", PlayfabController.Instance.playFabID);
        // Twenty words of eight letters and the spaces between them make 179 characters, a long
        // description for the pages to hold.
        var about = string.Join(' ', Enumerable.Repeat("Larkmoor", 20));
        Read(new GuildStarter(), window =>
        {
            var book = (GuildView)window;
            // The first page is waited for, not given a fixed number of frames, and the names of
            // the open windows tell what was there instead.
            Assert.True(Host.StepUntil(() => book.GetBelow<GuildInitTab>() is not null, 600), $"No first page under {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static view => view.SceneObject.Name))}");
            Settle();
            book.GetBelow<GuildInitTab>()!.OnJoinGuildClick();
            Settle();
            // The first page has to be back before its other button can be reached.
            book.ShowInitialTab();
            Settle();
            book.GetBelow<GuildInitTab>()!.OnCreateGuildClick();
            Settle();
            var form = book.GetBelow<CreateGuildTab>()!;
            (form.nameInput!.Text, form.descriptionInput!.Text) = ($"Larkmoor {DateTime.UtcNow.Ticks}", about);  // digits are no words
            // The name holds the current ticks, so it differs from run to run and can be learned
            // only now, before Save makes it appear elsewhere.
            reader.Learn(form.nameInput.Text);
            form.Save();
            // The tabs below are those of a member, so the guild must have its ID first.
            Assert.True(Host.StepUntil(() => guilds.CurrentGuildID != "", 1000));
            for (var tab = 0; tab < book.buttons.Count; tab++)
            {
                // The tab that is already open is not switched to again, but it is read like the
                // others.
                if (book.CurrentTab != tab) book.TabSwitch(tab);
                Settle();
            }
        });
        var guild = guilds.CurrentGuildData!;
        var friend = new FriendsController.Friend { ID = "12345678" };
        // "with" makes changed copies, so the player's own guild stays as it is. The same friend
        // is read first as a plain member and then as co-leader.
        foreach (var starter in (IWindowStarter[])[new GuildPopupStarter(guild, null), new GuildPopupStarter(guild with { GroupID = "", Description = "" }, null), new GuildMembersWindowStarter(guild), new GuildInviteStarter(null),
            new GuildMemberProfileWindowStarter(guild, friend, null, true, false), new GuildMemberProfileWindowStarter(guild with { CoLeaderId = friend.ID }, friend, null, true, false), new MessagesWindowStarter(),
            new MessagesWindowStarter([new KickGuildMessage(), new InviteGuildMessage(), new TournamentStartGuildMessage(), new TournamentEndGuildMessage(), new PromocodeGuildMessage(), new JoinRequestGuildMessage(),
                new FriendRequestMessage(), new LeaderboardTopMessage { LeaderboardName = "ReadingRoom_Daily" }, new LeaderboardTopMessage { LeaderboardName = "ReadingRoom_Weekly", Received = true }])]) Read(starter);
        AllIsWhole();

        // Takes the place of the inherited Settle in this method: it waits for no condition, but
        // runs 60 frames and reads.
        void Settle()
        {
            Host.Step(60);
            Read();
        }
    }

    [Fact]
    public void FriendsListsAndAwards()
    {
        Player.Experience = Player.Settings!.GetXPForLevel(12);
        Player.LevelsArePassed.AddRange(Enumerable.Range(1, 12));
        Enter();
        string? code = null;
        PlayfabController.Instance.friends.GetInviteCode((_, own) => code = own);
        // The code comes through the callback some frames later, and is learned because no table
        // of texts could hold it.
        Assert.True(Host.StepUntil(() => code is not null, 600));
        reader.Learn(code!);
        // The host is shared: the names of others are not for the reader.
        Services.Faults.Set("RunScript", FaultKind.Refuse);
        // Both refusals are set after the invite code has come, so that they cannot get in the way
        // of it.
        Services.Faults.Set("ReadLeaderboard", FaultKind.Refuse);
        var friend = new FriendsController.Friend { ID = "12345678" };
        foreach (var starter in (IWindowStarter[])[new FriendsStarter(), new FriendsStarter(1), new FriendsStarter(2, 0), new FriendsStarter(2, 1), new FriendsStarter(2, 2), new AddCodeWindowStarter(),
            new ProfileWindowStarter(friend, null, null, null, false, false), new FriendCitizenWindowStarter(friend, null, null, null), new AskItemStarter(Items[0]), new AskProgressStarter(3),
            new LeaderboardStarter(false)]) Read(starter);
        // The list of awards is longer than its window, so it is read three rows at a time, as
        // with the collections.
        Read(new LeaderboardStarter(true), window =>
        {
            var list = ((LeaderboardWindow)window).achievmentsPanel!.achievesGrid!.Get<RowList>()!;
            for (var row = 0; row < list.Count; row += 3)
            {
                list.ScrollTo(row);
                Read();
            }
        });
        ShareHost();  // some texts are others then
        foreach (var starter in (IWindowStarter[])[new FriendsStarter(), new FriendsStarter(1)]) Read(starter);
        AllIsWhole();
    }

    [Fact]
    public void ASearchFromItsPreviewToBothEnds()
    {
        Enter();
        foreach (var room in Rooms) Read(new HOPreviewWindowStarter(room, null, Player));
        // Opened by hand, because Read would close the window, and the next line needs its button.
        InstancesManager.WindowsManager.CreateWindow(new HOPreviewWindowStarter(Rooms.First(), null, Player))!.View!.Show();
        Click("Preview", "StartScene");
        Begin();
        var name = InstancesManager.WindowsManager.VisibleViews.OfType<HOTextPanelViewController>().Single().Controls[0];
        // The control may be a label itself or have one below it. A control with neither would
        // make this test fail here.
        var label = name as UILabel ?? name.GetBelow<UILabel>()!;
        // A round names only some of the things, so the text of every picture is put into this one
        // label in turn. Its width is the one that counts in the game.
        foreach (var picture in Proofreader.Texts.Where(static text => text.Key.StartsWith("ID_Text_Picture_")))
        {
            label.Text = picture.Value;
            reader.Read(label);
        }
        Click("MainPanel", "OnCloseButtonClick");
        // Answers the question whether to leave, which leads to the window for a lost round.
        PressRight();
        Settle();
        Click("HOFailWindow", "OnRestartClick");
        // The scene for the search is already active when the click is made. Without these frames,
        // Arrive could take the old round for the new one.
        Host.Step(60);
        Begin();
        // Ends the second round as won, without the need to find anything.
        UniversalController.Instance.CloseGameFromWin();
        Settle();
        // Makes sure that the window read just now was the one for a victory.
        Assert.Contains(InstancesManager.WindowsManager.VisibleViews, static window => window is HOCompleteWindowViewController);
        AllIsWhole();

        void Begin()
        {
            Arrive("HOBaseScene");
            Settle();
        }

        void Settle()
        {
            // Long enough for a round or its last window to open fully before it is read.
            Host.Step(400);
            Read();
        }
    }
}

/*
 * Drives the guild window and the inbox through their view objects, with a second player, ann,
 * acting on the same host. The constructor enters the game and waits until the player is logged in
 * and GuildsController is initialised, and ann joins after that. A test then usually shows the
 * window with Open, reaches a tab with Page and calls its handlers directly or taps them through
 * Host. Answers arrive only while the host is stepped, so state that the back end changes is read
 * after a Settle or StepUntil. Database statements and service faults set up what the two players
 * can't bring about themselves.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The guild's book and the inbox, with others on the same host.</summary>
public sealed partial class GuildWindowTests : VisitTest
{
    private readonly OtherPlayer ann;
    /// <summary>
    /// The bracketed prefix has 8 characters, so the cut at 24 leaves 16 random hex digits. These
    /// keep guild names apart between tests, and the prefix lets a test see whether a name that
    /// looks like markup is drawn as typed.
    /// </summary>
    private readonly string name = $"[FF0000]{Guid.NewGuid():N}"[..24];

    /// <summary>
    /// The 60 crystals are the balance that the founding test counts from: still 60 after founding,
    /// and 60 less the price after one renaming.
    /// </summary>
    public GuildWindowTests() : base(player: new PreparedPlayer { Level = 14, Crystals = 60 })
    {
        Enter();
        // Tests read playFabID and Guilds at once, so both conditions must hold before any of them
        // runs. If they don't within 2000 steps, the failure shows here and not in the middle of a
        // test.
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged && Guilds.Inited, 2000));
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, $"Ann{Guid.NewGuid():N}"[..16], 12);
    }

    private static GuildsController Guilds => GuildsController.Instance;

    /// <summary>
    /// Waits only until the window is visible. What a tab loads may still be on its way, so callers
    /// that read a list or a form settle on that themselves.
    /// </summary>
    private GuildView Open(GuildView.GuildCategories tab = GuildView.GuildCategories.Start)
    {
        var book = GuildStarter.ShowWindow(tab)!;
        Settle(() => book.State == ViewController.WindowState.Visible);
        return book;
    }

    private static T Page<T>(ViewController window) where T : class => window.GetBelow<T>()!;

    /// <summary>
    /// Needs a window on its start page and a player without a guild. The form proposes a name of
    /// its own a little later, and the wait for it comes before the typing because a late proposal
    /// could otherwise replace the typed name.
    /// </summary>
    private void Found(GuildView book)
    {
        Page<GuildInitTab>(book).OnCreateGuildClick();
        var form = Page<CreateGuildTab>(book);
        Settle(() => form.nameInput!.Text.Length > 0);
        form.nameInput!.Text = name;
        form.Save();
        // The ID is set when the founding is answered. The switch to the page of the guild is a
        // separate matter, so tests that need that page also settle on CurrentTab.
        Settle(static () => Guilds.CurrentGuildID != "");
    }

    [Fact]
    public void TheFirstGuildIsFreeAndARenamingIsNot()
    {
        var book = Open();
        // Three active buttons mean that the player has no guild, five that he has one. Other
        // tests use the same two numbers to see that the window has changed over.
        Assert.Equal(3, book.buttons.Count(static button => button.Active));
        Page<GuildInitTab>(book).OnCreateGuildClick();
        var form = Page<CreateGuildTab>(book);
        Settle(() => form.nameInput!.Text.Length > 0);
        Assert.True(form.saveLabel!.Active);
        // Taking the name between its proposal and the save makes the founding meet a name that
        // was free a moment ago.
        ann.Found(form.nameInput!.Text);  // somebody is faster
        var proposed = form.nameInput.Text;
        form.Save();
        Settle(static () => Guilds.CurrentGuildID != "");
        // Founding gets round the taken name by adding "1" to it and costs nothing, so the
        // crystals are still 60. The renaming below treats a taken name differently: it is refused
        // with a message.
        Assert.Equal((proposed + "1", 60, true), (Guilds.CurrentGuildName, Player.Crystals, Guilds.IsLeader));
        Assert.Equal(5, book.buttons.Count(static button => button.Active));

        Settle(() => book.CurrentTab == (int)GuildView.GuildCategories.MyGuild);
        Page<GuildSettingsTab>(book).OnEditClick();
        Assert.True(form.saveLabel.Active);
        // The guild is now called the proposed name with "1" after it, so the bare proposal counts
        // as a change and brings up the label with the price. It is also the name that ann's guild
        // holds, which makes the save fail.
        form.nameInput.Text = proposed;
        Assert.True(form.saveLabelWithPrice!.Active);
        form.Save();
        Settle(static () => Message == "ID_Text_Message_GuildNameExists");
        PressButtonOrClose();
        form.nameInput.Text = name;
        form.Save();
        Settle(() => Guilds.CurrentGuildName == name);
        // Two renamings were tried and one succeeded. Had the refused one been charged too, twice
        // the price would be gone.
        Assert.Equal(60 - GameController.Instance.GameSettings!.GuildRenamePrice, Player.Crystals);
    }

    /// <summary>By the arrows on both sides of its name.</summary>
    [Fact]
    public void ANewGuildChoosesItsLanguage()
    {
        var book = Open();
        Page<GuildInitTab>(book).OnCreateGuildClick();
        var form = Page<CreateGuildTab>(book);
        Settle(() => form.nameInput!.Text.Length > 0);
        Host.Step(60);  // the name was asked for under a veil
        List<Button> arrows = [];
        // AllBelow fills the list it is given. The second arrow changes the language and the first
        // takes that change back, which is why the text must end as it began.
        form.languageButtons!.AllBelow(arrows);
        var before = form.languageLabel!.Text;
        // A tap goes through the scene and not straight to a handler, so whatever still covers the
        // form would catch it. That is why the steps above come first.
        Host.Tap(arrows[1].SceneObject);
        Host.Step(5);
        Assert.NotEqual(before, form.languageLabel.Text);
        Host.Tap(arrows[0].SceneObject);
        Host.Step(5);
        Assert.Equal(before, form.languageLabel.Text);
    }

    /// <summary>
    /// Steps before the key so that a window just opened can take it, and after it so that the
    /// closing is over when the caller goes on. Both waits are fixed numbers of steps, not
    /// conditions.
    /// </summary>
    private void PressButtonOrClose()
    {
        Host.Step(40);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
    }

    [Fact]
    public void ARefusedLeaveKeepsThePageAndAnAcceptedOneLeadsBack()
    {
        var book = Open();
        Found(book);
        Settle(() => book.CurrentTab == (int)GuildView.GuildCategories.MyGuild);
        var page = Page<GuildSettingsTab>(book);
        // The refusal holds for each RunFunction call until Clear, so the leave is turned down by
        // the service after the player has confirmed it.
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        page.OnLeaveClick();
        PressLeft();
        Settle(static () => Message == "ID_Text_Guild_NoAnswer");
        // The player is still a member, so the page must not have gone ahead to the start.
        Assert.True(page.SceneObject.ActiveInScene);
        Services.Faults.Clear();
        PressButtonOrClose();
        // The same page object is used again: a failed leave must not keep it from sending a
        // second one.
        page.OnLeaveClick();
        PressLeft();
        Settle(static () => Guilds.CurrentGuildID == "");
        // The ID is emptied before the start page is ready, hence a wait of its own for the page.
        Settle(() => Page<GuildInitTab>(book).choice!.Active);
        Assert.Equal(3, book.buttons.Count(static button => button.Active));
    }

    [Fact]
    public void MembersAreDismissedAndNamesAreDrawnAsTyped()
    {
        var book = Open();
        Found(book);
        ann.Join(Guilds.CurrentGuildID);
        // Cups and rating get the same 9, so at first the members account for the whole rating: 9
        // - 9 = 0, and the label stays empty. Once ann is gone her 9 cups are missing from the
        // list while the guild keeps its rating, and 9 - 0 = 9 is put down to former members.
        Services.Database.Run("UPDATE members SET cups = 9 WHERE account = $1", ann.Id);
        Services.Database.Run("UPDATE guilds SET rating = 9 WHERE id = $1", Guilds.CurrentGuildID);
        Guilds.CurrentGuildRating = 9;  // as the game would hear within a minute
        book.TabSwitch((int)GuildView.GuildCategories.Members);
        var page = Page<GuildMembersTab>(book);
        Settle(() => page.list!.Count == 2);
        Assert.Equal("", page.titleLabel2!.Text);
        // With two lines in the list, a single active button shows that the leader isn't offered
        // actions on everybody, himself included.
        Assert.Single(AllIn<MembersGuildLine>(book), static line => line.actionsButton!.Active);
        Decide(book, ann, nameof(GuildMemberProfileWindow.OnKickClick));
        Settle(() => page.list!.Count == 1);
        Assert.Equal("of former members: 9", page.titleLabel2.Text);
        Assert.Null(ann.Guild.GuildRow);

        book.TabSwitch((int)GuildView.GuildCategories.MyGuild);
        // The text is compared after processing, so the bracketed prefix would be missing here if
        // it had been taken for a colour.
        Assert.Equal(name, Page<GuildSettingsTab>(book).nameLabel!.ProcessedText);
    }

    [Fact]
    public void WhoeverIsDismissedIsBackAtTheStart()
    {
        // ann is the founder and thus the leader, which gives her the right to dismiss the player.
        var guild = ann.Found(name);
        Guilds.JoinGuild(guild, null, null);
        Settle(() => Guilds.CurrentGuildID == guild);
        var book = Open(GuildView.GuildCategories.Members);
        Settle(() => Page<GuildMembersTab>(book).list!.Count == 2);
        ann.Run(new KickMemberAzureV5(new GuildMember { Id = PlayfabController.Instance.playFabID }));
        // Nothing tells the player's game of the dismissal directly, so it finds out by its own
        // regular look at the guild. At 60 steps a second, 62 * 60 steps are two seconds more than
        // the minute between two looks.
        Assert.True(Host.StepUntil(() => book.CurrentTab == (int)GuildView.GuildCategories.Start, 62 * 60));  // within a minute
        Settle(() => Page<GuildInitTab>(book).choice!.Active);
        Assert.Equal(3, book.buttons.Count(static button => button.Active));
    }

    /// <summary>
    /// With true the player has the founding form open when he is let in, and that form has to
    /// disappear as well as the start page.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverIsLetInSeesTheGuild(bool writesOwn)
    {
        var guild = ann.Found(name, closed: true);
        var book = Open();
        Settle(() => Page<GuildInitTab>(book).choice!.Active);
        if (writesOwn) Page<GuildInitTab>(book).OnCreateGuildClick();
        Guilds.JoinCloseGuild(guild, false, null, null);
        // No callback is given to the request, so there is nothing to settle on. The steps give it
        // time to reach the host, since ann can accept only a request that is there.
        Host.Step(60);
        ann.Run(new AcceptJoinGuildRequest(PlayfabController.Instance.playFabID));
        Assert.True(Host.StepUntil(() => Guilds.CurrentGuildID == guild, 62 * 60));
        Settle(() => book.CurrentTab != (int)GuildView.GuildCategories.Start);
        // Five buttons for a member, one active tab, and neither the joining page nor a founding
        // form left over. A tab that stayed behind would make the second number 2.
        Assert.Equal((5, 1, false), (book.buttons.Count(static button => button.Active), book.tabs.Count(static tab => tab.Active), book.joinTab!.Active || AllIn<CreateGuildTab>(book).Count > 0));
    }

    /// <summary>A minute later the game has looked at the guild again.</summary>
    [Fact]
    public void WhatWasDecidedOnAnOldPageHoldsOnTheNext()
    {
        var book = Open();
        Found(book);
        ann.Join(Guilds.CurrentGuildID);
        // Looks for ann's line afresh on each call, because switching tabs may replace the lines
        // and one kept from an earlier page would show nothing of the next.
        MembersGuildLine Line() => AllIn<MembersGuildLine>(book).Find(line => line.nameLabel!.Text == ann.Name)!;
        Members();
        Host.Step(62 * 60);
        Decide(book, ann, nameof(GuildMemberProfileWindow.OnAssignCoLeaderClick));
        Settle(() => Line().coLeaderShadow!.Active);
        // Going away and back makes the page draw the members again from what the controller
        // keeps. The line marked a moment ago would prove only that the answer was shown.
        book.TabSwitch((int)GuildView.GuildCategories.MyGuild);
        Members();
        Assert.True(Line().coLeaderShadow!.Active);
        Decide(book, ann, nameof(GuildMemberProfileWindow.OnAssignLeaderClick));
        Settle(() => Line().leaderShadow!.Active);
        book.TabSwitch((int)GuildView.GuildCategories.MyGuild);
        // Handing over the leadership takes the edit button from the player. It also empties the
        // co-leader's place, since ann held it and moves up from there.
        Assert.Equal((false, null), (Page<GuildSettingsTab>(book).editButton!.Active, Guilds.CurrentGuildData!.CoLeaderId));

        void Members()
        {
            book.TabSwitch((int)GuildView.GuildCategories.Members);
            Settle(() => AllIn<MembersGuildLine>(book).Count == 2);
        }
    }

    [Fact]
    public void TheMarkGoesWithTheLastChest()
    {
        var chests = BadgesProgress.Settings;
        // The inventory gets exactly the number of items that the first reward level asks for, so
        // one chest can be opened and none after it.
        PlayerController.Instance.Inventory.AddInventoryItem(chests.BadgerItem.ItemName, chests.RewardLevels[0].ItemNum, false);
        Guilds.JoinGuild(ann.Found(name), null, null);
        Settle(static () => Guilds.CurrentGuildID != "");
        var book = Open(GuildView.GuildCategories.Rating);
        // Taken from the window once and kept across the switch of tabs, so the last assertion
        // looks at the same object that was active before.
        var mark = book.GetBelow<BadgeRewardNotifier>()!.alert!;
        Assert.True(mark.Active);
        book.TabSwitch((int)GuildView.GuildCategories.MyGuild);
        Host.Tap(AllIn<BadgeLevel>(book)[0].GetBelow<Button>()!.SceneObject);
        Settle(static () => InstancesManager.WindowsManager.VisibleViews.OfType<BoughtWindowViewController>().Any());
        PressButtonOrClose();
        Assert.False(mark.Active);
    }

    /// <summary>
    /// The list starts two places above the player's: place 4 gives 4 - 2 = 2. For places 0 and 1
    /// this would be negative and becomes 0, as it does in an empty list.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 0)]
    [InlineData(4, 5, 2)]
    [InlineData(1, 2, 0)]
    [InlineData(0, 0, 0)]
    public void APlaceIsShownWithTwoAboveIt(int position, int places, int first) => Assert.Equal(first, GuildRatingTab.FirstShown(position, places));

    [Fact]
    public void EmblemsOfOthersHarmNothing()
    {
        var emblem = new SceneObject("Emblem").Add<GuildEmblem>();
        // A value in range stays, as 3 does. One above the range becomes the highest, 99 giving 6,
        // and one below it the lowest, -7 giving 0. The second colour isn't in the text at all and
        // reads 1.
        emblem.LoadFromJson("""{ "Background": 3, "FillColor1": 99, "Layer1": -7 }""");
        Assert.Equal((3, 6, 1, 0), (emblem.Data.Background, emblem.Data.FillColor1, emblem.Data.FillColor2, emblem.Data.Layer1));
        // Text that can't be read leaves the emblem as it was, so Background is still 3. Stepping
        // back from layer 0 goes round to the last one, 12.
        emblem.LoadFromJson("no emblem");
        emblem.PrevLayer1();
        Assert.Equal((3, 12), (emblem.Data.Background, emblem.Data.Layer1));
    }

    /// <summary>The list takes pages, jumps, goes both ways, and reuses its rows.</summary>
    [Fact]
    public void ALongListHasFewRows()
    {
        var book = Open(GuildView.GuildCategories.Rating);
        var container = Page<GuildRatingTab>(book).container!;
        Host.Step(60);
        // The window has already filled the container with a loader of its own. It is emptied so
        // that Init can start again with the loader below, whose pages are known.
        container.DeInit();
        List<int> asked = [];
        var (rows, fail) = (new HashSet<RatingGuildLine>(), false);
        Dictionary<int, string> shown = [];
        // Answers within the call itself, with 100 rows named after their positions or with a
        // failure. The start is noted before either, so a page that failed counts as asked for.
        object? Load(int start, Action<List<GuildRow>> done, Action<string> failed)
        {
            asked.Add(start);
            if (fail) failed("No answer");
            else done([.. Enumerable.Range(start, 100).Select(static i => new GuildRow { GroupName = $"{i}", GroupID = $"{i}" })]);
            return null;
        }
        // The set counts the different line objects that were ever used, and the dictionary keeps
        // the last name drawn at each position.
        container.Init<RatingGuildLine, GuildRow>(Load, (position, line, guild) =>
        {
            rows.Add(line);
            shown[position] = guild.GroupName;
            line.Init(guild, position);
        }, null, 0, 100);
        var view = container.scrollView!;
        Host.Step(5);
        // What one screen needs at the start is the measure for the reuse of rows further down.
        var most = rows.Count;
        fail = true;
        // Moving 96 rows down comes near the end of the first hundred and asks for the page at
        // 100, which fails. One row more asks for it again, hence 0, 100, 100: a failed page isn't
        // taken for a loaded one.
        view.MoveRelative(new Vector3(0, 96 * container.rowHeight, 0));
        fail = false;
        view.MoveRelative(new Vector3(0, container.rowHeight, 0));
        Assert.Equal([0, 100, 100], asked);
        // These moves cover 800 rows in all. Without reuse there would be hundreds of line
        // objects, but only 8 more than at the start are allowed.
        for (var i = 0; i < 400; i++) view.MoveRelative(new Vector3(0, 2 * container.rowHeight, 0));
        Assert.InRange(rows.Count, 1, most + 8);
        Assert.True(Page<GuildRatingTab>(book).topButton!.Active);  // however the player has come down
        // The jump brings its own rows, 240 to 260, with the player at 250. Going up six rows then
        // nears the upper end of what is loaded, and the page before it starts at 240 - 100 = 140.
        container.SetPlayerPosition<RatingGuildLine, GuildRow>(250, [.. Enumerable.Range(240, 21).Select(static i => new GuildRow { GroupName = $"{i}", GroupID = $"{i}" })], static guild => guild.GroupID == "250");
        view.MoveRelative(new Vector3(0, -6 * container.rowHeight, 0));
        Assert.Equal(140, asked[^1]);
        Assert.Contains(rows, static line => (line.numLabel!.Text, line.nameLabel!.Text) == ("251", "250"));  // the place as it is
        // Since rows are named after their positions, a page put in at the wrong offset or a
        // reused line with old content would show as a pair that differs.
        Assert.All(shown, static row => Assert.Equal($"{row.Key}", row.Value));
    }

    /// <summary>A jump waits for the page before it, and comes even when that one fails.</summary>
    [Fact]
    public void AFailedPageKeepsNoJumpWaiting()
    {
        var container = Page<GuildRatingTab>(Open(GuildView.GuildCategories.Rating)).container!;
        Host.Step(60);
        container.DeInit();
        Action<string>? fail = null;
        var shown = 0;
        // The loader keeps the failure callback and answers nothing, so the first page is still
        // pending when the jump is asked for.
        container.Init<RatingGuildLine, GuildRow>((_, _, failed) =>
        {
            fail = failed;
            return null;
        }, (_, _, _) => shown++, null, 0, 100);
        container.SetPlayerPosition<RatingGuildLine, GuildRow>(5, [.. Enumerable.Range(0, 20).Select(static i => new GuildRow { GroupID = $"{i}" })], static guild => guild.GroupID == "5");
        Assert.Equal(0, shown);
        fail!("No answer");
        // The loader never delivers a row, so whatever is drawn now can come only from the 20 rows
        // that the jump brought along.
        Assert.NotEqual(0, shown);
    }

    [Fact]
    public void ARefusedInvitationSaysSo()
    {
        var book = Open();
        Found(book);
        // The friendship is written straight into the database, past the game. With the cache
        // emptied first, the window has to ask for the friends and gets the new one.
        PlayfabController.Instance.friends.ResetFriendsCache();
        string[] both = [ann.Id, PlayfabController.Instance.playFabID];
        // The IDs are random, so they are sorted to put the lesser one in the first column
        // whichever player it belongs to.
        Services.Database.Run("INSERT INTO friends (one, other) VALUES ($1, $2)", both.Order(StringComparer.Ordinal).ToArray<object>());
        var window = (GuildInviteWindow)InstancesManager.WindowsManager.CreateWindow(new GuildInviteStarter(book))!.View!;
        window.Show();
        Settle(() => AllIn<GuildInviteLine>(window).Count == 1);
        window.AllCheck!.Value = true;
        // Set only after the friend's line is there, so that the invitation meets the refusal and
        // the loading of the list doesn't.
        Services.Faults.Set("RunFunction", FaultKind.Refuse);
        window.InviteToGuild();
        Settle(static () => Message == "ID_Text_Guild_NoAnswer");
    }

    /// <summary>The first page waits for the guild, and opens once.</summary>
    [Fact]
    public void ALateGuildMakesNoSecondPage()
    {
        // Starts the controller over while the answer about the size of guilds is held back. The
        // window is thus opened at a time when Inited is still false.
        Guilds.Dispose();
        Services.Faults.Set("GetMaxGuildFillness", FaultKind.Delay, 3);
        Guilds.Init();
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Rating)!;
        Host.Step(60);
        Assert.False(Guilds.Inited);
        Assert.False(book.tabs[(int)GuildView.GuildCategories.Rating].Active);
        Settle(static () => Guilds.Inited);
        Host.Step(60);
        // The page could be opened by the window itself and once more when the guild arrives. A
        // single event for both waits together shows that only one of them did it.
        Assert.Single(Analytics.Events, static e => e.Name == "GuildWindow:Select");
    }

    [Fact]
    public void EveryLetterIsShownAndActs()
    {
        var now = TimeService.CurSystemTimeDTUTC;
        GuildMessage[] letters = [new KickGuildMessage { GuildName = name }, new InviteGuildMessage { GuildID = "None", FriendName = "Ann" }, new TournamentStartGuildMessage(), new TournamentEndGuildMessage { Place = 0 },
            new PromocodeGuildMessage { Promocode = "X" }, new JoinRequestGuildMessage { PlayfabID = "Y" }, new NewsGuildMessage { Text = { ["en"] = "[b]" } }, new FriendRequestMessage { DisplayName = "Ann" },
            new LeaderboardTopMessage { LeaderboardName = "Nowhere_Leaderboard" }, new LeaderboardTopMessage { LeaderboardName = "Nowhere_Leaderboard_Weekly" },
            new LeaderboardTopMessage { LeaderboardName = "ReadingRoom_Leaderboard_Weekly" }];
        for (var i = 0; i < letters.Length; i++)
        {
            // Each letter is a minute older than the one before it. The inbox puts the newest
            // first, so the order of the array is also that of the lines, and lines[0] is the
            // dismissal.
            letters[i].Date = now.AddMinutes(-i);
            Guilds.AddMessage(letters[i], withoutPopup: true);
        }
        // Saved and loaded again, so the letters must come back from storage as the types they
        // were, in the same order.
        InstancesManager.Save(false);
        Restart();
        Load();
        Enter();
        Assert.Equal(letters.Select(static letter => letter.GetType()), Guilds.GuildMessages.Select(static letter => letter.GetType()));
        var inbox = (MessagesView)InstancesManager.WindowsManager.CreateWindow(new MessagesWindowStarter(Guilds.GetMessages()))!.View!;
        inbox.Show();
        Settle(() => inbox.State == ViewController.WindowState.Visible);
        var lines = AllIn<MessageLine>(inbox);
        Assert.Equal(letters.Length - 1, lines.Count);  // the request waits for somebody who may answer it
        Assert.Equal($"You are no longer a member of the guild {name}.", lines[0].label!.ProcessedText.Replace('\n', ' '));
        var tops = lines.OfType<LeaderboardTopMessageLine>().ToList();
        // Only the weekly letter of a leaderboard that the game knows has something to collect.
        // The unknown name gets no button, weekly or not.
        Assert.Equal([false, false, true], tops.Select(static line => line.getButton!.Active));
        var (coins, reward) = (Player.Coins, CurrentGameState.Instance.GetModel<LeaderboardSettingsModel>(LeaderboardSettingsModel.Path)!.WeeklyLeaderboardReward);
        // Each line is clicked twice, also those without a button, and yet the coins may grow by
        // one reward only.
        foreach (var top in tops.Concat(tops)) top.OnGetClick();
        Host.Step(60);
        Assert.Equal((PlayerController.CoinsResource, coins + reward.Count), (reward.ItemName, Player.Coins));
        lines.OfType<InviteGuildMessageLine>().Single().OnRefuseClick();
        // Of 11 letters only the refused invitation is gone. The count includes the join request,
        // which has no line, and the leaderboard letters, which stay after collecting.
        Assert.Equal(letters.Length - 1, Guilds.GuildMessages.Count);
    }

    /// <summary>It asks for what is new, and while it is open, lines follow their letters.</summary>
    [Fact]
    public void TheInboxShowsWhatComesMeanwhile()
    {
        var own = PlayfabController.Instance.playFabID;
        // Sent after the player has entered, so that opening the inbox has to fetch it.
        ann.Invite(own);
        MainInterfaceViewController.Instance!.OnGuildMessagesClick();
        Settle(static () => Inbox is { State: ViewController.WindowState.Visible } inbox && AllIn<FriendRequestMessageLine>(inbox).Count == 1);
        Assert.Contains(ann.Name, AllIn<FriendRequestMessageLine>(Inbox!).Single().label!.ProcessedText);
        using var ben = OtherPlayer.Join(Services.Games.ServicesAddress, $"Ben{Guid.NewGuid():N}"[..16], 12);
        ben.Invite(own);
        TournamentsInterfaceActivator.Instance!.CheckMessages();  // as on each way into the town
        // The second request adds no line but is counted in the first one. Single would throw if
        // there were two.
        Settle(static () => AllIn<FriendRequestMessageLine>(Inbox!).Single().label!.ProcessedText.Contains('2'));
        // Gathering requests may put another object in the list. A line that kept the former one
        // would act on a letter the controller no longer has.
        Assert.Same(Guilds.GuildMessages.OfType<FriendRequestMessage>().Single(), AllIn<FriendRequestMessageLine>(Inbox!).Single().Message);
        AllIn<FriendRequestMessageLine>(Inbox!).Single().OnViewClick();
        Host.Step(60);
        Assert.Empty(Guilds.GuildMessages.OfType<FriendRequestMessage>());
        Settle(static () => AllIn<WaitingFriendPosition>(InstancesManager.WindowsManager.VisibleViews.OfType<FriendsView>().Single()).Count == 2);
        Assert.False(Guilds.HasUnseenMessages);
    }

    private static MessagesView? Inbox => InstancesManager.WindowsManager.VisibleViews.OfType<MessagesView>().FirstOrDefault();

    /// <summary>
    /// ann goes first, while the host that she joined is still there.
    /// </summary>
    public override void Dispose()
    {
        ann.Dispose();
        base.Dispose();
    }
}

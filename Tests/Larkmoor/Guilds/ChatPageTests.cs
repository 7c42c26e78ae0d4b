/*
 * Drives the guild book's chat page through its own inputs and labels while a second player, Ann,
 * talks to the same services host. xUnit makes a new instance for each test, so the constructor
 * enters the game, empties the chat tables and opens the page, and a test begins once the feed is
 * connected and has its history. Words go in through Page, Feed or Ann, Host steps the game until
 * the answer shows, and Texts reads the feed back. Several tests change the host behind the game's
 * back, so that what the game knows is out of date.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The chat's page, with another player in the room.</summary>
public sealed class ChatPageTests : VisitTest
{
    /// <summary>
    /// The player starts with two of these, so a count of 1 means one was spent and 2 that it was
    /// kept or given back.
    /// </summary>
    private const string Hello = "Items.ChatStickers.Hello";

    private readonly OtherPlayer ann;
    private readonly GuildView book;

    public ChatPageTests() : base(player: new PreparedPlayer { Level = 14, Items = { [Hello] = 2 } })
    {
        Enter();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged && GuildsController.Instance.Inited, 2000));
        // The name is "[b]" and nine hexadecimal digits, twelve characters that begin like markup.
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, $"[b]{Guid.NewGuid():N}"[..12], 12);
        // The tests compare whole feeds and exact counts, so earlier lines must be gone before the
        // page opens and asks for its history.
        Services.Database.Run("DELETE FROM chat");
        Services.Database.Run("DELETE FROM chat_rooms");
        book = GuildStarter.ShowWindow(GuildView.GuildCategories.Chat)!;
        Settle(() => Feed.Channel is { Connected: true, HistoryRetrieved: true });
    }

    private ChatTabV2 Page => book.GetBelow<ChatTabV2>(inactive: true)!;
    private ChatScrollV2 Feed => Page.messagesFeed!;

    /// <summary>
    /// Sorts by height, so the result is what a reader sees from top to bottom, whatever order the
    /// line objects are found in. Date lines are left out, and a line without a message label reads
    /// "*": two messages and a sticker give "one|two|*".
    /// </summary>
    private string Texts
    {
        get
        {
            var lines = new List<ChatLine>();
            Feed.AllBelow(lines);
            return string.Join('|', lines.Where(static line => line is not DateChatLine).OrderByDescending(static line => line.Transform.LocalPosition.Y).Select(static line => line.messageLabel?.ProcessedText ?? "*"));
        }
    }

    /// <summary>
    /// The input empties once the line is taken, and that is what this waits for. Tests in which a
    /// line is refused, delayed or held back click for themselves, because there the text stays or
    /// changes.
    /// </summary>
    private void Say(string text)
    {
        Page.messageInput!.Text = text;
        Page.OnSendMessageClick();
        Settle(() => Page.messageInput.Text == "");
    }

    /// <summary>
    /// Picks the room as a player would. The labels exist below the list after it has opened, hence
    /// the step between the tap and the search. Single fails unless exactly one label begins with
    /// the room's localised name, and the tap goes to that label's parent.
    /// </summary>
    private void ChooseRoom(RealtimeChatChannel room)
    {
        Settle(() => book.State == ViewController.WindowState.Visible);
        Host.Tap(Page.channelSelector!.SceneObject);
        Host.Step();
        var names = new List<UILabel>();
        Page.channelSelector.List!.AllBelow(names);
        Host.Tap(names.Single(name => name.Text.StartsWith(room.LocalizedChannelID)).Transform.Parent!.SceneObject);
    }

    [Fact]
    public void WordsStandOnceAndInOrder()
    {
        var room = Feed.Channel!.Name;
        ann.Say(room, "[FF0000]one");
        // Lines counts the date line as well, so one message makes 2.
        Settle(() => Feed.Lines == 2);
        Say("two");
        Assert.True(Feed.SendSticker(CurrentGameState.Instance.GetModel<ChatStickerModel>(Hello)!));
        Host.Step(30);
        // The sticker reads "*" and has cost one of the two.
        Assert.Equal(("[FF0000]one|two|*", 1), (Texts, PlayerController.Instance.CountOf(Hello)));
        RealtimeChatController.Instance.MutePlayer(ann.Id);
        // Muting rewrites the line already shown, without a step in between; "***" is a masked
        // text, "*" still the sticker.
        Assert.Equal("***|two|*", Texts);

        // Ann speaks while the page is closed, so her line can only come with the reopening. It
        // must be added once, without doubling the three before it, and masked too: four messages
        // and the date line make 5.
        Page.DeInit(false);
        ann.Say(room, "four");
        Page.Init();
        Settle(() => Feed.Lines == 5);
        Assert.Equal("***|two|*|***", Texts);
    }

    /// <summary>A sticker that nobody knows leaves no picture of the one before; a moving one moves.</summary>
    [Fact]
    public void StickersAreShownAsTheyAre()
    {
        // With the page closed, the three stickers arrive together when it opens again. The
        // unknown one stands between a still one and a moving one, where a leftover picture would
        // show.
        Page.DeInit(false);
        foreach (var sticker in new[] { Hello, "Items.ChatStickers.None", "Items.ChatStickers.Song" }) ann.Say("global_en", sticker, "StickerChatMessage");
        Page.Init();
        Settle(() => Feed.Lines == 4);
        var lines = new List<StickerChatLine>();
        Feed.AllBelow(lines);
        // Each pair is (still picture shown, moving control loaded): Hello has the first, None has
        // neither, Song has the second.
        Assert.Equal([(true, false), (false, false), (false, true)], lines.OrderByDescending(static line => line.Transform.LocalPosition.Y)
            .Select(static line => (line.sprite!.SceneObject.Active, line.controlPrefabLinker!.LoadedControl is not null)));
    }

    /// <summary>
    /// A complaint is written packed to chat.dat with the line before it for context. The line
    /// complained of is marked "#!!!#", and each entry ends with a carriage return and line feed.
    /// The doubled braces stand for single ones, as in "{ hello }".
    /// </summary>
    [Fact]
    public void AComplaintNamesTheLine()
    {
        ann.Say(Feed.Channel!.Name, "hello");
        ann.Say(Feed.Channel.Name, "goose");
        Settle(() => Feed.Lines == 3);
        Page.ComplainOn(Feed.Channel.Messages[^1]);
        var text = Zip.Decompress(File.ReadAllText(App.PersistentFolder + "/chat.dat"));
        Assert.Equal($"[{ann.Name}][{ann.Id}]: {{ hello }}\r\n#!!!# [{ann.Name}][{ann.Id}]: {{ goose }}\r\n", text);
    }

    /// <summary>
    /// The allowance is used up through the feed directly, then the page is asked for one line
    /// more. That line must stay in the input, and after a pause the same words go out.
    /// </summary>
    [Fact]
    public void WhoSaysTooMuchIsAskedToPause()
    {
        for (var i = 0; i < ChatRooms.MostLines; i++) Assert.True(Feed.SendChatMessage($"{i}", ChatMessage.ChatMessageType.ChatMessage));
        Page.messageInput!.Text = "And another thing";
        Page.OnSendMessageClick();
        Settle(static () => Message == "ID_Text_Chat_Pause");
        Assert.Equal("And another thing", Page.messageInput.Text);
        InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().Single().Close();
        Host.Step(60 * 15);
        Say("And another thing");
        Host.Step(10);
        // MostLines from the loop and one after the pause: the attempt that was turned down has
        // left no row. The long matches what count(*) yields.
        Assert.Equal(ChatRooms.MostLines + 1L, Services.Database.Value("SELECT count(*) FROM chat"));
    }

    /// <summary>The host is asked about each line before it goes out.</summary>
    [Fact]
    public void WhatIsTypedMeanwhileIsTheNextLine()
    {
        Services.Faults.Set("ReadStatistics", FaultKind.Delay, 1);
        Page.messageInput!.Text = "Hello";
        Page.OnSendMessageClick();
        // The input now holds "HelloIs anybody there?" while the first line still waits for the
        // delayed answer. When it goes out, just "Hello" is taken from the front and the rest
        // stays.
        Page.messageInput.Text += "Is anybody there?";
        Settle(() => Feed.Lines == 2);
        Assert.Equal(("Hello", "Is anybody there?"), (Texts, Page.messageInput.Text));
    }

    /// <summary>
    /// The delay keeps the line waiting while the room is changed. It must then be dropped from
    /// sending and not from the input, and the sticker panel, opened beforehand, must close with
    /// the change.
    /// </summary>
    [Fact]
    public void WhatIsMeantForOneRoomIsNotSaidInAnother()
    {
        Services.Faults.Set("ReadStatistics", FaultKind.Delay, 2);
        Page.messageInput!.Text = "Among us";
        Page.OnSendMessageClick();
        Page.OnShowStickerPanelClick();
        ChooseRoom(RealtimeChatController.Instance.GetChannel("German")!);  // where the player can only read
        Host.Step(200);
        Assert.Equal((0L, "Among us", false), (Services.Database.Value("SELECT count(*) FROM chat"), Page.messageInput.Text, Page.ChatStickersPanel!.SceneObject.Active));
    }

    /// <summary>
    /// The guild's name stands in brackets in the speaker's label. Leaving must take it off the
    /// line that was said while the player was still a member.
    /// </summary>
    [Fact]
    public void WhoHasLeftAGuildDoesNotBearItsName()
    {
        GuildsController.Instance.JoinGuild(ann.Found($"Room {Guid.NewGuid():N}"[..20]), null, null);
        Settle(() => GuildsController.Instance.CurrentGuildID != "" && Feed.Channel is { Connected: true, HistoryRetrieved: true });
        Say("Hello");
        Settle(() => OwnName().Contains("[Room"));
        GuildsController.Instance.LeaveGuild(null, null);
        Settle(() => GuildsController.Instance.CurrentGuildID == "" && Feed.Channel is { Connected: true, HistoryRetrieved: true });
        Host.Step(30);
        Assert.DoesNotContain("[Room", OwnName());

        // ChatIn marks the player's own lines, ChatOut those of others. Until such a line exists
        // the answer is empty, so a wait can go on asking.
        string OwnName() => AllIn<ChatLine>(book).Find(static line => line.lineType == ChatLineType.ChatIn)?.playerNameLabel!.ProcessedText ?? "";
    }

    /// <summary>What cannot go out is not shown as said, and costs no sticker.</summary>
    [Fact]
    public void NobodySpeaksWithoutAConnection()
    {
        RealtimeChatController.Instance.Disconnect();
        Host.Step(3);
        // False means that the sticker was turned down on the spot, before anything was spent or
        // shown.
        Assert.False(Feed.SendSticker(CurrentGameState.Instance.GetModel<ChatStickerModel>(Hello)!));
        Assert.Equal((0, 2), (Feed.Lines, PlayerController.Instance.CountOf(Hello)));
        Settle(() => RealtimeChatController.Instance.State == RealtimeChatController.ConnectionState.Connected);  // by itself
        // Written straight to the database, the ban is unknown to the game until it reads the
        // statistics before sending. The line is therefore stopped early, with the message for a
        // ban and not the one for a refusal.
        Services.Database.Run("INSERT INTO statistics (account, name, value) VALUES ($1, 'BanFromChat', 1)", PlayfabController.Instance.playFabID);
        Page.messageInput!.Text = "Hello?";
        Page.OnSendMessageClick();
        Settle(static () => Message == "ID_Text_GuildWindow_BanFromChat");
        Assert.Equal((0, "Hello?"), (Feed.Lines, Page.messageInput.Text));
    }

    /// <summary>The game hears of a dismissal within a minute; who speaks before that learns it at once.</summary>
    [Fact]
    public void WhatNobodyHeardIsGivenBack()
    {
        var guild = ann.Found($"Room {Guid.NewGuid():N}"[..20]);
        GuildsController.Instance.JoinGuild(guild, null, null);
        Settle(() => RealtimeChatController.Instance.GuildChannel?.Connected == true);
        ChooseRoom(RealtimeChatController.Instance.GuildChannel!);
        Settle(() => Feed.Channel is { ID: ChannelNamesProvider.Guild, Connected: true, HistoryRetrieved: true });
        // The dismissal happens at the host alone, so the game still takes itself for a member
        // when it sends.
        ann.Run(new KickMemberAzureV5(new GuildMember { Id = PlayfabController.Instance.playFabID }));
        Page.messageInput!.Text = "Where is everybody?";
        Page.OnSendMessageClick();
        Page.messageInput.Text += "Hello?";
        Settle(static () => Message == "ID_Text_Chat_Refused");
        Assert.Equal(0, Feed.Lines);
        Settle(() => GuildsController.Instance.CurrentGuildID == "" && Feed.Channel is { Connected: true, HistoryRetrieved: true });
        // The sent part had already left the input, with "Hello?" remaining. The refusal puts it
        // back in front, and the space shows the joint.
        Assert.Equal("Where is everybody? Hello?", Page.messageInput.Text);
    }

    /// <summary>The host refuses the former guild's room, and the others open all the same.</summary>
    [Fact]
    public void WhoeverWasDismissedHasTheOtherRoomsAtOnce()
    {
        GuildsController.Instance.JoinGuild(ann.Found($"Room {Guid.NewGuid():N}"[..20]), null, null);
        Settle(static () => RealtimeChatController.Instance.GuildChannel?.Connected == true);
        // The chat page is left before the dismissal, so the return to it has to connect with an
        // outdated idea of the guild.
        book.TabSwitch((int)GuildView.GuildCategories.Rating);
        Host.Step(30);
        ann.Run(new KickMemberAzureV5(new GuildMember { Id = PlayfabController.Instance.playFabID }));
        book.TabSwitch((int)GuildView.GuildCategories.Chat);
        // The limit is far shorter than the wait for the game's next look at the guild, so the
        // other rooms must not depend on that look.
        Assert.True(Host.StepUntil(() => RealtimeChatController.Instance.State == RealtimeChatController.ConnectionState.Connected && Feed.Channel is { HistoryRetrieved: true }, 60 * 5));
    }

    /// <summary>
    /// Unlike a typed line, the sticker goes out without a question about the ban, so the refusal
    /// comes afterwards. By then it has to be both returned to the player's items and taken out of
    /// the feed, which shows its label for an empty room again.
    /// </summary>
    [Fact]
    public void ARefusedStickerIsKept()
    {
        Services.Database.Run("INSERT INTO statistics (account, name, value) VALUES ($1, 'BanFromChat', 1)", PlayfabController.Instance.playFabID);
        Assert.True(Feed.SendSticker(CurrentGameState.Instance.GetModel<ChatStickerModel>(Hello)!));  // the game has not heard of the ban
        Settle(static () => Message == "ID_Text_Chat_Refused");
        Assert.Equal((2, 0, true), (PlayerController.Instance.CountOf(Hello), Feed.Lines, Feed.emptyLabel!.Active));
    }

    [Fact]
    public void TheFeedKeepsTwoHundredLinesAndTheReadersPlace()
    {
        var room = Feed.Channel!.Name;
        // Collected into a list so that the players join once; a lazy query would join new ones at
        // each pass. In turn, 21 talkers share 205 lines, at most ten each.
        List<OtherPlayer> talkers = [.. Enumerable.Range(0, 21).Select(_ => OtherPlayer.Join(Services.Games.ServicesAddress, "", 12))];  // nobody may say so much alone
        for (var i = 0; i < 205; i++) talkers[i % talkers.Count].Say(room, $"{i}");
        talkers.ForEach(static talker => talker.Dispose());
        Settle(() => Feed.Lines == 200 && Texts.EndsWith("204"));
        var view = Feed.scrollView!;
        // The reader moves away from the newest line. The next one pushes out the oldest, and yet
        // the view must stay where it is and offer the button that leads down.
        view.MoveRelative(new Vector3(0, -900, 0));
        var place = view.Panel.ClipOffset;
        ann.Say(room, "last");
        Settle(() => Texts.EndsWith("last"));
        Assert.Equal((200, place), (Feed.Lines, view.Panel.ClipOffset));
        Assert.True(Feed.scrollDownButton!.Active);
    }

    [Fact]
    public void ModeratorsRemoveLinesAndSilenceTheirSpeakers()
    {
        var own = PlayfabController.Instance.playFabID;
        // The right is given before the panel opens and before Ann speaks, and her line then
        // carries the ban button.
        Services.Moderators.Add(own);
        var panel = (GuildsAndChatsAdminPanel)InstancesManager.WindowsManager.CreateWindow(new GuildsAndChatAdminPanelStarter())!.View!;
        panel.Show();
        ann.Say(Feed.Channel!.Name, "bad words");
        Settle(() => Feed.Lines == 2);
        var lines = new List<ChatLine>();
        Feed.AllBelow(lines);
        var line = lines.Find(static line => line.lineType == ChatLineType.ChatOut)!;
        Assert.True(line.banButton!.Active);
        line.OnBanClick();
        Settle(static () => Message == "ID_Text_Chat_Banned");
        // The ban holds at the host at once, while the line already said stays until it is removed
        // separately.
        Assert.False(ann.Say(Feed.Channel.Name, "more of them"));
        line.OnRemoveClick();
        // With the last message gone the date line goes too, hence 0 and not 1.
        Settle(() => Feed.Lines == 0);
        Services.Moderators.Remove(own);
    }

    public override void Dispose()
    {
        ann.Dispose();
        base.Dispose();
    }
}

/*
 * Play leads one guild window through a talk in the town's room, a crowd of lines, a guild's room
 * that the player is thrown out of, a restart of the services and too many lines at once. The
 * others join the chapter's own services, and what they say is awaited by counting Feed.Lines,
 * where each threshold builds on the one before. The room's name is taken before the guild is
 * joined, because Cleo still needs it near the end.
 */
using Engine;
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Tour.Chapters;

/// <summary>Two others talk with the player, in words and stickers.</summary>
internal sealed class Chat : Chapter
{
    private const string Hello = "Items.ChatStickers.Hello";

    internal override PreparedPlayer Who => new() { Level = 14, Coins = 500, Items = { [Hello] = 2, ["Items.ChatStickers.Song"] = 1, ["Items.ChatStickers.TeaIsReady"] = 1 } };
    /// <summary>
    /// ChapterTime writes the translator's address into the host's settings before it starts the
    /// services; the step that translates a line depends on it.
    /// </summary>
    internal override bool HasTranslator => true;

    private GuildView Book => Await<GuildView>();
    private ChatTabV2 Page => Sight.AllIn<ChatTabV2>(Book)[0];
    private ChatScrollV2 Feed => Page.messagesFeed!;

    protected override void Play()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnGuildsButtonClick));
        Player.Press("the chat", () => Book.buttons[(int)GuildView.GuildCategories.Chat].Get<Button>());
        Until("the connection", () => Feed.Channel is { Connected: true, HistoryRetrieved: true });
        See("silence");

        using var ann = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann", 12);
        using var ben = OtherPlayer.Join(Services.Games.ServicesAddress, "Bartholomew", 30);
        var owls = ben.Found("Owls of the Upper Lane");
        var room = Feed.Channel!.Name;
        ann.Say(room, "Has anybody seen my umbrella? It was here before the rain, and the rain was here before me, and now neither of us knows where the other one has gone.");
        ben.Say(room, "[FF0000]Look behind the piano.");
        ben.Say(room, Hello, "StickerChatMessage");
        ben.Say(room, "Items.ChatStickers.WideAwake", "StickerChatMessage");
        ann.Say(room, "Items.ChatStickers.Mischief", "StickerChatMessage");
        // Five messages were sent, yet 6 is awaited, so one line that is none of them counts too.
        // The own line and the two stickers then make 7, 8 and 9.
        Until("five lines", () => Feed.Lines >= 6);
        Page.messageInput!.Text = "It is always behind the piano!";
        // The type names the window to search and the string only the method, so the method may
        // belong to another class, here the tab within the window.
        Press<GuildView>(nameof(ChatTabV2.OnSendMessageClick));
        Until("the own line", () => Feed.Lines >= 7);
        Press<GuildView>(nameof(ChatTabV2.OnShowStickerPanelClick));
        See("the stickers");
        Player.Click("a sticker", () => Sight.AllIn<ChatSticker>(Book)[0].SceneObject, () => Feed.Lines >= 8);
        Press<GuildView>(nameof(ChatTabV2.OnShowStickerPanelClick));
        // Song and TeaIsReady are both held once, so the label alone does not tell them apart; the
        // last match is taken.
        Player.Click("the teapot", () => Sight.AllIn<ChatSticker>(Book).FindLast(static sticker => sticker.countLabel!.Text == "×1")?.SceneObject, () => Feed.Lines >= 9);
        See("a talk");

        List<OtherPlayer> seekers = [.. new[] { "Dora", "Emil", "Flora", "Gus" }.Select(name => OtherPlayer.Join(Services.Games.ServicesAddress, name, 9))];  // nobody may say so much alone
        // The remainder deals the lines out in turn: of 30, Dora and Emil say 8 each, Flora and
        // Gus 7 each.
        for (var i = 0; i < 30; i++) seekers[i % seekers.Count].Say(room, $"I have looked behind piano number {i + 1}.");
        seekers.ForEach(static seeker => seeker.Dispose());
        Until("many lines", () => Feed.Lines >= 37);
        // Only a line that can be reached on the screen will do, as most of the talk may have
        // scrolled out of view.
        Player.Click("a line", () => Sight.AllIn<ChatLine>(Book).FindLast(static line => line.lineType == ChatLineType.ChatOut && Sight.Reach(line.shape!.SceneObject) is not null)?.shape!.SceneObject,
            static () => Sight.Window<ChatMessageMenuView>() is not null);
        See<ChatMessageMenuView>("what can be done about it");
        Press<ChatMessageMenuView>(nameof(ChatMessageMenuView.OnReplyClicked));
        Press<GuildView>(nameof(ChatLine.OnTranslateClick));
        Until("the translation", () => Sight.AllIn<TranslatedChatLine>(Book).Count > 0);
        See("answered and translated");
        Press<GuildView>(nameof(ChatLine.OnMuteClicked));
        See("muted");

        GuildsController.Instance.JoinGuild(owls, null, null);
        Until("the guild's room", static () => RealtimeChatController.Instance.GuildChannel is { Connected: true } && Sight.Calm);
        Player.Choose(Page.channelSelector!, RealtimeChatController.Instance.GuildChannel!.LocalizedChannelID);
        Until("its talk", () => Feed.Channel is { ID: ChannelNamesProvider.Guild, Connected: true, HistoryRetrieved: true });
        // Ben founded the guild and now removes the player from it, so the line typed next is
        // answered with a message box.
        ben.Run(new KickMemberAzureV5(new GuildMember { Id = PlayfabController.Instance.playFabID }));
        Page.messageInput!.Text = "Good evening, everybody!";
        Press<GuildView>(nameof(ChatTabV2.OnSendMessageClick));
        See<MessageBoxViewController>("nobody has heard it");
        Press<MessageBoxViewController>(nameof(MessageBoxViewController.OnButtonCloseClicked));
        Until("the town's talk", () => GuildsController.Instance.CurrentGuildID == "" && Feed.Channel is { Connected: true, HistoryRetrieved: true });

        // The services come back on the same port, so the game can connect again without being
        // told a new address.
        RestartServices(5, () => See("the host is away"));
        Until("the connection", () => Feed.Channel is { Connected: true } && !Page.loading!.Active);
        using var cleo = OtherPlayer.Join(Services.Games.ServicesAddress, "Cleo", 20);
        cleo.Say(room, "I have found the umbrella. It was behind the piano.");
        // Nothing new is typed after the guild's refusal, so this sends what the input still
        // holds; that it becomes empty is the sign of success.
        Press<GuildView>(nameof(ChatTabV2.OnSendMessageClick));
        Until("the talk", () => Page.messageInput!.Text.Length == 0);
        See("the talk goes on");

        // All of these come from one player and go straight to the feed, past the input, unlike
        // the thirty lines shared among four.
        for (var i = 0; i < ChatRooms.MostLines; i++) Feed.SendChatMessage($"What, behind piano number {i + 1}?", ChatMessage.ChatMessageType.ChatMessage);
        See<MessageBoxViewController>("that was much at once");
    }
}

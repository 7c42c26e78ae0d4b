using Engine;
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Tour.Chapters;

/// <summary>Two others talk with the player, in words and stickers.</summary>
internal sealed class Chat : Chapter
{
    private const string Hello = "Items.ChatStickers.Hello";

    internal override PreparedPlayer Who => new() { Level = 14, Coins = 500, Items = { [Hello] = 2 } };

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
        ben.Found("Owls of the Upper Lane");
        var room = Feed.Channel!.Name;
        ann.Say(room, "Has anybody seen my umbrella? It was here before the rain, and the rain was here before me, and now neither of us knows where the other one has gone.");
        ben.Say(room, "[FF0000]Look behind the piano.");
        ben.Say(room, Hello, "StickerChatMessage");
        Until("three lines", () => Feed.Lines >= 4);
        Page.messageInput!.Text = "It is always behind the piano!";
        Press<GuildView>(nameof(ChatTabV2.OnSendMessageClick));
        Until("the own line", () => Feed.Lines >= 5);
        Press<GuildView>(nameof(ChatTabV2.OnShowStickerPanelClick));
        See("the stickers");
        Player.Click("a sticker", () => Sight.AllIn<ChatSticker>(Book)[0].SceneObject, () => Feed.Lines >= 6);
        See("a talk");

        for (var i = 0; i < 30; i++) ann.Say(room, $"I have looked behind piano number {i + 1}.");
        Until("many lines", () => Feed.Lines >= 34);
        Player.Click("a line", () => Sight.AllIn<ChatLine>(Book).FindLast(static line => line.lineType == ChatLineType.ChatOut && Sight.Reach(line.shape!.SceneObject) is not null)?.shape!.SceneObject,
            static () => Sight.Window<ChatMessageMenuView>() is not null);
        See<ChatMessageMenuView>("what can be done about it");
        Press<ChatMessageMenuView>(nameof(ChatMessageMenuView.OnReplyClicked));
        Press<GuildView>(nameof(ChatLine.OnMuteClicked));
        See("muted");
    }
}

/*
 * Moves the game from the common host to one that the test starts itself, so that it can be
 * stopped, restarted and given other answers. The constructor writes the settings, starts the
 * host, points ServiceClient at it and logs in again before it loads and enters. One test follows
 * a chat across a restart up to a translation, the other replaces back end functions with empty
 * answers. The folder outlives a restart, and Dispose takes things down in the reverse order of
 * their use.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Guild and chat over a host of their own, which has a translator, can be changed and goes away for a while.</summary>
public sealed class OwnHostTests : VisitTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("larkmoor-chat-").FullName;
    private readonly Translator translator = new();
    /// <summary>
    /// Not readonly, because the chat test puts a new host here after ending the first. Dispose
    /// ends whichever is current.
    /// </summary>
    private ServicesHost own;

    public OwnHostTests() : base(player: new PreparedPlayer { Level = 14 })
    {
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged && !PlayfabController.Instance.loginInProgress, 2000));
        // The settings must be in the folder before the host starts from it, or it would run
        // without the translator.
        new HostSettings { TranslatorAddress = translator.Address }.Save(Path.Combine(folder, "host.json"));
        own = StartHost(folder);
        ServiceClient.Addresses = own.Games;
        var former = PlayfabController.Instance.playFabID;
        PlayfabController.Instance.Login();
        // Logged may still be true from the first login, so only an ID other than the former one
        // proves that the second has come through.
        Assert.True(Host.StepUntil(() => PlayfabController.Instance is { Logged: true, loginInProgress: false } now && now.playFabID != former, 2000));
        // The result isn't asserted: if no reload shows within 300 steps, the test goes on to Load
        // all the same.
        Host.StepUntil(static () => LarkmoorGameSettings.State != LarkmoorGameSettings.LoadingState.Finished, 300);  // another account, another game
        Load();
        Enter();
        Assert.True(Host.StepUntil(static () => GuildsController.Instance.Inited, 2000));
    }

    /// <summary>
    /// Blocks until the host has ended, so its port and folder are free for the next one.
    /// </summary>
    private void End() => own.DisposeAsync().AsTask().Wait();

    [Fact]
    public void TheTalkGoesOnWhenTheHostComesBack()
    {
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Chat)!;
        var page = book.GetBelow<ChatTabV2>(inactive: true)!;
        var feed = page.messagesFeed!;
        Settle(() => feed.Channel is { Connected: true, HistoryRetrieved: true });
        var (room, address) = (feed.Channel!.Name, own.Games.ServicesAddress);
        using var ann = OtherPlayer.Join(address, "Ann", 12);
        ann.Say(room, "before");
        // One sentence makes two lines because the date has a line of its own. The count stays one
        // ahead of the sentences to the end.
        Settle(() => feed.Lines == 2);
        page.messageInput!.Text = "half a sen";

        End();
        Settle(() => page.loading!.Active && !page.sendButton!.Enabled);
        Host.Step(300);
        // The same folder keeps what was said before, and the same port lets the game find the
        // host at the address it already has.
        own = StartHost(folder, new Uri(address).Port);
        using var ben = OtherPlayer.Join(address, "Ben", 12);
        ben.Say(room, "meanwhile");
        Settle(() => feed.Lines == 3 && page.sendButton!.Enabled);
        Assert.Equal("half a sen", page.messageInput.Text);
        Settle(() => Lines(feed).TrueForAll(static line => line.playerNameLabel!.Text.EndsWith("12")));  // the level: speakers are known again
        page.messageInput.Text = "after";
        page.OnSendMessageClick();
        Settle(() => feed.Lines == 4);
        ben.Say(room, "[b]last");
        Settle(() => feed.Lines == 5);
        Assert.Equal(["before", "meanwhile", "after", "[b]last"], Lines(feed).Select(static line => line.messageLabel!.ProcessedText));

        // The translation stands where the line stood.
        var foreign = Lines(feed)[1];
        Assert.True(foreign.translateButton!.Active);
        foreign.OnTranslateClick();
        // The translated line must be at the same index, and the count must still be 5: it takes
        // the place of the foreign line and isn't added to it.
        Settle(() => Lines(feed)[1] is TranslatedChatLine { translatedText.ProcessedText: "MEANWHILE" });
        Assert.Equal(5, feed.Lines);
    }

    /// <summary>An answer without a result is none, and nobody has joined anything.</summary>
    [Fact]
    public void AnEmptyAnswerIsAFailure()
    {
        // Both ways of joining get null for an answer. The success callbacks are null as well, so
        // the two codes can come only from the failure path.
        own.BackEnd.Function<JoinGuildAzureV5, string, GuildAnswer>(static (_, _) => null!);
        own.BackEnd.Function<JoinCloseGuildImmediatelyAzure, string, GuildAnswer>(static (_, _) => null!);
        var codes = new List<int>();
        GuildsController.Instance.JoinGuild("X", null, codes.Add);
        GuildsController.Instance.JoinCloseGuild("X", true, null, codes.Add);
        Settle(() => codes.Count == 2);
        Assert.Equal([GuildsController.Response.Failed, GuildsController.Response.Failed], codes);
        Assert.Null(GuildsController.Instance.CurrentGuildData);
    }

    /// <summary>
    /// Lines are found in the order of the scene, which needn't be that on the screen, so they are
    /// sorted from top to bottom by height. Date lines are left out, as nobody said them.
    /// </summary>
    private static List<ChatLine> Lines(ChatScrollV2 feed)
    {
        var lines = new List<ChatLine>();
        feed.AllBelow(lines);
        return [.. lines.Where(static line => line is not DateChatLine).OrderByDescending(static line => line.Transform.LocalPosition.Y)];
    }

    /// <summary>
    /// The game ends while its host still answers, then the host, then the translator it uses. The
    /// folder goes last, when no host works in it any more.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        End();
        translator.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}

/*
 * Drives the options, report, rating and video features as a player would, and checks the result
 * in the game, in the services' database and on the developer page. The tests that need a window
 * get it from Open after Enter has brought the player into the game. Taps and button presses only
 * start things, so frames are stepped, or StepUntil waits for a message or state, before anything
 * is asserted.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The options' pages, the report and the rating.</summary>
public sealed class OptionsWindowTests() : VisitTest(player: new() { Level = 16, MayRate = true })
{
    // The 60 frames give the window time to open before a test taps in it. A window that could not
    // be created fails here, at the first use of its view.
    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(60);
        return window;
    }

    [Fact]
    public void OneTabIsActive()
    {
        Enter();
        var window = Open<OptionsViewController>(new OptionsWindowStarter());
        var (first, second) = (window.tabs.tabs[0], window.tabs.tabs[1]);
        // Taken while the second tab is inactive, as the base to compare with: activating it must
        // raise the depth by 2, and leaving it must bring back exactly this value.
        var depth = second.Get<UIWidget>()!.Depth;
        Assert.Equal((true, false), (first.content!.ActiveInScene, second.content!.ActiveInScene));
        Host.Tap(second.SceneObject);
        Host.Step(2);
        Assert.Equal((false, true, depth + 2), (first.content.ActiveInScene, second.content.ActiveInScene, second.Get<UIWidget>()!.Depth));
        Host.Tap(first.SceneObject);
        Host.Step(2);
        Assert.Equal(depth, second.Get<UIWidget>()!.Depth);
    }

    /// <summary>The question for the account would be out of reach under a spinner.</summary>
    [Fact]
    public void LinkingAGameAccountCanBeAnswered()
    {
        Enter();
        var window = Open<OptionsViewController>(new OptionsWindowStarter());
        using var other = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann");
        var account = GameServices.GetAccounts()[0];
        // Ann links the device's first account to herself beforehand, with a code requested for
        // that account. The player's own attempt then runs into an account already in use, which
        // is what brings up the second question.
        other.Ask(new LinkGoogle(other.Ask(new RequestAuthCode(account.Code, account.Name, account.Email))!.Code, false));
        window.loginController.OnGoogleClicked();
        PressLeft();
        // A picker that is still opening is in VisibleViews too, so its state is awaited before
        // the tap.
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<AccountPickerViewController>().Any(static w => w.State == ViewController.WindowState.Visible), 600));
        Host.Tap(InstancesManager.WindowsManager.VisibleViews.OfType<AccountPickerViewController>().Single().accounts.GetBelow<Button>()!.SceneObject);
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Accounts_GoogleAlreadyLinked", 600), Message);
        PressLeft();
        // Confirming the question moves the link to this player. Afterwards input must be on
        // again, or the spinner would still block the window.
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.IsGoogleLinked, 600));
        Host.Step(60);
        Assert.Equal((InputHelper.StateOfInput.ON, true), (InputHelper.State, window.loginController.GooglePlayButtonLogout!.Active));
    }

    [Fact]
    public void ADeletedProfileLeavesNothing()
    {
        Enter();
        // The id is kept now because the controller holds another one once the game has loaded
        // again.
        var (window, player) = (Open<OptionsViewController>(new OptionsWindowStarter()), PlayfabController.Instance.playFabID);
        window.OnDeleteProfileClick();
        PressLeft();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Message_ProfileDeleted", 600), Message);
        Assert.False(InstancesManager.PlayersManager.HasSave());
        // The query yields 1 for an existing row and null for none, so null proves that the
        // account is gone.
        Assert.Null(Services.Database.Value("SELECT 1 FROM accounts WHERE id = $1", player));
        Host.Step(60);
        // Closing the message is what sets off the reload, and Load then signs in with a new
        // account.
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(static () => LarkmoorGameSettings.Loading, 600));
        Load();
        Assert.NotEqual(player, PlayfabController.Instance.playFabID);
    }

    [Fact]
    public void AReportArrivesWithItsFilesAndWithoutSecrets()
    {
        Enter();
        // Without a save the first report can carry only the log. The second is sent when there is
        // a save again, which gives the three files expected below: one log, then a log and a
        // save.
        File.Delete(PlayersManager.SavePath);
        var window = Open<UserReportViewController>(new UserReportWindowStarter("The clock <b>stopped</b>", "", false, ""));
        window.OnSendClicked();  // there is no save to attach
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Support_MessageSent", 600), Message);
        CloseWindows();
        Open<UserReportViewController>(new UserReportWindowStarter()).OnSendClicked();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Support_MessageSent", 600), Message);
        // Attaching the log must not leave logging stopped.
        Assert.True(LogThread.Instance.IsLogging);

        // Picks the two newest reports: with a highest id of 7, those above 5 are 6 and 7.
        // Ordering by id keeps the files in the order in which they were stored.
        var files = Services.Database.Rows("SELECT file, content FROM report_files WHERE report > (SELECT max(id) - 2 FROM reports) ORDER BY id", static r => (Name: r.GetString(0), Content: r.GetFieldValue<byte[]>(1)));
        Assert.Equal(["output.log", "output.log", "game.sav"], files.Select(static f => f.Name));
        var log = System.Text.Encoding.UTF8.GetString(files[1].Content);
        // Looks in the second report's log, files[1], for the device id, the session, the
        // functions code and the push id; a log line that printed one of them would fail here.
        Assert.All((string[])[Device.Id, ServiceClient.Session!, Services.Games.FunctionsCode, InstancesManager.PushManager!.UserID], secret => Assert.DoesNotContain(secret, log));
        using var client = new HttpClient();
        var page = Read(client, Services.Games.DeveloperPage).ReadToEnd();
        // The tags typed by the player must reach the page escaped, as text and not as markup.
        Assert.Contains("The clock &lt;b&gt;stopped&lt;/b&gt;", page);
        // An address inside an HTML attribute has its ampersands escaped, so it is decoded before
        // it is requested. The download must then match the stored save byte for byte.
        var link = System.Net.WebUtility.HtmlDecode(System.Text.RegularExpressions.Regex.Match(page, "href=\"([^\"]*file=[^\"]*)\">game.sav").Groups[1].Value);
        using var sent = new MemoryStream();
        Read(client, link).BaseStream.CopyTo(sent);
        Assert.Equal(files[2].Content, sent.ToArray());
    }

    // Sends synchronously and hands out the body as a reader; callers use it for text or take its
    // BaseStream for raw bytes.
    private static StreamReader Read(HttpClient client, string address) => new(client.Send(new HttpRequestMessage(HttpMethod.Get, address), TestContext.Current.CancellationToken).Content.ReadAsStream());

    [Fact]
    public void WhoHasRatedIsNotAskedAgain()
    {
        Enter();
        RateMeStarter.ShowIfWanted();
        Host.Step(90);
        var window = InstancesManager.WindowsManager.VisibleViews.OfType<RateMeViewController>().Single(static w => w.IsVisible);
        Assert.False(window.RateMeButton!.Enabled);
        Host.Tap(window.Stars[4].SceneObject);
        // A later tap replaces the earlier one, even downwards: from five stars to three, so the
        // first three are bright and the rating stored is 3.
        Host.Tap(window.Stars[2].SceneObject);
        Assert.Equal([true, true, true, false, false], window.Stars.Select(static s => s.BrightSprite!.SceneObject.Active));
        Host.Tap(window.RateMeButton.SceneObject);
        Host.Step(60);
        Assert.Equal((true, 3), (GameController.Instance.GameStats.WasRated, GameController.Instance.GameStats.Rating));
        Assert.Contains(AdsSettingsModel.GooglePlayReviewLink, Host.Opened);
        // The same call that opened the window above must now do nothing, since WasRated is set.
        RateMeStarter.ShowIfWanted();
        Host.Step(60);
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static w => w is RateMeViewController { IsVisible: true });
    }

    /// <summary>After a video the game sounds as the options have it, and without a network there is none.</summary>
    [Fact]
    public void AVideoGivesBackTheSoundThatWas()
    {
        Enter();
        Assert.False(AdsManager.IsVideoAdsAvailable);
        (OptionsData.Instance.MusicEnabled, AdsManager.NextVideo) = (false, true);
        // Music is off and sound on before the video. Sound must be silent while it plays, and
        // afterwards both must be as before, with the end reported once.
        var results = new List<bool>();
        AdsManager.OnInterstitialAdEnded += results.Add;
        AdsManager.ShowAvailableVideoAd(true, "Item");
        Assert.False(InstancesManager.AudioManager!.SoundEnabled);
        Host.Step(3);
        Assert.Equal((1, false, true), (results.Count, InstancesManager.AudioManager.MusicEnabled, InstancesManager.AudioManager.SoundEnabled));
    }
}

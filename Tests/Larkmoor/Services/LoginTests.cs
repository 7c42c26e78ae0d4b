/*
 * Plays the ways into an account through the game's own windows, from the first start to logins,
 * logouts, renewed sessions, failing services and deletion. Most tests call Load, keep
 * Facade.playFabID as the mark of the player, change something by a click, a row in
 * Services.Database or a fault in Services.Faults, and then step Host until the effect shows.
 * Restart with Load after it plays the next start on the same device; StartOnAnotherDevice moves
 * to a new one, and LoadFromCloud takes the place of Load where the game asks which version to
 * take. A fault stays set until it is cleared, so it has to go before the part that must succeed.
 * At sixty steps a second, the step limits are waiting times in game time.
 */
using System.Text.Json;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>How players get into their account, played through.</summary>
public sealed class LoginTests : AccountTest
{
    /// <summary>Loads the game on a device that nobody knows yet.</summary>
    private void StartOnAnotherDevice()
    {
        CloseGame();  // or the account would be this device's for hours
        // This has to change between closing and restarting, so that the next start already runs
        // as the new computer.
        Computer++;
        Restart();
        Load();
    }

    /// <summary>Loads the game of an account that was played elsewhere, and goes on with what the cloud has of it.</summary>
    private void LoadFromCloud()
    {
        // The window comes up in the middle of loading, so it gets 200,000 steps, while closing
        // after the click gets only 1000. Load must wait until the window is gone, since loading
        // cannot end before the question is answered.
        Assert.True(Host.StepUntil(static () => ReplaceSaveFromServerWithVersionsViewController.instance.Exists, 200_000));
        ReplaceSaveFromServerWithVersionsViewController.instance!.OnDownloadClicked();
        Assert.True(Host.StepUntil(static () => !ReplaceSaveFromServerWithVersionsViewController.instance.Exists, 1000));
        Load();
    }

    /// <summary>
    /// Three kinds of damage: an empty file, a file of zero characters, and no file at all, for
    /// which null stands.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("\0\0\0\0")]
    [InlineData(null)]
    public void WithASpoiltDeviceIdTheSamePlayerLogsIn(string? left)
    {
        Load();
        // Taken before the file is spoilt, as both values are what the restarted game has to come
        // back to.
        var (player, id, file) = (Facade.playFabID, Device.Id, Path.Combine(App.PersistentFolder, "device-id"));
        if (left is null) File.Delete(file);
        else File.WriteAllText(file, left);
        Restart();
        Load();
        // The id is read from the file and not from Device, so this also proves that the file was
        // written anew, with the earlier id and not a fresh one.
        Assert.Equal((player, id), (Facade.playFabID, File.ReadAllText(file)));
    }

    [Fact]
    public void TheFirstStartMakesAnAccountAndAllLaterOnesFindIt()
    {
        Load();
        var player = Facade.playFabID;
        // An empty id would equal itself after the restart, and the comparison below would prove
        // nothing.
        Assert.Equal(16, player.Length);
        Restart();
        Load();
        Assert.Equal(player, Facade.playFabID);
    }

    /// <summary>
    /// Follows one account through registration, a restart, a login on a second device and the
    /// logout there. The second device must end in the account it had made for itself.
    /// </summary>
    [Fact]
    public void ARegisteredPlayerIsBackAfterARestartAndOnAnotherDevice()
    {
        Load();
        var player = Facade.playFabID;
        Register();
        Assert.True(Facade.IsPlayfabLinked);
        // Saved first, so that the search for secrets has a current save file to look through.
        InstancesManager.Save(false);
        AssertNoSecrets();
        Restart();
        Load();
        Assert.Equal((player, true), (Facade.playFabID, Facade.playfabLogin.Logged));
        // The restart came in by the saved login and must leave exactly one such token, not a
        // second one beside it.
        Assert.Equal(1L, Services.Database.Value("SELECT count(*) FROM tokens WHERE account = $1 AND kind = 'login'", player));
        Assert.Null(Services.Database.Value("SELECT 1 FROM identities WHERE account = $1", player));  // the address has taken the device's place

        StartOnAnotherDevice();
        var other = Facade.playFabID;
        Assert.NotEqual(player, other);
        LogIn();
        // The account changes before the game does: the id is the player's already while the game
        // still loads, and the question about the version comes after that.
        Assert.True(Host.StepUntil(() => Facade.playFabID == player, 1000));
        Assert.True(LarkmoorGameSettings.Loading);
        LoadFromCloud();
        Assert.Equal((player, true), (Facade.playFabID, Facade.playfabLogin.Logged));

        Facade.playfabLogin.Unlink();
        Assert.True(Host.StepUntil(() => !Facade.playfabLogin.WasLinked, 1000));  // the game may end right here
        Restart();
        // Back in its own account the device is asked for the version once more, so a plain Load
        // would not do here.
        LoadFromCloud();
        Assert.Equal((other, false), (Facade.playFabID, Facade.playfabLogin.Logged));  // nobody else gets into the account there
    }

    [Fact]
    public void EnterLogsNobodyInWhileTheButtonIsGrey()
    {
        Load();
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnPlayfabButtonClicked));
        PressRight();
        var window = WaitFor<PlayFabLoginViewController>();
        Host.Tap(window.password.SceneObject);
        Host.Step();
        // The empty address must send nothing, so no message comes. The full one must send the
        // login, which fails with a message. Without the second case the first would also pass if
        // Enter did nothing at all.
        foreach (var email in new[] { "", AddressOf(Ada) })
        {
            (window.email.Text, window.password.Text) = (email, Password);
            // The window needs to see the new text before the key comes, as the state of the
            // button depends on it.
            Host.Step(2);
            Host.Press(KeyCode.Enter);
            Host.Step(60);
            Assert.Equal(email.Length > 0, Message is not null);  // nobody has registered with it
        }
    }

    /// <summary>The account is left for the login. Another computer could take it otherwise while this one plays.</summary>
    [Fact]
    public void WhoeverLogsInToTheOwnGameAgainHoldsTheAccount()
    {
        Load();
        var player = Facade.playFabID;
        Register();
        Facade.playfabLogin.Unlink();
        Assert.True(Host.StepUntil(static () => !Facade.playfabLogin.WasLinked, 1000));
        // Gives calls that follow the unlinking a second to arrive, so that a hold given up late
        // would be noticed too.
        Host.Step(60);
        Assert.False(string.IsNullOrEmpty(Holder()));
        LogIn();
        Assert.True(Host.StepUntil(static () => Facade.playfabLogin.Logged && Window<PlayFabLoginViewController>() is null, 1000));
        // Two seconds more, as the hold could also be lost after the window has closed.
        Host.Step(120);
        Assert.Equal(player, Facade.playFabID);
        Assert.False(string.IsNullOrEmpty(Holder()));

        // Gives null where there is no such record. An empty value counts as nobody holding the
        // account either, so the callers check for both.
        string? Holder() => (string?)Services.Database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", player);
    }

    /// <summary>Whoever joins friends on their host takes the progress along, and finds the own account as it was afterwards.</summary>
    [Fact]
    public void EachHostHasItsOwnLogins()
    {
        Load();
        var player = Facade.playFabID;
        Register();
        PlayerController.Instance.PlayerInfo.Coins = 4321;
        InstancesManager.Save(false);
        Host.Step(5);
        // Two amounts show both directions. 4321 is saved at home and has to arrive on the other
        // host under another player id; 5432 is saved there and has to be found at home under the
        // first id. With one amount, a game that never came back would go unnoticed.
        PlayElsewhere(come: () =>
        {
            Restart();
            Load();
        }, () =>
        {
            Assert.Equal((true, false, 4321), (Facade.Logged, Facade.playFabID == player, PlayerController.Instance.PlayerInfo.Coins));
            PlayerController.Instance.PlayerInfo.Coins = 5432;
            InstancesManager.Save(false);
            // Lets the save get done before the way home begins.
            Host.Step(5);
        });
        Assert.Equal((player, true, 5432), (Facade.playFabID, Facade.playfabLogin.Logged, PlayerController.Instance.PlayerInfo.Coins));
    }

    /// <summary>
    /// Reads a file that the game may still have open for writing, such as its log.
    /// File.ReadAllText shares the file with readers only, and would fail on Windows in that case.
    /// </summary>
    private static string ReadShared(string file)
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        return new StreamReader(stream).ReadToEnd();
    }

    /// <summary>Neither the password, the token nor the device's id is anywhere but in the files that are made for them.</summary>
    private void AssertNoSecrets()
    {
        // Lines that still wait in memory would otherwise escape the search.
        LogThread.Instance.Flush();
        // Needs a registered player, because the file must exist. The token is read here so that
        // the other files can be searched for it.
        var token = File.ReadAllText(Path.Combine(App.PersistentFolder, "login-token"));
        foreach (var file in Directory.GetFiles(App.PersistentFolder, "*", SearchOption.AllDirectories))
        {
            // The save file is packed, and a search through its raw bytes would find nothing even
            // if a secret were in it.
            var text = file == PlayersManager.SavePath ? Zip.Decompress(File.ReadAllBytes(file)) : ReadShared(file);
            Assert.DoesNotContain(Password, text);
            if (!file.EndsWith("login-token")) Assert.DoesNotContain(token, text);
            // The preferences hold the device's first id; only their owner can read them.
            if (Path.GetFileName(file) is not ("device-id" or "preferences.json")) Assert.DoesNotContain(Device.Id, text);
        }
        // Events leave the device without passing through a file, so they are searched by
        // themselves. A value of null becomes empty text and does no harm here.
        Assert.DoesNotContain(Analytics.Events, e => e.Parameters.Any(p => $"{p.Value}".Contains(Device.Id)));
    }

    [Fact]
    public void AClosedLoginLeadsOnOverTheBox()
    {
        Load();
        Register();
        // Registration has taken away the device's own way in, so without the saved login the next
        // start can only ask the player.
        SavedLogin.Clear();
        Restart();
        WaitFor<PlayFabLoginViewController>().OnBackButton();
        WaitForMessage("ID_Text_AuthService_AllCancelled");
        PressRight();
        Host.Step(60);
        // The right button writes one mail and leaves the message open; the left one leads on.
        Assert.Single(Directory.GetFiles(Outbox.Folder, "*.eml"));
        Assert.Equal("ID_Text_AuthService_AllCancelled", Message);  // or there would be no way on
        PressLeft();
        Load();
        Assert.True(Facade.Logged);
    }

    /// <summary>Otherwise nobody could reach the account again, and the next start would make another player.</summary>
    [Fact]
    public void NobodyIsLoggedOutWhileTheDeviceCannotGetInAgain()
    {
        Load();
        Register();
        var player = Facade.playFabID;
        // Set before the logout, because the device must be linked again before the login may go.
        // When that call is lost, the logout has to stop there.
        Services.Faults.Set("LinkDevice", FaultKind.Drop);
        var start = WaitFor<PlayButtonViewController>();
        Host.Tap(start.playfabLogoutButton);
        PressLeft();
        WaitForMessage("ID_Text_Accounts_LogoutFailed");
        // The failed logout has to leave all as it was: still logged in, the button there for
        // another try, and the input switched on again.
        Assert.Equal((true, true, InputHelper.StateOfInput.ON), (Facade.playfabLogin.Logged, start.playfabLogoutButton.Active, InputHelper.State));
        Services.Faults.Clear();
        // The restart shows that the saved login was kept as well, and not only the state in
        // memory.
        Restart();
        Load();
        Assert.Equal((player, true), (Facade.playFabID, Facade.playfabLogin.Logged));
    }

    /// <summary>Another device's game may be taken over at any time, and nobody hears the answer then.</summary>
    [Fact]
    public void AGameThatLoadsAnewDuringALogoutTakesClicks()
    {
        Load();
        Register();
        var start = WaitFor<PlayButtonViewController>();
        // Five seconds without an answer keep the logout open long enough to load the game anew in
        // the middle of it.
        Services.Faults.Set("LinkDevice", FaultKind.Delay, 5);
        Host.Tap(start.playfabLogoutButton);
        PressLeft();
        Host.Step(10);
        // Proves that the reload really comes while the logout blocks the input. Otherwise the
        // last check would hold without any reload.
        Assert.Equal(InputHelper.StateOfInput.OFF, InputHelper.State);
        LarkmoorGameSettings.ReloadGame();
        Host.Step(60);
        Load();
        // Ten seconds are more than the delay of five, so the late answer has come by now and must
        // not have switched the input off again.
        Host.Step(600);
        Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);
    }

    /// <summary>The address counts already, and this device gets in by it only.</summary>
    [Fact]
    public void NobodyClosesARegistrationThatHasSucceeded()
    {
        Load();
        var player = Facade.playFabID;
        // Only the step after the address was added is slowed down. That holds the window open at
        // the point where the registration counts but is not finished.
        Services.Faults.Set("UnlinkDevice", FaultKind.Delay, 5);
        SendRegistration();
        Host.Step(60);
        for (var i = 0; i < 2; i++) Host.Press(KeyCode.Escape);  // the first one leaves the field
        // Ten seconds outlast the delay, so the restart finds the registration completed.
        Host.Step(600);
        Restart();
        Load();
        Assert.Equal((player, true), (Facade.playFabID, Facade.playfabLogin.Logged));
    }

    [Fact]
    public void ARegistrationWithoutAnAnswerSaysSo()
    {
        Load();
        // With this call lost, the registration has to end in a message of its own and not leave
        // the player waiting.
        Services.Faults.Set("AddEmailLogin", FaultKind.Drop);
        SendRegistration();
        WaitForMessage("ID_Text_PlayfabRegistrationError_NoAnswer");
    }

    [Fact]
    public void AWrongPasswordCanBeMended()
    {
        Load();
        // Nobody has registered in this test, so the login is refused.
        LogIn();
        WaitForMessage("ID_Text_Accounts_PlayfabWrongCredentials");
        PressButton();
        Host.Step(60);
        Assert.NotNull(Window<PlayFabLoginViewController>());
        Assert.NotEqual("", Services.Database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", Facade.playFabID));  // the device has the account still
        var window = Window<PlayFabLoginViewController>()!;
        LarkmoorGameSettings.ReloadGame();  // with the window open, whose button must not log anybody in any more
        // The same window is clicked twice, during the reload and after it. If either click still
        // sent the login, the refusal would bring up a message, and the last check would fail.
        window.OnLoginClicked();
        Load();
        window.OnLoginClicked();
        Host.Step(10);
        Assert.Null(Message);
    }

    [Fact]
    public void ASavedLoginOutlastsAServiceThatCannotBeReached()
    {
        Load();
        Register();
        var player = Facade.playFabID;
        Restart();
        // Set right after the restart, so that it meets the login which this start makes by
        // itself.
        Services.Faults.Set("LoginWithToken", FaultKind.Drop);
        WaitForMessage("ID_Text_Accounts_PlayfabLoginFailed");
        Services.Faults.Clear();
        PressButton();
        Load();
        // The same player is back without typing anything, so the saved login was not thrown away
        // with the failure. Only a refusal may do that, not a lost call.
        Assert.Equal(player, Facade.playFabID);
    }

    /// <summary>However long the game was minimised.</summary>
    [Fact]
    public void AnEndedSessionIsFollowedByAnother()
    {
        Load();
        var player = Facade.playFabID;
        Host.Minimise();
        Host.Step();
        // The clock jumps while the game is minimised, so the session has run out before the game
        // gets its next step in the foreground.
        Host.DeviceTime += TimeSpan.FromDays(3);
        Host.Restore();
        Host.Step(600);
        Assert.Null(Message);
        string? answered = null;
        // An error is written into the same variable as the answer. The wait then ends in both
        // cases, and a failure shows its report instead of a mere timeout.
        ServiceClient.Ask(new ReadPlayer(player), info => answered = info.PlayerId, error => answered = error.Report);
        Assert.True(Host.StepUntil(() => answered is not null, 600));
        Assert.Equal((player, InputHelper.StateOfInput.ON), (answered, InputHelper.State));
    }

    /// <summary>The session is renewed while the player plays, and the saved login is good no more.</summary>
    [Fact]
    public void TheRenewalLetsThePlayerAnswer()
    {
        Load();
        Register();
        // Only the saved login goes and the session stays good, so that the renewal is the first
        // to find out.
        Services.Database.Run("DELETE FROM tokens WHERE account = $1 AND kind = 'login'", Facade.playFabID);
        // Moves the timer on by 23 hours, or 82,800 seconds, which makes the renewal due without
        // playing them.
        TimersController.Instance.GetTimer("Playfab_SessionRefresher")!.Advance(23 * 60 * 60);
        WaitForMessage("ID_Text_Accounts_PlayfabWrongCredentials");
        PressButton();
        WaitFor<PlayFabLoginViewController>();
    }

    /// <summary>The question came before the time to renew the session, and nobody has answered it until then.</summary>
    [Fact]
    public void TheRenewalCoversNoQuestionOfAnEarlierOne()
    {
        Load();
        Register();
        // Here the session goes along with the saved login, so the next call already raises the
        // question, before the timer does.
        Services.Database.Run("DELETE FROM tokens WHERE account = $1", Facade.playFabID);
        Facade.SetUserEmail(AddressOf(Ada));  // any call finds the session ended
        WaitForMessage("ID_Text_Accounts_PlayfabWrongCredentials");
        TimersController.Instance.GetTimer("Playfab_SessionRefresher")!.Advance(23 * 60 * 60);
        Host.Step(60);
        // This button must still belong to the first question and open the login, although the
        // renewal came in between.
        PressButton();
        WaitFor<PlayFabLoginViewController>();
    }

    /// <summary>Another device has the account, and the player waits for it longer than a session lasts.</summary>
    [Fact]
    public void AStartThatWaitsForDaysLogsInAgain()
    {
        Load();
        var player = Facade.playFabID;
        // With a foreign value as the holder, the next start takes the account to be in use
        // elsewhere and asks the player.
        Services.Database.Run("UPDATE records SET value = 'another' WHERE account = $1 AND key = 'CurDID'", player);
        Restart();
        WaitFor<MultiLoginDetectedViewController>();
        Host.Sleep(TimeSpan.FromDays(3));
        // The first try after the sleep meets the ended session and fails with a message. The
        // button then has to lead through a new login into the game.
        WaitForMessage("ID_Text_MultiLogin_OverrideFailed");
        PressButton();
        Load();
        TakeErrors();
        Assert.Equal(player, Facade.playFabID);
    }

    /// <summary>The host can read but not write, for example: it knows the session no more, and gives out no other.</summary>
    [Fact]
    public void AStartThatGetsNoNewSessionAsksWhenToGoOn()
    {
        Load();
        Services.Database.Run("UPDATE records SET value = 'another' WHERE account = $1 AND key = 'CurDID'", Facade.playFabID);
        Restart();
        WaitFor<MultiLoginDetectedViewController>();
        // Both ways are closed at once: the session is unknown now, and the login that would bring
        // another is refused. They are closed only after the window has come, as the start needs a
        // session to get that far.
        Services.Database.Run("DELETE FROM tokens WHERE account = $1", Facade.playFabID);
        Services.Faults.Set("LoginWithDevice", FaultKind.Refuse);
        InstancesManager.WindowsManager.VisibleViews.OfType<MultiLoginDetectedViewController>().First().OnTryAgainClicked();
        WaitForMessage("ID_Text_Message_FailedToConnect");
        Services.Faults.Clear();
        // The host is well again for two seconds, but the message has to wait for the player's
        // button.
        Host.Step(120);
        PressButton();
        WaitFor<MultiLoginDetectedViewController>();
    }

    /// <summary>What hears of each login asks the host for something, is refused, and must not lead to the next login.</summary>
    [Fact]
    public void AHostThatGivesOutNoSessionIsNotAskedForOneAgainAndAgain()
    {
        Load();
        var player = Facade.playFabID;
        var logins = 0;
        // Counts what listeners hear. A listener that calls the host on each login could start the
        // next login by its refusal, and so on without end.
        Facade.OnPlayFabLoggedIn += _ => logins++;
        Services.Database.Run("DELETE FROM tokens WHERE account = $1", Facade.playFabID);
        Services.Faults.Set("LoginWithDevice", FaultKind.Refuse);
        Facade.SetUserEmail(AddressOf(Ada));  // any call finds the session ended
        Host.Step(600);
        // At least one shows that the login was tried at all. Ten in ten seconds leaves room for
        // tries with pauses, but not for one after each refusal.
        Assert.InRange(logins, 1, 10);
        Services.Faults.Clear();
        var sessions = ServiceClient.Sessions;
        // Nobody presses anything: within 6000 steps, or 100 seconds, the game has to get a
        // session by itself.
        Assert.True(Host.StepUntil(() => ServiceClient.Sessions > sessions, 6000));
        Assert.Equal(player, Facade.playFabID);
    }

    /// <summary>Coming there ends all countdowns that are not saved.</summary>
    [Fact]
    public void TheSessionIsRenewedInTheTown()
    {
        Load();
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && HasArrived, 2000));
        var sessions = ServiceClient.Sessions;
        // Looked up only after the arrival, since a timer that had ended on the way would not be
        // found here.
        TimersController.Instance.GetTimer("Playfab_SessionRefresher")!.Advance(23 * 60 * 60);
        Assert.True(Host.StepUntil(() => ServiceClient.Sessions > sessions, 600));
    }

    /// <summary>Somebody has set a new password meanwhile, and the login asks for it.</summary>
    [Fact]
    public void WhoeverLeavesCanAnswerTheLoginFirst()
    {
        Load();
        Register();
        // Without any token the game cannot finish its work on leaving, and must ask for the login
        // instead of ending.
        Services.Database.Run("DELETE FROM tokens WHERE account = $1", Facade.playFabID);
        QuitGameWindowStarter.CreateWindow()!.QuitGame();
        WaitForMessage("ID_Text_Accounts_PlayfabWrongCredentials");
        PressButton();
        LogInByWindow();
        Assert.True(Host.StepUntil(static () => Facade.playfabLogin.Logged && !Facade.LoginInProgress, 1000));
        Host.Step(60);
        // The first attempt to leave is over after the login, so the player has to ask again, and
        // this time the game ends.
        Assert.Null(Window<QuitGameWindowController>());
        QuitGameWindowStarter.CreateWindow()!.QuitGame();
        Assert.True(Host.StepUntil(() => Host.Ended, 600));
        TakeErrors();
    }

    /// <summary>A login that fails blocks nobody. It is tried again after a while, or as soon as the network is back.</summary>
    [Theory]
    [InlineData(false, 70)]
    [InlineData(true, 10)]
    public void AFailedRenewalIsTriedAgain(bool reconnected, int seconds)
    {
        // Without a change of the network the next try may take 70 seconds, or 4200 steps. When
        // the network comes back it must come within 10 seconds, or 600 steps, which shows that it
        // did not just wait for its turn.
        Load();
        var sessions = ServiceClient.Sessions;
        Services.Faults.Set("LoginWithDevice", FaultKind.Drop);
        TimersController.Instance.GetTimer("Playfab_SessionRefresher")!.Advance(23 * 60 * 60);
        Host.Step(300);
        // The failure must neither block the input nor count as a new session.
        Assert.Equal((InputHelper.StateOfInput.ON, sessions), (InputHelper.State, ServiceClient.Sessions));
        Services.Faults.Clear();
        // Two steps offline let the game see the network go and come back. In the other case this
        // stays false throughout.
        Host.Faults.Offline = reconnected;
        Host.Step(2);
        Host.Faults.Offline = false;
        Assert.True(Host.StepUntil(() => ServiceClient.Sessions > sessions, seconds * 60));
    }

    /// <summary>The player learns which file it is, and goes on once it is mended.</summary>
    [Theory]
    [InlineData("services.json")]
    [InlineData("Services/host.json")]
    public void AnUnreadableSettingsFileIsNamed(string name)
    {
        var file = Path.Combine(App.PersistentFolder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, "{bad");
        // Makes the client look for its addresses again. With those it already has, it would not
        // read the spoilt file.
        ServiceClient.Addresses = null!;
        WaitForMessage("ID_Text_StartUp_UnreadableFile");
        Assert.Contains(Path.GetFileName(file), InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().First().MessageInfo.messageText);
        LogThread.Instance.Flush();
        // The message needs only the name of the file, but the log has to hold its whole path.
        Assert.Contains(Directory.GetFiles(App.PersistentFolder, "*.log", SearchOption.AllDirectories), log => ReadShared(log).Contains(file));
        // The game must not write over what it cannot read, or the player would have nothing left
        // to mend.
        Assert.Equal("{bad", File.ReadAllText(file));
        // In both cases a good services.json is written. The test leaves the spoilt host.json as
        // it is, so the addresses given here have to be enough to go on.
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), System.Text.Json.JsonSerializer.Serialize(Services.Games));
        PressLeft();
        Load();
        Assert.True(Facade.Logged);
        TakeErrors();
    }

    [Fact]
    public void ASharedHostThatIsOffIsSaidToBeOff()
    {
        File.WriteAllText(Path.Combine(App.PersistentFolder, "services.json"), JsonSerializer.Serialize(Services.Games with { ServicesAddress = "http://127.0.0.1:9" }));
        ServiceClient.Addresses = null!;
        // The second round shows that the button tries again and that the message comes back while
        // the host stays silent.
        for (var i = 0; i < 2; i++)
        {
            WaitForMessage("ID_Text_Message_SharedHostSilent");
            Assert.Contains("services.json", InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().First().MessageInfo.messageText);
            PressLeft();
        }
    }

    /// <summary>The game's own host cannot write either, which is no fault of the account.</summary>
    [Theory]
    [InlineData("ID_Text_DiskFullError")]
    [InlineData("ID_Text_DiskProtectedError")]
    public void AFolderThatTakesNothingIsToldOfFirst(string message)
    {
        // The login would fail too, so this checks the order: the player has to hear of the disk
        // and not of the account.
        Services.Faults.Set("LoginWithDevice", FaultKind.Refuse);
        if (message == "ID_Text_DiskFullError") Host.Faults.DiskFull = true;
        else Directory.CreateDirectory(Path.Combine(App.PersistentFolder, "trial.new"));  // the file cannot be made
        WaitForMessage(message);
        PressButton();
        Host.Step(2);
        Assert.True(Host.Ended);
        TakeErrors();
    }

    [Fact]
    public void ABannedPlayerIsTold()
    {
        Load();
        Services.BackEnd.Accounts.Ban(Facade.playFabID, true);
        Restart();
        WaitForMessage("ID_Text_AccountBannedError");
        // The player stays in front of the game: ten seconds later it still loads and has not let
        // anybody in behind the message.
        Host.Step(600);
        Assert.True(LarkmoorGameSettings.Loading);
    }

    /// <summary>
    /// Three devices share one account of the game services. The first links it, the second goes
    /// over to the first one's game, and the third takes it away for its own game.
    /// </summary>
    [Fact]
    public void AnAccountOfTheGameServicesMovesBetweenGames()
    {
        var code = "";
        Load();
        var first = Facade.playFabID;
        Link();
        Assert.True(Host.StepUntil(() => Facade.IsGoogleLinked, 1000));
        Restart();
        Load();
        Assert.Equal((first, true), (Facade.playFabID, Facade.googlePlayLogin.Logged));

        StartOnAnotherDevice();
        var second = Facade.playFabID;
        Assert.NotEqual(first, second);
        Link();
        WaitForMessage("ID_Text_Accounts_GoogleAlreadyLinked");
        PressRight();  // to the other game
        Assert.True(Host.StepUntil(() => Facade.playFabID == first, 1000));
        LoadFromCloud();
        Assert.Equal(first, Facade.playFabID);

        StartOnAnotherDevice();
        var third = Facade.playFabID;
        Link();
        WaitForMessage("ID_Text_Accounts_GoogleAlreadyLinked");
        PressLeft();  // for this game from now on
        Assert.True(Host.StepUntil(() => Facade.IsGoogleLinked, 1000));
        Assert.Equal(third, Facade.playFabID);

        Facade.googlePlayLogin.UnlinkGoogle();
        Assert.True(Host.StepUntil(() => !Facade.IsGoogleLinked, 1000));  // the game may end right here
        Restart();
        Load();
        // The third device still finds its game after unlinking, so it has a way in of its own
        // again.
        Assert.Equal(third, Facade.playFabID);

        // The first call finds no code yet, so it keeps the one shown and taps the account in the
        // list. Later calls type that code in small letters with spaces for hyphens, so that
        // "AB-CD" would become "ab cd", and the picker has to accept it.
        void Link()
        {
            Facade.googlePlayLogin.Link();
            var picker = WaitFor<AccountPickerViewController>();
            if (code.Length == 0)
            {
                code = picker.ownCode.Text;
                Host.Tap(picker.accounts.GetBelow<Button>()!.SceneObject);
                return;
            }
            picker.otherCode.Text = code.ToLowerInvariant().Replace("-", " ");
            Host.Step();
            Host.Tap(picker.useCode.SceneObject);
        }
    }

    /// <summary>All games once offered the same three accounts, and nothing proved who had which.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnAccountWithoutASecretStaysWithItsDevice(bool released)
    {
        Load();
        var player = Facade.playFabID;
        InstancesManager.Save(true);
        // The account has to be complete on the host before its identities are changed below.
        Assert.True(Host.StepUntil(static () => !InstancesManager.PlayersManager.SyncInProgress, 100_000));
        if (released) Facade.ResetDeviceID(null);
        Host.Step(5);
        // Cleared first, so that this account alone has the shared value afterwards.
        Services.Database.Run("DELETE FROM identities WHERE value = 'gs-1001'");
        // The account can now be found only by a value that proves nothing, and the preferences
        // below are made to match it.
        Services.Database.Run("UPDATE identities SET kind = 'Google', value = 'gs-1001' WHERE account = $1", player);
        Preferences.Delete("GameServicesPlayer");
        Preferences.Set("GameServicesAccount", "gs-1001");
        Preferences.Set("PF_GooglePlayLogin", 1);
        Preferences.Save();
        // The first start has to find the account by the shared value and replace that; the second
        // has to get in by what replaced it.
        for (var i = 0; i < 2; i++)
        {
            Restart();
            Load();
            Assert.Equal((player, true), (Facade.playFabID, Facade.googlePlayLogin.Logged));
        }
        Assert.Null(Services.Database.Value("SELECT 1 FROM identities WHERE value = 'gs-1001'"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AProfileIsDeletedAsAWholeOrNotAtAll(bool works)
    {
        Load();
        var player = Facade.playFabID;
        PlayerController.Instance.PlayerInfo.Coins = 77;
        InstancesManager.Save(false);
        if (!works) Services.Faults.Set("RunFunction", FaultKind.Refuse);
        // Null means no answer yet, so a failed deletion, which gives false, can be told from one
        // still running.
        bool? deleted = null;
        Facade.DeleteProfile(result => deleted = result);
        Assert.True(Host.StepUntil(() => deleted is not null, 1000));
        Assert.Equal(works, deleted);
        Host.Minimise();  // the game would save now
        Host.Step();
        Host.Restore();
        Host.Step();
        // After a deletion, minimising must not bring the save file back. After a refusal the file
        // must still be there.
        Assert.Equal(!works, File.Exists(PlayersManager.SavePath));
        Services.Faults.Clear();
        Restart();
        Load();
        // A deleted profile gives another player without the 77 coins; a refused deletion gives
        // the same player with all of them. A mixture of both fails.
        Assert.Equal(!works, Facade.playFabID == player);
        Assert.Equal(!works, PlayerController.Instance.PlayerInfo.Coins == 77);
    }
}

using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Ann's game is played on a device that has a game of its own.</summary>
public sealed class GuestTests : VisitTest
{
    private const string Password = "sevenBrassKeys";

    private readonly string email = $"ann{Guid.NewGuid():N}@mail.co.uk", own;
    private readonly OtherPlayer ann;
    private readonly EmailLogin login;

    public GuestTests() : base(player: new() { Level = 3, Coins = 321 })
    {
        own = Facade.playFabID;
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann");
        login = ann.Ask(new AddEmailLogin(email, ann.Id, Password))!;
    }

    private static PlayfabController Facade => PlayfabController.Instance;

    private void LogIn()
    {
        PlayFabLinks.LoginPlayfab(null);
        PressRight();
        Assert.True(Host.StepUntil(static () => WindowOf<PlayFabLoginViewController>() is { State: ViewController.WindowState.Visible }, 600));
        var window = WindowOf<PlayFabLoginViewController>()!;
        (window.email.Text, window.password.Text) = (email, Password);
        Host.Step();
        Host.Tap(window.loginButton.SceneObject);
    }

    private void LogOut()
    {
        PlayFabLinks.AskToUnlink(null, Facade.playfabLogin.Unlink);
        PressLeft();
    }

    private void LoadAs(string player)
    {
        Assert.True(Host.StepUntil(() => Facade.playFabID == player, 2000), Message);
        Load();
        Assert.Equal(player, Facade.playFabID);
    }

    private void WaitForMessage(string id) => Assert.True(Host.StepUntil(() => Message == id, 10_000), $"{id} was awaited, {Message} is there.");

    /// <summary>Whatever does not answer, the own game goes on, and the next try works.</summary>
    [Theory]
    [InlineData("blobs")]
    [InlineData("WriteRecords")]
    [InlineData("LoginWithEmail")]
    public void ALoginThatFailsLeavesTheGameInPlay(string call)
    {
        Enter();
        Services.Faults.Set(call, FaultKind.Drop);
        LogIn();
        WaitForMessage("ID_Text_Accounts_PlayfabLoginFailed");
        Assert.Equal((own, InputHelper.StateOfInput.ON), (Facade.playFabID, InputHelper.State));
        TakeErrors();
        Services.Faults.Clear();
        PressButton();
        Host.Step(60);
        Host.Tap(WindowOf<PlayFabLoginViewController>()!.loginButton.SceneObject);
        LoadAs(ann.Id);
    }

    /// <summary>From then on every call is hers, and the own game must not go on with them.</summary>
    [Fact]
    public void ALoginWhoseAnswerIsLostIsFinishedByTheNextStart()
    {
        Services.Faults.Set("ReadPlayer", FaultKind.Drop);
        LogIn();
        WaitForMessage("ID_Text_AuthService_AllCancelled");
        Assert.True(LarkmoorGameSettings.Loading);
        Services.Faults.Clear();
        PressLeft();
        LoadAs(ann.Id);
    }

    [Fact]
    public void AGuestLeavesOnceTheSaveIsUp()
    {
        LogIn();
        LoadAs(ann.Id);
        Enter();
        Player.Coins = 555;
        Services.Faults.Set("blobs", FaultKind.Refuse);
        LogOut();
        WaitForMessage("ID_Text_Accounts_LogoutFailed");
        Assert.Equal((ann.Id, true), (Facade.playFabID, Facade.playfabLogin.WasLinked));
        Services.Faults.Clear();
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        LogOut();
        LoadAs(own);
        Assert.Equal(321, Player.Coins);
        Assert.Contains("\"555\"", (string)Services.Database.Value("SELECT metadata FROM blobs WHERE container = $1 AND snapshot = ''", ann.Id.ToLowerInvariant())!);
        Assert.Equal("", Services.Database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", ann.Id));
        Assert.NotNull(ann.Ask(new LoginWithEmail("larkmoor", email, Password)));
    }

    private void LinkGameAccount()
    {
        Facade.googlePlayLogin.Link();
        Assert.True(Host.StepUntil(static () => WindowOf<AccountPickerViewController>() is { State: ViewController.WindowState.Visible }, 600));
        Host.Tap(WindowOf<AccountPickerViewController>()!.accounts.GetBelow<Button>()!.SceneObject);
        Assert.True(Host.StepUntil(static () => Facade.IsGoogleLinked, 600));
    }

    /// <summary>Older versions let no device in beside another login, and did not note whose game that led to.</summary>
    private void ForgetNotes()
    {
        Services.Database.Run("DELETE FROM identities WHERE account = $1 AND kind = 'Android'", own);
        Preferences.Delete("PF_DeviceLogin_ID");
        Preferences.Delete("PF_GooglePlayLogin_ID");
        Preferences.Save();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheOwnGameOpensWhenAnotherDeviceHasTakenItsGameAccount(bool hasOldNotes)
    {
        LinkGameAccount();
        Services.Database.Run("UPDATE identities SET account = $1 WHERE account = $2 AND kind = 'Google'", ann.Id, own);
        if (hasOldNotes) ForgetNotes();
        Restart();
        Load();
        Assert.Equal((!hasOldNotes, false, 321), (Facade.playFabID == own, Facade.googlePlayLogin.WasLinked, Player.Coins));  // whom nothing leads to any more goes on as a new player
        Assert.NotEqual(ann.Id, Facade.playFabID);
    }

    /// <summary>An older version let both logins run, and each led away from the other's game: the start had no end.</summary>
    /// <param name="byAddress">Whether the address is Ann's, and not the game account.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AStartBetweenTwoLoginsComesToAnEnd(bool byAddress)
    {
        if (byAddress)
        {
            LinkGameAccount();
            SavedLogin.Save(email, login.Token);
        }
        else
        {
            var hers = GameAccount.Make();
            ann.Ask(new LinkGoogle(ann.Ask(new RequestAuthCode(hers.Code, hers.Name, hers.Email))!.Code, Force: false));
            GameServices.Add(hers);
            Preferences.Set("GameServicesAccount", hers.Email);
            Preferences.Set("PF_GooglePlayLogin", 1);
            ServiceClient.Ask(new AddEmailLogin($"own{email}", own, Password), made => SavedLogin.Save($"own{email}", made.Token));
            Host.Step(60);
        }
        Preferences.Set("PF_PlayfabLogin", 1);
        ForgetNotes();
        Restart();
        LoadAs(byAddress ? ann.Id : own);
        LogOut();
        Assert.True(Host.StepUntil(static () => !Facade.playfabLogin.WasLinked, 600));
        LoadAs(own);
        Restart();
        LoadAs(own);
        Assert.Equal((false, 321), (Facade.playfabLogin.WasLinked, Player.Coins));
    }

    public override void Dispose()
    {
        ann.Dispose();
        base.Dispose();
    }
}

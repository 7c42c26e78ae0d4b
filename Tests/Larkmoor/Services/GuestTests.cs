using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Ada's game is played on a computer that has a game of its own, while something goes wrong.</summary>
public sealed class GuestTests : ComputersTest
{
    private readonly Game own;
    private readonly OtherPlayer ada;
    private readonly EmailLogin login;

    public GuestTests()
    {
        Arrive();
        PlayerController.Instance.PlayerInfo.Experience = 20;
        InstancesManager.Save(true);
        Assert.True(Host.StepUntil(static () => !InstancesManager.PlayersManager.SyncInProgress, 600));
        own = Now;
        ada = OtherPlayer.Join(Services.Games.ServicesAddress, "Ada");
        login = ada.Ask(new AddEmailLogin(AddressOf(Ada), ada.Id, Password))!;
    }

    protected override bool SharesHost => false;

    /// <summary>Presses a button of the account's page, which is open in the town as well.</summary>
    private void PressInOptions(string method)
    {
        Click(WaitFor<MainInterfaceViewController>(), nameof(MainInterfaceViewController.OnOptionsClick));
        var options = WaitFor<OptionsViewController>();
        options.tabs.SelectTab(1);
        Host.Step(10);
        Click(options, method);
    }

    private void Mend()
    {
        TakeErrors();
        Services.Faults.Clear();
    }

    /// <summary>Whatever does not answer, the own game goes on, and the next try works.</summary>
    [Theory]
    [InlineData("blobs")]
    [InlineData("WriteRecords")]
    [InlineData("LoginWithEmail")]
    public void ALoginThatFailsLeavesTheGameInPlay(string call)
    {
        EnterTown();
        Services.Faults.Set(call, FaultKind.Drop);
        PressInOptions(nameof(PlayFabLinks.OnPlayfabLoginClicked));
        PressRight();
        LogInByWindow();
        WaitForMessage("ID_Text_Accounts_PlayfabLoginFailed");
        Assert.Equal((own, InputHelper.StateOfInput.ON), (Now, InputHelper.State));
        Mend();
        PressButton();
        Host.Step(60);
        LogInByWindow();
        Assert.Equal(ada.Id, Arrive().Account);
    }

    /// <summary>From then on every call is hers, and the own game must not go on with them.</summary>
    [Fact]
    public void ALoginWhoseAnswerIsLostIsFinishedByTheNextStart()
    {
        Services.Faults.Set("ReadPlayer", FaultKind.Drop);
        LogIn();
        WaitForMessage("ID_Text_AuthService_AllCancelled");
        Mend();
        PressLeft();
        Assert.Equal(ada.Id, Arrive().Account);
    }

    [Fact]
    public void AGuestLeavesOnceTheSaveIsUp()
    {
        LogIn();
        Assert.Equal(ada.Id, Arrive().Account);
        EnterTown();
        PlayerController.Instance.PlayerInfo.Experience = 30;
        Services.Faults.Set("blobs", FaultKind.Refuse);
        PressInOptions(nameof(PlayFabLinks.OnPlayfabLogoutClicked));
        PressLeft();
        WaitForMessage("ID_Text_Accounts_LogoutFailed");
        Assert.Equal((ada.Id, true), (Facade.playFabID, Facade.playfabLogin.WasLinked));
        Mend();
        Click(WaitFor<MessageBoxViewController>(), nameof(MessageBoxViewController.OnButtonCloseClicked));
        Host.Step(60);
        Click(WaitFor<OptionsViewController>(), nameof(PlayFabLinks.OnPlayfabLogoutClicked));
        PressLeft();
        Assert.Equal(own, Arrive());
        Assert.Contains("\"xp\":\"30\"", (string)Services.Database.Value("SELECT metadata FROM blobs WHERE container = $1 AND snapshot = ''", ada.Id.ToLowerInvariant())!);
        Assert.Equal("", Services.Database.Value("SELECT value FROM records WHERE account = $1 AND key = 'CurDID'", ada.Id));
        Assert.NotNull(ada.Ask(new LoginWithEmail("larkmoor", AddressOf(Ada), Password)));
    }

    /// <summary>Older versions let no device in beside another login, and did not note whose game that led to.</summary>
    private void LeaveOldNotes()
    {
        Services.Database.Run("DELETE FROM identities WHERE account = $1 AND kind = 'Android'", own.Account);
        Preferences.Delete("PF_DeviceLogin_ID");
        Preferences.Delete("PF_GooglePlayLogin_ID");
        Preferences.Save();
    }

    /// <summary>Nothing but the game account led to the game. It goes on in a new account.</summary>
    [Fact]
    public void AnOlderVersionsGameOutlastsTheLossOfItsGameAccount()
    {
        LinkGameAccount();
        Services.Database.Run("UPDATE identities SET account = $1 WHERE account = $2 AND kind = 'Google'", ada.Id, own.Account);
        LeaveOldNotes();
        var next = StartOn(1);
        Assert.DoesNotContain(next.Account, new[] { own.Account, ada.Id });
        Assert.Equal(own.Coins, next.Coins);
        Assert.Equal(next, StartOn(1));
    }

    /// <summary>An older version let both logins run, and each led away from the other's game: the start had no end.</summary>
    /// <param name="byAddress">Whether the address is Ada's, and not the game account.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AStartBetweenTwoLoginsComesToAnEnd(bool byAddress)
    {
        if (byAddress)
        {
            LinkGameAccount();
            SavedLogin.Save(AddressOf(Ada), login.Token);
        }
        else
        {
            Register("own");
            var hers = GameAccount.Make();
            ada.Ask(new LinkGoogle(ada.Ask(new RequestAuthCode(hers.Code, hers.Name, hers.Email))!.Code, Force: false));
            GameServices.Add(hers);
            Preferences.Set("GameServicesAccount", hers.Email);
            Preferences.Set("PF_GooglePlayLogin", 1);
        }
        Preferences.Set("PF_PlayfabLogin", 1);
        LeaveOldNotes();
        Restart();
        Assert.Equal(byAddress ? ada.Id : own.Account, Arrive().Account);
        LogOut();
        Assert.Equal(own, Arrive());
        Assert.Equal(own, StartOn(1));
    }

    public override void Dispose()
    {
        ada.Dispose();
        base.Dispose();
    }
}

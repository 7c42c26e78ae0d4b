using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>
/// Computers that share a host, of which one is played at a time. Each has files, an id and a game account of its own. The player does everything by the
/// start's buttons, but earns experience in the town.
/// </summary>
public abstract class ComputersTest : AccountTest
{
    /// <summary>A game is known again by its account and by how far it is.</summary>
    protected readonly record struct Game(string Account, int Experience);

    /// <summary>Frames in which a start comes to its end, or to a question.</summary>
    private const int Patience = 60 * 100;

    protected override bool SharesHost => true;

    protected static Game Now => new(Facade.playFabID, PlayerController.Instance.PlayerInfo.Experience);

    /// <summary>The window that waits for an answer.</summary>
    protected static ViewController? Question => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window is { State: ViewController.WindowState.Visible, InputBlockNeeded: true });

    /// <summary>Closes the game and opens it on another computer, or again on the same.</summary>
    protected Game StartOn(int computer)
    {
        if (!Host.Ended) CloseGame();
        Computer = computer;
        Restart();
        return Arrive();
    }

    /// <summary>The game that the player gets into without being asked anything.</summary>
    protected Game Arrive()
    {
        Rest();
        Assert.True(Question is null, $"{Question?.SceneObject.Name} {Message} asks");
        return Now;
    }

    /// <summary>The same, where the player is asked which game to go on with, and chooses the account's.</summary>
    protected Game ArriveInCloud()
    {
        Rest();
        Host.Tap(Assert.IsType<ReplaceSaveFromServerWithVersionsViewController>(Question).serverSource.GetBelow<Button>()!.SceneObject);
        PressLeft();
        return Arrive();
    }

    /// <summary>Lets the game go on until it waits for the player: at the start, or before a question.</summary>
    protected void Rest()
    {
        var still = 0;
        Assert.True(Host.StepUntil(() => (still = IsStill ? still + 1 : 0) > 40, Patience),
            $"The game is {LarkmoorGameSettings.State} under {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}");
    }

    private static bool IsStill => InstancesManager.Initialized && HasArrived && (Question is not null || Start is not null && LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);

    /// <summary>Goes to the town, earns experience there, and leaves by the button that waits until save and account are free for other computers.</summary>
    protected Game Play(int experience)
    {
        EnterTown();
        PlayerController.Instance.PlayerInfo.Experience += experience;
        InstancesManager.Save(false);
        var played = Now;
        Leave();
        Assert.True(Host.StepUntil(() => Host.Ended, 2000), $"{Message}");
        return played;
    }

    protected void EnterTown()
    {
        Acquaintance.Make(PlayerController.Instance.PlayerInfo);
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnPlayButtonClicked));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && HasArrived, 2000));
    }

    /// <summary>Asks to leave the town.</summary>
    protected void Leave()
    {
        if (Question is null) Click(WaitFor<MainInterfaceViewController>(), nameof(MainInterfaceViewController.OnOptionsClick));
        Click(WaitFor<OptionsViewController>(), nameof(OptionsViewController.OnQuitClick));
        Click(WaitFor<QuitGameWindowController>(), nameof(QuitGameWindowController.QuitGame));
    }

    protected void LogOut() => Confirm(nameof(PlayButtonViewController.OnPlayfabLogoutButtonClicked));

    /// <summary>Links this computer's game account to the game.</summary>
    /// <returns>The code by which others can choose it.</returns>
    protected string LinkGameAccount()
    {
        Confirm(nameof(PlayButtonViewController.OnGoogleButtonClicked));
        var picker = WaitFor<AccountPickerViewController>();
        var code = picker.ownCode.Text;
        Host.Tap(picker.accounts.GetBelow<Button>()!.SceneObject);
        Rest();
        return code;
    }

    /// <summary>Chooses another computer's game account, which has a game already.</summary>
    protected void TakeGameAccount(string code, bool forThisGame)
    {
        Confirm(nameof(PlayButtonViewController.OnGoogleButtonClicked));
        var picker = WaitFor<AccountPickerViewController>();
        picker.otherCode.Text = code;
        Host.Step();
        Host.Tap(picker.useCode.SceneObject);
        WaitForMessage("ID_Text_Accounts_GoogleAlreadyLinked");
        if (forThisGame) PressLeft();
        else PressRight();
    }

    protected void UnlinkGameAccount() => Confirm(nameof(PlayButtonViewController.OnGoogleLogoutButtonClicked));

    protected void DeleteAccount()
    {
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnOptionsClicked));
        var options = WaitFor<OptionsViewController>();
        options.tabs.SelectTab(1);
        Host.Step(10);
        Click(options, nameof(OptionsViewController.OnDeleteProfileClick));
        PressLeft();
        WaitForMessage("ID_Text_Message_ProfileDeleted");
        Click(WaitFor<MessageBoxViewController>(), nameof(MessageBoxViewController.OnButtonCloseClicked));
    }

    /// <summary>Clicks on a button of the start, and says yes.</summary>
    private void Confirm(string method)
    {
        Click(WaitFor<PlayButtonViewController>(), method);
        PressLeft();
    }

    /// <summary>Asks for a mail and follows its link, as anybody can at any time.</summary>
    protected void SetNewPassword(string password, string name = Ada)
    {
        using var browser = new HttpClient();
        using var asked = browser.Send(new(HttpMethod.Post, $"{Services.Games.ServicesAddress}/service/{nameof(SendRecoveryMail)}")
        {
            Content = new ByteArrayContent(Wire.Write(new SendRecoveryMail(Services.Games.TitleId, AddressOf(name), Services.Games.RecoveryMailTemplate))),
        });
        var (mails, mail) = (Directory.CreateDirectory(Path.Combine(SharedServices.Folder, "Mails")).FullName, "");
        Assert.True(SpinWait.SpinUntil(() => (mail = Directory.GetFiles(mails, "*.eml").Select(File.ReadAllText).FirstOrDefault(text => text.Contains(AddressOf(name)), "")).Length > 0, 10_000));
        using var form = new FormUrlEncodedContent([new("password", password), new("again", password)]);
        using var set = browser.Send(new(HttpMethod.Post, $"{Services.Games.ServicesAddress}/password?key={mail.Split("/password?key=")[1].Split()[0]}") { Content = form });
        Assert.Contains("Your new password is set", new StreamReader(set.Content.ReadAsStream()).ReadToEnd());
    }
}

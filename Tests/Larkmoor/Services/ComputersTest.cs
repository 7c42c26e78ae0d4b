using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>
/// Computers that share a host, of which one is played at a time. Each has files, an id and a game account of its own. The player does everything by the
/// start's buttons, but earns coins in the town.
/// </summary>
public abstract class ComputersTest : AccountTest
{
    /// <summary>A game is known again by its account and its coins.</summary>
    protected readonly record struct Game(string Account, int Coins);

    /// <summary>Frames in which a start comes to its end, or to a question.</summary>
    private const int Patience = 60 * 100;

    protected override bool SharesHost => true;

    protected static Game Now => new(Facade.playFabID, PlayerController.Instance.PlayerInfo.Coins);

    /// <summary>The window that waits for an answer.</summary>
    protected static ViewController? Question => Front is { State: ViewController.WindowState.Visible } open ? open : null;

    private static ViewController? Front => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window.InputBlockNeeded);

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
    protected Game ArriveInCloud() => Choose(static games => games.serverSource);

    protected Game Choose(Func<ReplaceSaveFromServerWithVersionsViewController, SaveSource> game)
    {
        Rest();
        Host.Tap(game(Assert.IsType<ReplaceSaveFromServerWithVersionsViewController>(Question)).GetBelow<Button>()!.SceneObject);
        PressLeft();
        return Arrive();
    }

    /// <summary>Lets the game go on until it waits for the player: at the start, or before a question.</summary>
    protected void Rest() => Assert.True(ComesToRest(), Sight);

    protected bool ComesToRest()
    {
        var still = 0;
        return Host.StepUntil(() => (still = IsStill ? still + 1 : 0) > 40, Patience);
    }

    /// <summary>What there is to see, for whoever reads why a test has failed.</summary>
    protected static string Sight => !InstancesManager.Initialized ? "nothing" : $"{Scenes.ActiveName} is {LarkmoorGameSettings.State} under {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static window => window.SceneObject.Name))} {Message}";

    private static bool IsStill => InstancesManager.Initialized && HasArrived && (Question is not null || Start is not null && LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);

    /// <summary>Goes to the town, earns coins there, and leaves by the button that waits until save and account are free for other computers.</summary>
    protected Game Play(int coins)
    {
        EnterTown();
        Earn(coins);
        var played = Now;
        Leave();
        Assert.True(Host.StepUntil(() => Host.Ended, 2000), Sight);
        return played;
    }

    /// <summary>As at the end of a search.</summary>
    protected static void Earn(int coins)
    {
        PlayerController.Instance.PlayerInfo.Experience++;
        PlayerController.Instance.PlayerInfo.Coins += coins;
        InstancesManager.Save(false);
    }

    protected void EnterTown()
    {
        Acquaintance.Make(PlayerController.Instance.PlayerInfo);
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnPlayButtonClicked));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && HasArrived, 2000), Sight);
    }

    /// <summary>What the player does about a window that opens by itself.</summary>
    protected virtual void Answer(ViewController question) => Host.Press(KeyCode.Escape);

    /// <summary>Asks to leave the town.</summary>
    protected void Leave()
    {
        for (var patience = 40; ; Host.Step(30))
        {
            Assert.True(--patience > 0, Sight);
            switch (Front)
            {
                case null: Click(WaitFor<MainInterfaceViewController>(), nameof(MainInterfaceViewController.OnOptionsClick)); break;
                case not { State: ViewController.WindowState.Visible }: break;
                case OptionsViewController options: Click(options, nameof(OptionsViewController.OnQuitClick)); break;
                case QuitGameWindowController quit: Click(quit, nameof(QuitGameWindowController.QuitGame)); return;
                case MessageBoxViewController: return;  // it has to be read first
                default: Answer(Front); break;
            }
        }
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
        AskToDelete();
        WaitForMessage("ID_Text_Message_ProfileDeleted");
        Click(WaitFor<MessageBoxViewController>(), nameof(MessageBoxViewController.OnButtonCloseClicked));
    }

    protected void AskToDelete()
    {
        Click(WaitFor<PlayButtonViewController>(), nameof(PlayButtonViewController.OnOptionsClicked));
        var options = WaitFor<OptionsViewController>();
        options.tabs.SelectTab(1);
        Host.Step(10);
        Click(options, nameof(OptionsViewController.OnDeleteProfileClick));
        PressLeft();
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
        var (mails, mail) = (Directory.CreateDirectory(Path.Combine(SharedServices.Folder, "Mails")), "");
        Assert.True(SpinWait.SpinUntil(() => (mail = mails.GetFiles("*.eml").Select(static file => file.FullName).FirstOrDefault(path => File.ReadAllText(path).Contains(AddressOf(name)), "")).Length > 0, 10_000));
        var key = File.ReadAllText(mail).Split("/password?key=")[1].Split()[0];
        File.Delete(mail);
        using var form = new FormUrlEncodedContent([new("password", password), new("again", password)]);
        using var set = browser.Send(new(HttpMethod.Post, $"{Services.Games.ServicesAddress}/password?key={key}") { Content = form });
        Assert.Contains("Your new password is set", new StreamReader(set.Content.ReadAsStream()).ReadToEnd());
    }
}

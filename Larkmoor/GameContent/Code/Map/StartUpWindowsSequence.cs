using Larkmoor.Options;
using Larkmoor.Avatars;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Guilds;
using Larkmoor.Quests;
using Larkmoor.StartUp;

namespace Larkmoor.Map;

/// <summary>The windows that greet the player, one after another. Each waits until the one before has closed.</summary>
public static class StartUpWindowsSequence
{
    /// <summary>The step about guilds, before which the windows of quests that ran out are shown.</summary>
    private const int Guilds = 5;

    private static readonly Func<ViewController?>[] steps =
    [
        ShowUpdateCompleted, ShowAvatars, ShowName, static () => PlayerController.Instance.ShowCongratulationsWindow(), ShowDailyBonus, CheckGuilds,
        static () => ShowChests(CampaignType.Squirrel), static () => ShowChests(CampaignType.Snowball),
    ];

    /// <param name="goesOn">Whoever started the sequence may have gone.</param>
    public static void StartSequence(Action finalAction, Func<bool> goesOn) => Run(0, finalAction, goesOn);

    private static void Run(int step, Action finalAction, Func<bool> goesOn)
    {
        if (!goesOn()) return;
        if (step == steps.Length) finalAction();
        else if (step == Guilds) QuestsTimeEndController.Instance.ProcessQuestTimeEndWindows(Go)();
        else Go();

        void Go()
        {
            if (goesOn()) ProcessWindow(steps[step], () => Run(step + 1, finalAction, goesOn));
        }
    }

    /// <summary>Goes on when the window has closed, or at once when there was none to open.</summary>
    public static ViewController? ProcessWindow(Func<ViewController?> processWindow, Action nextAction)
    {
        var window = processWindow();
        if (window is null) nextAction();
        else window.OnWindowClosed += OnClosed;
        return window;

        void OnClosed(ViewController closed)
        {
            closed.OnWindowClosed -= OnClosed;
            nextAction();
        }
    }

    private static ViewController? Open(IWindowStarter starter)
    {
        var window = InstancesManager.WindowsManager.CreateWindow(starter)?.View;
        window?.ShowOverScene();
        return window;
    }

    private static ViewController? ShowUpdateCompleted() => LarkmoorGameSettings.OwesPresent ? Open(new UpdateCompletedStarter()) : null;

    private static ViewController? ShowAvatars() => PlayerController.Instance.IsAvatarWasChosen() ? null : Open(new AvatarSelectorWindowStarter(PlayerController.Instance.PlayerInfo));
    private static ViewController? ShowName() => PlayerController.Instance.IsDisplayNameWasChosen() ? null : Open(new EnterYourNameWindowStarter());

    private static ViewController? ShowDailyBonus()
    {
        var stats = GameController.Instance.GameStats;
        if (!stats.NeedToShowDailyBonus) return null;
        stats.NeedToShowDailyBonus = false;
        return DailyBonusWindowStarter.HasToGreet() ? Open(new DailyBonusWindowStarter(true)) : null;
    }

    /// <summary>Asks for news of the guild. The answer may come much later, so the sequence goes on at once.</summary>
    private static ViewController? CheckGuilds()
    {
        TournamentsInterfaceActivator.Instance?.StartSequence();
        return null;
    }

    /// <summary>A season has ended, and there are chests left to open.</summary>
    private static ViewController? ShowChests(CampaignType type) =>
        CampaignController.GetInstance(type) is { previousCampaignModel: not null } ended ? ended.CreateWindow(true) : null;
}

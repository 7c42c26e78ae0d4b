using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Options;
using Larkmoor.StartUp;

namespace Larkmoor.Utilities;

/// <summary>
/// Shows developers what the frame of the game is doing, and lets them meddle with it: F1 opens and closes it, in any scene and while the game loads.
/// F2 prints which atlases are in memory, F3 opens the town's data, F4 the <see cref="SoundBoard"/>,
/// F5 in the town the <see cref="RewardTools"/>, F6 the <see cref="WayPointTools"/>. While it is open, Tab shows the panels of the <see cref="CheatController"/>.
/// </summary>
public sealed class DeveloperOverlay : SceneComponent
{
    private const string Countdown = "DeveloperCountdown";
    private const float Refresh = 0.25f;
    private const int Lines = 15;
    private static readonly List<string> notes = [];
    private static readonly Dictionary<string, SceneObject> windows = [];
    private static readonly List<SceneObject> extras = [];
    private static DeveloperOverlay? open;

    /// <summary>Whether the keys do anything: in developers' builds only, which no file of a player can change.</summary>
    internal static bool Allowed { get; set; } =
#if DEBUG
        true;
#else
        false;
#endif

    public UILabel? Facts, Notes;
    public TextInput? Path;

    private float refreshIn;

    /// <summary>Takes note of what happens from now on, whether anybody looks or not.</summary>
    internal static void Listen()
    {
        InstancesManager.OnStart += static () => Note("OnStart");
        InstancesManager.OnPause += static pause => Note($"OnPause {pause}");
        InstancesManager.OnPreSave += static () => Note("OnPreSave");
        InstancesManager.OnPostSave += static () => Note("OnPostSave");
        InstancesManager.OnStartQuit += static () => Note("OnStartQuit");
        InstancesManager.OnLowMemory += static () => Note("OnLowMemory");
        InstancesManager.OnNetworkStatusChanged += static (before, now) => Note($"OnNetworkStatusChanged {before}, {now}");
        LevelsManager.OnLevelEnding += static () => Note("OnLevelEnding");
        LevelsManager.OnLevelLoaded += static level => Note($"OnLevelLoaded {level.name}");
        PlayersManager.OnSaveLoadedFromDisk += static result => Note($"OnSaveLoadedFromDisk {result}");
        PlayersManager.OnBackupLoadedFromDisk += static () => Note("OnBackupLoadedFromDisk");
        PlayersManager.OnNewSaveWasCreated += static () => Note("OnNewSaveWasCreated");
        PlayersManager.OnSaveWasSynced += static result => Note($"OnSaveWasSynced {result}");
        PlayersManager.OnDiskFull += static () => Note("OnDiskFull");
        PlayersManager.OnSaveInUse += static _ => Note("OnSaveInUse");
        InstancesManager.OnUpdate += static () =>
        {
            if (!Allowed) return;
            if (RawInput.WentDown(KeyCode.F1)) Toggle("Overlay");
            if (RawInput.WentDown(KeyCode.F2)) Log.Info(DynamicResourcesManager.Instance.Log());
            if (RawInput.WentDown(KeyCode.F3)) TownData.Toggle();
            if (RawInput.WentDown(KeyCode.F4)) Toggle("SoundBoard");
            if (RawInput.WentDown(KeyCode.F5) && InterfaceActivator.instance.Exists) Toggle("RewardTools");
            if (RawInput.WentDown(KeyCode.Tab) && open.Exists && LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished) CheatController.Instance.OnTabPress();
            if (RawInput.WentDown(KeyCode.F6) && IsometricController.Instance is not null) Toggle("WayPointTools");
        };
    }

    /// <summary>Opens or closes a window for developers. They lie over everything, are in no list of windows and stay while scenes change.</summary>
    internal static void Toggle(string template)
    {
        if (windows.Remove(template, out var shown) && shown.Exists)
        {
            shown.DestroyLater();
            return;
        }
        shown = Make("GUI/Developer/" + template);
        shown.Name = template;
        windows[template] = shown;
    }

    /// <summary>Puts it where the camera of all windows sees it: that one moves away from the scenes' things.</summary>
    internal static SceneObject Make(string template) => SceneObject.Copy(Assets.Load<SceneObject>(template)!, InstancesManager.WindowsManager.UIRoot!.SceneObject);

    /// <summary>A button for developers inside one of the game's own windows: whoever plays a developers' build does not see it either, until the overlay opens.</summary>
    internal static void Lend(SceneObject? button)
    {
        if (button is null) return;
        extras.RemoveAll(static extra => !extra.Exists);
        extras.Add(button);
        button.Active = open.Exists;
    }

    private static void ShowExtras(bool shown)
    {
        foreach (var extra in extras)
            if (extra.Exists) extra.Active = shown;
    }

    public void OnCloseClick() => Toggle("Overlay");

    public void OnPrintClick()
    {
        var path = Path!.Text.Trim();
        var model = CurrentGameState.IsExist ? CurrentGameState.Instance.GetModel(path) : null;
        var text = model is null ? $"There is no model '{path}'" : $"{path}: {Serialization.Serialize(model)}";
        Log.Info(text);
        foreach (var line in text.Split('\n').Take(Lines)) Add(line);
    }

    public void OnCoinsClick()
    {
        if (!LarkmoorGameSettings.Loading) PlayerController.Instance.PlayerInfo.Coins += 10;
        Show();
    }

    public void OnSaveClick() => InstancesManager.Save(false);
    public void OnReloadClick() => LarkmoorGameSettings.ReloadGame();

    public void OnCountdownClick()
    {
        if (LarkmoorGameSettings.Loading) return;
        var timer = new Timer(Countdown, 10 * 60_000L);
        timer.OnTimerFinished += static _ => Note("The countdown has ended");
        timer.Start();
    }

    public void OnMailClick() => Mail.SendMailWithLogs("", "", save: true);

    /// <summary>The page on which accounts are banned, versions published and calls made to fail.</summary>
    public void OnServicesClick()
    {
        var page = ServiceClient.Addresses.DeveloperPage;
        if (page == "") Note("These services show their page to nobody but their owner");
        else Device.OpenAddress(page);
    }

    public void OnUpdatedClick()
    {
        if (!LarkmoorGameSettings.Loading) InstancesManager.WindowsManager.CreateWindow(new UpdateCompletedStarter())?.View?.Show();
    }

    public void OnMahjongClick() => Edit("MahjongLevelEditor");
    public void OnFlasksClick() => Edit("FlasksLevelEditor");

    private static void Edit(string editor)
    {
        if (!LarkmoorGameSettings.Loading && InstancesManager.LevelsManager?.GoTo(editor) is true) Toggle("Overlay");
    }

    public void OnCodesClick()
    {
        if (!LarkmoorGameSettings.Loading) Toggle("PromoCodes");
    }

    /// <summary>Tells the game services how far all awards are, and opens what they show of it.</summary>
    public void OnAchievementsClick()
    {
        if (LarkmoorGameSettings.Loading) return;
        var services = InstancesManager.AchievementsManager;
        foreach (var settings in AchievementsController.GetAllSettings())
            services.ReportAchievement(settings.GetFullPath(), settings.GetData().GetProgress(settings.GetData().Star), settings.Incremental, null);
        services.ShowAchievementsUI();
    }

    public void OnScoresClick()
    {
        if (LarkmoorGameSettings.Loading) return;
        InstancesManager.AchievementsManager.ReportScore("RoomRating", PlayerController.Instance.PlayerInfo.TotalRating);
        InstancesManager.AchievementsManager.ShowLeaderboardUI();
    }

    public void OnNetworkClick() => Faults.Current.Offline = !Faults.Current.Offline;

    protected override void WhenCreated()
    {
        open = this;
        Show();
        ShowExtras(true);
    }

    protected override void WhenDestroyed()
    {
        ShowExtras(false);
        base.WhenDestroyed();
    }

    protected override void EachFrame()
    {
        if ((refreshIn -= Clock.RealDelta) <= 0) Show();
    }

    private void Show()
    {
        refreshIn = Refresh;
        var battery = InstancesManager.BatteryManager;
        var loaded = LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished;
        var left = loaded ? TimersController.Instance.GetTimer(Countdown)?.GetRemainingTimeString(true, true) : null;
        Facts!.Text = string.Create(CultureInfo.InvariantCulture, $"""
            Loading: {LarkmoorGameSettings.State}
            Saving: {(InstancesManager.ShouldSave ? "on" : "off")}
            Frame rate: {battery.CurProfile}, {Clock.TargetRate} a second
            Network: {Device.Reachability}
            Server time: {(TimeService.Initialized ? $"{TimeService.CurSystemTimeDTUTC:yyyy-MM-dd HH:mm:ss}" : "not known")}
            Coins: {(loaded ? PlayerController.Instance.PlayerInfo.Coins : "not loaded")}
            Countdown: {left ?? "none"}{InstancesManager.Settings.GetDebugData()}
            """);
        Notes!.Text = string.Join('\n', notes);
    }

    private static void Note(string what) => Add($"{Clock.RealTime,7:0.00}  {what}");

    private static void Add(string line)
    {
        if (notes.Count == Lines) notes.RemoveAt(0);
        notes.Add(line.TrimEnd());
        if (open.Exists) open.refreshIn = 0;
    }
}

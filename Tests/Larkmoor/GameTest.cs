using System.Net;
using System.Text.Json;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A test with a headless game of its own; it fails when the game logs an error that the test does not take.</summary>
public abstract class GameTest : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("larkmoor-").FullName;
    private readonly string language;
    private readonly PreparedPlayer? player;
    private int errorsTaken;

    protected Host Host { get; private set; }
    protected ServicesHost Services { get; private set; } = null!;

    /// <summary>Which of several computers the next start is on. Each has files of its own.</summary>
    protected int Computer { get; set; } = 1;

    /// <summary>Whether a settings file leads the game to the host, as it does where several games share one.</summary>
    protected virtual bool SharesHost => false;

    private static string SettingsFile => Path.Combine(App.PersistentFolder, ServiceSettings.OwnFile);

    /// <param name="start">Whether the game starts as it does for a player; without it, its classes are known and nothing runs.</param>
    /// <param name="player">Who plays; a new player when none is given.</param>
    protected GameTest(bool start = true, string language = "en", PreparedPlayer? player = null)
    {
        (this.language, this.player) = (language, player);
        Host = Begin(start);
    }

    private Host Begin(bool start)
    {
        Host.EndLeftover();  // a test whose constructor failed is not disposed
        var host = Host.Headless(new HostOptions
        {
            PersistentFolder = Directory.CreateDirectory(Path.Combine(folder, $"{Computer}")).FullName,
            KeepsContent = true,
            Language = language,
            DeviceTime = (player ?? new PreparedPlayer()).Date,
            Program = typeof(GameEntry).Assembly,
            Resets = [typeof(GameEntry).Assembly, typeof(GameTest).Assembly],
        });
        host.WaitsForWeb = true;
        Luck.Seed(1);
        player?.Join();
        Services = SharedServices.For(host);
        if (SharesHost) ShareHost();
        else if (!File.Exists(SettingsFile)) ServiceClient.Addresses = Services.Games;
        if (start) GameEntry.Start();
        else GameEntry.Prepare();
        return host;
    }

    /// <summary>Ends the program where it stands and starts it again with the files that it left.</summary>
    protected void Restart()
    {
        var now = Host.DeviceTime;
        End();
        Host = Begin(start: true);
        Host.DeviceTime = now;
    }

    /// <summary>From now on the game knows that others share its host.</summary>
    protected void ShareHost() => Share(Services);

    private static void Share(ServicesHost host)
    {
        File.WriteAllText(SettingsFile, JsonSerializer.Serialize(host.Games));
        ServiceClient.Addresses = null!;  // the file says where they are
    }

    /// <summary>Starts another host, which goes by the game's clock.</summary>
    protected ServicesHost StartHost(string dataFolder, int port = 0)
    {
        var host = ServicesHost.Start(new ServicesOptions { Folder = dataFolder, Address = new(IPAddress.Loopback, port), BundlesFolder = Path.Combine(SharedServices.Folder, "Bundles") });
        host.Clock = () => Host.DeviceTime;
        host.Started.Wait();
        return host;
    }

    /// <summary>Plays for a while on another host, which knows nothing of the player.</summary>
    /// <param name="come">Starts the game anew, there and then with the own host again.</param>
    protected void PlayElsewhere(Action come, Action play)
    {
        var elsewhere = Directory.CreateTempSubdirectory("elsewhere-").FullName;
        var other = StartHost(elsewhere);
        Share(other);
        come();
        play();
        File.Delete(SettingsFile);
        come();
        other.DisposeAsync().AsTask().Wait();
        Directory.Delete(elsewhere, recursive: true);
    }

    /// <summary>Closes the program's window and waits for the program's end, which does not take long in any case.</summary>
    protected void CloseGame()
    {
        Host.RequestClose();
        Assert.True(Host.StepUntil(() => Host.Ended, 60 * 6));
    }

    /// <summary>Lets the game load, and fails when it cannot.</summary>
    protected void Load() => Assert.True(Host.StepUntil(() => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 200_000),
        $"The game is {LarkmoorGameSettings.State} under {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}.");

    /// <summary>The player sees the scene and may act: rooms are shown around first.</summary>
    protected static bool HasArrived => !LevelsManager.IsLevelLoading && InputHelper.State == InputHelper.StateOfInput.ON;

    /// <summary>Waits for a window and clicks on the button that calls a method.</summary>
    protected void Click(string window, string method)
    {
        Assert.True(Host.StepUntil(() => Scenes.Find(window) is { } open && open.Get<ViewController>()!.State == ViewController.WindowState.Visible, 600), $"{window} does not open over {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}");
        Click(Scenes.Find(window)!.Get<ViewController>()!, method);
    }

    /// <summary>Clicks on what calls a method, in a window, a row or a tile.</summary>
    protected void Click(SceneComponent part, string method)
    {
        Host.Tap((AllIn<Button>(part).FindLast(button => Calls(button.Clicks)) ?? (SceneComponent)AllIn<ActionTrigger>(part).FindLast(other => Calls(other.Clicks))!).SceneObject);

        bool Calls(ActionList clicks) => clicks.Any(action => action.Method.Name == method);
    }

    /// <summary>Asks for another name in the window for that, where it costs crystals.</summary>
    protected PlayerNameViewController Rename(string name)
    {
        var window = InstancesManager.WindowsManager.CreateWindow<PlayerNameViewController>(new PlayerNameWindowStarter())!.View!;
        window.Show();
        Host.Step(60);
        window.Input!.Text = name;
        Host.Step();
        Host.Tap(window.OKButton!.SceneObject);
        Host.Step(60);
        return window;
    }

    /// <summary>The open window of a kind; none when there is none.</summary>
    protected static T? WindowOf<T>() where T : ViewController => InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault(static window => window.IsVisible);

    /// <summary>Everything of a kind in a window, a row or a tile.</summary>
    protected static List<T> AllIn<T>(SceneComponent part) where T : class
    {
        var all = new List<T>();
        part.AllBelow(all);
        return all;
    }

    /// <summary>The text of the message box on top; none when there is none.</summary>
    protected static string? Message => Box?.MessageInfo.idMessageText;

    /// <summary>Presses the only button of the box on top.</summary>
    protected void PressButton() => Press(static box => box.ButtonCenter);

    protected void PressLeft() => Press(static box => box.ButtonLeft);
    protected void PressRight() => Press(static box => box.ButtonRight);

    private void Press(Func<MessageBoxViewController, Button> button)
    {
        Host.Step(40);  // it has opened by then
        Host.Tap(button(Box!).SceneObject);
    }

    private static MessageBoxViewController? Box => !InstancesManager.Initialized ? null : InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().FirstOrDefault(b => b.IsVisible);

    /// <summary>Errors and exceptions logged so far, which are then no longer held against the test.</summary>
    protected List<string> TakeErrors()
    {
        var taken = Errors().Skip(errorsTaken).ToList();
        errorsTaken += taken.Count;
        return taken;
    }

    private IEnumerable<string> Errors() => Host.Log.Where(l => l.Kind is LogKind.Error or LogKind.Exception or LogKind.Assert).Select(l => l.Message);

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        End();
        Directory.Delete(folder, recursive: true);
    }

    private void End()
    {
        var left = Errors().Skip(errorsTaken).ToList();
        errorsTaken = 0;
        LogThread.Instance.StopLogging();
        Host.Dispose();
        Assert.Empty(left);
    }
}

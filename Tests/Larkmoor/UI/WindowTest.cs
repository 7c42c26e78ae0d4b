namespace Larkmoor.Tests;

/// <summary>A test with windows of its own: it writes their templates, and what happens to them is noted.</summary>
public abstract class WindowTest : GameTest
{
    /// <summary>Frames that a window takes to open or close, with one to spare.</summary>
    protected const int Animation = 33;

    private readonly string folder = Directory.CreateTempSubdirectory("windows-").FullName;

    protected static WindowsManager Windows => InstancesManager.WindowsManager;

    /// <param name="templates">Windows of the group "Test": a name and what stands in the window, with its own attributes first.</param>
    protected WindowTest(params (string Name, string Attributes, string Content)[] templates) : base(start: false)
    {
        ComponentRegistry.Announce(typeof(WindowTest).Assembly);
        TestTemplates.Mount(folder, [.. templates.Select(static t => ($"GUI/Test/{t.Name}",
            $"<Window name=\"{t.Name}\" {(t.Attributes.Contains("class=") ? "" : "class=\"NotedWindow\"")} {t.Attributes}>{t.Content}</Window>"))]);
        InstancesManager.CreateInstanceManager();
        InstancesManager.LevelsManager!.useFading = false;  // scenes change within a frame
        InstancesManager.BatteryManager.SetProfile(BatteryManager.EnergyProfiles.Normal);
        Host.Step(2);
    }

    protected static NotedWindow Create(string name, ViewController? parent = null) =>
        Windows.CreateWindow<NotedWindow>(parent, new TestStarter(name))!.View!;

    protected static NotedWindow Open(string name, ViewController? parent = null)
    {
        var window = Create(name, parent);
        window.Show();
        return window;
    }

    /// <summary>Leaves the scene for another one, as the game does.</summary>
    protected void ChangeScene(string name = "StartUp")
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo(name));
        Assert.True(Host.StepUntil(() => LevelsManager.levelLoadingState == LevelsManager.LoadingState.Idle, 300));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}

/// <summary>Notes what happens to it: "Show Plain", "Shown Plain" and so on.</summary>
public class NotedWindow : LMViewController
{
    internal static readonly List<string> Events = [];

    public SceneObject? part;
    public Button? button;

    public bool WasQueued => !realShow;

    public static string TakeEvents()
    {
        var taken = string.Join(", ", Events);
        Events.Clear();
        return taken;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        OnShowWindow += Note("Show");
        OnActualSizeInit += Note("Size");
        OnWindowWasShown += Note("Shown");
        OnHideWindow += Note("Hide");
        OnWindowClosed += Note("Closed");
        OnWindowDestroyed += Note("Destroyed");

        static Action<ViewController> Note(string what) => window => Events.Add($"{what} {window.SceneObject.Name}");
    }
}

public sealed class TestStarter(string name) : IWindowStarter
{
    public string GetGroup() => "Test";
    public string GetName() => name;
    public void SetupModels(ViewController view) { }
}

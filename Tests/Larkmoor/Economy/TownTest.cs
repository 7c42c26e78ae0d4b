/*
 * Moves tests between the town and a bare second scene, and lets time pass. Go defines that scene,
 * asks the levels manager for the change and steps the host until loading is over. Wait and
 * CloseAll step on from there.
 */
namespace Larkmoor.Tests;

/// <summary>A test in the town, on design data of its own.</summary>
public abstract class TownTest : EconomyTest
{
    protected static MainInterfaceViewController Town => MainInterfaceViewController.Instance!;

    protected void OpenTown() => Go("Map");

    protected void Go(string scene, bool cover = false)
    {
        var levels = InstancesManager.LevelsManager!;
        Scenes.Define("Elsewhere", static () => _ = new SceneObject("Elsewhere") { Tag = "MainCamera" }.Add<Camera>());
        if (levels.GetLevel("Elsewhere") is null) levels.Levels.Add(new LevelsManager.Level { id = 100, name = "Elsewhere" });
        levels.useFading = cover;
        Assert.True(levels.GoTo(scene));
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == scene && !LevelsManager.IsLevelLoading, 1200));
        Host.Step(3);
    }

    /// <summary>
    /// 60 steps make a second; a fraction of a step is cut off, so 0.5 gives 30.
    /// </summary>
    protected void Wait(float seconds) => Host.Step((int)(seconds * 60));

    /// <summary>The windows of a kind that are open.</summary>
    protected static List<T> Open<T>() where T : ViewController => [.. InstancesManager.WindowsManager.VisibleViews.OfType<T>().Where(static w => w.IsVisible)];

    protected void CloseAll<T>() where T : ViewController
    {
        // Open returns a list of its own, so closing may change the visible views. A window that
        // opens in response stays and needs another call.
        foreach (var window in Open<T>()) window.Close();
        Wait(1);
    }
}

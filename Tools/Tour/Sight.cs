using System.Numerics;
using Engine;

namespace Tour;

/// <summary>What is on the screen. Buttons are known by what they do, so that windows can change their looks.</summary>
internal static class Sight
{
    internal static IReadOnlyList<ViewController> Windows => InstancesManager.Initialized ? InstancesManager.WindowsManager.VisibleViews : [];

    /// <summary>The foremost of the windows that cover the scene.</summary>
    internal static ViewController? Front => Windows.FirstOrDefault(static w => w.InputBlockNeeded);

    internal static string Screen => LevelsManager.IsLevelLoading ? "loading" : Front is { } window ? $"{Scenes.ActiveName}: {window.SceneObject.Name}" : Scenes.ActiveName;
    internal static Vector2 Middle => new Vector2(Engine.Screen.Width, Engine.Screen.Height) / 2;

    /// <summary>Whether nothing is loading, opening or closing, and clicks are heard.</summary>
    internal static bool Calm => !LevelsManager.IsLevelLoading && InputHelper.State == InputHelper.StateOfInput.ON && TextureArrivals.Count == 0
        && Windows.All(static w => w.State == ViewController.WindowState.Visible && w is not BoughtWindowViewController { AnswersClicks: false });

    internal static bool InTown => !LevelsManager.IsLevelLoading && InterfaceActivator.instance.Exists;
    internal static HOGame? Round => LevelsManager.IsLevelLoading ? null : UniversalController.Instance.Game as HOGame;

    internal static T? Window<T>() where T : ViewController => Windows.OfType<T>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    internal static List<T> AllIn<T>(ViewController window) where T : class => AllBelow<T>(window.SceneObject);

    internal static List<T> AllBelow<T>(SceneObject thing) where T : class
    {
        var all = new List<T>();
        thing.AllBelow(all);
        return all;
    }

    /// <summary>One that calls the method and can be clicked now.</summary>
    internal static Button? ButtonOf(ViewController? window, string method) => !window.Exists ? null
        : AllIn<Button>(window).FindLast(b => b.Enabled && b.Clicks.Any(action => action.Method.Name == method) && Reach(b.SceneObject) is not null);

    /// <summary>Where to click on an object; nowhere while it is covered or out of sight.</summary>
    /// <param name="beside">Not in its middle, but that much beside it: 1 is the edge.</param>
    internal static Vector2? Reach(SceneObject? thing, Vector2 beside = default)
    {
        if (!thing.Exists) return null;
        try
        {
            var place = Aim.At(thing, beside);
            // The interface takes what comes within a finger's breadth of it.
            return thing.GetUpwards<UIPanel>() is null && InstancesManager.InputManager.GetIsOverUI(place.ToVector3()) ? null : place;
        }
        catch (InvalidOperationException) { return null; }
    }

    /// <summary>As <see cref="Reach"/>, for what others may cover in part: its middle, or else a corner that is free.</summary>
    internal static Vector2? ReachPart(SceneObject? thing)
    {
        foreach (var beside in (ReadOnlySpan<Vector2>)[default, new(0.6f, -0.6f), new(0.6f, 0.6f), new(-0.6f, -0.6f), new(-0.6f, 0.6f)])
            if (Reach(thing, beside) is { } place) return place;
        return null;
    }

    internal static Vector2 PlaceOf(SceneObject thing) => UIEvents.CameraOf(thing)!.WorldToScreen(thing.Transform.Position).ToVector2();

    /// <summary>The number on a label, whatever stands around and between its digits.</summary>
    internal static int Number(UILabel? label) => int.Parse(string.Concat(label!.Text.Where(char.IsAsciiDigit)));
}

using System.Diagnostics;
using System.Numerics;
using Engine;
using Larkmoor;

namespace Tour;

/// <summary>Looks, waits and clicks. What does not come in time ends the tour.</summary>
internal sealed class Player(string album) : IDisposable
{
    private const double Patience = 60, Glance = 0.7, PressSeconds = 0.09;

    private readonly Mouse mouse = new();
    private Vector2? corner;  // the window's lower left on the display, from where the engine counts
    private long last = Stopwatch.GetTimestamp(), since = Stopwatch.GetTimestamp();
    private double longest;
    private int frames;

    private void Step(Action? beforePresent = null)
    {
        var now = Stopwatch.GetTimestamp();
        var seconds = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        longest = Math.Max(longest, seconds);
        frames++;
        FrameLoop.Step((float)seconds, beforePresent);
        if (Device.Ended) throw new TimeoutException("The game has ended.");
    }

    internal void Wait(double seconds)
    {
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < seconds;) Step();
    }

    internal void Until(string what, Func<bool> there)
    {
        for (var start = Stopwatch.GetTimestamp(); !there(); Step())
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > Patience) throw new TimeoutException($"In vain the player waits: {what}.");
    }

    /// <summary>Takes a picture, and tells how smoothly all went since the last one.</summary>
    internal void Look(string name)
    {
        Wait(Glance);
        var path = Path.Combine(album, $"{Directory.GetFiles(album, "*.png").Length + 1:00} {name}.png");
        Console.WriteLine($"{name,-24}{frames / Stopwatch.GetElapsedTime(since).TotalSeconds,8:0} frames a second, the longest took {longest * 1000:0} ms");
        Step(() => DesktopProgram.Save(path));
        (longest, frames, since, last) = (0, 0, Stopwatch.GetTimestamp(), Stopwatch.GetTimestamp());
    }

    /// <summary>Waits until an object can be clicked, and does it.</summary>
    internal void Click(Func<SceneObject?> find, string what)
    {
        var place = Vector2.Zero;
        Until(what, () => find() is { } thing && Reaches(thing, out place));
        Click(place);
    }

    /// <summary>Clicks in a window on the button that calls a method.</summary>
    /// <param name="picture">Looks at the window before.</param>
    internal void Press<T>(string method, string? picture = null) where T : ViewController
    {
        if (picture is not null)
        {
            Until($"{typeof(T).Name}.{method}", () => Find<T>(method) is not null);
            Look(picture);
        }
        Click(() => Find<T>(method), $"{typeof(T).Name}.{method}");
    }

    internal static SceneObject? Find<T>(string method) where T : ViewController
    {
        if (!InstancesManager.Initialized) return null;
        foreach (var window in InstancesManager.WindowsManager.VisibleViews)
            if (window is T { State: ViewController.WindowState.Visible } && ButtonOf(window, method) is { } button) return button;
        return null;
    }

    internal static SceneObject? ButtonOf(ViewController window, string method)
    {
        var buttons = new List<Button>();
        window.AllBelow(buttons);
        return buttons.FindLast(b => b.Enabled && b.Clicks.Any(action => action.Method.Name == method))?.SceneObject;
    }

    internal static bool Reaches(SceneObject thing, out Vector2 place)
    {
        place = Vector2.Zero;
        try { place = Aim.At(thing); }
        catch (InvalidOperationException) { return false; }  // covered, or not there yet
        return true;
    }

    internal void Click(Vector2 place)
    {
        Point(place);
        mouse.Hold(true);
        Wait(PressSeconds);
        mouse.Hold(false);
        Wait(PressSeconds);
    }

    /// <summary>Looks closer at a place, or steps back again.</summary>
    internal void Zoom(Vector2 place, int notches)
    {
        Point(place);
        for (var i = 0; i < Math.Abs(notches); i++)
        {
            mouse.Turn(notches > 0);
            Wait(PressSeconds);
        }
        Wait(Glance);
    }

    private void Point(Vector2 place)
    {
        if (corner is null)
        {
            var middle = BackEnd.Window.DisplaySize / 2;
            mouse.MoveTo(middle);
            Wait(PressSeconds);
            corner = new Vector2(middle.X - RawInput.MousePosition.X, middle.Y + RawInput.MousePosition.Y);
        }
        mouse.MoveTo(new Vector2(corner.Value.X + place.X, corner.Value.Y - place.Y));
        Wait(PressSeconds);
    }

    public void Dispose() => mouse.Dispose();
}

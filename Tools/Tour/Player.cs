using System.Diagnostics;
using System.Numerics;
using Engine;

namespace Tour;

/// <summary>The game has not done what the tour expects of it.</summary>
internal sealed class Stuck(string why) : Exception(why);

/// <summary>Runs the game's frames, and between them waits, looks and clicks. Each step waits for its effect, so a slow machine only takes longer.</summary>
internal sealed class Player(Album album) : IDisposable
{
    /// <summary>A wait is in vain when both have passed.</summary>
    private const int PatienceSeconds = 90, PatienceFrames = 600;
    private const int Tries = 3, DragSteps = 6, MostDrags = 30, SureDrag = 24;
    private const float Glance = 0.7f, StepSeconds = 0.06f, EffectSeconds = 5;

    private static readonly TimeSpan shortestFrame = TimeSpan.FromMilliseconds(4);

    private readonly Mouse mouse = new();
    private long last = Stopwatch.GetTimestamp();

    internal FrameTimes Times { get; } = new();

    /// <summary>How much faster than the clock the game's time goes by.</summary>
    internal float Haste { get; set; } = 1;

    /// <summary>The length of each frame for the game. Without it, that is what the frame has taken.</summary>
    internal float? FrameSeconds { get; set; }

    /// <summary>The game's time since the start.</summary>
    internal TimeSpan Played { get; private set; }

    private void Step(string? picture = null)
    {
        if (FrameSeconds is null) DesktopProgram.Rest(last);
        else AwaitOthers();
        var (seconds, prepared) = ((FrameSeconds ?? (float)Stopwatch.GetElapsedTime(last).TotalSeconds) * Haste, TimeSpan.Zero);
        last = Stopwatch.GetTimestamp();
        Played += TimeSpan.FromSeconds(seconds);
        var ran = FrameLoop.Step(seconds, () =>
        {
            prepared = Stopwatch.GetElapsedTime(last);
            if (picture is not null) album.Add(picture);
        });
        if (Device.Ended) throw new Stuck("The game has ended.");
        if (picture is not null) last = Stopwatch.GetTimestamp();
        else if (ran) Times.Add(Sight.Screen, prepared, Stopwatch.GetElapsedTime(last));
    }

    /// <summary>Frames that are hardly drawn would outrun the services and the workers who load, and with them the game's patience.</summary>
    private void AwaitOthers()
    {
        WebRequest.AwaitAll();
        if (shortestFrame - Stopwatch.GetElapsedTime(last) is { Ticks: > 0 } rest) Thread.Sleep(rest);
    }

    /// <summary>Lets seconds of the game go by, which a late frame does not shorten; false when the condition has not come by then.</summary>
    internal bool Wait(float seconds, Func<bool>? until = null)
    {
        for (; until?.Invoke() is not true; seconds -= Clock.RealDelta)
        {
            if (seconds <= 0) return false;
            Step();
        }
        return true;
    }

    /// <summary>As <see cref="Wait"/>, for what takes long and is not looked at.</summary>
    internal bool Hurry(float seconds, Func<bool>? until = null)
    {
        var before = Haste;
        Haste = Clock.LongestDelta / (FrameSeconds ?? 1f / Clock.FullRate);
        try
        {
            return Wait(seconds, until);
        }
        finally
        {
            Haste = before;
        }
    }

    internal void Until(string what, Func<bool> there)
    {
        var start = Stopwatch.GetTimestamp();
        for (var frames = 0; !there(); frames++)
        {
            if (frames > PatienceFrames && Stopwatch.GetElapsedTime(start).TotalSeconds > PatienceSeconds) throw new Stuck($"In vain the player waits for {what}.");
            Step();
        }
    }

    internal T Await<T>(ViewController? but = null) where T : ViewController
    {
        Until(typeof(T).Name, () => Sight.Window<T>() is { } window && window != but);
        return Sight.Window<T>()!;
    }

    /// <summary>Takes a picture once the screen has come to rest, with the pointer off all buttons.</summary>
    internal void Look(string name)
    {
        Point(new Vector2(Sight.Middle.X * 2 - 2, Sight.Middle.Y));
        Until($"a calm moment for '{name}'", static () => Sight.Calm);
        Wait(Glance);
        Snap(name);
    }

    internal void Snap(string name)
    {
        Console.WriteLine($"Picture: {name}");
        Step(name);
    }

    /// <summary>Clicks on an object when it can be reached. What moves may be missed, so there is more than one try.</summary>
    internal void Click(string what, Func<SceneObject?> find, Func<bool> done) => Click(what, () => Sight.Reach(find()), done);

    internal void Click(string what, Func<Vector2?> aim, Func<bool> done)
    {
        for (var i = 0; i < Tries; i++)
        {
            Vector2? place = null;
            Until(what, () => done() || Sight.Calm && (place = aim()) is not null);
            if (done()) return;
            Click(place!.Value);
            if (Wait(EffectSeconds, done)) return;
            Console.WriteLine($"A click on {what} has had no effect.");
        }
        throw new Stuck($"Nothing comes of clicks on {what}.");
    }

    /// <summary>Clicks on the button that calls a method, in a window of the kind.</summary>
    internal void Press<T>(string method) where T : ViewController => Press(Await<T>(), method);

    internal void Press(ViewController window, string method) => Press($"{window.SceneObject.Name}.{method}", () => Sight.ButtonOf(window, method));

    internal void Press(string what, Func<Button?> find)
    {
        Button? button = null;
        Until(what, () => Sight.Calm && (button = find()) is not null);
        var heard = false;
        void Hear() => heard = true;
        button!.Clicks.Add(Hear);
        Click(what, () => button.SceneObject, () => heard);
        button.Clicks.Remove(Hear);
    }

    /// <summary>Opens a list and clicks on one of its entries, of which this is the beginning.</summary>
    internal void Choose(ChoiceList list, string entry)
    {
        Click("a list", () => list.SceneObject, () => list.Shown);
        Click(entry, () => Sight.AllBelow<UILabel>(list.List!).Find(label => label.Text.StartsWith(entry))?.Transform.Parent!.SceneObject, () => !list.Shown && list.Value.StartsWith(entry));
    }

    /// <summary>Clicks without waiting for an answer, while the game is busy now and then.</summary>
    internal void Tap(SceneObject thing, int times)
    {
        Point(Sight.Reach(thing)!.Value);
        for (var i = 0; i < times; i++)
        {
            mouse.Click();
            if (i % 3 == 0) Step();
            if (i % 10 == 0) Thread.Sleep(200);
        }
    }

    internal void Click(Vector2 place)
    {
        Point(place);
        mouse.Click();
        Step();
        Until("the click", static () => RawInput.WentUp(MouseButton.Left));
    }

    /// <summary>Drags the scene until an object in it can be reached, if that is enough. It comes well into the picture, where the scene allows.</summary>
    internal void Approach(SceneObject thing)
    {
        for (var i = 0; i < MostDrags && thing.Exists && !IsAtHand(thing); i++)
        {
            var before = Sight.PlaceOf(thing);
            var pull = Vector2.Clamp((Sight.Middle - before) / 2, -Sight.Middle / 3, Sight.Middle / 3);
            Drag(Sight.Middle - pull, Sight.Middle + pull);
            if (Sight.Reach(thing) is not null && Vector2.Distance(before, Sight.PlaceOf(thing)) < 1) return;  // the scene ends here
        }

        static bool IsAtHand(SceneObject thing) => Sight.Reach(thing) is { } place && Vector2.Abs(place - Sight.Middle) / Sight.Middle is { X: < 0.75f, Y: < 0.75f };
    }

    /// <summary>Takes something of a window and lets it go over something else.</summary>
    internal void DragOnto(SceneObject thing, SceneObject place)
    {
        Until($"{thing.Name} and {place.Name}", () => Sight.Calm && Sight.Reach(thing) is not null && Sight.Reach(place) is not null);
        Drag(Sight.Reach(thing)!.Value, Sight.Reach(place)!.Value);
    }

    /// <summary>Moves the scene as far as from here to there, and lets go without a swing.</summary>
    private void Drag(Vector2 from, Vector2 to)
    {
        // The scene follows a pointer that has been down for a moment, and then only from where it is clear that this is no click.
        Point(from - Vector2.Normalize(to - from) * SureDrag);
        Hold(true);
        Wait(Glance);
        Point(from);
        for (var i = 1; i <= DragSteps; i++)
        {
            Point(Vector2.Lerp(from, to, (float)i / DragSteps));
            Wait(StepSeconds);
        }
        Wait(Glance);
        Hold(false);
        Wait(Glance);
    }

    /// <summary>Presses at the first place and lets go at the last, by way of all others.</summary>
    internal void DragAlong(IReadOnlyList<Vector2> places)
    {
        Point(places[0]);
        Hold(true);
        Wait(Glance);
        foreach (var place in places)
        {
            Point(place);
            Wait(StepSeconds);
        }
        Wait(Glance);
        Hold(false);
        Wait(Glance);
    }

    /// <summary>Looks closer, or steps back again.</summary>
    internal void Zoom(int notches)
    {
        Point(Sight.Middle);
        for (var i = 0; i < Math.Abs(notches); i++)
        {
            mouse.Turn(notches > 0);
            Until("the wheel", static () => RawInput.Wheel != 0);
            Step();
        }
        Wait(Glance);
    }

    private void Hold(bool down)
    {
        mouse.Hold(down);
        Until("the mouse's button", () => RawInput.Held(MouseButton.Left) == down);
    }

    internal void Point(Vector2 place)
    {
        place = Vector2.Clamp(place, Vector2.One, Sight.Middle * 2 - Vector2.One);
        Until("the pointer, for which the display must hold the whole window", () =>
        {
            if (Vector2.Distance(RawInput.MousePosition, place) < 2) return true;
            // The engine counts from the picture's lower left.
            var window = (DesktopWindow)BackEnd.Window;
            mouse.MoveTo(window.Place + new Vector2(Screen.Picture.X + place.X, window.Size.Y - Screen.Picture.Y - place.Y));
            return false;
        });
    }

    public void Dispose() => mouse.Dispose();
}

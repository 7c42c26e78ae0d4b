using Engine;

namespace Benchmark;

/// <summary>The town as players find it, with its people, its train and the interface.</summary>
internal static class Visit
{
    private const int WidestZoom = 60, NearestZoom = 120;

    /// <summary>Goes there and closes whatever greets the player.</summary>
    private static void Enter(Action step)
    {
        if (!InstancesManager.LevelsManager!.GoTo("Map")) throw new InvalidOperationException("There is no way to the town.");
        while (LevelsManager.IsLevelLoading) step();
    }

    internal static void Settle(Action step)
    {
        while (InterfaceActivator.WindowSequenceStarted || InstancesManager.WindowsManager.IsNonInitialWindowsExist)
        {
            for (var i = 0; i < 60; i++) step();
            if (InstancesManager.WindowsManager.IsNonInitialWindowsExist) InstancesManager.WindowsManager.VisibleViews[0].Close();
        }
        for (var i = 0; i < 200; i++) step();
    }

    /// <summary>Measures what the town costs the processor, without a graphics card.</summary>
    internal static void Measure(Host host, Meter meter)
    {
        Enter(() => host.Step());  // the first visit compiles code
        Settle(() => host.Step());
        Places.Go(host, "Street");
        var longest = 0.0;
        Enter(() => longest = Math.Max(longest, Timing.Once(() => host.Step())));
        Table.Write("into the town: the longest frame", longest, 33);
        Settle(() => host.Step());
        var people = new List<NPC>();
        IsometricController.Instance!.NPCGroup!.AllBelow(people);
        Table.Write($"the town, {people.Count} walkers: managed allocation in 60 frames", Timing.Garbage(() => host.Step(60)), 0, "bytes");
        Table.Write("… draw calls", host.DrawCalls, 60, "");
        BackEnd.Graphics = new HeadlessGraphics();
        Table.Write("… headless step", Timing.Of(() =>
        {
            host.Step();
            _ = host.DrawCalls;  // draws
        }), 1);
        BackEnd.Graphics = meter;
        Places.Go(host, "Street");
    }

    /// <summary>Measures the way into the town and the view of it in a window. The game has to show its play button.</summary>
    internal static void Measure()
    {
        var play = Screens.Await<PlayButtonViewController>();
        Frames.Step(60);
        Frames.TakeLongest();
        Table.Write("from the play button into the town, until it can be seen", Screens.Change(play.OnPlayButtonClicked), 2000);
        Table.Write("… the longest frame", Frames.TakeLongest(), 33);
        Settle(Frames.Step);

        Frames.TakeLongest();
        var zoomer = CameraZoomer.Instance!;
        for (var zoom = NearestZoom; zoom > WidestZoom; Frames.Step()) zoomer.CurrentZoom = --zoom;
        Table.Write("… zoomed from end to end: the longest frame", Frames.TakeLongest(), 16, "ms", "depends on the graphics card");
        Table.WriteRate("… at its widest, ", Frames.Rate(), 25);
        Table.Write("… its own textures", Assets.Load<SpriteCollection>("Atlases/town")!.TextureBytes(true) / (double)(1 << 20), 200, "MB");
    }
}

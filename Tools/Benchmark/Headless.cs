/*
 * Runs the measurements that need no graphics card, one after another on a single headless host. A
 * Meter takes the place of the graphics back end and is shared with those measurements that ask
 * about textures. The methods here build a scene through Enter, which replaces the one before, and
 * then time whole frames or single calls in it; templates are measured without a scene of their
 * own. The order matters for the online services, whose start is timed first.
 */
using System.Numerics;
using Engine;
using Larkmoor.Demos;

namespace Benchmark;

/// <summary>What the processor has to do, without any graphics card.</summary>
internal static class Headless
{
    private const float FrameSeconds = 1 / 60f;
    private static readonly Meter meter = new();

    [Part("--headless")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var host = Host.Headless(new HostOptions { PersistentFolder = folder.FullName, Width = 1366 });
        GameEntry.Announce();
        SampleTemplates.Mount();
        // Set before the first benchmark scene is built, so that the textures made for it are in
        // the meter's sums.
        BackEnd.Graphics = meter;

        OnlineServices.MeasureStart();
        MeasureStill(host);
        Enter(host, () => Moving.Build());
        Table.Write("2,000 moving sprites from one atlas, a frame", Timing.Of(() => host.Step(), 20), 4);
        MeasureLabel(host);
        MeasureTemplates();
        MeasureCrowds(host);
        GameState.Measure(host);
        OnlineServices.Measure(host);
        Texts.Measure();
        Places.Measure(host, meter);
        WideScene.Measure(host);
        Visit.Measure(host, meter);
        Rewards.Measure(host);
        Rounds.Measure(host, meter);
        Duels.Measure(host);
        Windows.Measure(host);
        Sounds.Measure(host);
        GameState.MeasureDesignData(host, hives: 12, megabytes: 4);
        folder.Delete(recursive: true);
    }

    /// <summary>Replaces the scene and lets it settle.</summary>
    internal static void Enter(Host host, Action build)
    {
        // The same name is defined anew each time, so loading it runs the latest build action and
        // drops the previous scene.
        Scenes.Define("Benchmark", build);
        Scenes.Load("Benchmark");
        host.Step(200);
    }

    private static void MeasureStill(Host host)
    {
        // Assigned inside the build action, so it can be used only after Enter has returned.
        Town town = null!;
        Enter(host, () => town = new Town());
        Table.Write("layout and submission of 200 sprites, 150 widgets, 40 labels", Timing.Of(Show), 0.5);
        // The moving is part of the timed action, so this figure holds the cost of changing the
        // positions as well as that of the layout that follows.
        Table.Write("the same when all have moved", Timing.Of(() =>
        {
            town.MoveAll();
            Show();
        }), 2);

        // Calls layout and drawing directly instead of stepping the host, which leaves the rest of
        // a frame out of the figure.
        static void Show()
        {
            UILayout.Run();
            Camera.DrawAll();
        }
    }

    private static void MeasureLabel(Host host)
    {
        Town town = null!;
        Enter(host, () =>
        {
            town = new Town();
            for (var i = 0; i < 20; i++) Neighbour.Beside(town.AnyLabel);
        });
        // The counter is static and never goes back to zero, so only the difference from here on
        // tells what the new text has caused.
        var fills = Neighbour.Fills;
        // Counting starts after the scene has settled; otherwise the uploads of its building would
        // be charged to the label.
        meter.StartCounting();
        town.AnyLabel.Text = "59";
        host.Step();
        Table.Write("a label with a new text: texture uploads", meter.Uploads, 1, "");
        Table.Write("… their size", meter.UploadedBytes / 1024.0, 64, "KB");
        Table.Write("… other widgets rebuilt", Neighbour.Fills - fills, 0, "");
    }

    private static void MeasureTemplates()
    {
        const string Path = "GUI/Samples/Interface";
        var (file, reader) = (Assets.FileOf(Path)!, AssetReader.For(AssetKinds.Template, typeof(SceneObject))!);
        var window = Assets.Load<SceneObject>(Path)!;
        var elements = new List<Transform>();
        window.AllBelow(elements, inactive: true);
        // Goes through the reader itself, so the file is read and parsed in each run. Destroying
        // the result is timed too, here and in the copies below.
        Table.Write($"window template of {elements.Count} elements, parsed",
            Timing.Of(() => reader.Make(file, reader.Read(file), typeof(SceneObject)).DestroyNow(), 10), 20);
        Table.Write("… each instance", Timing.Of(() => SceneObject.Copy(window).DestroyNow(), 10), 10);
        var cell = Assets.Load<SceneObject>("Samples/Cell")!;
        Table.Write("list cell copied", Timing.Of(() => SceneObject.Copy(cell).DestroyNow()), 0.2);
    }

    private sealed class Idle : SceneComponent;

    private static void MeasureCrowds(Host host)
    {
        Enter(host, () => { });
        // The cost of a frame with nothing in it, to be taken off the frame with 5,000 components.
        var empty = Timing.Of(() => host.Step());
        Enter(host, () =>
        {
            for (var i = 0; i < 5000; i++) new SceneObject().Add<Idle>();
        });
        // The difference of two timings can fall below zero by chance, as with 0.040 against 0.043
        // ms; it then counts as zero.
        Table.Write("5,000 components without per-frame hooks, a frame", Math.Max(Timing.Of(() => host.Step()) - empty, 0), 0.005);

        Enter(host, () =>
        {
            // Endless tweens, so that none has finished, and dropped out of the work, by the time
            // Advance is timed.
            for (var i = 0; i < 1000; i++) Tweens.MoveLocal(new SceneObject(), new Vector3(100, i, 0), 1).Ease(Easing.InOutSine).PingPong(Tween.Endless);
        });
        Table.Write("1,000 running tweens, a frame", Timing.Of(Tweens.Advance), 0.3);

        Enter(host, () =>
        {
            // The items form a grid of 25 columns and 20 rows, 40 apart but 50 wide, so neighbours
            // overlap, at depths from 0 to 6. The ray below starts in front of them at depth -10
            // and passes close to item 262, in column 12 and row 10, which stands at 480, 400.
            for (var i = 0; i < 500; i++)
            {
                var item = new SceneObject();
                item.Transform.LocalPosition = new Vector3(i % 25 * 40, i / 25 * 40, i % 7);
                item.Add<BoxCollider>().Size = new Vector3(50, 50, 1);
            }
        });
        var ray = new Ray(new Vector3(490, 390, -10), Vector3.UnitZ);
        Table.Write("a pick among 500 colliders", Timing.Of(() => Picking.Ray(ray, 100, Picking.DefaultLayers, out _)), 0.05);
    }
}

using Engine;

namespace Benchmark;

/// <summary>Each screen of a first evening, at the pace that the game keeps, in a window of the size that has to do without a graphics card.</summary>
internal static class Screens
{
    private const double Patience = 30;

    private static IReadOnlyList<ViewController> Open => InstancesManager.WindowsManager.VisibleViews;

    [Part("--screens")]
    internal static void Measure() => Frames.InWindow(["--size", "1280x720"], () =>
    {
        Frames.Resting = true;
        GameEntry.Start();
        var play = Await<PlayButtonViewController>();
        AtRest("the start screen");
        Change("… from its play button into the town", play.OnPlayButtonClicked);
        Visit.Settle(Frames.Step);
        AtRest("the town");
        MeasureMemory("… memory");

        foreach (var (name, starter) in ((string, IWindowStarter)[])[("the bag", new ShopWindowStarter()), ("the albums", new CollectionsStarter()), ("the options", new OptionsWindowStarter())])
        {
            var window = InstancesManager.WindowsManager.CreateWindow(starter)!.View!;
            window.Show();
            AtRest(name);
            window.Close();
            Frames.Step(60);
        }

        var preview = HOPreviewWindowController.ShowPreviewWindow(null, Rounds.Attic)!;
        AtRest("what waits in a place");
        Change("… from its button into the round", preview.StartScene);
        Frames.Step(60);
        while (InstancesManager.WindowsManager.IsNonInitialWindowsExist)  // the list is explained
        {
            Open[0].Close();
            Frames.Step(60);
        }
        AtRest("a round");
        UniversalController.Instance.CloseGameFromWin();
        var end = Await<HOCompleteWindowViewController>();
        Frames.Step(120);  // its rewards are counted up
        AtRest("the end of a round");
        Change("… back into the town", end.Close);
        Visit.Settle(Frames.Step);
        MeasureMemory("… memory there");
    });

    private static void AtRest(string screen)
    {
        Frames.Step(60);
        var (frame, time) = (Clock.Frame, Frames.ProcessorTime);
        Table.WriteRate($"{screen}, ", Frames.Rate(), 25);
        Table.Write("… processor time a frame", (Frames.ProcessorTime - time) / (Clock.Frame - frame), 5);
        Table.Write("… garbage in 10 frames", Timing.Garbage(static () => Frames.Step(10)), 0, "bytes");
    }

    private static void Change(string way, Action click) => Table.Write(way, Change(click), 2000);

    /// <returns>Milliseconds from a click until the cover has gone.</returns>
    internal static double Change(Action click) => Timing.Once(() =>
    {
        click();
        Until(static () => LevelsManager.IsLevelLoading);
        Until(static () => !LevelsManager.IsLevelLoading);
    });

    /// <summary>Writes down the memory of the whole program. Without a graphics card all textures are in it.</summary>
    private static void MeasureMemory(string what) => Table.Write(what, Environment.WorkingSet >> 20, 700, "MB");

    internal static T Await<T>() where T : ViewController
    {
        Until(static () => InstancesManager.Initialized && Open.OfType<T>().Any());
        return Open.OfType<T>().First();
    }

    private static void Until(Func<bool> there)
    {
        for (var end = Clock.RealTime + Patience; !there(); Frames.Step())
            if (Clock.RealTime > end) throw new TimeoutException("The next screen does not come.");
    }
}

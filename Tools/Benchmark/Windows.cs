/*
 * Measures in a headless host how long a message box takes to appear, first and later, and then
 * how much garbage two open windows make while the pointer rests over the scene. Both parts use
 * the scene entered at the start, and the first must leave no box open for the second.
 */
using System.Numerics;
using Engine;

namespace Benchmark;

/// <summary>Windows over a scene.</summary>
internal static class Windows
{
    /// <summary>
    /// Frames given to a window after it is shown or closed, before the next action.
    /// </summary>
    private const int Opening = 40;

    internal static void Measure(Host host)
    {
        SceneObject touched = null!;
        Headless.Enter(host, () =>
        {
            _ = new Town();
            touched = new SceneObject("Touched");
            touched.Add<BoxCollider>().Size = new Vector3(100, 100, 1);
        });
        MeasureBox(host);
        MeasureRest(host, touched);
    }

    /// <summary>Measures a message box, from the call until it has been drawn first.</summary>
    private static void MeasureBox(Host host)
    {
        // No box is the game's first window: that is the bar at its start.
        var first = InstancesManager.WindowsManager.CreateWindow(new StartUpProgressStarter())!.View!;
        first.Show();
        host.Step(Opening);
        first.Close();
        host.Step(Opening);
        MessageBoxViewController box = null!;
        Table.Write("a message box, from call to first frame", Timing.Once(Open), 30);
        // Takes the least of ten openings, which keeps chance delays out of the result. Each round
        // begins with the box of the previous opening still open, so it is closed first.
        var later = double.MaxValue;
        for (var i = 0; i < 10; i++)
        {
            host.Step(Opening);
            box.Close();
            host.Step(Opening);
            later = Math.Min(later, Timing.Once(Open));
        }
        Table.Write("… later", later, 10);
        // The last round leaves its box open; without this the next measurement would have three
        // windows, not two.
        host.Step(Opening);
        box.Close();
        host.Step(Opening);

        void Open()
        {
            // Keeps the box in the outer variable so that the caller can close it outside the
            // timed part.
            box = MessageBox.ShowAreYouSure(null, static _ => { }, static _ => { });
            host.Step(2);
        }
    }

    private static void MeasureRest(Host host, SceneObject touched)
    {
        MessageBox.ShowMessageBox(null, "ID_Text_Yes");
        var upper = MessageBox.ShowMessageBox(null, "ID_Text_No");
        host.Step(Opening);
        host.Mouse.MoveTo(new Vector2(Screen.Width, Screen.Height) / 2);
        Table.Write("two windows and the pointer over an object: garbage in 60 frames", Timing.Garbage(() => host.Step(60)), 0, "bytes");
    }
}

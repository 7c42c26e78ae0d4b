/*
 * Plays the sample scene "Town" through simulated mouse and fingers and reads the outcome from the
 * camera's zoomer. Both tests go through Enter, which loads the game and waits until the scene
 * stands, before they touch an object or the zoomer. The first drags the view, saves, restarts and
 * enters again; the second taps one button after another, so each step starts from the camera
 * state the former one left.
 */
namespace Larkmoor.Tests;

/// <summary>The town as players drag it, with mouse and fingers.</summary>
public sealed class TownSampleTests : GameTest
{
    private static CameraZoomer Zoomer => CameraZoomer.Instance!;

    private void Enter()
    {
        Load();
        InstancesManager.LevelsManager!.GoTo("Town");
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == "Town" && !LevelsManager.IsLevelLoading, 300));
        Host.Step(5);
    }

    private static SceneObject Find(string name) => Scenes.Find(name) ?? throw new InvalidOperationException($"There is no '{name}'.");

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ThePlayerFindsThePlaceAgain(bool mouse)
    {
        Host.Mouse.Present = mouse;
        Enter();
        var (from, to) = (new Vector2(500, 400), new Vector2(200, 400));
        if (mouse)
        {
            Host.Mouse.MoveTo(from);
            Host.Mouse.Down();
            Host.Step(10);
            Host.Mouse.Drag(from, to);
        }
        else
        {
            Host.Fingers.Down(0, from);
            Host.Step(2);
            // Ten moves of 30 pixels with a frame after each, so that the finger travels from 500
            // to 200 instead of jumping there.
            for (var i = 1; i <= 10; i++)
            {
                Host.Fingers.MoveTo(0, Vector2.Lerp(from, to, i / 10f));
                Host.Step();
            }
            Host.Fingers.Up(0);
        }
        Host.Step(120);
        Zoomer.CurrentZoom = 150;
        var place = Zoomer.Transform.Position.X;
        Assert.InRange(place, 100, 300);
        InstancesManager.Save(false);
        Restart();
        Enter();
        // The place outlives the restart but the zoom does not: 150 was set before saving, and 100
        // is expected afterwards.
        Assert.Equal((place, 100), (Zoomer.Transform.Position.X, Zoomer.CurrentZoom));
    }

    [Fact]
    public void ItsButtonsShowWhatTheCameraDoes()
    {
        Enter();
        Host.Tap(Find("LarkFountain"));
        Assert.Equal("Lark Fountain", Find("sign").Get<UILabel>()!.Text);
        Host.Tap(Find("Pinch"));
        Host.Step(20);
        Assert.True(Zoomer.IsZooming);
        Host.Step(60);
        Assert.Equal(200, Zoomer.CurrentZoom, 0.01f);
        Host.Tap(Find("ZoomOut"));
        Host.Step(90);
        // The comparer is strict about the zoom, which must be exactly 100, and lenient about x,
        // where the camera may be just under 50 units from the fountain.
        Assert.Equal((100, Find("LarkFountain").Transform.Position.X), (Zoomer.CurrentZoom, Zoomer.Transform.Position.X), (a, b) => a.Item1 == b.Item1 && MathF.Abs(a.Item2 - b.Item2) < 50);
        Host.Tap(Find("Follow"));
        Host.Step(120);
        Assert.NotEqual(-1, CameraZoomer.FollowID);
        Host.Tap(Find("Split"));
        Host.Step();
        Assert.Equal(2, Host.Drawn.Count(d => d.Name == "lark-cottage"));
    }
}

/*
 * Checks where a radial menu places its buttons, and what its animation does to calls and to the
 * clock's target rate. Both tests get their menu from Menu, which hangs plain sprites under it as
 * buttons; one calls arrangeButtons directly, the other steps the host through opening, closing
 * and destruction.
 */
namespace Larkmoor.Tests;

public sealed class RadialMenuTests() : GameTest(start: false)
{
    private static RadialMenu Menu(int buttons)
    {
        var menu = new SceneObject("Menu").Add<RadialMenu>();
        for (var i = 0; i < buttons; i++) menu.Controls.Add(new SceneObject($"{i}", menu.SceneObject).Add<SceneSprite>());
        return menu;
    }

    /// <summary>
    /// A full circle divides by the buttons, 360 / 4 = 90, or the last would land on the first. An
    /// open arc divides by the gaps, 120 / 2 = 60, so that both ends are taken.
    /// </summary>
    [Theory]
    [InlineData(4, 0, 360, "0.1 90.1 180.1 270.1")]
    [InlineData(3, 90, 120, "90 150 210")]
    [InlineData(3, 90, -120, "90 30 -30")]
    [InlineData(1, 45, 90, "45")]
    public void ButtonsStandOnAnArc(int buttons, float start, float spread, string expected)
    {
        var menu = Menu(buttons);
        menu.arrangeButtons(start, 100, spread, 1);
        var places = menu.Controls.Select(static c => c.Transform.LocalPosition.ToVector2());
        var angles = expected.Split(' ').Select(static a => float.DegreesToRadians(float.Parse(a, System.Globalization.CultureInfo.InvariantCulture)));
        // Sine gives X and cosine gives Y, so 0 degrees lies on the positive Y axis and 90 degrees
        // at (100, 0).
        Assert.All(places.Zip(angles), static pair => Assert.True(Vector2.Distance(pair.First, 100 * new Vector2(MathF.Sin(pair.Second), MathF.Cos(pair.Second))) < 0.1f, $"{pair}"));
    }

    [Fact]
    public void AMenuThatMovesHearsNothingAndGivesTheFrameRateBack()
    {
        InstancesManager.CreateInstanceManager();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        var menu = Menu(2);
        menu.animateRadius = true;
        menu.Open();
        Host.Step(10);
        menu.Close();
        // If just one of these two calls took effect, the menu would end closed.
        menu.Toggle();
        Host.Step(40);
        Assert.True(menu.IsOpen);
        Assert.Equal(30, Clock.TargetRate);
        menu.Close();
        Host.Step(10);
        Assert.Equal(60, Clock.TargetRate);
        // The menu goes while it is still closing at rate 60, so destruction itself has to bring
        // back 30.
        menu.SceneObject.DestroyNow();
        Assert.Equal(30, Clock.TargetRate);
    }
}

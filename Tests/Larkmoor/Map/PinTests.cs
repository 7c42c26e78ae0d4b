/*
 * Checks which place the pin chooses, that Explore leads to the same one, and that a click on the
 * pin gets there from anywhere in the town. The tests set the points and locks of the locations
 * and then read the pin, as a model through Pin and as a point for the mouse through PinOnScreen.
 */
namespace Larkmoor.Tests;

/// <summary>How the town shows the next step.</summary>
public sealed class PinTests : VisitTest
{
    private static MapPin Pin => InterfaceActivator.instance!.GetBelow<MapPin>()!;
    private static Vector2 PinOnScreen => InstancesManager.SceneLayersManager.SceneCamera!.WorldToScreen(Pin.Transform.Position).ToVector2();

    private static LocationModel Location(string name) => CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{name}")!;

    /// <param name="points">Of the attic and the market; all else that was open from the start has 500.</param>
    [Theory]
    [InlineData(1, "0 0", "OldWard")]
    [InlineData(1, "50 0", "HarbourMarket")]
    [InlineData(1, "90 120", "OldWard")]
    [InlineData(3, "0 0", "ParkFountain")]
    public void ItStandsWhereExploreLeads(int level, string points, string next)
    {
        // The 500 go to all the places of level 1 first, the attic and the market included, and
        // the next line then overwrites these two. "90 120" gives the attic 90 and the market 120,
        // and the pin stands at the attic, which has fewer.
        foreach (var location in Map.Locations.Where(static l => l.NeededLevel == 1)) location.HOData.Points = 500;
        (Location("OldWard").HOData.Points, Location("HarbourMarket").HOData.Points) = (int.Parse(points.Split(' ')[0]), int.Parse(points.Split(' ')[1]));
        Enter();
        RiseTo(level);
        Assert.Equal(next, Pin.Location?.Name);
        Click("MainInterface", "OnPlayButtonClick");
        Host.Step(400);
        // With the preview open the step is taken, so the pin has to be hidden.
        Assert.Equal((next, false), (Preview?.LocationModel!.Name, Pin.body!.Active));
    }

    [Fact]
    public void ItPassesByWhatCannotBePlayed()
    {
        Enter();
        foreach (var location in Map.Locations.Where(static l => l.HasScene)) location.HOData.Points = location.Name == "HarbourMarket" ? 10 : 20;
        // The attic has the fewest points but now needs a key. The pin passes it by and takes the
        // market with its 10, as the others have 20.
        Location("OldWard").HOData.Points = 0;
        Location("OldWard").LocationData.AddItemNeeded(new InventoryModel.Item("Items.Keys.GoldenKey", 1));
        RiseTo(12);
        Assert.Equal("HarbourMarket", Pin.Location?.Name);
    }

    /// <summary>From every corner of the town, and with the place under the dock or the counters.</summary>
    [Theory]
    [InlineData(32, 89)]
    [InlineData(-1500, 900)]
    [InlineData(1500, 900)]
    [InlineData(-1500, -900)]
    [InlineData(1500, -900)]
    [InlineData(245, 520)]
    [InlineData(245, -60)]
    public void ItCanAlwaysBeTapped(float x, float y)
    {
        Enter();
        Camera.MoveToPoint(new Vector2(x, y));
        Host.Step(60);
        // The pin has to keep 40 pixels from each edge, even when its place is far out of view.
        Assert.True(new Rect(40, 40, Screen.Width - 80, Screen.Height - 80).Contains(PinOnScreen), $"{PinOnScreen}");
        // The click goes to a point of the screen and not to the pin itself, so anything lying
        // over the pin would catch it.
        Host.Mouse.Click(PinOnScreen);
        Host.Step(400);
        Assert.Equal("OldWard", Preview?.LocationModel!.Name);
    }
}

namespace Larkmoor.Tests;

/// <summary>The places of the town and their menus.</summary>
public sealed class PlaceTests : VisitTest
{
    /// <summary>With the mouse alone.</summary>
    [Fact]
    public void PlacesLeadIntoTheirRoundsAndBack()
    {
        Enter();
        foreach (var (place, location) in new[] { ("ClockTower", 0), ("Quay", 0), ("Quay", 1) })
        {
            Tap(Place(place));
            if (Place(place).Sector!.LocationModels.Count > 1)
            {
                Assert.True(Host.StepUntil(() => Place(place).LocationMenu?.Menu1!.IsOpen is true, 200));
                Host.Tap(Place(place).LocationMenu!.Buttons[location].SceneObject);
            }
            Click("Preview", "StartScene");
            Arrive("HOBaseScene");
            Click("MainPanel", "OnCloseButtonClick");
            PressRight();
            Click("HOFailWindow", "OnExitClick");
            Arrive("Map");
            Host.Step(60);
        }
    }
}

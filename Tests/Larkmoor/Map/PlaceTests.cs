/*
 * Goes through the places of the town as a player does: a tap opens a ring of rooms or a preview,
 * and from there the way leads into a round, to a missing key or back. Place finds a sector and
 * Tap taps it. WaitForMenu has to come before a button of its ring is used, because the ring takes
 * time to open. Menus and Previews count and name what is open, so that tests can also show that
 * nothing was left behind.
 */
namespace Larkmoor.Tests;

/// <summary>The places of the town and their menus.</summary>
public sealed class PlaceTests : VisitTest
{
    private static IEnumerable<string> Previews => InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().Select(static w => w.LocationModel!.Name);
    private static int Menus => Map.MapSectors.Count(static place => place.LocationMenu is not null);

    /// <summary>With the mouse alone.</summary>
    [Fact]
    public void PlacesLeadIntoTheirRoundsAndBack()
    {
        Enter();
        // The number is the button to press in the ring. It matters only where a place has several
        // rooms; a single room opens its preview without a ring.
        foreach (var (place, location) in new[] { ("ClockTower", 0), ("Quay", 1), ("MoonlitLibrary", 0) })
        {
            Tap(Place(place));
            if (Place(place).Sector!.LocationModels.Count > 1)
            {
                WaitForMenu(Place(place));
                Host.Tap(Place(place).LocationMenu!.Buttons[location].SceneObject);
            }
            Click("Preview", "StartScene");
            Arrive("HOBaseScene");
            // Leaving a round takes three steps: closing it, confirming that, and leaving the
            // window that tells of the failure.
            Click("MainPanel", "OnCloseButtonClick");
            PressRight();
            Click("HOFailWindow", "OnExitClick");
            Arrive("Map");
            Host.Step(60);
        }
    }

    /// <summary>
    /// The menu is null until the flight to the place has come far enough, and after that its ring
    /// still has to unfold. Both count as not yet open.
    /// </summary>
    private void WaitForMenu(MapSector place) => Assert.True(Host.StepUntil(() => place.LocationMenu?.Menu1!.IsOpen is true, 300), $"{place.SectorName} has no menu");

    /// <summary>
    /// The near ring is centred on 90 degrees and the far one on 270. Three buttons stand 52.5
    /// apart and two stand 60 apart, so 60 and 120 lie evenly around 90. A far ring without buttons
    /// is an empty string.
    /// </summary>
    [Theory]
    [InlineData("Quay", "60 120", "")]
    [InlineData("MoonlitLibrary", "37.5 90 142.5", "270")]
    [InlineData("VelvetTheatre", "37.5 90 142.5", "217.5 270 322.5")]
    public void AMenuHasNoGaps(string name, string near, string far)
    {
        Enter();
        Tap(Place(name));
        WaitForMenu(Place(name));
        var menu = Place(name).LocationMenu!;
        Assert.Equal((near, far), (Angles(menu.Menu1!), Angles(menu.Menu2!)));

        static string Angles(RadialMenu ring) => !ring.SceneObject.Active ? "" : string.Join(' ', ring.Controls.Select(static c =>
        {
            var place = c.Transform.LocalPosition;
            // With X before Y the angle runs clockwise from the top: straight up is 0 and right is
            // 90. Left comes out as -90, and adding 360 makes it 270.
            return MathF.Round((float.RadiansToDegrees(MathF.Atan2(place.X, place.Y)) + 360) % 360, 1).ToString(System.Globalization.CultureInfo.InvariantCulture);
        }));
    }

    [Fact]
    public void EscapeClosesAMenuBeforeItAsksToLeave()
    {
        Enter();
        Tap(Place("Quay"));
        WaitForMenu(Place("Quay"));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        // The first Escape closes the ring and nothing else, so no window may have come up. The
        // second finds no ring and asks whether to leave.
        Assert.Equal((0, false), (Menus, InstancesManager.WindowsManager.IsNonInitialWindowsExist));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.Single(InstancesManager.WindowsManager.VisibleViews.OfType<QuitGameWindowController>());
    }

    /// <summary>Below the faces at the left and the timers at the right, and where albums show what was found.</summary>
    [Fact]
    public void WhatTheListsAtTheEdgesLeaveFreeBelongsToTheTown()
    {
        Enter();
        Quests.Begin("Rope", new FindItemCondition(new InventoryModel.Item("Items.Keys.Rope", 1)));
        Host.Step(60);
        var face = MainInterfaceViewController.Instance!.questsList!.QuestAliases[0];
        // First makes sure that the list really is there and catches the mouse. Otherwise the free
        // points below would prove nothing.
        Assert.Same(face, UIEvents.ObjectAt(new Vector2(69, 475))?.GetUpwards<QuestItem>());
        Assert.All((Vector2[])[new(69, 300), new(69, 180), new(955, 300), new(400, 560)], static place => Assert.False(InstancesManager.InputManager.GetIsOverUI(new Vector3(place, 0)), $"{place}"));
    }

    [Fact]
    public void ATapOnThePlaceOrElsewhereClosesItsMenu()
    {
        Enter();
        var quay = Place("Quay");
        // The quay stands here twice, so that it is opened and closed again by a tap on itself
        // before another place is tried. Each round begins with its menu closed.
        foreach (var elsewhere in new[] { quay, quay, Place("CopperBakery") })
        {
            if (quay.LocationMenu is null) Tap(quay);
            WaitForMenu(quay);
            Host.Tap(elsewhere.SceneObject);
            Host.Step(60);
            Assert.Null(quay.LocationMenu);
        }
    }

    /// <summary>Whoever lacks the key of a locked door is led to where it can be won.</summary>
    [Fact]
    public void TheKeysCardLeadsToTheKey()
    {
        Enter();
        var locked = Map.Locations.First(static l => l.Name == "OldWard");
        // The lock is made by asking for a ladder, which the player does not have.
        locked.LocationData.AddItemNeeded(new InventoryModel.Item("Items.Keys.Ladder", 1));
        var preview = HOPreviewWindowController.ShowPreviewWindow(null, locked)!;
        Host.Step(60);
        Host.Tap(((NPCNeededItemPanel)preview.unlockLocationWindow!.requirementsPanel!.ItemPanels.Single()).ItemSpriteDisable!.SceneObject);
        Host.Step(60);
        var card = InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single();
        Host.Tap(card.FindButton!.SceneObject);
        // Both have to happen: the preview gets out of the way, and a place of the town is being
        // pointed at.
        Assert.True(Host.StepUntil(() => !preview.Exists && MapSector.IsHinting, 120));
    }

    /// <summary>The only room with a lamp opens with a key that lies in the cellar.</summary>
    [Fact]
    public void AKeyBehindAnotherDoorIsSold()
    {
        Enter();
        RiseTo(26);
        var (cellar, study) = (Map.Locations.First(static place => place.Name == "AlchemistsCellar"), Map.Locations.First(static place => place.Name == "SecretStudy"));
        // The two doors lock each other: the cellar needs the lamp from the study, and the study
        // needs the key from the cellar. Searching would lead round in a circle, so the card has
        // to offer the lamp for sale.
        cellar.LocationData.AddItemNeeded(new InventoryModel.Item("Items.Keys.OilLamp", 1));
        study.LocationData.AddItemNeeded(new InventoryModel.Item("Items.Story.ThirdKey", 1));
        // Makes sure that the lamp lies in the study and nowhere else that would be found first.
        Assert.Equal(study, MapController.FindLocationContainingItem("Items.Keys.OilLamp"));
        var preview = HOPreviewWindowController.ShowPreviewWindow(null, cellar)!;
        Host.Step(60);
        Click(preview.SceneObject.Name, "OnFindButtonPressed");
        Host.Step(60);
        Assert.True(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().BuyButton!.SceneObject.ActiveInScene);
    }

    /// <summary>The observatory has a lock of either kind.</summary>
    [Theory]
    [InlineData(0, "ID_Text_Unlock_Bring")]
    [InlineData(2, "ID_Text_Unlock_Text")]
    public void ADoorTellsNobodyWhoWasNeverThereThatTheyKnowThePlace(int stars, string reason)
    {
        Enter();
        var locked = Map.Locations.First(static place => place.Name == "StarDome");
        // The points are those of the chosen skill level, so the same lock is met once with the
        // lowest and once as somebody who has played here.
        locked.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        locked.LocationData.AddItemNeeded(new InventoryModel.Item("Items.Keys.Goggles", 1));
        var preview = HOPreviewWindowController.ShowPreviewWindow(null, locked)!;
        Host.Step(60);
        Assert.Equal(LocalizationManager.GetLocalizedString(reason, true), preview.unlockLocationWindow!.reason!.SceneObject.UILabel()!.Text);
    }

    [Fact]
    public void AnotherSizeOfTheWindowClosesTheMenu()
    {
        Enter();
        Tap(Place("Quay"));
        WaitForMenu(Place("Quay"));
        // Only the width changes, by 200, and that alone has to close the ring.
        Host.Resize(Screen.Width + 200, Screen.Height);
        Host.Step(60);
        Assert.Equal(0, Menus);
    }

    /// <summary>Whoever changes his mind in mid-flight, or while the first menu opens.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    [InlineData(100)]
    public void OnlyTheLastPlaceAskedForAnswers(int frames)
    {
        Enter();
        Map.ShowLocation("Locations.ReadingRoom");
        // The frames decide how far the first request has come when the second arrives, from early
        // in the flight to the opening of the first menu.
        Host.Step(frames);
        Map.ShowLocation("Locations.HarbourMarket");
        Host.Step(500);
        Assert.Equal(["HarbourMarket"], Previews);
        // The first place must leave no ring behind under the preview of the second.
        Assert.Equal(0, Menus);
    }

    [Fact]
    public void AHintOutlivesTheOneBeforeIt()
    {
        Enter();
        var tower = Place("ClockTower");
        tower.ShowSelection(MapController.WholeSector);
        Host.Step(200);
        tower.HideSelection();  // as a drag does
        Host.Step(5);
        // The new hint starts five frames after the old one was hidden. Whatever is still clearing
        // up the old one must not take the new arrow along.
        tower.ShowSelection(MapController.WholeSector);
        Host.Step(60);
        Assert.True(tower.SceneObject.Child("HintArrow(Clone)").Exists);
    }

    /// <summary>In mid-flight, and with a ring half open.</summary>
    [Theory]
    [InlineData(20)]
    [InlineData(-10)]
    public void LeavingGivesTheFrameRateBack(int frames)
    {
        Enter();
        Place("Quay").ShowSelection("");
        // A negative number means to wait for the ring first and then for that many frames: -10
        // leaves 10 after the menu has come into being. A positive one counts from the start of
        // the flight.
        if (frames < 0) Assert.True(Host.StepUntil(static () => Menus == 1, 300));
        Host.Step(Math.Abs(frames));
        // The flight and the opening ring run at 60. Leaving in the middle has to bring the rate
        // back to 30, although neither came to its end.
        Assert.Equal(60, Clock.TargetRate);
        InstancesManager.LevelsManager!.GoTo("Street");
        Arrive("Street");
        Host.Step(60);
        Assert.Equal(30, Clock.TargetRate);
        // The map keeps nothing of the town that was left, neither its castle nor its sectors.
        Assert.Null(Map.Castle);
        Assert.Empty(Map.MapSectors);
    }

    [Fact]
    public void AnArrowComesBackToItsPlace()
    {
        Enter();
        var place = new SceneObject("Arrow", Place("Quay").SceneObject) { Active = false };
        // The arrow's own place is 50, and it is set before the component is added. The component
        // moves it by up to diffPos from there.
        place.Transform.LocalPosition = new Vector3(0, 50, 0);
        var arrow = place.Add<MapArrow>();
        arrow.diffPos = new Vector3(0, 10, 0);
        // Ten rounds break off the movement at 17 frames and the hiding at 7, with both kinds of
        // hiding in turn. A small error in each round would add up and show in the last line.
        for (var i = 0; i < 10; i++)
        {
            arrow.Show(false);
            Host.Step(17);
            arrow.Hide(i % 2 == 0);
            Host.Step(7);
        }
        arrow.Show(false);
        Assert.Equal(50, place.Transform.LocalPosition.Y);
    }

    [Fact]
    public void ADoorTellsTheLevelThatOpensIt()
    {
        Enter();
        Tap(Place("LarkCottage"));
        // The door answers with a message, which is compared by its id and so does not depend on
        // the language.
        Assert.True(Host.StepUntil(static () => Message is not null, 300));
        Assert.Equal("ID_Text_MessageNotEnoughLevel", Message);
    }

    [Fact]
    public void PlatesMakeWayForTheInterfaceAndTheirMenu()
    {
        Enter();
        Host.Step(30);
        var plate = Place("MoonlitLibrary").mapLabel!.Transform;
        // A scale of 1 is a plate in full view, and one of nearly 0 a plate that has made way.
        Assert.Equal(1, plate.LocalScale.X);
        Camera.MoveToPoint(plate.Position.ToVector2() + new Vector2(0, 300));  // under Explore
        Host.Step(30);
        Assert.InRange(plate.LocalScale.X, 0, 0.01);
        Tap(Place("MoonlitLibrary"));
        Host.Step(120);
        Assert.InRange(plate.LocalScale.X, 0, 0.01);
        Assert.InRange(Place("VelvetTheatre").GetBelow<ScreenSized>()!.Transform.LocalScale.X, 0, 0.01);  // lies under the menu
        // The clock tower is out of the menu's reach, so its plate stays: plates make way one by
        // one and not all together.
        Assert.Equal(1, Place("ClockTower").mapLabel!.Transform.LocalScale.X);
        Place("MoonlitLibrary").LocationMenu!.Close();
        Host.Step(60);
        // Closing the menu has to bring the plate back to its full size.
        Assert.Equal(1, plate.LocalScale.X);
    }
}

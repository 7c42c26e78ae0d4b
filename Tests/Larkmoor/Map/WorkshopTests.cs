/*
 * Works the town's workshop through its window and checks the bag, the crystals and the crafts
 * under way. The constructor prepares the player and enters the town, so each test starts on the
 * map. Open brings the window to its first page and returns one row of it, and Press taps a button
 * and lets the window react. Tests that need a certain state at once call CraftController directly
 * instead of clicking their way there.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Prepared;
using Larkmoor.Tutorials;
using Larkmoor.UI;

namespace Larkmoor.Tests;

/// <summary>The workshop in the town, by mouse.</summary>
public sealed class WorkshopTests : VisitTest
{
    private const string Tonic = "Items.Weapon.Poison", Pepper = "Items.Weapon.Pepper", Herbs = "Items.Materials.Herbs";

    /// <summary>
    /// Row 0 takes two herbs and the vinegar. What remains, two herbs and the jar, is enough for
    /// row 1, so both can be under way together once the amulet is used. Changing these amounts
    /// changes the counts that the tests expect.
    /// </summary>
    public WorkshopTests() : base(player: new PreparedPlayer
    {
        Level = 6, Crystals = 10, Items = { [Herbs] = 4, ["Items.Materials.Vinegar"] = 1, ["Items.Materials.ClayJar"] = 1, ["Items.Amulets.SecondHands"] = 1 },
    }) => Enter();

    /// <summary>
    /// Also finds a window that is still opening, so Open waits for the state Visible separately.
    /// </summary>
    private static CraftView? Window => InstancesManager.WindowsManager.VisibleViews.OfType<CraftView>().FirstOrDefault(static w => w.IsVisible);
    private static int Held(string path) => PlayerController.Instance.CountOf(path);

    /// <summary>
    /// Can be called with the window open or closed, as the house is tapped only when there is no
    /// window. The first toggle is tapped each time, so the row is counted on the first page even
    /// if another page was showing.
    /// </summary>
    private CraftRow Open(int row = 0)
    {
        if (Window is null) Tap(MapCraftButton.Instance!);
        Assert.True(Host.StepUntil(static () => Window?.State == ViewController.WindowState.Visible, 300));
        Host.Tap(Window!.toggles[0].SceneObject);
        Host.Step(60);
        return Window.list![row]!.Get<CraftRow>()!;
    }

    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(40);
    }

    [Fact]
    public void ThingsAreMadeWhileThePlayerIsAwayAndFlyToTheBag()
    {
        Press(Open().CraftButton!);
        Assert.Equal((2, 0, 1), (Held(Herbs), Held("Items.Materials.Vinegar"), CraftController.Instance.CraftInProgressCount));
        // Saved after the start, so that the craft under way is there when the game is loaded
        // again.
        InstancesManager.PlayersManager.Save();
        Restart();
        // The five minutes pass on the device clock while the game is down, and loading must find
        // the craft done.
        Host.DeviceTime += TimeSpan.FromMinutes(5);
        Load();
        Enter();
        Assert.True(CraftController.Instance.IsAnyDone);
        var take = Open().TakeButton!;
        Host.Tap(take.SceneObject);
        // Runs the button's click handlers directly, so this click arrives without a frame in
        // between.
        take.Get<Button>()!.Clicks.Run(take);  // a second click, before the window has gone
        Assert.True(Host.StepUntil(static () => Held(Tonic) > 0 && !DropController.Instance.HasActiveDrops, 900));
        // One craft yields two, so a second click that counted would show as four. The window has
        // closed by itself.
        Assert.Equal((2, false, null), (Held(Tonic), CraftController.Instance.IsAnyDone, Window));
    }

    /// <summary>Where it was, "Hurry" asks for a crystal.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.3f)]
    public void ADoubleClickOnMakePaysForNothing(float seconds)
    {
        Host.Tap(Open().CraftButton!.SceneObject);
        // 0.1 and 0.3 seconds are 6 and 18 frames at 60 a second.
        Host.Step((int)(seconds * 60));
        Host.Mouse.Click(Host.Mouse.Position);
        Host.Step(60);
        Assert.Equal((10, 1), (Player.Crystals, CraftController.Instance.CraftInProgressCount));
        // The same spot, but over a second after the first click: now it counts and costs one
        // crystal. This also proves that the earlier click did land on the button.
        Host.Mouse.Click(Host.Mouse.Position);
        Host.Step(60);
        Assert.Equal(9, Player.Crystals);
    }

    [Fact]
    public void OneThingAtATimeUnlessAnAmuletLendsAHand()
    {
        Press(Open().CraftButton!);
        Press(Open(1).CraftButton!);
        // The second craft is refused with a message, and the first goes on alone.
        Assert.Equal(("ID_Text_Message_CraftInProgress", 1), (Message, CraftController.Instance.CraftInProgressCount));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        // The amulet has to be used; merely holding it, as the player did until now, does not
        // allow a second craft.
        CurrentGameState.Instance.GetModel<ItemModel>("Items.Amulets.SecondHands")!.Use();
        Press(Open(1).CraftButton!);
        Assert.Equal(2, CraftController.Instance.CraftInProgressCount);
    }

    [Fact]
    public void WhoMustWaitIsLedToWhatIsBeingMadeOnAnotherPage()
    {
        // The last recipe lies on another page than the first, so its row is not in view when row
        // 1 is tapped.
        CraftController.Instance.StartCraftProgress(CraftController.Instance.GetCraftModels()[^1]);
        Press(Open(1).CraftButton!);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        // Once the message is closed, the row under way must be in view. Were the page not
        // changed, Find would give null and the test would fail here.
        Press(AllIn<CraftRow>(Window!).Find(static row => row.InProgressRoot!.ActiveInScene)!.SpeedUpButton!);
        Assert.True(CraftController.Instance.IsAnyDone);
    }

    [Fact]
    public void HurryCostsItsPriceOnce()
    {
        var row = Open();
        Press(row.CraftButton!);
        Press(row.SpeedUpButton!);
        // The same row goes from making to done without being fetched again, and the price of one
        // crystal is taken once, from 10 to 9.
        Assert.Equal((9, true, true), (Player.Crystals, row.DoneRoot!.Active, CraftController.Instance.IsAnyDone));
        // The order matters: hurrying finishes the craft first and is reported after that.
        Assert.Equal(["Craft:Started", "Craft:Crafted", "Craft:SpeedUp"], Analytics.Events.Where(static e => e.Name.StartsWith("Craft:")).Select(static e => e.Name));
    }

    [Fact]
    public void WhatIsMissingIsPointedAtAndItsCardHelps()
    {
        PlayerController.Instance.Inventory.InventoryItems.Remove("Items.Materials.Vinegar");
        var row = Open();
        Press(row.CraftButton!);
        // Nothing is taken when a material is missing: all four herbs are still there, and a
        // single arrow points the way.
        Assert.Equal((4, 1), (Held(Herbs), InstancesManager.WindowsManager.VisibleViews.OfType<TutorialArrowWindow>().Count()));
        Press(row.RequiredItems[1].ItemSprite!);
        var card = InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single();
        Assert.Equal("Items.Materials.Vinegar", card.Item.ItemName);
        CloseWindows();
        Press(Open().ResultItem!.ItemSprite!);
        Assert.False(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().CraftButton!.SceneObject.Active);  // it would lead back here
    }

    /// <summary>Not even under the mouse.</summary>
    [Fact]
    public void WhatHasComeIsPaleNoMore()
    {
        PlayerController.Instance.Inventory.InventoryItems.Remove("Items.Materials.Vinegar");
        var vinegar = Open().RequiredItems[1].ItemSprite!;
        Assert.InRange(vinegar.Alpha, 0, 0.5f);
        PlayerController.Instance.Inventory.AddInventoryItem("Items.Materials.Vinegar", 1, false);
        // The tap leaves the mouse on the picture, so its full opacity is checked while it is
        // hovered.
        Press(vinegar);
        Assert.Equal(1, vinegar.Alpha);
    }

    /// <summary>It opens a card.</summary>
    [Fact]
    public void APictureDarkensWhileItIsHeldDown()
    {
        var picture = Open().RequiredItems[0].ItemSprite!;
        Host.Mouse.MoveTo(Aim.At(picture.SceneObject));
        Host.Step(2);
        Host.Mouse.Down();
        Host.Step(2);
        Assert.Equal(new Color(0.5f, 0.5f, 0.5f, 1), picture.Color);
        // The mouse leaves before the button is released, so this does not end as a click on the
        // picture.
        Host.Mouse.MoveTo(Vector2.Zero);
        Host.Mouse.Up();
        Host.Step(2);
        Assert.Equal(Color.White, picture.Color);
    }

    [Fact]
    public void ACardLeadsToTheRecipe()
    {
        InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(CurrentGameState.Instance.GetModel<ItemModel>(Pepper)!, null, null, 0))!.View!.Show();
        Click("ItemInfo", nameof(ItemInfoWindowViewController.OnCraftPress));
        Assert.True(Host.StepUntil(static () => Window?.State == ViewController.WindowState.Visible, 300));
        Assert.True(IsHinted());
        // Scrolling away and back has row 1 shown afresh, and the hint must not return with it.
        Window!.list!.ScrollTo(99);
        Window.list.ScrollTo(0);
        Assert.False(IsHinted());  // it has been pointed out

        static bool IsHinted() => Window!.list![1]!.Get<CraftRow>()!.HintArrow!.SceneObject.Active;
    }

    [Fact]
    public void TheMarkStaysWhileAnythingWaits()
    {
        // The mark is found under either name, as a copy made from a prefab gets "(Clone)" added
        // to its name.
        static SceneObject? Mark() => MapCraftButton.Instance!.SceneObject.Child("CraftDone") ?? MapCraftButton.Instance.SceneObject.Child("CraftDone(Clone)");
        static bool Marked() => Mark()?.Active is true;
        var recipes = CraftController.Instance.GetCraftModels();
        // Two finished things are needed to tell a mark that goes with the first one taken from a
        // mark that stays until the last.
        foreach (var recipe in recipes.Take(2))
        {
            CraftController.Instance.StartCraftProgress(recipe);
            CraftController.SpeedUp(recipe);
        }
        Assert.True(Marked());
        // Bounds.Contains also compares depth, so the mark's Z is replaced by the house's, and
        // only its place in the picture counts.
        Assert.True(MapCraftButton.Instance!.Sprite!.Bounds.Contains(Mark()!.Transform.Position with { Z = MapCraftButton.Instance.Transform.Position.Z }));  // above the roof it would often be out of view
        Camera.MoveToPoint(MapCraftButton.Instance!.Transform.Position.ToVector2());
        Host.Step(2);
        Host.Tap(Mark()!.GetBelow<InputSink>()!.SceneObject);  // it answers like the house
        Assert.NotNull(Window);
        CloseWindows();
        CraftController.Instance.TakeCraftItem(recipes[0]);
        Assert.True(Marked());
        CraftController.Instance.TakeCraftItem(recipes[1]);
        Assert.False(Marked());
    }

    /// <summary>Remedies, keys and the rest.</summary>
    [Fact]
    public void TheWorkshopOpensWithSomethingToMakeOfWhatRoomsHold()
    {
        // A material counts as found if it is a resource or if some room holds it.
        static bool IsFound(InventoryModel.Item needed) => PlayerController.IsItemResource(needed.ItemName) || MapController.FindLocationContainingItem(needed.ItemName) is not null;
        var possible = CraftController.Instance.GetCraftModels().Where(static recipe => recipe.ItemsNeeded.TrueForAll(IsFound)).Select(static recipe => recipe.ItemReward.Model!).ToList();
        Assert.Contains(possible, static item => item.GetFullPath() == Pepper);
        // Weapons and keys keep their own type and everything else becomes Other, so three groups
        // mean that no page is empty.
        var tabs = possible.GroupBy(static item => item.Type is ItemModel.ItemType.Weapon or ItemModel.ItemType.LocationKey ? item.Type : ItemModel.ItemType.Other).ToList();
        Assert.Equal(3, tabs.Count);
        Assert.All(tabs, static tab => Assert.InRange(tab.Count(), 2, 100));
    }

    [Fact]
    public void ManyVisitsLeaveNothingBehind()
    {
        var view = Open();
        // The first visit may create things that are kept for later, so it is over before the
        // count is taken.
        CloseWindows();
        int Objects() { var all = new List<SceneObject>(); EngineObject.Loaded(all); return all.Count; }
        var before = Objects();
        for (var i = 0; i < 5; i++)
        {
            Open();
            CloseWindows();
        }
        // Gives closed windows time to be removed before the objects are counted again.
        Host.Step(60);
        Assert.InRange(Objects(), 0, before);
    }
}

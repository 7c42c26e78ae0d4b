/*
 * Tries the tool buttons of a round: what a press costs, when it is refused and what happens when
 * the bag is empty. The constructor furnishes the room and puts two of each tool into the bag, but
 * leaves Play to the tests, so that they can first change a model, a rule or a load that the
 * buttons are built from. Presses go through a tap on the button or straight to
 * HintLayer.OnHintPress, whose result tells whether the tool started. Held and Game.InAnimation
 * show the outcome.
 */
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;

namespace Larkmoor.Tests;

/// <summary>The tools of a round and the buttons that stand for them.</summary>
public sealed class ToolTests : RoundTest
{
    /// <summary>
    /// The tool of this path has no button by day, and pressing it then is answered with Idle and
    /// costs nothing.
    /// </summary>
    private const string Flare = "Items.HOTools.Beetle";
    private static readonly (string, string)[] tools =
        [.. GameTools.OfSearches.Select(static tool => (tool.Path, """{ "$type": "Item", "Price": 10 }"""))];

    /// <summary>By day, and with time left.</summary>
    private static IEnumerable<string> Buttons => tools.Select(static tool => tool.Item1).Except([Flare, TimeHint.Path]);

    private static HOMainPanelViewController Panel => Game.MainPanelViewController!.View!;

    /// <summary>
    /// Runs anew before each test, so the counts below start from 2.
    /// </summary>
    public ToolTests()
    {
        Furnish("Attic", Scattered(12));
        Begin(more: tools);
        foreach (var (path, _) in tools) Inventory.AddInventoryItem(path, 2, false);
    }

    [Theory]
    [InlineData(HOBulbHint.Path)]
    [InlineData(HOHammerHint.Path)]
    public void WhatAToolShowsComesIntoView(string tool)
    {
        Play();
        var (thing, view) = (Game.HOActiveObjects[0], CameraZoomer.Instance!);
        view.CurrentZoom = 200;
        // Far enough out that the enlarged view does not show it; the check after the two steps
        // proves that before the tool is used.
        thing.Transform.Position = thing.Transform.Position with { X = 600, Y = 400 };
        Host.Step(2);
        Assert.False(HOVisualObject.IsObjectEnteredInVisibleArea(thing));
        Game.HintLayer!.OnHintPress(tool);
        Host.Step(40);
        Assert.True(HOVisualObject.IsObjectEnteredInVisibleArea(thing));
    }

    [Fact]
    public void AToolIsSpentWhenItWorks()
    {
        Play();
        // Listening starts before the tap, or the event would be missed.
        var heard = Listen();
        // The buttons stand in the order of GameTools.OfSearches, without the flare and the time
        // hint.
        Assert.Equal(Buttons, Panel.HintElements.Select(static e => e.SceneObject.Name));
        Host.Tap(Panel.GetHitElement(HOBulbHint.Path)!.SceneObject);
        Host.Step(2);
        Assert.Equal((1, "1", true), (Held(HOBulbHint.Path), Panel.GetHitElement(HOBulbHint.Path)!.Count!.Text, Game.InAnimation));
        Assert.Equal([Game.HintManager!.Hints[HOBulbHint.Path]], heard.Where(static h => h.Type == GameController.EventType.HintWasUsed).Select(static h => h.Source));
        // While the bulb is at work a second tool is turned away, and no further use is reported.
        Assert.Equal(HOHintLayer.ReturnType.Idle, Game.HintLayer!.OnHintPress(HOHammerHint.Path));
        Assert.Equal("HOClassicGame ", Reports("HO:Hint:Used").Single().Parameters.First(static p => p.Name == "Anomalies").Value);
        Assert.True(Host.StepUntil(static () => !Game.InAnimation, 300));

        // By day nothing answers to the flare.
        Assert.Equal((HOHintLayer.ReturnType.Idle, 2), (Game.HintLayer.OnHintPress(Flare), Held(Flare)));
    }

    /// <summary>The bulb has done its work and the thing still shines: who clicks again meant the same one.</summary>
    [Fact]
    public void ABulbIsNotSpentOnAThingThatStillShines()
    {
        Play();
        var bulb = Panel.GetHitElement(HOBulbHint.Path)!.SceneObject;
        var held = Held(HOBulbHint.Path);
        Host.Tap(bulb);
        Host.Step(2);
        Assert.True(Host.StepUntil(static () => !Game.InAnimation, 300));
        // The bulb's animation is over but the thing shines on, so this tap is ignored and the
        // count stays one below the start.
        Host.Tap(bulb);
        Host.Step(2);
        Assert.Equal((held - 1, false), (Held(HOBulbHint.Path), Game.InAnimation));
        // Forty steps of 0.1 are four seconds, after which the shine is gone and a tap costs a
        // bulb again.
        Host.Step(40, 0.1f);
        Host.Tap(bulb);
        Host.Step(2);
        Assert.Equal((held - 2, true), (Held(HOBulbHint.Path), Game.InAnimation));
    }

    [Fact]
    public void WhatIsGoneFromTheBagIsForSale()
    {
        Play();
        var button = Panel.GetHitElement(HOMagnetHint.Path)!;
        Assert.False(button.BuySprite!.Active);
        // A count of 0 clears the whole stock here: two were held, and the button turns to
        // selling.
        Inventory.RemoveInventoryItem(HOMagnetHint.Path, 0, ResourceAnalytics.ItemSpentType.Use);
        Game.HintLayer!.UpdateHints();
        Assert.Equal((true, HOHintLayer.ReturnType.NeedToBuy), (button.BuySprite.Active, Game.HintLayer.OnHintPress(HOMagnetHint.Path)));
        Host.Tap(button.SceneObject);
        Host.Step(40);
        // The offer that the tap opens holds the clock until it is closed.
        Assert.True(Game.Timer!.Paused);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.False(Game.Timer.Paused);
    }

    [Fact]
    public void AMissingButtonLeavesTheOthers()
    {
        // Buttons are loaded with the round, so the fault has to be set before Play.
        Faults.Current.FailNext(HOMagnetHint.Path);
        Play();
        Assert.Equal(Buttons.Except([HOMagnetHint.Path]), Panel.HintElements.Select(static e => e.SceneObject.Name));
        Assert.Single(Host.Log, static line => line.Message.Contains("no button"));
        Find(Game.HOActiveObjects[0]);
    }

    [Fact]
    public void TheMagnetFindsFour()
    {
        Play();
        Game.HintLayer!.OnHintPress(HOMagnetHint.Path);
        Host.StepUntil(static () => !Game.InAnimation, 1200);
        Host.Step(120);
        Assert.Equal(4, Game.CollectedHOCount);
    }

    /// <summary>Left in the middle of its work, a tool gives its boost back and does nothing in the next round.</summary>
    [Fact]
    public void ToolsEndWithTheirRound()
    {
        Play();
        var rate = Clock.TargetRate;
        Game.HintLayer!.OnHintPress(HOHammerHint.Path);
        // Five steps leave the hammer in the middle of its blow. Going home must undo the frame
        // rate, and 240 steps of the next round must bring nothing of it.
        Host.Step(5);
        GoHome();
        Play();
        Host.Step(240);
        Assert.Equal((rate, false, 0), (Clock.TargetRate, Game.InAnimation, Game.CollectedHOCount));
    }

    /// <summary>
    /// The round is played in TextMode. Without mustInclude a listed mode refuses the tool; with it
    /// a mode that is not listed does, so the same list gives opposite answers.
    /// </summary>
    [Theory]
    [InlineData(GUIModifier.TextMode, false, true)]
    [InlineData(GUIModifier.TextUpDown, false, false)]
    [InlineData(GUIModifier.TextMode, true, false)]
    [InlineData(GUIModifier.TextUpDown, true, true)]
    public void SomeModesRefuseATool(GUIModifier listed, bool mustInclude, bool refused)
    {
        // The rules are changed on the loaded resource and so must come before Play, which builds
        // the button from it.
        var rules = LoadableResources.Load<SceneObject>(LoadableResources.GuiHintFolder + HOMagnetHint.Path)!.Get<HOHintDisabler>()!;
        (rules.disableInThoseGUIModifiers, rules.MustInclude) = ([listed], mustInclude);
        Play();
        Assert.Equal(refused, Panel.GetHitElement(HOMagnetHint.Path)!.IsDisabled);
    }

    [Fact]
    public void WhoIsTooYoungForAToolIsTold()
    {
        Get<ItemModel>(HOMagnetHint.Path).NeededLevel = 9;
        Play();
        var button = Panel.GetHitElement(HOMagnetHint.Path)!;
        Host.Tap(button.SceneObject);
        Host.Step(40);
        // The tap brings a message instead of the tool: both stay in the bag, and the clock waits
        // until the message is answered.
        Assert.Equal(("ID_Text_HintIsNotAvailableByLevel", true, 2), (Message, Game.Timer!.Paused, Held(HOMagnetHint.Path)));
        PressButton();
        Host.Step(40);
        Assert.False(Game.Timer.Paused);
    }

    /// <summary>
    /// The distance is 100 * 2 / inches, but no less than the minimum: 4 inches give 50, and 20
    /// give 10, raised to 30. A screen of unknown size, 0 inches, gets the minimum of 5; the 30 in
    /// that row is not used.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 30)]
    [InlineData(4, 5, 50)]
    [InlineData(20, 30, 30)]
    public void LensesHangAsHighOnEveryScreen(float inches, float minimum, float expected) =>
        Assert.Equal(inches == 0 ? minimum : expected, FingerDistanceSetter.Distance(inches, 2, minimum, 100));
}

/*
 * Runs the tools in the kinds of search that offer them and checks that the room is afterwards as
 * before. Begin furnishes the room with twins, fills the bag and starts a round of the wanted
 * kind; a tool is then started through HintLayer.OnHintPress or HOCheats and watched through
 * HintManager.IsProcess. Places puts the state of room and camera into one string, to be taken
 * before a tool and compared once things have come to rest. The later tests follow single tools:
 * hammer, bulb, flare, lenses, boomerang and lamp.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>Each tool works in each kind of search that has a button for it, and leaves the room as it was.</summary>
public sealed class ToolKindTests : RoundTest
{
    /// <summary>
    /// Each scene goes with a list that suits it, since pairs and differences have lists of their
    /// own.
    /// </summary>
    private static readonly (SceneModifier Scene, GUIModifier List)[] kinds =
    [
        (SceneModifier.HOClassicGame, GUIModifier.TextMode), (SceneModifier.HOPairGame, GUIModifier.TextHOPairMode), (SceneModifier.HODiffGame, GUIModifier.TextDiffMode),
        (SceneModifier.HOMorphGame, GUIModifier.TextMode), (SceneModifier.HONightGame, GUIModifier.TextMode), (SceneModifier.HOVerticalMirrorGame, GUIModifier.PictureMode),
    ];

    /// <summary>
    /// Six kinds, each at normal and at double zoom, make twelve cases.
    /// </summary>
    public static TheoryData<SceneModifier, GUIModifier, bool> Kinds
    {
        get
        {
            var data = new TheoryData<SceneModifier, GUIModifier, bool>();
            foreach (var (scene, list) in kinds)
                foreach (var zoomed in (bool[])[false, true]) data.Add(scene, list, zoomed);
            return data;
        }
    }

    private static CameraZoomer View => CameraZoomer.Instance!;

    /// <summary>
    /// Takes the place of the inherited Begin and also plays: after this call the round is running,
    /// and things or camera can be moved at once.
    /// </summary>
    private void Begin(SceneModifier scene, GUIModifier list, params SceneModifier[] more)
    {
        // Fifteen things become thirty, as a pair needs two with the same letters. Number 7 gives
        // twins at x 0, one at y 0 and one at y 180, so the second set lies wholly above the
        // first.
        Furnish("Attic", [.. Scattered(15).SelectMany(static (thing, i) => new[] { thing with { Name = thing.Name + 1, X = i % 5 * 60 - 120, Y = i / 5 * 60 - 60 }, thing with { Name = thing.Name + 2, X = i % 5 * 60 - 120, Y = i / 5 * 60 + 120 } })]);
        // The time hint has its place in the window at the end of the time and not among the
        // buttons.
        string[] tools = [.. GameTools.OfSearches.Select(static tool => tool.Path).Where(static path => path != TimeHint.Path)];
        Begin(settings: """, "SkillLevels": [{ "ItemsCount": 12 }]""", more: [.. tools.Select(static path => (path, """{ "$type": "Item" }"""))]);
        foreach (var path in tools) Inventory.AddInventoryItem(path, 3, false);
        // With all modifiers marked as shown, no introduction to a new mode gets between the round
        // and the tool.
        PlayerController.Instance.PlayerInfo.SceneModifierInfoWasShown = [.. Enum.GetValues<SceneModifier>()];
        PlayerController.Instance.PlayerInfo.GUIModifierInfoWasShown = [.. Enum.GetValues<GUIModifier>()];
        // Pair, difference and classic games stand alone. The others change a classic game and are
        // added to it, so night becomes classic and night.
        SceneModifier[] room = scene is SceneModifier.HOPairGame or SceneModifier.HODiffGame or SceneModifier.HOClassicGame ? [scene] : [SceneModifier.HOClassicGame, scene];
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [.. room, .. more], guiModifiers = [list] });
    }

    /// <summary>
    /// Besides the positions it holds whether the camera may move, its size and whether it still
    /// answers to zooming, so a tool that forgets to give one of these back is noticed.
    /// </summary>
    private static string Places() => string.Join(' ', Game.HOVisualObjects.Select(static v => $"{v.SceneObject.Name}{v.Transform.Position}")) + $" {View.CanMove} {View.Get<Camera>()!.OrthographicSize} {InstancesManager.InputManager.ZoomObjectIsContains(View)}";

    [Theory]
    [MemberData(nameof(Kinds))]
    public void ToolsWorkAndLeaveNothingBehind(SceneModifier scene, GUIModifier list, bool zoomed)
    {
        Begin(scene, list);
        var buttons = Game.MainPanelViewController!.View!.HintElements.Where(static e => e.SceneObject.ActiveInScene).Select(static e => e.SceneObject.Name).ToList();
        var rate = Clock.TargetRate;
        var before = Places();
        // The magnet takes things out of the room and would spoil the comparison for the tools
        // after it, so it has its turn at the end.
        foreach (var tool in buttons.Where(static path => path != HOMagnetHint.Path))
        {
            if (zoomed) View.CurrentZoom = 200;
            Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(tool));
            Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 900), $"{tool} never ends");
            Host.Step(200);  // what shone or swung comes to rest
            // The camera's size is part of Places, so the zoom goes back to 100 before comparing,
            // whether or not it was changed.
            View.CurrentZoom = 100;
            Host.Step(20);
            // In a morph game things change by themselves, so a difference there says nothing
            // about the tool.
            if (scene != SceneModifier.HOMorphGame) Assert.Equal(before, Places());
        }
        if (!buttons.Contains(HOMagnetHint.Path)) return;
        Game.HintLayer!.OnHintPress(HOMagnetHint.Path);
        Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 1200));
        Host.Step(60);
        // Four of the twelve are collected and eight are left. The frame rate, too, must be what
        // it was before the first tool.
        Assert.Equal((4, 8, true, rate), (Game.CollectedHOCount, Game.HOVisualObjects.Count, InstancesManager.InputManager.ZoomObjectIsContains(View), Clock.TargetRate));
    }

    /// <summary>Where things take turns, magnet and hammer are put away.</summary>
    [Fact]
    public void AnIdlePlayerIsNotPointedToAToolThatIsPutAway()
    {
        Begin(SceneModifier.HOMorphGame, GUIModifier.TextMode);
        // Without the bulb, and with magnet and hammer put away, no tool is left that an arrow
        // could point to.
        Inventory.RemoveInventoryItem(HOBulbHint.Path, -1, ResourceAnalytics.ItemSpentType.Use);
        Game.HintLayer!.UpdateHints();
        // StepUntil gives false when its steps run out, so this waits the whole 1200 for an arrow
        // that must not come.
        Assert.False(Host.StepUntil(static () => TutorialArrow.Windows.Count > 0, 1200));
    }

    /// <summary>Found in the air, a thing counts as landed; and a blow strikes a room at rest, however soon it follows the last.</summary>
    [Fact]
    public void TheHammerStrikesTwice()
    {
        Begin(SceneModifier.HOClassicGame, GUIModifier.TextMode);
        var before = Places();
        // The second blow follows as soon as the first is over, while things may still be moving.
        // Were their places of that moment taken for their places at rest, the comparison below
        // would fail.
        for (var blow = 0; blow < 2; blow++)
        {
            Game.HintLayer!.OnHintPress(HOHammerHint.Path);
            Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 120));
        }
        Host.Step(150);
        Assert.Equal(before, Places());
        Game.HintLayer!.OnHintPress(HOHammerHint.Path);
        // Eight steps into the blow the things are in the air. The tapped one is found there, and
        // the tool must not wait for it to land.
        Host.Step(8);
        Host.Tap(Game.HOActiveObjects[0].SceneObject);
        Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 120));
    }

    /// <summary>Each half of a search for differences shows half of the room.</summary>
    [Fact]
    public void TheHammerStrikesWhereMostThingsLie()
    {
        Begin(SceneModifier.HODiffGame, GUIModifier.TextDiffMode);
        var things = Game.HOActiveObjects;
        // The first thing goes far to the left, the others close together on the right: number 5
        // to x 230, y 60. A view on the many cannot take in the one.
        for (var i = 0; i < things.Count; i++) things[i].Transform.Position = things[i].Transform.Position with { X = i == 0 ? -450 : 200 + i % 4 * 30, Y = i / 4 * 60 };
        Host.Step(2);
        Game.HintLayer!.OnHintPress(HOHammerHint.Path);
        // Checked before the view has gone back; the first thing must be out of sight and none of
        // the others.
        Host.Step(70);
        Assert.Equal((false, 0), (HOVisualObject.IsObjectEnteredInVisibleArea(things[0]), things.Skip(1).Count(static thing => !HOVisualObject.IsObjectEnteredInVisibleArea(thing))));
    }

    /// <summary>In a large window the dock is higher than a strip of so many pixels.</summary>
    [Fact]
    public void WhatTheDockHidesIsOutOfView()
    {
        Host.Resize(2048, 1536);
        Begin(SceneModifier.HOClassicGame, GUIModifier.TextMode);
        View.CurrentZoom = 200;
        // At double zoom the view could stand anywhere, so it is brought to the middle before a
        // pixel is turned into a place.
        View.ClampCameraPosition(Vector3.Zero);
        Host.Step(2);
        var (thing, camera) = (Game.HOActiveObjects[0], View.Get<Camera>()!);
        // Pixel 130 from the bottom lies behind the dock in a window of this size. The depth is
        // kept, so that the thing moves across the room and not towards the camera.
        thing.Transform.Position = camera.ScreenToWorld(new Vector3(1024, 130, 0)).Z(thing.Transform.Position.Z);
        Game.HintLayer!.OnHintPress(HOBulbHint.Path);
        Host.Step(60);
        Assert.InRange(camera.WorldToScreen(thing.Transform.Position).Y, HOGame.DockHeight, 1536);
    }

    /// <summary>A pause holds light and count alike.</summary>
    [Fact]
    public void TheFlareWaitsForThePlayer()
    {
        Begin(SceneModifier.HONightGame, GUIModifier.TextMode);
        Game.HintLayer!.OnHintPress(HOFlareHint.Path);
        Host.Step(180);
        Host.Minimise();
        // Far longer than the flare burns: did it go on while the window is minimised, it would be
        // out by now.
        Host.Step(20 * 60);
        Host.Restore();
        Host.Step(30);
        // Coming back leaves the pause window open; Escape closes it and lets the round go on.
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        var (hole, clock) = (HOFlashLightHint.Instance!.SceneDetector!, Game.MainPanelViewController!.View!.GetHitElement(HOFlareHint.Path)!.Get<HOHintVisualElementTimer>()!);
        // The hole in the dark is 15 times as large while the flare burns and returns to 1 with
        // its end, when the count on the button disappears as well.
        Assert.Equal((15f, true), (hole.Transform.LocalScale.X, Game.HintManager!.IsProcess));
        Assert.InRange(int.Parse(clock.timerLabel!.Text), 5, 7);
        Assert.True(Host.StepUntil(static () => !Game.HintManager.IsProcess, 420));
        Assert.Equal((1f, false), (hole.Transform.LocalScale.X, clock.timerMount!.SceneObject.Active));
    }

    /// <summary>What a developer starts: the beetle and the pendant take what they are held over, both twins of a pair.</summary>
    [Theory]
    [InlineData("Beetle", SceneModifier.HOClassicGame, GUIModifier.TextMode, 1)]
    [InlineData("Pendant", SceneModifier.HOClassicGame, GUIModifier.TextMode, 1)]
    [InlineData("Pendant", SceneModifier.HOPairGame, GUIModifier.TextHOPairMode, 2)]
    [InlineData("Pendant", SceneModifier.HONightGame, GUIModifier.TextMode, 1)]
    [InlineData("Beetle", SceneModifier.HODiffGame, GUIModifier.TextDiffMode, 1)]
    public void LensesTakeWhatTheyAreHeldOver(string tool, SceneModifier scene, GUIModifier list, int taken)
    {
        Begin(scene, list);
        var panel = new SceneObject("panel").Add<HOCheats>();
        var thing = Game.HOActiveObjects.MaxBy(static v => v.Transform.Position.Y)!;
        // The thing's own camera gives the pixel, as in a search for differences each half has a
        // camera and the main one would point elsewhere.
        var pixel = thing.MyHOObject!.SuitableCamera!.WorldToScreen(thing.Transform.Position).ToVector2();
        // The pointer is there before the tool starts, so the lens has the thing under it from the
        // beginning.
        Host.Mouse.MoveTo(pixel);
        if (tool == "Beetle") panel.StartBeetle();
        else panel.StartPendant();
        // A thing that has been taken may already be gone, so either sign will do.
        Assert.True(Host.StepUntil(() => !thing.Exists || thing.ObjectInPickUpProcess, 300));
        Assert.Equal(taken, Game.HOVisualObjects.Count(static v => v.ObjectInPickUpProcess));
        // Off to the corner, so that the lens finds nothing more while it runs out.
        Host.Mouse.MoveTo(Vector2.One);
        Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 1500));
        Host.Step(60);
        Assert.True(View.CanMove || scene == SceneModifier.HONightGame);
    }

    [Theory]
    [InlineData(SceneModifier.HOClassicGame, GUIModifier.TextMode)]
    [InlineData(SceneModifier.HODiffGame, GUIModifier.TextDiffMode)]
    public void TheBoomerangMarksAndGoes(SceneModifier scene, GUIModifier list)
    {
        Begin(scene, list);
        var before = Places();
        new SceneObject("panel").Add<HOCheats>().StartBoomerang();
        Assert.True(Host.StepUntil(IsHeard, 100));
        // Remembered before the marks appear, as the names of the markers are made from those of
        // the first three things.
        var marked = Game.HOActiveObjects.Take(3).ToList();
        // All three markers must exist at the same moment; one that went before the last came
        // would fail this.
        Assert.True(Host.StepUntil(() => marked.TrueForAll(static v => Scenes.Find($"{v.SceneObject.Name}_BoomerangMarker") is not null), 1500));
        Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 300));
        // The loop has to end with the tool, or it would sound on through the round.
        Assert.False(IsHeard());
        Host.Step(120);
        if (scene == SceneModifier.HOClassicGame) Assert.Equal(before, Places());

        static bool IsHeard() => SoundObject.Pool.Any(static s => s is { IsAlive: true, Sound.name: "boomerang_loop" });
    }

    /// <summary>Only the effect is missing then.</summary>
    [Theory]
    [InlineData(HOBulbHint.Path, LoadableResources.HintBulbParticles)]
    [InlineData(HOBulbHint.Path, LoadableResources.HintBulbParticlesBoom)]
    [InlineData(HOMagnetHint.Path, LoadableResources.HintMagnet)]
    [InlineData(HOMagnetHint.Path, LoadableResources.HintMagnetTrail)]
    [InlineData(HOFlareHint.Path, LoadableResources.HONightFlashSceneHole)]
    [InlineData(HOFlareHint.Path, LoadableResources.HOFlashLight)]
    public void AToolDoesWithoutWhatIsMissing(string tool, string missing)
    {
        // The next load of this resource fails, so the fault has to be set before the load it is
        // meant for: for the flare before the round, for the other tools after it has begun.
        if (tool == HOFlareHint.Path) Host.Faults.FailNext(missing);  // the lamp comes with the round
        Begin(tool == HOFlareHint.Path ? SceneModifier.HONightGame : SceneModifier.HOClassicGame, GUIModifier.TextMode);
        if (tool != HOFlareHint.Path) Host.Faults.FailNext(missing);
        Game.HintLayer!.OnHintPress(tool);
        Assert.True(Host.StepUntil(static () => !Game.HintManager!.IsProcess, 1500));
        // The log has to name the resource, and the tool still has to come to its end.
        Assert.Contains(Host.Log, line => line.Message.Contains(missing));
        Host.Step(60);
        // The round is not stuck: a thing can still be found.
        Find(Game.HOActiveObjects[0]);
    }

    [Theory]
    [InlineData(SceneModifier.HONightGame, "Night")]
    [InlineData(SceneModifier.HOClassicGame, "Round")]
    public void ADarkRoomHasMusicOfItsOwn(SceneModifier scene, string playlist)
    {
        Begin(scene, GUIModifier.TextMode);
        var room = InstancesManager.LevelsManager!.GetLevel("HOBaseScene")!;
        // The playlist hangs on the id of the room and not on the mode, so a dark round has to
        // change the link of the same room.
        Assert.Equal(playlist, InstancesManager.AudioManager!.PlaylistsLinker.GetPlaylist(room.id));
    }

    /// <summary>The lamp lights what the pointer is over, also after the window has changed, and in the half that it is in.</summary>
    [Theory]
    [InlineData(SceneModifier.HONightGame, GUIModifier.TextMode)]
    [InlineData(SceneModifier.HODiffGame, GUIModifier.TextDiffMode)]
    public void TheLampFollowsIntoEveryWindow(SceneModifier scene, GUIModifier list)
    {
        // Night is added to the search for differences, as the lamp belongs to the dark.
        Begin(scene, list, scene == SceneModifier.HODiffGame ? [SceneModifier.HONightGame] : []);
        foreach (var width in (int[])[1024, 1835, 1366])
        {
            Host.Resize(width, 768);
            Host.Step(3);
            // One point left and one right of the middle: at 1024 these are pixels 307 and 819, so
            // both halves of a split view are tried.
            foreach (var share in (float[])[0.3f, 0.8f])
            {
                var pixel = new Vector2(width * share, 400);
                Host.Mouse.MoveTo(pixel);
                Host.Step(2);
                // Without a split no copy contains the pixel, and the main camera stands for the
                // whole window.
                var half = View.copyToCameras.Find(camera => camera.PixelRect.Contains(pixel)) ?? View.Get<Camera>()!;
                // Makes sure that the view is split where it should be; otherwise the distance
                // below would be measured with the wrong camera.
                Assert.Equal(scene == SceneModifier.HODiffGame, half.PixelRect.Width < width * 0.6f);
                Assert.InRange(Vector2.Distance(half.ScreenToWorld(pixel.ToVector3()).ToVector2(), HOFlashLightHint.Instance!.SceneDetector!.Transform.Position.ToVector2()), 0, 1);
            }
        }
    }

    /// <summary>A finger holds it from below, so that it does not hide what is lit, and pushes the view over an edge.</summary>
    [Fact]
    public void AFingerCarriesTheLamp()
    {
        // Gone before the round starts, so that no pointer claims the lamp before the finger does.
        Host.Mouse.Present = false;
        Begin(SceneModifier.HONightGame, GUIModifier.TextMode);
        // At double zoom the room is larger than the view, which leaves it somewhere to be pushed.
        View.CurrentZoom = 200;
        Host.Step(2);
        var start = new Vector2(600, 300);
        Host.Fingers.Down(1, start);
        Host.Step(2);
        var above = Lamp - start;
        Assert.InRange(above.Y, 60, 200);
        Host.Fingers.MoveTo(1, start + new Vector2(4, 0));  // a finger is never quite still
        Host.Step();
        // Moved by 4 pixels, the finger leaves the lamp where it was.
        Assert.Equal(start + above, Lamp, static (a, b) => Vector2.Distance(a, b) < 1);
        for (var x = 20; x <= 100; x += 20)
        {
            Host.Fingers.MoveTo(1, start + new Vector2(x, 0));
            Host.Step();
        }
        // Once it follows, the lamp has the full 100 pixels of the way, including those that it
        // first ignored.
        Assert.Equal(start + above + new Vector2(100, 0), Lamp, static (a, b) => Vector2.Distance(a, b) < 5);
        var before = View.Transform.Position.X;
        Host.Fingers.MoveTo(1, start with { X = Screen.Width - 1 });
        Host.Step(30);
        var pushed = View.Transform.Position.X;
        Assert.True(pushed > before + 20);
        Host.Fingers.Up(1);
        Host.Step(90);
        // With the finger lifted the view stays where it was pushed to and neither drifts on nor
        // swings back.
        Assert.Equal(pushed, View.Transform.Position.X, 1f);
    }

    private static Vector2 Lamp => HOFlashLightHint.Instance!.GUIDetector!.ScreenPosition;
}

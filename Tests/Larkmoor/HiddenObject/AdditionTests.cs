/*
 * Checks what game modes add to a hidden object room: an opening during which input is locked,
 * mirrored scenes, and the oracle's pictures. Open furnishes a room and stops 12 steps into the
 * opening, so that the tests can interrupt it by a pause or by leaving. The other tests play a
 * normal round and apply the addition themselves or switch its mode on beforehand, then read
 * positions, sprites and opacity from the scene.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>What a mode changes about the room.</summary>
public sealed class AdditionTests : RoundTest
{
    public static TheoryData<SceneModifier, GUIModifier> Openings => new() { { SceneModifier.HOClassicGame, GUIModifier.TextMode }, { SceneModifier.HODiffGame, GUIModifier.TextDiffMode } };

    private static bool Locked => InputHelper.State == InputHelper.StateOfInput.OFF;

    private void Open(SceneModifier scene, GUIModifier list)
    {
        Furnish("Attic", Scattered(20));
        Begin();
        Enter(mode: new SceneAndGUIModifier(scene).Add(list));
        Host.Step(12);
        // The tests need an opening that is still under way, so a shorter one would already fail
        // here.
        Assert.True(Locked);
    }

    [Theory]
    [MemberData(nameof(Openings))]
    public void APauseEndsTheOpening(SceneModifier scene, GUIModifier list)
    {
        Open(scene, list);
        Host.Minimise();
        Host.Step(5);
        Host.Restore();
        Host.Step(40);
        // The pause must not leave the camera halfway: zoom and position are at their final values
        // and input is free.
        Assert.Equal((false, 100f, Vector3.Zero), (Locked, CameraZoomer.Instance!.CurrentZoom, CameraZoomer.Instance.Transform.Position));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.False(HOPauseTapWindowController.Instance.Exists);
    }

    [Theory]
    [MemberData(nameof(Openings))]
    public void WhoLeavesDuringTheOpeningTakesNothingAlong(SceneModifier scene, GUIModifier list)
    {
        Open(scene, list);
        GoHome();
        Assert.False(Locked);
        Host.Step(180);
        Assert.InRange(Clock.TargetRate, 1, 59);  // nobody holds it up any more
    }

    /// <summary>What lies below something else moves with that, and is mirrored itself.</summary>
    [Fact]
    public void AMirrorTurnsChildrenOnce()
    {
        Furnish("Attic", [new Thing("cup", 100, 60)]);
        Begin();
        Play();
        var cup = Game.HOVisualObjects[0];
        // The shadow starts at 100 + 50 = 150 and 60 + 10 = 70. Mirrored together with its parent
        // it lands at -150, whereas turning it once more by itself would bring it to another
        // place.
        var shadow = new SceneObject("Shadow", cup.SceneObject) { Transform = { LocalPosition = new Vector3(50, 10, 1) } };
        new HOGameMirrorAddition().MakeAddition();
        Assert.Equal((-100f, -150f, 70f, true), (cup.Transform.Position.X, shadow.Transform.Position.X, shadow.Transform.Position.Y, cup.Sprite!.FlipX));
        new HOGameVertMirrorAddition().MakeAddition();
        Assert.Equal((-150f, -70f, true), (shadow.Transform.Position.X, shadow.Transform.Position.Y, cup.Sprite.FlipY));
    }

    /// <summary>An amulet shows what a name means, for as long as the name is held.</summary>
    [Fact]
    public void TheOracleShowsWhatANameMeans()
    {
        Furnish("Attic", Scattered(8));
        Begin();
        // Switched on before the round starts, so that the list is built with the mode active.
        GlobalModifiers.OracleMode = true;
        Play();
        Host.Step(5);
        var cell = Game.HOPanelViewController!.View!.Controls[1].Transform.Parent!.SceneObject;
        var aid = cell.GetBelow<HOPixelization>()!.Picture!;
        var around = aid.Transform.Parent!.SceneObject.UIWidget()!;
        // Holds the mouse on the second name. The picture must be that of the second active
        // object, and it fades out again after the release.
        Host.Mouse.MoveTo(UIEvents.CameraOf(cell)!.WorldToScreen(cell.Transform.Position).ToVector2());
        Host.Mouse.Down();
        Host.Step(30);
        Assert.Equal((1f, Game.HOActiveObjects[1].Sprite!.SpriteName), (around.Alpha, aid.SpriteName));
        Host.Mouse.Up();
        Host.Step(30);
        Assert.Equal(0, around.Alpha);
    }
}

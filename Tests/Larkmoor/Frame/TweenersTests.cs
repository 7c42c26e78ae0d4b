/*
 * Checks the Tweeners helpers for fades, sound volume, camera shakes, pulses and pausing. A helper
 * starts a tween on a scene object, Host.Step moves it on frame by frame, and the test reads the
 * property it changes. Some calls have nothing to run and return null. The tweens are kept in the
 * shared Tweens class, which can also be asked whether an object still has any.
 */
namespace Larkmoor.Tests;

public sealed class TweenersTests() : GameTest(start: false)
{
    private static SceneSprite Sprite(SceneObject? parent = null) => new SceneObject("Sprite", parent).Add<SceneSprite>();

    [Fact]
    public void AFadeTakesTheActiveSpritesBelowAlong()
    {
        var sprite = Sprite();
        var (child, hidden) = (Sprite(sprite.SceneObject), Sprite(sprite.SceneObject));
        // The object has to be inactive before the fade starts; its alpha then stays at 1
        // throughout.
        hidden.SceneObject.Active = false;
        Assert.NotNull(Tweeners.TweenSpriteAlpha(sprite, 0.5f, 0, 0.2f, includeChildren: true));
        // The start value is set by the call itself, before any frame runs.
        Assert.Equal((0.5f, 0.5f, 1f), (sprite.Color.A, child.Color.A, hidden.Color.A));
        Host.Step(30);
        Assert.Equal((0f, 0f, 1f), (sprite.Color.A, child.Color.A, hidden.Color.A));

        // A fade that takes no time sets the end value at once and has no tween to return.
        Assert.Null(Tweeners.TweenSpriteAlpha(sprite, 0, 1, 0, includeChildren: true));
        Assert.Equal((1f, 1f), (sprite.Color.A, child.Color.A));
        Assert.Null(Tweeners.TweenSpriteAlpha((SceneSprite?)null, 0, 1, 1));
    }

    [Fact]
    public void OnlyTheCancellingFadeEndsOtherTweens()
    {
        var widget = new SceneObject().Add<UIWidget>();
        Tweens.MoveLocal(widget.SceneObject, new Vector3(100, 0, 0), 1);
        Tweeners.TweenUIWidgetAlpha(widget, 0, 1);
        Host.Step(10);
        var place = widget.Transform.LocalPosition.X;
        Assert.True(place > 0);
        Tweeners.TweenUIWidgetAlphaWithCancelation(widget, 1, 0, 1);
        Host.Step(120);
        // An unchanged X after 120 more frames shows that the move was ended too; the plain fade
        // had let it run on.
        Assert.Equal((place, 0f), (widget.Transform.LocalPosition.X, widget.Alpha));
    }

    [Fact]
    public void AFadingSoundSurvivesTheEndOfAScene()
    {
        var sound = new SceneObject().Add<AudioSource>();
        Tweeners.TweenVolume(sound, 0, 0.5f);
        // Clear ends the tweens as a scene change does, and the volume must still reach 0.
        Tweens.Clear();
        Host.Step(60);
        Assert.Equal(0, sound.Volume);
    }

    [Theory]
    [InlineData(0.15f, 4)]
    [InlineData(0.25f, 8)]
    public void AShakenCameraComesToRestWhereItWas(float time, int legs)
    {
        var camera = new SceneObject().Add<Camera>();
        var place = camera.Transform.LocalPosition = new Vector3(300, 200, -10);
        Tweeners.Shake(camera, time, 1);
        var frames = 0;
        var furthest = 0f;
        while (Tweens.Any(camera.SceneObject))
        {
            Host.Step(1, 0.02f);
            furthest = MathF.Max(furthest, Vector3.Distance(place, camera.Transform.LocalPosition));
            frames++;
        }
        // A leg takes 5 frames of 0.02 seconds, so 0.1 seconds. A time of 0.15 gives 4 legs and
        // thus 20 to 22 frames, so the shake lasts longer than the time passed in.
        Assert.InRange(frames, legs * 5, legs * 5 + 2);
        Assert.InRange(furthest, 8, 12);
        // The place must match exactly, or repeated shakes would let the camera drift.
        Assert.Equal(place, camera.Transform.LocalPosition);
    }

    [Fact]
    public void APausedTreeStandsStill()
    {
        var child = new SceneObject("child", new SceneObject());
        Tweeners.PulseOn(child, 2, 0.2f);
        // The pause is asked of the parent, while the tween belongs to the child, so it has to
        // reach down the tree.
        Tweeners.PauseTweens(child.Transform.Parent!.SceneObject);
        Host.Step(5);
        Assert.Equal(1, child.Transform.LocalScale.X);
        Tweeners.ResumeTweens(child.Transform.Parent.SceneObject);
        Host.Step(5);
        Assert.True(child.Transform.LocalScale.X > 1);
    }
}

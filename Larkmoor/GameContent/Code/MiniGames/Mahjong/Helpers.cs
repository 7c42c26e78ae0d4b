/*
 * Runs two small animations for the board's tools: a butterfly that leads the eye to a tile, and a
 * book that turns its leaf while new faces are dealt. A butterfly is a copy used for a single
 * flight: Fly chains its tweens, EachFrame flaps the wings meanwhile, and the copy destroys itself
 * at the end. The book stays in the scene, so Open must undo whatever an earlier Open or Close
 * left behind.
 */
using System.Globalization;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>Loops to a tile, makes it shine, and flies out of the view.</summary>
public sealed class Butterfly : MonoBehaviourEx
{
    private const float phase2Time = 1, phase3Time = 1, phase4Time = 0.5f, BeatSeconds = 1 / 30f, LastsOn = 2, Turns = 1800;
    private const int Pictures = 3;

    public event Action? OnEndFly;

    /// <summary>Beside the middle, around which it circles.</summary>
    public SceneSprite? butterfly;

    private TileVision? tileVision;
    private float nextBeat;
    private int spriteNum;

    /// <summary>
    /// The root flies the path while it spins, and the sprite beside it is thereby carried in
    /// circles. Turns is in degrees, so 1800 make five circles, spread over 1 + 1 + 0.5 seconds to
    /// last just until the butterfly is out of view.
    /// </summary>
    public void Fly(Vector3 start, Vector3 end, TileVision target)
    {
        tileVision = target;
        SceneObject.Active = true;
        var z = Transform.Position.Z;
        // Taking off the sprite's own offset puts the sprite, not the root, at the start. Z stays
        // as it was, to keep the depth.
        Transform.Position = start with { Z = z } - new Vector3(0, butterfly!.Transform.LocalPosition.Y, 0);
        Tweens.Rotate(SceneObject, -Vector3.UnitZ, Turns, phase2Time + phase3Time + phase4Time);
        Tweens.Move(SceneObject, end with { Z = z }, phase2Time).OnDone(() =>
        {
            // The tile may have been destroyed during the flight.
            if (tileVision.Exists) tileVision.ShineEffect();
            Tweens.Move(SceneObject, Outside() with { Z = z }, phase4Time).DelaySeconds(phase3Time).OnDone(() =>
            {
                // Listeners hear of the end as soon as the view is left; the object itself lives
                // on for LastsOn seconds.
                Guard.Each(OnEndFly);
                Tweens.AfterSeconds(SceneObject, LastsOn, () => SceneObject.DestroyLater());
            });
        });
    }

    /// <summary>A place outside of the view, but never to the right, where the tools are.</summary>
    private static Vector3 Outside()
    {
        var camera = InstancesManager.SceneLayersManager.SceneCamera!;
        var along = Randomizer.GetRandValue(0f, 1f);
        // Shares of the screen: -0.3 and 1.3 lie 30% of its size beyond an edge. On a screen 1000
        // wide, -0.3 gives x = -300.
        var share = Randomizer.GetRandValue(0, 3) switch { 0 => new Vector2(along, -0.3f), 1 => new Vector2(-0.3f, along), _ => new Vector2(along, 1.3f) };
        return camera.ScreenToWorld(new Vector3(share * new Vector2(Screen.Width, Screen.Height), 1));
    }

    protected override void EachFrame()
    {
        // At most one picture a beat; after a slow frame, missed beats are not made up for.
        if (Clock.Time < nextBeat) return;
        nextBeat = Clock.Time + BeatSeconds;
        spriteNum = (spriteNum + 1) % Pictures;
        butterfly!.SpriteName = names[spriteNum];
    }

    private static readonly string[] names = [.. Enumerable.Range(0, Pictures).Select(static i => "butterfly0" + i.ToString(CultureInfo.InvariantCulture))];

    protected override void WhenDestroyed()
    {
        OnEndFly = null;
        base.WhenDestroyed();
    }
}

/// <summary>Leafs through itself while the tiles are shuffled.</summary>
public sealed class ShuffleBook : MonoBehaviourEx
{
    private const float Seconds = 0.35f, LeafSeconds = 0.45f;

    /// <summary>Turns around the middle from right to left.</summary>
    public SceneObject? leaf;

    public void Open()
    {
        SceneObject.Active = true;
        // A Close still under way would otherwise hide the book when its tween is done.
        Tweens.Cancel(SceneObject);
        Tweens.Cancel(leaf!);
        Transform.LocalScale = new Vector3(0, 0, 1);
        leaf!.Transform.LocalScale = Vector3.One;
        Tweens.Scale(SceneObject, Vector3.One, Seconds).Ease(Easing.OutBack).DelaySeconds(1);
        // The leaf waits until the book has fully opened, 1.35 seconds after the call.
        Tweens.Scale(leaf, Axis.X, -1, LeafSeconds).Ease(Easing.InOutSine).DelaySeconds(1 + Seconds).Repeat(Tween.Endless);
    }

    public void Close()
    {
        Tweens.Cancel(SceneObject);
        Tweens.Scale(SceneObject, new Vector3(0, 0, 1), Seconds).Ease(Easing.InBack).OnDone(() => SceneObject.Active = false);
    }
}

/*
 * Walks a figure endlessly from point to neighbouring point of the street graph. WhenStarted
 * settles the graph, the clips and the nearest point; EachFrame then steps towards the target and,
 * on arrival, draws the next one and has UpdateAnimation face it. Without a graph, or with an
 * empty one, the target stays null and the figure stands still.
 */
namespace Larkmoor.Map;

/// <summary>Something that strolls along the streets by itself, and turns back only at a dead end.</summary>
public sealed class WayMover : SceneComponent
{
    private const string Up = "_Up", Down = "_Down", Right = "_Right";

    /// <summary>The town's streets unless authored.</summary>
    public WayPointsGraph? WayGraph;

    /// <summary>Units in a second.</summary>
    public float Speed = 50;

    private WayPointData? target, previous;
    private SceneSprite? sprite;
    private FlipBook? animator;
    private SpriteClip? up, down, right;

    protected override void WhenStarted()
    {
        WayGraph ??= IsometricController.Instance?.wayPoints;
        (sprite, animator) = (this.Get<SceneSprite>(), this.Get<FlipBook>());
        if (animator is { Clip: { } clip })
        {
            // Whichever of the three clips is set, the others follow from it: "Man_Up" gives
            // "Man", and that gives all three names.
            var look = clip.Name.Replace(Up, "").Replace(Down, "").Replace(Right, "");
            (up, down, right) = (animator.Find(look + Up), animator.Find(look + Down), animator.Find(look + Right));
        }
        target = previous = WayGraph?.FindNearestPoint(Transform.Position.X, Transform.Position.Y);
        UpdateAnimation();
    }

    protected override void EachFrame()
    {
        if (target is null) return;
        Transform.Position = NPC.StepTowards(Transform.Position, target.position, Speed * Clock.Delta);
        if (Vector3.DistanceSquared(Transform.Position, target.position) >= 1e-10f) return;
        // The way back is left out of the draw: with neighbours 4, 7, 9 and 7 just left, it yields
        // 0 or 1; 0 means 4, and 1 is raised to 2, which means 9.
        var next = Chance.Range(0, target.next.Length > 1 ? target.next.Length - 1 : target.next.Length);
        if (target.next.Length > 1 && next >= Array.IndexOf(target.next, previous!.index) && Array.IndexOf(target.next, previous.index) >= 0) next++;
        (previous, target) = (target, WayGraph!.WayPoints[target.next[next]]);
        UpdateAnimation();
    }

    private void UpdateAnimation()
    {
        if (animator is null || target is null) return;
        var way = target.position - Transform.Position;
        var sideways = MathF.Abs(way.X) > MathF.Abs(way.Y);
        // Walking left uses the clip for right, mirrored; a vertical way clears the mirror.
        if (sprite is not null) sprite.FlipX = sideways && way.X <= 0;
        if ((sideways ? right : way.Y > 0 ? up : down) is { } clip) animator.Play(clip);
    }
}

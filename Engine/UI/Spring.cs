using System.Numerics;

namespace Engine;

/// <summary>Movements that slow down as e^(-strength x time).</summary>
public static class Spring
{
    /// <summary>Lets a panel spring to a local position while its clip area stays where it is on the screen.</summary>
    public static PanelSpring Move(SceneObject panel, Vector3 to, float strength, Action? finished)
    {
        var spring = panel.Need<PanelSpring>();
        spring.Target = to;
        spring.Strength = strength;
        spring.Finished = finished;
        spring.Enabled = true;
        return spring;
    }

    /// <summary>Lowers a momentum by a stretch of time and returns the way that it covers meanwhile.</summary>
    public static Vector3 Dampen(ref Vector3 momentum, float strength, float seconds)
    {
        var left = MathF.Exp(-strength * seconds);
        var way = momentum * (strength > 0 ? (1 - left) / strength : seconds);
        momentum *= left;
        return way;
    }

    internal static Vector3 Approach(Vector3 from, Vector3 to, float strength, float seconds, out bool there)
    {
        var next = Vector3.Lerp(to, from, MathF.Exp(-strength * seconds));
        there = Vector3.DistanceSquared(next, to) < 0.01f;
        return there ? to : next;
    }
}

/// <summary>Moves its panel towards a place, also while the game is paused; switches itself off on arrival.</summary>
public sealed class PanelSpring : SceneComponent
{
    [Authored] public Vector3 Target { get; set; }
    [Authored] public float Strength { get; set; } = 10;
    public Action? Finished { get; set; }

    protected override void WhenEnabled() => UILayout.Add(this);
    protected override void WhenDisabled() => UILayout.Remove(this);

    internal void Advance()
    {
        var before = Transform.LocalPosition;
        var after = Spring.Approach(before, Target, Strength, Clock.RealDelta, out var there);
        Transform.LocalPosition = after;
        if (this.Get<UIPanel>() is { } panel) panel.ClipOffset -= new Vector2(after.X - before.X, after.Y - before.Y);
        if (!there) return;
        Enabled = false;
        Guard.Run(Finished);
    }
}

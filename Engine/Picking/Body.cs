using System.Numerics;

namespace Engine;

/// <summary>Moves its object by a velocity each fixed step. Colliders below it belong to it: a hit names the body's object.</summary>
public sealed class Body : SceneComponent
{
    /// <summary>Moved by code only.</summary>
    [Authored] public bool Kinematic { get; set; }

    /// <summary>Units per second.</summary>
    [Authored] public Vector3 Velocity { get; set; }

    /// <summary>Where the object's position is kept, in the world.</summary>
    [Authored] public Bounds? Limits { get; set; }

    protected override void EachFixedStep()
    {
        if (Kinematic) return;
        var next = Transform.Position + Velocity * Clock.FixedStep;
        Transform.Position = Limits?.ClosestPoint(next) ?? next;
    }
}

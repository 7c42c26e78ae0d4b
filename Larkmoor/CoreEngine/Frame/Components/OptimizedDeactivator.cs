namespace Larkmoor.Frame;

/// <summary>Leaves its object out on devices that need the reduced quality.</summary>
public sealed class OptimizedDeactivator : SceneComponent
{
    protected override void WhenCreated()
    {
        if (Platformer.IsOptimizationNeeded()) SceneObject.Active = false;
    }
}

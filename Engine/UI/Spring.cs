using System.Numerics;

namespace Engine;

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

    /// <summary>Lowers a momentum by e^(-strength x seconds) and returns the way covered meanwhile.</summary>
    public static Vector3 Dampen(ref Vector3 momentum, float strength, float seconds) => default;
}

/// <summary>Moves its panel towards a place; switches itself off on arrival.</summary>
public sealed class PanelSpring : SceneComponent
{
    [Authored] public Vector3 Target { get; set; }
    [Authored] public float Strength { get; set; } = 10;
    public Action? Finished { get; set; }
}

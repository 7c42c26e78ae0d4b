namespace Engine;

/// <summary>
/// Ties one edge of a widget to a place between two edges of another object: 0 is its left or bottom, 1 its right or top;
/// to that come absolute units. Without a target the edge is free.
/// </summary>
public record struct AnchorEdge(Transform? Target, float Relative, int Absolute) : ICopiedValue
{
    /// <summary>A target that was destroyed counts as none.</summary>
    public readonly bool Tied => Target is { SceneObject.Exists: true };

    readonly object ICopiedValue.CopyValue(Func<object?, object?> map) => this with { Target = (Transform?)map(Target) };
}

/// <summary>When anchors act by themselves; in each case they also follow a new size of the screen, except those on request.</summary>
public enum AnchorRun { Always, OnEnable, OnRequest }

namespace Engine;

/// <summary>
/// Ties one edge of a widget to a place between two edges of another object: 0 is its left or bottom, 1 its right or top;
/// to that come absolute units. Without a target the edge is free.
/// </summary>
public record struct AnchorEdge(Transform? Target, float Relative, int Absolute);

/// <summary>When anchors act by themselves.</summary>
public enum AnchorRun { Always, OnEnable, OnRequest }

namespace Larkmoor.HiddenObjectUI;

/// <summary>The lens with which players search a scene.</summary>
public static class GUIDetector
{
    /// <summary>Screen pixels that are kept free at the top and at the bottom, where the interface lies.</summary>
    public static readonly Vector2 GUIBarrier = new(0, 110);
}

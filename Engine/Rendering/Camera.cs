using System.Numerics;

namespace Engine;

public enum ClearMode { Sky, Solid, DepthOnly, Nothing }

/// <summary>Shows a part of the world in a part of the screen. It looks along +z: smaller z is nearer.</summary>
public sealed class Camera : SceneComponent
{
    private static readonly List<Camera> enabled = [];

    [Authored] public bool Orthographic { get; set; } = true;

    /// <summary>Half the height that is seen, in units.</summary>
    [Authored] public float OrthographicSize { get; set; } = 384;
    [Authored] public float FieldOfView { get; set; } = 60;
    [Authored] public float Near { get; set; } = -1000;
    [Authored] public float Far { get; set; } = 1000;
    [Authored] public float Depth { get; set; }
    [Authored] public Rect Viewport { get; set; } = Rect.Unit;
    [Authored] public int CullingMask { get; set; } = -1;
    [Authored] public int EventMask { get; set; } = -1;
    [Authored] public ClearMode Clear { get; set; } = ClearMode.Solid;
    [Authored] public Color Background { get; set; } = Color.Black;
    [Authored] public RenderTarget? Target { get; set; }

    /// <summary>Enabled cameras in rising depth, equal ones in order of creation.</summary>
    public static IReadOnlyList<Camera> All => enabled;
    public static Camera? Main => enabled.Find(c => c.SceneObject.Tag == "MainCamera");

    internal static void DrawAll() { }
}

/// <summary>What a camera can draw of a scene object; hidden while not enabled.</summary>
public abstract class Renderer : SceneComponent
{
    public abstract Bounds Bounds { get; }
}

public sealed class RenderTarget(int w, int h) : EngineObject
{
    public int Width { get; private set; } = w;
    public int Height { get; private set; } = h;
}

using System.Numerics;

namespace Engine;

public enum ClearMode { Sky, Solid, DepthOnly, Nothing }

/// <summary>Shows a part of the world in a part of the screen. It looks along +z: smaller z is nearer.</summary>
public sealed class Camera : SceneComponent
{
    private static readonly List<Camera> enabled = [];
    private static readonly Comparison<Camera> byDepth = (a, b) => a.Depth == b.Depth ? a.InstanceId.CompareTo(b.InstanceId) : a.Depth.CompareTo(b.Depth);
    private float depth;

    [Authored] public bool Orthographic { get; set; } = true;

    /// <summary>Half the height that is seen, in units.</summary>
    [Authored] public float OrthographicSize { get; set; } = 384;

    /// <summary>The angle between the lower and the upper edge of a view in perspective.</summary>
    [Authored] public float FieldOfView { get; set; } = 60;

    /// <summary>What is nearer than this is not drawn; an orthographic view may reach behind the camera.</summary>
    [Authored] public float Near { get; set; } = -1000;
    [Authored] public float Far { get; set; } = 1000;

    /// <summary>Cameras draw in rising depth, equal ones in order of creation.</summary>
    [Authored]
    public float Depth
    {
        get => depth;
        set
        {
            depth = value;
            enabled.Sort(byDepth);
        }
    }

    /// <summary>Where in the picture it draws, as shares counted from the lower left; may reach beyond the picture.</summary>
    [Authored] public Rect Viewport { get; set; } = Rect.Unit;

    /// <summary>One bit for each layer that is drawn.</summary>
    [Authored] public int CullingMask { get; set; } = -1;

    /// <summary>One bit for each layer whose colliders the mouse reaches through this camera; widgets are reached wherever they are drawn.</summary>
    [Authored] public int EventMask { get; set; } = -1;
    [Authored] public ClearMode Clear { get; set; } = ClearMode.Solid;
    [Authored] public Color Background { get; set; } = Color.Black;

    /// <summary>Draws into this instead of the screen.</summary>
    [Authored] public RenderTarget? Target { get; set; }

    // Accepted without effect: a flat picture has nothing to gain from them.
    [Authored] public bool OcclusionCulling { get; set; }
    [Authored] public bool Hdr { get; set; }
    [Authored] public bool Multisampling { get; set; }

    /// <summary>Enabled cameras in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => enabled;

    /// <summary>The first enabled camera on an object tagged "MainCamera".</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in enabled)
                if (camera.SceneObject.Tag == "MainCamera") return camera;
            return null;
        }
    }

    /// <summary>The viewport in pixels of the picture.</summary>
    public Rect PixelRect
    {
        get
        {
            var size = PictureSize;
            return new Rect(Viewport.X * size.X, Viewport.Y * size.Y, Viewport.Width * size.X, Viewport.Height * size.Y);
        }
        set
        {
            var size = PictureSize;
            Viewport = new Rect(value.X / size.X, value.Y / size.Y, value.Width / size.X, value.Height / size.Y);
        }
    }

    /// <summary>Width of the view by its height.</summary>
    public float Aspect => PixelRect is { Width: > 0, Height: > 0 } area ? area.Width / area.Height : 1;

    private Vector2 PictureSize => Target.Exists ? new Vector2(Target.Width, Target.Height) : new Vector2(Screen.Width, Screen.Height);

    /// <summary>Pixels from the lower left of the picture; z is the distance from the camera.</summary>
    public Vector3 WorldToScreen(Vector3 p) => FromViewport(WorldToViewport(p), PixelRect);

    /// <summary>The point under a pixel at a distance from the camera, given as z.</summary>
    public Vector3 ScreenToWorld(Vector3 p)
    {
        var area = PixelRect;
        return ViewportToWorld(new Vector3((p.X - area.X) / area.Width, (p.Y - area.Y) / area.Height, p.Z));
    }

    /// <summary>Shares of the view from its lower left; z is the distance from the camera.</summary>
    public Vector3 WorldToViewport(Vector3 p)
    {
        var seen = Vector3.Transform(p, ToCamera());
        var half = HalfView(seen.Z);
        return new Vector3(seen.X / half.X * 0.5f + 0.5f, seen.Y / half.Y * 0.5f + 0.5f, seen.Z);
    }

    public Vector3 ViewportToWorld(Vector3 p)
    {
        var half = HalfView(p.Z);
        return Transform.Position + Vector3.Transform(new Vector3((p.X * 2 - 1) * half.X, (p.Y * 2 - 1) * half.Y, p.Z), Transform.Rotation);
    }

    /// <summary>The line of sight through a pixel, from the nearest plane that is drawn.</summary>
    public Ray ScreenRay(Vector2 p)
    {
        var start = Orthographic ? Near : Math.Max(Near, NearestInPerspective);
        var (from, to) = (ScreenToWorld(new Vector3(p, start)), ScreenToWorld(new Vector3(p, start + 1)));
        return new Ray(from, Vector3.Normalize(to - from));
    }

    /// <summary>Is any part of a box in the view?</summary>
    public bool Sees(Bounds b) => new ViewVolume(ToPicture()).Sees(b);

    /// <summary>Does it draw this object's layer?</summary>
    public bool Shows(SceneObject item) => (CullingMask & 1 << item.Layer) != 0;

    /// <summary>Draws once, now, enabled or not.</summary>
    public void Render()
    {
        var area = PixelRect;
        var viewport = RectInt.Around(area.Min, area.Max);
        if (viewport.Width <= 0 || viewport.Height <= 0) return;
        var (target, view) = (Target.Exists ? Target.GraphicsId : 0, ToPicture());
        BackEnd.Graphics.Begin(target, viewport, Clears ? Background : null, view);
        var list = DrawList.Take(this);
        list.Collect(new ViewVolume(view));
        Drawing.Draw(list, view, viewport);
        Passes.Run(this, target, viewport);
        TellAfterRender();
    }

    private void TellAfterRender()
    {
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is { ActiveAndEnabled: true } c && c.Hooks.Has(Hook.AfterRender)) c.CallAfterRender(this);
    }

    internal static void DrawAll()
    {
        Drawing.BeginFrame();
        using var cameras = Pooled<Camera>.Take();
        cameras.List.AddRange(enabled);
        var uncovered = cameras.List.Count - 1;
        while (uncovered > 0 && !cameras.List[uncovered].CoversScreen()) uncovered--;
        for (var i = 0; i < cameras.List.Count; i++)
        {
            var camera = cameras.List[i];
            if (!camera.ActiveAndEnabled) continue;
            if (i < uncovered && !camera.Target.Exists) camera.TellAfterRender();  // nobody would see it
            else camera.Render();
        }
        DrawList.ReportSeen();
    }

    private bool Clears => Clear is ClearMode.Sky or ClearMode.Solid;

    private bool CoversScreen() => ActiveAndEnabled && !Target.Exists && Viewport == Rect.Unit && (Clears || DrawList.Covers(this, ToPicture()));

    private protected override void Switched(bool on)
    {
        enabled.Remove(this);
        if (!on) return;
        enabled.Add(this);
        enabled.Sort(byDepth);
    }

    private const float NearestInPerspective = 0.1f;

    private static Vector3 FromViewport(Vector3 share, Rect area) => new(area.X + share.X * area.Width, area.Y + share.Y * area.Height, share.Z);

    /// <summary>Half the width and height that are seen at a distance.</summary>
    private Vector2 HalfView(float distance)
    {
        var height = Orthographic ? OrthographicSize : MathF.Tan(FieldOfView * MathF.PI / 360) * distance;
        return new Vector2(height * Aspect, height);
    }

    private Matrix4x4 ToCamera()
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
        return Matrix4x4.CreateTranslation(-Transform.Position) * turn;
    }

    /// <summary>From the world to -1..1 on all axes of the view.</summary>
    private Matrix4x4 ToPicture()
    {
        var near = Orthographic ? Near : Math.Max(Near, NearestInPerspective);
        var (half, length) = (HalfView(1), Math.Max(Far - near, 0.001f));
        var picture = new Matrix4x4 { M11 = 1 / half.X, M22 = 1 / half.Y };
        if (Orthographic) (picture.M33, picture.M43, picture.M44) = (2 / length, -(Far + near) / length, 1);
        else (picture.M33, picture.M34, picture.M43) = ((Far + near) / length, 1, -2 * Far * near / length);
        return ToCamera() * picture;
    }
}

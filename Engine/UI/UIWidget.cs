using System.Numerics;

namespace Engine;

/// <summary>Which measure of a widget follows the other one.</summary>
public enum KeepAspect { Free, ByWidth, ByHeight }

/// <summary>A rectangle of the interface. Subclasses fill it with geometry.</summary>
public partial class UIWidget : SceneComponent
{
    private int width = 100, height = 100, depth;
    private KeepAspect keepAspect;
    private float aspect = 1;
    private Color color = Color.White;
    private Material? material;
    private UIPanel? panel;
    private bool fitCollider;
    private readonly Vector3[] localCorners = new Vector3[4], worldCorners = new Vector3[4];

    [Authored]
    public int Width
    {
        get => width;
        set
        {
            if (SceneObject.Dormant) SetSize(value, height);
            else if (keepAspect != KeepAspect.ByHeight) Resize(value, height);
        }
    }

    [Authored]
    public int Height
    {
        get => height;
        set
        {
            if (SceneObject.Dormant) SetSize(width, value);
            else if (keepAspect != KeepAspect.ByWidth) Resize(width, value);
        }
    }

    /// <summary>Larger is further on top inside the panel; equal ones lie in the order of the tree.</summary>
    [Authored]
    public int Depth
    {
        get => depth;
        set
        {
            if (depth == value) return;
            depth = value;
            panel?.Widgets.Resort();
        }
    }

    /// <summary>The point of the rectangle that the object's position names.</summary>
    [Authored]
    public Pivot Pivot
    {
        get;
        set
        {
            field = value;
            SizeChanged();
        }
    } = Pivot.Center;
    public Vector2 PivotOffset => Pivot.Share();

    [Authored]
    public Color Color
    {
        get => color;
        set
        {
            if (color == value) return;
            color = value;
            MarkAsChanged();
        }
    }

    /// <summary>The colour's alpha; multiplies down the tree.</summary>
    [Authored] public float Alpha { get => color.A; set => Color = color.WithAlpha(value); }

    /// <summary>The alpha to draw with, after that of all widgets and panels above.</summary>
    public float FinalAlpha => color.A * (this.Get<UIPanel>()?.Alpha ?? 1) * AlphaAbove(Transform.Parent);

    /// <summary>The panel that draws the widget: the nearest one above.</summary>
    public UIPanel? Panel => panel.Exists ? panel : this.GetUpwards<UIPanel>();

    /// <summary>One measure follows the other in the proportion that both have when this is set.</summary>
    [Authored]
    public KeepAspect KeepAspect
    {
        get => keepAspect;
        set
        {
            keepAspect = value;
            TakeAspect();
        }
    }

    public Vector2 LocalSize => new(width, height);

    /// <summary>Lower left, upper left, upper right, lower right; the next call fills the same array again.</summary>
    public Vector3[] LocalCorners
    {
        get
        {
            var r = LocalRect;
            (localCorners[0], localCorners[1]) = (new Vector3(r.Min, 0), new Vector3(r.X, r.MaxY, 0));
            (localCorners[2], localCorners[3]) = (new Vector3(r.Max, 0), new Vector3(r.MaxX, r.Y, 0));
            return localCorners;
        }
    }

    public Vector3[] WorldCorners
    {
        get
        {
            var local = LocalCorners;
            ref readonly var toWorld = ref Transform.ToWorld;
            for (var i = 0; i < 4; i++) worldCorners[i] = Vector3.Transform(local[i], toWorld);
            return worldCorners;
        }
    }

    /// <summary>The material in use: one given to this widget, else its own choice, such as that of its atlas.</summary>
    public Material? Material
    {
        get => material.Exists ? material : ChooseMaterial();
        set
        {
            material = value;
            MarkAsChanged();
        }
    }

    /// <summary>Keeps the box collider on the same object at the widget's size.</summary>
    [Authored]
    public bool FitCollider
    {
        get => fitCollider;
        set
        {
            fitCollider = value;
            SizeChanged();
        }
    }

    internal Rect LocalRect
    {
        get
        {
            var size = LocalSize;
            return Rect.FromCorners(-PivotOffset * size, (Vector2.One - PivotOffset) * size);
        }
    }

    /// <summary>To be called after the widget moved to another parent: it looks for its panel again.</summary>
    public void ParentHasChanged()
    {
        if (ActiveAndEnabled) JoinPanel();
    }

    /// <summary>Has the widget fill its geometry anew in the next layout pass.</summary>
    public void MarkAsChanged() => changed = true;

    /// <summary>Natural size in whole units and a whole position.</summary>
    public virtual void MakePixelPerfect()
    {
        var p = Transform.LocalPosition;
        Transform.LocalPosition = new Vector3(MathF.Round(p.X), MathF.Round(p.Y), p.Z);
    }

    /// <summary>Runs once, before the widget's first layout.</summary>
    protected virtual void Initialise() { }

    /// <summary>Runs in each layout pass, after anchors and before geometry.</summary>
    protected virtual void EachLayout() { }

    /// <summary>The material to draw with when none was given to this widget.</summary>
    protected virtual Material? ChooseMaterial() => null;

    /// <summary>Draws the material's texture with another shader; null for the material's own.</summary>
    protected virtual Shader? Shader => null;

    /// <summary>True when <see cref="Fill"/> adds its own triangles; otherwise every four vertices make a rectangle.</summary>
    protected virtual bool OwnTriangles => false;

    /// <summary>Adds the widget's vertices in its own space, in straight colours that already hold <see cref="FinalAlpha"/>.</summary>
    protected virtual void Fill(Geometry g) { }

    /// <summary>What the widget shows, for those who read <see cref="Host.Drawn"/>: a sprite's name, a text.</summary>
    private protected virtual string? Content => null;

    /// <summary>Takes both measures as they are; what keeps its aspect keeps the new one.</summary>
    internal void SetSize(int w, int h)
    {
        (w, h) = (Math.Max(w, 0), Math.Max(h, 0));
        if (width == w && height == h) return;
        (width, height) = (w, h);
        TakeAspect();
        SizeChanged();
    }

    /// <summary>Changes the size, with one measure following the other where that is asked for.</summary>
    private void Resize(int w, int h)
    {
        if (keepAspect == KeepAspect.ByWidth) h = (int)MathF.Round(w / aspect);
        if (keepAspect == KeepAspect.ByHeight) w = (int)MathF.Round(h * aspect);
        var kept = aspect;
        SetSize(w, h);
        aspect = kept;
    }

    private void TakeAspect()
    {
        if (width > 0 && height > 0) aspect = (float)width / height;
    }

    private void SizeChanged()
    {
        MarkAsChanged();
        boxStale = true;
        SizeCollider();
    }

    private void SizeCollider()
    {
        if (!fitCollider || this.Get<BoxCollider>() is not { } box) return;
        var size = new Vector2(width, height);
        (box.Center, box.Size) = (new Vector3((new Vector2(0.5f) - PivotOffset) * size, 0), new Vector3(size, 0));
    }

    internal static float AlphaAbove(Transform? parent)
    {
        var alpha = 1f;
        for (; parent is not null; parent = parent.Parent)
        {
            foreach (var component in parent.SceneObject.ComponentSpan)
            {
                if (component is UIWidget w) alpha *= w.color.A;
                else if (component is UIPanel p) alpha *= p.Alpha;
            }
        }
        return alpha;
    }
}

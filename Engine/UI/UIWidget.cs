using System.Numerics;

namespace Engine;

/// <summary>Which measure of a widget follows the other one.</summary>
public enum KeepAspect { Free, ByWidth, ByHeight }

/// <summary>A rectangle of the interface. Subclasses fill it with geometry.</summary>
public class UIWidget : SceneComponent
{
    [Authored] public int Width { get; set; } = 100;
    [Authored] public int Height { get; set; } = 100;

    /// <summary>Larger is further on top inside the panel.</summary>
    [Authored] public int Depth { get; set; }

    /// <summary>The point of the rectangle that the object's position names.</summary>
    [Authored] public Pivot Pivot { get; set; } = Pivot.Center;
    public Vector2 PivotOffset => Pivot.Share();

    [Authored] public Color Color { get; set; } = Color.White;

    /// <summary>The colour's alpha; multiplies down the tree.</summary>
    [Authored] public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }
    public float FinalAlpha => Alpha;

    /// <summary>The panel that draws the widget: the nearest one above.</summary>
    public UIPanel? Panel => null;

    [Authored] public KeepAspect KeepAspect { get; set; }

    public Vector2 LocalSize => new(Width, Height);

    /// <summary>Lower left, upper left, upper right, lower right. The array is filled anew by each call.</summary>
    public Vector3[] LocalCorners { get; } = new Vector3[4];
    public Vector3[] WorldCorners { get; } = new Vector3[4];

    /// <summary>The material in use: one given to this widget, else the subclass's choice.</summary>
    public Material? Material { get => ChooseMaterial(); set { } }

    [Authored] public AnchorEdge Left { get; set; }
    [Authored] public AnchorEdge Right { get; set; }
    [Authored] public AnchorEdge Bottom { get; set; }
    [Authored] public AnchorEdge Top { get; set; }
    [Authored] public AnchorRun AnchorRun { get; set; }
    public bool AnchoredHorizontally => Left.Target is not null || Right.Target is not null;
    public bool AnchoredVertically => Bottom.Target is not null || Top.Target is not null;

    /// <summary>Keeps the box collider on the same object at the widget's size.</summary>
    [Authored] public bool FitCollider { get; set; }

    /// <summary>The widget entered or left its panel's clip area: was visible, is visible.</summary>
    public event Action<bool, bool>? VisibilityChanged { add { } remove { } }

    /// <summary>Raised in each layout pass in which the widget is drawn.</summary>
    public event Action<UIWidget>? Rendering { add { } remove { } }

    /// <summary>Takes the present place as the new absolute distances of the anchors.</summary>
    public void ResetAnchors() { }
    public void UpdateAnchors() { }

    public void ResetAndUpdateAnchors()
    {
        ResetAnchors();
        UpdateAnchors();
    }

    /// <summary>To be called after the widget moved to another parent: it looks for its panel again.</summary>
    public void ParentHasChanged() { }

    /// <summary>Has the widget fill its geometry anew in the next layout pass.</summary>
    public void MarkAsChanged() { }

    /// <summary>Natural size in whole units and a whole position.</summary>
    public virtual void MakePixelPerfect() { }

    /// <summary>Runs once, before the widget's first layout.</summary>
    protected virtual void Initialise() { }

    /// <summary>Runs in each layout pass, after anchors and before geometry.</summary>
    protected virtual void EachLayout() { }

    /// <summary>The material to draw with when none was given to this widget.</summary>
    protected virtual Material? ChooseMaterial() => null;

    /// <summary>Draws the chosen material's texture with another shader.</summary>
    protected virtual Shader? Shader => null;

    /// <summary>True when <see cref="Fill"/> adds its own triangles; otherwise every four vertices make a rectangle.</summary>
    protected virtual bool OwnTriangles => false;

    /// <summary>Adds the widget's vertices in its own space, in straight colours that already hold <see cref="FinalAlpha"/>.</summary>
    protected virtual void Fill(Geometry g) { }
}

using System.Numerics;

namespace Engine;

/// <content>What a layout pass does with a widget.</content>
public partial class UIWidget
{
    /// <summary>How far pictures may stick out of their widgets: shadows, glows, outlines.</summary>
    private const float Overhang = 100;

    private readonly Geometry geometry = new();
    private Rect box;
    private int boxVersion = -1;
    private bool changed = true, boxStale = true, initialised, visible;
    private float filledAlpha = -1;
    private Material? shaded, shadedFrom;  // another shader's version of the widget's material

    /// <summary>The widget entered or left its panel's clip area: was visible, is visible.</summary>
    public event Action<bool, bool>? VisibilityChanged;

    /// <summary>Raised in each layout pass in which the widget is drawn, before its geometry is made.</summary>
    public event Action<UIWidget>? Rendering;

    /// <summary>Draws the widget higher than it lies: what is on a button's face moves with the face.</summary>
    internal float Lift
    {
        get;
        set
        {
            field = value;
            MarkAsChanged();
        }
    }

    internal bool Listed;

    /// <summary>What to draw with; null while there is nothing to see.</summary>
    internal Material? DrawnMaterial { get; private set; }

    protected override void WhenEnabled()
    {
        SizeCollider();
        UILayout.Add(this);
        JoinPanel();
        AnchorsDue();
        SizeChanged();
    }

    protected override void WhenDisabled()
    {
        panel?.Widgets.Remove(this);
        panel = null;
        DrawnMaterial = null;
        UILayout.SomeLeft();
    }

    internal void JoinPanel()
    {
        var next = this.GetUpwards<UIPanel>();
        if (next == panel) return;
        panel?.Widgets.Remove(this);
        panel = next;
        panel?.Widgets.Add(this);
    }

    internal void Advance()
    {
        try
        {
            if (!initialised)
            {
                initialised = true;
                Initialise();
            }
            EachLayout();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    /// <summary>Reports when the widget came into or out of an area of the world; without one everything is visible.</summary>
    internal void CompareWith(Rect? area)
    {
        if (boxStale || boxVersion != Transform.Version)
        {
            boxStale = false;
            boxVersion = Transform.Version;
            box = LocalRect.Transformed(Transform.ToWorld);
        }
        var inside = area is not { } a || box.Overlaps(a);
        if (inside == visible) return;
        visible = inside;
        try { VisibilityChanged?.Invoke(!inside, inside); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// <summary>Makes the geometry anew where something changed.</summary>
    internal void Prepare(Rect? area)
    {
        var alpha = FinalAlpha;
        var next = alpha < 0.002f || !Near(area) ? null : ChosenMaterial();
        if (next is not null && Rendering is not null)
        {
            Guard.Run(Rendering, this);
            next = ChosenMaterial();
        }
        if (next is not null && (changed || alpha != filledAlpha))
        {
            changed = false;
            filledAlpha = alpha;
            Refill();
        }
        DrawnMaterial = next;
    }

    private Material? ChosenMaterial()
    {
        try
        {
            if (Material is not { } chosen || !chosen.Exists) return null;
            if (Shader is not { } shader || shader == chosen.Shader) return chosen;
            if (shaded is null || shadedFrom != chosen || shaded.Shader != shader) shaded = new Material(shadedFrom = chosen) { Shader = shader };
            return shaded;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return null;
        }
    }

    private bool Near(Rect? area) => area is not { } a ||
        box.X - Overhang < a.MaxX && box.MaxX + Overhang > a.X && box.Y - Overhang < a.MaxY && box.MaxY + Overhang > a.Y;

    private void Refill()
    {
        geometry.Clear();
        try { Fill(geometry); }
        catch (Exception e) { Log.Exception(e); }
        if (!OwnTriangles && geometry.IndexCount == 0)
        {
            for (var i = 0; i + 3 < geometry.VertexCount; i += 4)
            {
                geometry.AddTriangle(i, i + 1, i + 2);
                geometry.AddTriangle(i, i + 2, i + 3);
            }
        }
        if (Lift == 0) return;
        foreach (ref var v in geometry.Vertices) v.Position += new Vector3(0, Lift, 0);
    }

    /// <summary>Does it replace all that a view shows?</summary>
    internal bool Covers(in Matrix4x4 view) => DrawnMaterial is { } material && DrawList.Covers(geometry, material, Transform, view);

    internal void Draw(DrawList list, int queue) => list.Add(queue, SceneObject, Content, geometry, DrawnMaterial!, Transform);
}

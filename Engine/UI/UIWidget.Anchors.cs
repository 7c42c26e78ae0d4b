using System.Numerics;

namespace Engine;

/// <content>Edges that follow other objects.</content>
public partial class UIWidget
{
    private static int anchorPass;
    private int fittedIn;
    private bool anchorsDue;

    [Authored] public AnchorEdge Left { get; set; }
    [Authored] public AnchorEdge Right { get; set; }
    [Authored] public AnchorEdge Bottom { get; set; }
    [Authored] public AnchorEdge Top { get; set; }
    [Authored] public AnchorRun AnchorRun { get; set; }

    public bool AnchoredHorizontally => Left.Tied || Right.Tied;
    public bool AnchoredVertically => Bottom.Tied || Top.Tied;

    /// <summary>Takes the present place as the new absolute distances from the targets.</summary>
    public void ResetAnchors()
    {
        var rect = LocalRect;
        var position = Transform.LocalPosition;
        Left = Reset(Left, position.X + rect.X, Axis.X);
        Right = Reset(Right, position.X + rect.MaxX, Axis.X);
        Bottom = Reset(Bottom, position.Y + rect.Y, Axis.Y);
        Top = Reset(Top, position.Y + rect.MaxY, Axis.Y);

        AnchorEdge Reset(AnchorEdge edge, float place, Axis axis) =>
            edge.Tied ? edge with { Absolute = (int)MathF.Round(place - PlaceOf(edge with { Absolute = 0 }, axis)) } : edge;
    }

    /// <summary>Moves and sizes the widget by its anchors at once. What it is tied to is brought up to date before.</summary>
    public void UpdateAnchors()
    {
        anchorPass++;
        anchorsDue = true;
        FitToAnchors();
    }

    /// <summary>Fits the widget to its targets as they are now. The distances stay, also those that code has just changed.</summary>
    public void ResetAndUpdateAnchors() => UpdateAnchors();

    /// <summary>A new pass: each widget is fitted once in it, after all that it depends on.</summary>
    internal static void BeginAnchorPass() => anchorPass++;

    /// <summary>Has anchors act in the next layout pass, unless they act on request only.</summary>
    internal void AnchorsDue() => anchorsDue = AnchorRun != AnchorRun.OnRequest;

    internal void FitToAnchors()
    {
        if (fittedIn == anchorPass) return;
        fittedIn = anchorPass;
        FitFirst(Transform.Parent);
        if (!anchorsDue && AnchorRun != AnchorRun.Always) return;
        anchorsDue = false;
        var (horizontal, vertical) = (AnchoredHorizontally, AnchoredVertically);
        if (!horizontal && !vertical) return;

        FitFirst(Left.Target);
        if (Right.Target != Left.Target) FitFirst(Right.Target);
        if (Bottom.Target != Left.Target) FitFirst(Bottom.Target);
        if (Top.Target != Bottom.Target) FitFirst(Top.Target);

        var size = LocalSize;
        if (Left.Tied && Right.Tied) size.X = MathF.Round(PlaceOf(Right, Axis.X) - PlaceOf(Left, Axis.X));
        if (Bottom.Tied && Top.Tied) size.Y = MathF.Round(PlaceOf(Top, Axis.Y) - PlaceOf(Bottom, Axis.Y));
        Resize((int)size.X, (int)size.Y);

        size = LocalSize;
        var old = Transform.LocalPosition;
        var place = old;
        if (horizontal) place.X = Position(Left, Right, Axis.X, size.X, PivotOffset.X);
        if (vertical) place.Y = Position(Bottom, Top, Axis.Y, size.Y, PivotOffset.Y);
        // Sums that differ in their last digits only are no movement.
        if (Vector3.DistanceSquared(old, place) > 1e-6f) Transform.LocalPosition = place;
    }

    private static void FitFirst(Transform? target)
    {
        for (; target is not null; target = target.Parent)
        {
            if (target.SceneObject.Get<UIWidget>() is not { } widget) continue;
            if (widget.ActiveAndEnabled) widget.FitToAnchors();
            return;
        }
    }

    private float Position(in AnchorEdge low, in AnchorEdge high, Axis axis, float size, float pivot)
    {
        if (!low.Tied) return PlaceOf(high, axis) - size * (1 - pivot);
        return high.Tied ? float.Lerp(PlaceOf(low, axis), PlaceOf(high, axis), pivot) : PlaceOf(low, axis) + size * pivot;
    }

    /// <summary>Where an anchored edge belongs, in the space of this widget's parent.</summary>
    private float PlaceOf(in AnchorEdge edge, Axis axis)
    {
        var target = edge.Target!;
        var rect = target.SceneObject.Get<UIWidget>()?.LocalRect ?? target.SceneObject.Get<UIPanel>()?.ClipArea ?? default;
        if (target != Transform.Parent)
        {
            var toSpace = target.ToWorld;
            if (Transform.Parent is { } parent) toSpace *= parent.FromWorld;
            rect = rect.Transformed(toSpace);
        }
        return (axis == Axis.X ? float.Lerp(rect.X, rect.MaxX, edge.Relative) : float.Lerp(rect.Y, rect.MaxY, edge.Relative)) + edge.Absolute;
    }
}

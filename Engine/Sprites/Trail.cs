using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A band that a moving object leaves behind; it narrows and fades towards its end.</summary>
public sealed class Trail : Renderer
{
    private const float ShortestStep = 2;

    private readonly List<Vector3> points = [];
    private readonly List<float> times = [];

    /// <summary>How long a place stays visible.</summary>
    [Authored] public float Seconds { get; set; } = 0.5f;
    [Authored] public float Width { get; set; } = 20;
    [Authored] public float WidthFactor { get; set; } = 1;
    [Authored] public Color Color { get; set; } = Color.White;

    /// <summary>Forgets the way so far, as after a jump.</summary>
    public void Clear()
    {
        points.Clear();
        times.Clear();
        MarkAsChanged();
    }

    protected override bool InWorldSpace => true;

    protected override void WhenEnabled() => Clear();

    protected override void EachFrameLate()
    {
        var here = Transform.Position;
        // The last point goes with the object until it is far enough from the one before.
        if (points.Count < 2 || Vector3.DistanceSquared(points[^2], here) >= ShortestStep * ShortestStep)
        {
            points.Add(here);
            times.Add(Clock.Time);
        }
        else (points[^1], times[^1]) = (here, Clock.Time);
        var old = 0;
        while (old < times.Count && times[old] < Clock.Time - Seconds) old++;
        points.RemoveRange(0, old);
        times.RemoveRange(0, old);
        MarkAsChanged();
    }

    protected override void BuildMesh(Geometry g)
    {
        for (var i = 0; i < points.Count; i++)
        {
            var left = Math.Clamp(1 - (Clock.Time - times[i]) / Math.Max(Seconds, 0.001f), 0, 1);
            Ribbon.Add(g, CollectionsMarshal.AsSpan(points), i, Width * WidthFactor / 2 * left, 1 - left, Color.WithAlpha(Color.A * left).ToRgba32());
        }
    }
}

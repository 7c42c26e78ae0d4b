/*
 * Builds the disc as a fan around a middle vertex out to an inner ring in full colour, and a band
 * from there to a transparent outer ring that makes the soft edge.
 */
using System.Numerics;

namespace Engine;

/// <summary>A picture of which a round disc shows, for rings that lie around it.</summary>
public class RoundPicture : PictureWidget
{
    private const int Corners = 48;

    /// <summary>The edge fades over this many units.</summary>
    private const float Softness = 0.8f;

    protected override void Fill(Geometry g)
    {
        var (middle, half) = (LocalRect.Center, new Vector2(LocalRect.Width, LocalRect.Height) / 2);
        var color = Color.WithAlpha(FinalAlpha).ToRgba32();
        var first = g.Add(new Vector3(middle, 0), Region.Center, color);
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            // The inner ring's share of the radius, taken from the width: 40 units wide gives 1 -
            // 0.8 / 20 = 0.96.
            var (edge, inside) = (new Vector2(cos, sin), 1 - Softness / half.X);
            g.Add(new Vector3(middle + edge * half * inside, 0), At(edge * inside), color);
            g.Add(new Vector3(middle + edge * half, 0), At(edge), 0);
        }
        for (var i = 0; i < Corners; i++)
        {
            // Each corner added two vertices, inner then outer; the remainder joins corner 47 to
            // corner 0.
            var (a, b) = (first + 1 + i * 2, first + 1 + (i + 1) % Corners * 2);
            g.AddTriangle(first, a, b);
            g.AddTriangle(a, a + 1, b + 1);
            g.AddTriangle(a, b + 1, b);
        }

        Vector2 At(Vector2 share) => Region.Center + share * new Vector2(Region.Width, Region.Height) / 2;
    }
}

namespace Larkmoor.Tutorials;

/// <summary>Darkness around the widget, all over the screen, with a soft round edge. It is of one piece, so that no seams can show in it.</summary>
public sealed class Spotlight : UISprite
{
    private const int Corners = 64;

    /// <summary>The light's share of the widget, and a way that leaves any screen.</summary>
    private const float Light = 0.8f, Away = 10_000;

    protected override void Fill(Geometry g)
    {
        if (Definition is not { } sprite) return;
        var (half, uv) = (LocalSize / 2, (sprite.TexCoords[0] + sprite.TexCoords[2]) / 2);
        var (dark, clear) = (Color.WithAlpha(FinalAlpha).ToRgba32(), Color.WithAlpha(0).ToRgba32());
        for (var i = 0; i <= Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            var edge = new Vector2(cos, sin);
            var light = g.Add(new Vector3(edge * half * Light, 0), uv, clear);
            g.Add(new Vector3(edge * half, 0), uv, dark);
            g.Add(new Vector3(edge * Away, 0), uv, dark);
            if (i == 0) continue;
            for (var ring = light; ring < light + 2; ring++)
            {
                g.AddTriangle(ring - 3, ring - 2, ring + 1);
                g.AddTriangle(ring - 3, ring + 1, ring);
            }
        }
    }
}

/*
 * Paints a round glasshouse with the garden behind it, a basin with a fountain, and puddles on the
 * floor. Rotunda and Basin describe their curves as an angle and a height around a middle on the
 * ground plan and let the sketch project these points, so pieces that meet must use the same
 * helpers. Angle 0 is the far side and half a turn the near one. Painting goes from far to near,
 * because later strokes cover the ends and seams of earlier ones. Ground-plan x is negated for the
 * sheet, while x in units of the room is taken from View.Width.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A round house of glass and green iron, and the garden that drips behind it.</summary>
public static class Glasshouse
{
    static readonly Stuff iron = new("#f4ffe4", "#9cd4b4", "#3c8c80", "#1c5c64", "#103c50");
    const float Left = -View.Margin - 40, Right = View.Width + View.Margin + 40;

    /// <summary>
    /// at: its middle on the ground plan; top: where the dome begins, rise: how high that is; sill: where the glass begins. sun: where it breaks through the clouds,
    /// in units of the room.
    /// </summary>
    public static Piece Rotunda(Joiner j)
    {
        // Ribs counts the steps in half a turn, so one step is 7.5 degrees.
        const int Ribs = 24;
        // About 150 degrees to either side. It lies just above twenty steps (2.618), so ribs -20
        // to 20 are built and a gap of some 60 degrees stays open towards the viewer. A slightly
        // smaller value would drop the outermost ribs.
        const float Open = 2.62f;  // how far around the walls come towards the viewer
        var ((x, z), radius, top, rise, sill) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Entry.Number("top"), j.Entry.Number("rise"), j.Entry.Number("sill"));
        var (sunX, sunY) = j.Entry.Range("sun");
        var (s, shining) = (j.Paper(), j.Paper());
        // The horizon is the projection of a point 40 above the floor at the far wall, so the
        // garden moves with the house's place and size.
        var horizon = s.At(0, 40, z + radius).Y;
        Outside(s, View.Width - sunX, sunY, horizon);
        // The same sky goes faintly on the shining sheet, without clouds or trees, and so the
        // glass seems to give light.
        Sky(shining, View.Width - sunX, sunY, horizon, 0.3f);

        // glass: each pane catches another bit of the sky
        for (var i = -Ribs; i < Ribs; i++)
        {
            var (a, b) = (Turn(i), Turn(i + 1));
            // A pane needs both of its edges within the opening, otherwise the glass would end
            // without a rib.
            if (MathF.Abs(a) > Open || MathF.Abs(b) > Open) continue;
            // Four rings of panes climb to the crown, where the dome's radius shrinks to nothing
            // and the upper two corners of a pane fall together.
            for (var ring = 0; ring < 4; ring++) Pane(Dome(a, ring / 4f), Dome(b, ring / 4f), Dome(b, (ring + 1) / 4f), Dome(a, (ring + 1) / 4f));
            for (var row = 0; row < 3; row++) Pane(Wall(a, Row(row)), Wall(b, Row(row)), Wall(b, Row(row + 1)), Wall(a, Row(row + 1)));
        }
        // the dome's rings and ribs, the far ones first
        for (var ring = 3; ring > 0; ring--) Bar(Around(t => Dome(t, ring / 4f)), ring == 3 ? 7 : 4);
        for (var i = -Ribs; i <= Ribs; i++)
            if (MathF.Abs(Turn(i)) <= Open) Bar([.. Drapery.Steps(14).Select(t => Dome(Turn(i), t * 0.86f))], i % 2 == 0 ? 6.5f : 2.6f);
        Bar(Around(t => Dome(t, 0.86f)), 11);
        foreach (var row in (int[])[1, 2]) Bar(Around(t => Wall(t, Row(row))), 3.4f);
        for (var i = -Ribs; i <= Ribs; i++)
        {
            if (MathF.Abs(Turn(i)) > Open) continue;
            Bar([Wall(Turn(i), sill), Wall(Turn(i), top)], i % 2 == 0 ? 9 : 3);
            // arches between the pillars
            if (i % 2 == 0 && MathF.Abs(Turn(i + 2)) <= Open)
                Bar([.. Drapery.Steps(16).Select(t => Wall(Turn(i) + (Turn(i + 2) - Turn(i)) * t, top - 58 + 52 * MathF.Sqrt(Math.Max(0, 1 - (2 * t - 1) * (2 * t - 1)))))], 4);
        }
        // The beam hides the gap of 14 between the top of the wall and the start of the dome. The
        // parapet comes last, over the lower ends of the pillars.
        Beam(top - 4, top + 16);
        Parapet();
        return new()
        {
            Back = s.Finish(), Shining = shining.Finish(), Shows = ["Rainbow"],
            Spots = { [""] = new(Resting.Wall), ["sill"] = new(Resting.Stand), ["below"] = new(Resting.Hang) },
        };

        static float Turn(int i) => i * MathF.PI / Ribs;
        // Splits the glass wall into three equal rows: a sill of 60 and a top of 360 give 60, 160,
        // 260 and 360.
        float Row(int row) => sill + (top - sill) * row / 3;
        Vector2 Wall(float around, float height) => s.At(-x + MathF.Sin(around) * radius, height, z + MathF.Cos(around) * radius);
        Vector2 Dome(float around, float up)
        {
            // Radius and height follow a quarter circle: up = 0 gives the full radius at the foot,
            // up = 1 the crown, which lies rise above it.
            var r = radius * MathF.Cos(up * MathF.PI / 2);
            return s.At(-x + MathF.Sin(around) * r, top + 14 + rise * MathF.Sin(up * MathF.PI / 2), z + MathF.Cos(around) * r);
        }
        // Runs along the built part of the circle from one side to the other, by way of the far
        // wall. Index 45 is therefore about the far middle, which the gradients of beam and
        // parapet rely on.
        Vector2[] Around(Func<float, Vector2> on) => [.. Drapery.Steps(90).Select(t => on((2 * t - 1) * Open))];
        // Takes four corners in order around the pane, starting with the lower edge. The gradient
        // runs from the first corner to the third, and the drops need the pairs 0-1 and 3-2 as
        // opposite edges.
        void Pane(params Vector2[] corners)
        {
            var shape = Sketch.Polygon(0, corners);
            s.Path(shape, s.Linear(corners[0], corners[2], (0, ((Hue)"#ffffff").At(s.Chance.Between(0.02f, 0.3f))), (0.45f, ((Hue)"#e8fff4").At(0.04f)), (1, ((Hue)"#3c90a0").At(s.Chance.Between(0.05f, 0.28f)))));
            // drops run down
            for (var i = 0; i < 3; i++)
            {
                var (u, v) = (s.Chance.Next(), s.Chance.Next());
                // Blending along two opposite edges and then between them keeps the start of a
                // drop inside the pane, however skewed it is.
                var p = Vector2.Lerp(Vector2.Lerp(corners[0], corners[1], u), Vector2.Lerp(corners[3], corners[2], u), v);
                s.Stroke(p, p + new Vector2(0, s.Chance.Between(3, 15)), "#ffffff", s.Chance.Between(1, 2.2f), 0.5f);
            }
        }
        // Green iron, lit from the upper left.
        void Bar(Vector2[] points, float width)
        {
            var line = Sketch.Line(points);
            s.Stroke(line, iron[4], width + 1.6f, 0.7f);
            s.Stroke(line, iron[2], width);
            s.From(-width * 0.2f, -width * 0.2f, () => s.Stroke(line, iron[0], width * 0.3f, 0.85f));
        }
        void Beam(float low, float high)
        {
            var (under, over) = (Around(t => Wall(t, low)), Around(t => Wall(t, high)));
            // The upper line is reversed so that the outline goes out along one edge and back
            // along the other. Without this the band would cross itself.
            var band = Sketch.Polygon(0, [.. under, .. over.Reverse()]);
            s.Shadow(band, 0.4f, 5, new(2, 9));
            s.Path(band, s.Down(over[45].Y - 260, under[45].Y, (0, iron[1]), (0.6f, iron[2]), (1, iron[3])));
            s.Stroke(Sketch.Line(over), iron[0], 3);
            s.Stroke(Sketch.Line(under), iron[4], 2, 0.6f);
            foreach (var t in Drapery.Steps(72))
            {
                var p = Wall((2 * t - 1) * Open, (low + high) / 2);
                s.Knob(p.X, p.Y, 3.6f, 3.6f, Stuff.Brass[0], Stuff.Brass[3]);
            }
        }
        // Mossy stone below the glass
        void Parapet()
        {
            var (under, over) = (Around(t => Wall(t, 0)), Around(t => Wall(t, sill)));
            s.Path(Sketch.Polygon(0, [.. under, .. over.Reverse()]), s.Down(over[45].Y, under[45].Y + 60, (0, "#c8d4a4"), (0.5f, "#5c9480"), (1, "#2c5460")));
            for (var i = 0; i < 150; i++)
            {
                var a = s.Chance.Between(-Open, Open);
                var p = Wall(a, s.Chance.Between(0, sill));
                // Moss may spill over the edge of the stone. The two lines along the sill are
                // stroked afterwards and tidy the upper rim.
                s.Ellipse(p.X, p.Y, s.Chance.Between(5, 22), s.Chance.Between(3, 8), Leaves.Deep[s.Chance.Next() < 0.5f ? 1 : 3], 0.35f, 2);
            }
            s.Stroke(Sketch.Line(over), iron[1], 7);
            s.Stroke(Sketch.Line(over), iron[3], 2, 0.6f);
        }
    }

    static void Sky(Sketch s, float sunX, float sunY, float horizon, float opacity = 1)
    {
        s.Path(Sketch.Rect(Left, -20, Right - Left, horizon + 30), s.Down(0, horizon, (0, "#2c84b0"), (0.4f, "#5cbcc8"), (0.8f, "#b8ecc0"), (1, "#fff0a0")), opacity);
        // The glow ends in the same hue at zero opacity, so it fades into the sky without a
        // visible border at 620.
        s.Path(Sketch.Rect(Left, -20, Right - Left, horizon + 30), s.Radial(sunX, sunY, 620, (0, ((Hue)"#fffbd8").At(1)), (0.12f, ((Hue)"#fff0a8").At(0.95f)), (0.4f, ((Hue)"#ffe890").At(0.45f)), (1, ((Hue)"#ffe890").At(0))), opacity);
    }

    static void Outside(Sketch s, float sunX, float sunY, float horizon)
    {
        var chance = s.Chance;
        Sky(s, sunX, sunY, horizon);
        // the rain moves on
        for (var i = 0; i < 46; i++)
        {
            // Clouds keep at least 240 to the right of the sun on the sheet and leave it free. The
            // sun must therefore stay more than 240 short of the right end.
            var (cx, cy) = (chance.Between(sunX + 240, Right), chance.Between(-20, horizon * 0.62f));
            var r = chance.Between(44, 120);
            s.Ellipse(cx, cy, r, r * 0.42f, s.Down(cy - r * 0.4f, cy + r * 0.4f, (0, "#a8d8dc"), (1, "#4c8ca8")), 0.34f, 9);
        }
        foreach (var (i, colour) in ((Hue[])["#ff8c80", "#ffc070", "#fff088", "#90e8a0", "#78c0f0", "#a890e8"]).Index())
            s.Ring(sunX + 560, horizon + 150, 470 - i * 11, colour, 12, 0.42f);
        // trees in the mist, the nearer the greener
        for (var row = 0; row < 3; row++)
            for (var x = Left; x < Right; x += chance.Between(26, 66))
            {
                // A later row stands 42 lower, has slightly smaller crowns and takes more of the
                // deep green: 0.2, 0.52, then 0.84. The random step of 26 to 66 keeps the crowns
                // from lining up.
                var (r, y) = (chance.Between(34, 74) - row * 6, horizon - 96 + row * 42);
                var leaves = ((Hue)"#b4e4a4").Mix("#2c8c5c", 0.2f + row * 0.32f);
                s.Ellipse(x, y, r, r * 0.9f, s.Radial(x - r * 0.4f, y - r * 0.5f, r * 1.5f, (0, leaves.Mix("#fcff9c", 0.6f)), (0.55f, leaves), (1, leaves.Mix("#14606c", 0.6f))));
            }
    }

    /// <summary>A round basin with lily pads and a dripping fountain. at: its middle; radius; top: its rim.</summary>
    public static Piece Basin(Joiner j)
    {
        var ((x, z), radius, top) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Entry.Number("top"));
        // The height on the sheet of the rim's nearest point, where things on the spot "rim"
        // stand. The distance of the piece is measured to that same near edge.
        var rim = j.View.At(x, top, z - radius).Y;
        return new()
        {
            Back = Back().Finish(), Front = Front().Finish(), Distance = z - radius, Shows = ["Fountain"],
            Spots = { ["water"] = new(Resting.Stand, null, true), ["pad"] = new(Resting.Lie, null, true), ["fountain"] = new(Resting.Stand, null, true),
                ["rim"] = new(Resting.Stand, rim + 2), ["front"] = new(Resting.Wall) },
        };

        Sketch Back()
        {
            var s = j.Paper();
            // Here r is a share of the basin's radius, not a length: 0.94 is the edge of the water
            // and 1.08 the outside of the stone.
            Vector2 On(float around, float r, float height) => s.At(-x + MathF.Sin(around) * radius * r, height, z + MathF.Cos(around) * radius * r);
            string Ring(float r, float height) => Sketch.Polygon(0, [.. Drapery.Steps(72).Select(t => On(t * MathF.Tau, r, height))]);
            s.Shadow(Ring(1.1f, 0), 0.6f, 10, new(8, 10));
            s.Path(Ring(1.08f, top), s.Across(On(-1.57f, 1, top).X, On(1.57f, 1, top).X, (0, "#fffbe4"), (0.5f, "#d4dcc8"), (1, "#7c9ca4")));
            var water = Ring(0.94f, top - 6);
            // Limits of the water on the sheet, used for gradients and for scattering. They are
            // taken at the height of the rim, 6 above the water, and the clip trims what falls
            // outside.
            var (far, near, left, right) = (On(0, 0.94f, top).Y, On(MathF.PI, 0.94f, top).Y, On(-1.57f, 1, top).X, On(1.57f, 1, top).X);
            s.Path(water, s.Down(far, near, (0, "#c8f4d0"), (0.3f, "#58bcb4"), (0.75f, "#1c7488"), (1, "#12486c")));
            s.Inside(water, () =>
            {
                s.Path(water, s.Radial(left + (right - left) * 0.3f, far + 24, 190, (0, ((Hue)"#fffcc8").At(0.85f)), (1, ((Hue)"#fff0a0").At(0))));
                for (var i = 0; i < 60; i++)
                {
                    var p = new Vector2(s.Chance.Between(left, right), s.Chance.Between(far, near));
                    s.Stroke($"M{p.X} {p.Y}q{s.Chance.Between(8, 26)} {s.Chance.Between(-3, 3)} {s.Chance.Between(24, 60)} 0", "#f0fff0", 1.6f, s.Chance.Between(0.15f, 0.5f));
                }
                var pads = new List<Vector2>();
                // Random places are tried until 34 pads fit or 500 tries are used up, so a crowded
                // basin ends with fewer pads and not in an endless loop.
                for (var i = 0; i < 500 && pads.Count < 34; i++)
                {
                    // The root spreads pads evenly over the area. Its lower bound of 0.12 keeps
                    // them at least 0.3 of the radius from the middle, where the fountain stands.
                    var (a, r) = (s.Chance.Between(0, MathF.Tau), MathF.Sqrt(s.Chance.Between(0.12f, 1)) * 0.86f);
                    var p = On(a, r, top - 6);
                    var k = 13 + (p.Y - far) / (near - far) * 17;
                    // Pads are seen flat, so heights are stretched by 2.6 before distances are
                    // compared. The room a pad needs grows with nearness, from 1.75 times 13 to
                    // 1.75 times 30.
                    if (pads.Exists(other => Vector2.Distance(other * new Vector2(1, 2.6f), p * new Vector2(1, 2.6f)) < k * 1.75f)) continue;
                    pads.Add(p);
                }
                // Far pads come first, so that nearer ones overlap them. The fountain is painted
                // after the pads and stands in front of them.
                foreach (var p in pads.OrderBy(static p => p.Y)) Pad(s, p, 15 + (p.Y - far) / (near - far) * 18);
            });
            s.Stroke(water, "#2c5c68", 3, 0.6f);
            Fountain(s);
            return s;
        }

        static void Pad(Sketch s, Vector2 at, float size)
        {
            var green = s.Chance.Next() < 0.3f ? Leaves.Lime : Leaves.Fresh;
            s.From(at.X, at.Y, () =>
            {
                // The turn is drawn once and shared by both discs, or the notch of the dark rim
                // would not lie under that of the leaf.
                var turn = s.Chance.Between(0, 360);
                // A unit disc with a notch, turned first and flattened by the caller. The other
                // way round, the oval itself would tilt and no longer lie on the water.
                void Disc(Ink fill, float opacity, Vector2 move) => s.From(move.X, move.Y, () => s.From(0, 0, () => s.Path("M0 0L1 -0.13A1 1 0 1 0 1 0.13Z", fill, opacity), turn), across: 1);
                s.Ellipse(0.1f, 0.2f, 1.04f, 0.42f, "#0c3450", 0.5f);
                // The scale of 0.4 with 2.5 across leaves the width at 1 and the height at 0.4.
                // The lighter leaf is a little smaller and higher, so that a dark rim shows below.
                s.From(0, 0, () => Disc(green[3], 1, default), scale: 0.4f, across: 2.5f);
                s.From(0, -0.05f, () => Disc(s.Linear(new(-1, -1), new(1, 1), (0, green[0]), (0.35f, green[1]), (1, green[2])), 1, default), scale: 0.385f, across: 2.5f);
                for (var i = 0; i < 7; i++) s.Stroke(new(0, -0.05f), new(MathF.Cos(i * 0.9f) * 0.8f, -0.05f + MathF.Sin(i * 0.9f) * 0.32f), green[3], 0.03f, 0.4f);
            }, scale: size);
        }

        // A bronze bowl on a stem; it runs over.
        void Fountain(Sketch s)
        {
            // The fountain has fixed measures that scale with its depth, not with the basin's
            // radius. A small basin needs checking against the lower bowl, which is 88 wide.
            var (foot, k) = (s.At(-x, top - 6, z), s.Scale(z));
            var bronze = Stuff.Teal;
            s.Ellipse(foot.X, foot.Y + 2, 34 * k, 9 * k, "#f4fff4", 0.5f, 3);
            s.From(foot.X, foot.Y, () =>
            {
                s.Path("M-15 0Q-13 -8 -7 -12Q-4 -30 -6 -46Q-9 -52 -5 -58L5 -58Q9 -52 6 -46Q4 -30 7 -12Q13 -8 15 0Q0 6 -15 0Z", s.Across(-14, 14, (0, bronze[1]), (0.3f, bronze[0]), (0.55f, bronze[2]), (1, bronze[4])));
                foreach (var (y, r) in ((float, float)[])[(-66, 44), (-104, 24)])
                {
                    s.Path($"M{-r} {y}Q{-r * 0.7f} {y + r * 0.42f} 0 {y + r * 0.42f}Q{r * 0.7f} {y + r * 0.42f} {r} {y}Z", s.Across(-r, r, (0, bronze[1]), (0.25f, bronze[0]), (0.5f, bronze[2]), (1, bronze[4])));
                    s.Ellipse(0, y, r, r * 0.2f, bronze[1]);
                    s.Ellipse(0, y + 0.6f, r * 0.9f, r * 0.15f, s.Across(-r, r, (0, "#f4ffe0"), (0.5f, "#7cd0cc"), (1, "#2c8498")));
                    for (var i = -4; i <= 4; i++)
                    {
                        // Water from the lower bowl falls 62 to 66, from -66 to about the basin's
                        // surface at 0. From the upper bowl it falls 36, from -104 to -68, just
                        // above the lower bowl at -66. New heights for the bowls need new falls.
                        var (dx, fall) = (i / 4f * r * 0.96f, r > 30 ? 62 + MathF.Abs(i) : 36);
                        s.Stroke($"M{dx} {y + 1}Q{dx * 1.12f} {y + 8} {dx * 1.14f} {y + fall}", "#f4ffff", 1.5f, 0.7f, [s.Chance.Between(8, 16), s.Chance.Between(2, 5)]);
                    }
                }
                s.Path("M-4 -72Q-6 -88 -3 -98L3 -98Q6 -88 4 -72Z", s.Across(-5, 5, (0, bronze[0]), (0.5f, bronze[2]), (1, bronze[4])));
                s.Path("M0 -128Q-7 -114 -5 -109Q0 -104 5 -109Q7 -114 0 -128Z", s.Across(-6, 6, (0, bronze[0]), (0.5f, bronze[2]), (1, bronze[4])));
            }, scale: k);
        }

        Sketch Front()
        {
            var s = j.Paper();
            Vector2 On(float around, float r, float height) => s.At(-x + MathF.Sin(around) * radius * r, height, z + MathF.Cos(around) * radius * r);
            // from the left around the near side to the right
            Vector2[] Near(float r, float height) => [.. Drapery.Steps(48).Select(t => On(-MathF.PI / 2 * 1.12f - t * MathF.PI * 0.88f, r, height))];
            var (a, b) = (On(-1.57f, 1.08f, top).X, On(1.57f, 1.08f, top).X);
            var wall = Sketch.Polygon(0, [.. Near(1.02f, top - 5), .. Near(1.02f, 0).Reverse()]);
            s.Path(wall, s.Across(a, b, (0, "#f4f0d4"), (0.3f, "#c8d4b8"), (0.65f, "#7ca49c"), (1, "#34647c")));
            s.Inside(wall, () =>
            {
                // a band of glazed tiles, and moss from below
                for (var i = 0; i <= 44; i++)
                {
                    var around = -MathF.PI / 2 * 1.12f - i / 44f * MathF.PI * 0.88f;
                    var (p, q) = (On(around, 1.02f, top * 0.66f), On(around, 1.02f, top * 0.3f));
                    // The width is measured on the sheet to a point 0.06 radians further on, so
                    // tiles grow narrow where the wall turns away. The step between tiles is about
                    // 0.063, and the factor 0.9 leaves a joint.
                    var width = MathF.Abs(On(around - 0.06f, 1.02f, 0).X - p.X) * 0.9f;
                    var glaze = i % 2 == 0 ? Stuff.Emerald : Stuff.Honey;
                    s.Path(Sketch.Polygon(3, p, p + new Vector2(width, 0), q + new Vector2(width, 0), q), s.Down(p.Y, q.Y, (0, glaze[0]), (0.4f, glaze[1]), (1, glaze[2])), 0.85f);
                }
                for (var i = 0; i < 90; i++)
                {
                    // Squaring the random number keeps most of the moss near the floor, and none
                    // of its middles above half the height: 0.5 gives an eighth of the top.
                    var p = On(-MathF.PI / 2 - s.Chance.Between(-0.1f, 1) * MathF.PI, 1.02f, MathF.Pow(s.Chance.Next(), 2) * top * 0.5f);
                    s.Ellipse(p.X, p.Y, s.Chance.Between(5, 20), s.Chance.Between(3, 9), Leaves.Deep[1 + (int)(s.Chance.Next() * 3)], 0.5f, 1.5f);
                }
                // Shade lies under the rim, fades out a fifth of the way down, and returns at the
                // foot. It goes over tiles and moss, so that they darken with the wall.
                s.Path(wall, s.Down(On(MathF.PI, 1, top).Y, On(MathF.PI, 1, 0).Y, (0, s.Shade.At(0.42f)), (0.2f, s.Shade.At(0)), (1, s.Shade.At(0.5f))));
            });
            // The rim is wider than the wall and belongs to the front sheet, so it can cover the
            // foot of what stands in the water. Its outer side, 6 high, and the light edge follow
            // on top.
            var edge = Sketch.Polygon(0, [.. Near(0.94f, top), .. Near(1.09f, top).Reverse()]);
            s.Path(edge, s.Across(a, b, (0, "#fffdec"), (0.4f, "#e4e8d0"), (1, "#84a8ac")));
            s.Path(Sketch.Polygon(0, [.. Near(1.09f, top), .. Near(1.09f, top - 6).Reverse()]), s.Across(a, b, (0, "#d8dcc0"), (0.5f, "#94b0a4"), (1, "#3c6c80")));
            s.Stroke(Sketch.Line(Near(1.09f, top)), "#ffffff", 2, 0.8f);
            return s;
        }
    }

    /// <summary>Rain that stands on the floor and mirrors the sky. puddles: middle and size of each, in units of the room.</summary>
    public static Piece Puddles(Joiner j)
    {
        var s = j.Paper();
        foreach (var one in j.Entry.List("puddles"))
        {
            var n = one.Numbers("at", 4);
            one.End();
            var (x, y, w, h) = (View.Width - n[0], n[1], n[2] / 2, n[3] / 2);
            // Twelve points lie around an ellipse, each pushed in or out by its own chance. The
            // array fixes them, as reading the sequence again would draw new numbers.
            var points = Enumerable.Range(0, 12).Select(i => new Vector2(x + MathF.Cos(i * MathF.Tau / 12) * w * s.Chance.Between(0.75f, 1.1f), y + MathF.Sin(i * MathF.Tau / 12) * h * s.Chance.Between(0.75f, 1.1f))).ToArray();
            var shape = Sketch.Polygon(h * 0.8f, points);
            s.Path(shape, s.Shade, 0.35f, 2, new(1, -2));
            s.Path(shape, s.Down(y - h, y + h, (0, "#fff8c8"), (0.4f, "#a0e0cc"), (1, "#3c94a4")), 0.72f);
            for (var i = 0; i < 2; i++)
            {
                // Ripples start within 0.4 of the half width and reach at most 0.2 further, so
                // sideways they stay inside the puddle's narrowest radius of 0.75.
                var (cx, cy, r) = (x + s.Chance.Between(-0.4f, 0.4f) * w, y + s.Chance.Between(-0.3f, 0.3f) * h, s.Chance.Between(0.1f, 0.2f) * w);
                foreach (var k in (float[])[1, 0.55f]) s.Stroke($"M{cx - r * k} {cy}a{r * k} {r * k * 0.3f} 0 1 0 {2 * r * k} 0a{r * k} {r * k * 0.3f} 0 1 0 {-2 * r * k} 0", "#ffffff", 1.4f, 0.7f);
            }
        }
        return new() { Back = s.Finish(), IsGround = true };
    }
}

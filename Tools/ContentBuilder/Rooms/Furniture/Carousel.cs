/*
 * Draws a carousel on three sketches: Back with the underside of the roof, the floor, the far
 * poles and the mirrored middle; Front with the near poles, the rim, the crank and the roof; and
 * light, which holds only the bulbs. Most sizes are shares of the radius r, measured from the
 * middle of the floor at x, y. Front reaches Bulb by way of Roof, and Bulb writes into the shared
 * light sketch and the glows list, so Front has to run before light is finished. Sketches take the
 * turned x, glows the room's own.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A carousel that is cranked by hand. What rides on it stands between its poles.</summary>
public static class Carousel
{
    static readonly Hue magenta = "#ff4fa8", turquoise = "#48e0dc";
    static readonly Stuff pink = new("#ffb0d8", "#f45aa4", "#c0307c", "#84205e", "#4c1244"), sea = new("#c0fff0", "#4cd0c8", "#22949c", "#1c5c78", "#183450");

    /// <summary>at: the middle of its platform; radius: half its width, both in units of the room.</summary>
    public static Piece Draw(Joiner j)
    {
        var ((mx, y), r, glows) = (j.Entry.Range("at"), j.Entry.Number("radius"), new List<Glow>());
        // The turned x is for the sketches; mx is kept for the glows.
        var x = View.Width - mx;
        // y grows downward, so both heights lie above the floor. With r = 200 the painted board is
        // 204 above y and the tip 324, and flat, half the height of the floor's oval, is 26.
        var (board, tip, flat) = (y - r * 1.02f, y - r * 1.62f, r * 0.13f);  // the painted board below its roof, the roof's tip
        var light = j.Paper();
        var (back, front) = (Back().Finish(), Front().Finish());
        // This glow and the next light the carousel as a whole; the list already holds those of
        // the bulbs.
        glows.Add(new(mx, y - r * 0.55f, r * 1.15f, "#ffa070", 0.28f));
        glows.Add(new(mx, y - r * 0.5f, r * 1.2f, "#ffc088", 0.9f, Soft: true, Flat: 0.8f));
        // "back" and "in" lie on the floor behind and before its middle: with r = 200, 13 above y
        // and 9.1 below it. The three spots that pass true are the places between Back and Front.
        return new()
        {
            Back = back, Front = front, Shining = light.Finish(), Glows = glows, Distance = j.View.DepthOf(y), Shows = ["Carousel", "Mirror", "Bulb"],
            Spots =
            {
                ["back"] = new(Resting.Stand, y - flat * 0.5f, true), ["in"] = new(Resting.Stand, y + flat * 0.35f, true),
                    ["hanging"] = new(Resting.Hang, null, true),
                ["roof"] = new(Resting.Wall), ["top"] = new(Resting.Stand), ["front"] = new(Resting.Wall),
            },
        };

        Sketch Back()
        {
            var s = j.Paper();
            s.Ellipse(x + r * 0.06f, y + flat * 1.5f, r * 1.12f, flat * 1.5f, s.Shade, 0.6f, 14);
            // the roof from below
            s.Ellipse(x, board + r * 0.04f, r * 0.98f, flat * 1.15f, s.Radial(x, board + flat, r, (0, "#ffe0a8"), (0.4f, "#f0906c"), (0.8f,
                "#8c2c6c"), (1, "#4c1a54")));
            for (var i = 0; i < 16; i++)
            {
                var angle = i * MathF.Tau / 16;
                s.Stroke(new(x, board), new(x + MathF.Cos(angle) * r * 0.96f, board + r * 0.04f + MathF.Sin(angle) * flat), "#6c2458", 3, 0.5f);
            }
            // the floor
            s.Ellipse(x, y, r * 0.97f, flat, s.Radial(x - r * 0.1f, y - flat, r * 1.1f, (0, Stuff.Honey[0]), (0.5f, Stuff.Honey[1]), (1, Stuff.Honey[3])));
            // An arc that ends where it starts is not drawn, so each ring is made of two half
            // ovals, one out to the right and one back. Their radii go from 0.2 to 0.8 of r.
            for (var i = 1; i < 5; i++)
                s.Stroke($"M{x - r * 0.2f * i} {y}a{r * 0.2f * i} {flat * 0.2f * i} 0 1 1 {r * 0.4f * i} 0a{r * 0.2f * i} {flat * 0.2f * i} 0 1 1 {-r * 0.4f * i} 0", Stuff.Honey[3], 1.6f, 0.45f);
            // Seven poles from -0.84 to 0.84. The negative near sets their feet on the far half of
            // the floor, and 0.7 makes them thinner than the near ones.
            for (var i = 0; i < 7; i++) Pole(s, -0.84f + i * 0.28f, -0.62f, 0.7f);
            // its middle, with mirrors
            var (w, top, foot) = (r * 0.34f, board + flat * 0.4f, y + flat * 0.08f);
            s.Path($"M{x - w} {top}V{foot - flat * 0.3f}Q{x} {foot + flat * 0.4f} {x + w} {foot - flat * 0.3f}V{top}Z", s.Across(x - w, x + w, (0,
                pink[2]), (0.25f, pink[1]), (0.7f, pink[2]), (1, pink[4])));
            for (var i = 0; i < 5; i++)
            {
                // Five panes of equal angle on a round column: 5 times 0.62 is 3.1, nearly the
                // half circle one can see. The sine narrows the outer ones, so the middle pane is
                // about 0.61 of w wide and the first about 0.2.
                var (a, b) = (MathF.Sin((i - 2.5f) * 0.62f) * w, MathF.Sin((i - 1.5f) * 0.62f) * w);
                // l and q leave 0.12 of the pane free on either side for the frame. low follows
                // the round foot and hangs deepest at the middle pane, where the cosine is 1.
                var (l, q, low) = (a + (b - a) * 0.12f, b - (b - a) * 0.12f, foot - r * 0.12f + flat * 0.3f * MathF.Cos((i - 2) * 0.62f));
                var glass = $"M{x + l} {low}V{top + r * 0.16f}Q{x + (l + q) / 2} {top + r * 0.04f} {x + q} {top + r * 0.16f}V{low}Z";
                s.Path(glass, s.Linear(new(x + l, top), new(x + q, low), (0, "#fff0e0"), (0.3f, "#ffc0a8"), (0.55f, "#c878c0"), (0.8f, "#6c6cc8"),
                    (1, "#4c409c")));
                s.Stroke(new Vector2(x + l + 4, low - 8), new(x + q - 4, top + r * 0.22f), "#ffffff", 3, 0.4f);
                s.Stroke(glass, Stuff.Brass[1], 4);
                s.Knob(x + (l + q) / 2, low + r * 0.05f, 6, 6, Stuff.Brass[0], Stuff.Brass[3]);
            }
            s.Path(Sketch.Rect(x - w * 1.05f, top - 6, w * 2.1f, 16, 5), s.Across(x - w, x + w, (0, Stuff.Brass[0]), (0.4f, Stuff.Brass[1]), (1,
                Stuff.Brass[3])));
            return s;
        }

        Sketch Front()
        {
            var s = j.Paper();
            // The tops of these poles end at board + 0.02 r, where the painted board covers them,
            // so Roof must come later.
            for (var i = 0; i < 6; i++) Pole(s, -0.8f + i * 0.32f, 0.62f, 1);
            // the rim of the floor
            var (deep, rim) = (r * 0.13f, flat * 0.98f);
            // Goes along the near edge of the floor, down by deep, and back. The lozenges and both
            // edges below take the same r and rim, which keeps them on this curve.
            s.Path($"M{x - r} {y}A{r} {rim} 0 0 0 {x + r} {y}V{y + deep}A{r} {rim} 0 0 1 {x - r} {y + deep}Z", s.Across(x - r, x + r, (0, sea[2]),
                (0.3f, sea[1]), (0.65f, sea[2]), (1, sea[4])));
            for (var i = 0; i < 17; i++)
            {
                // The added 0.5 puts each lozenge in the middle of its seventeenth: i = 8 gives t
                // = 0.5, the point nearest to the viewer.
                var (p, wide) = Around(s, (i + 0.5f) / 17, y + deep * 0.5f, rim, r);
                s.Path($"M{p.X} {p.Y - deep * 0.34f}L{p.X + wide * 0.3f} {p.Y}L{p.X} {p.Y + deep * 0.34f}L{p.X - wide * 0.3f} {p.Y}Z",
                    i % 2 == 0 ? Stuff.Brass[1] : pink[1]);
            }
            Edge(s, y, Stuff.Brass, 6, rim);
            Edge(s, y + deep, Stuff.Brass, 5, rim);
            Crank(s);
            Roof(s);
            return s;
        }

        // Around the visible half of a circle: a point, and how wide a seventeenth is there.
        (Vector2 At, float Wide) Around(Sketch s, float t, float height, float round, float radius)
        {
            // t = 0 is the left end, 0.5 the near middle and 1 the right end. The sine is added to
            // the height, so the points bulge downward, toward the viewer.
            var angle = MathF.PI * (1 - t);
            // 0.185 is about pi / 17, the share of the radius that a seventeenth takes when seen
            // face on: 37 for 200. The sine narrows it toward the ends, and 4 is the least.
            return (new(x + MathF.Cos(angle) * radius, height + MathF.Sin(angle) * round), MathF.Max(4, MathF.Sin(angle) * radius * 0.185f));
        }
        void Edge(Sketch s, float height, Stuff metal, float width, float round)
        {
            var line = $"M{x - r} {height}A{r} {round} 0 0 0 {x + r} {height}";
            // The broad dark line stays visible on both sides of the lighter one, which makes the
            // edge look round.
            s.Stroke(line, metal[3], width);
            s.Stroke(line, s.Across(x - r, x + r, (0, metal[1]), (0.3f, metal[0]), (1, metal[2])), width * 0.6f);
        }
        void Pole(Sketch s, float across, float near, float size)
        {
            // across is a share of r and must stay within -1 and 1, or the root is not a number.
            // At 0.8 with near 0.62 the depth is 0.6 * 0.62 = 0.372; a depth below 0 moves the
            // foot up, to the far side.
            var depth = MathF.Sqrt(1 - across * across) * near;
            var (px, foot, top, w) = (x + across * r, y + depth * flat * 1.1f, board + r * 0.02f, r * 0.016f * size);
            s.Path(Sketch.Rect(px - w, top, 2 * w, foot - top, 2), s.Across(px - w, px + w, (0, Stuff.Brass[0]), (0.4f, Stuff.Brass[1]), (1, Stuff.Brass[3])));
            // Each line of the twist goes down by 8, so stopping 8 above the foot keeps the last
            // one on the pole.
            for (var v = top; v < foot - 8; v += 13) s.Stroke(new(px - w, v), new(px + w, v + 8), Stuff.Brass[3], 1.8f, 0.7f);
            s.Ellipse(px, foot, w * 2.4f, w, Stuff.Brass[2]);
        }
        void Crank(Sketch s)
        {
            // The crank stands at the right end of the rim on the paper and overlaps it, so Front
            // draws it after the rim.
            var (cx, cy, wheel) = (x + r * 0.98f, y + r * 0.02f, r * 0.17f);
            s.Ellipse(cx + 8, cy + r * 0.26f, r * 0.16f, r * 0.035f, s.Shade, 0.6f, 5);
            foreach (var side in (int[])[-1, 1]) s.Stroke(new(cx, cy), new(cx + side * r * 0.12f, cy + r * 0.26f), Stuff.Iron[3], 11);
            foreach (var side in (int[])[-1, 1]) s.Stroke(new(cx - 2, cy), new(cx + side * r * 0.12f - 2, cy + r * 0.26f), Stuff.Iron[1], 3, 0.8f);
            s.Ring(cx + 2, cy + 4, wheel, s.Shade, 13, 0.35f);
            // 1.047 is about pi / 3, which spreads the six spokes evenly. The ring comes after
            // them and covers their outer ends.
            for (var i = 0; i < 6; i++) s.Stroke(new(cx, cy), new(cx + MathF.Cos(i * 1.047f) * wheel, cy + MathF.Sin(i * 1.047f) * wheel), pink[2], 6);
            s.Ring(cx, cy, wheel, pink[3], 13);
            s.Ring(cx - 1, cy - 1, wheel, pink[1], 8);
            s.Knob(cx, cy, 11, 11, Stuff.Brass[0], Stuff.Brass[3]);
            // 0.74 both across and up is about 1.05 of the wheel's radius, so the grip sits on the
            // ring at its upper right.
            var grip = new Vector2(cx + wheel * 0.74f, cy - wheel * 0.74f);
            s.Stroke(new(cx, cy), grip, Stuff.Brass[2], 8);
            s.Stroke(grip, grip + new Vector2(26, -4), Stuff.Walnut[2], 13);
            s.Stroke(grip - new Vector2(0, 3), grip + new Vector2(24, -7), Stuff.Walnut[0], 3, 0.7f);
        }
        void Roof(Sketch s)
        {
            const int Panels = 13;
            var (low, round) = (board + r * 0.085f, flat * 0.72f);
            // stripes up to the tip; they sag a little
            for (var i = 0; i < Panels * 2; i++)
            {
                var ((a, _), (b, _)) = (Around(s, i / (Panels * 2f), board - r * 0.075f, round, r * 1.04f), Around(s, (i + 1) / (Panels * 2f),
                    board - r * 0.075f, round, r * 1.04f));
                // Two stripes meet each panel of the board below, one in the panel's own cloth and
                // one cream: panel 3 is sea, and above it stripe 6 is sea (6 % 4 = 2) and stripe 7
                // cream. shade is 0 on the left half and grows toward the right end.
                var (cloth, shade) = ((i % 4) switch { 0 => pink, 2 => sea, _ => Stuff.Cream }, Math.Clamp((a.X - x) / r, 0, 1));
                // The guide point lies 0.42 of the way out but 0.62 of the way down, so the curve
                // hangs below a straight line. The 0.6 added at the right edge laps each stripe
                // under the next and hides the seam.
                s.Path($"M{a.X} {a.Y}Q{x + (a.X - x) * 0.42f} {tip + (a.Y - tip) * 0.62f} {x} {tip}Q{x + (b.X - x) * 0.42f} {tip + (b.Y - tip) * 0.62f} {b.X + 0.6f} {b.Y}Z",
                    s.Down(tip, board, (0, cloth[2]), (0.5f, cloth[1].Mix(cloth[3], shade * 0.6f)), (1, cloth[1].Mix(cloth[0],
                        0.4f * (1 - shade)).Mix(cloth[3], shade * 0.5f))));
            }
            // the painted board, in panels with scallops
            for (var i = 0; i < Panels; i++)
            {
                var ((a, _), (b, _)) = (Around(s, (float)i / Panels, board - r * 0.08f, round, r * 1.05f), Around(s, (i + 1f) / Panels,
                    board - r * 0.08f, round, r * 1.05f));
                var (cloth, h, shade) = (i % 2 == 0 ? pink : sea, r * 0.15f, Math.Clamp((a.X - x) / r, 0, 1) * 0.5f);
                // The guide point at 1.5 h pulls the lower edge down to 1.25 h in the middle: with
                // r = 200, h is 30 and the scallop hangs 37.5 deep.
                s.Path($"M{a.X} {a.Y}L{b.X} {b.Y}V{b.Y + h}Q{(a.X + b.X) / 2} {(a.Y + b.Y) / 2 + h * 1.5f} {a.X} {a.Y + h}Z",
                    s.Down(a.Y, a.Y + h * 1.3f, (0, cloth[1].Mix(cloth[0], 0.3f).Mix(cloth[4], shade)), (0.6f, cloth[1].Mix(cloth[4], shade)), (1,
                        cloth[2].Mix(cloth[4], shade))));
                // Repeats the lower curve of the panel alone, so its numbers must match those
                // above.
                s.Stroke($"M{a.X} {a.Y + h}Q{(a.X + b.X) / 2} {(a.Y + b.Y) / 2 + h * 1.5f} {b.X} {b.Y + h}", Stuff.Brass[1], 4);
                var (cx, cy, half) = ((a.X + b.X) / 2, (a.Y + b.Y) / 2 + h * 0.55f, (b.X - a.X) * 0.2f);
                s.Ellipse(cx, cy, half, h * 0.3f, Stuff.Cream[0], 0.9f);
                s.Ellipse(cx, cy, half * 0.6f, h * 0.18f, i % 2 == 0 ? sea[2] : pink[2]);
                s.Stroke(a, a + new Vector2(0, h), Stuff.Brass[2], 4);
            }
            for (var row = 0; row < 2; row++)
                for (var i = 0; i <= 26; i++)
                {
                    // 26 steps over 13 panels put every second bulb on a border between panels and
                    // the others at their middles. The first row follows the upper edge of the
                    // board, the second the lower.
                    var (p, _) = Around(s, i / 26f, row == 0 ? board - r * 0.085f : low - r * 0.02f, round, r * 1.05f);
                    // i % 2 == row holds just when i + row is even, so the magenta bulbs glow and
                    // the turquoise ones do not: 14 in the upper row and 13 in the lower.
                    Bulb(s, p, r * 0.017f, (i + row) % 2 == 0 ? magenta : turquoise, i % 2 == row);
                }
            s.Stroke(new(x, tip), new(x, tip - r * 0.16f), Stuff.Brass[2], 6);
            s.Knob(x, tip, 11, 9, Stuff.Brass[0], Stuff.Brass[3]);
            // The pennant is fixed to the mast between 0.16 r and 0.07 r above the tip, and so has
            // to change with the length of the mast.
            s.Path($"M{x} {tip - r * 0.16f}Q{x + r * 0.08f} {tip - r * 0.2f} {x + r * 0.17f} {tip - r * 0.13f}Q{x + r * 0.08f} {tip - r * 0.11f} {x} {tip - r * 0.07f}Z", s.Across(x, x + r * 0.17f, (0, pink[0]), (0.4f, pink[1]), (1, pink[3])));
        }
        void Bulb(Sketch s, Vector2 p, float size, Hue colour, bool glowing)
        {
            // Drawn twice in the same place, once on the front and once on light, with the
            // gradient made anew on each sketch.
            foreach (var on in (Sketch[])[s, light]) on.Ellipse(p.X, p.Y, size, size, on.Radial(p.X, p.Y, size, (0, "#ffffff"), (0.5f,
                colour.Mix("#ffffff", 0.4f)), (1, colour)));
            // p is a point on the paper, so its x is turned back to the room's. The glow is seven
            // times the size of the bulb: 23.8 for r = 200.
            if (glowing) glows.Add(new(View.Width - p.X, p.Y, size * 7, colour, 0.5f));
        }
    }
}

/*
 * Paints the ground, tents, strings of lamps, balloons and duck tub of a fair as separate pieces,
 * with no call from one method to another. A method reads its numbers from the joiner, paints on
 * one or two sheets from j.Paper(), and returns the finished sheets with glows and named spots.
 * Horizontal positions in the input run the opposite way to those on the sheet, so painting uses
 * View.Width minus the given x, while a Glow takes the x unturned. Ground, tents and lamps share
 * the confetti colours, and some inputs serve as an index into them.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A fair at dusk, as far as one sees it from a booth.</summary>
public static class Fairground
{
    static readonly Hue[] confetti = ["#ff6cb4", "#54e0d8", "#ffd468", "#fff0f8", "#a884f4"];

    /// <summary>Trodden ground on which the lamps of the booths lie. pools: x, y, width and the number of a colour.</summary>
    public static Piece Ground(Joiner j)
    {
        var (far, s) = (j.Entry.Number("z"), j.Paper());
        // The far edge is the floor point at depth z, projected to the sheet. The strip runs 40
        // beyond the margin on both sides, so that no bare end shows when the view shifts.
        var (chance, edge, left, right) = (s.Chance, s.At(0, 0, far).Y, -View.Margin - 40f, View.Width + View.Margin + 40f);
        s.Path(Sketch.Rect(left, edge - 4, right - left, View.Height), s.Down(edge, View.Height, (0, "#c45c9c"), (0.2f, "#8a4494"), (1, "#34246c")));
        for (var i = 0; i < 260; i++)
        {
            // The power above 1 draws values towards 0, so streaks crowd near the far edge. At t =
            // 0 a streak measures 14 by 1.5, at t = 1 it measures 84 by 8.5, and this growth gives
            // the floor its depth.
            var t = MathF.Pow(chance.Next(), 1.4f);
            s.Ellipse(chance.Between(left, right), edge + t * 420, 14 + 70 * t, 1.5f + 7 * t, i % 2 == 0 ? "#e878b0" : "#3c2870",
                chance.Between(0.1f, 0.3f), 1 + t);
        }
        foreach (var pool in j.Entry.List("pools"))
        {
            // The fourth number is cut to a whole one and must lie from 0 to 4, or the lookup in
            // confetti throws. The pale inner ellipse comes second, because it is the bright core
            // on top of the coloured pool.
            var n = pool.Numbers("at", 4);
            s.Ellipse(View.Width - n[0], n[1], n[2], n[2] * 0.16f, confetti[(int)n[3]], 0.5f, 12);
            s.Ellipse(View.Width - n[0], n[1], n[2] * 0.5f, n[2] * 0.07f, "#fff4e8", 0.35f, 8);
            pool.End();
        }
        for (var i = 0; i < 460; i++)
        {
            // Unlike the streaks, the scraps of paper spread evenly down the strip. Their scale
            // alone shows distance, from 1.4 at the far edge to 5.4 at the near end.
            var t = chance.Next();
            s.From(chance.Between(left, right), edge + 6 + t * 420, () => s.Path("M-1 -0.5H1V0.5H-1Z", confetti[i % 5], 0.85f), chance.Between(-30,
                30), 1.4f + 4 * t);
        }
        return new() { Back = s.Finish(), IsGround = true, Spots = { [""] = new(Resting.Floor), ["lie"] = new(Resting.Lie) } };
    }

    /// <summary>Striped tents with lit doors, in units of the room. Each: the middle of its foot, width and height.</summary>
    public static Piece Tents(Joiner j)
    {
        var (s, glows) = (j.Paper(), new List<Glow>());
        foreach (var tent in j.Entry.List("tents"))
        {
            var (n, cloth) = (tent.Numbers("at", 4), Stuff.All[tent.Text("cloth")]);
            var (x, foot, w, h) = (View.Width - n[0], n[1], n[2], n[3]);
            // Walls take the lower half of the height and the roof the upper half. With a foot at
            // 500 and a height of 200, the eaves lie at 400 and the tip at 300.
            var (eaves, tip) = (foot - h * 0.5f, foot - h);
            const int Stripes = 9;
            for (var i = 0; i < Stripes; i++)
            {
                // An odd number of stripes lets cloth stand at both outer edges, with cream
                // between. For a width of 180 the first stripe runs from x - 90 to x - 70.
                var (tone, a, b) = (i % 2 == 0 ? cloth : Stuff.Cream, x + (i / (float)Stripes - 0.5f) * w, x + ((i + 1f) / Stripes - 0.5f) * w);
                // Shade grows from 0.15 on the left stripe to 0.55 on the ninth, which rounds the
                // tent and puts its light on the left.
                var dim = 0.15f + 0.45f * i / Stripes;
                // The wall narrows to 0.92 at the foot. The extra 0.5 on the right edge lets
                // neighbours overlap, or hairlines of background would show between the stripes.
                s.Path(Sketch.Polygon(0, new(a, eaves), new(b + 0.5f, eaves), new(x + (b - x) * 0.92f, foot), new(x + (a - x) * 0.92f, foot)),
                    s.Down(eaves, foot, (0, tone[2].Mix("#40206c", dim)), (1, tone[1].Mix("#40206c", dim))));
                // The roof starts 1.08 wide, so it overhangs the wall. Its control points lie well
                // inside a straight line to the tip, which makes the sides sag inwards like
                // stretched cloth.
                s.Path($"M{x + (a - x) * 1.08f} {eaves}Q{x + (a - x) * 0.34f} {eaves - h * 0.17f} {x} {tip}Q{x + (b - x) * 0.34f} {eaves - h * 0.17f} {x + (b - x) * 1.08f + 0.5f} {eaves}Z",
                    s.Down(tip, eaves, (0, tone[3].Mix("#40206c", dim)), (1, tone[1].Mix("#40206c", dim * 0.7f))));
                var (c, d) = (x + (a - x) * 1.08f, x + (b - x) * 1.08f);
                // The scallop at the eaves takes the other colour than its stripe, cream under
                // cloth and cloth under cream. Otherwise it would melt into the roof and wall.
                s.Path($"M{c} {eaves - 1}H{d + 0.5f}V{eaves + h * 0.05f}Q{(c + d) / 2} {eaves + h * 0.11f} {c} {eaves + h * 0.05f}Z",
                    i % 2 == 0 ? Stuff.Cream[1].Mix("#40206c", dim) : cloth[1].Mix("#40206c", dim));
            }
            var door = $"M{x - w * 0.15f} {foot}L{x - w * 0.03f} {eaves + h * 0.1f}H{x + w * 0.03f}L{x + w * 0.15f} {foot}Z";
            s.Path(door, s.Down(eaves, foot, (0, "#ffe9a8"), (0.5f, "#ffb060"), (1, "#e8607c")));
            s.Stroke(new(x, tip), new(x, tip - h * 0.14f), Stuff.Brass[2], 3);
            // The width picks the pennant's colour from the first three: 200 % 3 = 2 gives the
            // third. Tents of different widths can thus differ without another input.
            s.Path($"M{x} {tip - h * 0.14f}l{w * 0.13f} {h * 0.035f}l{-w * 0.13f} {h * 0.035f}z", confetti[(int)n[2] % 3]);
            glows.Add(new(n[0], foot - h * 0.2f, w * 0.5f, "#ffa860", 0.35f));
            tent.End();
        }
        return new() { Back = s.Finish(), Glows = glows, Shows = ["Tent"], Spots = { [""] = new(Resting.Wall), ["roof"] = new(Resting.Stand),
            ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Round lamps on wires, magenta and turquoise by turns. strings: from, to, how far it sags, how many, how large.</summary>
    public static Piece Lamps(Joiner j)
    {
        var (s, light, glows) = (j.Paper(), j.Paper(), new List<Glow>());
        foreach (var wire in j.Entry.List("strings"))
        {
            // The seven numbers are read in order: two points, the sag at n[4], the count at n[5]
            // and the radius at n[6]. Sketch.Sagging already answers in sheet coordinates, so
            // nothing is mirrored until the glow is made.
            var n = wire.Numbers("from", 7);
            s.Stroke(Sketch.Line(Enumerable.Range(0, 33).Select(i => Sketch.Sagging(n, i / 32f))), "#241448", 2.6f, 0.95f);
            for (var i = 0; i < n[5]; i++)
            {
                // Lamps sit in the middle of equal shares of the wire. Four of them lie at 0.125,
                // 0.375, 0.625 and 0.875, clear of both ends.
                var (p, colour, r) = (Sketch.Sagging(n, (i + 0.5f) / n[5]), i % 2 == 0 ? confetti[0] : confetti[1], n[6]);
                s.Path(Sketch.Rect(p.X - r * 0.4f, p.Y, r * 0.8f, r * 0.8f, 2), "#3c2458");
                // The bulb goes on both sheets at the same place, since Shining must match what
                // Back shows. The gradient is made by the sheet that uses it.
                foreach (var on in (Sketch[])[s, light])
                    on.Ellipse(p.X, p.Y + r * 1.6f, r, r * 1.12f, on.Radial(p.X - r * 0.2f, p.Y + r * 1.4f, r * 1.1f, (0, "#ffffff"), (0.45f,
                        colour.Mix("#ffffff", 0.45f)), (1, colour)));
                glows.Add(new(View.Width - p.X, p.Y + r * 1.6f, r * 5.5f, colour, 0.5f));
            }
            wire.End();
        }
        return new() { Back = s.Finish(), Shining = light.Finish(), Glows = glows, Shows = ["Bulb", "Lamp"], Spots = { [""] = new(Resting.Wall),
            ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Balloons that pull at one knot, put down like a thing. size: the width of the bunch; count.</summary>
    public static Piece Balloons(Joiner j)
    {
        var (w, count, s) = (j.Entry.Number("size"), (int)j.Entry.Number("count"), j.Paper());
        Stuff[] skins = [Stuff.Velvet, Stuff.Emerald, Stuff.Brass, Stuff.Blue, Stuff.Rose, Stuff.Plum];
        var (x, y) = (View.Width - j.At.X, j.At.Y);
        // A turn of 2.4 radians per balloon with a square root for the distance fills an oval
        // evenly, without rows. Of ten balloons the first lies at 0.2 of the reach and the last at
        // 0.97. The oval's middle floats 1.15 widths above the knot.
        var places = Enumerable.Range(0, count).Select(i =>
        {
            var (angle, away) = (i * 2.4f, MathF.Sqrt((i + 0.4f) / count));
            return new Vector2(x + MathF.Cos(angle) * away * w * 0.42f, y - w * 1.15f + MathF.Sin(angle) * away * w * 0.46f);
        }).ToArray();
        // Strings run to the balloons' middles and are painted first, so the skins hide their
        // upper ends.
        foreach (var p in places) s.Stroke($"M{p.X} {p.Y}Q{x + (p.X - x) * 0.3f} {y - w * 0.4f} {x} {y}", "#f0d8f0", 1.6f, 0.7f);
        // Higher numbers lie further out, so painting backwards puts the middle balloons on top of
        // the outer ones. The lean at the end of the block grows with the distance from the knot.
        foreach (var (p, i) in places.Select((p, i) => (p, i)).OrderByDescending(static one => one.i))
        {
            var (skin, r) = (skins[i % 6], w * 0.15f * s.Chance.Between(0.9f, 1.12f));
            s.From(p.X, p.Y, () =>
            {
                var shape = $"M0 {r * 1.25f}C{-r * 1.5f} {r * 0.2f} {-r * 1.1f} {-r * 1.15f} 0 {-r * 1.15f}C{r * 1.1f} {-r * 1.15f} {r * 1.5f} {r * 0.2f} 0 {r * 1.25f}Z";
                s.Shadow(shape, 0.35f, 5, new(4, 6));
                s.Path(shape, s.Radial(-r * 0.4f, -r * 0.5f, r * 2, (0, skin[0]), (0.4f, skin[1]), (0.85f, skin[2]), (1, skin[3])));
                s.Path($"M{-r * 0.14f} {r * 1.4f}L0 {r * 1.2f}L{r * 0.14f} {r * 1.4f}Z", skin[2]);
                s.From(-r * 0.45f, -r * 0.5f, () => s.Ellipse(0, 0, r * 0.16f, r * 0.32f, "#ffffff", 0.75f), 30);
            }, (p.X - x) / w * 34);
        }
        return new() { Back = s.Finish(), Shows = ["Balloon"], Spots = { [""] = new(Resting.Wall) } };
    }

    /// <summary>A tub in which ducks of wood swim, put down like a thing. size: its width; count: ducks.</summary>
    public static Piece DuckPond(Joiner j)
    {
        // Water and ducks go on the back sheet and the wall of the tub on the front one, which
        // leaves room between them for a thing at the spot "in".
        var (w, count, back, s) = (j.Entry.Number("size"), (int)j.Entry.Number("count"), j.Paper(), j.Paper());
        var (x, y, r, flat, h, wood) = (View.Width - j.At.X, j.At.Y, w / 2, w * 0.12f, w * 0.3f, Stuff.Plum);
        back.Ellipse(x + 10, y, r * 1.06f, flat, back.Shade, 0.6f, 7);
        back.Ellipse(x, y - h, r, flat, wood[3]);
        back.Ellipse(x, y - h + 2, r * 0.93f, flat * 0.88f, back.Radial(x - r * 0.3f, y - h, r, (0, "#c0fff4"), (0.5f, "#48bcc8"), (1, "#2c609c")));
        for (var i = 0; i < count; i++)
        {
            // Ducks spread evenly across and alternate between a far and a near row. For four of
            // them u is -0.75, -0.25, 0.25 and 0.75. The second of each three is flipped to swim
            // the other way.
            var (u, v) = ((i + 0.5f) / count * 2 - 1, i % 2 == 0 ? -0.25f : 0.4f);
            back.From(x + u * r * 0.82f, y - h + v * flat, () =>
            {
                back.Ellipse(0, 3, 24, 5, "#e8fffa", 0.6f);
                back.Path("M-22 -8Q-26 6 0 6Q24 6 25 -14Q14 -6 2 -10Q6 -22 -4 -28Q-16 -32 -21 -22L-30 -19L-21 -15Q-19 -11 -22 -8Z", back.Radial(-8,
                    -16, 36, (0, "#fff2a0"), (0.5f, "#ffc838"), (1, "#d8782c")));
                back.Path("M-20 -23L-31 -18L-20 -15Z", "#f0602c");
                back.Ellipse(-12, -22, 2.4f, 2.8f, "#3c1c3c");
                back.Stroke("M-2 -3Q10 2 17 -7", "#d8842c", 2.4f, 0.7f);
            }, scale: w / 330, across: i % 3 == 1 ? -1 : 1);
        }
        // Both arcs follow the near half of their ellipse: along the rim to the right, then back
        // along a slightly narrower foot.
        var front = $"M{x - r} {y - h}A{r} {flat} 0 0 0 {x + r} {y - h}L{x + r * 0.94f} {y - flat * 0.4f}A{r * 0.94f} {flat} 0 0 1 {x - r * 0.94f} {y - flat * 0.4f}Z";
        s.Path(front, s.Across(x - r, x + r, (0, wood[2]), (0.25f, wood[1]), (0.6f, wood[2]), (1, wood[4])));
        s.Inside(front, () =>
        {
            // Equal steps of angle under a sine crowd the staves towards the sides, as on a round
            // tub. They run past the foot, and the clip to the front cuts them off.
            for (var i = 0; i < 15; i++) s.Stroke(new(x + MathF.Sin((i - 7) * 0.21f) * r, y - h), new(x + MathF.Sin((i - 7) * 0.21f) * r * 0.94f, y +
                flat), wood[4], 2, 0.6f);
            foreach (var v in (float[])[0.3f, 0.85f]) s.Stroke($"M{x - r} {y - h * (1 - v)}A{r} {flat} 0 0 0 {x + r} {y - h * (1 - v)}",
                Stuff.Brass[2], w * 0.022f);
        });
        s.Stroke($"M{x - r} {y - h}A{r} {flat} 0 0 0 {x + r} {y - h}", wood[0], 5);
        return new() { Back = back.Finish(), Front = s.Finish(), Shows = ["Duck", "Tub"], Spots = { ["in"] = new(Resting.Stand, y - h + flat * 0.75f,
            true), ["front"] = new(Resting.Wall) } };
    }
}

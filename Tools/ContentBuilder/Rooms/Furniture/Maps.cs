/*
 * Draws maps and map makers' tools: sheets, rolls, a bin, a floor rose, crumpled paper, pins,
 * globes, compasses and pencils. The public methods that take a Joiner read an entry and return a
 * Piece; Land, Roll and RollEnd paint parts for them on a sheet they are handed. Sheet, Dividers
 * and Pencils go through Lay, which turns a drawing and then flattens it. Lengths, leanings and
 * some colours come from the sheet's Chance, so a draw that is added or moved changes the ones
 * after it. Bin and Pencils use a second sheet to cover what is put in them.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Maps as they lie about: spread, rolled up and thrown away. All of it is put down like things, and seen from above.</summary>
public static class Maps
{
    /// <summary>What lies is as much lower as it looks from above.</summary>
    const float Flat = 0.84f;
    /// <summary>
    /// Roll, Bin, Pins and Pencils pick from these with a written 4, so that number has to change
    /// with the length of the list. With a shorter list the index would run past its end.
    /// </summary>
    static readonly Stuff[] ribbons = [Stuff.Red, Stuff.Teal, Stuff.Plum, Stuff.Blue];
    static readonly Hue paper = "#fbefcf", old = "#dcc08c";

    /// <summary>
    /// The turn is done in the inner call and the flattening in the outer one, so a turned thing is
    /// still pressed down along the paper's height and not along its own. 1 / Flat undoes the scale
    /// in the other direction: 0.84 times 1.19 is 1.
    /// </summary>
    static void Lay(this Sketch s, float x, float y, float turn, Action draw) => s.From(x, y, () => s.From(0, 0, draw, turn), 0, Flat, 1 / Flat);

    /// <summary>A map that is spread out. size: its width and height. sea: whether it is a chart of islands.</summary>
    public static Piece Sheet(Joiner j)
    {
        var ((w, h), turn, sea, s) = (j.Entry.Range("size"), j.Entry.Number("turn", 0), j.Entry.Flag("sea"), j.Paper());
        // The turn is negated because the paper's x runs against the room's, which also reverses
        // the sense of a rotation.
        s.Lay(View.Width - j.At.X, j.At.Y, -turn, () =>
        {
            var (a, b) = (w / 2, h / 2);
            // The outline leaves out the lower right corner, from 26 above it to 30 left of it.
            // The curl painted last starts and ends at these two points, so they must be changed
            // together.
            var sheet = $"M{-a} {-b + 4}Q{-a * 0.4f} {-b - 5} 0 {-b}T{a} {-b + 3}Q{a + 5} 0 {a - 2} {b - 26}L{a - 30} {b}Q{a * 0.2f} {b + 5} {-a * 0.2f} {b}T{-a} {b}Q{-a - 4} {b * 0.2f} {-a} {-b + 4}Z";
            s.Shadow(sheet, 0.55f, 6, new(6, 9));
            s.Path(sheet, s.Linear(new(-a, -b), new(a, b), (0, "#fffbe8"), (0.5f, paper), (1, old)));
            var field = Sketch.Rect(-a + 12, -b + 13, w - 24, h - 27, 2);
            s.Inside(sheet, () =>
            {
                // Land paints far beyond the field, so it needs this clip. The margins take 24
                // from the width and 27 from the height, and a sheet has to be larger than that.
                s.Inside(field, () => Land(s, w, h, sea));
                s.Stroke(field, "#6c5c54", 2, 0.8f);
                s.Stroke(Sketch.Rect(-a + 8, -b + 9, w - 16, h - 19, 2), "#6c5c54", 1, 0.6f);
                for (var fold = 1; fold < 4; fold++)
                {
                    s.Stroke(new(-a + w * fold / 4, -b), new(-a + w * fold / 4, b), s.Shade, 2.4f, 0.13f);
                    s.Stroke(new(-a + w * fold / 4 - 2, -b), new(-a + w * fold / 4 - 2, b), "#ffffff", 1.6f, 0.5f);
                }
                s.Stroke(new(-a, 1), new(a, 1), s.Shade, 2.4f, 0.13f);
            });
            s.Path($"M{a - 2} {b - 26}Q{a - 26} {b - 30} {a - 30} {b}Q{a - 18} {b - 14} {a - 2} {b - 26}Z", s.Linear(new(a - 30, b - 24), new(a - 6, b - 10), (0, "#fffdf0"), (1, old)));  // a corner that curls
        });
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["on"] = new(Resting.Stand) } };
    }

    /// <summary>
    /// Paints the land around the middle of the sheet: ground or water, then patches of land, grid,
    /// route and compass star. It sets no clip of its own, so the caller has to.
    /// </summary>
    static void Land(Sketch s, float w, float h, bool sea)
    {
        var (ink, chance) = ((Hue)"#6c5c54", s.Chance);
        s.Path(Sketch.Rect(-w, -h, 2 * w, 2 * h), sea ? "#9fd4cc" : "#dce2b0");
        for (var i = 0; i < (sea ? 5 : 4); i++)
        {
            // A patch's radius goes by the shorter side, so it suits long sheets too. On land it
            // is 1.6 times larger, and patches run into one another instead of lying apart as
            // islands.
            var (x, y, r, turn) = (chance.Between(-0.4f, 0.4f) * w, chance.Between(-0.38f, 0.38f) * h, chance.Between(0.13f, 0.26f) * MathF.Min(w, h) * (sea ? 1 : 1.6f), chance.Between(0, 6));
            for (var ring = 0; ring < 4; ring++)
            {
                // The outline is a circle, 1.3 times as wide, whose radius swings by at most 0.24
                // either way. The sines run 3 and 5 whole times round, so the end meets the start;
                // a broken number would leave a step. The rings share one shape at 1, 0.74, 0.48
                // and 0.22 of its size and so lie inside one another.
                var contour = Sketch.Polygon(0, [.. Enumerable.Range(0, 40).Select(n => n * MathF.Tau / 40).Select(a =>
                    new Vector2(x, y) + new Vector2(MathF.Cos(a) * 1.3f, MathF.Sin(a)) * r * (1 - ring * 0.26f) * (1 + 0.16f * MathF.Sin(a * 3 + turn) + 0.08f * MathF.Sin(a * 5 - turn)))]);
                // Stroked before the fill, which hides the inner half and leaves a pale edge in
                // the water around the island.
                if (ring == 0 && sea) s.Stroke(contour, "#ffffff", 7, 0.4f);
                s.Path(contour, ((Hue)(sea ? "#f6e4b0" : "#c4d49c")).Mix(sea ? "#8cb88c" : "#6ca494", ring / 3f));
                s.Stroke(contour, ink, 1.1f, 0.55f);
            }
        }
        // Five lines each way make six equal parts: for a width of 240 the upright ones stand at
        // -80, -40, 0, 40 and 80.
        for (var i = 1; i < 6; i++)
        {
            s.Stroke(new(-w / 2 + w * i / 6, -h), new(-w / 2 + w * i / 6, h), ink, 0.8f, 0.35f);
            s.Stroke(new(-w, -h / 2 + h * i / 6), new(w, -h / 2 + h * i / 6), ink, 0.8f, 0.35f);
        }
        // Sheets narrower than 140 end here, without the route, its cross and the star.
        if (w < 140) return;
        s.Stroke($"M{-w * 0.36f} {h * 0.26f}Q{-w * 0.1f} {-h * 0.3f} {w * 0.1f} {h * 0.06f}T{w * 0.36f} {-h * 0.2f}", "#c4384a", 3, 0.9f, [7, 7]);
        // The cross is centred on the point where the route ends, so both must keep 0.36 of the
        // width and -0.2 of the height.
        s.Stroke($"M{w * 0.36f - 7} {-h * 0.2f - 7}l14 14m0 -14l-14 14", "#c4384a", 3.4f);
        s.From(-w * 0.33f, -h * 0.24f, () =>
        {
            s.Ring(0, 0, 15, ink, 1.2f, 0.8f);
            // Eight points, 45 degrees apart. The even ones are red and full size, the odd ones
            // teal and 0.7 as long.
            for (var i = 0; i < 8; i++) s.From(0, 0, () => s.Path("M0 -21L4 -4L0 0L-4 -4Z", i % 2 == 0 ? "#c4384a" : "#3f7c80"), i * 45, i % 2 == 0 ? 1 : 0.7f);
        });
    }

    /// <summary>Rolled maps that lie across one another. size: how long one is. turn: of the first and of the last.</summary>
    public static Piece Rolls(Joiner j)
    {
        var (count, size, (first, last), s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Entry.Range("turn"), j.Paper());
        // The rolls are laid from the back forwards, 0.13 of size apart, so later ones cover
        // earlier ones. From -20 to 40 with four rolls the turns are -20, 0, 20 and 40, negated
        // for the paper. A single roll takes the first turn, as count - 1 would be 0 and the
        // division would give no number.
        for (var i = 0; i < count; i++)
            s.From(View.Width - j.At.X + s.Chance.Between(-0.07f, 0.07f) * size, j.At.Y + (i - count / 2f) * size * 0.13f, () => Roll(s, size * s.Chance.Between(0.8f, 1.05f), size * s.Chance.Between(0.1f, 0.14f)),
                -(count == 1 ? first : first + (last - first) * i / (count - 1)));
        return new() { Back = s.Finish(), Shows = ["Roll", "Scroll"] };
    }

    /// <summary>
    /// Paints one roll lying level around its middle; the caller moves and turns it. About three in
    /// ten are teal instead of paper. The open end comes last, over the right edge of the tube.
    /// </summary>
    static void Roll(Sketch s, float length, float thick)
    {
        var (tone, ribbon) = (s.Chance.Next() < 0.3f ? Stuff.Teal[0] : paper, ribbons[(int)(s.Chance.Next() * 4)]);
        var tube = Sketch.Rect(-length / 2, -thick / 2, length, thick, 3);
        s.Shadow(tube, 0.55f, 4, new(5, 8));
        s.Path(tube, s.Down(-thick / 2, thick / 2, (0, tone), (0.25f, "#fffdf4"), (0.6f, tone), (1, old.Mix(s.Shade, 0.25f))));
        s.Stroke(new(-length * 0.42f, thick * 0.12f), new(length * 0.4f, thick * 0.1f), old, 1.2f, 0.8f);
        s.Path(Sketch.Rect(-length * 0.06f, -thick / 2 - 1, length * 0.055f, thick + 2, 1), s.Down(-thick / 2, thick / 2, (0, ribbon[0]), (0.4f, ribbon[1]), (1, ribbon[3])));
        s.Ellipse(length / 2, 0, thick * 0.26f, thick / 2, old);
        s.Ellipse(length / 2, 0, thick * 0.15f, thick * 0.3f, Stuff.Cream[4]);
    }

    /// <summary>The end of a roll, seen from the front.</summary>
    public static void RollEnd(this Sketch s, float x, float y, float r)
    {
        s.Ellipse(x + 2, y + 3, r, r, s.Shade, 0.6f, 2);
        s.Knob(x, y, r, r, "#fffbe8", "#cfae7c", r * 0.3f);
        // A spiral of 40 points, 0.4 radians apart, which makes about two and a half turns. It
        // starts at 0.16 of the radius and ends at 0.9, so it stays within the edge.
        s.Stroke(Sketch.Line(Enumerable.Range(0, 40).Select(i => new Vector2(x + MathF.Cos(i * 0.4f) * r * (0.16f + i * 0.019f), y + MathF.Sin(i * 0.4f) * r * (0.16f + i * 0.019f)))), "#8a6a58", 1.4f, 0.8f);
    }

    /// <summary>Ends of rolls side by side, in a pigeonhole before something else. size: of one.</summary>
    public static Piece Ends(Joiner j)
    {
        var (count, size, s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper());
        // The row is centred on At.X with gaps of a twentieth of size: three of 40 have their
        // middles at -42, 0 and 42.
        for (var i = 0; i < count; i++) s.RollEnd(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 1.05f, j.At.Y, size / 2);
        return new() { Back = s.Finish(), Shows = ["Roll"] };
    }

    /// <summary>A round bin of rolled maps, seen from above. size: its width. rolls: how many; the nearer ones stand before what is in it.</summary>
    public static Piece Bin(Joiner j)
    {
        var (size, rolls, wood, s, front) = (j.Entry.Number("size"), (int)j.Entry.Number("rolls"), j.Wood(Stuff.Copper), j.Paper(), j.Paper());
        var (x, y, r) = (View.Width - j.At.X, j.At.Y, size / 2);
        s.Ellipse(x + r * 0.3f, y + r * 0.9f, r * 1.15f, r * 0.9f, s.Shade, 0.6f, 9);
        s.Ellipse(x, y, r, r * Flat, wood[1]);
        s.Ellipse(x, y + 2, r * 0.9f, r * 0.9f * Flat, wood[4].Mix(s.Shade, 0.5f));
        // Steps of 2.4 radians with a distance that grows as a square root spread the rolls evenly
        // over the opening, up to 0.74 of its radius. Of 4 rolls the first is 0.26 out and the
        // last 0.69. Sorting by Y puts the far ones first, so that nearer ones are painted over
        // them.
        var places = Enumerable.Range(0, rolls).Select(i => (Way: i * 2.4f, Away: MathF.Sqrt((i + 0.5f) / rolls) * 0.74f)).Select(p => new Vector2(MathF.Cos(p.Way), MathF.Sin(p.Way)) * p.Away).OrderBy(p => p.Y).ToArray();
        foreach (var place in places.Where(p => p.Y < 0.1f)) Tube(s, place);
        // The arc follows the near half of the rim, so the body hides the bin's front and leaves
        // the opening in view.
        var body = $"M{x - r} {y}A{r} {r * Flat} 0 0 0 {x + r} {y}L{x + r * 0.82f} {y + r * 0.95f}A{r * 0.8f} {r * 0.6f} 0 0 1 {x - r * 0.82f} {y + r * 0.95f}Z";
        // The nearer rolls go on the front sheet, before the things at "in", and have to be
        // painted ahead of the body, which covers their lower ends.
        foreach (var place in places.Where(p => p.Y >= 0.1f)) Tube(front, place);
        front.Path(body, front.Across(x - r, x + r, (0, wood[1]), (0.25f, wood[0]), (0.55f, wood[2]), (1, wood[4])));
        front.Stroke($"M{x - r} {y}A{r} {r * Flat} 0 0 0 {x + r} {y}", Stuff.Brass[1], 7);
        front.Stroke($"M{x - r * 0.9f} {y + r * 0.55f}A{r * 0.9f} {r * 0.72f} 0 0 0 {x + r * 0.9f} {y + r * 0.55f}", Stuff.Brass[2], 5);
        return new() { Back = s.Finish(), Front = front.Finish(), Shows = ["Roll", "Scroll"], Spots = { ["in"] = new(Resting.Wall, null, true), ["front"] = new(Resting.Wall) } };

        // Stands one roll at a place given in parts of the bin's radius, with its foot a quarter
        // radius below the opening. It leans outwards by 32 degrees times the sideways part, so
        // less than 24 at 0.74.
        void Tube(Sketch on, Vector2 at)
        {
            var (thick, tall) = (size * on.Chance.Between(0.13f, 0.18f), size * on.Chance.Between(0.4f, 0.7f));
            on.From(x + at.X * r, y + at.Y * r * Flat + r * 0.25f, () =>
            {
                on.Shadow(Sketch.Rect(-thick / 2, -tall, thick, tall, 3), 0.45f, 4, new(6, 4));
                on.Path(Sketch.Rect(-thick / 2, -tall, thick, tall, 2), on.Across(-thick / 2, thick / 2, (0, paper), (0.35f, "#fffdf4"), (1, old.Mix(on.Shade, 0.2f))));
                on.Ellipse(0, -tall, thick / 2, thick * 0.4f, on.Across(-thick / 2, thick / 2, (0, "#fffdf4"), (1, old)));
                on.Ellipse(0, -tall, thick * 0.28f, thick * 0.22f, Stuff.Cream[4]);
                on.Path(Sketch.Rect(-thick / 2, -tall * 0.62f, thick, tall * 0.09f), ribbons[(int)(on.Chance.Next() * 4)][1]);
            }, at.X * 32);
        }
    }

    /// <summary>A compass rose, inlaid in the floor. at: x and z of its middle.</summary>
    public static Piece Rose(Joiner j)
    {
        var ((x, z), radius, s) = (j.Entry.Range("at"), j.Entry.Number("radius"), j.Paper());
        // Painted from the largest down, so each disc leaves just a rim of the one before: a brass
        // edge, a teal band from 0.97 to 0.8, a thin brass line, and the pale middle.
        foreach (var (size, colour) in ((float, Hue)[])[(1, Stuff.Brass[2]), (0.97f, Stuff.Teal[2]), (0.8f, Stuff.Brass[2]), (0.78f, "#f6e8c4")]) s.Path(Ring(size), colour);
        for (var i = 0; i < 48; i++) s.Stroke(On(i / 48f, 0.82f), On(i / 48f, i % 4 == 0 ? 0.93f : 0.87f), Stuff.Brass[0], i % 4 == 0 ? 3 : 1.5f);
        // The rays are painted in the order of the list, the longest last and on top. 0.0625 is a
        // sixteenth of a turn: eight short rays lie between the directions of the other two sets,
        // which have four each. A ray is two triangles, light and dark, that meet on the line from
        // its tip to the middle.
        foreach (var (offset, size, light, dark) in ((float, float, Hue, Hue)[])[(0.0625f, 0.5f, "#d8b070", "#a87848"), (0.125f, 0.62f, "#7cc0b0", "#3c7c84"), (0, 0.96f, "#e8705c", "#9c3450")])
            for (var i = 0; i < (offset == 0.0625f ? 8 : 4); i++)
            {
                var way = offset + i / (offset == 0.0625f ? 8f : 4f);
                s.Path(Sketch.Polygon(0, On(way, size), On(way + 0.0625f, 0.17f), On(0, 0)), light);
                s.Path(Sketch.Polygon(0, On(way, size), On(way - 0.0625f, 0.17f), On(0, 0)), dark);
            }
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Star"], Spots = { [""] = new(Resting.Lie) } };

        // turn is a part of a full circle and size a part of the radius, so On(0, 0) is the
        // middle. The depth is cut to 0.74, and At then sets the point on the floor in
        // perspective.
        Vector2 On(float turn, float size) => s.At(-x + MathF.Cos(turn * MathF.Tau) * radius * size, 0, z + MathF.Sin(turn * MathF.Tau) * radius * size * 0.74f);
        string Ring(float size) => Sketch.Polygon(0, [.. Enumerable.Range(0, 72).Select(i => On(i / 72f, size))]);
    }

    /// <summary>Maps that were wrong. count; size: of one; spread: how far to the side and to the back.</summary>
    public static Piece Crumpled(Joiner j)
    {
        var (count, size, (rx, ry), s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Entry.Range("spread"), j.Paper());
        for (var i = 0; i < count; i++)
        {
            var (way, away) = (i * 2.4f, MathF.Sqrt((i + 0.5f) / count));
            s.From(View.Width - j.At.X + MathF.Cos(way) * away * rx, j.At.Y + MathF.Sin(way) * away * ry, () =>
            {
                // The rim is stored in an array, so its random lengths are drawn once. Left as a
                // query, it would give other points each time it is read, and the folds would not
                // meet the edge.
                Vector2[] rim = [.. Enumerable.Range(0, 11).Select(n => n * MathF.Tau / 11).Select(a => new Vector2(MathF.Cos(a), MathF.Sin(a)) * s.Chance.Between(0.42f, 0.52f) * 100)];
                s.Ellipse(10, 20, 50, 36, s.Shade, 0.5f, 7);
                s.Path(Sketch.Polygon(6, rim), s.Radial(-16, -20, 74, (0, "#fffdf4"), (0.6f, paper), (1, old.Mix(s.Shade, 0.2f))));
                var middle = new Vector2(s.Chance.Between(-12, 12), s.Chance.Between(-12, 8));
                // Shades every second of the eleven edges as a triangle to the middle: old paper
                // at 0, 4 and 8, white at 2, 6 and 10. The remainder joins point 10 back to point
                // 0.
                for (var n = 0; n < 11; n += 2) s.Path(Sketch.Polygon(0, middle, rim[n], rim[(n + 1) % 11]), n % 4 == 0 ? old : "#ffffff", 0.5f);
                s.Stroke(Sketch.Line(rim[1] * 0.8f, middle, rim[5] * 0.8f), "#3f7c80", 3, 0.5f);
                s.Stroke(rim[8] * 0.7f, middle, "#c4384a", 3, 0.5f);
            }, s.Chance.Between(0, 360), size / 100 * s.Chance.Between(0.8f, 1.1f));
        }
        return new() { Back = s.Finish(), Shows = ["Paper"] };
    }

    /// <summary>Pins with coloured heads, stuck into a map. count; size: of a head; spread: how far to the side and to the back.</summary>
    public static Piece Pins(Joiner j)
    {
        var (count, size, (rx, ry), s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Entry.Range("spread"), j.Paper());
        // The pins are sorted by Y so that nearer ones cover those behind. i is carried along from
        // before the sorting, so a pin's colour goes with its number and not with its place in the
        // order. The origin is the pin's point, which therefore stays put when the pin leans.
        foreach (var (i, at) in Enumerable.Range(0, count).Select(i => (i, new Vector2(MathF.Cos(i * 2.4f) * rx, MathF.Sin(i * 2.4f) * ry) * MathF.Sqrt((i + 0.5f) / count))).OrderBy(p => p.Item2.Y))
            s.From(View.Width - j.At.X + at.X, j.At.Y + at.Y, () =>
            {
                var head = ribbons[i % 4];
                s.Stroke(new(0, 0), new(60, 22), s.Shade, 6, 0.35f);
                s.Stroke(new(0, 0), new(8, -70), Stuff.Iron[1], 7);
                s.Knob(10, -96, 50, 50, head[0], head[2], 14);
                s.Ellipse(-6, -114, 13, 9, "#ffffff", 0.75f, 2);
            }, s.Chance.Between(-8, 8), size / 100);
        return new() { Back = s.Finish(), Shows = ["Pin"] };
    }

    /// <summary>Small globes on stands.</summary>
    public static Piece Globes(Joiner j) => Stationery.Row(j, "Globe", 0.8f, static (s, i) =>
    {
        var sea = i % 3 == 1 ? Stuff.Teal : i % 3 == 2 ? Stuff.Plum : Stuff.Blue;
        s.Ellipse(0, -5, 24, 8, Stuff.Oak[3]);
        s.Ellipse(0, -8, 22, 7, Stuff.Oak[1]);
        s.Stroke("M30 -84A42 42 0 0 1 -8 -12", Stuff.Brass[2], 6);
        s.Ellipse(0, -54, 38, 38, s.Radial(-12, -68, 58, (0, sea[0]), (0.5f, sea[1]), (1, sea[3])));
        // The clip repeats the circle of the ball, 38 around (0, -54), since the lands and the
        // line run over its edge. Whoever resizes the ball has to change both.
        s.Inside("M-38 -54a38 38 0 1 0 76 0a38 38 0 1 0 -76 0Z", () =>
        {
            s.Path("M-30 -84Q-8 -92 -2 -74Q-14 -66 -10 -52Q-26 -44 -34 -58Z", Stuff.Cream[1], 0.95f);
            s.Path("M8 -70Q26 -82 40 -62Q34 -40 18 -38Q12 -50 16 -58Z", Stuff.Cream[1], 0.95f);
            s.Path("M-14 -36Q2 -42 8 -28Q0 -18 -12 -22Z", Stuff.Cream[2], 0.95f);
            s.Stroke("M-40 -54Q0 -40 40 -54", "#ffffff", 1.5f, 0.4f);
        });
        s.Ellipse(-14, -72, 9, 6, "#ffffff", 0.6f, 2);
    }, 6);

    /// <summary>Pairs of compasses of brass, opened more or less. count; size: how long one is.</summary>
    public static Piece Dividers(Joiner j)
    {
        var (count, size, s, brass) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Paper(), Stuff.Brass);
        for (var i = 0; i < count; i++)
        {
            // Drawn once for both legs, so they open evenly: each turns this far from the middle,
            // 18 to 48 degrees between them.
            var spread = s.Chance.Between(9, 24);
            s.Lay(View.Width - j.At.X + (i - (count - 1) / 2f) * size * 0.42f, j.At.Y + s.Chance.Between(-0.08f, 0.08f) * size, s.Chance.Between(-34, 34), () => s.From(0, 0, () =>
            {
                foreach (var side in (int[])[-1, 1])
                    s.From(0, -40, () =>
                    {
                        s.Shadow("M-4 0H4L1.5 62L0 92L-1.5 62Z", 0.5f, 2, new(4, 5));
                        s.Path("M-5 0H5L2.6 58H-2.6Z", s.Across(-5, 5, (0, brass[0]), (0.5f, brass[1]), (1, brass[3])));
                        s.Path("M-2.4 57H2.4L0 92Z", Stuff.Iron[1]);
                    }, side * spread);
                s.Knob(0, -42, 10, 10, brass[0], brass[3], 3);
                s.Path(Sketch.Rect(-3, -62, 6, 14, 2), brass[1]);
            }, scale: size / 110));
        }
        return new() { Back = s.Finish(), Shows = ["Compass"] };
    }

    /// <summary>A long tray of pencils. size: its width and height. count: how many.</summary>
    public static Piece Pencils(Joiner j)
    {
        var ((w, h), count, turn, wood, s, front) = (j.Entry.Range("size"), (int)j.Entry.Number("count"), j.Entry.Number("turn", 0), j.Wood(Stuff.Oak), j.Paper(), j.Paper());
        s.Lay(View.Width - j.At.X, j.At.Y, -turn, () =>
        {
            var tray = Sketch.Rect(-w / 2, -h / 2, w, h, 7);
            s.Shadow(tray, 0.55f, 5, new(6, 8));
            s.Path(tray, s.Linear(new(-w / 2, -h / 2), new(w / 2, h / 2), (0, wood[0]), (0.5f, wood[1]), (1, wood[3])));
            s.Path(Sketch.Rect(-w / 2 + 7, -h / 2 + 7, w - 14, h - 14, 4), s.Down(-h / 2, h / 2, (0, wood[4]), (1, wood[3])));
            for (var i = 0; i < count; i++)
            {
                // The pencils are spread between 13 from the far edge and 13 from the near one:
                // five in a height of 66 lie at -20, -10, 0, 10 and 20. Max keeps a single pencil
                // from dividing by zero and puts it at the far end.
                var (y, length, thick, lead) = (-h / 2 + 13 + (h - 26) * i / Math.Max(1, count - 1), w * s.Chance.Between(0.62f, 0.84f), h * 0.9f / count, ribbons[i % 4]);
                s.From(s.Chance.Between(-0.05f, 0.05f) * w, y, () =>
                {
                    s.Shadow(Sketch.Rect(-length / 2, -thick / 2, length, thick, 2), 0.5f, 2, new(2, 4));
                    s.Path(Sketch.Rect(-length / 2, -thick / 2, length * 0.86f, thick, 2), s.Down(-thick / 2, thick / 2, (0, lead[0]), (0.4f, lead[1]), (1, lead[3])));
                    // The wood tapers from 0.36 of the length to the tip at 0.5. The lead starts
                    // at 0.46, where the cone is about 0.15 of the thickness to either side, so
                    // the edges run on.
                    s.Path($"M{length * 0.36f} {-thick / 2}L{length * 0.5f} 0L{length * 0.36f} {thick / 2}Z", Stuff.Cream[1]);
                    s.Path($"M{length * 0.46f} {-thick * 0.15f}L{length * 0.5f} 0L{length * 0.46f} {thick * 0.15f}Z", lead[3]);
                }, s.Chance.Between(-2.5f, 2.5f));
            }
        });
        // The near edge of the tray is laid with the same place and turn as the tray itself, or
        // the two sheets would not meet. It hides the foot of what is put at "in".
        front.Lay(View.Width - j.At.X, j.At.Y, -turn, () => front.Path(Sketch.Rect(-w / 2, h / 2 - 9, w, 12, 5), front.Down(h / 2 - 9, h / 2 + 3, (0, wood[0]), (0.4f, wood[1]), (1, wood[3]))));
        return new() { Back = s.Finish(), Front = front.Finish(), Shows = ["Pencil"], Spots = { ["in"] = new(Resting.Wall, null, true) } };
    }
}

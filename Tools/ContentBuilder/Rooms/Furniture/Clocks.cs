/*
 * Draws three kinds of clock and a set of tower clock wheels, each public method reading its entry
 * from the Joiner and returning a Piece. Entries give x as the room counts it, and the paper runs
 * the other way, so it is subtracted from View.Width before drawing; Longcase takes its width from
 * the Joiner and goes through the sketch's At instead. Wall and Longcase share Face for the dial,
 * and Gears calls Gear for each wheel. Later shapes cover earlier ones, so the order of the calls
 * matters.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Clocks and their works, placed in units of the room.</summary>
public static class Clocks
{
    /// <summary>A round clock on a wall. hands: the angles of the hour and the minute hand.</summary>
    public static Piece Wall(Joiner j)
    {
        var ((x, y), hands, s) = (j.Entry.Range("at"), j.Entry.Numbers("hands", 2), j.Paper());
        Face(s, View.Width - x, y, j.Entry.Number("radius"), j.Wood("rim", Stuff.Red), hands[0], hands[1]);
        return new() { Back = s.Finish(), Shows = ["Clock"] };
    }

    public static Piece Cuckoo(Joiner j)
    {
        var ((px, py), s, oak, brass) = (j.Entry.Range("at"), j.Paper(), Stuff.Oak, Stuff.Brass);
        // All numbers inside count from the middle of the clock, so it moves as a whole with px
        // and py.
        s.From(View.Width - px, py, () =>
        {
            s.Shadow("M-34 -18L0 -46L34 -18L30 34H-30Z", 0.55f, 4, new(5, 7));
            s.Path(Sketch.Rect(-26, -22, 52, 54, 5), s.Linear(new(-26, -20), new(26, 30), (0, oak[1]), (1, oak[3])));
            s.Path("M-40 -12L0 -48L40 -12L34 -5L0 -35L-34 -5Z", s.Linear(new(-30, -40), new(30, 0), (0, "#7fb08a"), (1, "#33616b")));
            s.Path("M-8 -12a8 9 0 0 1 16 0v7h-16z", "#3a1f38");
            s.Ellipse(0, -8, 3.6f, 3.6f, "#ffd257");
            s.Path("M3 -8l6 1.5l-6 1.6z", "#f0743c");
            s.Ellipse(0, 13, 15, 15, "#f7e2bb");
            s.Ring(0, 13, 15, "#d9962f", 3);
            s.Stroke("M0 13V3M0 13l6 5", "#3a1f38", 2.4f);
            // One number sets both place and length: at -14 the chain ends at 46, at 12 it ends at
            // 72, so the weights hang unevenly. Chains start at 32, the lower edge of the case.
            foreach (var x in (int[])[-14, -5, 12])
            {
                s.Stroke($"M{x} 32V{60 + x}", brass[2], 1.3f);
                s.Path($"M{x - 4} {60 + x}q4 -4 8 0l-1.5 14q-2.5 3 -5 0z", s.Across(x - 4, x + 4, (0, "#e9a566"), (1, "#6e3c38")));
            }
            foreach (var (x, y, turn) in ((int, int, int)[])[(-30, 16, -30), (30, 16, 30), (-28, 4, -10), (28, 4, 10)])
                s.From(x, y, () => s.Path("M0 -8Q6 0 0 8Q-6 0 0 -8Z", "#6fa06a"), turn);
        });
        return new() { Back = s.Finish(), Shows = ["Clock"] };
    }

    public static Piece Longcase(Joiner j)
    {
        var ((x0, x1), height, z, wood, s, brass) = (j.Width, j.Entry.Number("top"), j.Entry.Number("z"), j.Wood(Stuff.Walnut), j.Paper(), Stuff.Brass);
        // Only these two corners come from the room. Everything below is in paper units from them,
        // with fixed heights for base and hood, so the space from y to foot must be more than 146
        // or the door has no length. At 400 the door is 254 long.
        var (a, d) = (s.At(x0, height, z), s.At(x1, 0, z));
        var (x, y, w, foot) = (a.X, a.Y, d.X - a.X, d.Y);
        var cx = x + w / 2;
        s.Shadow(Sketch.Rect(x - 4, foot - 10, w + 26, 18, 8), 0.6f, 6);
        Part(x - 3, foot - 24, w + 6, 24, 4);
        Part(x + 1, foot - 62, w - 2, 40, 4);
        Part(x + 9, foot - 54, w - 18, 26, 4, wood[3]);
        Part(x + 11, foot - 52, w - 22, 23, 4);
        Part(x + 7, y + 64, w - 14, foot - y - 124, 3);
        // glass door with pendulum and weights
        Part(x + 15, y + 74, w - 30, foot - y - 146, 6, s.Shade);
        Part(x + 15, y + 74, w - 30, foot - y - 146, 6, s.Down(y + 70, foot - 70, (0, ((Hue)"#6b3f4a").At(0.9f)), (1, s.Shade.At(0.6f))));
        s.Stroke(new(cx, y + 66), new(cx, foot - 112), brass[2], 2.2f);
        s.Ellipse(cx, foot - 104, 11, 11, s.Radial(cx - 3, foot - 108, 14, (0, "#fff0b0"), (0.5f, "#f0b44c"), (1, "#8a4e30")));
        // side moves the weights apart and also sets their height: the left one hangs at y + 86,
        // the right one at y + 114.
        foreach (var side in (int[])[-1, 1])
        {
            var (wx, wy) = (cx + side * 8, y + 100 + side * 14);
            s.Stroke(new(wx, y + 66), new(wx, wy), brass[3], 1.2f);
            Part(wx - 3, wy, 6, 22, 2.5f, s.Across(wx - 3, wx + 3, (0, "#fff0b0"), (0.5f, "#d9962f"), (1, "#7c472e")));
        }
        s.Stroke(new(x + 19, y + 80), new(x + 19, foot - 80), "#ffffff", 2, 0.25f);
        // hood
        Part(x - 2, y + 4, w + 4, 64, 4);
        // The hood comes after pendulum and cords, since this moulding and the box above it hide
        // their upper ends at y + 66.
        Part(x - 6, y + 62, w + 12, 8, 3, Body(-1));
        s.Path($"M{x - 6} {y + 6}Q{x + w * 0.1f} {y + 2} {x + w * 0.24f} {y - 8}Q{cx} {y - 34} {x + w * 0.76f} {y - 8}Q{x + w * 0.9f} {y + 2} {x + w + 6} {y + 6}Z", Body(-1));
        s.Knob(cx, y - 25, 5, 5, "#fff0b0", "#9c5d2c");
        // The hands show ten past ten: 305 degrees is 10 hours of 30 and 5 for the ten minutes, 60
        // is the minute hand on the two.
        Face(s, cx, y + 34, w * 0.41f, brass, 305, 60);
        return new() { Back = s.Finish(), Distance = z, Shows = ["Clock"],
            Spots = { ["top"] = new(Resting.Stand, y - 24), ["front"] = new(Resting.Wall) } };

        // tone shifts all three stops at once; -1 gives the lighter tones 0 to 2 and is the lowest
        // that works.
        Ink Body(int tone = 0) => s.Across(x, x + w, (0, wood[1 + tone]), (0.35f, wood[2 + tone]), (1, wood[3 + tone]));
        void Part(float left, float top, float width, float length, float radius, Ink? fill = null) =>
            s.Path(Sketch.Rect(left, top, width, length, radius), fill ?? Body());
    }

    /// <summary>A tower clock's works in an iron frame: wheels as x, y, radius, teeth and spokes.</summary>
    public static Piece Gears(Joiner j)
    {
        var (frame, s, iron, brass) = (j.Entry.Numbers("frame", 4), j.Paper(), Stuff.Iron, Stuff.Brass);
        // Mirroring swaps left and right, so the width goes off too: a frame from 100 to 400 in
        // the room starts at View.Width - 400 on paper.
        var (x, y, w, h) = (View.Width - frame[0] - frame[2], frame[1], frame[2], frame[3]);
        // Uprights first, so that the cross bars lie over them.
        Bar(x + 8, y + 4, 12, h);
        Bar(x + w - 20, y - 6, 12, h + 10);
        Bar(x, y, w, 11);
        Bar(x, y + h - 16, w, 10);
        foreach (var bolt in (float[])[x + 14, x + w - 14]) s.Knob(bolt, y + 5, 6, 6, brass[0], brass[3], 1.5f);
        foreach (var wheel in j.Entry.List("wheels"))
        {
            var n = wheel.Numbers("at", 5);
            // The starting angle is the radius / 100 in radians, so wheels of different size don't
            // have their teeth and spokes lined up.
            Gear(s, View.Width - n[0], n[1], n[2], (int)n[3], wheel.Text("metal", "brass") == "copper" ? Stuff.Copper : brass, n[2] / 100, (int)n[4]);
            wheel.End();
        }
        return new() { Back = s.Finish(), Shows = ["Gear"], Spots = { [""] = new(Resting.Wall) } };

        void Bar(float left, float top, float width, float length)
        {
            // The longer side decides how the metal is shaded and where the light edge runs: down
            // the left of an upright, along the top of a cross bar.
            var upright = length > width;
            s.Shadow(Sketch.Rect(left + 3, top + 4, width, length, 3), 0.45f, 3);
            s.Path(Sketch.Rect(left, top, width, length, 3), upright
                ? s.Across(left, left + width, (0, iron[1]), (0.4f, iron[2]), (1, iron[3]))
                : s.Down(top, top + length, (0, iron[1]), (0.4f, iron[2]), (1, iron[4])));
            var from = new Vector2(left + (upright ? 1.5f : 4), top + (upright ? 4 : 1.4f));
            s.Stroke(from, from + (upright ? new(0, length - 8) : new Vector2(width - 8, 0)), "#ffcf8a", 1.5f, 0.5f);
        }
    }

    static void Gear(Sketch s, float cx, float cy, float r, int teeth, Stuff metal, float turn, int spokes)
    {
        // The windows between the spokes reach from 0.3 to 0.68 of the radius; rim and teeth lie
        // outside, the hub inside.
        var (outer, inner) = (r * 0.68f, r * 0.3f);
        var outline = new System.Text.StringBuilder();
        var step = MathF.Tau / teeth;
        for (var i = 0; i < teeth; i++)
        {
            // One tooth in parts of a step: up from 0.08 to 0.22, flat to 0.42, down to 0.56, then
            // the gap at 0.87 of the radius. The first line of the next tooth joins on, and the Z
            // after the loop closes the ring.
            outline.Append($"{(i == 0 ? 'M' : 'L')}{P(i, r * 0.87f)}L{P(i + 0.08f, r * 0.87f)}Q{P(i + 0.14f, r)} {P(i + 0.22f, r)}L{P(i + 0.42f, r)}Q{P(i + 0.5f, r)} {P(i + 0.56f, r * 0.87f)}L{P(i + 0.8f, r * 0.87f)}");
            string P(float t, float radius) => On(turn + step * t, radius);
        }
        outline.Append('Z');
        for (var i = 0; i < spokes; i++)
        {
            // A window stops 0.16 radians short of each spoke's middle, and 0.12 more at the hub,
            // so spokes widen inwards. A full 0.56 must fit in each share, which allows 2 to 11
            // spokes; 0 leaves the wheel solid.
            var (a, b) = (turn + i / (float)spokes * MathF.Tau + 0.16f, turn + (i + 1) / (float)spokes * MathF.Tau - 0.16f);
            outline.Append($"M{On(a, outer)}A{outer} {outer} 0 0 1 {On(b, outer)}L{On(b - 0.12f, inner)}A{inner} {inner} 0 0 0 {On(a + 0.12f, inner)}Z");
        }
        var shape = outline.ToString();
        // A dark copy, moved a little right and down, gives the wheel its thickness. holes must be
        // set in both calls, or the windows would be filled.
        s.Path(shape, metal[4], 0.8f, move: new(r * 0.05f, r * 0.07f), holes: true);
        s.Path(shape, s.Linear(new(cx - r * 0.6f, cy - r * 0.8f), new(cx + r * 0.6f, cy + r * 0.9f), (0, metal[0]), (0.3f, metal[1]),
            (0.65f, metal[2]), (1, metal[3])), holes: true);
        s.Ring(cx, cy, r * 0.77f, metal[0], Math.Max(1, r * 0.025f), 0.45f);
        s.Ellipse(cx, cy, r * 0.17f, r * 0.17f, s.Radial(cx - r * 0.05f, cy - r * 0.06f, r * 0.2f, (0, metal[0]), (0.5f, metal[1]), (1, metal[3])));
        s.Ellipse(cx, cy, r * 0.06f, r * 0.06f, metal[4]);

        // 0 points right and, as y runs down the paper, angles grow clockwise.
        string On(float angle, float radius) => $"{cx + MathF.Cos(angle) * radius} {cy + MathF.Sin(angle) * radius}";
    }

    static void Face(Sketch s, float cx, float cy, float r, Stuff rim, float hour, float minute)
    {
        s.Ellipse(cx + 4, cy + 6, r * 1.04f, r * 1.04f, s.Shade, 0.6f, 4);
        s.Ellipse(cx, cy, r, r, Slanted((0, rim[0]), (0.35f, rim[1]), (0.7f, rim[2]), (1, rim[3])));
        // The gradient runs against that of the rim, dark at the upper left, so this ring looks
        // sunk in.
        s.Ellipse(cx, cy, r * 0.84f, r * 0.84f, Slanted((0, rim[4]), (1, rim[1])));
        s.Ellipse(cx, cy, r * 0.78f, r * 0.78f, s.Radial(cx - r * 0.2f, cy - r * 0.3f, r * 1.1f, (0, "#fffaf0"), (0.6f, "#f3dcb4"), (1, "#c99b7e")));
        // Marks at 12, 3, 6 and 9 are nearly twice as wide: 4.25 against 2.25 for a radius of 50.
        for (var i = 0; i < 12; i++) Spoke(i * 30, r * 0.6f, r * 0.69f, "#4a2838", i % 3 > 0 ? r * 0.045f : r * 0.085f);
        // Hands are counted clockwise from twelve, but Spoke has 0 at three o'clock, hence the 90
        // taken off.
        Spoke(hour - 90, 0, r * 0.36f, "#3a1f38", r * 0.09f);
        Spoke(minute - 90, 0, r * 0.56f, "#3a1f38", r * 0.06f);
        s.Ellipse(cx, cy, r * 0.08f, r * 0.08f, "#b8434f");
        s.Stroke($"M{cx - r * 0.6f} {cy - r * 0.2f}A{r * 0.66f} {r * 0.66f} 0 0 1 {cx + r * 0.1f} {cy - r * 0.64f}", "#ffffff", r * 0.07f, 0.7f);

        Ink Slanted(params (float, Hue)[] stops) => s.Linear(new(cx - r, cy - r), new(cx + r, cy + r), stops);
        void Spoke(float degrees, float from, float to, Hue colour, float width)
        {
            var along = new Vector2(MathF.Cos(degrees * MathF.PI / 180), MathF.Sin(degrees * MathF.PI / 180));
            s.Stroke(new Vector2(cx, cy) + along * from, new Vector2(cx, cy) + along * to, colour, width);
        }
    }
}

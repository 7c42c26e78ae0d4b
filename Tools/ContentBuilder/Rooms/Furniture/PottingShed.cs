/*
 * Draws furniture for plants: a stepped stand, a pot, a heap of pots, a trough and a hanging
 * basket. The public methods take their measures from a Joiner, draw on sheets from j.Paper() and
 * return a Piece; except for the heap it also names spots where other things can be put. Where
 * things stand inside, the drawing is split: the hollow and what is behind go to Back, and the
 * wall that hides their feet goes to Front. Pot and Heap share Clay, which draws around the
 * origin, so the caller places and turns it with From. Nothing is kept between calls.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>What a gardener keeps plants on and in.</summary>
public static class PottingShed
{
    /// <summary>Steps of slats for pots. heights: of each, the nearest first; they share its depth.</summary>
    public static Piece Staging(Joiner j)
    {
        // z0 is the near side and z1 the far one; the steps divide this depth evenly, so with
        // depth 0 to 90 and three heights each is 30 deep.
        var ((x0, x1), (z0, z1), heights, wood, s) = (j.Width, j.Depth, j.Entry.Numbers("heights"), j.Wood(Stuff.Oak), j.Paper());
        var deep = (z1 - z0) / heights.Length;
        var spots = new Dictionary<string, Spot> { ["front"] = new(Resting.Wall), ["below"] = new(Resting.Hang) };
        s.Shadow(Sketch.Polygon(12, s.At(x0 - 10, 0, z1), s.At(x1 + 30, 0, z1), s.At(x1 + 44, 0, z0 - 24), s.At(x0 - 10, 0, z0 - 20)), 0.7f, 10);
        // Runs from the farthest step to the nearest, because what is drawn later covers what is
        // there already and a near step has to hide the foot of the one behind.
        for (var i = heights.Length - 1; i >= 0; i--)
        {
            var (height, near, far) = (heights[i], z0 + i * deep, z0 + (i + 1) * deep);
            var (a, b) = (s.At(x0, height, near), s.At(x1, height, near));
            // The front of a step reaches down only to the top of the step before it; the nearest
            // one reaches the floor. With heights 30, 60, 90 the last front spans 90 to 60.
            var foot = s.At(x0, i == 0 ? 0 : heights[i - 1], near).Y;
            // in the dark behind the edge
            s.Path(Sketch.Rect(a.X + 4, a.Y, b.X - a.X - 8, foot - a.Y), s.Down(a.Y, foot, (0, "#0f2c3c"), (1, "#1f4c50")), i == 0 ? 0.72f : 0.94f);
            // The legs are set in by 6 from the ends and come after the dark panel, so that they
            // stand out against it.
            foreach (var x in Drapery.Steps(3).Select(t => x0 + 6 + (x1 - x0 - 12) * t))
            {
                var p = s.At(x, height, near);
                var w = 7 * s.Scale(near);
                s.Path(Sketch.Rect(p.X - w / 2, p.Y, w, foot - p.Y, 2), s.Across(p.X - w / 2, p.X + w / 2, (0, wood[1]), (0.4f, wood[2]), (1, wood[4])));
            }
            // u runs from the far edge to the near one and v along the width, so the four slats
            // lie lengthwise.
            s.Planks((u, v) => s.At(x0 + (x1 - x0) * v, height, far + (near - far) * u), 4, wood, radius: 2, gap: 2.4f, spread: 0.14f);
            var thick = 7 * s.Scale(near);
            // The edge board comes after legs and slats and covers where they meet; its thickness
            // follows the scale at the near edge, so farther steps look thinner.
            s.Path(Sketch.Rect(a.X - 3, a.Y - 1, b.X - a.X + 6, thick, 4), s.Down(a.Y, a.Y + thick, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
            s.ShadeBelow(a.X + 4, a.Y + thick, b.X - a.X - 8, 16, 0.6f);
            // Spot names count from 1 at the nearest step, although the loop starts at the far
            // end. They follow the order of heights, so reordering that list changes which step a
            // name means.
            spots[$"{i + 1}"] = new(Resting.Stand, j.Standing(height, near, far));
        }
        return new() { Back = s.Finish(), Distance = z0, Spots = spots };
    }

    /// <summary>A clay pot that stands where it is put; things in it stand behind its rim. of: what grows in it, size: the pot's width, leaves: their length.</summary>
    public static Piece Pot(Joiner j)
    {
        var (size, clay, turn) = (j.Entry.Number("size"), j.Wood(Stuff.Brick), j.Entry.Number("turn", 0));
        var (back, front) = (j.Paper(), j.Paper());
        // The paper counts x from the opposite side to the entry, hence View.Width minus At.X. y
        // grows downwards, so the pot's top is at y - h.
        var (x, y, h) = (View.Width - j.At.X, j.At.Y, size * 0.86f);
        back.Ellipse(x + size * 0.1f, y, size * 0.5f, size * 0.09f, back.Shade, 0.65f, 4);
        // The mouth goes on the back sheet and the body on the front one; both use the same origin
        // and turn, or the rim would part from its opening.
        back.From(x, y, () => back.Ellipse(0, -h, size / 2, size * 0.12f, back.Down(-h - size * 0.12f, -h + size * 0.12f, (0, "#2c1c30"), (1, "#6c4444"))), turn);
        if (j.Entry.Has("of"))
        {
            // The stems start at the height of the mouth on the back sheet, so the body drawn on
            // the front sheet covers their lower ends. "leaves" is read only when "of" is there.
            back.Spray(new(x, y - h), j.Entry.Text("of"), j.Entry.Number("leaves"), (int)j.Entry.Number("count", 7), -78, 78, Leaves.Green(j.Entry));
        }
        front.From(x, y, () => front.Clay(size, h, clay), turn);
        // "in" lies below the rim line so that the front sheet hides the feet: for size 100 the
        // rim is at y - 86 and things stand at y - 72.
        return new() { Back = back.Finish(), Front = front.Finish(), Spots = { ["in"] = new(Resting.Stand, y - h + size * 0.14f, true), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>A pot whose foot is at the origin.</summary>
    static void Clay(this Sketch s, float size, float h, Stuff clay)
    {
        // r is half the width at the rim, foot half the width at the ground, and lip the height of
        // the rim band. For size 100 and h 86 the lip is about 23, so the body starts at about
        // -63.
        var (r, foot, lip) = (size / 2, size * 0.33f, h * 0.27f);
        var body = $"M{-r * 0.9f} {-h + lip}L{-foot} {-3}Q0 {size * 0.08f} {foot} {-3}L{r * 0.9f} {-h + lip}Z";
        s.Path(body, s.Across(-r, r, (0, clay[1]), (0.22f, clay[0]), (0.5f, clay[2]), (1, clay[4])));
        // Shade and stains are clipped to the body, as the stains are strewn over a box wider than
        // the tapering pot. The shade under the rim fades out at 1.9 times the lip.
        s.Inside(body, () =>
        {
            s.Path(body, s.Down(-h + lip, -h + lip * 1.9f, (0, s.Shade.At(0.5f)), (1, s.Shade.At(0))));
            for (var i = 0; i < 5; i++) s.Ellipse(s.Chance.Between(-r, r), s.Chance.Between(-h * 0.5f, 0), s.Chance.Between(3, 9), s.Chance.Between(2, 5), i % 2 == 0 ? clay[0] : Leaves.Deep[1], 0.3f, 1.5f);
        });
        // Comes after the body to cover its upper edge. A quadratic curve sinks half as far as its
        // control point, so 0.24 of the size gives 0.12 in the middle, the same as the half height
        // of the mouth's ellipse in Pot and Heap; change them together.
        var rim = $"M{-r} {-h}Q0 {-h + size * 0.24f} {r} {-h}L{r * 0.97f} {-h + lip}Q0 {-h + lip + size * 0.2f} {-r * 0.97f} {-h + lip}Z";
        s.Path(rim, s.Across(-r, r, (0, clay[1]), (0.25f, clay[0]), (0.55f, clay[1].Mix(clay[2], 0.6f)), (1, clay[3])));
        s.Stroke($"M{-r} {-h}Q0 {-h + size * 0.24f} {r} {-h}", clay[0], 1.8f, 0.85f);
    }

    /// <summary>Empty pots, one in another, and some that have rolled away. size: of the largest, count: how many stacks.</summary>
    public static Piece Heap(Joiner j)
    {
        var (s, size, count, x, y) = (j.Paper(), j.Entry.Number("size"), (int)j.Entry.Number("count"), View.Width - j.At.X, j.At.Y);
        for (var i = 0; i < count; i++)
        {
            var (k, clay) = (size * s.Chance.Between(0.7f, 1.02f), i % 4 == 2 ? Stuff.Cream : i % 4 == 3 ? Stuff.Copper : Stuff.Brick);
            // Centres the row on x, with 0.8 of the size between neighbours: three stacks sit at
            // -0.8, 0 and 0.8. Odd ones are a little lower, which reads as nearer.
            var (px, py) = (x + (i - (count - 1) / 2f) * size * 0.8f, y + i % 2 * size * 0.12f);
            s.Ellipse(px + k * 0.12f, py, k * 0.55f, k * 0.1f, s.Shade, 0.65f, 4);
            // The third of each three lies on its side. The inner From moves the foot down by 0.42
            // k, about half the pot's height, so that the outer one turns it around its middle.
            if (i % 3 == 2)
            {
                // on its side, the mouth towards the viewer
                s.From(px, py - k * 0.36f, () => s.From(0, k * 0.42f, () => s.Clay(k, k * 0.86f, clay)), 104);
                continue;
            }
            // The cast drops the fraction, so a draw of 2.7 gives three pots; the smallest stack
            // is two.
            var stack = 1 + (int)s.Chance.Between(1, 4);
            // Each further pot has its foot 0.3 k higher and is drawn over the one before. Its
            // mouth is drawn within the same From as its body, so both shift and tilt together.
            for (var n = 0; n < stack; n++)
                s.From(px + s.Chance.Between(-2, 2), py - n * k * 0.3f, () =>
                {
                    s.Ellipse(0, -k * 0.86f, k / 2, k * 0.12f, s.Down(-k, -k * 0.7f, (0, "#2c1c30"), (1, "#6c4444")));
                    s.Clay(k, k * 0.86f, clay);
                }, s.Chance.Between(-4, 4));
        }
        return new() { Back = s.Finish() };
    }

    /// <summary>A long box of earth. size: its length and height.</summary>
    public static Piece Trough(Joiner j)
    {
        var ((w, h), wood, back, front) = (j.Entry.Range("size"), j.Wood(Stuff.Teal), j.Paper(), j.Paper());
        // At.X is the middle of the trough, while x is its left edge on the paper; y is its foot.
        var (x, y) = (View.Width - j.At.X - w / 2, j.At.Y);
        back.Shadow(Sketch.Rect(x - 4, y - 5, w + 12, 10, 5), 0.65f, 4);
        // The earth rises 0.35 h above the box and reaches 2 below its upper edge, so no gap opens
        // between the two sheets.
        back.Path(Sketch.Polygon(3, new(x + 5, y - h - h * 0.35f), new(x + w - 5, y - h - h * 0.35f), new(x + w, y - h + 2), new(x, y - h + 2)), back.Down(y - h * 1.4f, y - h, (0, "#2c1c30"), (1, "#7c4c40")));
        for (var i = 0; i < w / 5; i++) back.Ellipse(x + back.Chance.Between(6, w - 6), y - h - back.Chance.Between(0, h * 0.28f), 4, 2.6f, i % 2 == 0 ? "#9c6448" : "#4c2c38", 0.8f);
        // A dark ground first, so that the joints between the boards show dark rather than let the
        // back sheet through.
        front.Path(Sketch.Rect(x, y - h, w, h, 4), wood[4]);
        front.Boards(new(x, y - h), w, h, 2, wood, joints: 1, spread: 0.12f);
        // The two battens are 12 wide and end 4 from either side: w - 16 + 12 is w - 4.
        foreach (var dx in (float[])[4, w - 16]) front.Path(Sketch.Rect(x + dx, y - h - 2, 12, h + 2, 3), front.Across(x + dx, x + dx + 12, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
        front.Stroke(new(x + 3, y - h + 1), new(x + w - 3, y - h + 1), wood[0], 2.4f, 0.9f);
        front.Path(Sketch.Rect(x, y - h, w, h, 4), front.Down(y - h, y, (0, front.Shade.At(0)), (1, front.Shade.At(0.35f))));
        return new() { Back = back.Finish(), Front = front.Finish(), Spots = { ["in"] = new(Resting.Stand, y - h + 4, true), ["front"] = new(Resting.Wall) } };
    }

    /// <summary>A wire basket on chains with moss and trailing leaves. at: the middle of its rim in units of the room; size: its width; from: where it hangs.</summary>
    public static Piece HangingBasket(Joiner j)
    {
        var ((px, y), size, (fx, fy)) = (j.Entry.Range("at"), j.Entry.Number("size"), j.Entry.Range("from"));
        var (back, front, x, r) = (j.Paper(), j.Paper(), View.Width - px, size / 2);
        // The chains share one hook. The middle one ends 0.2 r higher, near the back of the rim,
        // whose ellipse is 0.24 r high to either side of y.
        foreach (var dx in (float[])[-r * 0.9f, 0, r * 0.9f]) back.Stroke(Sketch.Line(new Vector2(View.Width - fx, fy), new(x + dx, y + (dx == 0 ? -r * 0.2f : 0))), "#3c5c5c", 2.2f, 1, [5, 2]);
        back.Ellipse(x, y, r, r * 0.24f, "#1c3c38");
        back.Spray(new(x, y + 2), "fern", size * 0.62f, 7, -70, 70, Leaves.Deep);
        // The upper edge dips by half of 0.48 r, thus 0.24 r, and so follows the front half of the
        // dark ellipse on the back sheet.
        var bowl = $"M{x - r} {y}Q{x - r * 0.85f} {y + r * 0.95f} {x} {y + r}Q{x + r * 0.85f} {y + r * 0.95f} {x + r} {y}Q{x} {y + r * 0.48f} {x - r} {y}Z";
        front.Path(bowl, front.Across(x - r, x + r, (0, "#b8c86c"), (0.4f, "#6c8c48"), (1, "#2c4c40")));
        front.Inside(bowl, () =>
        {
            for (var i = 0; i < 90; i++) front.Ellipse(front.Chance.Between(x - r, x + r), front.Chance.Between(y, y + r), front.Chance.Between(3, 7), front.Chance.Between(2, 5), i % 3 == 0 ? "#dce88c" : i % 3 == 1 ? "#547c44" : "#30543c", 0.5f);
            // Nine wires start evenly along the rim, from x - r to x + r, and meet at the bottom.
            // They come after the moss to lie over it.
            for (var i = -4; i <= 4; i++) front.Stroke($"M{x + i * r / 4} {y - 4}Q{x + i * r / 5} {y + r * 0.7f} {x} {y + r}", "#284844", 1.8f, 0.8f);
        });
        front.Stroke($"M{x - r} {y}Q{x} {y + r * 0.48f} {x + r} {y}", "#a8c8b0", 3.4f);
        for (var i = 0; i < 7; i++)
        {
            // Splits the rim into seven parts and picks a place within each, so strands vary
            // without bunching. t runs from -1 to 1: for i = 0 and a draw of 0.5 it is about
            // -0.86.
            var t = (i + front.Chance.Between(0.2f, 0.8f)) / 7 * 2 - 1;
            // 0.24 r (1 - t²) is the very curve of the front rim, so strands begin on the wire:
            // lowest in the middle, at y itself by the ends.
            front.Strand(new(x + t * r, y + r * 0.24f * (1 - t * t)), size * front.Chance.Between(0.35f, 0.95f), i % 2 == 0 ? Leaves.Deep : Leaves.Cool);
        }
        return new() { Back = back.Finish(), Front = front.Finish(), Spots = { ["in"] = new(Resting.Stand, y + r * 0.26f, true), ["below"] = new(Resting.Hang), ["front"] = new(Resting.Wall) } };
    }
}

using System.Numerics;

namespace ContentBuilder;

/// <summary>What tells that a place is only a set of the Velvet Theatre.</summary>
public static class Backstage
{
    /// <summary>Where the set ends, and behind it ropes, sandbags and the dark. x: its left and its right end, in units of the room; wide windows show it.</summary>
    public static Piece Wings(Joiner j)
    {
        var ((left, right), wood, s) = (j.Entry.Range("x"), j.Wood(Stuff.Honey), j.Paper());
        s.From(View.Width - left, 0, () => Wing(s, wood));
        s.From(View.Width - right, 0, () => Wing(s, wood), across: -1);
        return new() { Back = s.Finish(), Glows = { new(left - 150, 150, 190, "#ffb060", 0.35f), new(right + 150, 150, 190, "#ffb060", 0.35f) } };
    }

    /// <summary>From the edge of the set, at 0, outwards.</summary>
    static void Wing(Sketch s, Stuff wood)
    {
        const float Out = 460, Floor = 900;
        s.Path(Sketch.Rect(0, -20, Out, View.Height + 40), s.Across(0, Out, (0, "#1c1030"), (0.5f, "#341c48"), (1, "#221236")));
        // the theatre's own brick wall, far behind
        for (var row = 0; row < 34; row++)
            for (var x = row % 2 * 22f - 22; x < Out; x += 44) s.Path(Sketch.Rect(Math.Max(0, x) + 2, row * 26 + 2, 41, 23, 3), s.Chance.Next() < 0.5f ? "#4c2850" : "#42224a", 0.7f);
        s.Path(Sketch.Rect(0, Floor, Out, 160), s.Down(Floor, View.Height, (0, "#4c2c3c"), (1, "#7c4c40")));
        for (var i = 1; i < 5; i++) s.Stroke(new(0, Floor + i * i * 6), new(Out, Floor + i * i * 6), "#2c1830", 2.5f, 0.7f);
        // ropes from the flies, with sandbags
        foreach (var (x, y, k) in ((float, float, float)[])[(92, 420, 1), (160, 250, 0.8f), (214, 560, 1.15f)])
        {
            s.Stroke(new(x, -20), new(x, y), "#e0b078", 4.5f);
            s.Stroke(Sketch.Line(new Vector2(x, -20), new(x, y)), "#7c4c48", 1.4f, 0.8f, [3, 5]);
            s.From(x, y, () =>
            {
                const string Bag = "M-7 0Q-30 26 -32 64Q-34 104 0 106Q34 104 32 64Q30 26 7 0Z";
                s.Shadow(Bag, 0.6f, 6, new(8, 10));
                s.Path(Bag, s.Radial(-12, 46, 66, (0, "#f4d4a0"), (0.45f, "#c49468"), (1, "#643c48")));
                s.Stroke("M-12 12Q-20 40 -18 84M10 14Q18 44 14 92", "#8c5c50", 1.8f, 0.6f);
                s.Path(Sketch.Rect(-10, -5, 20, 11, 4), s.Across(-10, 10, (0, "#ffe0a8"), (1, "#9c6448")));
            }, scale: k);
        }
        // the back of the set: canvas on a frame, held by a brace
        s.Shadow(Sketch.Rect(0, -20, 46, View.Height + 40), 0.6f, 12, new(10, 0));
        s.Path(Sketch.Rect(0, -20, 40, View.Height + 40), s.Across(0, 40, (0, "#f0dcb8"), (1, "#a88878")));
        s.Path(Sketch.Polygon(4, new(26, 380), new(40, 380), new(206, Floor + 30), new(184, Floor + 30)), s.Across(30, 200, (0, wood[1]), (1, wood[3])));
        s.Path(Sketch.Rect(0, -20, 17, View.Height + 40), s.Across(0, 17, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
        foreach (var y in (float[])[120, 390, 690, 930])
        {
            s.Path(Sketch.Rect(0, y, 42, 20, 3), s.Down(y, y + 20, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
            foreach (var x in (float[])[9, 30]) s.Knob(x, y + 10, 3, 3, "#ffffff", "#5c3c48");
        }
    }
}

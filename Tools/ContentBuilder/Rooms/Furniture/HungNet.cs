using System.Numerics;

namespace ContentBuilder;

/// <summary>A fishing net that hangs to dry, with floats along its rope. Things are caught in it: its meshes lie before them.</summary>
public static class HungNet
{
    /// <summary>from: x and y of both ends and how far its rope sags. drop: how far it hangs down at its left and right end. mesh: how wide.</summary>
    public static Piece Draw(Joiner j)
    {
        var (ends, (drop0, drop1), mesh, s, front) = (j.Entry.Numbers("from", 5), j.Entry.Range("drop"), j.Entry.Number("mesh", 24), j.Paper(), j.Paper());
        var length = MathF.Abs(ends[2] - ends[0]);
        var (across, down) = ((int)(length / mesh), (int)(Math.Max(drop0, drop1) / mesh));
        s.Shadow(Sketch.Polygon(0, [.. Steps(24).Select(t => On(t, 0.02f)), .. Steps(24).Select(t => On(1 - t, 1))]), 0.1f, 8, new(8, 12));
        for (var i = -down; i <= across; i++)
            foreach (var way in (int[])[1, -1])
            {
                var cord = Steps(down * 2).Select(v => (U: (way > 0 ? i + v * down : i + down - v * down) / across, V: v)).Where(static p => p.U is >= 0 and <= 1).Select(p => On(p.U, p.V)).ToArray();
                if (cord.Length < 2) continue;
                front.Stroke(Sketch.Line(cord.Select(static p => p + new Vector2(1, 1.4f))), "#4c4468", 2.6f, 0.75f);
                front.Stroke(Sketch.Line(cord), way > 0 ? "#f0d8b0" : "#c8a890", 1.9f);
            }
        Cord(0, 7);
        Cord(1, 4);
        Hue[][] floats = [["#fff0d8", "#ff9c6c", "#b8486c"], ["#f0fff4", "#7ce0cc", "#2c7c94"], ["#fffbe8", "#ffd48c", "#b87858"]];
        for (var i = 0; i <= across; i += 3)
        {
            var (p, tone, r) = (On(i / (float)across, 0), floats[i / 3 % 3], 11);
            front.Ellipse(p.X, p.Y, r, r * 0.9f, front.Radial(p.X - 4, p.Y - 4, r * 1.5f, (0, tone[0]), (0.45f, tone[1]), (1, tone[2])));
        }
        return new() { Back = s.Finish(), Front = front.Finish(), Shows = ["Net"], Spots = { ["in"] = new(Resting.Wall, null, true), ["below"] = new(Resting.Hang), [""] = new(Resting.Wall) } };

        Vector2 On(float u, float v)
        {
            var top = Sketch.Sagging(ends, u);
            var hang = drop0 + (drop1 - drop0) * u;
            return top + new Vector2(MathF.Sin(u * 17 + v * 3) * 5 * v, hang * v * (0.86f + 0.14f * MathF.Cos(u * 15)) + MathF.Sin(u * MathF.PI) * 16 * v);
        }
        void Cord(float v, float thick)
        {
            var line = Sketch.Line(Steps(40).Select(u => On(u, v)));
            front.Stroke(line, "#6c4c5c", thick + 2);
            front.Stroke(line, "#e8c49c", thick, 1, [5, 2.5f]);
        }
    }

    /// <summary>Ropes to hang things on, each from x and y to x and y, and how far it sags.</summary>
    public static Piece Ropes(Joiner j)
    {
        var s = j.Paper();
        foreach (var rope in j.Entry.List("ropes"))
        {
            var ends = rope.Numbers("from", 5);
            var line = Sketch.Line(Steps(32).Select(t => Sketch.Sagging(ends, t)));
            s.Stroke(line, "#6c4c5c", 5.5f);
            s.Stroke(line, "#e8c49c", 3.6f, 1, [4, 2.4f]);
            foreach (var end in (float[])[0, 1])
                if (Sketch.Sagging(ends, end) is var knot) s.Knob(knot.X, knot.Y, 8, 9, "#f4d8b0", "#8c6468", 2);
            rope.End();
        }
        return new() { Back = s.Finish(), Shows = ["Rope"], Spots = { ["below"] = new(Resting.Hang), [""] = new(Resting.Wall) } };
    }

    static IEnumerable<float> Steps(int count) => Enumerable.Range(0, count + 1).Select(i => i / (float)count);
}

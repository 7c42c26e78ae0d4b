/*
 * Paints hothouse leaves and hanging strands as pieces. Foliage and One hand their entries to
 * Spray, which fans leaves out from a point and gives each a Spine, the curve on which Blade or
 * Feather then builds its shape. Ivy goes another way and hangs strands of small leaves, drawn by
 * Strand. Chance varies places, sizes and tones, and x is mirrored from the room to the paper.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Leaves of hothouse plants, wet and in the sun.</summary>
public static class Leaves
{
    /// <summary>
    /// Each set runs from light to dark. Blade, Feather and Strand pick tones by index, so this
    /// order must be kept.
    /// </summary>
    public static readonly Stuff
        Fresh = new("#f6ffb0", "#b4e064", "#5cb24e", "#247452", "#123f48"),
        Deep = new("#c4f0a0", "#5cbc6c", "#2a8a5e", "#185c58", "#0f3648"),
        Cool = new("#d0fae4", "#74cdb0", "#38968e", "#216270", "#143850"),
        Lime = new("#ffffc4", "#e2ee66", "#9cc444", "#527e42", "#264a44"),
        Bronze = new("#ffd8b0", "#e08a70", "#a84c60", "#642c54", "#341a40");

    /// <summary>
    /// Must stay below the tones: static fields are set in the order in which they are written, and
    /// higher up this would gather them before they have their values.
    /// </summary>
    static readonly Dictionary<string, Stuff> greens = new() { ["fresh"] = Fresh, ["deep"] = Deep, ["cool"] = Cool, ["lime"] = Lime, ["bronze"] = Bronze };

    /// <summary>
    /// Without the key green an entry gets fresh; a word that is not in the table throws, naming
    /// those that are.
    /// </summary>
    public static Stuff Green(Entry entry) =>
        greens.GetValueOrDefault(entry.Text("green", "fresh")) ?? throw entry.Wrong("green", $"leaves are {string.Join(", ", greens.Keys)}");

    /// <summary>The line that a leaf follows as it hangs over.</summary>
    readonly record struct Spine(Vector2 From, Vector2 Over, Vector2 To)
    {
        /// <summary>
        /// A quadratic curve: it starts at From and ends at To, but is only drawn towards Over. At
        /// t = 0.5 it lies at a quarter From, half Over and a quarter To.
        /// </summary>
        public Vector2 At(float t) => Vector2.Lerp(Vector2.Lerp(From, Over, t), Vector2.Lerp(Over, To, t), t);
        /// <summary>
        /// Needs a leaf of some length: if the points coincide, a zero vector is normalised and the
        /// result is not a number.
        /// </summary>
        public Vector2 Along(float t) => Vector2.Normalize(Vector2.Lerp(Over - From, To - Over, t));
        /// <summary>
        /// Goes sideways from the curve, at a right angle: for a leaf that points up, a positive
        /// aside is to the right. The pattern only gives the direction a name and always matches.
        /// </summary>
        public Vector2 At(float t, float aside) => Along(t) is var way ? At(t) + new Vector2(-way.Y, way.X) * aside : default;
    }

    /// <summary>Leaves that spring from points, in units of the room. sprays: at, of what kind, its size and count, turn: from and to in degrees, 0 is up.</summary>
    public static Piece Foliage(Joiner j)
    {
        var s = j.Paper();
        foreach (var spray in j.Entry.List("sprays"))
        {
            var (x, y) = spray.Range("at");
            Spray(s, spray, new(View.Width - x, y));
            spray.End();
        }
        return new() { Back = s.Finish(), Distance = j.Entry.Has("z") ? j.Entry.Number("z") : null,
            Spots = { [""] = new(Resting.Wall), ["on"] = new(Resting.Stand), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>One such spray where things are put: before them, or behind.</summary>
    public static Piece One(Joiner j)
    {
        var s = j.Paper();
        Spray(s, j.Entry, new(View.Width - j.At.X, j.At.Y));
        return new() { Back = s.Finish() };
    }

    static void Spray(Sketch s, Entry entry, Vector2 at)
    {
        var (from, to) = entry.Has("turn") ? entry.Range("turn") : (-75, 75);
        // Angles are mirrored as x is, so they change sign and places: a turn of 10 to 60 is drawn
        // from -60 to -10.
        s.Spray(at, entry.Text("of"), entry.Number("size"), (int)entry.Number("count", 7), -to, -from, Green(entry));
    }

    /// <param name="from">In degrees, 0 is up.</param>
    public static void Spray(this Sketch s, Vector2 at, string kind, float size, int count, float from, float to, Stuff green)
    {
        var chance = s.Chance;
        // The outer ones first: those in the middle stand before them.
        foreach (var i in Enumerable.Range(0, count).OrderByDescending(i => MathF.Abs(i - (count - 1) / 2f)))
        {
            // A single leaf takes the middle, which also avoids a division by zero. Seven leaves
            // from -75 to 75 stand 25 degrees apart, each up to 7.5 off its place.
            var turn = (from + (to - from) * (count == 1 ? 0.5f : (i + chance.Between(-0.3f, 0.3f)) / (count - 1))) * MathF.PI / 180;
            var length = size * chance.Between(0.75f, 1.08f);
            var way = new Vector2(MathF.Sin(turn), -MathF.Cos(turn));
            // The flatter a leaf lies, the more its tip sinks: by 0.12 of its length when upright,
            // by 0.67 when level. Over is not lowered, so the leaf sets out straight and bends
            // later.
            var heavy = MathF.Abs(way.X) * 0.55f + 0.12f;
            var spine = new Spine(at, at + way * length * 0.6f, at + way * length + new Vector2(0, length * heavy));
            var tone = green.Shifted(chance.Between(-0.28f, 0.28f));
            // A kind not listed here raises no error but becomes a plain broad leaf.
            switch (kind)
            {
                case "fern": Feather(s, spine, length * 0.24f, 17, tone, 0.5f); break;
                case "palm": Feather(s, spine, length * 0.36f, 15, tone, 0.85f); break;
                case "banana": Blade(s, spine, length * 0.17f, tone, 7, 0.35f); break;
                // The blade begins almost a third of the way to the tip, and a stalk bridges the
                // gap from the root.
                case "monstera": Blade(s, spine with { From = Vector2.Lerp(at, spine.At(1), 0.3f) }, length * 0.3f, tone, 9, 0.62f, stalk: at); break;
                case "blade": Blade(s, spine, length * 0.07f, tone, 0, 0); break;
                default: Blade(s, spine, length * 0.2f, tone, 0, 0); break;
            }
        }
    }

    /// <summary>
    /// Moves each tone towards its darker neighbour for a positive by, or its lighter one for a
    /// negative; the clamp lets the tone at the end stay as it is.
    /// </summary>
    static Stuff Shifted(this Stuff stuff, float by) => new([.. Enumerable.Range(0, 5).Select(i => stuff[i].Mix(stuff[Math.Clamp(i + (by > 0 ? 1 : -1), 0, 4)], MathF.Abs(by)).Colour.ToString())]);

    /// <summary>One leaf of two halves, the upper one lit. cuts: how many it has on each side, and how deep they are.</summary>
    static void Blade(Sketch s, Spine spine, float half, Stuff green, int cuts, float depth, Vector2? stalk = null)
    {
        var chance = s.Chance;
        if (stalk is { } root) s.Stroke(root, spine.From, green[3], Math.Max(2, half * 0.1f));
        // Made once and kept, because Edge places its tears by chance: a second call would give
        // another outline, and shadow, fill and veins would no longer match.
        string[] sides = [Edge(1), Edge(-1)];
        s.Shadow(sides[0] + sides[1], 0.34f, 5, new(5, 9));
        // The half whose side lies higher on the paper, with the smaller y, is the lit one.
        var up = spine.At(0.5f, 1).Y < spine.At(0.5f, -1).Y ? 1 : -1;
        var (a, b) = (spine.At(0), spine.At(1));
        for (var i = 0; i < 2; i++)
        {
            var lit = (i == 0 ? 1 : -1) == up;
            s.Path(sides[i], s.Linear(a, b, (0, green[lit ? 2 : 4]), (0.35f, green[lit ? 1 : 3]), (0.7f, green[lit ? 1 : 2]), (1, green[lit ? 2 : 3])));
            s.Inside(sides[i], () =>
            {
                var side = i == 0 ? 1 : -1;
                // Veins run to the full half width, past the edge where the leaf is narrower;
                // Inside trims them to the torn outline.
                for (var t = 0.06f; t < 0.96f; t += 0.05f) s.Stroke(spine.At(t), spine.At(Math.Min(1, t + 0.12f), side * half), green[lit ? 0 : 4], 1.1f, lit ? 0.35f : 0.3f);
                if (lit) s.Stroke(Sketch.Line(Drapery.Steps(12).Select(t => spine.At(0.15f + t * 0.6f, side * Width(0.15f + t * 0.6f) * 0.72f))), green[0], half * 0.16f, 0.32f);
            });
        }
        s.Stroke(Sketch.Line(Drapery.Steps(14).Select(t => spine.At(t * 0.97f))), green[0], Math.Clamp(half * 0.07f, 1.2f, 3), 0.75f);
        // drops
        for (var i = 0; half > 12 && i < 4; i++)
        {
            var p = spine.At(chance.Between(0.2f, 0.9f), chance.Between(-0.6f, 0.6f) * half);
            var r = chance.Between(1.6f, 3.4f);
            s.Ellipse(p.X + 0.6f, p.Y + 1, r, r, green[4], 0.4f);
            s.Ellipse(p.X, p.Y, r, r, s.Radial(p.X - r * 0.3f, p.Y - r * 0.4f, r * 1.3f, (0, "#ffffff"), (0.4f, green[0]), (1, green[2])), 0.9f);
        }

        // Widest near t = 0.38. Call it only with t below 1: there the sine of MathF.PI comes out
        // slightly negative, and its broken power is not a number. Edge adds the tip itself for
        // that reason.
        float Width(float t) => half * MathF.Pow(MathF.Sin(MathF.PI * MathF.Pow(t, 0.72f)), 0.75f);
        string Edge(int side)
        {
            var points = new List<Vector2> { spine.At(0) };
            var torn = Enumerable.Range(1, Math.Max(0, cuts)).Select(i => (i + chance.Between(-0.25f, 0.25f)) / (cuts + 1)).ToArray();
            for (var t = 0.03f; t < 1; t += 0.03f)
            {
                points.Add(spine.At(t, side * Width(t)));
                // A tear adds a point one step back and nearer the rib, which makes a notch. With
                // depth 0.35 it keeps between 0.79 and 0.615 of the width.
                if (Array.Exists(torn, cut => cut >= t && cut < t + 0.03f)) points.Add(spine.At(Math.Max(0, t - 0.03f), side * Width(t) * (1 - depth * chance.Between(0.6f, 1.1f))));
            }
            points.Add(spine.At(1));
            // Returns along the spine to close the half, so the two halves share this line.
            points.AddRange(Drapery.Steps(12).Select(t => spine.At(1 - t)));
            return Sketch.Polygon(Math.Min(3, half * 0.1f), [.. points]);
        }
    }

    /// <summary>A leaf of many leaflets. hang: how far they droop.</summary>
    static void Feather(Sketch s, Spine spine, float half, int pairs, Stuff green, float hang)
    {
        s.Shadow(Sketch.Polygon(0, [.. Drapery.Steps(10).Select(t => spine.At(t, half * 0.5f * (1 - t))), .. Drapery.Steps(10).Select(t => spine.At(1 - t, -half * 0.5f * t))]), 0.3f, 6, new(4, 9));
        s.Stroke(Sketch.Line(Drapery.Steps(14).Select(t => spine.At(t))), green[3], Math.Clamp(half * 0.06f, 1.4f, 4));
        for (var i = 1; i <= pairs; i++)
        {
            // The 0.6 keeps the last pair short of the tip, for 17 pairs at 17 / 17.6 = 0.97.
            var t = i / (pairs + 0.6f);
            var length = half * MathF.Pow(MathF.Sin(MathF.PI * (0.14f + 0.84f * t)), 0.7f) * s.Chance.Between(0.88f, 1.1f);
            foreach (var side in (int[])[-1, 1])
            {
                var root = spine.At(t);
                // One part sideways and 0.75 forward, so leaflets leave the rib at about 53
                // degrees.
                var way = Vector2.Normalize(spine.At(t, side) - root + spine.Along(t) * 0.75f);
                var lit = way.Y < 0.15f;
                var tip = root + way * length + new Vector2(0, length * hang * 0.4f);
                var aside = new Vector2(-way.Y, way.X) * length * 0.15f;
                // Raised a little while the tip is lowered, so that the leaflet arches before it
                // droops.
                var middle = Vector2.Lerp(root, tip, 0.45f) - new Vector2(0, length * hang * 0.1f);
                s.Path($"M{root.X} {root.Y}Q{middle.X + aside.X} {middle.Y + aside.Y} {tip.X} {tip.Y}Q{middle.X - aside.X} {middle.Y - aside.Y} {root.X} {root.Y}Z",
                    s.Linear(root, tip, (0, green[lit ? 2 : 4]), (0.5f, green[lit ? 1 : 3]), (1, green[lit ? 0 : 2])));
            }
        }
    }

    /// <summary>Strands that hang down. from: the ends of what they grow on, or width, where they are put; length: from and to.</summary>
    public static Piece Ivy(Joiner j)
    {
        var (s, (least, most), count) = (j.Paper(), j.Entry.Range("length"), (int)j.Entry.Number("count"));
        // Four numbers, x and y of both ends, still in units of the room. Width is laid evenly
        // around At; the pattern always matches, so the empty list is never used.
        var n = j.Entry.Has("from") ? j.Entry.Numbers("from", 4) : j.Entry.Number("width") / 2 is var half ? [j.At.X - half, j.At.Y, j.At.X + half, j.At.Y] : [];
        var green = Green(j.Entry);
        for (var i = 0; i < count; i++)
        {
            // Each strand keeps to its own share of the line: the third of five falls between 0.42
            // and 0.58.
            var t = (i + s.Chance.Between(0.1f, 0.9f)) / count;
            s.Strand(new(View.Width - n[0] - (n[2] - n[0]) * t, n[1] + (n[3] - n[1]) * t), s.Chance.Between(least, most), green);
        }
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }

    public static void Strand(this Sketch s, Vector2 from, float length, Stuff green)
    {
        var (chance, sway, size) = (s.Chance, s.Chance.Between(0, 6), s.Chance.Between(8, 12));
        // Taking off the sine of sway makes the wave start exactly at from, whatever sway is.
        Vector2 On(float down) => from + new Vector2(MathF.Sin(down / 34 + sway) * 5 - MathF.Sin(sway) * 5, down);
        // A bend about every 9 units; the added 2 give even a very short strand a line to draw.
        s.Stroke(Sketch.Line(Drapery.Steps((int)(length / 9) + 2).Select(t => On(t * length))), green[3], 1.8f);
        for (var (y, i) = (4f, 0); y < length; y += size * chance.Between(0.62f, 0.9f), i++)
        {
            // Leaves shrink down the strand, from 1.1 to 0.6 of size before chance; the outlines
            // below are in units of k, and so are their shadow and rib.
            var (p, k) = (On(y), size * (1.1f - 0.5f * y / length) * chance.Between(0.8f, 1.15f));
            var lit = i % 3;
            s.From(p.X, p.Y, () =>
            {
                s.Path("M0 0Q-0.9 0.1 -0.8 0.9Q-0.5 1.5 0 1.9Q0.5 1.5 0.8 0.9Q0.9 0.1 0 0Z", s.Shade, 0.3f, 0, new(0.2f, 0.25f));
                s.Path("M0 0Q-0.9 0.1 -0.8 0.9Q-0.5 1.5 0 1.9Q0.5 1.5 0.8 0.9Q0.9 0.1 0 0Z", s.Linear(new(-0.8f, 0), new(0.8f, 1.6f), (0, green[lit == 0 ? 0 : 1]), (0.5f, green[1 + lit / 2]), (1, green[3])));
                s.Stroke(new(0, 0.2f), new(0, 1.6f), green[0], 0.08f, 0.6f);
            }, (i % 2 == 0 ? 1 : -1) * chance.Between(20, 62), k);
        }
    }
}

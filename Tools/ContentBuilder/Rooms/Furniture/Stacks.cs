/*
 * Draws three pieces of a library from the values of a joiner's entry: a wall of books, a balcony
 * and a leaning ladder. Each method reads its numbers, takes one or two papers, paints on them and
 * returns the finished papers in a Piece together with named spots. The order of the calls is the
 * layering: what is painted later covers what came before, so moving a line changes the picture.
 * Distances along a wall and heights above the floor go through Run, which gives the points of the
 * picture. The books come from the paper's Chance, in the order in which the loops reach them.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A library's walls of books, and what it takes to reach them.</summary>
public static class Stacks
{
    /// <summary>
    /// In units of the room: how thick a board is, how wide a post is, and how far boards reach
    /// back.
    /// </summary>
    const float Board = 6, Post = 15, Deep = 26;

    /// <summary>
    /// Shelves full of books above a row of cupboards. from, to: x and z of the left and the right end. gaps: for the number of a board, from where to
    /// where in the room it stays free for things. dim: how deep it lies in the shade.
    /// </summary>
    public static Piece Wall(Joiner j)
    {
        var (from, to, s) = (new Vector2(j.Entry.Numbers("from", 2)), new Vector2(j.Entry.Numbers("to", 2)), j.Paper());
        var (run, boards, top, wood, gaps) = (new Run(s, from, to), j.Entry.Numbers("boards"), j.Entry.Number("top"), j.Wood(Stuff.Oak), j.Entry.Part("gaps"));
        var (bays, chance, whole) = ((int)j.Entry.Number("bays"), s.Chance, run.Face(0, run.Length, 0, top));
        // The distance from one post to the next. One post is taken off first because there is one
        // more post than bays: a length of 315 with 3 bays gives 100, so posts begin at 0, 100,
        // 200 and 300, and the last ends at 315.
        var bay = (run.Length - Post) / bays;
        s.Shadow(run.Level(0, run.Length, 0, -22), 0.6f, 7);
        s.Path(whole, Stuff.Shaded[3]);
        for (var i = 0; i < boards.Length; i++)
        {
            // The opening above a board ends at the underside of the next one, which is Board
            // lower than its top. The last opening ends at the top of the wall.
            var (low, high) = (boards[i], i + 1 < boards.Length ? boards[i + 1] - Board : top);
            // The numbers of a gap come in pairs of start and end. A board without an entry gets
            // an empty list, which keeps no book away.
            var free = gaps?.Has($"{i}") == true ? gaps.Numbers($"{i}").Chunk(2).ToArray() : [];
            s.Inside(run.Face(0, run.Length, low, high), () =>
            {
                s.Path(whole, Stuff.Teal[4].Mix(Stuff.Teal[3], 0.5f));
                s.Path(run.Level(-60, run.Length + 60, low, Deep), wood[2].Mix(wood[3], 0.4f));
                s.Path(run.Level(-60, run.Length + 60, high, Deep), wood[4]);
                // Books fill the width between two posts. Their room is capped at 46, so that a
                // high opening does not get giant books; at most 0.93 of that is used, about 43.
                for (var b = 0; b < bays; b++) Fill(b * bay + Post, (b + 1) * bay, low, Math.Min(high - low, 46), free);
                s.Shadow(run.Face(-20, run.Length + 20, high - 9, high + 20), 0.75f, 6);
            });
        }
        gaps?.End();
        s.Path(run.Face(0, run.Length, 0, boards[0]), wood[3]);
        // Two doors to a bay. The whole-number division picks the bay and the remainder the half:
        // with a bay of 100, door 3 begins at 100 + 15 + 42.5 = 157.5 and ends at 200, where the
        // next post begins.
        for (var door = 0; door < bays * 2; door++) run.Panel(door / 2 * bay + Post + door % 2 * (bay - Post) / 2, (bay - Post) / 2, boards[0], wood);
        foreach (var height in boards) run.Ledge(height - Board, height, wood);
        // Posts come after books and boards, because they hide the ends of both. The loop runs to
        // bays inclusive for the closing post at the right.
        for (var b = 0; b <= bays; b++)
        {
            var way = b * bay;
            s.Shadow(run.Face(Math.Max(0, way - 4), Math.Min(run.Length, way + Post + 2), 0, top), 0.6f, 3);
            s.Path(run.Face(way, way + Post, 0, top), run.Round(way, way + Post, wood));
            foreach (var flute in (float[])[0.3f, 0.5f, 0.7f]) s.Stroke(run.At(way + Post * flute, boards[0] + 8), run.At(way + Post * flute, top), wood[4], 1.2f, 0.4f);
            s.Path(run.Face(way - 1, way + Post + 1, boards[0] - 8, boards[0] + 3, radius: 2), run.Round(way - 1, way + Post + 3, Stuff.Brass));
        }
        run.Ledge(0, 9, wood);
        s.Shadow(whole, j.Entry.Number("dim", 0), 0);
        // A spot has the same number as its board, which is also the key in gaps. The height in
        // the picture is fixed only if both ends have the same z; otherwise the board slants in
        // perspective and no single y would fit it.
        var spots = boards.Index().ToDictionary(b => $"{b.Index}", b => new Spot(Resting.Stand, from.Y == to.Y ? run.At(0, b.Item).Y : null));
        spots[""] = new(Resting.Wall);
        return new() { Back = s.Finish(), Spots = spots, Shows = ["Book", "Bookcase"] };

        // Works of several volumes: books of all colours side by side would be noise, in which nothing could be found.
        void Fill(float way, float end, float low, float room, float[][] free)
        {
            // Each turn places one work. It has at least one volume and each volume moves way on,
            // so the loop comes to an end.
            while (way < end)
            {
                // Drawn once for a work, so that its volumes share colour, thickness and height.
                var (cloth, thick, tall) = (Books.Binding(chance), chance.Between(5.5f, 10), room * chance.Between(0.66f, 0.93f));
                var (label, volumes) = (chance.Next() < 0.55f, (int)chance.Between(1, 5.5f));
                for (var i = 0; i < volumes; i++, way += thick + 0.3f)
                {
                    // Gaps are given in x of the room, which runs against the x of the picture, so
                    // the middle of the book is mirrored back before the comparison.
                    var x = View.Width - run.At(way + thick / 2, low).X;
                    // A book may stand out 3 past the end, since the post painted later covers
                    // that. Skipping still runs the step of the loop, so a gap stays as wide as
                    // the books left out.
                    if (way + thick > end + 3 || free.Any(gap => x > gap[0] && x < gap[^1])) continue;
                    s.Path(run.Face(way, way + thick, low, low + tall, 3, 2), run.Round(way, way + thick, cloth));
                    foreach (var band in (float[])[0.12f, 0.82f, 0.89f])
                        s.Path(run.Face(way + 0.4f, way + thick - 0.4f, low + tall * band, low + tall * band + 1.1f, 3), Stuff.Brass[1], 0.7f);
                    if (label) s.Path(run.Face(way + thick * 0.22f, way + thick * 0.78f, low + tall * 0.52f, low + tall * 0.72f, 3, 1.5f), Stuff.Cream[1], 0.55f);
                }
            }
        }
    }

    /// <summary>A balcony above the eye. along: x and z of each corner of its edge, from the left to the right.</summary>
    public static Piece Gallery(Joiner j)
    {
        const float Rail = 58, Beam = 18;
        var (corners, height, wood) = (j.Entry.Numbers("along"), j.Entry.Number("height"), j.Wood(Stuff.Oak));
        // Two papers: the shaded underside goes to the back, the beam, balusters and rail to the
        // front.
        var (under, s, brass) = (j.Paper(), j.Paper(), Stuff.Brass);
        foreach (var run in Run.Along(s, corners))
        {
            under.Shadow(run.Face(0, run.Length, height - Beam - 20, height, 40), 0.6f, 10);
            under.Path(run.Level(0, run.Length, height - Beam, 45), wood[4]);
            // Rounding down and then dividing the length evenly puts a baluster at both ends, at
            // least 21 apart: a length of 100 gives 4 steps of 25 and 5 balusters.
            var count = (int)(run.Length / 21);
            for (var i = 0; i <= count; i++) Baluster(run, run.Length * i / count);
            run.Ledge(height + Rail - 6, height + Rail, wood);
            run.Ledge(height - Beam, height, wood);
            for (var way = 4f; way < run.Length - 6; way += 12) s.Path(run.Face(way, way + 6, height - Beam + 3, height - Beam + 9, radius: 1), brass[1], 0.75f);
            foreach (var way in (float[])[0, run.Length])
            {
                // k is how much one unit of height measures in the picture at this end. The post
                // is drawn in units of the room around its foot and scaled by it, so it shrinks
                // with distance.
                var (foot, k) = (run.At(way, height), (run.At(way, 0).Y - run.At(way, 1).Y));
                s.From(foot.X, foot.Y, () =>
                {
                    s.Path(Sketch.Rect(-5.5f, -Rail - 4, 11, Rail + Beam + 6, 2), s.Across(-6, 6, (0, wood[0]), (0.3f, wood[1]), (1, wood[3])));
                    s.Knob(0, -Rail - 9, 6, 6, brass[0], brass[3], 1.5f);
                    s.Knob(0, Beam + 5, 4, 5, brass[0], brass[3]);
                }, scale: k);
            }
        }
        return new()
        {
            Back = under.Finish(), Front = s.Finish(),
            Spots = { ["in"] = new(Resting.Stand, null, true), ["rail"] = new(Resting.Stand), [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) },
        };

        void Baluster(Run run, float way)
        {
            var foot = run.At(way, height);
            s.From(foot.X, foot.Y, () =>
            {
                // It reaches from the foot to 4 below the top of the rail. The rail is 6 thick and
                // painted afterwards, so it covers the last 2.
                var turned = $"M-2.6 0V-4Q-0.6 -6 -3.4 -14Q-4 -19 -1.4 -30V{8 - Rail}L-2.6 {4 - Rail}H2.6L1.4 {8 - Rail}V-30Q4 -19 3.4 -14Q0.6 -6 2.6 -4V0Z";
                s.Shadow(turned, 0.6f, 1.5f, new(2, 0));
                s.Path(turned, s.Across(-4, 4, (0, wood[0]), (0.4f, wood[1]), (1, wood[3])));
            }, scale: run.At(way, 0).Y - run.At(way, 1).Y);
        }
    }

    /// <summary>A ladder on wheels that leans against shelves at z, from x at its foot.</summary>
    public static Piece Ladder(Joiner j)
    {
        var (x, z, top, wood, s) = (-j.Entry.Number("x"), j.Entry.Number("z"), j.Entry.Number("top"), j.Wood(Stuff.Honey), j.Paper());
        // One scale, that of the shelves, serves for the thickness of all parts, although the foot
        // stands nearer.
        var k = s.Scale(z);
        foreach (var side in (float[])[-1, 1]) s.Shadow(Sketch.Polygon(0, On(side, 1), On(side, 1) + new Vector2(9, 0), s.At(x + side * 22 + 22, 0, z), s.At(x + side * 22 + 14, 0, z)), 0.5f, 4);
        // The step is a share of the height that always makes 30 units: for a top of 240 it is
        // 0.125, with rungs at 24, 54, 84 and so on. They come before the sides, which cover their
        // ends.
        for (var t = 0.1f; t < 0.95f; t += 30 / top) Spar(On(-1, t), On(1, t), 5);
        foreach (var side in (float[])[-1, 1])
        {
            Spar(On(side, 0.02f), On(side, 1), 6.5f);
            foreach (var t in (float[])[0.01f, 1]) s.Knob(On(side, t).X, On(side, t).Y, 5.5f * k, 5.5f * k, Stuff.Brass[0], Stuff.Brass[3], 2);
        }
        // The distance is that of the foot, 60 nearer than the shelves.
        return new() { Back = s.Finish(), Distance = z - 60, Shows = ["Ladder"], Spots = { ["rung"] = new(Resting.Stand), [""] = new(Resting.Wall) } };

        // A point on one side of the ladder, with t from 0 at the foot to 1 at the top. The lean
        // lies in z: with shelves at 300 the foot is at 240, the middle at 270 and the top at 300.
        Vector2 On(float side, float t) => s.At(x + side * 22, top * t, z - 60 * (1 - t));
        void Spar(Vector2 a, Vector2 b, float thick)
        {
            // The dark stroke comes first, then a narrower light one shifted to the upper left,
            // which leaves a shaded edge at the lower right.
            s.Stroke(a, b, wood[3], thick * k);
            s.Stroke(a - Vector2.One * 1.5f, b - Vector2.One * 1.5f, wood[1], thick * k * 0.55f);
        }
    }
}

/*
 * Draws single envelopes and the heaps made of them. Envelope paints one around the origin with
 * random paper, wax and face; Fallen turns it first and flattens it afterwards, so that it looks
 * laid down whichever way it points, and needs a squash above 0. Loose, Hill and Bag read their
 * measures from the entry and scatter such letters, where each later one covers those before it.
 * Bag also splits its work over two sheets, one behind and one in front of what is put in.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Letters by the handful and by the hill.</summary>
public static class Letters
{
    static readonly (Hue Light, Hue Dark)[] papers =
        [("#fff8e2", "#ecd0a2"), ("#fff1cf", "#e0b884"), ("#fdf6ea", "#d8c4b8"), ("#f8dcb8", "#cf9d78"), ("#dfe9ea", "#a9b6bd"), ("#f7d3c8", "#cf9a94")];
    static readonly Hue[] waxes = ["#c4384a", "#2c8884", "#7c4c98", "#d08428"];

    /// <summary>An envelope around the origin: its back with a seal, or its front with a stamp.</summary>
    /// <param name="shade">How far from the light it lies, from 0 to 1.</param>
    public static void Envelope(this Sketch s, float width, float shade = 0)
    {
        // w and h are half the width and half the height: an envelope 100 wide is 62 high.
        var (chance, w, h) = (s.Chance, width / 2, width * 0.31f);
        // The power favours the front of the list: the first paper comes up about one time in
        // three, the last about one in nine. The index relies on Next staying below 1.
        var (light, dark) = papers[(int)(MathF.Pow(chance.Next(), 1.6f) * papers.Length)];
        (light, dark) = (light.Mix(s.Shade, shade * 0.55f), dark.Mix(s.Shade, shade * 0.6f));
        var (face, wax) = (Sketch.Rect(-w, -h, 2 * w, 2 * h, width * 0.03f), waxes[(int)(chance.Next() * waxes.Length)].Mix(s.Shade, shade * 0.5f));
        s.Shadow(face, 0.42f, width * 0.03f, new(width * 0.03f, width * 0.05f));
        s.Path(face, s.Linear(new(-w, -h), new(w * 0.6f, h), (0, light), (1, dark)));
        // Half of the envelopes show their back. Fold, creases, flap and seal are painted in that
        // order, as each lies on the one before.
        if (chance.Next() < 0.5f)
        {
            s.Path($"M{-w} {h}L{-w * 0.12f} {-h * 0.1f}H{w * 0.12f}L{w} {h}Z", light, 0.45f);
            s.Stroke($"M{-w} {h}L0 {-h * 0.2f}L{w} {h}", dark.Mix(s.Shade, 0.3f), width * 0.014f, 0.5f);
            var flap = $"M{-w} {-h}H{w}L{w * 0.1f} {h * 0.22f}Q0 {h * 0.36f} {-w * 0.1f} {h * 0.22f}Z";
            s.Shadow(flap, 0.3f, width * 0.018f, new(0, width * 0.02f));
            s.Path(flap, s.Down(-h, h * 0.3f, (0, light), (1, light.Mix(dark, 0.5f))));
            // Not every back has a seal; together with the choice above, about 31 in 100 envelopes
            // get one.
            if (chance.Next() < 0.62f) s.Knob(0, h * 0.16f, width * 0.075f, width * 0.075f, wax.Mix("#ffffff", 0.3f), wax.Mix(s.Shade, 0.25f), width * 0.02f);
            return;
        }
        // The front uses the wax colour for its stamp.
        s.Path(Sketch.Rect(-w * 0.86f, -h * 0.76f, w * 0.3f, h * 0.56f, 1), wax, 0.85f);
        s.Ellipse(-w * 0.71f, -h * 0.48f, w * 0.08f, h * 0.14f, light, 0.8f);
        s.Stroke($"M{-w * 0.5f} {-h * 0.5f}q{w * 0.1f} {-h * 0.2f} {w * 0.2f} 0t{w * 0.2f} 0", dark.Mix(s.Shade, 0.4f), width * 0.012f, 0.6f);
        foreach (var (y, to) in ((float, float)[])[(0.05f, 0.7f), (0.32f, 0.55f), (0.59f, 0.62f)])
            s.Stroke(new(-w * 0.2f, h * y), new(w * to, h * y), dark.Mix(s.Shade, 0.55f), width * 0.018f, 0.6f);
    }

    /// <summary>An envelope that lies somewhere, seen from the side.</summary>
    public static void Fallen(this Sketch s, float x, float y, float width, float turn, float squash = 0.72f, float shade = 0) =>
        s.From(x, y, () => s.From(0, 0, () => s.Envelope(width, shade), turn), 0, squash, 1 / squash);

    /// <summary>Some letters that lean on one another, and hide the foot of what stands behind them. size: how wide one is. spread: how far they lie apart.</summary>
    public static Piece Loose(Joiner j)
    {
        var (count, size, (rx, ry), s) = ((int)j.Entry.Number("count"), j.Entry.Number("size"), j.Entry.Has("spread") ? j.Entry.Range("spread") : (20, 8), j.Paper());
        for (var i = 0; i < count; i++)
        {
            // along runs evenly from -1 to 1. A single letter is put in the middle, as count - 1
            // would be zero.
            var along = count == 1 ? 0 : (float)i / (count - 1) * 2 - 1;
            // Every second letter changes sides and moves inwards, so that the pile isn't laid in
            // one sweep. Five letters with a spread of 20 lie at -20, 7, 0, -7 and 20.
            s.Fallen(View.Width - j.At.X + along * rx * (i % 2 == 0 ? 1 : -0.7f), j.At.Y - size * 0.2f + s.Chance.Between(-ry, ry), size * s.Chance.Between(0.85f, 1.1f), s.Chance.Between(-38, 38));
        }
        return new() { Back = s.Finish() };
    }

    /// <summary>
    /// A hill of letters. along: x and y of its ridge, from the left to the right; foot: how low it reaches. size: how wide a letter is at its foot.
    /// lit: the x where the light meets it.
    /// </summary>
    public static Piece Hill(Joiner j)
    {
        // Mirroring turns the order of the ridge around, and Reverse puts it back to rising x, on
        // which left, right and Part depend. The ridge needs at least two points.
        var (points, foot, size, lit, s) = (j.Entry.Numbers("along").Chunk(2).Select(p => new Vector2(View.Width - p[0], p[^1])).Reverse().ToArray(),
            j.Entry.Number("foot"), j.Entry.Number("size"), View.Width - j.Entry.Number("lit"), j.Paper());
        var (left, right, top) = (points[0].X, points[^1].X, points.Min(p => p.Y));
        var under = Sketch.Polygon(30, [.. points, new(right - 10, foot), new(left + 10, foot)]);
        s.Shadow(under, 0.7f, 12, new(10, 10));
        // This darker body fills the gaps that the letters leave.
        s.Path(under, Stuff.Cream[4]);
        // Rows go from the top down, so that lower letters cover the upper ones.
        for (var y = top; y < foot; y += size * 0.17f)
        {
            // near is 0 at the highest point and 1 at the foot. With a size of 100, letters grow
            // from 55 to 100 on the way, as if the foot were closer.
            var near = (y - top) / (foot - top);
            var width = size * (0.55f + 0.45f * near);
            // The random start keeps the rows from lining up, and a step of about half a width
            // makes neighbours overlap.
            for (var x = left + s.Chance.Between(0, width * 0.5f); x < right; x += width * 0.52f)
            {
                var ridge = Ridge(x);
                // Rows begin at the highest point of the whole ridge, so places that are still
                // above the hill at this x are left out.
                if (y < ridge + 4) continue;
                // Shade grows with the distance from lit and towards the foot, and is less just
                // under the ridge. Halfway down and 210 away from lit it is 0.5 - 0.12 + 0.08 +
                // 0.06 = 0.52 deep inside, but 0.34 near the ridge.
                var away = Math.Clamp(MathF.Abs(x - lit) / 420 - 0.12f + (y - ridge < width * 0.5f ? -0.1f : 0.08f) + near * 0.12f, 0, 0.85f);
                s.Fallen(x + s.Chance.Between(-8, 8), y + s.Chance.Between(-4, 4), width * s.Chance.Between(0.86f, 1.12f), Slope(x) * 0.6f + s.Chance.Between(-46, 46),
                    s.Chance.Between(0.55f, 0.85f), away);
            }
        }
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Envelope"], Spots = { [""] = new(Resting.Wall), ["in"] = new(Resting.Stand), ["lie"] = new(Resting.Lie) } };

        // Finds the stretch of ridge that holds x. The limits cover an x before the first point,
        // where the search gives -1, and keep i + 1 a valid index at the end.
        int Part(float x) => Math.Clamp(Array.FindLastIndex(points, p => p.X <= x), 0, points.Length - 2);
        // The pattern matches every number and only gives the index a name, so the 0 is not
        // reached. From (0, 100) to (200, 200), x = 50 gives 125; beyond the ends the height stays
        // that of the end point.
        float Ridge(float x) => Part(x) is var i ? float.Lerp(points[i].Y, points[i + 1].Y, Math.Clamp((x - points[i].X) / (points[i + 1].X - points[i].X), 0, 1)) : 0;
        // In degrees, as turns are: the same stretch gives about 27, of which a letter takes 0.6.
        float Slope(float x) => Part(x) is var i ? MathF.Atan2(points[i + 1].Y - points[i].Y, points[i + 1].X - points[i].X) * 180 / MathF.PI : 0;
    }

    /// <summary>A mail bag full of letters. size: its height. burst: whether its seam has opened.</summary>
    public static Piece Bag(Joiner j)
    {
        // The outline has its foot near 0 and its rim at -84; it serves both as the shape of the
        // cloth and as the clip for what is painted on it.
        const string Body = "M-34 -84C-54 -58 -58 -14 -49 -3Q-56 5 -44 4Q0 11 45 4Q57 5 50 -3C58 -16 54 -58 34 -84Q0 -70 -34 -84Z";
        // The bag is drawn as if its size were 100, so a size of 150 scales everything by 1.5.
        var (size, cloth, band, burst) = (j.Entry.Number("size") / 100, j.Wood("cloth", Stuff.Honey), j.Wood("band", Stuff.Teal), j.Entry.Flag("burst"));
        var (back, s) = (j.Paper(), j.Paper());
        back.From(View.Width - j.At.X, j.At.Y, () =>
        {
            back.Ellipse(14, 2, 64, 12, back.Shade, 0.7f, 5);
            back.Ellipse(0, -88, 42, 13, cloth[2]);
            back.Ellipse(0, -87, 35, 9, cloth[4]);
            // Nine letters fan out from -26 to 26, the middle one 6 higher than the outer ones.
            // The cloth on the other sheet hides their lower parts.
            for (var i = 0; i < 9; i++) back.From(-26 + i * 6.5f, -92 + MathF.Abs(i - 4) * 1.5f, () => back.Envelope(30), back.Chance.Between(-75, 75));
        }, scale: size);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Path(Body, s.Radial(-20, -52, 82, (0, cloth[0].Mix(cloth[1], 0.5f)), (0.45f, cloth[1]), (0.8f, cloth[2]), (1, cloth[3])));
            // Weave, bands, folds and shade run past the outline on purpose and are cut off here.
            s.Inside(Body, () =>
            {
                for (var i = 0; i < 26; i++) s.Stroke($"M-58 {i * -3.4f}q58 12 116 0M{i * 4 - 52} -86v96", cloth[3], 0.5f, 0.16f);
                s.Stroke("M-56 -40Q0 -26 56 -40", band[2], 9, 0.85f);
                s.Stroke("M-56 -30Q0 -16 56 -30", band[2], 2, 0.85f);
                foreach (var fold in (string[])["M-26 -78Q-32 -50 -22 -30", "M22 -80Q34 -60 30 -36", "M2 -76Q8 -58 4 -46"]) s.Stroke(fold, cloth[4], 2.2f, 0.35f);
                s.Shadow("M-52 -82Q0 -60 52 -82v12Q0 -50 -52 -70Z", 0.5f, 3);
            });
            // The tear comes after the clip has ended, so its letters may hang out over the edge
            // of the bag.
            if (burst)
            {
                s.Path("M-14 -34Q6 -52 30 -30Q40 -14 34 4H-8Q-22 -14 -14 -34Z", cloth[4]);
                // Three rows of five: i % 5 is the column and i / 5, a whole number, the row. Each
                // row lies 13 lower and 4 further right.
                for (var i = 0; i < 15; i++) s.Fallen(4 + i % 5 * 7 + i / 5 * 4 - 4, -22 + i / 5 * 13, 25, s.Chance.Between(-60, 60), 0.8f, 0.12f);
                s.Stroke("M-14 -34Q6 -52 30 -30", cloth[0], 3, 0.9f);
            }
            s.Stroke("M-38 -86Q-37 -74 0 -73Q37 -74 38 -86", s.Across(-44, 44, (0, cloth[0]), (0.5f, cloth[1]), (1, cloth[3])), 10);
            // The rivets follow the curve of the hem: the middle one is at -75, the outer ones at
            // -81.75.
            for (var i = -3; i <= 3; i++) s.Knob(i * 10.5f, -75 - i * i * 0.75f, 2.3f, 2.3f, Stuff.Brass[0], Stuff.Brass[3], 0.5f);
        }, scale: size);
        return new()
        {
            Back = back.Finish(), Front = s.Finish(), Shows = ["Sack", "Envelope"],
            Spots = { ["in"] = new(Resting.Stand, j.At.Y - 70 * size, true), ["front"] = new(Resting.Wall) },
        };
    }
}

/*
 * Paints a railway hall and the things that hang or drift in it, each as a Piece built on its own
 * Sketch. Vault works in room coordinates and sends its points through At, with Scale for the
 * widths of lines, so that everything shrinks with distance. Gantry, Bunting and Steam are drawn
 * flat, with entry x values mirrored by subtracting them from View.Width. In all of them the order
 * of painting decides what covers what, so steps can't be swapped freely.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A hall of iron and glass, and what the railway has put up in it.</summary>
public static class TrainShed
{
    /// <summary>
    /// Far mixes iron, brick and brass toward this colour with distance, and it also lies as a haze
    /// over the far end of the floor.
    /// </summary>
    static readonly Hue mist = "#f4ecc8";

    /// <summary>
    /// Two walls and a glass vault that springs from them at the height top, closed by a fan of glass. It leaves out the floor, which is drawn
    /// before it. ribs: the distances of its arches, of which the first is its far end.
    /// </summary>
    public static Piece Vault(Joiner j)
    {
        // Near is the distance at which walls and glazing bars end on the viewer's side. Girder is
        // how deep an arch is, from its outer curve at the glass to its inner one.
        const float Near = 300, Girder = 52;
        // The ribs must run from far to near: the first sets the far end, windows take their width
        // from the difference of neighbours, and each arch is painted over those behind it.
        var ((x0, x1), spring, ribs, iron, s) = (j.Width, j.Entry.Number("top"), j.Entry.Numbers("ribs"), j.Wood(Stuff.Teal), j.Paper());
        var (middle, radius, far) = ((x0 + x1) / 2, (x1 - x0) / 2, ribs[0]);
        // hub is the centre of the glass fan, ground the y where the floor meets the far end, and
        // reach the vault's radius as drawn at that distance.
        var (hub, ground, reach) = (s.At(middle, spring, far), s.At(0, 0, far).Y, radius * s.Scale(far));
        var sky = Sketch.Rect(-View.Margin, 0, Stage.Whole.Width, ground);

        s.Path(sky, s.Radial(hub.X - 120, hub.Y, 1150, (0.06f, "#fff0b8"), (0.2f, "#ffd8a0"), (0.31f, "#98d4cc"), (0.5f, "#50acd0"), (1, "#3878b8")));
        for (var i = 0; i < 26; i++)
            s.Ellipse(s.Chance.Between(-View.Margin, View.Width), s.Chance.Between(0, 300), s.Chance.Between(50, 130), s.Chance.Between(10, 26), "#fffaf0", 0.4f, 9);
        Fan();
        // The bars at 0 and 48 are left out because the beams on the walls lie there. Each fourth
        // bar is a heavy one, among them number 24 at the crown.
        for (var i = 1; i < 48; i++) Along(i / 48f, i % 4 == 0 ? 5 : 1.3f);
        foreach (var x in (float[])[x0, x1]) Wall(x);
        // The haze goes over the far wall ends but under the arches, which bring their own fading
        // from Far.
        s.Ellipse(hub.X, ground + 14, reach * 1.3f, 46, mist, 0.7f, 22);
        foreach (var z in ribs) Rib(z);
        return new() { Back = s.Finish(), IsGround = true, Shows = ["Window"], Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };

        // turn: from 0 to 1 between the walls. inwards: how far below the glass.
        Vector2 On(float turn, float z, float inwards = 0) =>
            s.At(middle + MathF.Cos(turn * MathF.PI) * (radius - inwards), spring + MathF.Sin(turn * MathF.PI) * (radius - inwards), z);
        // Joins 65 points from On. A turn of 0 lies on the wall at x1, 0.5 at the crown and 1 at
        // x0, all at the height spring or above it.
        string Arch(float z, float inwards) => Sketch.Line(Enumerable.Range(0, 65).Select(i => On(i / 64f, z, inwards)));
        // Up to a distance of 750 a colour stays as it is. Beyond that mist is added: with far at
        // 3000, something at 3000 gets 2250 / 3000 * 0.55, or about 0.41.
        Hue Far(Hue colour, float z) => colour.Mix(mist, Math.Clamp((z - 750) / far * 0.55f, 0, 1));
        void Along(float turn, float width)
        {
            // These two points only direct the gradient. It ends at 700, where Far no longer adds
            // mist, though the bar itself goes on to Near.
            var (from, to) = (On(turn, far), On(turn, 700));
            // The width is measured in turn and not in drawing units, so a bar tapers with the
            // perspective: 5 makes 0.002 of a turn to each side.
            s.Path(Sketch.Polygon(0, On(turn - width * 0.0004f, far), On(turn + width * 0.0004f, far), On(turn + width * 0.0004f, Near), On(turn - width * 0.0004f, Near)),
                s.Linear(from, to, (0, Far(iron[2], far)), (1, iron[3])));
        }
        void Fan()
        {
            Hue[] stains = ["#ffb840", "#48b8c0", "#f87060"];
            for (var i = 0; i < 24; i++)
            {
                var (from, to) = (i / 24f, (i + 1) / 24f);
                // Coloured panes fill the outer 0.22 of the radius. From there to 0.52 nothing is
                // filled, so the sky shows through.
                s.Path(Sketch.Polygon(0, On(from, far), On(to, far), On(to, far, radius * 0.22f), On(from, far, radius * 0.22f)), stains[i % 3], 0.9f);
                // The whole-number division pairs the wedges: two at an opacity of 0.2, the next
                // two at 0.6, and so on.
                s.Path(Sketch.Polygon(0, On(from, far, radius * 0.52f), On(to, far, radius * 0.52f), hub), stains[0], i / 2 % 2 * 0.4f + 0.2f);
                s.Stroke(On(from, far), On(from, far, radius * (i % 2 == 0 ? 0.85f : 0.52f)), Far(iron[2], far), i % 2 == 0 ? 3 : 1.5f);
            }
            foreach (var part in (float[])[0.22f, 0.52f, 0.85f]) s.Stroke(Arch(far, radius * part), Far(iron[2], far), 4);
            // Far hills seen through the end of the hall. The steps of each outline add up to
            // twice reach, as 1.3 + 0.7 in the next one, so they end at the opposite wall.
            s.Path($"M{hub.X - reach} {ground}v-50q{reach * 0.5f} -50 {reach} -6q{reach * 0.6f} -60 {reach} -14V{ground}Z", "#b8a8c8", 0.9f, 1);
            s.Path($"M{hub.X - reach} {ground}v-14q{reach * 0.7f} -34 {reach * 1.3f} -6q{reach * 0.4f} -26 {reach * 0.7f} -8V{ground}Z", "#88c090", 1, 1);
            s.Stroke(On(0, far), On(1, far), Far(iron[2], far), 12);
            s.Stroke(Sketch.Line(On(0, far), On(1, far)), mist, 5, 0.9f, [0.1f, 11]);
        }
        void Wall(float x)
        {
            var (from, to) = (s.At(x, 0, far).X, s.At(x, 0, 700).X);
            // The bands are laid over one another: cream for the full height, brick on its lower
            // 110, a ledge on the brick, and after the windows the iron beam from which the vault
            // rises.
            Band(0, spring, Stuff.Cream, 1);
            Band(0, 110, Stuff.Brick, 1);
            for (var y = 14; y < 110; y += 14) s.Stroke(s.At(x, y, far * 0.7f), s.At(x, y, Near), Stuff.Brick[3], 1.2f, 0.4f);
            Band(110, 122, Stuff.Cream, 0);
            // One window between each two ribs, so a single rib gives none. Ribs at 2000 and 1600
            // put its centre at 1800 and make it reach 108 to each side.
            for (var i = 1; i < ribs.Length; i++)
            {
                var (z, half) = ((ribs[i - 1] + ribs[i]) / 2, (ribs[i - 1] - ribs[i]) * 0.27f);
                // Goes up the far side, over 13 points of an arch and down the near side. The arch
                // begins at spring - 125 and rises 70, and the window bars below use the same
                // heights.
                var pane = Sketch.Polygon(0, [s.At(x, 150, z + half), .. Enumerable.Range(0, 13).Select(k =>
                    s.At(x, spring - 125 + 70 * MathF.Sin(k * MathF.PI / 12), z + half * MathF.Cos(k * MathF.PI / 12))), s.At(x, 150, z - half)]);
                // The frame is stroked first, so that the pane hides its inner half and 9 of the
                // 18 remain around it.
                s.Stroke(pane, Far(Stuff.Brick[2], z), 18 * s.Scale(z));
                s.Path(pane, s.Down(s.At(0, spring, z).Y, s.At(0, 150, z).Y, (0, "#90d4dc"), (1, "#fff4c0")));
                s.Stroke(Sketch.Line(s.At(x, 150, z), s.At(x, spring - 55, z)) + Sketch.Line(s.At(x, spring - 125, z + half), s.At(x, spring - 125, z - half)),
                    Far(iron[3], z), 4 * s.Scale(z));
            }
            Band(spring - 30, spring + 8, iron, 2);

            // The near end takes the next tone after tone, so tone can be 3 at most with five
            // tones.
            void Band(float low, float high, Stuff stuff, int tone) =>
                s.Path(Sketch.Polygon(0, s.At(x, low, far), s.At(x, high, far), s.At(x, high, Near), s.At(x, low, Near)),
                    s.Across(from, to, (0, Far(stuff[tone], far)), (1, stuff[tone + 1])));
        }
        void Rib(float z)
        {
            var (k, dark, lit) = (s.Scale(z), Far(iron[3], z), Far(iron[1], z));
            // The odd points lie on the inner curve and the even ones on the outer, which makes a
            // zigzag of 80 struts. The curves come afterwards and cover its ends.
            s.Stroke(Sketch.Line(Enumerable.Range(0, 81).Select(i => On(i / 80f, z, i % 2 * Girder))), dark, 5 * k);
            s.Stroke(Arch(z, 0), dark, 13 * k);
            // A second inner curve, 14 farther away, gives the girder its thickness.
            s.Stroke(Arch(z + 14, Girder), Far(iron[4], z), 13 * k);
            s.Stroke(Arch(z, Girder), Far(iron[2], z), 12 * k);
            s.Stroke(Arch(z, Girder - 4), lit, 2.5f * k);
            s.Stroke(Arch(z, Girder + 1), Far(Stuff.Brass[1], z), 4 * k, 1, [0.1f, 26 * k]);
            // The columns stand midway between the feet of the outer and inner curves. The shaft
            // is drawn first, so that base and collars can close round it.
            foreach (var x in (float[])[x0 + Girder / 2, x1 - Girder / 2])
            {
                Drum(17, 0, spring, iron);
                Drum(27, 0, 90, iron);
                Drum(23, 90, 102, Stuff.Brass);
                Drum(25, spring - 44, spring - 14, Stuff.Brass);
                Drum(38, spring - 16, spring + 4, iron);

                void Drum(float half, float low, float high, Stuff stuff)
                {
                    // Only the upper left corner goes through At; width and height are multiplied
                    // by k, which keeps the column upright and flat to the viewer.
                    var a = s.At(x - half, high, z);
                    s.Path(Sketch.Rect(a.X, a.Y, 2 * half * k, (high - low) * k, 5 * k),
                        s.Across(a.X, a.X + 2 * half * k, (0, Far(stuff[2], z)), (0.25f, Far(stuff[1], z)), (0.6f, Far(stuff[3], z)), (1, Far(stuff[4], z))));
                }
            }
        }
    }

    /// <summary>A girder that hangs across the hall, in units of the room. signals: the x of each that stands on it.</summary>
    public static Piece Gantry(Joiner j)
    {
        const float High = 30;
        var ((left, right), y, iron, s, glows) = (j.Entry.Range("x"), j.Entry.Number("y"), Stuff.Teal, j.Paper(), new List<Glow>());
        // Mirroring swaps the ends, so right becomes x0 and x0 stays the smaller.
        var (x0, x1) = (View.Width - right, View.Width - left);
        foreach (var x in (float[])[x0 + 20, x1 - 20]) s.Stroke(new(x, -10), new(x, y), iron[4], 4);
        foreach (var (i, at) in j.Entry.Numbers("signals").Index())
        {
            // Lamp and arm change together: even signals are red and pass 0 to From, odd ones are
            // green and pass -40.
            Hue lamp = i % 2 == 0 ? "#ff6050" : "#70f0a0";
            s.Path(Sketch.Rect(View.Width - at - 4, y - 92, 8, 94, 3), s.Across(View.Width - at - 4, View.Width - at + 4, (0, Stuff.Cream[0]), (1, Stuff.Cream[3])));
            s.Knob(View.Width - at, y - 96, 6, 7, Stuff.Red[0], Stuff.Red[3]);
            s.From(View.Width - at, y - 72, () =>
            {
                s.Path(Sketch.Rect(0, -7, 58, 14, 3), s.Down(-7, 7, (0, Stuff.Red[1]), (1, Stuff.Red[2])));
                s.Path(Sketch.Rect(40, -7, 8, 14), Stuff.Cream[0]);
                s.Ellipse(0, 0, 11, 11, iron[4]);
                s.Knob(0, 0, 7, 7, "#ffffff", lamp);
            }, i % 2 * -40);
            // The glow takes at as the entry has it, unlike the shapes above, which take the
            // mirrored x.
            glows.Add(new(at, y - 72, 36, lamp, 0.6f));
        }
        // The bays are stretched to fit: a span of 200 gives 6 bays of 33.3. The span must be at
        // least High for there to be one.
        var count = (int)((x1 - x0) / High);
        // Two zigzags, half a period apart, cross in each bay. The rails drawn next cover their
        // ends and the feet of the signal posts.
        foreach (var first in (int[])[0, 1])
            s.Stroke(Sketch.Line(Enumerable.Range(0, count + 1).Select(i => new Vector2(x0 + (x1 - x0) * i / count, y + 3 + (i + first) % 2 * High))), iron[3 + first], 3.5f);
        foreach (var top in (float[])[y, y + High]) s.Path(Sketch.Rect(x0 - 6, top - 1, x1 - x0 + 12, 9, 3), s.Down(top, top + 8, (0, iron[1]), (0.4f, iron[3]), (1, iron[4])));
        return new() { Back = s.Finish(), Glows = glows, Spots = { [""] = new(Resting.Wall), ["top"] = new(Resting.Stand, y), ["below"] = new(Resting.Hang) } };
    }

    /// <summary>Pennants on a string, in units of the room. from: x and y of both ends, and how far it sags. gap: an x where one is missing.</summary>
    public static Piece Bunting(Joiner j)
    {
        Stuff[] cloths = [Stuff.Red, Stuff.Cream, Stuff.Brass, Stuff.Blue];
        var (n, gap, s) = (j.Entry.Numbers("from", 5), View.Width - j.Entry.Number("gap"), j.Paper());
        // About one pennant for each 40 between the ends: 410 gives 10. Ends no more than 20 apart
        // give none, and only the string is drawn.
        var count = MathF.Round(MathF.Abs(n[2] - n[0]) / 40);
        for (var i = 0; i < count; i++)
        {
            // Each pennant leaves 0.08 of its share of the string free at both sides, which parts
            // it from its neighbours.
            var (a, b, cloth) = (On((i + 0.08f) / count), On((i + 0.92f) / count), cloths[i % 4]);
            // Pennants whose middle is within 20 of gap are left out. Both x values are already
            // mirrored here.
            if (MathF.Abs((a.X + b.X) / 2 - gap) > 20)
                s.Path(Sketch.Polygon(2, a, b, (a + b) / 2 + new Vector2(s.Chance.Between(-5, 5), 44)), s.Across(b.X, a.X, (0, cloth[0]), (0.35f, cloth[1]), (1, cloth[2])));
        }
        s.Stroke(Sketch.Line(Enumerable.Range(0, 33).Select(i => On(i / 32f))), Stuff.Teal[4], 2.2f);
        return new() { Back = s.Finish(), Shows = ["Flag"], Spots = { [""] = new(Resting.Hang) } };

        Vector2 On(float t) => Sketch.Sagging(n, t);
    }

    /// <summary>
    /// Steam that swells on its way, in units of the room. way: x and y of its beginning, of a point it bends to, and of its end.
    /// thin: how much shows through it. size: its first and last radius.
    /// </summary>
    public static Piece Steam(Joiner j)
    {
        var (n, (first, last), thin, s) = (j.Entry.Numbers("way", 6), j.Entry.Range("size"), j.Entry.Number("thin", 0), j.Paper());
        var (from, bend, to) = (new Vector2(View.Width - n[0], n[1]), new Vector2(View.Width - n[2], n[3]), new Vector2(View.Width - n[4], n[5]));
        // Goes from the end back to the beginning, so the small, fresh steam lies on top. The
        // steps give 15 billows, the last at about 0.02. Their centres follow a curve that bend
        // attracts but that doesn't reach it: at 0.5 bend counts for half and each end for a
        // quarter.
        for (var t = 1f; t >= 0; t -= 0.07f)
        {
            // A billow is several balls under one light: first the shade of all, then what the sun reaches.
            var (size, middle) = (first + (last - first) * t, Vector2.Lerp(Vector2.Lerp(from, bend, t), Vector2.Lerp(bend, to, t), t));
            // Turning by 2.4 radians from ball to ball spreads them round the centre without
            // lining up. ToList fixes their random places; otherwise each of the three passes
            // below would draw new ones.
            var balls = Enumerable.Range(0, 9).Select(i => (
                At: middle + new Vector2(MathF.Cos(i * 2.4f), MathF.Sin(i * 2.4f)) * size * s.Chance.Between(0.3f, 0.95f) * Math.Min(1, 0.5f + t * 3),
                R: size * s.Chance.Between(0.32f, 0.6f))).ToList();
            // Each colour goes over all balls before the next, so the shade of one can't cover the
            // light on another. Lighter passes are smaller and move up and left: a ball of 50 has
            // a lit part of radius 31, moved by 15.2 and 17.1.
            foreach (var (colour, part, blur) in ((Hue, float, float)[])[("#b4bce0", 1, 0.02f), ("#ece4f0", 0.88f, 0.08f), ("#fffcec", 0.62f, 0.16f)])
                foreach (var (at, r) in balls)
                    s.Ellipse(at.X - r * (1 - part) * 0.8f, at.Y - r * (1 - part) * 0.9f, r * part, r * part, colour, 1 - thin, r * (blur + thin * 0.3f));
        }
        return new() { Back = s.Finish(), Shows = ["Cloud"], Spots = { [""] = new(Resting.Wall) } };
    }
}

/*
 * Draws a list of monsters on one paper and returns them as a single wall piece. Draw looks up
 * each entry's word, moves the origin to the monster's feet and runs its method there, so bodies
 * lie at negative y. The monsters are put together from Line, Scribble, Eye and Grin, which share
 * the paper and its chance. Later parts cover earlier ones: limbs and wings come first, faces
 * after the heads.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>Monsters as a boy of seven drew them on his wall, with the crayons that he had.</summary>
public static class CrayonMonsters
{
    static readonly Hue red = "#ff6a5c", purple = "#b888ff", white = "#fff8ec", pink = "#ff98d0", orange = "#ffa848", green = "#88e070", blue = "#78c0ff", yellow = "#ffe068";

    /// <summary>is: imp, ghost, grump, saucer, dragon, robot, zombie or sun, at x, y of its feet, with a size.</summary>
    public static Piece Draw(Joiner j)
    {
        var s = j.Paper();
        // Made anew on each call because the actions draw on this call's paper. These keys are the
        // words that "is" accepts; any other word stops the build with a hint.
        var kinds = new Dictionary<string, Action> { ["imp"] = () => Imp(red), ["grump"] = Grump, ["ghost"] = () => Ghost(white), ["zombie"] = Zombie, ["saucer"] = Saucer, ["dragon"] = Dragon, ["robot"] = Robot };
        foreach (var one in j.Entry.List("drawn"))
        {
            var (n, word) = (one.Numbers("at", 3), one.Text("is"));
            var draw = kinds.GetValueOrDefault(word) ?? throw one.Wrong("is", $"nobody drew a {word}{Engine.Nearest.Hint(word, kinds.Keys)}");
            // "at" holds x, y and size, and x is counted from the other side of the paper. A size
            // of 150 draws the monster as written below, and 75 at half of that.
            s.From(View.Width - n[0], n[1], draw, one.Number("turn", 0), n[2] / 150);
            one.End();
        }
        return new() { Back = s.Finish(), Shows = ["Monster", "Dragon", "Ghost", "Robot", "Drawing"], Spots = { [""] = new(Resting.Wall) } };

        void Line(string path, Hue colour, float width = 4.5f)
        {
            // Three passes, each shifted by up to 1.1 and broken by its own random gaps, look like
            // wax on a rough wall. The first is the widest. Each takes numbers from the shared
            // chance, so an added line changes how later ones fall.
            for (var i = 0; i < 3; i++)
                s.From(s.Chance.Between(-1.1f, 1.1f), s.Chance.Between(-1.1f, 1.1f), () => s.Stroke(path, colour, width * (i == 0 ? 0.9f : 0.5f), 0.7f, [s.Chance.Between(9, 24), 1.3f, s.Chance.Between(5, 12), 1.8f]));
        }
        void Scribble(string shape, Hue colour)
        {
            // A faint wash, then slanting strokes clipped to the shape, and the outline last to
            // cover their cut ends.
            s.Path(shape, colour, 0.22f);
            s.Inside(shape, () =>
            {
                // Between 42 and 62 strokes, leaning 110 to the right over a height of 220. A
                // shape that reaches outside the band from y = 30 to -190 gets no strokes there.
                for (var x = -190f; x < 120; x += s.Chance.Between(5, 7.5f))
                    s.Stroke($"M{x} 30L{x + 110 + s.Chance.Between(-8, 8)} -190", colour, s.Chance.Between(2, 3.6f), 0.5f, [s.Chance.Between(20, 50), 2.5f]);
            });
            Line(shape, colour);
        }
        void Eye(float x, float y, float r, Hue iris)
        {
            s.Ellipse(x, y, r, r * 1.1f, white, 0.92f);
            // Iris and pupil share an offset to the lower left, so all eyes look the same way.
            s.Ellipse(x - r * 0.1f, y + r * 0.1f, r * 0.52f, r * 0.6f, iris);
            s.Ellipse(x - r * 0.1f, y + r * 0.1f, r * 0.26f, r * 0.3f, "#281848");
            // Two half arcs, because an arc that ends where it starts draws nothing.
            Line($"M{x - r} {y}a{r} {r * 1.1f} 0 1 1 {r * 2} 0a{r} {r * 1.1f} 0 1 1 {-r * 2} 0", "#40285c", 2.4f);
        }
        void Grin(float y, float w)
        {
            s.Path($"M{-w} {y}Q0 {y + w * 0.35f} {w} {y}Q{w * 0.7f} {y + w} 0 {y + w}Q{-w * 0.7f} {y + w} {-w} {y}Z", "#4a2050", 0.9f);
            // The teeth keep their size whatever w is. Their tips lie at 0.2 w + 11, so they stay
            // within the mouth from a w of about 14, the smallest used here.
            for (var i = -1; i <= 1; i++) s.Path($"M{i * w * 0.5f - 5} {y + w * 0.2f}h10l-5 11Z", white);
        }
        void Imp(Hue skin)
        {
            // One wing, horn, arm and leg are written for the right and mirrored for the left.
            // Body and head follow and cover the joints.
            foreach (var side in (float[])[-1, 1])
                s.From(0, 0, () =>
                {
                    Scribble("M30 -92L84 -118L74 -78L36 -70Z", skin);
                    Line("M18 -122Q34 -140 22 -156", yellow, 7);
                    Line("M14 -20V-2H30M34 -44Q58 -48 62 -66", skin, 7);
                }, across: side);
            Scribble("M-24 -50Q-32 -16 0 -14Q32 -16 24 -50Z", skin);
            Scribble("M-44 -84C-46 -130 46 -130 44 -84C42 -44 -42 -44 -44 -84Z", skin);
            Eye(-17, -94, 13, yellow);
            Eye(17, -94, 13, yellow);
            Grin(-74, 19);
            Line("M24 -22Q58 -8 64 -30l8 10l4 -14l-12 4", skin);
        }
        void Grump()
        {
            // The whole imp is drawn first, so changes to Imp show here too, and the brows and
            // hair must fit its head.
            Imp(purple);
            Line("M-32 -104L-8 -112M32 -104L8 -112", "#40285c", 5);
            Scribble("M-40 -170a13 13 0 0 1 12 -20a18 18 0 0 1 34 -4a16 16 0 0 1 26 10a9 9 0 0 1 0 14Z", blue);
            for (var i = -2; i < 3; i++) Line($"M{i * 14} -162l-4 12", blue, 3.5f);
        }
        void Ghost(Hue sheet)
        {
            Scribble("M-44 0V-80C-44 -142 44 -142 44 -80V0L30 -14L15 0L0 -14L-15 0L-30 -14Z", sheet);
            Scribble("M42 -66Q70 -74 70 -96Q58 -92 42 -86Z", sheet);
            Eye(-16, -88, 12, blue);
            Eye(17, -88, 12, blue);
            Grin(-66, 14);
        }
        void Zombie()
        {
            // Built on the ghost, whose head and eyes fix where the hair and the scar go.
            Ghost(green);
            Scribble("M-44 -104Q-34 -146 10 -144Q52 -140 64 -98L48 -104Q20 -118 -44 -104Z", blue);
            Line("M-26 -34l20 8M-22 -26l6 -10M-14 -22l6 -10", "#40285c", 3);
        }
        void Saucer()
        {
            Scribble("M-26 -52C-30 -104 30 -104 26 -52Z", pink);
            Eye(0, -72, 15, blue);
            Line("M0 -92V-116", pink);
            s.Ellipse(0, -120, 6, 6, yellow);
            Scribble("M-72 -40Q-40 -60 0 -60Q40 -60 72 -40Q40 -16 0 -16Q-40 -16 -72 -40Z", blue);
            // The outer lamps sit higher, at -40.4 against -38 in the middle, to follow the curve
            // of the hull. Even i, the middle and both ends, is yellow.
            for (var i = -2; i < 3; i++) s.Ellipse(i * 24, -38 + i * i * -0.6f, 5, 5, i % 2 == 0 ? yellow : red);
            Line("M-26 -14L-44 8M0 -14V12M26 -14L44 8", yellow, 3);
        }
        void Dragon()
        {
            foreach (var side in (float[])[-1, 1]) s.From(0, 0, () => Scribble("M26 -66Q56 -118 96 -112Q84 -96 88 -78Q72 -78 70 -60Q54 -64 44 -44Z", yellow), across: side);
            Scribble("M-34 -4C-46 -50 -30 -78 0 -78C30 -78 46 -50 34 -4Z", orange);
            Scribble("M-20 -6C-26 -44 -16 -60 0 -60C16 -60 26 -44 20 -6Z", yellow);
            Scribble("M-40 -98C-42 -136 42 -136 40 -98C40 -70 22 -62 0 -62C-22 -62 -40 -70 -40 -98Z", orange);
            // The horns lean outwards by half their distance from the middle, 9 to either side.
            foreach (var x in (float[])[-18, 18]) Line($"M{x} -126l{x * 0.5f} -26", white, 7);
            Eye(-15, -106, 12, green);
            Eye(16, -106, 12, green);
            Grin(-86, 15);
            Line("M34 -12Q78 -4 84 -38l10 12M84 -38l-12 8", orange, 8);
            Scribble("M66 -140C56 -154 42 -144 50 -132L64 -118L80 -130C88 -144 74 -154 66 -140Z", red);
        }
        void Robot()
        {
            Scribble("M-34 -64H34V-6H-34Z", blue);
            Scribble("M-40 -128H40V-70H-40Z", blue);
            Line("M0 -130V-148M-36 -56L-62 -34M36 -56L62 -80M-18 -4V8M18 -4V8", blue, 7);
            // The bulb comes after the aerial and covers its upper end at -148.
            s.Ellipse(0, -152, 7, 7, red);
            Eye(-17, -104, 11, green);
            Eye(17, -104, 11, green);
            Line("M-20 -82h40M-12 -86v8M0 -86v8M12 -86v8", white, 3);
            foreach (var x in (float[])[-16, 0, 16]) s.Ellipse(x, -36, 5, 5, x == 0 ? yellow : red);
        }
    }
}

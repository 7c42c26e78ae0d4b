/*
 * Paints the flour, dough and bread of a room as pieces that a Joiner places. A piece method reads
 * its measures from j.Entry, draws on one or two papers and hands them over with Finish, together
 * with the names it shows and the spots where other things can rest. Hamper, sack and bowl use two
 * papers: the inside goes to Back and the near side to Front, so that what is put "in" comes
 * between them. Positions are turned round with View.Width - j.At.X, because x runs the other way
 * in a sketch. Heights grow downwards, so what is higher has the smaller y.
 */
namespace ContentBuilder;

/// <summary>Flour, dough and bread. All of it is put down like things.</summary>
public static class Bakehouse
{
    /// <summary>
    /// Five tones from the lightest, 0, to the darkest, 4, used for the round loaves as well as the
    /// long ones in the hamper.
    /// </summary>
    static readonly Stuff crust = new("#ffe2a0", "#f4b058", "#d47e38", "#9c4e30", "#5e2c30");

    /// <summary>A heap of round loaves around a middle. count: those of its lowest row. size: the width of one.</summary>
    public static Piece Loaves(Joiner j)
    {
        var (count, rows, size, s) = (j.Entry.Number("count"), j.Entry.Number("rows", 1), j.Entry.Number("size"), j.Paper());
        s.Ellipse(View.Width - j.At.X + 4, j.At.Y - 1, count * size * 0.5f, 5, s.Shade, 0.65f, 3);
        // The top row is painted first, so lower rows overlap it. A row has one loaf less than the
        // row below and is centred anew: with count 3 the lowest lies at -1, 0 and 1 steps, the
        // next at -0.5 and 0.5. Steps of 0.9 size make neighbours overlap by a tenth. Rows from
        // count upwards stay empty.
        for (var row = rows - 1; row >= 0; row--)
            for (var i = 0; i < count - row; i++)
                s.From(View.Width - j.At.X + (i - (count - row - 1) / 2) * size * 0.9f, j.At.Y - row * size * 0.42f, () => Loaf(s),
                    s.Chance.Between(-6, 6), size / 60);
        return new() { Back = s.Finish(), Shows = ["Bread"] };
    }

    /// <summary>
    /// Draws one loaf 60 units wide with its foot at the origin; that is why the heap scales it by
    /// size / 60.
    /// </summary>
    static void Loaf(Sketch s)
    {
        const string Shape = "M-30 -10C-30 -46 30 -46 30 -10Q30 1 0 1Q-30 1 -30 -10Z";
        // baked moves the two inner tones up to three quarters of the way to the next darker one.
        // cut below 0.6 gives three slashes side by side, the rest two that cross.
        var (baked, cut) = (s.Chance.Between(0, 0.75f), s.Chance.Next());
        s.Shadow(Shape, 0.4f, 2.5f, new(3, 1));
        s.Path(Shape, s.Radial(-9, -28, 46, (0, crust[1].Mix(crust[2], baked)), (0.55f, crust[2].Mix(crust[3], baked)), (1, crust[4])));
        s.Ellipse(-6, -28, 15, 6, Stuff.Cream[0], 0.3f, 4);
        var cuts = cut < 0.6f ? "M-19 -17Q-17 -26 -10 -31M-6 -13Q-3 -25 4 -32M8 -13Q11 -22 16 -27" : "M-18 -25Q0 -31 17 -16M-13 -14Q-4 -30 13 -30";
        // The dark stroke lies one unit to the right and below and has to come first: what the
        // pale one leaves uncovered looks like the depth of the cut.
        s.From(1, 1, () => s.Stroke(cuts, crust[3], 5, 0.7f));
        s.Stroke(cuts, crust[0], 3.6f);
    }

    /// <summary>A wicker hamper. size: its width and height. sticks: how many long loaves stand in it, behind the things.</summary>
    public static Piece Hamper(Joiner j)
    {
        var ((width, height), sticks, cane) = (j.Entry.Range("size"), j.Entry.Number("sticks", 0), j.Wood(Stuff.Honey));
        var (back, s) = (j.Paper(), j.Paper());
        // flat is half the height of the opening as the viewer sees it, so the near edge of the
        // rim hangs down to rim + flat.
        var (x, foot, r, rim, flat) = (View.Width - j.At.X, j.At.Y, width / 2, j.At.Y - height, width * 0.13f);
        back.Ellipse(x + r * 0.25f, foot, r * 1.1f, flat * 1.2f, back.Shade, 0.7f, 7);
        back.Ellipse(x, rim, r + 3, flat + 4, cane[2]);
        back.Ellipse(x, rim, r - 5, flat - 3, cane[4]);
        for (var i = 0; i < sticks; i++)
        {
            // Steps of two spread the loaves so that those painted one after the other are not
            // neighbours: five get away = -0.8, 0, 0.8, -0.4, 0.4. Later ones are painted over
            // earlier ones and lose 5 of length a turn, which keeps those behind in sight.
            var (away, length) = ((i * 2 % sticks + 0.5f) / sticks * 2 - 1, back.Chance.Between(135, 175) - i * 5);
            back.From(x + away * r * 0.52f, rim + flat + 12, () =>
            {
                back.Shadow(Sketch.Rect(-11, -length, 30, length, 15), 0.4f, 3);
                back.Path(Sketch.Rect(-14, -length, 28, length, 22), back.Across(-14, 14, (0, crust[1]), (0.45f, crust[2]), (1, crust[4])));
                // Slashes come every 25 units from near the tip and stop 20 above the foot: a loaf
                // of 135 gets four, from -117 to -42.
                for (var y = 18 - length; y < -20; y += 25) back.Path($"M5 {y}Q-8 {y + 3} -8 {y + 18}Q3 {y + 13} 5 {y}Z", crust[0]);
            }, away * 15);
        }
        // Only the near side of the basket: both arcs bulge downwards, so the upper one follows
        // the near edge of the rim and leaves the opening free. The foot is 0.8 times as wide as
        // the rim.
        var body = $"M{x - r} {rim}A{r} {flat} 0 0 0 {x + r} {rim}L{x + r * 0.8f} {foot - flat * 0.4f}A{r * 0.8f} {flat} 0 0 1 {x - r * 0.8f} {foot - flat * 0.4f}Z";
        s.Path(body, cane[3]);
        s.Inside(body, () =>
        {
            for (var (y, row) = (rim, 0); y < foot + 4; y += 8, row++)
                for (var u = -1 + row % 2 * 0.11f; u < 1.1f; u += 0.22f)
                {
                    // u goes round the basket from edge to edge. The sine crowds the canes towards
                    // the sides and the cosine lets the middle hang lower by flat, as on something
                    // round. narrow falls from 1 at the rim to 0.8 at the foot, in step with the
                    // sides of body.
                    var (across, narrow) = (MathF.Sin(u * MathF.PI / 2), 1 - 0.2f * (y - rim) / height);
                    var (cx, cy) = (x + across * r * narrow, y + flat * MathF.Cos(u * MathF.PI / 2));
                    s.Ellipse(cx, cy, 2 + r * 0.15f * MathF.Cos(u * MathF.PI / 2), 5.2f, s.Down(cy - 5, cy + 5, (0, cane[0]), (0.4f, cane[1]), (1, cane[3])));
                }
            // Goes over the finished weave, still cut to the body, and turns the single canes into
            // one round form that darkens to the right.
            s.Path(body, s.Across(x - r, x + r, (0, s.Shade.At(0.2f)), (0.3f, s.Shade.At(0)), (1, s.Shade.At(0.65f))));
        });
        var lip = $"M{x - r} {rim}A{r} {flat} 0 0 0 {x + r} {rim}";
        s.Stroke(lip, cane[3], 12);
        s.Stroke(lip, s.Across(x - r, x + r, (0, cane[0]), (0.5f, cane[1]), (1, cane[2])), 9, 1, [2, 10]);
        // The spot "in" lies 6 below the near edge of the rim, so Front covers the feet of what
        // stands there. The long loaves start at 12 below for the same reason.
        return new()
        {
            Back = back.Finish(), Front = s.Finish(), Shows = ["Basket", .. sticks > 0 ? ["Baguette"] : (string[])[]],
            Spots = { ["in"] = new(Resting.Stand, rim + flat + 6, true), ["front"] = new(Resting.Wall) },
        };
    }

    /// <summary>A sack of flour with its mouth rolled down; things can stick in the flour. size: its height.</summary>
    public static Piece Sack(Joiner j)
    {
        const string Body = "M-36 -82C-52 -50 -54 -14 -47 -3Q-53 4 -43 3Q0 10 43 3Q53 4 47 -3C54 -14 52 -50 36 -82Q0 -66 -36 -82Z";
        // size is a scale from here on, not a height: 150 in the entry becomes 1.5. Both papers
        // must use the same one, or inside and cloth come apart.
        var (size, cloth, print, back, s) = (j.Entry.Number("size") / 100, Stuff.Cream, j.Wood("print", Stuff.Blue), j.Paper(), j.Paper());
        back.From(View.Width - j.At.X, j.At.Y, () =>
        {
            back.Ellipse(14, 2, 62, 12, back.Shade, 0.7f, 5);
            back.Ellipse(0, -86, 43, 13, cloth[2]);
            back.Ellipse(0, -85, 36, 9, cloth[4]);
            back.Path("M-35 -82Q-18 -90 -8 -100Q0 -106 8 -99Q20 -88 35 -82Q0 -66 -35 -82Z", back.Across(-20, 34, (0, "#ffffff"), (0.4f, "#fff8ec"), (1, "#c8b8d0")));
        }, scale: size);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Path(Body, s.Radial(-18, -48, 78, (0, cloth[1]), (0.5f, cloth[2]), (0.85f, cloth[3]), (1, cloth[4])));
            s.Inside(Body, () =>
            {
                // A thread across and one down per turn. They run past the outline on purpose and
                // are cut off by Inside.
                for (var i = 0; i < 26; i++) s.Stroke($"M-56 {i * -3.4f}q56 12 112 0M{i * 4 - 52} -84v92", cloth[4], 0.5f, 0.13f);
                s.Stroke("M-30 -80Q-40 -40 -35 8M30 -80Q40 -40 35 8", print[2], 5, 0.7f);
                s.Stroke("M-24 -80Q-33 -40 -28 8M24 -80Q33 -40 28 8", print[2], 1.4f, 0.7f);
                s.Shadow("M-50 -80Q0 -58 50 -80v12Q0 -48 -50 -68Z", 0.45f, 3);
            });
            s.Stroke("M0 -10V-44", print[2], 1.6f, 0.75f);
            // An ear of seven grains. grain / 2 is a whole number, so 0 and 1 share a height and
            // turn to -48 and 48, likewise 2 and 3, 4 and 5; the last stands upright on top.
            for (var grain = 0; grain < 7; grain++)
                s.From(0, -19 - grain / 2 * 7.5f, () => s.Path("M0 0Q5 -6 0 -12Q-5 -6 0 0Z", print[2], 0.75f), grain == 6 ? 0 : grain % 2 * 96 - 48);
            s.Stroke("M-39 -84Q-38 -72 0 -71Q38 -72 39 -84", s.Across(-44, 44, (0, cloth[0]), (0.5f, cloth[1]), (1, cloth[3])), 11);
            s.Stroke("M-37 -79Q-26 -69 8 -70M14 -74Q30 -75 37 -81", cloth[3], 1, 0.6f);
        }, scale: size);
        // Spots are not scaled by From, so the 72 units are multiplied here. At that height the
        // rolled mouth, painted around -71, hides where a thing enters the flour.
        return new()
        {
            Back = back.Finish(), Front = s.Finish(), Shows = ["Sack"],
            Spots = { ["in"] = new(Resting.Stand, j.At.Y - 72 * size, true), ["front"] = new(Resting.Wall) },
        };
    }

    /// <summary>Flour that was spilt or strewn. size: how far to the side and to the back.</summary>
    public static Piece Flour(Joiner j)
    {
        var ((rx, ry), s) = (j.Entry.Range("size"), j.Paper());
        for (var i = 0; i < 160; i++)
        {
            var (angle, away, cloud) = (s.Chance.Between(0, MathF.Tau), s.Chance.Next(), i < 14);
            // The first 14 are broad faint clouds, the others specks on top of them. Clouds keep
            // to 0.6 of the size, since their own radius adds 0.42; specks fly as far as 1.1. As
            // away is drawn evenly, the flour is thickest in the middle.
            var (x, y, r) = (MathF.Cos(angle) * away * (cloud ? 0.6f : 1.1f), MathF.Sin(angle) * away * (cloud ? 0.6f : 1.1f), s.Chance.Between(0.7f, 1.8f));
            s.Ellipse(View.Width - j.At.X + x * rx, j.At.Y + y * ry, cloud ? rx * 0.42f : r, cloud ? ry * 0.42f : r * 0.6f, "#fffaf0", cloud ? 0.3f : 0.7f, cloud ? 4 : 0);
        }
        return new() { Back = s.Finish() };
    }

    /// <summary>A bowl of dough that has risen over its rim; things can stick in it. size: its width.</summary>
    public static Piece Dough(Joiner j)
    {
        const string Bowl = "M-50 -44Q0 -32 50 -44Q48 -10 22 -3V1Q0 5 -22 1V-3Q-48 -10 -50 -44Z";
        var (size, glaze, cream, back, s) = (j.Entry.Number("size") / 100, j.Wood("glaze", Stuff.Blue), Stuff.Cream, j.Paper(), j.Paper());
        back.From(View.Width - j.At.X, j.At.Y, () =>
        {
            back.Ellipse(12, 1, 46, 7, back.Shade, 0.6f, 3);
            back.Path("M-48 -42C-52 -88 50 -90 48 -42Z", back.Radial(-12, -70, 62, (0, cream[0]), (0.6f, cream[1]), (1, cream[3])));
        }, scale: size);
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            // Order matters on this paper: the bowl, its pattern, then the dough that hangs over
            // the rim and must cover both.
            s.Path(Bowl, s.Across(-50, 50, (0, glaze[1]), (0.2f, glaze[0]), (0.45f, glaze[2]), (1, glaze[4])));
            s.Inside(Bowl, () => s.Stroke("M-50 -26Q0 -10 50 -26", cream[0], 4.5f, 0.85f, [0.1f, 9]));
            const string Over = "M-50 -50Q-36 -62 -16 -55Q4 -50 20 -56Q42 -60 51 -48Q56 -34 42 -35Q32 -36 28 -26Q22 -14 15 -26Q12 -35 -6 -33Q-20 -26 -30 -35Q-57 -32 -50 -50Z";
            s.Shadow(Over, 0.35f, 1.6f, new(1, 2));
            s.Path(Over, s.Radial(-14, -58, 76, (0, cream[0]), (0.55f, cream[1]), (1, cream[3])));
        }, scale: size);
        // 44 units is the height of the bowl's corners; the overhanging dough in Front reaches
        // above and below it and hides the foot of what sticks there.
        return new() { Back = back.Finish(), Front = s.Finish(), Shows = ["Bowl"], Spots = { ["in"] = new(Resting.Stand, j.At.Y - 44 * size, true) } };
    }

    /// <summary>A rolling pin. size: its length.</summary>
    public static Piece RollingPin(Joiner j)
    {
        var (s, wood) = (j.Paper(), Stuff.Honey);
        // The turn is negated because a sketch is the mirror image of the room, where turning goes
        // the other way round.
        s.From(View.Width - j.At.X, j.At.Y, () =>
        {
            s.Shadow(Sketch.Rect(-44, 2, 94, 8, 4), 0.55f, 2.5f);
            // The red bar runs the whole length of 100; the roller of 64 painted over it leaves a
            // handle of 18 at either end.
            s.Path(Sketch.Rect(-50, -3.5f, 100, 7, 4), s.Down(-4, 4, (0, Stuff.Red[0]), (1, Stuff.Red[3])));
            s.Path(Sketch.Rect(-32, -8, 64, 16, 4), s.Down(-8, 8, (0, wood[1]), (0.25f, wood[0]), (0.7f, wood[2]), (1, wood[3])));
        }, -j.Entry.Number("turn", 0), j.Entry.Number("size") / 100);
        return new() { Back = s.Finish(), Shows = ["Pin"] };
    }
}

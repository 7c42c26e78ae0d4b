/*
 * Draws a quilt that hangs across the top of the picture and down both sides, and the cushions
 * that lie under it. Draw lays the two sides first, then the top over them, and the pegs last.
 * Sides and top both go through Quilt, which takes a surface as a function of u and v from 0 to 1
 * and cuts it into patches. Hem gives both the lower edge of the top and the height of the pegs,
 * so the two stay together. Positions are reckoned in room units and turned with View.Width - x
 * when drawn, so left in the room is right on the paper.
 */
using System.Numerics;

namespace ContentBuilder;

/// <summary>A patchwork quilt over a washing line, as one sees it who sits below it and looks out.</summary>
public static class BlanketFort
{
    static readonly Stuff[] cloths = [Stuff.Red, Stuff.Blue, Stuff.Plum, Stuff.Teal, Stuff.Honey, Stuff.Velvet, Stuff.Lavender];

    /// <summary>edge: how low the quilt hangs in; sides: x of the inner edge of its left and its right side.</summary>
    public static Piece Draw(Joiner j)
    {
        var (low, (leftEdge, rightEdge), s) = (j.Entry.Number("edge"), j.Entry.Range("sides"), j.Paper());
        float from = Stage.Whole.Left - 30, to = Stage.Whole.Right + 30;
        // Hem looks for the gap that holds x, so the pins must ascend: leftEdge + 40 has to stay
        // between -130 and 440, and rightEdge - 40 between 1030 and 1500.
        float[] pins = [-420, -130, leftEdge + 40, 440, 760, 1030, rightEdge - 40, 1500, 1800];
        Side(leftEdge, from);
        Side(rightEdge, to);
        // At v = 0 the surface lies at -30 and at v = 1 exactly at Hem(x), since the 30 taken off
        // is added again within the bracket.
        Quilt((u, v) => new(View.Width - (from + (to - from) * u), -30 + (Hem(from + (to - from) * u) + 30) * v), 30, 2, 20);
        // At a pin the sine in Hem is 0, so the pegs share one height, low - 8, and differ only in
        // their turn.
        foreach (var x in pins)
            s.From(View.Width - x, Hem(x) - 8, () =>
            {
                s.Shadow(Sketch.Rect(-6, -22, 14, 46, 3), 0.5f, 3, new(3, 4));
                foreach (var side in (float[])[-1, 1]) s.Path($"M{side * 1} -24h{side * 6}l{side} 22l{side * -2} 24h{side * -5}Z", s.Across(-8, 8, (0, Stuff.Honey[0]), (0.5f, Stuff.Honey[1]), (1, Stuff.Honey[3])));
                s.Stroke("M-8 -4H8", Stuff.Iron[1], 3.5f);
            }, s.Chance.Between(-7, 7));
        return new() { Back = s.Finish(), Distance = 215, Shows = ["Quilt", "Blanket", "Star", "Heart", "Peg"], Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };

        // It sags between the pegs.
        float Hem(float x)
        {
            // The sag is 0.11 of the gap between two pins, so wide gaps hang deeper: from 440 to
            // 760 the gap is 320, and its middle at x = 600 hangs 35.2 below low.
            for (var i = 0; i + 1 < pins.Length; i++)
                if (x >= pins[i] && x <= pins[i + 1]) return low + float.SinPi((x - pins[i]) / (pins[i + 1] - pins[i])) * (pins[i + 1] - pins[i]) * 0.11f;
            // Beyond the outermost pins the hem runs level.
            return low;
        }
        void Side(float inner, float outer)
        {
            // -1 for the left side and 1 for the right, so that Bow moves either inner edge
            // outward, away from the opening. Bow is greatest, 70, at v = 0.5 / 0.72, about 0.69,
            // and still about 47 at the foot.
            var away = MathF.Sign(outer - inner);
            Quilt((u, v) => new(View.Width - (inner + away * Bow(v) + (outer - inner - away * Bow(v)) * u), 40 + 1010 * v), 8, 9, 9);
            // Traces the surface above at u = 0 with the same formula. Change both together, or
            // the trimming leaves the edge of the quilt.
            var edge = Sketch.Line(Drapery.Steps(40).Select(v => new Vector2(View.Width - (inner + away * Bow(v)), 40 + 1010 * v)));
            s.Stroke(edge, Stuff.Cream[3], 9);
            s.Stroke(edge, "#ffe0a0", 4);

            // gathered a little above the floor
            static float Bow(float v) => 70 * MathF.Pow(float.SinPi(Math.Min(1, v * 0.72f)), 1.5f);
        }
        void Quilt(Func<float, float, Vector2> surface, int columns, int rows, int folds)
        {
            const int Fine = 6;
            // Walks round the four sides of a patch in small steps, because the surface may be
            // curved and a shape of four corners would cut straight across the sag.
            string Cell(float u0, float u1, float v0, float v1) => Sketch.Polygon(0, [.. Drapery.Steps(Fine).Select(t => surface(u0 + (u1 - u0) * t, v0)), .. Drapery.Steps(Fine).Select(t => surface(u1, v0 + (v1 - v0) * t)),
                .. Drapery.Steps(Fine).Select(t => surface(u1 + (u0 - u1) * t, v1)), .. Drapery.Steps(Fine).Select(t => surface(u0, v1 + (v0 - v1) * t))]);
            s.Shadow(Cell(0, 1, 0, 1), 0.6f, 12, new(0, 10));
            for (var row = 0; row < rows; row++)
                for (var column = 0; column < columns; column++)
                {
                    float u0 = (float)column / columns, u1 = (column + 1f) / columns, v0 = (float)row / rows, v1 = (row + 1f) / rows;
                    // Steps of 3 along a row and 5 down a column, over seven cloths, keep equal
                    // cloths from lying side by side or one above the other. Column 4 in row 1
                    // gives 17 % 7 = 3, teal.
                    var (cloth, cell, middle) = (cloths[(column * 3 + row * 5) % cloths.Length], Cell(u0, u1, v0, v1), surface((u0 + u1) / 2, (v0 + v1) / 2));
                    s.Path(cell, cloth[2].Mix(cloth[3], 0.35f));
                    s.Inside(cell, () =>
                    {
                        // 0 to 3 give stripes, dots, a star and a heart; 4 has no branch and
                        // leaves the patch plain.
                        var kind = (column + row * 2) % 5;
                        if (kind == 0)
                            for (var i = -9; i < 10; i++) s.Stroke(middle + new Vector2(i * 13 - 60, -60), middle + new Vector2(i * 13 + 60, 60), cloth[1], 4, 0.5f);
                        else if (kind == 1)
                            for (var i = 0; i < 36; i++) s.Ellipse(middle.X - 50 + i % 6 * 20 + i / 6 % 2 * 10, middle.Y - 50 + i / 6 * 20, 4, 4, cloth[0], 0.6f);
                        else if (kind == 2)
                            s.Path(Sketch.Polygon(2, [.. Enumerable.Range(0, 10).Select(k => middle + new Vector2(float.SinPi(k / 5f), -float.CosPi(k / 5f)) * (k % 2 == 0 ? 28 : 13))]), Stuff.Brass[1], 0.9f);
                        else if (kind == 3)
                            s.From(middle.X, middle.Y, () => s.Path("M0 -8C-8 -26 -32 -18 -24 2Q-18 16 0 26Q18 16 24 2C32 -18 8 -26 0 -8Z", cloth[0], 0.75f));
                    });
                    s.Stroke(cell, Stuff.Cream[1], 1.8f, 0.55f, [6, 5]);
                }
            // Folds lie over all patches.
            for (var i = 0; i < folds * 12; i++)
            {
                // Each strip is 1.6 steps wide, so it laps over the next one and no gap shows.
                // Math.Min below keeps the last strip from running past the quilt.
                var (u, next) = ((float)i / (folds * 12), (i + 1.6f) / (folds * 12));
                // Makes as many waves as there are folds, pushed to and fro by the inner sine so
                // that they are unevenly spaced. Above 0 is a lit ridge, otherwise a shaded
                // hollow, and both grow stronger away from 0.
                var wave = MathF.Cos(u * folds * MathF.Tau + MathF.Sin(u * 9) * 1.4f);
                s.Path(Cell(u, Math.Min(1, next), 0, 1), wave > 0 ? "#ffe0b0" : s.Shade, MathF.Abs(wave) * (wave > 0 ? 0.09f : 0.34f));
            }
        }
    }

    /// <summary>Cushions below the blanket. Each has x, y and width, and a cloth.</summary>
    public static Piece Cushions(Joiner j)
    {
        // About 190 wide around the origin, which is why the wanted width is divided by 190 below.
        const string Body = "M-92 -48Q-60 -62 0 -60Q60 -62 92 -48Q104 -20 94 26Q60 40 0 38Q-60 40 -94 26Q-104 -20 -92 -48Z";
        var s = j.Paper();
        foreach (var cushion in j.Entry.List("cushions"))
        {
            // A cloth name that Stuff.All does not hold stops the drawing with an error that names
            // the entry's key.
            var (n, cloth) = (cushion.Numbers("at", 3), Stuff.All.GetValueOrDefault(cushion.Text("cloth")) ?? throw cushion.Wrong("cloth", "there is no such cloth"));
            s.From(View.Width - n[0], n[1], () =>
            {
                s.Shadow(Body, 0.6f, 9, new(-8, 10));
                s.Path(Body, s.Radial(-30, -36, 150, (0, cloth[1]), (0.5f, cloth[2]), (1, cloth[4])));
                s.Inside(Body, () =>
                {
                    // Eight dots to a row, three rows: i = 10 is column 2 of row 1, at -36, -10.
                    for (var i = 0; i < 24; i++) s.Ellipse(-84 + i % 8 * 24, -38 + i / 8 * 28, 4, 4, cloth[0], 0.5f);
                    s.Stroke("M-92 -46Q-60 -30 -40 -34M92 -46Q66 -30 44 -36M-94 24Q-70 12 -52 14M94 24Q70 10 50 14", cloth[4], 3, 0.5f);
                });
                s.Stroke(Body, cloth[0], 3, 0.5f);
            }, cushion.Number("turn", 0), n[2] / 190);
            cushion.End();
        }
        return new() { Back = s.Finish(), Distance = 214, Shows = ["Cushion"], Spots = { [""] = new(Resting.Stand) } };
    }
}

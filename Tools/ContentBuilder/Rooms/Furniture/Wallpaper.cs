/*
 * Paints a papered wall for each stretch of wall in an entry and returns it all as one Piece. Draw
 * cuts the corners into runs and coats each from the back forward: ground shadow, plain paper,
 * stripes, wainscot, then shade. The wainscot covers the lower ends of the stripes, so the order
 * matters.
 */
namespace ContentBuilder;

/// <summary>Walls in striped paper above a wainscot. along: x and z of each corner, from the left to the right.</summary>
public static class Wallpaper
{
    const float Wainscot = 84, Stripe = 38;

    public static Piece Draw(Joiner j)
    {
        var (top, paper, wood, s) = (j.Entry.Number("top"), j.Wood("paper", Stuff.Rose), j.Wood(Stuff.Plum), j.Paper());
        foreach (var run in Run.Along(s, j.Entry.Numbers("along")))
        {
            // Stripes are rounded down and panels up, then both are stretched to fill the run: a
            // length of 200 gives 5 stripes of 40 and 3 panels of about 67. A run under 38 keeps
            // plain paper.
            var (whole, stripes, panels) = (run.Face(0, run.Length, 0, top), (int)(run.Length / Stripe), (int)MathF.Ceiling(run.Length / 80));
            s.Shadow(run.Level(0, run.Length, 0, -20), 0.55f, 7);
            s.Path(whole, paper[2]);
            for (var i = 0; i < stripes; i++)
            {
                var (way, width) = (run.Length * i / stripes, run.Length / stripes);
                s.Path(run.Face(way, way + width * 0.36f, 0, top), paper[3], 0.55f);
                foreach (var line in (float[])[0, 0.36f]) s.Stroke(run.At(way + width * line, 0), run.At(way + width * line, top), Stuff.Brass[0], 1, 0.4f);
                var middle = way + width * 0.68f;
                // Odd stripes start 22 higher, half the step of 44, so the diamonds of neighbours
                // are staggered.
                for (var height = Wainscot + 20 + i % 2 * 22; height < top; height += 44)
                    s.Path(Sketch.Polygon(2, run.At(middle, height + 8), run.At(middle + 4.5f, height), run.At(middle, height - 8), run.At(middle - 4.5f, height)), paper[0], 0.45f);
            }
            s.Path(run.Face(0, run.Length, 0, Wainscot), wood[3]);
            for (var i = 0; i < panels; i++) run.Panel(run.Length * i / panels, run.Length / panels, Wainscot, wood);
            run.Ledge(Wainscot - 7, Wainscot, wood);
            run.Ledge(0, 9, wood);
            s.Path(whole, s.Down(0, 420, (0, s.Shade.At(0.6f)), (1, s.Shade.At(0))));
            s.Path(whole, s.Across(run.At(0, 0).X, run.At(run.Length, 0).X, (0, s.Shade.At(0.3f)), (0.15f, s.Shade.At(0)), (0.9f, s.Shade.At(0)), (1, s.Shade.At(0.15f))));
        }
        return new() { Back = s.Finish(), Spots = { [""] = new(Resting.Wall), ["below"] = new(Resting.Hang) } };
    }
}

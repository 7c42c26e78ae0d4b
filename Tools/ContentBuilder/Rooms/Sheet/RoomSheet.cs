/*
 * Composes one large picture of a room and prints its measurements to the console. Draw builds the
 * plan and the stage, has fairness and names measured and judged, then fills a surface two views
 * wide with one row for each group and two more rows below. Mark and Say put the outlines and
 * labels over the right half of a group's row, and DrawSilhouettes fills the end of the last row.
 * The canvas origin is shared state: group rows restore it, while the steps after them move it on
 * from where the last one left it.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// Shows what became of a room: the finished picture, and once more for each group with every find outlined, named and measured; below, the room
/// as the widest screen shows it, by day and by night, and its silhouettes. It is drawn even where the check complains, to see why.
/// </summary>
public static class RoomSheet
{
    public static void Draw(ContentBuild build, string room, string file)
    {
        var source = build.Files.FirstOrDefault(f => f.Name == $"{RoomPlan.Folder}/{room}.yaml") 
            ?? throw new ContentException(ProblemCode.Setup, new(build.ContentFolder), $"there is no room {room}");
        var pictures = build.Pictures;
        var plan = new RoomPlan(source, build, pictures);
        using var stage = new Stage(plan, pictures);
        var fairness = new Fairness(plan, stage, pictures);
        fairness.Measure();
        fairness.Judge(build.Problems);
        var outlines = RoomOutline.All(build);
        // Single fails unless exactly one outline belongs to this file. The list keeps the
        // results, as they are used twice: for judging and for the lookup.
        var names = new Challenge(outlines).Measure(outlines.Single(outline => outline.File == source)).ToList();
        names.ForEach(measured => measured.Judge(source, build.Problems));
        // A lookup gives an empty sequence for a group without challenges, so the caption and the
        // console loop need no check.
        var challenges = Challenge.Measure(plan, fairness.Groups).Concat(names).ToLookup(static measured => measured.Group);

        using var face = SKTypeface.FromFile(build.Packages.PathOf("@expo-google-fonts/nunito", "700Bold/Nunito_700Bold.ttf"));
        using var font = new SKFont(face, 12);
        // Three groups give 2730 x 5120 pixels: two views across and 3 + 2 down.
        using var sheet = SKSurface.Create(new SKImageInfo(View.Width * 2, View.Height * (plan.Groups.Length + 2), SKColorType.Rgba8888, SKAlphaType.Premul));
        for (var i = 0; i < plan.Groups.Length; i++)
        {
            var group = plan.Groups[i];
            // Things without a group belong to every group's picture; those of other groups are
            // left out.
            using var finished = Patch.Draw(new(0, 0, View.Width, View.Height), 1, canvas => stage.Draw(canvas, m => m.Thing.Group is null || m.Thing.Group == group));
            sheet.Canvas.Save();
            sheet.Canvas.Translate(0, i * View.Height);
            finished.LayOn(sheet.Canvas);
            sheet.Canvas.Translate(View.Width, 0);
            // Keeps long labels from running into the finished picture on the left or into the
            // next row.
            sheet.Canvas.ClipRect(new(0, 0, View.Width, View.Height));
            using (var pale = new SKPaint { Color = SKColors.White.WithAlpha(150) }) finished.LayOn(sheet.Canvas, pale);
            foreach (var find in fairness.Groups[group]) Mark(sheet.Canvas, find, font);
            Say(sheet.Canvas, string.Join(" · ", challenges[group]), new(View.Width / 2, View.Height - 8), font);
            sheet.Canvas.Restore();
        }
        using var whole = Patch.Draw(Stage.Whole, 1, canvas => stage.Draw(canvas, m => m.Thing.Group is null || m.Thing.Group == plan.Groups[0]));
        // Whole starts 544 units left of the origin and is 2453 wide, so from 682 it covers 138 to
        // 2591 of the sheet's 2730 pixels.
        sheet.Canvas.Translate(View.Width / 2, plan.Groups.Length * View.Height);
        whole.LayOn(sheet.Canvas);
        // Integer division cuts both halves to 682, which brings x back to exactly 0.
        sheet.Canvas.Translate(-View.Width / 2, View.Height);
        RoomNight.Draw(sheet.Canvas, whole, stage.NightShade, stage.NightGlow);
        // The page begins at 2047.5, so only its first 682.5 units lie on the sheet.
        sheet.Canvas.Translate(View.Width * 1.5f, 0);
        DrawSilhouettes(sheet.Canvas, plan, pictures);
        using var image = sheet.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        Console.WriteLine($"{room}: {plan.Things.Count} pictures, {plan.Things.Count(t => t.Find)} of them to find, {stage.Layers.Count} layers");
        foreach (var (group, finds) in fairness.Groups)
        {
            foreach (var measured in challenges[group]) Console.WriteLine($"  {measured}");
            foreach (var f in finds.OrderBy(static f => f.Thing.Name, StringComparer.Ordinal))
                Console.WriteLine($"    {f.Thing.Picture.Name} at {f.Thing.At.X:0} {f.Thing.At.Y:0}: contrast {f.Contrast:0.0}, shows {f.Share:0%}, {f.Visible} square units");
        }
    }

    static void DrawSilhouettes(SKCanvas canvas, RoomPlan room, Pictures pictures)
    {
        // Nine columns take 4 + 9 * 74 = 670 units, which fits the 682.5 that are left of the
        // sheet's width.
        const int Cell = 74, Columns = 9;
        using var page = new SKPaint { Color = new(0xF9, 0xE6, 0xBF) };
        // SrcIn keeps a shape's alpha and replaces its colour.
        using var plum = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(new(0x5C, 0x34, 0x78), SKBlendMode.SrcIn) };
        canvas.DrawRect(0, 0, View.Width, View.Height, page);
        var i = 0;
        foreach (var group in room.Groups)
            foreach (var (_, shape) in RoomMaker.SilhouettesOf(room, group, pictures))
                using (shape)
                {
                    canvas.Save();
                    // The count runs on across groups. Shape 10 stands in column 1 of row 1, at
                    // 78, 78.
                    canvas.Translate(4 + i % Columns * Cell, 4 + i / Columns * Cell);
                    shape.LayOn(canvas, plum);
                    canvas.Restore();
                    i++;
                }
    }

    /// <summary>
    /// Finds the outline of the tap shape by counting how many triangles use each side, as the
    /// shape comes only as points and triangles.
    /// </summary>
    static void Mark(SKCanvas canvas, Find find, SKFont font)
    {
        using var line = new SKPaint { Color = find.Contrast < 25 ? SKColors.Red : SKColors.DarkGreen, IsStroke = true, StrokeWidth = 1.5f, IsAntialias = true };
        var (points, triangles) = find.TapShape();
        var sides = new Dictionary<(ushort, ushort), int>();
        for (var i = 0; i < triangles.Length; i++)
        {
            // The third corner of a triangle joins back to its first: index 5 pairs with 3, not
            // with 6.
            var (a, b) = (triangles[i], triangles[i % 3 == 2 ? i - 2 : i + 1]);
            // Neighbouring triangles may run along a side in opposite directions; with the smaller
            // index first, both 7-3 and 3-7 count as 3-7.
            var side = a < b ? (a, b) : (b, a);
            sides[side] = sides.GetValueOrDefault(side) + 1;
        }
        foreach (var ((a, b), count) in sides)
            if (count == 1) canvas.DrawLine(points[a].X, points[a].Y, points[b].X, points[b].Y, line); // only the outline's sides belong to one triangle
        Say(canvas, $"{find.Thing.Picture.Name} {find.Contrast:0} {find.Share:0%}", new(find.Box.MidX, find.Box.Top - 10), font);
    }

    /// <summary>
    /// The text is centred across, but the point's Y is its baseline. The white halo has to come
    /// first, or it would cover the ink.
    /// </summary>
    static void Say(SKCanvas canvas, string text, SKPoint middle, SKFont font)
    {
        using var halo = new SKPaint { Color = SKColors.White, IsStroke = true, StrokeWidth = 3, IsAntialias = true };
        using var ink = new SKPaint { Color = SKColors.Black, IsAntialias = true };
        foreach (var paint in (SKPaint[])[halo, ink]) canvas.DrawText(text, middle.X, middle.Y, SKTextAlign.Center, font, paint);
    }
}

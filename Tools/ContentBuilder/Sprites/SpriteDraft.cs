using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>How a sprite differs from its drawing: grey and faint, as what the player lacks; pale, as seen through mist; or only the light around and on it.</summary>
public enum SpriteLook { Plain, Lacking, Misty, Light }

/// <param name="Stretch">About the point it stands on.</param>
public sealed record SpritePose(string Name, Vector2 Stretch, float Lift);

/// <param name="Place">Where its anchor lies in the drawing below it.</param>
/// <param name="Scale">A negative width mirrors it.</param>
/// <param name="Tint">Multiplies its colours.</param>
public sealed record StandingThing(SpriteDraft Draft, Vector2 Place, Vector2 Scale, Color Tint);

/// <summary>A sprite to be: from a drawing, or a package picture where there is none.</summary>
/// <param name="Size">Of the whole drawing, in reference units.</param>
/// <param name="Pixels">Width and height that the drawing asks for at one pixel a unit; smaller than its size for soft ones.</param>
/// <param name="Row">What the collection's table says of it.</param>
public sealed record SpriteDraft(string Name, SourceFile? Drawing, string Picture, Vector2 Size, Vector2 Pixels, Table.Row? Row)
{
    /// <summary>Pixels for each reference unit.</summary>
    public const int Density = 2;
    const int LargestTile = 1280;

    /// <summary>How far light spreads around a shape.</summary>
    public const int LightReach = 28;

    public SpriteLook Look { get; init; }

    public bool IsMirrored { get; init; }

    /// <summary>The point that stands on the sprite's position, from the upper left corner, whatever the table says.</summary>
    public Vector2? StandsOn { get; init; }

    /// <summary>Sprites that show it stretched and lifted; where there are any, they take the place of the plain one.</summary>
    public IReadOnlyList<SpritePose> Poses { get; init; } = [];

    /// <summary>What is drawn onto it, from back to front.</summary>
    public IReadOnlyList<StandingThing> Things { get; init; } = [];

    /// <summary>Changes with all that it is drawn from.</summary>
    public string Key => string.Join('\n', Things.Select(t => $"{t.Draft.Key} {t.Place} {t.Scale} {t.Tint}").Prepend($"{Drawing?.Hash} {Picture} {Look} {IsMirrored}"));

    public readonly record struct Part(string Name, int Left, int Top, int Right, int Bottom);

    /// <summary>Whether it is too large for one texture.</summary>
    public bool IsTiled => MathF.Max(Pixels.X, Pixels.Y) * Density > Packer.LargestPage - 2 * Packer.Step;

    public IEnumerable<string> PartNames => Parts(0, 0).Select(p => p.Name);
    public IEnumerable<string> SpriteNames => Poses.Count > 0 ? Poses.Select(p => p.Name) : PartNames;

    /// <summary>The sprites it ends up as, cut out of a drawing of this width and height. Tiles are named by column and row from the upper left.</summary>
    public IEnumerable<Part> Parts(int width, int height)
    {
        if (!IsTiled) return [new(Name, 0, 0, width, height)];
        var (columns, rows) = ((int)MathF.Ceiling(Pixels.X * Density / LargestTile), (int)MathF.Ceiling(Pixels.Y * Density / LargestTile));
        return from row in Enumerable.Range(0, rows)
               from column in Enumerable.Range(0, columns)
               select new Part($"{Name}-{column + 1}-{row + 1}",
                   width * column / columns, height * row / rows, width * (column + 1) / columns, height * (row + 1) / rows);
    }

    /// <summary>Says how large a part is, where it stands and what it covers, once it is drawn and has its place on a page.</summary>
    public SpriteData Describe(Part part, Raster raster, (int Page, int X, int Y) spot)
    {
        var unit = Size / new Vector2(raster.FullWidth, raster.FullHeight);
        var (min, size) = IsTiled
            ? (new Vector2(part.Left, part.Top) * unit, new Vector2(part.Right - part.Left, part.Bottom - part.Top) * unit)
            : LogicalRectangle();
        var anchor = Anchor ?? min + size / 2;
        var slice = Row?.Numbers("slice", 4) ?? [0, 0, 0, 0];
        var (points, triangles) = Outline.Trace(raster);
        var corner = new Vector2(raster.X, raster.Y);
        return new(part.Name, size, Up(min + size / 2), new(slice[0], slice[1], slice[2], slice[3]), spot.Page, spot.X, spot.Y, raster.Width, raster.Height,
            Up((corner + new Vector2(0, raster.Height)) * unit), Up((corner + new Vector2(raster.Width, 0)) * unit),
            [.. points.Select(p => Up((corner + p) * unit))], triangles);

        Vector2 Up(Vector2 point) => new(point.X - anchor.X, anchor.Y - point.Y);
    }

    /// <summary>The point that stands on the sprite's position, from the upper left corner; none is the middle.</summary>
    public Vector2? Anchor => StandsOn ?? Pair("anchor x", "anchor y") ?? -Pair("x", "y");

    /// <summary>The sprites of a part: itself, or its poses.</summary>
    public IEnumerable<SpriteData> Pose(SpriteData plain) => Poses.Count == 0 ? [plain] : Poses.Select(pose => plain with
    {
        Name = pose.Name,
        DrawnMin = plain.DrawnMin * pose.Stretch + new Vector2(0, pose.Lift),
        DrawnMax = plain.DrawnMax * pose.Stretch + new Vector2(0, pose.Lift),
    });

    (Vector2 Min, Vector2 Size) LogicalRectangle()
    {
        if (Look == SpriteLook.Light) return (default, Size);
        var min = Pair("left", "top") ?? default;
        var size = Size - min - (Pair("right", "bottom") ?? default);
        if (Pair("width", "height") is { } said && Vector2.Distance(said, size) > 0.8f)
            throw new ContentException(ProblemCode.WrongValue, Row!.At("width"), $"{Name}.svg is {size.X} × {size.Y} without the room around it");
        return (min, size);
    }

    Vector2? Pair(string x, string y) => Row?.Number(x) is { } first ? new(first, Row.Number(y) ?? 0) : null;
}

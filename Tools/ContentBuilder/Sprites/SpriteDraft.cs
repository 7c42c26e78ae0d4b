using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>A sprite to be: from a drawing, or a package picture where there is none.</summary>
/// <param name="Size">Of the whole drawing, in reference units.</param>
/// <param name="Pixels">Width and height that the drawing asks for at one pixel a unit; smaller than its size for soft ones.</param>
/// <param name="Row">What the collection's table says of it.</param>
public sealed record SpriteDraft(string Name, SourceFile? Drawing, string Picture, Vector2 Size, Vector2 Pixels, Table.Row? Row)
{
    /// <summary>Pixels for each reference unit.</summary>
    public const int Density = 2;
    const int LargestTile = 1280;

    /// <summary>Shows a package picture as something that the player lacks.</summary>
    public bool IsDisabled { get; init; }

    public readonly record struct Part(string Name, int Left, int Top, int Right, int Bottom);

    /// <summary>Whether it is too large for one texture.</summary>
    public bool IsTiled => MathF.Max(Pixels.X, Pixels.Y) * Density > Packer.LargestPage - 2 * Packer.Step;

    public IEnumerable<string> PartNames => Parts(0, 0).Select(p => p.Name);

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
        var anchor = Pair("anchor x", "anchor y") ?? -Pair("x", "y") ?? min + size / 2;
        var slice = Row?.Numbers("slice", 4) ?? [0, 0, 0, 0];
        var (points, triangles) = Outline.Trace(raster);
        var corner = new Vector2(raster.X, raster.Y);
        return new(part.Name, size, Up(min + size / 2), new(slice[0], slice[1], slice[2], slice[3]), spot.Page, spot.X, spot.Y, raster.Width, raster.Height,
            Up((corner + new Vector2(0, raster.Height)) * unit), Up((corner + new Vector2(raster.Width, 0)) * unit),
            [.. points.Select(p => Up((corner + p) * unit))], triangles);

        Vector2 Up(Vector2 point) => new(point.X - anchor.X, anchor.Y - point.Y);
    }

    (Vector2 Min, Vector2 Size) LogicalRectangle()
    {
        var min = Pair("left", "top") ?? default;
        var size = Size - min - (Pair("right", "bottom") ?? default);
        if (Pair("width", "height") is { } said && Vector2.Distance(said, size) > 0.8f)
            throw new ContentException(ProblemCode.WrongValue, Row!.At("width"), $"{Name}.svg is {size.X} × {size.Y} without the room around it");
        return (min, size);
    }

    Vector2? Pair(string x, string y) => Row?.Number(x) is { } first ? new(first, Row.Number(y) ?? 0) : null;
}

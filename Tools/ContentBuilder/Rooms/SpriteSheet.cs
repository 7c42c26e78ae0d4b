using System.Numerics;
using Engine;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>A collection of sprites that were drawn for one place each. Every sprite's anchor is the middle of what shows.</summary>
public sealed class SpriteSheet(string path)
{
    readonly List<(string Name, Raster Raster, SKRect Area, Vector2[] Outline, ushort[] Triangles, bool GoesOn)> sprites = [];

    /// <param name="sprite">Its pixels, and the area that they fill in units of the room.</param>
    /// <param name="shape">Where taps mean it, in the same units.</param>
    /// <param name="goesOn">Whether another sprite continues it: from afar, its neighbours on the page would show as a hairline between the two.</param>
    /// <returns>The sprite's name.</returns>
    public string Add((Raster Raster, SKRect Area) sprite, string? name = null, (Vector2[] Points, ushort[] Triangles) shape = default, bool goesOn = false)
    {
        name ??= (sprites.Count + 1).ToString();
        var middle = new Vector2(sprite.Area.MidX, sprite.Area.MidY);
        sprites.Add((name, sprite.Raster, sprite.Area, Array.ConvertAll(shape.Points ?? [], p => new Vector2(p.X - middle.X, middle.Y - p.Y)), shape.Triangles ?? [], goesOn));
        return name;
    }

    public void Write(BundleWriter bundle)
    {
        var atlas = new Atlas([.. sprites.Select(s => s.Raster)], i => sprites[i].GoesOn);
        var pages = atlas.Pages.Select((page, i) => new PageData($"{path}/page{i + 1}", page.Width, page.Height)).ToArray();
        for (var i = 0; i < pages.Length; i++)
            bundle.Add(pages[i].Texture, AssetKinds.Texture, PackedPixels.Pack(pages[i].Width, pages[i].Height, atlas.Pages[i].Pixels), packed: true);
        var data = sprites.Select((s, i) =>
        {
            var (spot, size) = (atlas.Spots[i], new Vector2(s.Area.Width, s.Area.Height));
            return new SpriteData(s.Name, size, Vector2.Zero, default, spot.Page, spot.X, spot.Y, s.Raster.Width, s.Raster.Height, -size / 2, size / 2, s.Outline, s.Triangles);
        });
        var guid = CollectionMaker.GuidOf(path);
        bundle.Add(path, AssetKinds.Collection, new SpriteCollectionData(path[CollectionMaker.Prefix.Length..], guid, true, pages, [.. data]).ToBytes(), false, "atlas_" + guid, "Atlases/atlas_" + guid);
    }
}

/// <summary>Finds the parts of a picture that have clear space around them.</summary>
static class Islands
{
    const int Cell = 64;

    public static IEnumerable<SKRectI> Find(SKBitmap bitmap, SKRectI part)
    {
        var (columns, rows) = ((part.Width + Cell - 1) / Cell, (part.Height + Cell - 1) / Cell);
        var filled = new bool[columns * rows];
        for (var i = 0; i < filled.Length; i++) filled[i] = IsFilled(i % columns, i / columns);
        for (var start = 0; start < filled.Length; start++)
        {
            if (!filled[start]) continue;
            var (x0, y0, x1, y1) = (columns, rows, 0, 0);
            var open = new Stack<int>([start]);
            while (open.TryPop(out var i))
            {
                if (!filled[i]) continue;
                filled[i] = false;
                var (x, y) = (i % columns, i / columns);
                (x0, y0, x1, y1) = (Math.Min(x0, x), Math.Min(y0, y), Math.Max(x1, x + 1), Math.Max(y1, y + 1));
                for (var dy = -1; dy <= 1; dy++)
                    for (var dx = -1; dx <= 1; dx++)
                        if (x + dx >= 0 && x + dx < columns && y + dy >= 0 && y + dy < rows) open.Push(i + dy * columns + dx);
            }
            yield return SKRectI.Intersect(new(part.Left + x0 * Cell, part.Top + y0 * Cell, part.Left + x1 * Cell, part.Top + y1 * Cell), part);
        }

        bool IsFilled(int column, int row)
        {
            var pixels = bitmap.GetPixelSpan();
            var (left, right) = (part.Left + column * Cell, Math.Min(part.Left + (column + 1) * Cell, part.Right));
            for (var y = part.Top + row * Cell; y < Math.Min(part.Top + (row + 1) * Cell, part.Bottom); y++)
                if (pixels.Slice((y * bitmap.Width + left) * 4, (right - left) * 4).IndexOfAnyExcept((byte)0) >= 0) return true;
            return false;
        }
    }
}

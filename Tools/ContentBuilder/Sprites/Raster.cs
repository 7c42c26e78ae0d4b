using System.Runtime.InteropServices;
using Engine;

namespace ContentBuilder;

/// <summary>A drawn sprite, cut down to what shows: premultiplied pixels, top row first.</summary>
/// <param name="X">With Y: where the pixels lie in the whole drawing, which is FullWidth × FullHeight.</param>
public sealed record Raster(int FullWidth, int FullHeight, int X, int Y, int Width, int Height, byte[] Pixels)
{
    public ReadOnlySpan<uint> Row(int y) => MemoryMarshal.Cast<byte, uint>(Pixels.AsSpan(y * Width * 4, Width * 4));

    /// <summary>Takes a part of a drawing and trims it. One clear row stays around it, so that its edge stays soft when it is scaled.</summary>
    public static Raster Trim(int fullWidth, int fullHeight, ReadOnlySpan<byte> pixels, SpriteDraft.Part part)
    {
        var all = MemoryMarshal.Cast<byte, uint>(pixels);
        var (_, left, top, right, bottom) = part;
        var (x0, y0, x1, y1) = (right, bottom, left, top);
        for (var y = top; y < bottom; y++)
        {
            var row = all.Slice(y * fullWidth + left, right - left);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            (x0, x1) = (Math.Min(x0, left + first), Math.Max(x1, left + row.LastIndexOfAnyExcept(0u) + 1));
            (y0, y1) = (Math.Min(y0, y), y + 1);
        }
        if (x1 <= x0) (x0, y0, x1, y1) = (left, top, left + 1, top + 1);
        (x0, y0) = (Math.Max(left, x0 - 1), Math.Max(top, y0 - 1));
        (x1, y1) = (Math.Min(right, x1 + 1), Math.Min(bottom, y1 + 1));
        var cut = new byte[(x1 - x0) * (y1 - y0) * 4];
        for (var y = y0; y < y1; y++) pixels.Slice((y * fullWidth + x0) * 4, (x1 - x0) * 4).CopyTo(cut.AsSpan((y - y0) * (x1 - x0) * 4));
        return new(fullWidth, fullHeight, x0, y0, x1 - x0, y1 - y0, cut);
    }

    public void Save(string path)
    {
        using var file = new BinaryWriter(File.Create(path));
        foreach (var number in (ReadOnlySpan<int>)[FullWidth, FullHeight, X, Y]) file.Write(number);
        file.Write(PackedPixels.Pack(Width, Height, Pixels));
    }

    public static Raster Load(string path)
    {
        var bytes = File.ReadAllBytes(path);
        var head = MemoryMarshal.Cast<byte, int>(bytes.AsSpan(0, 16));
        var (width, height) = PackedPixels.Size(bytes.AsSpan(16));
        return new(head[0], head[1], head[2], head[3], width, height, PackedPixels.Unpack(bytes.AsMemory(16)));
    }
}

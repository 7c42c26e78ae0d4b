using System.Buffers;
using System.Buffers.Binary;
using K4os.Compression.LZ4;

namespace Engine;

/// <summary>
/// A texture as bundles hold it: strips of rows, each packed by itself, so that several workers unpack one and the graphics side
/// takes it in portions. Four bytes a pixel, alpha premultiplied, top row first.
/// </summary>
public static class PackedPixels
{
    /// <summary>Even, so that every strip can be halved.</summary>
    public const int StripRows = 256;
    private const int HeaderLength = 8;

    public static byte[] Pack(int width, int height, ReadOnlyMemory<byte> rgba)
    {
        var strips = new byte[(height + StripRows - 1) / StripRows][];
        Parallel.For(0, strips.Length, i =>
        {
            var from = i * StripRows * width * 4;
            var rows = rgba.Span[from..Math.Min(from + StripRows * width * 4, width * height * 4)];
            var packed = new byte[LZ4Codec.MaximumOutputSize(rows.Length)];
            strips[i] = packed[..LZ4Codec.Encode(rows, packed, LZ4Level.L09_HC)];
        });
        var all = new byte[HeaderLength + strips.Sum(s => 4 + s.Length)];
        BinaryPrimitives.WriteInt32LittleEndian(all, width);
        BinaryPrimitives.WriteInt32LittleEndian(all.AsSpan(4), height);
        var at = HeaderLength;
        foreach (var strip in strips)
        {
            BinaryPrimitives.WriteInt32LittleEndian(all.AsSpan(at), strip.Length);
            strip.CopyTo(all, at + 4);
            at += 4 + strip.Length;
        }
        return all;
    }

    public static (int Width, int Height) Size(ReadOnlySpan<byte> packed) =>
        (BinaryPrimitives.ReadInt32LittleEndian(packed), BinaryPrimitives.ReadInt32LittleEndian(packed[4..]));

    /// <param name="half">Gives half the width and height, each pixel the mean of four.</param>
    public static byte[] Unpack(ReadOnlyMemory<byte> packed, bool half = false)
    {
        var (width, height) = Size(packed.Span);
        var rgba = GC.AllocateUninitializedArray<byte>((half ? width / 2 * (height / 2) : width * height) * 4);
        var strips = new List<(int At, int Length)>();
        for (var at = HeaderLength; at < packed.Length;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(packed.Span[at..]);
            strips.Add((at + 4, length));
            at += 4 + length;
        }
        Parallel.For(0, strips.Count, i =>
        {
            var rows = Math.Min(StripRows, height - i * StripRows);
            var strip = packed.Span.Slice(strips[i].At, strips[i].Length);
            if (!half) Decode(strip, rgba.AsSpan(i * StripRows * width * 4, rows * width * 4));
            else
            {
                var whole = ArrayPool<byte>.Shared.Rent(rows * width * 4);
                Decode(strip, whole.AsSpan(0, rows * width * 4));
                if (rows > 1) Mipmaps.Halve(whole, width, rows & ~1, rgba.AsSpan(i * StripRows / 2 * (width / 2) * 4));
                ArrayPool<byte>.Shared.Return(whole);
            }
        });
        return rgba;
    }

    private static void Decode(ReadOnlySpan<byte> strip, Span<byte> rows)
    {
        if (LZ4Codec.Decode(strip, rows) != rows.Length) throw new InvalidDataException("a texture is damaged");
    }
}

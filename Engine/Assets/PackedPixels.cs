using System.Buffers;
using System.Buffers.Binary;
using K4os.Compression.LZ4;
using SkiaSharp;

namespace Engine;

/// <summary>
/// A texture as bundles hold it: strips of rows, each packed by itself, so that several workers unpack one and the graphics side
/// takes it in portions. Four bytes a pixel, alpha premultiplied, top row first. Strips that are WebP pictures have negative lengths: releases
/// are made of those, as they take a sixth of the room. Unpacking them costs up to twice as much, and making them far more.
/// </summary>
public static class PackedPixels
{
    /// <summary>Even, so that every strip can be halved.</summary>
    public const int StripRows = 256;
    private const int HeaderLength = 8;

    /// <param name="quality">Of the pictures that the strips become. At 100, and without any, nothing is lost.</param>
    public static byte[] Pack(int width, int height, ReadOnlyMemory<byte> rgba, int? quality = null)
    {
        var strips = new (byte[] Packed, bool Picture)[(height + StripRows - 1) / StripRows];
        Parallel.For(0, strips.Length, i =>
        {
            var from = i * StripRows * width * 4;
            var rows = rgba.Span[from..Math.Min(from + StripRows * width * 4, width * height * 4)];
            strips[i] = quality is { } good && !IsLight(rows) ? (EncodePicture(rows, width, good), true) : (Encode(rows), false);
        });
        var all = new byte[HeaderLength + strips.Sum(s => 4 + s.Packed.Length)];
        BinaryPrimitives.WriteInt32LittleEndian(all, width);
        BinaryPrimitives.WriteInt32LittleEndian(all.AsSpan(4), height);
        var at = HeaderLength;
        foreach (var (packed, picture) in strips)
        {
            BinaryPrimitives.WriteInt32LittleEndian(all.AsSpan(at), picture ? -packed.Length : packed.Length);
            packed.CopyTo(all, at + 4);
            at += 4 + packed.Length;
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
        var strips = new List<(int At, int Length, bool Picture)>();
        for (var at = HeaderLength; at < packed.Length;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(packed.Span[at..]);
            strips.Add((at + 4, Math.Abs(length), length < 0));
            at += 4 + Math.Abs(length);
        }
        Parallel.For(0, strips.Count, i =>
        {
            var rows = Math.Min(StripRows, height - i * StripRows);
            if (!half) Decode(strips[i], rgba.AsSpan(i * StripRows * width * 4, rows * width * 4));
            else
            {
                var whole = ArrayPool<byte>.Shared.Rent(rows * width * 4);
                Decode(strips[i], whole.AsSpan(0, rows * width * 4));
                if (rows > 1) Mipmaps.Halve(whole, width, rows & ~1, rgba.AsSpan(i * StripRows / 2 * (width / 2) * 4));
                ArrayPool<byte>.Shared.Return(whole);
            }
        });
        return rgba;

        void Decode((int At, int Length, bool Picture) strip, Span<byte> rows)
        {
            var from = packed.Span.Slice(strip.At, strip.Length);
            if (!(strip.Picture ? DecodePicture(from, rows, width) : LZ4Codec.Decode(from, rows) == rows.Length)) throw new InvalidDataException("a texture is damaged");
        }
    }

    private static SKImageInfo Info(int width, ReadOnlySpan<byte> rows) => new(width, rows.Length / 4 / width, SKColorType.Rgba8888, SKAlphaType.Premul);

    private static byte[] Encode(ReadOnlySpan<byte> rows)
    {
        var packed = new byte[LZ4Codec.MaximumOutputSize(rows.Length)];
        return packed[..LZ4Codec.Encode(rows, packed, LZ4Level.L09_HC)];
    }

    private static unsafe byte[] EncodePicture(ReadOnlySpan<byte> rows, int width, int quality)
    {
        fixed (byte* from = rows)
        {
            using var strip = new SKPixmap(Info(width, rows), (nint)from);
            using var picture = strip.Encode(new SKWebpEncoderOptions(quality == 100 ? SKWebpEncoderCompression.Lossless : SKWebpEncoderCompression.Lossy, quality)) ?? throw new InvalidOperationException("a texture cannot become a picture");
            return picture.ToArray();
        }
    }

    private static unsafe bool DecodePicture(ReadOnlySpan<byte> picture, Span<byte> rows, int width)
    {
        fixed (byte* from = picture, to = rows)
        {
            var info = Info(width, rows);
            using var data = SKData.Create((nint)from, picture.Length);
            using var codec = SKCodec.Create(data);
            return codec?.Info.Size == info.Size && codec.GetPixels(info, (nint)to) == SKCodecResult.Success;
        }
    }

    /// <summary>Whether something shines without covering what is behind it; pictures cannot hold that.</summary>
    private static bool IsLight(ReadOnlySpan<byte> rows)
    {
        for (var i = 0; i < rows.Length; i += 4)
            if (Math.Max(rows[i], Math.Max(rows[i + 1], rows[i + 2])) > rows[i + 3]) return true;
        return false;
    }
}

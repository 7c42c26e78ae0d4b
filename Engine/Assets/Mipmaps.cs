using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The smaller versions of a texture, each half as wide and high as the one before. They are made here, on any thread: where the graphics side
/// makes them, the frame waits for it.
/// </summary>
internal static class Mipmaps
{
    /// <summary>How many versions there are, from the whole picture down to one pixel.</summary>
    internal static int Levels(int width, int height) => BitOperations.Log2((uint)Math.Max(width, height)) + 1;

    internal static int Side(int whole, int level) => Math.Max(whole >> level, 1);

    /// <summary>The pixels of all levels; the first are those that were given.</summary>
    internal static byte[][] Of(byte[] rgba, int width, int height)
    {
        var levels = new byte[Levels(width, height)][];
        levels[0] = rgba;
        for (var i = 1; i < levels.Length; i++)
        {
            levels[i] = GC.AllocateUninitializedArray<byte>(Side(width, i) * Side(height, i) * 4);
            Halve(levels[i - 1], Side(width, i - 1), Side(height, i - 1), levels[i]);
        }
        return levels;
    }

    /// <summary>Makes the next smaller level, in which each pixel is the mean of four.</summary>
    internal static unsafe void Halve(ReadOnlySpan<byte> rgba, int width, int height, Span<byte> into)
    {
        var (large, small) = (Info(width, height), Info(Side(width, 1), Side(height, 1)));
        fixed (byte* from = rgba[..large.BytesSize], to = into[..small.BytesSize])
        {
            using SKPixmap source = new(large, (nint)from), target = new(small, (nint)to);
            source.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear));
        }

        static SKImageInfo Info(int w, int h) => new(w, h, SKColorType.Rgba8888, SKAlphaType.Premul);
    }
}

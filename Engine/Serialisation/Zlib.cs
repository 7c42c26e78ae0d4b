using System.IO.Compression;

namespace Engine;

/// <summary>zlib streams at the highest level, so they begin 78 DA.</summary>
public static class Zlib
{
    public static byte[] Compress(ReadOnlySpan<byte> bytes)
    {
        // The library leaves an empty stream empty; a reader needs the frame all the same.
        if (bytes.IsEmpty) return [0x78, 0xDA, 0x03, 0x00, 0x00, 0x00, 0x00, 0x01];
        var packed = new MemoryStream();
        using (var zlib = new ZLibStream(packed, CompressionLevel.SmallestSize)) zlib.Write(bytes);
        return packed.ToArray();
    }

    /// <summary>Input that merely ends early gives what could be read up to there; anything else that is wrong with it throws.</summary>
    public static byte[] Decompress(byte[] packed)
    {
        var bytes = new MemoryStream();
        using var zlib = new ZLibStream(new MemoryStream(packed), CompressionMode.Decompress);
        try
        {
            zlib.CopyTo(bytes);
        }
        catch (InvalidDataException e)
        {
            throw new InvalidDataException("zlib -3: no zlib stream, or damaged data", e);
        }
        return bytes.ToArray();
    }
}

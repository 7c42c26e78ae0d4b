using System.Text;

namespace Larkmoor.State;

/// <summary>Compressed texts and bytes, also as Base64. What ends early gives its beginning; what is damaged throws.</summary>
public static class Zip
{
    public static byte[] Compress(string text) => Compress(Encoding.UTF8.GetBytes(text));
    public static byte[] Compress(byte[] bytes) => Zlib.Compress(bytes);
    public static string CompressToString(string text) => Convert.ToBase64String(Compress(text));
    public static string CompressToString(byte[] bytes) => Convert.ToBase64String(Compress(bytes));

    public static string Decompress(byte[] packed) => Encoding.UTF8.GetString(DecompressToBytes(packed));
    public static byte[] DecompressToBytes(byte[] packed) => Zlib.Decompress(packed);
    public static string Decompress(string base64) => Decompress(Convert.FromBase64String(base64));
}

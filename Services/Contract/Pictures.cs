using System.Security.Cryptography;

namespace Larkmoor.Services;

/// <summary>Names for pictures that players show each other.</summary>
public static class Pictures
{
    /// <summary>The file's hash as its name, so that nobody can put another picture under the same name.</summary>
    public static string NameOf(byte[] file) => Convert.ToHexStringLower(SHA256.HashData(file).AsSpan(0, 16));
}

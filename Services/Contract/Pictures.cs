using System.Security.Cryptography;

namespace Larkmoor.Services;

/// <summary>Names for pictures that players show each other.</summary>
public static class Pictures
{
    /// <summary>Follows from the file alone, so that nobody can put another one under it.</summary>
    public static string NameOf(byte[] file) => Convert.ToHexStringLower(SHA256.HashData(file).AsSpan(0, 16));
}

using System.Security.Cryptography;
using System.Text;

namespace Larkmoor.Services;

/// <summary>Passwords are kept as slow salted hashes, random secrets as plain ones.</summary>
public static class Passwords
{
    private const int Rounds = 210_000, Length = 32;
    private static readonly string decoy = Hash("");

    public static string Hash(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return $"{Rounds}.{Convert.ToBase64String(salt)}.{Convert.ToBase64String(Derive(password, salt, Rounds))}";
    }

    /// <summary>Takes as long without a hash as with one, so that time does not tell which addresses are known.</summary>
    public static bool Fits(string password, string? hash)
    {
        var parts = (hash ?? decoy).Split('.');
        var fits = CryptographicOperations.FixedTimeEquals(
            Derive(password, Convert.FromBase64String(parts[1]), int.Parse(parts[0])), Convert.FromBase64String(parts[2]));
        return fits && hash is not null;
    }

    public static string NewSecret() => Convert.ToHexString(RandomNumberGenerator.GetBytes(Length));
    public static byte[] HashOfSecret(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    private static byte[] Derive(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA512, Length);
}

/// <summary>Makes whoever guesses passwords wait longer and longer.</summary>
public sealed class Patience(Func<DateTime> clock)
{
    private const int FreeTries = 3, MostSeconds = 900, MostKnown = 10_000;
    private readonly Dictionary<string, (int Failures, DateTime Until)> known = [];
    private readonly Lock gate = new();

    /// <summary>Counts a try as a wrong one until it has <see cref="Succeeded"/>, so that many at the same time get no further than one after the other.</summary>
    /// <exception cref="RefusedException">It comes too early.</exception>
    public void Try(string email)
    {
        lock (gate)
        {
            if (known.TryGetValue(email, out var entry) && clock() < entry.Until) throw new RefusedException(BackEndCode.TooManyTries, "Too many wrong passwords; wait a little.");
            if (known.Count >= MostKnown) known.Clear();
            var failures = known.GetValueOrDefault(email).Failures + 1;
            var wait = failures < FreeTries ? 0 : Math.Min(Math.Pow(2, failures - FreeTries), MostSeconds);
            known[email] = (failures, clock().AddSeconds(wait));
        }
    }

    /// <summary>Uncounts a try for which no password was looked at. Addresses without another try are forgotten, so that a flood of them pushes out nobody.</summary>
    public void TakeBack(string email)
    {
        lock (gate)
        {
            if (!known.TryGetValue(email, out var entry)) return;
            if (entry.Failures > 1) known[email] = (entry.Failures - 1, clock());
            else known.Remove(email);
        }
    }

    public void Succeeded(string email)
    {
        lock (gate) known.Remove(email);
    }
}

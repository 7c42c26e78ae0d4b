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

/// <summary>
/// Makes whoever guesses passwords wait longer and longer. Tries are counted for a login and a network address together, so that nobody elsewhere keeps its
/// owner out.
/// </summary>
public sealed class Patience(Func<DateTime> clock)
{
    private const int FreeTries = 3, MostSeconds = 900, MostKnown = 10_000;
    private readonly Dictionary<(string Login, string From), (int Failures, DateTime Last)> known = [];
    private readonly Lock gate = new();

    /// <summary>Counts a try as a wrong one until it has <see cref="Succeeded"/>, so that many at the same time get no further than one after the other.</summary>
    /// <exception cref="RefusedException">It comes too early.</exception>
    public void Try(string login, string from)
    {
        lock (gate)
        {
            // The clock may have been put back.
            if (known.TryGetValue((login, from), out var entry) && (clock() - entry.Last).Duration() < WaitAfter(entry.Failures)) throw new RefusedException(BackEndCode.TooManyTries, "Too many wrong passwords; wait a little.");
            if (known.Count >= MostKnown) known.Clear();
            known[(login, from)] = (entry.Failures + 1, clock());
        }
    }

    /// <summary>Uncounts a try for which no password was looked at. Logins without another try are forgotten, so that a flood of them pushes out nobody.</summary>
    public void TakeBack(string login, string from)
    {
        lock (gate)
        {
            if (!known.TryGetValue((login, from), out var entry)) return;
            if (entry.Failures > 1) known[(login, from)] = (entry.Failures - 1, DateTime.MinValue);
            else known.Remove((login, from));
        }
    }

    public void Succeeded(string login, string from)
    {
        lock (gate) known.Remove((login, from));
    }

    /// <summary>There is a new password, and what was tried before says nothing of it.</summary>
    public void Forget(string login)
    {
        lock (gate)
            foreach (var key in known.Keys.Where(key => key.Login == login).ToList()) known.Remove(key);
    }

    private static TimeSpan WaitAfter(int failures) => TimeSpan.FromSeconds(failures < FreeTries ? 0 : Math.Min(Math.Pow(2, failures - FreeTries), MostSeconds));
}

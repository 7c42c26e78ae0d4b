using System.Security.Cryptography;
using System.Text;
using Larkmoor.Options;

namespace Larkmoor.BackEnd;

/// <summary>
/// Somebody at the game services. The code is all there is: it proves who plays, so it is shown to its owner only, and name and address follow from it.
/// </summary>
public sealed class GameAccount
{
    /// <summary>Without letters that are mistaken for others. The last letter of a code confirms the rest.</summary>
    private const string Letters = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";
    private const int Length = 25, Group = 5;

    private readonly byte[] hash;

    private GameAccount(string letters)
    {
        Code = string.Join('-', letters.Chunk(Group).Select(static group => new string(group)));
        hash = SHA256.HashData(Encoding.ASCII.GetBytes(letters));
    }

    /// <summary>The account's code, as it is shown and typed.</summary>
    public string Code { get; }

    public string Name => PlayerNameGenerator.NameOf(BitConverter.ToUInt16(hash));

    /// <summary>An address that tells accounts of one name apart; nobody can write there.</summary>
    public string Email => $"{Convert.ToHexStringLower(hash.AsSpan(2, 4))}@players.localhost";

    public static GameAccount Make()
    {
        var letters = RandomNumberGenerator.GetString(Letters, Length - 1);
        return new GameAccount(letters + Confirm(letters));
    }

    /// <summary>None for what cannot be a code, such as one with a wrong letter.</summary>
    public static GameAccount? Read(string code)
    {
        var letters = string.Concat(code.ToUpperInvariant().Where(char.IsAsciiLetterOrDigit)).Replace('O', '0').Replace('I', '1').Replace('L', '1');
        return letters.Length == Length && letters.All(Letters.Contains) && Confirm(letters.AsSpan(0, Length - 1)) == letters[^1] ? new GameAccount(letters) : null;
    }

    /// <summary>Odd factors find every single wrong letter, and nearly every two that changed places.</summary>
    private static char Confirm(ReadOnlySpan<char> letters)
    {
        var sum = 0;
        for (var i = 0; i < letters.Length; i++) sum += Letters.IndexOf(letters[i]) * (2 * i + 1);
        return Letters[sum % Letters.Length];
    }
}

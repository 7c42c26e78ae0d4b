using System.Text;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Modes;
using Org.BouncyCastle.Crypto.Paddings;
using Org.BouncyCastle.Crypto.Parameters;

namespace Larkmoor.Frame;

/// <summary>
/// Rijndael with blocks of 256 bits, chained and padded, under the key of the service settings. These are not the blocks of AES, so the
/// runtime's own cipher can neither read nor write such texts. Without a key nothing is encrypted.
/// </summary>
public static class CryptLib
{
    private const int BlockBits = 256;

    private static byte[] CryptKey => Encoding.ASCII.GetBytes(ServiceSettings.Current.CryptKey ?? "");
    private static byte[] CryptIV => Encoding.ASCII.GetBytes(ServiceSettings.Current.CryptIV ?? "");

    /// <summary>None when the text, the key or the initial vector is missing, whose name is logged then.</summary>
    public static byte[]? EncryptStringToBytes(string? plainText) =>
        Given(plainText, nameof(plainText)) && HasKey() ? Run(true, Encoding.UTF8.GetBytes(plainText!)) : null;

    /// <summary>Empty when something is missing. Bytes that no such key has made throw.</summary>
    public static string DecryptStringFromBytes(byte[]? cipherText)
    {
        if (!Given(cipherText, nameof(cipherText)) || !HasKey()) return "";
        using var text = new StreamReader(new MemoryStream(Run(false, cipherText!)), Encoding.UTF8, detectEncodingFromByteOrderMarks: true);
        return text.ReadToEnd();
    }

    /// <summary>Base64 that can stand in an address; its padding becomes commas.</summary>
    public static string Base64Encode_Url(byte[] bytes) => Convert.ToBase64String(bytes).Replace('+', '-').Replace('/', '_').Replace('=', ',');
    public static byte[] Base64Decode_Url(string text) => Convert.FromBase64String(text.Replace('-', '+').Replace('_', '/').Replace(',', '='));

    private static bool HasKey() => Given(CryptKey, "Key") && Given(CryptIV, "IV");

    private static bool Given(System.Collections.IEnumerable? value, string name)
    {
        if (value is not null && value.GetEnumerator().MoveNext()) return true;
        Log.Info(name);
        return false;
    }

    private static byte[] Run(bool encrypt, byte[] input)
    {
        var cipher = new PaddedBufferedBlockCipher(new CbcBlockCipher(new RijndaelEngine(BlockBits)), new Pkcs7Padding());
        cipher.Init(encrypt, new ParametersWithIV(new KeyParameter(CryptKey), CryptIV));
        return cipher.DoFinal(input);
    }
}

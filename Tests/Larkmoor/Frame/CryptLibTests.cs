/*
 * Checks that CryptLib restores what it encrypts, refuses to work without a key and writes bytes
 * in a form fit for addresses. The key comes from a settings file, which SetKey has to write
 * before the first call.
 */
namespace Larkmoor.Tests;

public sealed class CryptLibTests() : GameTest(start: false)
{
    private static void SetKey() => File.WriteAllText(App.PersistentFolder + "/services.json",
        """{ "CryptKey": "0123456789abcdef0123456789abcdef", "CryptIV": "fedcba9876543210fedcba9876543210" }""");

    [Fact]
    public void TextsComeBackFromWholeBlocksOf32Bytes()
    {
        SetKey();
        var bytes = CryptLib.EncryptStringToBytes("Ключ от маяка")!;
        Assert.Equal(32, bytes.Length);
        Assert.Equal("Ключ от маяка", CryptLib.DecryptStringFromBytes(bytes));
    }

    [Fact]
    public void WithoutAKeyNothingIsEncrypted()
    {
        Assert.Null(CryptLib.EncryptStringToBytes("text"));
        Assert.Equal("", CryptLib.DecryptStringFromBytes([1]));
        // An empty text is refused before the key is looked for, so the log names plainText here
        // and not Key.
        Assert.Null(CryptLib.EncryptStringToBytes(""));
        Assert.Equal(["Key", "Key", "plainText"], Host.Log.Select(l => l.Message));
    }

    /// <summary>
    /// Base64 would give "+//+" and "AA==", so plus becomes a dash, slash an underscore and padding
    /// a comma.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 0xFB, 0xFF, 0xFE }, "-__-")]
    [InlineData(new byte[] { 0 }, "AA,,")]
    public void BytesCanStandInAddresses(byte[] bytes, string text)
    {
        Assert.Equal(text, CryptLib.Base64Encode_Url(bytes));
        Assert.Equal(bytes, CryptLib.Base64Decode_Url(text));
    }
}

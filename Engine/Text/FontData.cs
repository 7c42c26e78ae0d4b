using System.Text;

namespace Engine;

/// <summary>A font as bundles hold it.</summary>
/// <param name="Fallbacks">Names of the fonts that lend the characters this one lacks, the first first.</param>
/// <param name="WordSpace">See <see cref="Font.WordSpace"/>.</param>
/// <param name="File">TrueType or OpenType.</param>
public sealed record FontData(string[] Fallbacks, float WordSpace, byte[] File)
{
    public byte[] ToBytes()
    {
        var stream = new MemoryStream();
        var w = new BinaryWriter(stream, Encoding.UTF8);
        w.Write(WordSpace);
        w.Write(Fallbacks.Length);
        foreach (var name in Fallbacks) w.Write(name);
        w.Write(File.Length);
        w.Write(File);
        return stream.ToArray();
    }

    public static FontData FromBytes(byte[] bytes)
    {
        var r = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        var space = r.ReadSingle();
        var fallbacks = new string[r.ReadInt32()];
        for (var i = 0; i < fallbacks.Length; i++) fallbacks[i] = r.ReadString();
        return new(fallbacks, space, r.ReadBytes(r.ReadInt32()));
    }
}

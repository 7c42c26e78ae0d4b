using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>A sprite collection as bundles hold it: the content builder writes it, <see cref="SpriteCollection"/> is made from it.</summary>
/// <param name="Platforms">For a loader of collections in several resolutions: asset platform → GUID of the real one.</param>
public sealed record SpriteCollectionData(
    string AssetName, string Guid, bool IsDynamic, PageData[] Pages, SpriteData[] Sprites, IReadOnlyDictionary<string, string>? Platforms = null)
{
    public byte[] ToBytes()
    {
        var stream = new MemoryStream();
        var w = new BinaryWriter(stream, Encoding.UTF8);
        w.Write(AssetName);
        w.Write(Guid);
        w.Write(IsDynamic);
        w.Write(Pages.Length);
        foreach (var page in Pages) { w.Write(page.Texture); w.Write(page.Width); w.Write(page.Height); }
        w.Write(Platforms?.Count ?? 0);
        foreach (var (platform, guid) in Platforms ?? new Dictionary<string, string>()) { w.Write(platform); w.Write(guid); }
        w.Write(Sprites.Length);
        foreach (var s in Sprites)
        {
            w.Write(s.Name);
            Write(s.Size);
            Write(s.Offset);
            Write(new(s.Borders.X, s.Borders.Y));
            Write(new(s.Borders.Z, s.Borders.W));
            w.Write((byte)s.Page);
            w.Write((ushort)s.X);
            w.Write((ushort)s.Y);
            w.Write((ushort)s.Width);
            w.Write((ushort)s.Height);
            Write(s.DrawnMin);
            Write(s.DrawnMax);
            w.Write((ushort)s.Outline.Length);
            foreach (var point in s.Outline) Write(point);
            w.Write((ushort)s.OutlineTriangles.Length);
            foreach (var corner in s.OutlineTriangles) w.Write(corner);
        }
        return stream.ToArray();

        void Write(Vector2 v) { w.Write(v.X); w.Write(v.Y); }
    }

    public static SpriteCollectionData FromBytes(byte[] bytes)
    {
        var r = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        var (assetName, guid, dynamic) = (r.ReadString(), r.ReadString(), r.ReadBoolean());
        var pages = new PageData[r.ReadInt32()];
        for (var i = 0; i < pages.Length; i++) pages[i] = new(r.ReadString(), r.ReadInt32(), r.ReadInt32());
        var platforms = new Dictionary<string, string>();
        for (var left = r.ReadInt32(); left > 0; left--) platforms[r.ReadString()] = r.ReadString();
        var sprites = new SpriteData[r.ReadInt32()];
        for (var i = 0; i < sprites.Length; i++)
        {
            sprites[i] = new(r.ReadString(), Vector(), Vector(), new(Vector(), 0, 0) { Z = r.ReadSingle(), W = r.ReadSingle() },
                r.ReadByte(), r.ReadUInt16(), r.ReadUInt16(), r.ReadUInt16(), r.ReadUInt16(), Vector(), Vector(),
                Array(r.ReadUInt16(), Vector), Array(r.ReadUInt16(), r.ReadUInt16));
        }
        return new(assetName, guid, dynamic, pages, sprites, platforms);

        Vector2 Vector() => new(r.ReadSingle(), r.ReadSingle());
        static T[] Array<T>(int length, Func<T> read)
        {
            var items = new T[length];
            for (var i = 0; i < length; i++) items[i] = read();
            return items;
        }
    }
}

/// <summary>A texture that sprites lie on, by its name.</summary>
public readonly record struct PageData(string Texture, int Width, int Height);

/// <summary>One sprite. Lengths are in reference units, y up, from the point that stands on the sprite's position.</summary>
/// <param name="Size">The sprite's own size, without shadows that stick out of it.</param>
/// <param name="Offset">The middle of that size.</param>
/// <param name="Borders">Edges that keep their width when the sprite is stretched: left, top, right, bottom.</param>
/// <param name="X">With Y, Width and Height: the pixels on the page, from its upper left corner.</param>
/// <param name="DrawnMin">With DrawnMax: the rectangle those pixels fill.</param>
/// <param name="Outline">Corners of the triangles that cover what is opaque.</param>
public sealed record SpriteData(
    string Name, Vector2 Size, Vector2 Offset, Vector4 Borders, int Page, int X, int Y, int Width, int Height,
    Vector2 DrawnMin, Vector2 DrawnMax, Vector2[] Outline, ushort[] OutlineTriangles);

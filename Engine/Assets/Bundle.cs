using System.Numerics;
using System.Text;
using K4os.Compression.LZ4;

namespace Engine;

/// <summary>
/// An archive of assets with an index of their names. Opening one reads the index only; entries are read on demand, from any thread.
/// File: magic, format, key, place of the index; the entries; the index.
/// </summary>
public sealed class Bundle : IDisposable
{
    public const string Extension = ".bundle";
    internal const uint Magic = 0x424D4B4C;
    /// <summary>To be raised with any change to what bundles hold, <see cref="SpriteCollectionData"/> and <see cref="PackedPixels"/> included.</summary>
    internal const uint Format = 1;

    /// <summary>Where an asset lies in the file. Two names of one asset share the same entry.</summary>
    public readonly record struct Entry(string Kind, long Offset, int StoredLength, int Length, uint Check);

    private readonly Microsoft.Win32.SafeHandles.SafeFileHandle file;
    private readonly Dictionary<string, Entry> index = new(StringComparer.Ordinal);

    public string Path { get; }
    /// <summary>Names what the bundle was made of, so that the builder can tell whether it is up to date.</summary>
    public string Key { get; }
    public IReadOnlyDictionary<string, Entry> Index => index;

    /// <exception cref="InvalidDataException">The file is no bundle or is damaged.</exception>
    public Bundle(string path)
    {
        Path = path;
        file = File.OpenHandle(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, FileOptions.RandomAccess);
        try
        {
            var header = new BinaryReader(new MemoryStream(ReadBytes(0, BundleWriter.HeaderLength)));
            if (header.ReadUInt32() != Magic || header.ReadUInt32() != Format) throw new InvalidDataException("not a bundle of this version");
            Key = Convert.ToHexStringLower(header.ReadBytes(BundleWriter.KeyLength));
            var (offset, length, check) = (header.ReadInt64(), header.ReadInt32(), header.ReadUInt32());
            if (offset < 0 || length < 0 || offset + length > RandomAccess.GetLength(file)) throw new InvalidDataException("cut off");
            var bytes = ReadBytes(offset, length);
            if (Checksum(bytes) != check) throw new InvalidDataException("its index is damaged");
            var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
            for (var left = reader.ReadInt32(); left > 0; left--)
            {
                var names = new string[reader.ReadByte()];
                for (var i = 0; i < names.Length; i++) names[i] = reader.ReadString();
                var entry = new Entry(string.Intern(reader.ReadString()), reader.ReadInt64(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadUInt32());
                foreach (var name in names) index[name] = entry;
            }
        }
        catch (Exception e)
        {
            file.Dispose();
            if (e is EndOfStreamException) throw new InvalidDataException("cut off", e);
            throw;
        }
    }

    /// <exception cref="InvalidDataException">The entry is damaged.</exception>
    public byte[] Read(in Entry entry)
    {
        var stored = ReadBytes(entry.Offset, entry.StoredLength);
        if (Checksum(stored) != entry.Check) throw new InvalidDataException($"{System.IO.Path.GetFileName(Path)} is damaged");
        if (entry.StoredLength == entry.Length) return stored;
        var data = new byte[entry.Length];
        if (LZ4Codec.Decode(stored, data) != data.Length) throw new InvalidDataException($"{System.IO.Path.GetFileName(Path)} is damaged");
        return data;
    }

    internal byte[] ReadBytes(long offset, int length)
    {
        var bytes = GC.AllocateUninitializedArray<byte>(length);
        for (var done = 0; done < length;)
        {
            var read = RandomAccess.Read(file, bytes.AsSpan(done), offset + done);
            if (read == 0) throw new InvalidDataException("cut off");
            done += read;
        }
        return bytes;
    }

    internal static uint Checksum(ReadOnlySpan<byte> bytes)
    {
        var sum = ~0u;
        var words = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (var word in words) sum = BitOperations.Crc32C(sum, word);
        foreach (var last in bytes[(words.Length * sizeof(ulong))..]) sum = BitOperations.Crc32C(sum, last);
        return ~sum;
    }

    public void Dispose() => file.Dispose();
}

/// <summary>Writes a bundle beside its place and moves it there when complete, so that a reader never sees half of one.</summary>
public sealed class BundleWriter : IDisposable
{
    internal const int KeyLength = 32, HeaderLength = 4 + 4 + KeyLength + 8 + 4 + 4;

    private readonly Lock gate = new();
    private readonly string path, unfinished;
    private readonly byte[] key;
    private readonly FileStream file;
    private readonly List<(string[] Names, Bundle.Entry Entry)> entries = [];

    /// <param name="key">64 hexadecimal digits, see <see cref="Bundle.Key"/>.</param>
    public BundleWriter(string path, string key)
    {
        this.path = path;
        this.key = Convert.FromHexString(key);
        if (this.key.Length != KeyLength) throw new ArgumentException("not a SHA-256 hash", nameof(key));
        unfinished = path + ".new";
        file = new FileStream(unfinished, FileMode.Create, FileAccess.Write, FileShare.None, 1 << 16);
        file.Write(new byte[HeaderLength]);
    }

    /// <summary>Adds an asset. May be called from several threads.</summary>
    /// <param name="packed">The data is packed already.</param>
    /// <param name="aliases">Further names of the same asset.</param>
    public void Add(string name, string kind, ReadOnlySpan<byte> data, bool packed = false, params string[] aliases)
    {
        var stored = data;
        if (!packed && data.Length > 64)
        {
            var smaller = new byte[LZ4Codec.MaximumOutputSize(data.Length)];
            var length = LZ4Codec.Encode(data, smaller, LZ4Level.L09_HC);
            if (length > 0 && length < data.Length) stored = smaller.AsSpan(0, length);
        }
        var check = Bundle.Checksum(stored);
        lock (gate)
        {
            entries.Add(([name, .. aliases], new(kind, file.Position, stored.Length, data.Length, check)));
            file.Write(stored);
        }
    }

    /// <summary>Takes over all assets of another bundle as they are stored there, in the order of their names.</summary>
    /// <param name="textures">What becomes of the textures, if they do not stay as they are.</param>
    public void Add(Bundle other, Func<byte[], byte[]>? textures = null)
    {
        var assets = other.Index.GroupBy(static a => a.Value, static a => a.Key).Select(static a => (Names: a.Order(StringComparer.Ordinal).ToArray(), Entry: a.Key));
        foreach (var (names, entry) in assets.OrderBy(static a => a.Names[0], StringComparer.Ordinal))
        {
            if (entry.Kind == AssetKinds.Texture && textures is not null)
            {
                Add(names[0], entry.Kind, textures(other.Read(entry)), packed: true, names[1..]);
                continue;
            }
            entries.Add((names, entry with { Offset = file.Position }));
            file.Write(other.ReadBytes(entry.Offset, entry.StoredLength));
        }
    }

    /// <summary>Writes the index and puts the bundle in its place. Without this call nothing is left behind.</summary>
    public void Complete()
    {
        var index = new MemoryStream();
        var writer = new BinaryWriter(index, Encoding.UTF8);
        writer.Write(entries.Count);
        foreach (var (names, entry) in entries.OrderBy(e => e.Names[0], StringComparer.Ordinal))
        {
            writer.Write((byte)names.Length);
            foreach (var name in names) writer.Write(name);
            writer.Write(entry.Kind);
            writer.Write(entry.Offset);
            writer.Write(entry.StoredLength);
            writer.Write(entry.Length);
            writer.Write(entry.Check);
        }
        var bytes = index.ToArray();
        var place = file.Position;
        file.Write(bytes);
        file.Position = 0;
        var header = new BinaryWriter(file);
        header.Write(Bundle.Magic);
        header.Write(Bundle.Format);
        header.Write(key);
        header.Write(place);
        header.Write(bytes.Length);
        header.Write(Bundle.Checksum(bytes));
        header.Flush();
        file.Dispose();
        Files.Move(unfinished, path);
    }

    public void Dispose()
    {
        file.Dispose();
        File.Delete(unfinished);
    }
}

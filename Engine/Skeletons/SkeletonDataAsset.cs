using System.Text;

namespace Engine;

/// <summary>A skeleton with its pictures. It is read when first needed and given back with its last reference; needed again, it comes back.</summary>
public sealed class SkeletonDataAsset : DataAsset
{
    private readonly Func<SkeletonFile> read;
    private SkeletonFile? file;
    private SkeletonData? data;
    private SpriteCollection? atlas;

    /// <param name="read">Reads the file again after it was given back.</param>
    /// <param name="first">What it reads the first time, if that is known already.</param>
    public SkeletonDataAsset(Func<SkeletonFile> read, SkeletonFile? first = null)
    {
        (this.read, file) = (read, first ?? read());
        foreach (var (from, to, seconds) in file.Mixes)
        {
            if (from is null || to is null) Mix.Default = seconds;
            else Mix[from, to] = seconds;
        }
    }

    /// <summary>Null when the file has been damaged since.</summary>
    public SkeletonData? GetData() => data ??= File is { } known ? new SkeletonData(known, Atlas) : null;

    public SpriteCollection? Atlas
    {
        get => atlas.Exists ? atlas : atlas = File is { } known ? Assets.Load<SpriteCollection>(known.Atlas)?.Real() : null;
        set => (atlas, data) = (value, null);
    }

    public MixTable Mix { get; } = new();
    public int References { get; private set; }

    /// <summary>Counts one more user.</summary>
    public int AddReference() => ++References;

    /// <summary>Counts one user less and returns how many are left.</summary>
    public int ReleaseReference()
    {
        References = Math.Max(References - 1, 0);
        if (References == 0) (file, data, atlas) = (null, null, null);
        return References;
    }

    private SkeletonFile? File
    {
        get
        {
            try
            {
                return file ??= read();
            }
            catch (Exception e) when (e is InvalidDataException or IOException)
            {
                Log.Error($"A skeleton cannot be used: {e.Message}");
                return null;
            }
        }
    }

    internal static SkeletonFile Read(AssetFile from) =>
        Stored.Json.Read<SkeletonFile>(Encoding.UTF8.GetString(from.Read())) ?? throw new InvalidDataException("it is empty");
}

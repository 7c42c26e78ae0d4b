using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>
/// What bundles call the kinds of assets. A font is text: its word space, then the names of its faces, each on a line. A record is a
/// <see cref="DataAsset"/> written like a template.
/// </summary>
public static class AssetKinds
{
    public const string Texture = "texture", Picture = "picture", Collection = "collection", Text = "text", Shader = "shader", Font = "font", Template = "template",
        Record = "record", Skeleton = "skeleton", Sound = "sound";

    /// <summary>The kind of a file that is an asset as it stands; null for others.</summary>
    public static string? OfFile(string path) => Path.GetExtension(path) switch
    {
        ".png" or ".jpg" or ".webp" => Picture,
        ".glsl" => Shader,
        ".wav" or ".qoa" => Sound,
        ".txt" or ".json" or ".xml" or ".tsv" or ".csv" or ".bytes" => Text,
        _ => null,
    };

    /// <summary>Whether assets of this type are made of such files.</summary>
    public static bool CanBe(string kind, Type type) => AssetReader.For(kind, type) is not null;
}

/// <summary>Makes assets of one type out of one kind of files. A module that brings a type of assets adds its reader to the list here.</summary>
internal abstract class AssetReader(string kind, Type makes)
{
    private static readonly AssetReader[] all =
    [
        new AssetReader<TextAsset, byte[]>(AssetKinds.Text, file => file.Read(), (file, bytes) => new TextAsset(bytes)),
        new DataAssetReader(),
        new AssetReader<DataAsset, TemplateElement>(AssetKinds.Record, file => TemplateElement.FromBytes(file.Read()), LoadedContent.BuildRecord),
        new AssetReader<SkeletonDataAsset, SkeletonFile>(AssetKinds.Skeleton, SkeletonDataAsset.Read, (file, first) => new(() => SkeletonDataAsset.Read(file), first)),
        new AssetReader<Texture, byte[]>(AssetKinds.Texture, file => file.Read(), (file, packed) => Texture.FromBundle(PackedPixels.Size(packed), file)),
        new AssetReader<Texture, byte[]>(AssetKinds.Picture, file => file.Read(), (file, bytes) => Texture.FromPicture(bytes)),
        new AssetReader<Material, byte[]>(AssetKinds.Texture, file => file.Read(), (file, packed) => new Material(Texture.FromBundle(PackedPixels.Size(packed), file))),
        new AssetReader<Material, byte[]>(AssetKinds.Picture, file => file.Read(), (file, bytes) => new Material(Texture.FromPicture(bytes))),
        new AssetReader<SpriteCollection, SpriteCollectionData>(AssetKinds.Collection, file => SpriteCollectionData.FromBytes(file.Read()), (_, data) => new SpriteCollection(data)),
        new AssetReader<Shader, string>(AssetKinds.Shader, file => Encoding.UTF8.GetString(file.Read()), (file, text) => Shader.FromText(file.Name, text)),
        new AssetReader<AudioClip, SoundFile>(AssetKinds.Sound, file => SoundFile.Read(file.Read()) ?? throw new InvalidDataException("it is no sound"),
            (file, sound) => new AudioClip(Path.GetFileName(file.Name), sound)),
        new AssetReader<SceneObject, TemplateElement>(AssetKinds.Template, file => TemplateElement.FromBytes(file.Read()), LoadedContent.Build),
        new AssetReader<Font, string[]>(AssetKinds.Font, file => Encoding.UTF8.GetString(file.Read()).Split('\n'), (file, lines) =>
            new Font(file.Name, lines[2..], Assets.Bytes) { WordSpace = float.Parse(lines[0], CultureInfo.InvariantCulture), Figures = lines[1] }),
    ];

    internal static AssetReader? For(string kind, Type wanted) => Array.Find(all, r => r.Kind == kind && (wanted.IsAssignableFrom(r.Makes) || r.Makes.IsAssignableFrom(wanted)));

    private string Kind => kind;
    private Type Makes => makes;

    /// <summary>The more special of the type that is wanted and the one this reader names.</summary>
    internal Type TypeFor(Type wanted) => wanted.IsAssignableFrom(makes) ? makes : wanted;

    /// <summary>Does what needs no engine objects, on any thread.</summary>
    internal abstract object Read(AssetFile file);

    /// <summary>Makes the asset of what was read, on the main thread.</summary>
    internal abstract EngineObject Make(AssetFile file, object data, Type type);
}

internal sealed class AssetReader<T, TData>(string kind, Func<AssetFile, TData> read, Func<AssetFile, TData, T> make) : AssetReader(kind, typeof(T))
    where T : EngineObject where TData : class
{
    internal override object Read(AssetFile file) => read(file);
    internal override EngineObject Make(AssetFile file, object data, Type type) => make(file, (TData)data);
}

/// <summary>Authored records are JSON with the members of the class that is asked for.</summary>
internal sealed class DataAssetReader() : AssetReader(AssetKinds.Text, typeof(DataAsset))
{
    internal override object Read(AssetFile file) => Encoding.UTF8.GetString(file.Read());
    internal override EngineObject Make(AssetFile file, object data, Type type) =>
        (EngineObject?)Stored.Json.Read((string)data, type) ?? throw new InvalidDataException("it is empty");
}

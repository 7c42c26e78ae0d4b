namespace Engine;

/// <summary>What all figures of one kind share: bones, slots, skins and animations.</summary>
public sealed class SkeletonData
{
    internal static readonly SkeletonData Empty = new(new SkeletonFile("", [], [], [], [], []), null);

    private readonly SkeletonFile file;
    private readonly Dictionary<string, Skin> skins = [];

    internal SkeletonData(SkeletonFile file, SpriteCollection? atlas)
    {
        this.file = file;
        foreach (var (name, entries) in file.Skins)
        {
            var skin = skins[name] = new Skin(name);
            foreach (var entry in entries)
            {
                entry.Attachment.Link(atlas);
                skin[entry.Slot, entry.Name] = entry.Attachment;
            }
        }
    }

    public IReadOnlyList<BoneData> Bones => file.Bones;
    public IReadOnlyList<SlotData> Slots => file.Slots;
    public IReadOnlyList<AnimationData> Animations => file.Animations;
    public IReadOnlyCollection<Skin> Skins => skins.Values;

    public AnimationData? FindAnimation(string name) => Array.Find(file.Animations, a => a.Name == name);
    public Skin? FindSkin(string name) => skins.GetValueOrDefault(name);
}

/// <summary>
/// Clothes: a table from slot and name to attachment. Skins are laid over each other by setting the attachments of one after the other in a new one.
/// </summary>
public sealed class Skin(string name)
{
    private readonly Dictionary<(int Slot, string Name), Attachment> table = [];

    public string Name => name;

    public IEnumerable<SkinEntry> Entries => table.Select(pair => new SkinEntry(pair.Key.Slot, pair.Key.Name, pair.Value));

    /// <summary>What stands for a name in a slot; null takes it away.</summary>
    public Attachment? this[int slot, string name]
    {
        get => table.GetValueOrDefault((slot, name));
        set
        {
            if (value is null) table.Remove((slot, name));
            else table[(slot, name)] = value;
        }
    }

    /// <summary>Lays another skin over this one.</summary>
    public void Add(Skin other)
    {
        foreach (var (key, attachment) in other.table) table[key] = attachment;
    }
}

/// <summary>How long figures take to pass from one animation to another.</summary>
public sealed class MixTable
{
    private readonly Dictionary<(string From, string To), float> seconds = [];

    /// <summary>For all pairs without a time of their own.</summary>
    public float Default { get; set; }

    public float this[string from, string to]
    {
        get => seconds.GetValueOrDefault((from, to), Default);
        set => seconds[(from, to)] = value;
    }
}

using System.Numerics;

namespace Engine;

/// <summary>A bone of one figure. Animations set its pose anew each frame; code changes it after them, see <see cref="SkeletonFigure.UpdateLocal"/>.</summary>
public sealed class Bone(BoneData data)
{
    public Pose Pose = data.Rest;
    internal Matrix3x2 ToFigure = Matrix3x2.Identity;

    public BoneData Data => data;

    /// <summary>Where the bone's joint is in the figure's own space.</summary>
    public Vector2 Place => ToFigure.Translation;
}

/// <summary>A layer of one figure that shows an attachment, found by its name in the figure's skin.</summary>
public sealed class Slot(int index, SlotData data)
{
    internal string? Shown = data.Attachment;
    internal Color ShownColor = Color.White;

    internal int Index => index;
    public SlotData Data => data;

    /// <summary>What it shows while no animation says otherwise; null for nothing.</summary>
    public string? Attachment { get; set; } = data.Attachment;
    public Color Color { get; set; } = Color.White;
}

/// <summary>One figure: its bones' poses, what its slots show, and its clothes.</summary>
public sealed class Skeleton
{
    private readonly Bone[] bones;
    private readonly Slot[] slots;
    private readonly int[] restingOrder;
    private readonly Skin? common;

    public Skeleton(SkeletonData data)
    {
        Data = data;
        bones = [.. data.Bones.Select(b => new Bone(b))];
        slots = [.. data.Slots.Select((s, i) => new Slot(i, s))];
        restingOrder = [.. slots.Select(s => s.Index)];
        Order = restingOrder;
        common = data.FindSkin("");
        UpdateWorld();
    }

    public SkeletonData Data { get; }
    public IReadOnlyList<Bone> Bones => bones;
    public IReadOnlyList<Slot> Slots => slots;

    /// <summary>Size of the whole figure; a negative one mirrors it.</summary>
    public float ScaleX { get; set; } = 1;
    public float ScaleY { get; set; } = 1;
    public Color Color { get; set; } = Color.White;
    public Skin? Skin { get; set; }

    /// <summary>Seconds that it has lived, for movements made by code.</summary>
    public float Time { get; private set; }

    internal int[] Order { get; set; }

    /// <summary>Changes clothes at once; an unknown name changes nothing.</summary>
    public void SetSkin(string name) => Skin = Data.FindSkin(name) ?? Skin;

    /// <summary>Has every slot show what it did at first, in its own colours.</summary>
    public void SetSlotsToSetup()
    {
        foreach (var slot in slots) (slot.Attachment, slot.Color) = (slot.Data.Attachment, Color.White);
        RestSlots();
    }

    public Slot? FindSlot(string name) => Array.Find(slots, s => s.Data.Name == name);
    public Bone? FindBone(string name) => Array.Find(bones, b => b.Data.Name == name);

    public void Advance(float s) => Time += s;

    /// <summary>Brings the bones' places in line with their poses.</summary>
    public void UpdateWorld()
    {
        var whole = Matrix3x2.CreateScale(ScaleX, ScaleY);
        foreach (var bone in bones) bone.ToFigure = bone.Pose.Matrix * (bone.Data.Parent < 0 ? whole : bones[bone.Data.Parent].ToFigure);
    }

    internal void TakeStateOf(Skeleton other)
    {
        (ScaleX, ScaleY, Color, Skin) = (other.ScaleX, other.ScaleY, other.Color, other.Skin);
        for (var i = 0; i < slots.Length; i++) (slots[i].Attachment, slots[i].Color) = (other.slots[i].Attachment, other.slots[i].Color);
    }

    internal void Rest()
    {
        foreach (var bone in bones) bone.Pose = bone.Data.Rest;
        RestSlots();
    }

    internal Attachment? AttachmentOf(Slot slot) => slot.Shown is { } name ? Skin?[slot.Index, name] ?? common?[slot.Index, name] : null;

    private void RestSlots()
    {
        foreach (var slot in slots) (slot.Shown, slot.ShownColor) = (slot.Attachment, slot.Color);
        Order = restingOrder;
    }
}

using System.Numerics;

namespace Engine;

/// <summary>
/// A skeleton as bundles hold it, in JSON: the content builder writes it, <see cref="SkeletonData"/> is made from it. Bones and slots are known by
/// their places in these lists. Lengths are in reference units, y up; angles in degrees, counter-clockwise.
/// </summary>
/// <param name="Atlas">The path of the collection with its pictures.</param>
/// <param name="Slots">From back to front.</param>
/// <param name="Skins">The one without a name holds what every figure has, whatever its skin.</param>
/// <param name="Mixes">How long it takes to pass from one animation to another; without names, for all others.</param>
public sealed record SkeletonFile(string Atlas, BoneData[] Bones, SlotData[] Slots, SkinFile[] Skins, AnimationData[] Animations, MixFile[] Mixes);

/// <param name="Parent">A bone further up in the list, or -1.</param>
public sealed record BoneData(string Name, int Parent, Pose Rest);

/// <summary>Place, turn and size of a bone or picture, seen from the bone above.</summary>
public record struct Pose(Vector2 Place, float Angle, Vector2 Scale)
{
    public static readonly Pose None = new(Vector2.Zero, 0, Vector2.One);

    internal readonly Matrix3x2 Matrix
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Angle * MathF.PI / 180);
            return new Matrix3x2(cos * Scale.X, sin * Scale.X, -sin * Scale.Y, cos * Scale.Y, Place.X, Place.Y);
        }
    }

    /// <summary>Turns the shorter way round.</summary>
    internal static Pose Mix(in Pose a, in Pose b, float share) =>
        new(Vector2.Lerp(a.Place, b.Place, share), a.Angle + MathF.IEEERemainder(b.Angle - a.Angle, 360) * share, Vector2.Lerp(a.Scale, b.Scale, share));
}

/// <param name="Attachment">The name of what it shows unless told otherwise.</param>
public sealed record SlotData(string Name, int Bone, string? Attachment);

public sealed record SkinFile(string Name, SkinEntry[] Entries);

/// <summary>A place in a skin's table and what stands there.</summary>
public readonly record struct SkinEntry(int Slot, string Name, Attachment Attachment);

/// <summary>What a slot shows: a picture, or a convex area that cuts off the slots after it.</summary>
/// <param name="Sprite">A sprite of the skeleton's atlas; null for a clip shape.</param>
/// <param name="Corners">The clip shape's corners, counter-clockwise.</param>
/// <param name="ClipEnd">The last slot that is cut off.</param>
public sealed record Attachment(string? Sprite, Pose Pose, Vector2[]? Corners = null, int ClipEnd = 0)
{
    internal SpriteDefinition? Picture { get; private set; }

    /// <summary>The place of the picture's material among those of the atlas.</summary>
    internal int Material { get; private set; }

    internal void Link(SpriteCollection? atlas)
    {
        Picture = Sprite is not null && atlas?.Find(Sprite) is >= 0 and var id ? atlas[id] : null;
        Material = Picture is null ? 0 : Array.IndexOf(atlas!.Materials, Picture.Material);
    }
}

/// <summary>Key frames over time. What an animation does not touch lies as in the resting skeleton.</summary>
/// <param name="Bones">One for each bone; null where it rests.</param>
/// <param name="Slots">One for each slot; null where nothing changes.</param>
/// <param name="Orders">The slots from back to front, from a time on.</param>
public sealed record AnimationData(string Name, float Duration, BoneMotion?[] Bones, SlotMotion?[] Slots, SlotOrder[] Orders, NamedEvent[] Events);

public sealed record BoneMotion(Curve? Place, Curve? Angle, Curve? Scale)
{
    internal Pose At(float time, in Pose otherwise) =>
        new(Place?.Point(time) ?? otherwise.Place, Angle?.Number(time) ?? otherwise.Angle, Scale?.Point(time) ?? otherwise.Scale);
}

public sealed record SlotMotion(Curve? Color, ShownAttachment[]? Attachments);

/// <summary>What a slot shows from a time on; null for nothing.</summary>
public readonly record struct ShownAttachment(float Time, string? Name);
public readonly record struct SlotOrder(float Time, int[] Slots);
public readonly record struct NamedEvent(float Time, string Name);
public readonly record struct MixFile(string? From, string? To, float Seconds);

using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>How a thing rests where it is; its shadow follows from that.</summary>
public enum Resting { Stand, Floor, Wall, Lie, Hang }

/// <summary>A place that furniture offers to things.</summary>
/// <param name="Y">Where things stand; null where each says its own height.</param>
/// <param name="Inside">Whether the furniture's front hides their feet.</param>
/// <param name="Slope">How far it falls with each unit to the right, where it runs away from the viewer; Y is then at the room's left edge.</param>
public readonly record struct Spot(Resting On, float? Y = null, bool Inside = false, float Slope = 0)
{
    /// <summary>Where things stand at an x.</summary>
    public float? At(float x) => Y + Slope * x;
}

/// <summary>Light that a lamp spreads over everything around it.</summary>
/// <param name="Flat">Its height as a part of its width.</param>
public readonly record struct Glow(float X, float Y, float Radius, Hue Colour, float Strength, bool Soft = false, float Flat = 1);

/// <summary>What lies at a place: a thing, or small furniture such as books.</summary>
public sealed record Item(Prop? Thing, Piece? Piece)
{
    public Item(Prop thing) : this(thing, null) { }
    public Item(Piece piece) : this(null, piece) { }
}

/// <summary>Furniture as it stands in a room: things lie between its back and its front.</summary>
public sealed class Piece
{
    public SKPicture? Back { get; init; }
    public SKPicture? Front { get; init; }

    /// <summary>What shines out of it by itself, over the shade of the whole room.</summary>
    public SKPicture? Shining { get; init; }
    /// <summary>For a drawing that is light on what lies below: how it is laid on, one after the other.</summary>
    public (SKBlendMode Mode, float Strength)[] Light { get; init; } = [];
    public Dictionary<string, Spot> Spots { get; init; } = [];
    public List<Glow> Glows { get; init; } = [];

    /// <summary>How far its front is away; things on the floor farther than that stand behind it. Null for what stands nowhere.</summary>
    public float? Distance { get; init; }

    /// <summary>What lies between its back and its front, and what lies before both.</summary>
    public List<Item> Inside { get; } = [];
    public List<Item> Before { get; } = [];

    /// <summary>Whether other things stand on it and never behind it.</summary>
    public bool IsGround { get; init; }

    /// <summary>What players see in it. No find may answer to one of these names.</summary>
    public string[] Shows { get; init; } = [];
}

/// <summary>Reads what a room says of a piece of furniture, and gives paper to draw it on.</summary>
public sealed class Joiner(Entry entry, View view, Vector2 at, Hue shade, uint seed, float slope = 0)
{
    public Entry Entry => entry;
    public View View => view;
    /// <summary>Where something small is put, in units of the room.</summary>
    public Vector2 At => at;
    /// <summary>How far what it stands on falls with each unit to the right.</summary>
    public float Slope => slope;
    public Sketch Paper() => new(view, shade, seed++);

    /// <summary>From the left to the right end in centimetres, as sketches count them.</summary>
    public (float X0, float X1) Width => entry.Range("x") is var (left, right) ? (-right, -left) : default;
    /// <summary>From the front to the back.</summary>
    public (float Z0, float Z1) Depth => entry.Range("z");

    public Stuff Wood(string name, Stuff otherwise) =>
        !entry.Has(name) ? otherwise : Stuff.All.GetValueOrDefault(entry.Text(name)) ?? throw entry.Wrong(name,
            $"there is no {entry.Text(name)}{Engine.Nearest.Hint(entry.Text(name), Stuff.All.Keys)}");
    public Stuff Wood(Stuff otherwise) => Wood("wood", otherwise);

    /// <summary>Where things stand on a board between two distances.</summary>
    public float Standing(float height, float front, float back)
    {
        var (near, far) = (view.At(0, height, front).Y, view.At(0, height, back).Y);
        return near + (far - near) * 0.39f;
    }
}

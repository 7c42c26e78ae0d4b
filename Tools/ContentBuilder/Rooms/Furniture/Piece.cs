using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>How a thing rests where it is; its shadow follows from that.</summary>
public enum Resting { Stand, Floor, Wall, Lie, Hang }

/// <summary>A place that furniture offers to things.</summary>
/// <param name="Y">Where things stand; null where each says its own height.</param>
/// <param name="Inside">Whether the furniture's front hides their feet.</param>
public readonly record struct Spot(Resting On, float? Y = null, bool Inside = false);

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
public sealed class Joiner(Entry entry, View view, Vector2 at, Hue shade, uint seed)
{
    public Entry Entry => entry;
    public View View => view;
    /// <summary>Where something small is put, in units of the room.</summary>
    public Vector2 At => at;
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

/// <summary>All furniture, by the word that rooms use for it.</summary>
public static class Furniture
{
    public static readonly IReadOnlyDictionary<string, Func<Joiner, Piece>> All = new Dictionary<string, Func<Joiner, Piece>>
    {
        ["attic"] = Shells.Attic, ["planks"] = Shells.Planks, ["rug"] = Shells.Rug, ["sunpatch"] = Shells.SunPatch, ["beams"] = Shells.Beams,
            ["wall"] = Shells.Wall,
        ["plaster"] = Masonry.Plaster, ["chequers"] = Masonry.Chequers, ["joists"] = Masonry.Joists, ["dawn window"] = Masonry.DawnWindow,
        ["pan rail"] = Kitchen.PanRail, ["pendant"] = Kitchen.Pendant, ["ledge"] = Kitchen.Ledge, ["work table"] = Kitchen.WorkTable,
            ["preserves"] = Kitchen.Preserves,
        ["loaves"] = Bakehouse.Loaves, ["hamper"] = Bakehouse.Hamper, ["sack"] = Bakehouse.Sack, ["flour"] = Bakehouse.Flour, ["dough"] = Bakehouse.Dough,
            ["rolling pin"] = Bakehouse.RollingPin,
        ["vault"] = TrainShed.Vault, ["gantry"] = TrainShed.Gantry, ["bunting"] = TrainShed.Bunting, ["steam"] = TrainShed.Steam,
        ["pigeonholes"] = Luggage.Pigeonholes, ["trunks"] = Luggage.Trunks, ["open case"] = Luggage.OpenCase, ["trolley"] = Luggage.Trolley,
        ["bookcase"] = Cabinets.Bookcase, ["drawers"] = Cabinets.Drawers, ["toolwall"] = Cabinets.ToolWall, ["bench"] = Cabinets.Bench,
            ["shelf"] = Cabinets.HangingShelf,
        ["stacks"] = Stacks.Wall, ["gallery"] = Stacks.Gallery, ["ladder"] = Stacks.Ladder, ["spiral stair"] = SpiralStair.Draw,
        ["moonlit window"] = TallWindows.Moonlit, ["panes"] = TallWindows.Panes, ["curtain"] = Drapery.Curtain, ["valance"] = Drapery.Valance,
        ["armchair"] = Upholstery.Armchair, ["window seat"] = Upholstery.WindowSeat, ["carpet"] = Upholstery.Carpet,
        ["desk"] = Desks.Desk, ["catalogue"] = Desks.Catalogue, ["fireplace"] = Fireplace.Draw, ["globe lamps"] = Lights.Globes,
        ["wallpaper"] = Wallpaper.Draw, ["bay window"] = TallWindows.Bay, ["pouf"] = Upholstery.Pouf, ["peacock gown"] = PeacockGown.Draw,
        ["rail"] = Costumes.Rail, ["costume"] = Costumes.Hanging, ["dress form"] = Costumes.Form,
        ["stage mirror"] = DressingRoom.Mirror, ["hatboxes"] = DressingRoom.Hatboxes, ["wig"] = DressingRoom.Wig, ["bolts"] = DressingRoom.Bolts,
            ["sewing machine"] = DressingRoom.SewingMachine, ["unrolled cloth"] = Drapery.Unrolled,
        ["chest"] = Containers.Chest, ["crate"] = Containers.Crate, ["barrel"] = Containers.Barrel,
        ["clock"] = Clocks.Wall, ["cuckoo"] = Clocks.Cuckoo, ["longcase"] = Clocks.Longcase, ["gears"] = Clocks.Gears,
        ["books"] = Books.Row, ["pile"] = Books.Pile, ["lamp"] = Lights.TableLamp, ["fairylights"] = Lights.FairyLights, ["lanterns"] = Market.Lanterns,
        ["stall"] = Market.Stall, ["blanket"] = Market.Blanket, ["ice"] = Market.Ice, ["net"] = Market.Net,
        ["sky"] = Outdoors.Sky, ["sea"] = Outdoors.Sea, ["paving"] = Outdoors.Paving, ["houses"] = Outdoors.Houses, ["bollards"] = Outdoors.Bollards,
            ["lamppost"] = Outdoors.LampPost,
        ["trees"] = Park.Trees, ["lawn"] = Park.Lawn, ["bandstand"] = Park.Bandstand, ["park bench"] = Park.Bench, ["leaves"] = Park.LeafHeap,
            ["music stand"] = Park.MusicStand,
    };
}

/*
 * Connects the words in room descriptions with the methods that draw them. A caller looks a word
 * up in the table, gets a function, and calls it with a Joiner to receive the Piece. Nothing is
 * drawn when the table is built, since it stores the methods themselves and not their results. It
 * is filled once, when the class is first used, and is offered through a read-only interface, so
 * new furniture is registered here and not at run time.
 */
namespace ContentBuilder;

/// <summary>All furniture, by the word that rooms use for it: a line for each class.</summary>
public static class Furniture
{
    /// <summary>
    /// A new entry needs a static method that takes a Joiner and returns a Piece, or it does not
    /// compile. Keys must match exactly, with case and spaces: "lamp" leads to Lights.TableLamp,
    /// while "pierced lamp" leads to StarCharts.Lamp. A word that is missing makes the indexer
    /// throw. A key written twice raises no error here, because this form of initializer assigns,
    /// and the later line silently replaces the earlier. Renaming a key breaks rooms that use the
    /// word, whereas a renamed method needs a change only in this table.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<Joiner, Piece>> All = new Dictionary<string, Func<Joiner, Piece>>
    {
        ["loaves"] = Bakehouse.Loaves, ["hamper"] = Bakehouse.Hamper, ["sack"] = Bakehouse.Sack, ["flour"] = Bakehouse.Flour,
            ["dough"] = Bakehouse.Dough, ["rolling pin"] = Bakehouse.RollingPin,
        ["books"] = Books.Row, ["pile"] = Books.Pile,
        ["bookcase"] = Cabinets.Bookcase, ["drawers"] = Cabinets.Drawers, ["toolwall"] = Cabinets.ToolWall, ["bench"] = Cabinets.Bench,
            ["shelf"] = Cabinets.HangingShelf,
        ["clock"] = Clocks.Wall, ["cuckoo"] = Clocks.Cuckoo, ["longcase"] = Clocks.Longcase, ["gears"] = Clocks.Gears,
        ["chest"] = Containers.Chest, ["crate"] = Containers.Crate, ["barrel"] = Containers.Barrel,
        ["rail"] = Costumes.Rail, ["costume"] = Costumes.Hanging, ["dress form"] = Costumes.Form,
        ["desk"] = Desks.Desk, ["catalogue"] = Desks.Catalogue,
        ["curtain"] = Drapery.Curtain, ["valance"] = Drapery.Valance, ["unrolled cloth"] = Drapery.Unrolled,
        ["stage mirror"] = DressingRoom.Mirror, ["hatboxes"] = DressingRoom.Hatboxes, ["wig"] = DressingRoom.Wig, ["bolts"] = DressingRoom.Bolts,
            ["sewing machine"] = DressingRoom.SewingMachine,
        ["fireplace"] = Fireplace.Draw,
        ["pan rail"] = Kitchen.PanRail, ["pendant"] = Kitchen.Pendant, ["ledge"] = Kitchen.Ledge, ["work table"] = Kitchen.WorkTable,
            ["preserves"] = Kitchen.Preserves,
        ["globe lamps"] = Lights.Globes, ["lamp"] = Lights.TableLamp, ["fairylights"] = Lights.FairyLights,
        ["pigeonholes"] = Luggage.Pigeonholes, ["trunks"] = Luggage.Trunks, ["open case"] = Luggage.OpenCase, ["trolley"] = Luggage.Trolley,
        ["lanterns"] = Market.Lanterns, ["stall"] = Market.Stall, ["blanket"] = Market.Blanket, ["ice"] = Market.Ice, ["net"] = Market.Net,
        ["plaster"] = Masonry.Plaster, ["chequers"] = Masonry.Chequers, ["joists"] = Masonry.Joists, ["dawn window"] = Masonry.DawnWindow,
        ["sky"] = Outdoors.Sky, ["sea"] = Outdoors.Sea, ["paving"] = Outdoors.Paving, ["houses"] = Outdoors.Houses, ["bollards"] = Outdoors.Bollards,
            ["lamppost"] = Outdoors.LampPost,
        ["star hall"] = StarHall.Draw, ["star floor"] = StarHall.Floor,
        ["hanging chart"] = StarCharts.Hanging, ["chart basket"] = StarCharts.Basket, ["spread chart"] = StarCharts.Spread, ["pierced lamp"] = StarCharts.Lamp,
        ["trees"] = Park.Trees, ["lawn"] = Park.Lawn, ["bandstand"] = Park.Bandstand, ["park bench"] = Park.Bench, ["leaves"] = Park.LeafHeap,
            ["music stand"] = Park.MusicStand,
        ["open stair"] = OpenStair.Draw,
        ["orrery"] = Orrery.Draw, ["paper moons"] = Orrery.PaperMoons,
        ["peacock gown"] = PeacockGown.Draw,
        ["attic"] = Shells.Attic, ["planks"] = Shells.Planks, ["rug"] = Shells.Rug, ["sunpatch"] = Shells.SunPatch, ["beams"] = Shells.Beams,
            ["wall"] = Shells.Wall,
        ["spiral stair"] = SpiralStair.Draw,
        ["stacks"] = Stacks.Wall, ["gallery"] = Stacks.Gallery, ["ladder"] = Stacks.Ladder,
        ["moonlit window"] = TallWindows.Moonlit, ["panes"] = TallWindows.Panes, ["bay window"] = TallWindows.Bay,
        ["vault"] = TrainShed.Vault, ["gantry"] = TrainShed.Gantry, ["bunting"] = TrainShed.Bunting, ["steam"] = TrainShed.Steam,
        ["armchair"] = Upholstery.Armchair, ["window seat"] = Upholstery.WindowSeat, ["carpet"] = Upholstery.Carpet, ["pouf"] = Upholstery.Pouf,
        ["wallpaper"] = Wallpaper.Draw,
    };
}

/*
 * Turns the tables beside the cottage's drawings into templates, which are stored in the build for
 * later makers and not written as bundles here. Each room's places and slots become a scene, whose
 * pieces are then checked against the design that says what players can order. The table of the
 * open house, if there is one, becomes one small widget for each room. Mistakes in the design are
 * added to the build's problems, which stop the run before any bundle is filled.
 */
using System.Globalization;
using System.Text;
using System.Xml.Linq;
using Engine;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>
/// Makes the scene of each of the cottage's rooms, and the small one that the open house shows. The code that draws them says in tables where everything
/// stands, from the back to the front, and where the slots' markers are.
/// </summary>
public sealed class CottageMaker : IMaker
{
    const string Art = "art/cottage", Design = "town/PlayerRooms.yaml", Scene = "_scene", House = "house", Small = "_small";
    /// <summary>
    /// Depth of the rearmost piece, the distance in depth between neighbouring pieces, and the
    /// table's y that becomes 0 in the scene.
    /// </summary>
    const int Back = 900, Step = 4, Middle = 384;

    public void Plan(ContentBuild build)
    {
        foreach (var places in build.In(Art).Where(static f => f.Name.EndsWith("/places.tsv", StringComparison.Ordinal)).ToList())
        {
            // The room is the rest of the folder's path: art/cottage/kitchen gives kitchen.
            var (room, pieces) = (places.Folder[(Art.Length + 1)..], new Table(places).Rows);
            // A room with places but without a table of slots makes this throw.
            var slots = new Table(build.Files.First(f => f.Name == $"{places.Folder}/slots.tsv")).Rows;
            Add(build, room + Scene, Describe(room, pieces, slots), places);
            Check(build, room, pieces);
        }
        // Without the house's table there are no small rooms, and the full scenes above are kept.
        if (build.Files.FirstOrDefault(static f => f.Name == $"{Art}/{House}/rooms.tsv") is not { } house) return;
        foreach (var room in new Table(house).Rows.GroupBy(static piece => piece["room"])) Add(build, room.Key + Small, DescribeSmall(room.Key, room), house);
    }

    /// <summary>
    /// Goes through XML text so that the template is read like an authored one, with the table as
    /// its source. A second template of the same name replaces the first.
    /// </summary>
    static void Add(ContentBuild build, string name, XElement description, SourceFile source)
    {
        using var xml = new MemoryStream(Encoding.UTF8.GetBytes(description.ToString()));
        build.Templates[name] = TemplateElement.FromXml(xml, source.Name);
    }

    /// <summary>
    /// A piece is named after its slot if it has one, and otherwise after its picture. Unlike in
    /// the full scene, x and y are passed on as written, without turning the y axis.
    /// </summary>
    static XElement DescribeSmall(string room, IEnumerable<Table.Row> pieces) =>
        New("Widget", ("name", room + Small), ("class", "SmallRoom"), ("Path", $"PlayerRooms.{room}"), pieces.Select(piece => New("Sprite", ("name", piece["slot"] is { Length: > 0 } slot ? slot : piece["picture"]),
            ("atlas", $"Atlases/{Art[4..]}/{House}"), ("spriteName", $"{room}-{piece["picture"]}"), ("x", piece["x"]), ("y", piece["y"]))));

    /// <summary>
    /// Makes one group for each slot, then sorts the pieces: those without a slot become plain
    /// scenery, the others go into their slot's group.
    /// </summary>
    static XElement Describe(string room, IReadOnlyList<Table.Row> pieces, IReadOnlyList<Table.Row> slots)
    {
        // The marker's id must match the two locators, which find it by that name. Two slots of
        // the same name make the dictionary throw.
        var groups = slots.ToDictionary(static slot => slot["name"], static slot => New("Object", ("name", slot["name"]), ("class", "PlayerRoomSlot"), ("SlotButtonLocator", $"#{slot["name"]}-marker"), ("WindowLocator", $"#{slot["name"]}-marker"),
            New("Object", [("name", "Marker"), ("id", $"{slot["name"]}-marker"), .. At(slot, Back)])));
        var scenery = new List<XElement>();
        for (var i = 0; i < pieces.Count; i++)
        {
            var (name, slot) = (pieces[i]["name"], pieces[i]["slot"]);
            // The table runs from back to front, so each row comes 4 nearer: the first lies at
            // 900, the second at 896, the eleventh at 860.
            object[] sprite = [("name", name), ("collection", $"Atlases/{Art[4..]}/{room}"), ("spriteName", name), .. At(pieces[i], Back - Step * i)];
            // Pieces of a slot start inactive, with a collider and an input sink. A slot that the
            // table of slots lacks throws here.
            if (slot == "") scenery.Add(New("SceneSprite", sprite));
            else groups[slot].Add(New("SceneSprite", [.. sprite, ("class", "PlayerRoomItem"), ("active", "false"), New("Component", ("type", "MeshCollider")), New("Component", ("type", "InputSink"))]));
        }
        return New("Object", ("name", room + Scene), ("class", "PlayerRoom"), ("Path", $"PlayerRooms.{room}"), scenery, groups.Values);
    }

    /// <summary>
    /// Tables count y downwards from the top and the scene upwards from the middle: 0 becomes 384,
    /// and 768 becomes -384. A null y stays null through the subtraction and so ends as 0, not 384.
    /// </summary>
    static object[] At(Table.Row row, int depth) =>
        [("x", Text(row.Number("x"))), ("y", Text(Middle - row.Number("y"))), ("z", Text(depth))];

    /// <summary>
    /// The invariant culture keeps the decimal point the same on machines of any language.
    /// </summary>
    static string Text(float? number) => (number ?? 0).ToString(CultureInfo.InvariantCulture);

    /// <summary>An element of attributes, as pairs of texts, and other elements.</summary>
    static XElement New(string element, params object[] content) => new(element, content.Select(static part => part is (string attribute, string value) ? new XAttribute(attribute, value) : part));

    /// <summary>What players can order must be there to be seen.</summary>
    static void Check(ContentBuild build, string room, IReadOnlyList<Table.Row> pieces)
    {
        // Does nothing when the design or this room in it is missing.
        if (build.Files.FirstOrDefault(static f => f.Name == Design) is not { } file || Thing.Read(file, new()).Children.Find(thing => thing.Name == room) is not { } design) return;
        foreach (var slot in design.All.Where(static thing => thing.Kind == "Slot"))
        {
            var drawn = pieces.Where(piece => piece["slot"] == slot.Name).Select(static piece => piece["name"]).ToList();
            // No piece at all for a slot is reported once, at the slot, instead of once for each
            // of its items.
            if (drawn.Count == 0) build.Problems.Add(ProblemCode.UnknownReference, slot.Place, $"{room} has no place {slot.Name}{Nearest.Hint(slot.Name, pieces.Select(static piece => piece["slot"]).Distinct())}");
            else if (slot.Find("Items")?.Value is YamlSequenceNode items)
                foreach (var item in items.Children.OfType<YamlScalarNode>())
                    if (item.Value?.Split('.')[^1] is { } piece && !drawn.Contains(piece)) build.Problems.Add(ProblemCode.UnknownReference, slot.At(item), $"{piece} is not drawn for {slot.Name}{Nearest.Hint(piece, drawn)}");
        }
    }
}

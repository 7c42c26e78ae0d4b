/*
 * Gathers the elements of a room's template as XML and turns them into bytes at the end. Order has
 * to be called first, since layers and things look up their depth there and throw if they are
 * missing. Layers, overlays, night and preloaders collect in one list and groups in another;
 * ToBytes puts both under one root. Elements point to each other by "#" and id, so an id and its
 * references must change together. Places come in with y growing downwards from the top left and
 * go out from the centre with y growing upwards.
 */
using System.Numerics;
using System.Text;
using System.Xml.Linq;
using Engine;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// Writes the template of a room. Its centre is the origin, and everything lies beyond z 100, so that finds, bursts and crosses can come before it.
/// </summary>
public sealed class RoomTemplate(string name, string collection)
{
    public const string Ending = "_scene";
    /// <summary>
    /// A smaller z is nearer to the player. The shade at 104, the shine at 102 and the night at
    /// 101.5 and 100.5 thus lie before all that Order places, whose nearest gets 112.
    /// </summary>
    const float Front = 110, Step = 2, MultiplyZ = 104, ScreenZ = 102, NightZ = 101.5f;

    readonly List<XElement> layers = [];
    readonly List<XElement> groups = [];
    readonly Dictionary<object, float> depths = [];

    /// <summary>Tells the order in which things are drawn, the farthest first.</summary>
    public void Order(IReadOnlyList<object> fromTheBack)
    {
        // With three entries the depths are 116, 114 and 112. The gap of 2 leaves room for a
        // shadow between neighbours.
        for (var i = 0; i < fromTheBack.Count; i++) depths[fromTheBack[i]] = Front + (fromTheBack.Count - i) * Step;
    }

    public void AddLayer(object layer, string sprite, Vector2 place) => layers.Add(Sprite($"Layer {sprite}", sprite, place, depths[layer]));
    public void AddOverlays((string Sprite, Vector2 Place) multiplied, (string Sprite, Vector2 Place) screened)
    {
        layers.Add(Sprite("Shade", multiplied.Sprite, multiplied.Place, MultiplyZ, ("shaderName", "Multiply")));
        // The night object refers to this id, so a template with a night needs the overlays too.
        layers.Add(Sprite("Shine", screened.Sprite, screened.Place, ScreenZ, ("id", "shine"), ("shaderName", "Screen")));
    }

    /// <summary>What lies over all that by night. Until then it is not there.</summary>
    public void AddNight((string Sprite, Vector2 Place) shade, (string Sprite, Vector2 Place) glow) =>
        layers.Add(New("Object", ("name", "Night"), ("class", "RoomNight"), ("shade", "#night-shade"), ("glow", "#night-glow"), ("shine", "#shine"),
            Sprite("NightShade", shade.Sprite, shade.Place, NightZ, ("id", "night-shade"), ("shaderName", "NightShade"), ("active", "false")),
            Sprite("NightGlow", glow.Sprite, glow.Place, NightZ - Step / 2, ("id", "night-glow"), ("shaderName", "NightGlow"), ("active", "false"))));

    /// <param name="things">All that only this group has, and the finds of all groups.</param>
    public void AddGroup(string group, string silhouettes, IEnumerable<(Stage.Movable Thing, string Sprite, (string Sprite, Vector2 Place)? Shadow)> things)
    {
        var all = things.ToLookup(t => t.Thing.Thing.Find);
        // Finds with the same picture name become one object to seek: Key1 and Key2 are both
        // pictures of Key, with ids a-Key1 and a-Key2 under a-Key. The group stands in the id
        // because a thing without a group is written into every group.
        var objects = all[true].GroupBy(t => t.Thing.Thing.ObjectName).Select(same =>
        {
            // Made into a list so that the colliders are added to the same elements that are
            // referred to and written below.
            var pictures = same.Select(t => Thing(t, ("id", $"{group}-{t.Thing.Thing.Name}"), ("class", "HOVisualObject"))).ToList();
            foreach (var picture in pictures) picture.AddFirst(New("Component", ("type", "MeshCollider")));
            return New("Object", ("name", same.Key), ("id", $"{group}-{same.Key}"), ("class", "HOObject"), ("VisualObjects", ReferencesTo(pictures)), pictures);
        }).ToList();
        var preloader = New("SceneSprite", ("name", $"{group} silhouettes"), ("id", $"{group}-silhouettes"), ("class", "HOSilhuettesPreloader"), ("collection", silhouettes));
        // Goes beside the layers, outside its group, which only refers to it.
        layers.Add(preloader);
        groups.Add(New("Object", ("name", group), ("id", group), ("class", "HOGroup"),
            ("silhuettesPreloader", ReferencesTo([preloader])), ("HOObjects", ReferencesTo(objects)), objects, all[false].Select(t => Thing(t))));
    }

    XElement Thing((Stage.Movable Thing, string Sprite, (string Sprite, Vector2 Place)? Shadow) thing, params object[] more)
    {
        var element = Sprite(thing.Thing.Thing.Name, thing.Sprite, thing.Thing.Centre, depths[thing.Thing], more);
        // A shadow is a child of its thing, so its place counts from there. Sprite takes the
        // centre away again, which is why it is added here: a shadow 9 to the right and 6 below
        // gets x 9 and y -6. Its z of 1 puts it behind the thing but before the next one, 2
        // farther.
        if (thing.Shadow is { } shadow) element.Add(Sprite("Shadow", shadow.Sprite, shadow.Place - thing.Thing.Centre + Centre, Step / 2));
        return element;
    }

    public byte[] ToBytes()
    {
        if (groups.Count == 0) return Write(New("Object", ("name", name + Ending), layers));
        // One step beyond the farthest entry: after three, at 116, it stands at 118.
        var background = New("Object", ("name", "Background"), ("id", "background"), ("class", "InputSink"), ("z", $"{Front + (depths.Count + 1) * Step}"),
            New("Component", ("type", "BoxCollider"), ("size", $"{Stage.Whole.Width} {Stage.Whole.Height} 1")));
        var root = New("Object", ("name", name + Ending), ("class", "HOGameActivator"), ("background", "#background"), ("HOGroups", ReferencesTo(groups)), background, layers, groups);
        return Write(root);
    }

    byte[] Write(XElement root)
    {
        using var xml = new MemoryStream(Encoding.UTF8.GetBytes(root.ToString()));
        return TemplateElement.FromXml(xml, $"{RoomPlan.Folder}/{name}").ToBytes();
    }

    static Vector2 Centre => new(View.Width / 2f, View.Height / 2f);

    /// <summary>
    /// The extra parts may be attributes or children, but must not repeat a name given here, as
    /// XElement refuses the same attribute twice.
    /// </summary>
    XElement Sprite(string objectName, string sprite, Vector2 place, float z, params object[] more) =>
        New("SceneSprite", [("name", objectName), ("collection", collection), ("spriteName", sprite), ("x", $"{place.X - Centre.X}"), ("y", $"{Centre.Y - place.Y}"), ("z", $"{z}"), .. more]);

    /// <summary>
    /// Gives "#a-Key1 #a-Key2" for two elements and an empty text for none. Each element must have
    /// an id.
    /// </summary>
    static string ReferencesTo(IEnumerable<XElement> elements) => string.Join(' ', elements.Select(e => "#" + e.Attribute("id")!.Value));

    /// <summary>An element of attributes, as pairs of texts, and other elements.</summary>
    static XElement New(string element, params object[] content) =>
        new(element, content.Select(part => part is (string attribute, string value) ? new XAttribute(attribute, value) : part));
}

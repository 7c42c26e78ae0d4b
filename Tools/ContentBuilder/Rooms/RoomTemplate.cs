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
    const float Front = 110, Step = 2, MultiplyZ = 104, ScreenZ = 102;

    readonly List<XElement> layers = [];
    readonly List<XElement> groups = [];
    readonly Dictionary<object, float> depths = [];

    /// <summary>Tells the order in which things are drawn, the farthest first.</summary>
    public void Order(IReadOnlyList<object> fromTheBack)
    {
        for (var i = 0; i < fromTheBack.Count; i++) depths[fromTheBack[i]] = Front + (fromTheBack.Count - i) * Step;
    }

    public void AddLayer(object layer, string sprite, Vector2 place) => layers.Add(Sprite($"Layer {sprite}", sprite, place, depths[layer]));
    public void AddOverlays((string Sprite, Vector2 Place) multiplied, (string Sprite, Vector2 Place) screened)
    {
        layers.Add(Sprite("Shade", multiplied.Sprite, multiplied.Place, MultiplyZ, new XAttribute("shaderName", "Multiply")));
        layers.Add(Sprite("Shine", screened.Sprite, screened.Place, ScreenZ, new XAttribute("shaderName", "Screen")));
    }

    /// <param name="things">All that only this group has, and the finds of all groups.</param>
    public void AddGroup(string group, string silhouettes, IEnumerable<(Stage.Movable Thing, string Sprite, (string Sprite, Vector2 Place)? Shadow)> things)
    {
        var all = things.ToLookup(t => t.Thing.Thing.Find);
        var objects = all[true].GroupBy(t => t.Thing.Thing.ObjectName).Select(same => new XElement("Object", new XAttribute("name", same.Key), new XAttribute("id", $"{group}-{same.Key}"),
            new XAttribute("class", "HOObject"), new XAttribute("VisualObjects", string.Join(' ', same.Select(t => $"#{group}-{t.Thing.Thing.Name}"))),
            same.Select(t => Thing(t, new XAttribute("id", $"{group}-{t.Thing.Thing.Name}"), new XAttribute("class", "HOVisualObject"), new XElement("Component", new XAttribute("type", "MeshCollider")))))).ToList();
        layers.Add(new("SceneSprite", new XAttribute("name", $"{group} silhouettes"), new XAttribute("id", $"{group}-silhouettes"), new XAttribute("class", "HOSilhuettesPreloader"), new XAttribute("collection", silhouettes)));
        groups.Add(new("Object", new XAttribute("name", group), new XAttribute("id", group), new XAttribute("class", "HOGroup"), new XAttribute("silhuettesPreloader", $"#{group}-silhouettes"),
            new XAttribute("HOObjects", string.Join(' ', objects.Select(o => "#" + o.Attribute("id")!.Value))), objects, all[false].Select(t => Thing(t))));
    }

    XElement Thing((Stage.Movable Thing, string Sprite, (string Sprite, Vector2 Place)? Shadow) thing, params object[] more)
    {
        var z = depths[thing.Thing];
        var element = Sprite(thing.Thing.Thing.Name, thing.Sprite, thing.Thing.Centre, z, more);
        if (thing.Shadow is { } shadow) element.Add(Sprite("Shadow", shadow.Sprite, shadow.Place - thing.Thing.Centre + Centre, Step / 2));
        return element;
    }

    public byte[] ToBytes()
    {
        var background = new XElement("Object", new XAttribute("name", "Background"), new XAttribute("id", "background"), new XAttribute("class", "InputSink"),
            new XAttribute("z", Front + (depths.Count + 1) * Step), new XElement("Component", new XAttribute("type", "BoxCollider"), new XAttribute("size", $"{Stage.Whole.Width} {Stage.Whole.Height} 1")));
        var root = new XElement("Object", new XAttribute("name", name + Ending), new XAttribute("class", "HOGameActivator"), new XAttribute("background", "#background"),
            new XAttribute("HOGroups", string.Join(' ', groups.Select(g => "#" + g.Attribute("id")!.Value))), background, layers, groups);
        using var xml = new MemoryStream(Encoding.UTF8.GetBytes(root.ToString()));
        return TemplateElement.FromXml(xml, $"{RoomPlan.Folder}/{name}").ToBytes();
    }

    static Vector2 Centre => new(View.Width / 2f, View.Height / 2f);

    XElement Sprite(string objectName, string sprite, Vector2 place, float z, params object[] more) =>
        new("SceneSprite", new XAttribute("name", objectName), new XAttribute("collection", collection), new XAttribute("spriteName", sprite),
            new XAttribute("x", place.X - Centre.X), new XAttribute("y", Centre.Y - place.Y), new XAttribute("z", z), more);
}

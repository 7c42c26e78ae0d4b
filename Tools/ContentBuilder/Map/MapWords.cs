/*
 * Gives the map's makers a short, chainable way to write template elements: Object and Sprite
 * create them, while At and Say add attributes and return the same element.
 */
using System.Globalization;
using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>Writes templates as an author would.</summary>
static class MapWords
{
    public static TemplateElement Object(string name, SourcePlace source, List<TemplateElement> children)
    {
        var item = new TemplateElement("Object", source) { RootOf = 1 }.Say("name", $"{name}");
        item.Children.AddRange(children);
        return item;
    }

    public static TemplateElement Sprite(SourcePlace source, string name, Vector2 place, float depth) =>
        new TemplateElement("SceneSprite", source).Say("style", $"map").Say("name", $"{name}").Say("spriteName", $"{name}").At(place, depth);

    /// <summary>
    /// With the part "label." the attributes are label.x, label.y and label.z, so one element can
    /// place its inner parts as well.
    /// </summary>
    public static TemplateElement At(this TemplateElement element, Vector2 place, float depth, string part = "") =>
        element.Say(part + "x", $"{place.X}").Say(part + "y", $"{place.Y}").Say(part + "z", $"{depth}");

    /// <summary>
    /// Takes a FormattableString so that numbers are written with a point under any system
    /// language; hence callers write $ even before plain words.
    /// </summary>
    public static TemplateElement Say(this TemplateElement element, string name, FormattableString value)
    {
        element.Attributes.Add(new(name, value.ToString(CultureInfo.InvariantCulture), element.Place));
        return element;
    }

    /// <summary>
    /// The pattern always matches and only names the position, whose line and column are kept under
    /// another file name.
    /// </summary>
    public static SourcePlace In(this Table.Row row, string file) => row.At("name") is var place ? new(file, place.Line, place.Column) : default;
}

/*
 * Turns the XML files of a language into items, one loader for each kind of file. The base class
 * opens the file in the folder that GetAssetType names and hands OnLoad a reader inside the root;
 * Read must run to the end there, because the base class then reads the closing tag. Items refer
 * to one another only by id at this stage and are given the other items later, in
 * LocalizationData.Load. That class also merges the results of the loaders into one table, so an
 * id has to be unique across kinds, not just within a file.
 */
using System.Xml;
using System.Xml.Linq;

namespace Larkmoor.UI;

public class LocalizedStringLoader : LocalizedAssetBasicLoader
{
    public override string GetAssetType() => "Strings";
    public override Type[] GetLocalizedItemTypes() => [typeof(LocalizedString)];

    protected override Dictionary<string, LocalizedItem> OnLoad(XmlReader reader, string path)
    {
        var items = new Dictionary<string, LocalizedItem>();
        foreach (var (id, element) in Read(reader, "string"))
        {
            if (StringOf(id, element) is not { } item) continue;
            // A variant is read like a whole string and takes nothing from its parent: without a
            // "style" of its own, its style id is empty.
            foreach (var (platform, variant) in Children(element, "platform")) item[platform] = StringOf(id, variant);
            // An empty string is not filed, so a lookup can still reach the shared table. If the
            // id is already taken it goes to Add all the same, which keeps the first item and
            // warns of the duplicate.
            if (!item.IsEmpty || items.ContainsKey(id)) Add(items, item);
        }
        return items;
    }

    private static LocalizedString? StringOf(string id, XElement element)
    {
        var style = Value(element, "style") ?? "";
        // The text wins over a "textRef" on the same element, even when it is written as "", since
        // only a missing attribute gives null.
        if (Value(element, "text") is { } text) return new LocalizedString(id, text, "", style);
        return Value(element, "textRef") is { } other ? new LocalizedString(id, "", other, style) : null;
    }
}

public class LocalizedFontLoader : LocalizedAssetBasicLoader
{
    public override string GetAssetType() => "Fonts";
    public override Type[] GetLocalizedItemTypes() => [typeof(LocalizedFont)];

    protected override Dictionary<string, LocalizedItem> OnLoad(XmlReader reader, string path)
    {
        var items = new Dictionary<string, LocalizedItem>();
        // A font without a name is passed over, and a repeated id keeps the first font without a
        // warning.
        foreach (var (id, element) in Read(reader, "font"))
            if (Value(element, "name") is { } name) items.TryAdd(id, new LocalizedFont(id, name, $"{path}/Fonts"));
        return items;
    }
}

public class LocalizedStyleLoader : LocalizedAssetBasicLoader
{
    public override string GetAssetType() => "Styles";
    public override Type[] GetLocalizedItemTypes() => [typeof(LocalizedStyle)];

    protected override Dictionary<string, LocalizedItem> OnLoad(XmlReader reader, string path)
    {
        var items = new Dictionary<string, LocalizedItem>();
        foreach (var (id, element) in Read(reader, "style"))
        {
            if (StyleOf(id, element) is not { } item) continue;
            foreach (var (platform, variant) in Children(element, "platform"))
                if (StyleOf(id, variant) is { } style) item[platform] = style;
            Add(items, item);
        }
        return items;
    }

    /// <summary>
    /// The size decides whether there is a style at all: without it the element, or the platform
    /// variant, is skipped. A variant that gives only a size has an empty font id, not that of its
    /// parent.
    /// </summary>
    private static LocalizedStyle? StyleOf(string id, XElement element) => Value(element, "size") is { } size
        ? new LocalizedStyle(id, Value(element, "font") ?? "", size.TryGetInt(), Value(element, "bold").TryGetBool(), Value(element, "italic").TryGetBool())
        : null;
}

public class LocalizedBitmapFontLoader : LocalizedAssetBasicLoader
{
    public override string GetAssetType() => "BitmapFonts";
    public override Type[] GetLocalizedItemTypes() => [typeof(LocalizedBitmapFont), typeof(LocalizedBitmapStyle)];

    protected override Dictionary<string, LocalizedItem> OnLoad(XmlReader reader, string path)
    {
        var items = new Dictionary<string, LocalizedItem>();
        foreach (var (family, element) in Read(reader, "bitmapfont"))
        {
            if (Value(element, "name") is not { } name) continue;
            foreach (var (id, style) in Children(element, "style"))
            {
                if (Value(style, "size") is not { } written) continue;
                var (size, font) = (written.TryGetInt(), $"{family}_{written.TryGetInt()}");
                // Family "Title" with name "Round" and a style of size 24 gives the font id
                // "Title_24" and the folder "Round/24" below the language's. A second style of
                // size 24 finds that font already there and shares it, which is why TryAdd is used
                // here and not Add with its warning.
                items.TryAdd(font, new LocalizedBitmapFont(font, name, size, $"{path}/{name}/{size}"));
                Add(items, new LocalizedBitmapStyle(id, font, size));
            }
        }
        return items;
    }
}

public class LocalizedAtlasSpriteLoader : LocalizedAssetBasicLoader
{
    public override string GetAssetType() => "AtlasSprites";
    public override Type[] GetLocalizedItemTypes() => [typeof(LocalizedAtlasSprite)];

    protected override Dictionary<string, LocalizedItem> OnLoad(XmlReader reader, string path)
    {
        var items = new Dictionary<string, LocalizedItem>();
        // Only the id is required; a missing collection or sprite name is stored as an empty
        // string.
        foreach (var (id, element) in Read(reader, "atlassprite"))
            Add(items, new LocalizedAtlasSprite(id, Value(element, "collection") ?? "", Value(element, "spritename") ?? ""));
        return items;
    }
}

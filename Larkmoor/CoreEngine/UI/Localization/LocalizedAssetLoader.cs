using System.Xml;
using System.Xml.Linq;

namespace Larkmoor.UI;

public interface ILocalizedAsset
{
    /// <summary>The folder, inside that of a language, that the file lies in.</summary>
    string GetAssetType();

    /// <summary>The classes of the items that the file defines.</summary>
    Type[] GetLocalizedItemTypes();
}

public interface ILocalizedAssetLoader
{
    /// <summary>Reads the loader's file below the folder of a language; nothing when there is none.</summary>
    Dictionary<string, LocalizedItem> LoadAssets(string path);
}

/// <summary>Reads one kind of language files: XML with the root "Resources". Names of elements may be in any letter case.</summary>
public class LocalizedAssetBasicLoader : ILocalizedAssetLoader, ILocalizedAsset
{
    private static readonly XmlReaderSettings settings = new()
    {
        DtdProcessing = DtdProcessing.Prohibit, IgnoreComments = true, IgnoreWhitespace = true, IgnoreProcessingInstructions = true,
    };

    public virtual string GetAssetType() => "";
    public virtual Type[] GetLocalizedItemTypes() => [];

    public virtual Dictionary<string, LocalizedItem> LoadAssets(string path)
    {
        var items = new Dictionary<string, LocalizedItem>();
        var file = $"{path}/{GetAssetType()}/localization";
        if (Assets.Load<TextAsset>(file) is not { } asset) return items;
        try
        {
            using var reader = XmlReader.Create(new MemoryStream(asset.Bytes.ToArray()), settings);
            reader.MoveToContent();
            var isEmpty = reader.IsEmptyElement;
            reader.ReadStartElement("Resources");
            if (isEmpty) return items;
            items = OnLoad(reader, path);
            reader.ReadEndElement();
        }
        catch (Exception e)
        {
            Log.Error($"Error loading localization {file}: {e.Message}");
        }
        return items;
    }

    /// <summary>Reads the elements inside the root and leaves the reader at its end.</summary>
    protected virtual Dictionary<string, LocalizedItem> OnLoad(XmlReader reader, string path) => [];

    /// <summary>The elements of a name that have an id. All others are passed over.</summary>
    protected static IEnumerable<(string Id, XElement Element)> Read(XmlReader reader, string name)
    {
        while (reader.IsStartElement())
            if (Named((XElement)XNode.ReadFrom(reader), name) is { } found) yield return found;
    }

    protected static IEnumerable<(string Id, XElement Element)> Children(XElement element, string name)
    {
        foreach (var child in element.Elements())
            if (Named(child, name) is { } found) yield return found;
    }

    protected static string? Value(XElement element, string attribute) => element.Attribute(attribute)?.Value;

    protected static void Add(Dictionary<string, LocalizedItem> items, LocalizedItem item)
    {
        if (!items.TryAdd(item.ID, item)) Log.Warn($"Item {item.ID} already exists.");
    }

    private static (string, XElement)? Named(XElement element, string name) =>
        element.Name.LocalName.Equals(name, StringComparison.OrdinalIgnoreCase) && Value(element, "id") is { } id ? (id, element) : null;
}

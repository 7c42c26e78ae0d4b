using System.Xml;

namespace Engine;

/// <summary>
/// Templates, scenes, records and style sheets as they are written, each kind in a folder of its name. The content builder
/// compiles them from here; during development a program may read them directly.
/// </summary>
public sealed class TemplateFolder
{
    /// <summary>Asset paths of scenes begin with this.</summary>
    public const string ScenePrefix = "Scenes/";

    private readonly string folder;
    private readonly Action<TemplateProblem> report;
    private readonly Dictionary<string, TemplateElement?> read = [];
    private readonly StyleSheets styles = new();

    /// <param name="made">Templates that come from elsewhere, by their paths.</param>
    public TemplateFolder(string folder, Action<TemplateProblem> report, IReadOnlyDictionary<string, TemplateElement>? made = null)
    {
        (this.folder, this.report) = (folder, report);
        foreach (var (path, root) in made ?? new Dictionary<string, TemplateElement>()) read[path] = root;
        foreach (var sheet in FilesBelow("styles"))
            if (ReadFile("styles/" + sheet + ".xml") is { } root) styles.Add(root, report);
    }

    /// <summary>Asset paths of all templates and scenes.</summary>
    public IEnumerable<string> Paths => FilesBelow("templates").Concat(FilesBelow("scenes").Select(s => ScenePrefix + s));

    /// <summary>Asset paths of the data assets that are written like templates.</summary>
    public IEnumerable<string> Records => FilesBelow("records");

    public TemplateElement? ReadRecord(string path) => ReadFile($"records/{path}.xml");

    public bool Has(string path) => read.GetValueOrDefault(path) is not null || File.Exists(Path.Combine(folder, FileOf(path)));

    /// <summary>The template with its includes and styles written out, or null when there is none or it cannot be read.</summary>
    public TemplateElement? Link(string path) => Read(path) is { } root ? new TemplateLinker(Read, styles, report).Link(path, root) : null;

    /// <summary>Checks styles by themselves: nobody may use them yet.</summary>
    public void CheckStyles(ITemplateContent content)
    {
        foreach (var sample in styles.Samples()) new TemplateBuilder(content, report).Build(new TemplateLinker(Read, styles, report).Link("", sample));
    }

    /// <summary>Each named style of an element, with all that it says written out.</summary>
    public IEnumerable<(string Name, TemplateElement Element)> StylesOf(string element)
    {
        foreach (var sample in styles.Samples())
            if (sample.Name == element && sample.Find("style") is { } style) yield return (style.Value, new TemplateLinker(Read, styles, report).Link("", sample));
    }

    private static string FileOf(string path) => path.StartsWith(ScenePrefix) ? $"scenes/{path[ScenePrefix.Length..]}.xml" : $"templates/{path}.xml";

    private TemplateElement? Read(string path) => read.TryGetValue(path, out var root) ? root : read[path] = ReadFile(FileOf(path));

    private TemplateElement? ReadFile(string file)
    {
        var full = Path.Combine(folder, file);
        if (!File.Exists(full)) return null;
        using var stream = File.OpenRead(full);
        try
        {
            return TemplateElement.FromXml(stream, file);
        }
        catch (XmlException e)
        {
            report(new(new(file, e.LineNumber, e.LinePosition), e.Message));
            return null;
        }
    }

    private IEnumerable<string> FilesBelow(string kind)
    {
        var top = Path.Combine(folder, kind);
        if (!Directory.Exists(top)) return [];
        return Directory.EnumerateFiles(top, "*.xml", SearchOption.AllDirectories)
            .Select(f => Path.ChangeExtension(Path.GetRelativePath(top, f), null).Replace('\\', '/')).Order(StringComparer.Ordinal);
    }
}

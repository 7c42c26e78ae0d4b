using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Makes the language files of the tables in <c>Content/texts</c>, in which each text has a line: its id, the label style that it is written in,
/// and what it says in each language. Styles and their fonts go along with the English texts; the other languages take them from there.
/// </summary>
public sealed partial class TextMaker : IMaker
{
    /// <summary>The language that every text has; the others may take theirs from it.</summary>
    public const string Original = "English";
    const string Folder = "Localized/", File = "/localization";

    /// <summary>The asset of what a language says.</summary>
    public static string StringsOf(string language) => $"{Folder}{language}/Strings{File}";

    /// <summary>Where the game looks for the fonts of the styles.</summary>
    public const string FontFolder = Folder + Original + "/Fonts/";

    public void Plan(ContentBuild build)
    {
        var tables = build.In("texts").Where(f => f.Extension == ".tsv").Select(f => new Table(f)).ToList();
        if (tables.Count == 0) return;
        var styles = new TemplateFolder(build.ContentFolder, _ => { }).StylesOf("Label").ToDictionary(s => "ID_Style_" + s.Name, s => s.Element);
        var languages = tables.SelectMany(t => t.Columns).Except(["id", "style"]).Prepend(Original).Distinct().ToDictionary(name => name, _ => new XElement("Resources"));
        var ids = new HashSet<string>(styles.Keys);
        foreach (var row in tables.SelectMany(t => t.Rows))
        {
            var (id, style) = (row["id"], "ID_Style_" + row["style"]);
            if (!ids.Add(id)) build.Problems.Add(ProblemCode.Duplicate, row.At("id"), $"another text is called {id}, too");
            if (!styles.ContainsKey(style)) build.Problems.Add(ProblemCode.UnknownReference, row.At("style"), $"labels have no style '{row["style"]}'{Nearest.Hint(style, styles.Keys)}");
            foreach (var (language, texts) in languages)
            {
                var text = row[language].Replace("\\n", "\n");
                if (text == "") build.Problems.Add(ProblemCode.WrongValue, row.At(language), $"{id} has no {language} text");
                else if (!GapsOf(text).SetEquals(GapsOf(row[Original])))
                    build.Problems.Add(ProblemCode.WrongValue, row.At(language), $"{id} needs the same numbers in {{}} in {language} as in {Original}");
                texts.Add(new XElement("string", new XAttribute("id", id), new XAttribute("text", text), language == Original ? new XAttribute("style", style) : null));
            }
        }
        foreach (var (like, by) in build.Retold.Values.Distinct())
            if (!ids.Contains(like)) build.Problems.Add(ProblemCode.UnknownReference, by, $"there is no text {like}{Nearest.Hint(like, ids)}");
        foreach (var texts in languages.Values)
        {
            var said = texts.Elements().ToLookup(s => (string)s.Attribute("id")!);
            foreach (var (id, (like, _)) in build.Retold)
                foreach (var text in said[like]) texts.Add(new XElement("string", new XAttribute("id", id), text.Attributes().Where(a => a.Name != "id")));
        }
        build.NameLists["texts"] = ids;
        build.Strings = languages;

        var files = new Dictionary<string, XElement>();
        var inTown = build.In(TownMaker.Folder).Any(); // its strings join these
        foreach (var (language, texts) in languages)
        {
            files[Folder + language + File] = new XElement("Resources"); // tells the game that it has the language
            if (!inTown) files[StringsOf(language)] = texts;
        }
        files[$"{Folder}{Original}/Styles{File}"] = new XElement("Resources", styles.Select(s => StyleOf(s.Key, s.Value)));
        files[$"{Folder}{Original}/Fonts{File}"] = new XElement("Resources",
            styles.Values.Select(FontOf).Distinct().Select(font => new XElement("font", new XAttribute("id", font), new XAttribute("name", font))));
        foreach (var file in files.Keys) build.Assets.Add(file, AssetKinds.Text);
        build.Bundle("texts", [], string.Join('\n', files), (bundle, _) =>
        {
            foreach (var (file, content) in files) bundle.Add(file, AssetKinds.Text, Encoding.UTF8.GetBytes(content.ToString(SaveOptions.DisableFormatting)));
        });
    }

    static XElement StyleOf(string id, TemplateElement label)
    {
        var faces = label.Find("fontStyle")?.Value ?? "";
        return new XElement("style", new XAttribute("id", id), new XAttribute("font", FontOf(label)), new XAttribute("size", label.Find("fontSize")?.Value ?? "0"),
            new XAttribute("bold", faces.Contains("Bold")), new XAttribute("italic", faces.Contains("Italic")));
    }

    static string FontOf(TemplateElement label) => Path.GetFileName(label.Find("font")?.Value ?? "");

    /// <summary>The places that are filled in: {0} by the game, {Energy} by the town.</summary>
    public static HashSet<string> GapsOf(string text) => [.. Gap().Matches(text).Select(m => m.Value)];

    [GeneratedRegex(@"\{[\w.\[\]]+")]
    private static partial Regex Gap();
}

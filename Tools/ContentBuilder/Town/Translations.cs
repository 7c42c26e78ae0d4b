using System.Xml.Linq;

namespace ContentBuilder;

/// <summary>
/// What the town's English texts are in other languages. They are found by what they say, not by where it is said: whoever changes a sentence
/// is told that its translations are missing, and what is said twice is translated once.
/// </summary>
sealed class Translations
{
    const string Style = "ID_Style_body";

    readonly Dictionary<string, Table.Row> rows = [];

    public Translations(IEnumerable<SourceFile> files, Problems problems)
    {
        foreach (var table in files.Select(file => new Table(file)))
            foreach (var row in table.Rows)
            {
                var english = row[TextMaker.Original];
                if (!rows.TryAdd(english, row)) problems.Add(ProblemCode.Duplicate, row.At(TextMaker.Original), $"\"{english}\" is translated twice");
                foreach (var language in table.Columns)
                    if (row[language] != "" && !TextMaker.GapsOf(row[language]).SetEquals(TextMaker.GapsOf(english)))
                        problems.Add(ProblemCode.WrongValue, row.At(language), $"\"{english}\" needs the same numbers in {{}} in {language} as in {TextMaker.Original}");
            }
    }

    /// <summary>The texts as strings of a language; the game shows in English what it lacks.</summary>
    /// <param name="complete">Fills in what only the town knows.</param>
    public IEnumerable<XElement> StringsIn(string language, IReadOnlyDictionary<string, string> texts, Func<string, string, string> complete) =>
        from text in texts
        let said = language == TextMaker.Original ? text.Value : Find(text.Value, language)
        where said != ""
        select new XElement("string", new XAttribute("id", text.Key), new XAttribute("text", complete(text.Key, said)), language == TextMaker.Original ? new XAttribute("style", Style) : null);

    /// <summary>Tells what is still to be translated, and what was translated for a text that has changed or gone.</summary>
    public void Report(string language, IEnumerable<string> texts)
    {
        var all = texts.ToHashSet();
        Tell(all.Where(text => Find(text, language) == ""), $"not in {language} yet");
        Tell(rows.Keys.Where(english => !all.Contains(english)), $"in {language}, but no longer in the town");

        static void Tell(IEnumerable<string> found, string state)
        {
            var list = found.ToList();
            if (list.Count > 0) Console.WriteLine($"Content: {list.Count} texts of the town are {state}: \"{string.Join("\", \"", list.Take(3))}\"{(list.Count > 3 ? " …" : "")}");
        }
    }

    /// <summary>Empty when it has not been translated.</summary>
    public string Find(string english, string language) => rows.TryGetValue(english, out var row) ? row[language] : "";
}

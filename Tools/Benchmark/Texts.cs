using System.Security;
using System.Text;
using Engine;

namespace Benchmark;

/// <summary>Language files and what is looked up in them.</summary>
internal static class Texts
{
    private const int Strings = 5000;
    private static readonly string[] languages = ["Dutch", "Polish"];

    /// <summary>To be called while the game runs.</summary>
    internal static void Measure()
    {
        var folder = Path.Combine(App.PersistentFolder, "texts");
        foreach (var language in languages) Write(Path.Combine(folder, "Localized", language, "Strings"), language);
        Assets.MountBundles(folder);
        Table.Write($"{languages.Length} languages of {Strings:n0} strings each", Timing.Once(() =>
        {
            foreach (var language in languages) new LocalizationData($"Localized/{language}").Load();
        }), 150);
        Table.Write("… managed allocation of 1,000 look-ups", Timing.Garbage(static () =>
        {
            for (var i = 0; i < 1000; i++) LocalizationManager.GetLocalizedString("ID_Text_Yes", true);
        }), 0, "bytes");
    }

    private static void Write(string folder, string language)
    {
        var text = new StringBuilder("<Resources>");
        for (var i = 0; i < Strings; i++)
            text.Append($"""<string id="ID_Text_Benchmark_{i}" text="{SecurityElement.Escape($"{language}: text number {i}, which is about as long as those of windows & quests are.")}" style="ID_Style_body"/>""");
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Combine(folder, "localization.xml"), text.Append("</Resources>").ToString());
    }
}

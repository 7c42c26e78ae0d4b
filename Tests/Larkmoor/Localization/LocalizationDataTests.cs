/*
 * Checks how a language and the English table behind it share their work: which English entries
 * survive loading, where a text gets its style from, and what the editing calls of the manager do
 * to both tables. The files let ids clash on purpose, between languages and between kinds of item.
 * In the last test each step builds on the one before, so its order matters.
 */
namespace Larkmoor.Tests;

/// <summary>How the tables of two languages work together.</summary>
public sealed class LocalizationDataTests() : LocalizationTest(
    ("English/Strings", """
        <string id="Both" text="English" style="Head"/><string id="Own style" text="English" style="Head"/><string id="English only" text="English" style="Head"/>
        <string id="Hidden" text="English"/>
        """),
    ("English/Styles", """<style id="Head" font="Body" size="30"/>"""),
    ("English/Fonts", Fonts),
    ("German/Strings", """
        <string id="Both" text="Deutsch"/><string id="Own style" text="Deutsch" style="Kopf"/><string id="Kopf" text="Kopf"/><string id="Wrong style" text="Deutsch" style="Head"/>
        """),
    ("German/Styles", """<style id="Kopf 2" font="Body" size="20"/><style id="Hidden" font="Body" size="20"/><style id="Kopf" size="1"/>"""))
{
    [Fact]
    public void EnglishKeepsOnlyWhatTheLanguageLacks()
    {
        Assert.Equal(("Deutsch", "English"), (German.GetItem<LocalizedString>("Both")!.text, German.GetItem<LocalizedString>("English only")!.text));
        // A German id removes the English entry of the same name, while ContainsKey on the German
        // table also answers for what English still has.
        Assert.Equal((true, false), (German.ContainsKey("English only"), English.ContainsKey("Both")));
        // The kind does not matter for this removal: the German "Hidden" is a style, yet the
        // English text is gone.
        Assert.Null(German.GetItem<LocalizedString>("Hidden"));
        // Texts and styles of one language share their ids. The text "Kopf" is there first, so the
        // style is refused.
        Assert.Contains("Item Kopf already exists.", Warnings());
        Assert.IsType<LocalizedString>(German.GetItem("Kopf"));
        Assert.True(German.Load());
        Assert.Equal("English", English.GetItem<LocalizedString>("English only")!.text);
    }

    /// <summary>A translation looks like the original unless its own language has the style that it names.</summary>
    [Fact]
    public void StylesComeFromTheEnglishText()
    {
        Assert.Equal((30, "Nunito"), (StyleOf("Both")!.size, StyleOf("Both")!.LocFont!.fontName));
        Assert.Equal(30, StyleOf("Own style")!.size);  // a text has taken that id
        // "Head" is a style of the English table only, and no English text has this id to lend its
        // style, so none is left.
        Assert.Null(StyleOf("Wrong style"));
        // A German style may still use an English font.
        Assert.Equal("Nunito", German.GetItem<LocalizedStyle>("Kopf 2")!.LocFont!.fontName);

        static LocalizedStyle? StyleOf(string id) => (LocalizedStyle?)German.GetItem<LocalizedString>(id)!.style;
    }

    [Fact]
    public void ToolsChangeAllLanguages()
    {
        var changes = 0;
        Manager.OnKeysWereChanged += () => changes++;
        Manager.AddNewString("New", "Text", "Head");
        Manager.AddNewString("Both", "Text", "Head");
        // Adding fills only the gaps: German keeps its "Both", whereas English had lost its own on
        // loading and takes the new text.
        Assert.Equal(("Text", "Deutsch", "Text"), (German.GetItem<LocalizedString>("New")!.text, German.GetItem<LocalizedString>("Both")!.text, English.GetItem<LocalizedString>("Both")!.text));

        Manager.CopyStringToAll("Own style", LocalizationManager.Locale.German, copyText: true);
        Assert.Equal(("Deutsch", "Head"), (English.GetItemRaw<LocalizedString>("Own style")!.text, English.GetItemRaw<LocalizedString>("Own style")!.styleID));
        LocalizationManager.SetLocalizedString(LocalizationManager.Locale.German, "Own style", "Neu");
        Assert.Equal("Neu", LocalizationManager.GetLocalizedString("Own style"));

        Manager.RenameItem("Own style", "Renamed");
        Assert.Equal((false, "Neu"), (German.ContainsKey("Own style"), LocalizationManager.GetLocalizedString("Renamed")));
        Manager.RenameItem("Renamed", "Both");
        Assert.Equal("Deutsch", LocalizationManager.GetLocalizedString("Both"));  // the first keeps the id
        Manager.RemoveItem("Both");
        Assert.False(German.ContainsKey("Both"));
        // Seven calls went to the manager, but the event came five times, so a listener cannot
        // expect one for each call.
        Assert.Equal(5, changes);
    }
}

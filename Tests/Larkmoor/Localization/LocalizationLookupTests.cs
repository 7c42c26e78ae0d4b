/*
 * Tests the lookup in the tables alone, without files or a manager. A German table is filled by
 * hand and gets an English one as its shared table, and the tests read through the German one. An
 * item's own ID serves as its value and differs from the key that it is filed under, so a result
 * shows which entry it came from.
 */
namespace Larkmoor.Tests;

public sealed class LocalizationLookupTests : GameTest
{
    private sealed class Text(string id = "") : LocalizedItem(id);
    private sealed class Style(string id = "") : LocalizedItem(id);

    private readonly LocalizationData german = new(""), english = new("");

    public LocalizationLookupTests() : base(start: false)
    {
        german.SharedLocalization = english;
        foreach (var (id, item) in new (string, LocalizedItem)[] { ("Yes", new Text("ja")), ("Head", new Style("kopf")), ("No", new Text("nein")) })
            german.LocalizedItems.Add(id, item);
        foreach (var (id, item) in new (string, LocalizedItem)[] { ("Maybe", new Text("maybe")), ("Yes", new Text("yes")), ("Head", new Text("head")) })
            english.LocalizedItems.Add(id, item);
    }

    [Fact]
    public void AnItemOfAnotherKindHidesNothing()
    {
        // "Head" is a style in German and a text in English: a search for a text passes over the
        // style and goes on to the shared table.
        Assert.Equal(("ja", "maybe", "head"), (german.GetItem<Text>("Yes")!.ID, german.GetItem<Text>("Maybe")!.ID, german.GetItem<Text>("Head")!.ID));
        Assert.Equal((null, null, null), (german.GetItemRaw<Text>("Maybe"), german.GetItemRaw<Text>("Head"), german.GetItem<Style>("Yes")));
    }

    [Fact]
    public void APlatformShowsItsVariant()
    {
        german.LocalizedItems["Yes"]["Android"] = new Text("tippen");
        // A variant of the wrong kind is not passed over in favour of the item around it: the
        // lookup yields null, not "nein".
        german.LocalizedItems["No"]["Android"] = new Style("tippen");
        Assert.Equal(("tippen", "ja"), (german.GetItem<Text>("Yes")!.ID, german.GetItemRaw<Text>("Yes")!.ID));
        Assert.Null(german.GetItem<Text>("No"));
    }

    [Fact]
    public void IdsComeOnceAndFromOneSharedTable()
    {
        english.SharedLocalization = new LocalizationData("");
        english.SharedLocalization.LocalizedItems.Add("Never", new Text());
        // Own ids come first, then those that the shared table adds. "Never" lies one table
        // further on and is not reached.
        Assert.Equal(["Yes", "No", "Maybe", "Head"], german.GetItemsIDs<Text>(includeShared: true));
        Assert.Equal(["Yes", "No"], german.GetItemsIDs<Text>(includeShared: false));
        Assert.Equal(["No", "Maybe"], german.GetItemsIDs<Text>(includeShared: true, id => id is "No" or "Maybe" or "Never"));
    }
}

/*
 * Runs the content builder on a tiny town in a temporary folder and checks what it packs or which
 * mistakes it tells. The constructor writes sources that build without a mistake; a test adds or
 * overwrites files with Write, calls Build for the lines of its mistakes, and reads the packed
 * result with Built. Build makes a new ContentBuild on each call, but the folder stays until
 * Dispose, so a second build in a test meets the artifacts of the first. Places in the mistakes
 * are (line,column), both counted from 1.
 */
using ContentBuilder;
using SkiaSharp;

namespace Larkmoor.Tests;

/// <summary>Builds small towns out of their sources.</summary>
public sealed class TownBuildTests : GameTest
{
    /// <summary>
    /// `each` hands its kind and values to the entries beside it: Long becomes an !Item with Price
    /// 5 without naming either, while Short names its own kind, !Pack. Tests cut into this text
    /// with Replace, looking for `Price: 5`, `Items.Rope.Long x2` and `bottom., picture: 1f`.
    /// Replace changes nothing when it finds no match, so new wording here has to be carried over
    /// there.
    /// </summary>
    private const string Items = """
        Rope:
          each: !Item { Price: 5 }
          Long: { name: Long rope, about: Reaches the bottom., picture: 1f, Type: HOTool }
          Short: !Pack { name: Short ropes, about: Two of them., picture: 1f, ItemsList: [ Items.Rope.Long x2 25%, None ] }
        """;

    private readonly string root = Directory.CreateTempSubdirectory("town-").FullName;

    public TownBuildTests() : base(start: false)
    {
        Write("package-lock.json", "{}");
        // The marker holds the hash of the text of package-lock.json, so this line and the one
        // above have to change together.
        Write("node_modules/.installed", ContentBuild.Hash("{}"));
        Write("data/pictures.tsv", "code\tname\tgroup\thidden");
        Write("fonts.tsv", "name\tpackage\tfile");
        Write("styles/text.xml", "<Styles><Label name=\"body\"/></Styles>");
        // The only language here is English. Tests about translations overwrite this file with one
        // that has a German column, too.
        Write("texts/common.tsv", "id\tstyle\tEnglish\nID_Text_Yes\tbody\tYes");
        Write("town/Items.yaml", Items);
        Paint("1f", new(0, 0, Pictures.Side, Pictures.Side));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(root, recursive: true);
    }

    /// <summary>
    /// Takes a path relative to Content, makes the folders on the way and replaces a file that is
    /// already there; this is how a test swaps a source of the constructor for its own.
    /// </summary>
    private string Write(string file, string text)
    {
        var path = Path.Combine(root, "Content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }

    private void Paint(string code, SKRectI square)
    {
        using var picture = new SKBitmap(Pictures.Side, Pictures.Side);
        picture.Erase(SKColors.Red, square);
        // Write makes the folder and empties the file first. OpenWrite does not shorten a file, so
        // without this a smaller picture painted over a larger one would keep the old end.
        using var stream = File.OpenWrite(Write($"node_modules/@lobehub/fluent-emoji-3d/assets/{code}.webp", ""));
        picture.Encode(stream, SKEncodedImageFormat.Webp, 100);
    }

    private string[] Build()
    {
        var build = new ContentBuild(root, typeof(GameEntry).Assembly.Location) { Alone = true };
        // Attic and Cellar can be searched because they are entered here; a place without an
        // entry, such as Loft in a test below, is refused. Each inner list is one group of the
        // room: Attic hides Spoon and Owl in the first and Kettle in the second.
        build.Finds["Attic_scene"] = [["Spoon", "Owl"], ["Kettle"]];
        build.Finds["Cellar_scene"] = [["Spoon"]];
        // Tells the build that Cellar already shows something drawn with picture 1f. A quest that
        // seeks an item with the same picture there is refused, so a test that sends the player to
        // Cellar for the rope has to give the rope another picture.
        build.Sights["Cellar"] = [new("1f", "Red square", "", true, [])];
        build.Problems.Collect(build.Run);
        // Paths are told relative to the town folder, which is why the expected lines begin with a
        // bare name such as More.yaml.
        return build.Problems.Lines(Path.Combine(root, "Content", "town"));
    }

    /// <summary>
    /// Reads one asset as text from the town's bundle. The bundle is opened anew on each call, so
    /// it shows what lies on the disk after the latest build.
    /// </summary>
    private string Built(string asset)
    {
        using var bundle = new Bundle(Path.Combine(root, "artifacts", "content", "town.bundle"));
        return System.Text.Encoding.UTF8.GetString(bundle.Read(bundle.Index[asset]));
    }

    [Fact]
    public void SourcesBecomeHivesPicturesAndStrings()
    {
        Write("town/Shop.yaml", "SmartOffersContainer: !Offers\n  SmartOffers: [ { Name: Moon, name: Moon cake, about: A snack., picture: 1f, LifeTime: 1, Packs: [ { Pack: Items.Rope.Short } ] } ]");
        Assert.Empty(Build());
        Assert.Equal(["Items", "Shop"], Serialization.DeSerializeFromData<List<string>>(Built("CGS/SWD/Index"))!);
        var hive = Serialization.DeSerializeFromData<DataNode>(Built("CGS/SWD/Items"))!;
        Assert.Equal(["Long", "Short"], hive.Find("Rope")!.NestedData.Keys);  // the order of the source
        // Long has its Type from its own line and its price of 5 from `each`.
        Assert.Equal((ItemModel.ItemType.HOTool, 5), (hive.Find<ItemModel>("Rope.Long")!.Type, hive.Find<ItemModel>("Rope.Long")!.Price));
        var pack = hive.Find<ItemPackModel>("Rope.Short")!;
        // "x2 25%" becomes a count of 2 and a share of 0.25; None, written without either, comes
        // out with 1 and 0.5.
        Assert.Equal([("Items.Rope.Long", 2, 0.25f), ("None", 1, 0.5f)], pack.ItemsList.Select(i => (i.ItemName, i.Count, i.TriesPercentage)));

        // A text's id is made of the file and the path in it, and `about` adds .Description. An
        // offer stands in a list, so its Name, Moon, takes the place of a key.
        Assert.All(["ID_Text_Yes", "ID_Text_Items.Rope.Long", "ID_Text_Items.Rope.Short.Description", "ID_Text_Shop.SmartOffersContainer.Moon"],
            id => Assert.Contains($"id=\"{id}\"", Built("Localized/English/Strings/localization")));
        using var pictures = new Bundle(Path.Combine(root, "artifacts", "content", "art.GUI_Items.bundle"));
        // Each picture is packed twice, the second time with Disabled after its name. The
        // collection is named after the source file: GUI_Items here, GUI_Shop for the offer below.
        Assert.Equal(["Long", "LongDisabled", "Short", "ShortDisabled"], Engine.SpriteCollectionData.FromBytes(pictures.Read(pictures.Index["Atlases/GUI_Items"])).Sprites.Select(s => s.Name).Order());
        var offer = Serialization.DeSerializeFromData<DataNode>(Built("CGS/SWD/Shop"))!.Find<SmartOffersModel>("SmartOffersContainer")!.SmartOffers[0];
        Assert.Equal(("GUI_Shop", "Moon"), (offer.SpriteCollectionName, offer.SpriteName));
    }

    /// <summary>Translations belong to what was said: a sentence that has changed needs a new one.</summary>
    [Fact]
    public void TextsAreTranslatedAndWhatIsMissingIsTold()
    {
        Write("texts/common.tsv", "id\tstyle\tEnglish\tGerman\nID_Text_Yes\tbody\tYes\tJa");
        // Leaves out "Two of them." and adds "Three of them.", which the town does not say, to get
        // one hint of each kind.
        Write("town/translations.tsv", "English\tGerman\nLong rope\tLanges Seil\nReaches the bottom.\tReicht bis zum Grund.\nShort ropes\tKurze Seile\nThree of them.\tDrei davon.");
        var (console, told) = (Console.Out, new StringWriter());
        // Gaps in the translation are no mistakes: Build returns nothing for them and they are
        // only printed. The console belongs to the whole process, so it has to be put back even
        // when the build fails.
        Console.SetOut(told);
        try { Assert.Empty(Build()); }
        finally { Console.SetOut(console); }
        var german = System.Xml.Linq.XElement.Parse(Built("Localized/German/Strings/localization")).Elements().Select(s => $"{(string?)s.Attribute("id")}: {(string?)s.Attribute("text")}");
        // The description of Short is missing from the German strings altogether; the English
        // sentence is not put in its place.
        Assert.Equal(["ID_Text_Yes: Ja", "ID_Text_Items.Rope.Long: Langes Seil", "ID_Text_Items.Rope.Long.Description: Reicht bis zum Grund.", "ID_Text_Items.Rope.Short: Kurze Seile"], german);
        Assert.Contains("not in German yet: \"Two of them.\"", told.ToString());
        Assert.Contains("no longer in the town: \"Three of them.\"", told.ToString());
    }

    [Fact]
    public void DescriptionsSayWhatTheModelHolds()
    {
        Write("texts/common.tsv", "id\tstyle\tEnglish\tGerman\nID_Text_Yes\tbody\tYes\tJa");
        // In {path:one|many} the first form is for 1 and the second for other numbers, with # as
        // the number. Short takes 86400 seconds from `each`, which is 1 day, so "a day"; Long sets
        // 259200, which is 3 days, so "3 days". The coefficient -0.2 is shown as 20, without its
        // sign.
        Write("town/More.yaml", """
            Charms:
              each: !FactorAmulet { name: Charm, about: "{Coefficient}% less, for {LifeTime.Days:a day|# days}.", picture: 1f, LifeTime: 86400, Coefficient: -0.2 }
              Short:
              Long: { LifeTime: 259200 }
            Pack: !Pack { name: Pack, about: "Gives you {ItemsList[0].Count:a rope|# ropes}.", picture: 1f, ItemsList: [ Items.Rope.Long x1200 ] }
            """);
        // The German sentence may use the placeholders in another order and with its own forms;
        // what has to agree is which numbers it names.
        Write("town/translations.tsv", "English\tGerman\n{Coefficient}% less, for {LifeTime.Days:a day|# days}.\t{LifeTime.Days:Einen Tag|# Tage} lang {Coefficient} % weniger.");
        Assert.Empty(Build());
        Assert.All(["20% less, for a day.", "20% less, for 3 days.", "Gives you 1200 ropes."], text => Assert.Contains($"text=\"{text}\"", Built("Localized/English/Strings/localization")));
        Assert.Contains("text=\"3 Tage lang 20 % weniger.\"", Built("Localized/German/Strings/localization"));
    }

    [Theory]
    [InlineData("Long rope\tLanges Seil\nLong rope\tTau", "(3,1): error LM0005: \"Long rope\" is translated twice")]
    [InlineData("Find {0} ropes.\tFinde Seile.", "(2,17): error LM0004: \"Find {0} ropes.\" needs the same numbers in {} in German as in English")]
    public void TranslationsThatCannotBeAreRefused(string rows, string expected)
    {
        Write("town/translations.tsv", "English\tGerman\n" + rows);
        Assert.Equal("translations.tsv" + expected, Assert.Single(Build()));
    }

    [Theory]
    [InlineData("ItemsList: [ Items.Rope.Lang ]", "(5,16): error LM0003: there is no Items.Rope.Lang; did you mean 'Items.Rope.Long'?")]
    [InlineData("ItemsList: [ Items.Rope ]", "(5,16): error LM0003: Items.Rope is a group, not ItemModel")]
    [InlineData("ItemsList: [ Items.Rope.Long x0 ]", "(5,16): error LM0004: 0 is too small: 1 is the least")]
    [InlineData("ItemsList: [ Items.Rope.Long 120% ]", "(5,16): error LM0004: 120% is too large: 1 is the most")]
    [InlineData("ItemsList: [ 3 Items.Rope.Long ]", "(5,16): error LM0004: \"3 Items.Rope.Long\" should look like \"Items.Weapon.Poison x3\"")]
    [InlineData("ItemsList: Items.Rope.Long", "(5,14): error LM0004: here stands a list: [ one, another ]")]
    [InlineData("Prize: 3", "(5,3): error LM0003: ItemPackModel has no Prize; did you mean 'Price'?")]
    [InlineData("Price: 2.5", "(5,10): error LM0004: 2.5 is no whole number")]
    [InlineData("SubType: Weapons", "(5,12): error LM0003: ItemType has no Weapons; did you mean 'Weapon'?")]
    [InlineData("DescriptionID: ID_Text_Yess", "(5,18): error LM0003: there is no text ID_Text_Yess; did you mean 'ID_Text_Yes'?")]
    public void AWrongWordIsToldWithItsPlace(string line, string expected)
    {
        Write("town/More.yaml", $"Pack: !Pack\n  name: A pack\n  about: Things.\n  picture: 1f\n  {line}");
        Assert.Equal("More.yaml" + expected, Assert.Single(Build()));
    }

    /// <summary>
    /// A wrong word is told where it stands, as picture 2f in column 50, but a field that is
    /// missing has no place of its own, so the entry that lacks it is named at (1,1). An open
    /// bracket is noticed only at the line after it. Each source must hold one mistake, as the test
    /// allows no second.
    /// </summary>
    [Theory]
    [InlineData("Rope: !Item { name: Rope, picture: 1f }", "(1,1): error LM0003: More.Rope has no about")]
    [InlineData("Rope: !Item { name: Rope, about: \"Costs {Pirce}.\", picture: 1f }", "(1,1): error LM0003: More.Rope has no whole number for {Pirce}")]
    [InlineData("Rope: !Item { name: Rope, about: Long. }", "(1,1): error LM0003: More.Rope has no picture")]
    [InlineData("Rope: !Item { name: Rope, about: Long., picture: 2f }", "(1,50): error LM0003: there is no picture 2f")]
    [InlineData("Rope: !DailyQuest { name: Ropes, MiniQuest: !CompleteLocation { SpriteCollectionName: GUI_Items, SpriteName: Lang } }", "(1,98): error LM0003: GUI_Items has no picture Lang; did you mean 'Long'?")]
    [InlineData("Rope: !Itme { }", "(1,1): error LM0003: there is no kind !Itme; did you mean 'Item'?")]
    [InlineData("Rope: !Item { name: Rope\nabout: x", "(2,1): error LM0002: a bracket before this is not closed")]
    [InlineData("Rope: !Item { { name: Rope } }", "(1,15): error LM0002: here stands a name")]
    [InlineData("Settings: !RoundOffers\n  itemOffers: [ { ItemPath: Items.Rope.Long, Conditions: [ !Item {} ] } ]", "(2,60): error LM0003: !Item is no ItemOfferCondition")]
    [InlineData("Offers: !RoundOffers\n  itemOffers:\n    - ItemPath: Items.Rope.Long", "(3,7): error LM0004: Items.Rope.Long has no conditions, so it is never offered")]
    [InlineData("Offers: !Offers\n  SmartOffers:\n  - { Name: A, name: A, about: A., picture: 1f, LifeTime: 1, Packs: [ {} ],\n      NegativeWay: A }", "(4,7): error LM0004: A would never come: only an offer with a delay follows another")]
    [InlineData("each: !FactorAmulet { name: A, about: A., picture: 1f, LifeTime: 9 }\nA: { IncompatibleWith: [ More.B ] }\nB:", "(2,26): error LM0004: More.B does not refuse A in return")]
    [InlineData("A: { Tea: !Recipe { ItemsNeeded: [ Items.Rope.Long ], ItemReward: Items.Rope.Long } }\nB: { Tea: !Recipe { ItemsNeeded: [ Items.Rope.Long ], ItemReward: Items.Rope.Long } }",
        "(2,6): error LM0004: More.B.Tea and More.A.Tea need different names: their timers are named after them")]
    [InlineData("Attic: !Location { name: A, about: A., picture: 1f, IgnoreHOItemsSettings: false,\n  itemsSettings: [ [ { Name: Owl } ], [ { Name: Ketle } ] ] }",
        "(2,43): error LM0004: group 2 of the room hides no Ketle; did you mean 'Kettle'?")]
    [InlineData("Loft: !Location { name: A, about: A., picture: 1f }", "(1,1): error LM0004: there is no rooms/Loft.yaml to search in")]
    [InlineData("Hello: !TutorialStage { UseMessageWindow: true, MessageWindow: Bubbel }", "(1,64): error LM0003: there is no templates/GUI/Tutorial/Messages/Bubbel.xml")]
    public void ThingsThatCannotBeAreRefused(string source, string expected)
    {
        Write("town/More.yaml", source);
        // Compares only the beginning, so a message may go on after the expected words.
        Assert.StartsWith("More.yaml" + expected, Assert.Single(Build()));
    }

    [Fact]
    public void ARoomWithoutAnAwardAndAStarThatNobodyReachesAreRefused()
    {
        // Two places make the numbers below work: a star for opening 2 can be reached, one for 3
        // cannot. Attic has its award in LocationCompleted, Cellar has none.
        Write("town/Locations.yaml", "each: !Location { about: Dusty., picture: 1f }\nAttic: { name: Attic }\nCellar: { name: Cellar }");
        Write("town/Achievements.yaml", """
            LocationCompleted:
              Attic: !PlaceAchievement { name: Dust, about: "Win {0}.", picture: 1f, Type: LocationCompleted, Location: Locations.Attic, AchieveStars: [ { AchieveValue: 1 } ] }
            LocationUnlocked: !Achievement { name: Doors, about: "Open {0}.", picture: 1f, Type: LocationUnlocked, AchieveStars: [ { AchieveValue: 2 }, { AchieveValue: 3 } ] }
            """);
        // Sorted, because the order in which the two files are checked does not matter here.
        Assert.Equal(["Achievements.yaml(3,143): error LM0004: nobody can open 3 places: there are 2", "Locations.yaml(3,1): error LM0004: there is no award Achievements.LocationCompleted.Cellar"], Build().Order());
    }

    /// <summary>Each is named with the quest.</summary>
    [Theory]
    [InlineData("after: Root", "after: Nobody", "A begins after Nobody, which is no quest")]
    [InlineData("after: Root", "after: B", "A waits for itself: A after B after A")]
    [InlineData("Items.Rope.Long", "Items.Rope.Lang", "there is no Items.Rope.Lang; did you mean 'Items.Rope.Long'?")]
    [InlineData("Items.Rope.Long", "Items.Rope.Lang in Locations.Cellar", "there is no Items.Rope.Lang; did you mean 'Items.Rope.Long'?")]
    [InlineData("Items.Rope.Long", "Items.Rope.Lang with NPC.Moth", "there is no Items.Rope.Lang; did you mean 'Items.Rope.Long'?")]
    [InlineData("!FindItem Items.Rope.Long", "!OpenPlayerRoomSlot PlayerRooms.Den.Chiar", "A speaks of PlayerRooms.Den.Chiar, which is no place for furniture; did you mean 'Chair'?")]
    [InlineData("!FindItem Items.Rope.Long", "!CompleteQuest Errnad", "A speaks of Errnad, which is no quest; did you mean 'Errand'?")]
    [InlineData("German: { about: Seile. }", "", "Tale has no about in German")]
    [InlineData("!FindItem", "!FindItme", "FindItme")]
    [InlineData("Items.Rope.Long", "Items.Rope.Long in Locations.Cellar x4", "should look like \"Items.Weapon.Poison x3 in Locations.ReadingRoom\"")]
    [InlineData("!FindItem Items.Rope.Long", "[ !FindItem Items.Rope.Long, !BuyItem Items.Rope.Long, !UseItem Items.Rope.Long, !AskItem Items.Rope.Long ]", "A asks for 4 things: its window has room for 3")]
    [InlineData("end: Farewell.", "end: ''", "A has no end in English")]
    [InlineData("B:", "B:\n  Lifetime: 2", "Tale ends with B, which runs out: nobody could take the chapter's present")]
    [InlineData("B:", "Energy:", "Energy is the name of a timer")]
    [InlineData("B:", "A:", "A")]
    [InlineData("B:", "B:\n  Visible: false", "Tale ends with B, which nobody sees")]
    [InlineData("after: Root", "after: Errand", "A waits for the errand Errand, which may not come")]
    [InlineData("!FindItem Items.Rope.Long", "!FindItem Items.Rope.Long in Locations.Attic", "A leads to Locations.Attic, which opens at level 5: the player may be at level 1")]
    [InlineData("!FindItem Items.Rope.Long", "!FindItem Items.Rope.Long in Locations.Cellar", "Long is sought in Locations.Cellar, where there is red square, too: give one of them another picture")]
    [InlineData("!FindItem Items.Rope.Long", "!CompleteHO Locations.Cellar as Mirror", "A searches Locations.Cellar as Mirror, which takes 1 stars there: an earlier quest has to ask for them")]
    public void AStoryThatCannotBeFinishedIsRefused(string right, string wrong, string expected)
    {
        // B names no `after` and so follows A: making A begin after B closes the circle "A after B
        // after A". As the last quest, B is also where the chapter's present is handed over, so it
        // must neither run out nor be hidden.
        const string Story = """
            chain: { about: Ropes., ItemReward: Items.Rope.Long, German: { about: Seile. } }
            A:
              after: Root
              asks: !FindItem Items.Rope.Long
              title: One
              start: Hello.
              end: Farewell.
              German: { title: Eins, start: Hallo., end: Bis bald. }
            B:
              title: Two
              start: Hello again.
              end: Good night.
              German:
                title: Zwei
                start: Hallo.
                end: Gute Nacht.
            """;
        // These sources give the wrong words something to fail against: Attic opens only at level
        // 5, Den has a slot Chair, Mirror takes 1 star, and Errand is a quest that may not come.
        Write("town/Locations.yaml", "each: !Location { about: Dusty., picture: 1f }\nAttic: { name: Attic, neededLevel: 5 }\nCellar: { name: Cellar }");
        Write("town/PlayerRooms.yaml", "Den: !Room { name: Den, about: Dusty., Chair: !Slot { name: Chair, picture: 1f, Items: [ Items.Seats.Stool ] } }");
        Write("town/Items.yaml", Items + "\nSeats: { Stool: !Furniture { name: Stool, about: Three legs., picture: 1f } }");
        Write("town/Settings.yaml", "HOSettingsModel: !HOSettings { AnomaliesRestrictions: { Mirror: 1 } }");
        Write("story/Errands.yaml", "Errand: { after: Root, title: One, start: Hello., end: Farewell., German: { title: Eins, start: Hallo., end: Bis bald. } }");
        Write("story/1-Tale.yaml", Story);
        // The story has to be faultless before the change, or the mistake found afterwards could
        // come from something else.
        Assert.Empty(Build());
        // Items.Rope.Long stands first in the chapter's reward, so the search for it starts at
        // "asks" to hit the quest instead. Other words are replaced where they first appear, and
        // an empty `wrong` simply removes them.
        var at = Story.IndexOf(right, right == "Items.Rope.Long" ? Story.IndexOf("asks", StringComparison.Ordinal) : 0, StringComparison.Ordinal);
        Write("story/1-Tale.yaml", Story[..at] + wrong + Story[(at + right.Length)..]);
        // One wrong word may lead to further mistakes, so it is enough that one of them names the
        // story file and holds the expected text.
        Assert.Contains(Build(), mistake => mistake.Contains("1-Tale.yaml(") && mistake.Contains(expected));
    }

    /// <summary>Somebody has ended the last build while it noted one.</summary>
    [Fact]
    public void ASilhouetteThatIsUnfinishedIsDrawnAnew()
    {
        // A bar over the top quarter, unlike the full square that Cellar already shows; with
        // picture 1f the build would refuse to let the rope be sought there.
        Paint("2f", new(0, 0, Pictures.Side, Pictures.Side / 4));
        Write("town/Locations.yaml", "Cellar: !Location { name: Cellar, about: Damp., picture: 1f }");
        Write("town/Items.yaml", Items.Replace("bottom., picture: 1f", "bottom., picture: 2f"));
        const string Errand = "Errand: { after: Root, asks: !FindItem Items.Rope.Long in Locations.Cellar, title: One, start: Hello., end: Farewell., German: { title: Eins, start: Hallo., end: Bis bald. } }";
        Write("story/Errands.yaml", Errand);
        Assert.Empty(Build());
        var silhouettes = Directory.GetFiles(Path.Combine(root, "artifacts", "content-cache", "silhouettes"));
        Assert.Equal(2, silhouettes.Length);
        foreach (var file in silhouettes)
        {
            // An empty file is what a build leaves behind when it is ended before writing the
            // content.
            File.WriteAllText(file, "");
            // The file's name goes into the errand as its greeting, so the source differs in each
            // round and from the build before.
            Write("story/Errands.yaml", Errand.Replace("Hello.", Path.GetFileName(file)));
            Assert.Empty(Build());
            Assert.NotEqual(0, new FileInfo(file).Length);
        }
    }

    [Fact]
    public void AllMistakesAreToldAtOnceAndTheLastGoodTownStays()
    {
        Assert.Empty(Build());
        var good = Built("CGS/SWD/Items");
        // Two mistakes in one file: a negative price and an item that does not exist. The price
        // stands once, in `each`, and is told once.
        Write("town/Items.yaml", Items.Replace("Price: 5", "Price: -5").Replace("Items.Rope.Long x2", "Items.Lost"));
        Assert.Equal(2, Build().Length);
        // The failed build must not touch the bundle, so the town of the build before can still be
        // read.
        Assert.Equal(good, Built("CGS/SWD/Items"));
    }
}

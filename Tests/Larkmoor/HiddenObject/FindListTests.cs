/*
 * Checks the list of things to find: how names and pictures are written, placed, replaced and
 * explained, and how letters fall from them. PlayList furnishes a room, begins the session, gives
 * the things one common name and starts the round; the tests then act through Find, taps or single
 * frames and read the result from the live scene through Cells and Names. The room must be
 * furnished before Begin, and the names replaced before the round builds its list. A kind that is
 * not marked as shown in Player opens an explanation, which stops the clock.
 */
using Larkmoor.Demos;
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>The list of a round, in its six kinds.</summary>
public sealed class FindListTests : RoundTest
{
    /// <summary>
    /// Looked up on each use, so it follows Game into the next round.
    /// </summary>
    private static HOPanelViewController Panel => Game.HOPanelViewController!.View!;
    private static TutorialMessageWindow? Explanation => InstancesManager.WindowsManager.VisibleViews.OfType<TutorialMessageWindow>().FirstOrDefault();

    /// <summary>
    /// The parent of a control is its cell. Cells that are switched off are left out, so an index
    /// here equals the panel's slot as long as none is.
    /// </summary>
    private static List<SceneObject> Cells => [.. Panel.Controls.Select(static c => c.Transform.Parent!.SceneObject).Where(static cell => cell.Active)];

    /// <summary>What the cells in use say, letter by letter or as a whole.</summary>
    private static List<string> Names => [.. Cells.Select(static cell =>
    {
        // Some kinds use one label for each letter and others one for the name; joining the labels
        // gives the same text for both.
        var letters = new List<UILabel>();
        cell.AllBelow(letters);
        return string.Concat(letters.Select(static l => l.Text));
    })];

    /// <summary>Plays a round in which all things have one name.</summary>
    private void PlayList(GUIModifier kind, string name, string settings = "", bool told = true)
    {
        var things = Scattered(8);
        Furnish("Attic", things);
        Begin(settings: settings);
        // The key is made of room, set and thing. One common name makes the expected text
        // independent of which things the round picks.
        foreach (var thing in things) InstancesManager.LocalizationManager!.AddNewString($"ID_Text_HO_Item_Attic_Set0_{thing.Name}", name, "find");
        if (told) Player.GUIModifierInfoWasShown.Add(kind);
        PlayAgain(kind);
    }

    private void PlayAgain(GUIModifier kind) => Play(mode: new SceneAndGUIModifier { sceneModifiers = [SceneModifier.HOClassicGame], guiModifiers = [kind] });

    /// <summary>
    /// Turning and scattering change where letters stand, not their text, so just TextRightLeft
    /// reads differently; no letter has fallen yet.
    /// </summary>
    [Theory]
    [InlineData(GUIModifier.TextMode, "Toy parrot")]
    [InlineData(GUIModifier.TextUpDown, "Toy parrot")]
    [InlineData(GUIModifier.TextRightLeft, "torrap yoT")]
    [InlineData(GUIModifier.TextCrazyLetterMode, "Toy parrot")]
    public void FourNamesAreShownInTheirWay(GUIModifier kind, string shown)
    {
        PlayList(kind, "Toy parrot");
        Assert.Equal([shown, shown, shown, shown], Names);
    }

    /// <summary>
    /// One cell is in use at a time, and each of the eight finds brings the next name until the
    /// list is empty.
    /// </summary>
    [Fact]
    public void AloneANameIsFollowedByTheNext()
    {
        PlayList(GUIModifier.TextOneWord, "Lamp");
        for (var left = 8; left > 0; left--)
        {
            Assert.Equal(["Lamp"], Names);
            Find(Game.HOActiveObjects[0]);
        }
        Assert.Empty(Names);
    }

    [Fact]
    public void LettersAreShuffledWithinTheirWords()
    {
        PlayList(GUIModifier.TextMixMode, "Jack-in-a box 24");
        // Four cells hold the same name, so at least two different results show that it is
        // shuffled for each cell.
        Assert.True(Names.Distinct().Count() > 1);
        foreach (var name in Names)
        {
            // Hyphens and blanks keep their places: in "Jack-in-a box 24" they stand at 4, 7, 9
            // and 13.
            Assert.Equal([4, 7, 9, 13], Enumerable.Range(0, name.Length).Where(i => !char.IsLetterOrDigit(name[i])));
            // Each piece is compared with its word by sorted letters, so "kcaJ" counts as "Jack".
            // A piece that does not match stays as it is and shows up in the failure message.
            Assert.Equal(["Jack", "in", "a", "box", "24"], name.Split('-', ' ').Zip((string[])["Jack", "in", "a", "box", "24"], static (mixed, word) => mixed.Order().SequenceEqual(word.Order()) ? word : mixed));
        }
    }

    /// <summary>
    /// A combining accent follows its letter in the string. Turned round character by character, it
    /// would come before the e and land on the blank, so letter and accent must move as one.
    /// </summary>
    [Theory]
    [InlineData("Cafe\u0301 au lait", "tial ua e\u0301faC")]
    [InlineData("", "")]
    public void BackwardsAccentsStayOnTheirLetters(string name, string reversed) => Assert.Equal(reversed, StringHelper.Reverse(name));

    /// <summary>
    /// Six finds end the round. The first two are refilled by the two names that wait behind the
    /// four shown; after that a cell goes with each find.
    /// </summary>
    [Fact]
    public void CellsGoWhenNothingIsLeftForThem()
    {
        PlayList(GUIModifier.TextMode, "Lamp");
        var counts = new List<int>();
        while (Game.Playable)
        {
            Find(Game.HOActiveObjects[0]);
            counts.Add(Cells.Count);
        }
        Assert.Equal([4, 4, 3, 2, 1, 0], counts);
    }

    [Fact]
    public void TheListGrowsWithTheWindowUpToTheDocksLargestSize()
    {
        PlayList(GUIModifier.TextMode, "Lamp");
        var list = Panel.controlsRoot!.Transform;
        var first = (list.LocalScale, list.LocalPosition);
        foreach (var width in (int[])[1366, 1792])
        {
            Host.Resize(width, 768);
            Host.Step(3);
            // The limit is reached at a width of 1366 already, so 1792 must give the same scale.
            Assert.InRange(list.LocalScale.X / first.LocalScale.X, 1.13f, 1.14f);
            Assert.True(list.LocalPosition.X < first.LocalPosition.X);
        }
        Host.Resize(1024, 768);
        Host.Step(3);
        // Compared exactly: the sizes must be worked out from the starting values, or repeated
        // resizing would add up.
        Assert.Equal(first, (list.LocalScale, list.LocalPosition));
    }

    /// <summary>
    /// Six kinds times two languages make twelve cases.
    /// </summary>
    public static MatrixTheoryData<GUIModifier, LocalizationManager.Locale> KindsAndLanguages => new(
        [GUIModifier.TextMode, GUIModifier.TextMixMode, GUIModifier.TextRightLeft, GUIModifier.TextUpDown, GUIModifier.TextCrazyLetterMode, GUIModifier.TextOneWord],
        [LocalizationManager.Locale.English, LocalizationManager.Locale.German]);

    /// <summary>Whole, on the page, clear of its neighbours, and large enough to be read.</summary>
    [Theory, MemberData(nameof(KindsAndLanguages))]
    public void TheLongestNameFits(GUIModifier kind, LocalizationManager.Locale language)
    {
        // This also switches the language, so it has to come before the round writes its list.
        var name = WidestName(language);
        PlayList(kind, name);
        foreach (var width in (int[])[1024, 1366, 1820])
        {
            Host.Resize(width, 768);
            Host.Step(3);
            var page = WidgetMath.Absolute(Scenes.Find("Page")!);
            var written = Cells.ConvertAll(cell => Written(cell, name));
            // The missing thousandth allows for rounding at the edges.
            Assert.All(written, box => Assert.True(box.AreaOfIntersectBounds2D(page) > 0.999f * box.AreaOfBounds2D(), $"{name} is off the page at {width}"));
            // Each box overlaps itself, so exactly one hit means that no neighbour is touched.
            Assert.All(written, box => Assert.Single(written, other => box.AreaOfIntersectBounds2D(other) > 0));
        }
    }

    /// <summary>Watch and score beside it have their own place.</summary>
    [Theory]
    [InlineData(SceneModifier.HOClassicGame, GUIModifier.PictureMode)]
    [InlineData(SceneModifier.HOPairGame, GUIModifier.PictureHOPairMode)]
    public void ShapesStayOnTheirPage(SceneModifier scene, GUIModifier kind)
    {
        // Pairs share a letter and differ in their digit: a1, a2, b1, b2 and so on up to e2.
        Furnish("Attic", [.. Scattered(10).Select(static (thing, i) => thing with { Name = $"{(char)('a' + i / 2)}{i % 2 + 1}" })]);
        Begin();
        Player.GUIModifierInfoWasShown.Add(kind);
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [scene], guiModifiers = [kind] });
        foreach (var width in (int[])[1024, 1200, 1366, 1835])
        {
            Host.Resize(width, 768);
            Host.Step(3);
            var page = WidgetMath.Absolute(Scenes.Find("Page")!);
            // The check below would pass on an empty list, so there must be cells first.
            Assert.NotEmpty(Cells);
            Assert.All(Cells.ConvertAll(static cell => WidgetMath.Absolute(cell)), cell => Assert.True(cell.Min.X >= page.Min.X && cell.Max.X <= page.Max.X && cell.Max.Y <= page.Max.Y, $"{cell} leaves {page} at {width}"));
        }
    }

    /// <summary>Of all things that a room may hide.</summary>
    private static string WidestName(LocalizationManager.Locale language)
    {
        Assert.True(InstancesManager.LocalizationManager!.SetLocalization(language, true));
        var ruler = new SceneObject("Ruler").Add<UILabel>();
        ruler.Font = Assets.Load<Font>("Fonts/Nunito ExtraBold")!;
        // Chosen by drawn width and not by number of letters, since a shorter name with broad
        // letters can need more room.
        return SamplePicture.All.Select(static p => LocalizationManager.GetLocalizedString($"ID_Text_Picture_{p.Sprite}", true)).MaxBy(name =>
        {
            ruler.Text = name;
            return ruler.NaturalSize.X;
        })!;
    }

    /// <summary>What a cell's letters cover.</summary>
    private static Bounds Written(SceneObject cell, string name)
    {
        var labels = new List<UILabel>();
        cell.AllBelow(labels);
        labels.RemoveAll(static label => string.IsNullOrWhiteSpace(label.Text));
        // Sorted letters let shuffled and reversed names pass, while a letter cut off to make the
        // name fit would be missed.
        Assert.Equal(name.Where(char.IsLetter).Order(), labels.SelectMany(static label => label.ProcessedText).Where(char.IsLetter).Order());
        // The size as seen: the font size, times the shrinking from natural to printed width,
        // times the scale. Size 40 printed at half its width counts as 20 at a scale of 1.
        Assert.All(labels, static label => Assert.InRange(label.FontSize * label.PrintedSize.X / label.NaturalSize.X * label.Transform.Scale.X, 13, 50));
        // One box around all labels of the cell.
        return labels.Select(static label => new Bounds(label.Transform.Position, new Vector3(label.PrintedSize, 0) * label.Transform.Scale)).Aggregate(static (all, box) => all.Encapsulate(box));
    }

    /// <summary>A name that is swept away passes the one below it, which may be on its way, too.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(8)]
    public void NamesThatChangeTogetherNeverLieOverEachOther(int framesApart)
    {
        PlayList(GUIModifier.TextMode, "Lamp");
        // Slots 0 and 2 are struck with slot 1 between them, so that the names below have to pass
        // while another may still be moving.
        Game.GetTargetObject(0)!.ForcedStart();
        Host.Step(framesApart);
        Game.GetTargetObject(2)!.ForcedStart();
        Assert.Equal([true, false, true, false], Cells.Select(static cell => cell.Child("Stroke") is not null));
        for (var frame = 0; frame < 120; frame++)
        {
            Host.Step();
            // Cells that have almost faded out may share a place with others, so they are not
            // counted.
            var seen = Cells.FindAll(static cell => cell.UIWidget()!.Alpha > 0.1f).ConvertAll(static cell => cell.Transform.LocalPosition);
            // Each place is at distance 0 from itself; a second one nearer than 18 would be an
            // overlap.
            Assert.All(seen, place => Assert.Single(seen, other => Vector3.Distance(place, other) < 18));
        }
        Assert.DoesNotContain(Cells, static cell => cell.Child("Stroke") is not null);
    }

    /// <summary>Both things of a pair share a cell, and the next pair takes it over.</summary>
    [Theory]
    [InlineData(GUIModifier.TextHOPairMode)]
    [InlineData(GUIModifier.PictureHOPairMode)]
    public void APairIsCrossedOutOnceAndTheNextIsNot(GUIModifier kind)
    {
        Furnish("Attic", [.. Scattered(20).Select(static (thing, i) => thing with { Name = $"{(char)('a' + i / 2)}{i % 2 + 1}" })]);
        Begin(settings: """, "SkillLevels": [{ "Points": 0, "ItemsCount": 16 }]""");
        Player.GUIModifierInfoWasShown.Add(kind);
        Player.SceneModifierInfoWasShown.Add(SceneModifier.HOPairGame);
        Play(mode: new SceneAndGUIModifier { sceneModifiers = [SceneModifier.HOPairGame], guiModifiers = [kind] });
        var thing = Game.HOActiveObjects[0];
        // The partner is tapped first, then the thing itself; the two finds must leave a single
        // stroke in their common cell.
        Host.Tap(thing.Get<HOVisualObjectPair>()!.PairItem!.SceneObject);
        Host.Tap(thing.SceneObject);
        Assert.Single(Cells, static cell => cell.Child("Stroke") is not null);
        Assert.True(Host.StepUntil(() => !thing.Exists, 300));
        Host.Step(60);
        // The cell is used again, so a stroke left on it would cross out the new pair.
        Assert.DoesNotContain(Cells, static cell => cell.Child("Stroke") is not null);
    }

    /// <summary>
    /// The explanation comes once for each player: closing it lets the clock go on, and a second
    /// round of the same kind starts without it.
    /// </summary>
    [Fact]
    public void AFirstMeetingIsExplainedWhileTheClockStands()
    {
        PlayList(GUIModifier.TextMixMode, "Lamp", told: false);
        Host.Step(2);
        Assert.NotNull(Explanation);
        Assert.Equal(("Jumble", "TextMixMode"), (Explanation.title!.Get<UILabel>()!.Text, Explanation.picture!.SpriteName));
        Assert.True(Game.Timer!.Paused);
        Explanation.Close();
        Host.Step(60);
        Assert.False(Game.Timer.Paused);
        GoHome();
        PlayAgain(GUIModifier.TextMixMode);
        Host.Step(2);
        Assert.Null(Explanation);
    }

    [Theory]
    [InlineData(SceneModifier.HOMorphGame)]
    [InlineData(SceneModifier.HONightGame)]
    [InlineData(SceneModifier.HOWanderingFogGame)]
    [InlineData(SceneModifier.HOMirrorGame)]
    [InlineData(SceneModifier.HOVerticalMirrorGame)]
    public void AnOddRoomIsExplainedBeforeItsOddList(SceneModifier room)
    {
        Furnish("Attic", Scattered(8));
        Begin(more: ("Settings.HOWanderingFogSettings", """{ "$type": "Fog" }"""));
        var mode = new SceneAndGUIModifier { sceneModifiers = [SceneModifier.HOClassicGame, room], guiModifiers = [GUIModifier.TextRightLeft] };
        Play(mode: mode);
        // The room is explained first and the list second. The clock must still stand when the
        // second window is open, and runs again after both are closed.
        foreach (var kind in new[] { $"{room}", "TextRightLeft" })
        {
            Host.Step(2);
            Assert.Equal((kind, true), (Explanation?.picture!.SpriteName, Game.Timer!.Paused));
            // A key shown in place of its text would mean that the translation is missing.
            Assert.DoesNotContain("ID_", Explanation!.Message!.Text);
            Explanation.Close();
            Host.Step(60);
        }
        Assert.False(Game.Timer!.Paused);
        GoHome();
        Play(mode: mode);
        Host.Step(2);
        Assert.Null(Explanation);
    }

    /// <summary>
    /// The setting suppresses the window, yet the kind is still recorded as shown.
    /// </summary>
    [Fact]
    public void WhoHasSeenEnoughIsNeverTold()
    {
        PlayList(GUIModifier.TextMixMode, "Lamp", """, "TextMixModeMaxLevelInfo": 1""", told: false);
        Host.Step(2);
        Assert.Null(Explanation);
        Assert.Equal([GUIModifier.TextMixMode], Player.GUIModifierInfoWasShown);
    }

    /// <summary>Of four letters two fall; then there is peace until a new name comes.</summary>
    [Fact]
    public void LettersFallUntilANameIsNearlyLost()
    {
        PlayList(GUIModifier.TextCrazyLetterMode, "Lamp");
        // 900 frames of 0.05 seconds are 45 seconds, long enough for a third letter to fall if the
        // limit of two did not hold.
        Host.Step(900, 0.05f);
        Assert.Equal([2, 2, 2, 2], Names.ConvertAll(static n => n.Count('-')));
        Find(Game.HOActiveObjects[0]);
        // The name that takes the freed cell is whole again. Sorting makes it irrelevant which
        // cell that was.
        Assert.Equal([0, 2, 2, 2], Names.ConvertAll(static n => n.Count('-')).Order());
    }

    [Fact]
    public void LettersStayWhileTheClockHasRunOut()
    {
        // A long name, so that there are letters left to fall when the clock goes on.
        PlayList(GUIModifier.TextCrazyLetterMode, "Lighthouse");
        Game.Timer!.Advance(99);
        // Four seconds, during which the remaining time ends.
        Host.Step(80, 0.05f);
        var before = Dashes();
        Host.Step(300, 0.05f);
        Assert.Equal(before, Dashes());
        Game.AddTime(30);
        Game.ResumeTimer();  // the loss had stopped it
        // 15 seconds, well within the 30 that were added.
        Host.Step(300, 0.05f);
        Assert.True(Dashes() > before);

        // The name has no dash of its own, so each one stands for a fallen letter.
        static int Dashes() => Names.Sum(static n => n.Count('-'));
    }

    [Fact]
    public void AFallEndsWithItsName()
    {
        PlayList(GUIModifier.TextCrazyLetterMode, "Lamp");
        var falling = ((HOTextCrazyLetterPanelViewController)Panel).FallingLetterLabel!.SceneObject;
        Assert.True(Host.StepUntil(() => falling.Active, 200));
        // Three parents up from the moving label is the cell that lost the letter.
        var cell = falling.Transform.Parent!.Parent!.Parent!.SceneObject;
        var slot = Cells.IndexOf(cell);
        // Swept away at once, before the letter has landed.
        Panel.PanelLayer.CallChangeObject(slot);
        Assert.False(falling.Active);
        // The incoming name must not inherit the gap of the one swept away.
        Assert.Equal("Lamp", Names[slot]);
        // An interrupted fall must not stop the falls that come after it.
        Assert.True(Host.StepUntil(() => falling.Active, 200));
    }
}

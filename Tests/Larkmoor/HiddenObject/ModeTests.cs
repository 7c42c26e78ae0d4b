/*
 * Checks how modes are parsed, mended, drawn at random and limited by stars, amulets and the
 * player's experience. Mode builds a mode from two lists of numbers and Numbers writes it back as
 * "scene | lists", so input and expectation can be read side by side. Tests that draw or limit
 * modes first pass their settings to Begin, and Settings then looks them up. Parse keeps hold of
 * the mode it is given, which is why several tests read the result from that same object.
 */
using static Larkmoor.HiddenObject.HOConstructor;
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.Tests;

/// <summary>What rounds can be like, and how that is drawn. Modes are written as the numbers of their modifiers.</summary>
public sealed class ModeTests : ModelTest
{
    /// <summary>
    /// The numbers are cast unchecked. Mode([0, 3], [2]) is a classic night game with TextMixMode,
    /// as the ToString test below shows.
    /// </summary>
    private static SceneAndGUIModifier Mode(int[] scene, int[] lists) =>
        new() { sceneModifiers = [.. scene.Select(static m => (SceneModifier)m)], guiModifiers = [.. lists.Select(static m => (GUIModifier)m)] };

    /// <summary>
    /// An empty list leaves its side blank, as in "2 | ", while a missing mode gives "none".
    /// </summary>
    private static string Numbers(SceneAndGUIModifier? mode) =>
        mode is null ? "none" : $"{string.Join(' ', mode.sceneModifiers.Select(static m => (int)m))} | {string.Join(' ', mode.guiModifiers.Select(static m => (int)m))}";

    private static HOSettingsModel Settings => Get<HOSettingsModel>(HOSettingsModel.Path);

    /// <summary>
    /// The text carries the lists under two spellings each. Reading it must fill each list once; "0
    /// 3 | 2" would not come out if both spellings were added up.
    /// </summary>
    [Fact]
    public void AModeIsReadBackFromItsTwoLists()
    {
        var text = Serialization.Serialize(Mode([0, 3], [2]));
        foreach (var key in (string[])["sceneModifiers", "guiModifiers", "SceneModifiers", "GUIModifiers", "IsEmpty"]) Assert.Contains($"\"{key}\"", text);
        Assert.Equal("0 3 | 2", Numbers(Serialization.DeSerializeFromData<SceneAndGUIModifier>(text)));
        Assert.Equal("SceneModifiers:HOClassicGame HONightGame GUIModifiers:TextMixMode ", Mode([0, 3], [2]).ToString());
        // A modifier that is already there is reported as an error and does not throw. The message
        // is compared letter by letter, spelling included.
        Mode([0], []).Add(SceneModifier.HOClassicGame);
        Assert.Equal(["This addittion already here!"], TakeErrors());
    }

    /// <summary>
    /// The later anomaly wins where two clash: PictureOneWord after TextMix leaves only 12. Night
    /// and TextMix do not clash, so 3 and 2 both stay.
    /// </summary>
    [Theory]
    [InlineData("0 3 | 2", Anomaly.Night, Anomaly.TextMix)]
    [InlineData("0 | 2 9", Anomaly.TextMix, Anomaly.RedReward)]
    [InlineData("0 | 12", Anomaly.TextMix, Anomaly.PictureOneWord)]
    [InlineData("0 | 9", Anomaly.PictureOneWord, Anomaly.RedReward)]
    public void AnomaliesTakeThePlaceOfWhatTheyContradict(string expected, Anomaly first, Anomaly second) =>
        Assert.Equal(expected, Numbers(CreateClassicGame().AddAnomaly(first).AddAnomaly(second).SceneAndGUIModifiers));

    [Fact]
    public void PicturesTakeNoOddLetters()
    {
        // Neither addition changes the list of a picture game, which stays "0 | 0". Being named by
        // GetSupportedAnomaly is therefore not the same as being added.
        var game = CreateClassicGame().SetPictureMode().AddAnomaly(Anomaly.TextMix).AddAnomaly(Anomaly.RedReward);
        Assert.Equal("0 | 0", Numbers(game.SceneAndGUIModifiers));
        Assert.Equal([Anomaly.Night, Anomaly.WanderingFog, Anomaly.Mirror, Anomaly.VerticalMirror, Anomaly.PictureOneWord, Anomaly.RedReward], game.GetSupportedAnomaly());
    }

    /// <summary>
    /// The flag is what Validate returns, the last text is the mode after Parse and Validate. True
    /// does not mean untouched: [12, 9] passes, yet ends as "0 | 0 9". False does not mean that a
    /// playable list was found either: [2] with [1] loses the 1 and is left with "2 | ".
    /// </summary>
    [Theory]
    [InlineData(new[] { 0 }, new[] { 9, 1 }, true, "0 | 1 9")]
    [InlineData(new[] { 0 }, new int[0], false, "0 | 1")]
    [InlineData(new[] { 0 }, new[] { 1, 2 }, false, "0 | 1")]
    [InlineData(new[] { 0 }, new[] { 1, 2, 4, 9 }, false, "0 | 1 9")]
    [InlineData(new[] { 0 }, new[] { 0, 1, 9 }, false, "0 | 0")]
    [InlineData(new[] { 0 }, new[] { 12, 9 }, true, "0 | 0 9")]
    [InlineData(new[] { 0 }, new[] { 9 }, true, "0 | 1 9")]
    [InlineData(new[] { 0, 5, 3 }, new[] { 2 }, true, "0 5 | 2")]
    [InlineData(new[] { 2, 3, 5 }, new[] { 3, 2, 9 }, true, "2 | 3")]  // the fog drives night away, then goes itself
    [InlineData(new[] { 2 }, new[] { 1 }, false, "2 | ")]
    [InlineData(new[] { 7 }, new[] { 10, 9, 2 }, true, "7 | 10 9")]
    public void AnUnsoundModeIsMended(int[] scene, int[] lists, bool sound, string mended)
    {
        var mode = Mode(scene, lists);
        Assert.Equal(sound, Parse(mode)!.Validate());
        Assert.Equal(mended, Numbers(mode));
    }

    [Fact]
    public void AGameEditsTheModeThatItIsParsedFrom()
    {
        // Only the mode objects are kept, not the games, so a change is seen only if the game
        // writes into the mode it came from. The classic game takes the mirror; the one made of 6
        // and 7 stays as it is.
        var (odd, morph) = (Mode([0, 6], [1]), Mode([6], [7]));
        Parse(odd)!.AddAnomaly(Anomaly.Mirror);
        Parse(morph)!.AddAnomaly(Anomaly.Mirror);
        Assert.Equal(("0 6 1 | 1", "6 | 7"), (Numbers(odd), Numbers(morph)));
        // Night needs a kind of game to go with; alone it gives no game at all.
        Assert.Null(Parse(Mode([3], [1])));
        Assert.Null(Parse(null));
    }

    /// <summary>
    /// Levels with equal stars count as one stretch: 150 and 250 both have one star, so the bounds
    /// skip the level at 200 and are 100 and 300. Beyond the last level both bounds are 300, and
    /// below zero the first level holds.
    /// </summary>
    [Theory]
    [InlineData(150, 1, 300, 100)]
    [InlineData(250, 1, 300, 100)]
    [InlineData(500, 2, 300, 300)]
    [InlineData(-5, 0, 100, 0)]
    public void PointsLieBetweenTwoStars(int points, int stars, int high, int low)
    {
        Begin((HOSettingsModel.Path, """
            { "$type": "HOSettings", "SkillLevels": [{ "Points": 0 }, { "Points": 100, "Stars": 1 }, { "Points": 200, "Stars": 1 }, { "Points": 300, "Stars": 2 }] }
            """));
        Assert.Equal((stars, high, low), (Settings.GetCurrentSkillLevel(points).Stars, Settings.GetHighSkillPoints(points), Settings.GetLowSkillPoints(points)));
    }

    /// <summary>
    /// Restrictions are numbers of stars. One star is enough for pairs, but not for the anomalies,
    /// which ask for 2, or for differences, which ask for 3.
    /// </summary>
    private static readonly string everything = """
        { "$type": "HOSettings", "SkillLevels": [{ "Points": 0 }, { "Points": 100, "Stars": 5 }], "DiffModeRestriction": 3, "HOPairModeRestriction": 1,
          "AnomaliesRestrictions": { "Night": 2, "Mirror": 2, "VerticalMirror": 2, "WanderingFog": 2, "TextMix": 2, "TextCrazy": 2, "TextUpDown": 2, "TextRightLeft": 2, "TextOneWord": 2, "PictureOneWord": 2 } }
        """;

    /// <summary>
    /// The level is made by hand, so the stars do not depend on any player's points. Modes are
    /// drawn at random, and only many draws make shares and rare kinds visible.
    /// </summary>
    private static List<Game> Draw(int stars, int times = 500)
    {
        var level = new HOSettingsModel.HOSkillLevel(0, 10, stars);
        return [.. Enumerable.Range(0, times).Select(_ => Parse(Settings.ModeConstructorSettings.GenerateHO(level))!)];
    }

    [Fact]
    public void FewStarsKeepOddRoundsAway()
    {
        Begin((HOSettingsModel.Path, everything));
        // Two thirds of 500 draws are about 333, with a standard deviation of about 10.5. The
        // bounds 290 and 375 below lie some four deviations away, so chance hardly ever breaks
        // them.
        var newcomers = Draw(1);
        Assert.DoesNotContain(newcomers, static game => game is DiffGame || game.IsHereAnomaly());
        // A draw that asks for differences gives pairs instead, so they are two thirds.
        Assert.InRange(newcomers.Count(static game => game is HOPairGame), 290, 375);

        var masters = Draw(5);
        Assert.Contains(masters, static game => game is DiffGame);
        // Each anomaly has to turn up at least once among the draws, except None and RedReward,
        // which must not turn up at all.
        foreach (var anomaly in Enum.GetValues<Anomaly>())
            Assert.Equal(anomaly is not (Anomaly.None or Anomaly.RedReward), masters.Exists(game => game.IsHereAnomaly(anomaly)));
        // Night is drawn only together with one of the two mirrors.
        Assert.DoesNotContain(masters, static game => game.IsHereAnomaly(Anomaly.Night) && !game.IsHereAnomaly(Anomaly.Mirror) && !game.IsHereAnomaly(Anomaly.VerticalMirror));
        Assert.All(masters, static game => Assert.True(game.Validate()));
    }

    /// <summary>The player knows mirrors and silhouettes.</summary>
    [Theory]
    [InlineData(10, new[] { 0, 3, 1 }, new[] { 2 }, "0 3 | 1")]
    [InlineData(10, new[] { 0, 1 }, new[] { 2 }, "0 | 2")]
    [InlineData(10, new[] { 0, 1 }, new[] { 0 }, "0 1 | 0")]
    [InlineData(10, new[] { 7, 1 }, new[] { 11 }, "7 | 10")]
    [InlineData(10, new[] { 0, 5 }, new[] { 1 }, "0 5 | 1")]
    [InlineData(11, new[] { 0, 3, 1 }, new[] { 2 }, "0 3 1 | 2")]
    public void AKindThatIsNewToANewcomerComesAlone(int playersLevel, int[] scene, int[] lists, string expected)
    {
        // Up to level 10 one new kind is kept and the rest is made plain. In [0, 3, 1] with [2]
        // night is new and stays, while the mirror and the mixed letters go. In [0, 1] with [2]
        // the mirror is known, so the letters stay and the mirror goes. At level 11 nothing is
        // taken away.
        var player = new PlayerInfoModel { GUIModifierInfoWasShown = [GUIModifier.PictureMode], SceneModifierInfoWasShown = [SceneModifier.HOMirrorGame] };
        Assert.Equal(expected, Numbers(NewKinds.Alone(Mode(scene, lists), player, playersLevel)));
    }

    /// <summary>
    /// An empty rule means that no amulet is at work. With five stars "0 1 | 2" stays, with one it
    /// falls back to "0 | 1". Rules differ in reach: DisableHODiffMode swaps the game but keeps the
    /// mirror, whereas AllHOIsInDifferenceMode replaces the whole mode.
    /// </summary>
    [Theory]
    [InlineData("", 5, new[] { 0, 1 }, new[] { 2 }, "0 1 | 2")]
    [InlineData("", 1, new[] { 0, 1 }, new[] { 2 }, "0 | 1")]
    [InlineData("", 1, new[] { 2 }, new[] { 3 }, "0 | 1")]
    [InlineData("", 0, new[] { 0 }, new[] { 0 }, "0 | 1")]
    [InlineData("", 5, new[] { 3 }, new[] { 1 }, "0 | 1")]
    [InlineData("DisableHODiffMode", 5, new[] { 2, 1 }, new[] { 3 }, "0 1 | 1")]
    [InlineData("DisableHOOneWordMode", 5, new[] { 0 }, new[] { 12 }, "0 | 0")]
    [InlineData("AllHOIsInSilhuettesMode", 5, new[] { 0, 1 }, new[] { 2 }, "0 | 0")]
    [InlineData("AllHOIsInDifferenceMode", 5, new[] { 0, 1 }, new[] { 2 }, "2 | 3")]
    [InlineData("AllHOWithoutTextAnomalies", 5, new[] { 0, 1 }, new[] { 2 }, "0 1 | 1")]
    [InlineData("AllHOWithoutAnomalies", 5, new[] { 0, 1 }, new[] { 2 }, "0 | 1")]
    [InlineData("AllHOWithoutAnomalies", 5, new[] { 3 }, new[] { 1 }, "0 | 1")]  // no game has such a mode
    public void AmuletsAndStarsLimitASavedMode(string rule, int stars, int[] scene, int[] lists, string expected)
    {
        Begin((HOSettingsModel.Path, everything));
        // The rule is the name of a public static field. If a field is renamed without its row,
        // the lookup gives null and the test fails here.
        if (rule != "") typeof(GlobalModifiers).GetField(rule)!.SetValue(null, true);
        var level = new HOSettingsModel.HOSkillLevel(0, 10, stars);
        Assert.Equal(expected, Numbers(Settings.ModeConstructorSettings.ModifyHO(Mode(scene, lists), Settings, level)));
        // No saved mode stays no mode, whatever the rule and the stars.
        Assert.Null(Settings.ModeConstructorSettings.ModifyHO(null, Settings, level));
    }
}

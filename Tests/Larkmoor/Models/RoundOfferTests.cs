/*
 * Checks the conditions under which an item is offered before a round. Check begins a game with
 * one location and one offer, makes that location the current one with the given scene and list
 * modes, and returns what CheckConditions says. The conditions are written as JSON with a
 * registered $type, so reading them is tested along with their logic. How often an offer may
 * appear is checked apart, as that depends on saved shows and on time passing.
 */
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.Tests;

/// <summary>What is offered before a round.</summary>
public sealed class RoundOfferTests : EconomyTest
{
    /// <summary>The player has 100 energy, 1000 coins and 10 crystals, and is at level 1; a play costs 15.</summary>
    private static bool Check(string condition, SceneModifier[]? scene = null, GUIModifier[]? list = null, GameType plays = GameType.HO)
    {
        // Every call begins a new game, so a test may call Check several times without one result
        // touching the next.
        Begin(("Locations.Attic", $$"""{ "$type": "Location", "GameType": {{(int)plays}}, "MiniGameType": 4 }"""),
            (ItemOfferSettingsModel.Path, $$"""{ "$type": "RoundOffers", "itemOffers": [{ "ItemPath": "Items.Rope", "Conditions": [{{condition}}] }] }"""));
        var attic = Get<LocationModel>("Locations.Attic");
        attic.HOData.CurrentMode = new SceneAndGUIModifier { sceneModifiers = [.. scene ?? [SceneModifier.HOClassicGame]], guiModifiers = [.. list ?? [GUIModifier.TextMode]] };
        // Has to follow Begin and the choice of mode: the conditions ask about the location the
        // player is about to play, not about one named in the offer.
        UniversalController.Instance.CurrentLocationModel = attic;
        return Get<ItemOfferSettingsModel>(ItemOfferSettingsModel.Path).ItemOffers[0].CheckConditions();
    }

    /// <summary>
    /// With coef 7 the energy is low, since 7 plays cost 105 and the player has 100. Money looks at
    /// crystals unless moneyCondition is 1: comparison 1 holds for 10 crystals against 10 and fails
    /// for 1000 coins against 999. The attic has MiniGameType 4, yet asking for that fails, because
    /// its GameType is HO.
    /// </summary>
    [Theory]
    [InlineData("", false)]  // without conditions it is never shown
    [InlineData(""" { "$type": "LowEnergy" } """, false)]
    [InlineData(""" { "$type": "LowEnergy", "coef": 7 } """, true)]
    [InlineData(""" { "$type": "MinLevel", "minLevel": 1 } """, true)]
    [InlineData(""" { "$type": "MinLevel", "minLevel": 1 }, { "$type": "MinLevel", "minLevel": 2 } """, false)]
    [InlineData(""" { "$type": "InPlace", "locationName": "Attic" } """, true)]
    [InlineData(""" { "$type": "InPlace", "locationName": "Cellar" } """, false)]
    [InlineData(""" { "$type": "Money", "comparison": 1, "value": 10 } """, true)]
    [InlineData(""" { "$type": "Money", "comparison": 1, "moneyCondition": 1, "value": 999 } """, false)]
    [InlineData(""" { "$type": "Money", "moneyCondition": 1, "value": 1000 } """, true)]
    [InlineData(""" { "$type": "RoundMode" } """, true)]
    [InlineData(""" { "$type": "RoundMode", "hoGameMode": 1 } """, true)]
    [InlineData(""" { "$type": "RoundMode", "hoGameMode": 2 } """, false)]
    [InlineData(""" { "$type": "InMiniGame" } """, true)]
    [InlineData(""" { "$type": "InMiniGame", "miniGameType": 4 } """, false)]
    [InlineData(""" { "$type": "Frequency", "frequency": 1, "uniqConditionName": "x" } """, true)]
    [InlineData(""" { "$type": "Frequency", "uniqConditionName": "x" } """, false)]  // 0 times a day
    public void AnOfferIsShownWhenAllConditionsHold(string conditions, bool shown) => Assert.Equal(shown, Check(conditions));

    /// <summary>
    /// The two kinds look at different things: a night scene is odd for OddScene but not for
    /// OddTexts, and a paired or turned list is odd for OddTexts.
    /// </summary>
    [Theory]
    [InlineData("OddScene", SceneModifier.HOClassicGame, GUIModifier.TextMode, false)]
    [InlineData("OddScene", SceneModifier.HONightGame, GUIModifier.TextMode, true)]
    [InlineData("OddScene", SceneModifier.HOVerticalMirrorGame, GUIModifier.TextMode, true)]
    [InlineData("OddTexts", SceneModifier.HONightGame, GUIModifier.TextMode, false)]
    [InlineData("OddTexts", SceneModifier.HOClassicGame, GUIModifier.TextHOPairMode, true)]
    [InlineData("OddTexts", SceneModifier.HOClassicGame, GUIModifier.TextUpDown, true)]
    public void OddRoundsAreToldApart(string kind, SceneModifier scene, GUIModifier list, bool odd)
    {
        Assert.Equal(odd, Check($$"""{ "$type": "{{kind}}" }""", [scene], [list]));
        Assert.Equal(!odd, Check($$"""{ "$type": "{{kind}}", "withAnomalies": false }""", [scene], [list]));
        // Outside a hidden object round the answer is no even when ordinary rounds are asked for,
        // so withAnomalies is not a plain negation.
        Assert.False(Check($$"""{ "$type": "{{kind}}", "withAnomalies": false }""", [scene], [list], GameType.MiniGame));
    }

    /// <summary>
    /// A frequency of 2 allows two shows within 24 hours, so 23 hours are too soon and 25 are
    /// enough. A frequency of 0.5 allows one in 48 hours, hence 47 and 49.
    /// </summary>
    [Theory]
    [InlineData(2, 2, 23, 25)]
    [InlineData(0.5, 1, 47, 49)]
    public void ShowsAreSpreadOverDays(double frequency, int shows, int tooSoon, int soonEnough)
    {
        // The invariant culture writes 0.5 with a point; a decimal comma from the system's
        // language would break the JSON.
        var offer = FormattableString.Invariant($$"""{ "ItemPath": "Items.Rope", "Conditions": [{ "$type": "Frequency", "frequency": {{frequency}}, "uniqConditionName": "rope" }] }""");
        Begin((ItemOfferSettingsModel.Path, $$"""{ "$type": "RoundOffers", "itemOffers": [{{offer}}, {{offer}}] }"""));
        // Asks for the list anew each time, since Close replaces the game and a kept list would
        // belong to the old one.
        static List<ItemOfferSettingsModel.ItemOffer> Offers() => Get<ItemOfferSettingsModel>(ItemOfferSettingsModel.Path).ItemOffers;
        for (var i = 0; i < shows; i++)
        {
            Assert.True(Offers()[0].CheckConditions());
            Offers()[0].Show();
        }
        Close(TimeSpan.FromHours(tooSoon));
        // Offer 1 was never shown itself. Both carry the uniqConditionName "rope", and the shows
        // are counted under that name.
        Assert.False(Offers()[1].CheckConditions());  // it counts with the other
        Close(TimeSpan.FromHours(soonEnough - tooSoon));
        Assert.True(Offers()[1].CheckConditions());
    }

    [Fact]
    public void OnlyRegisteredKindsAreMade()
    {
        // The type named here exists in .NET, so the failure shows that a class is refused for not
        // being registered, and not for being unknown.
        const string foreign = """{ "itemOffers": [{ "Conditions": [{ "$type": "System.IO.FileInfo, System.Runtime", "fileName": "x" }] }] }""";
        Assert.ThrowsAny<Exception>(() => Serialization.DeSerializeFromData<ItemOfferSettingsModel>(foreign));
        TakeErrors();
    }
}

/*
 * Loads small faulty models and checks which member FindMistakes blames for each. A row gives a
 * type name, the JSON lines of one model and the expected member path; the test wraps them into a
 * document, loads it beside two locations and compares the whole list of mistakes. An extra
 * complaint therefore fails just as a missing one does.
 */
namespace Larkmoor.Tests;

/// <summary>What the models refuse in the town's sources.</summary>
public sealed class DesignRuleTests : ModelTest
{
    /// <summary>
    /// An index points at the element that breaks the rule: points of 0, 9 and 5 blame
    /// SkillLevels[2], since 5 falls below 9. With MinLevel 4, the road accepts Test.Near, which
    /// needs level 4, and refuses Test.Far, which needs 5.
    /// </summary>
    [Theory]
    [InlineData("HOSettings", """ "SkillLevels": [{ "Points": 0 }, { "Points": 9 }, { "Points": 5 }], "LocLevels": { "LocLevels": [{}] } """, "SkillLevels[2].Points")]
    [InlineData("HOSettings", """ "SkillLevels": [{}, { "Stars": 1 }], "LocLevels": { "LocLevels": [{}] } """, "LocLevels")]
    [InlineData("Location", """ "LocationLevels": { "LocLevels": [{}] } """, "LocationLevels")]
    [InlineData("Location", """ "GameType": 0 """, "MiniGameType")]
    [InlineData("Layers", """ "layerNames": ["a"], "layerIDs": ["a"], "spriteNames": ["a"], "layerLocalizationIDs": ["a"] """, "layerLocks")]
    [InlineData("Character", """ "itemsNeeded": [{}, {}, {}] """, "itemsNeeded")]
    [InlineData("Walkers", """ "MonstersLevels": [{ "KillsCount": 3 }, {}] """, "MonstersLevels[1].KillsCount")]
    [InlineData("ChestCampaign", """ "Counts": [5] """, "Counts")]
    [InlineData("RoadCampaign", """ "RoadLocationSettings": [{ "Type": 1, "Task": { "LocationPath": "Locations.Attic" } }] """, "RoadLocationSettings[0]")]
    [InlineData("RoadCampaign", """ "MinLevel": 4, "RoadLocationSettings": [{ "Task": { "LocationPath": "Test.Near" } }, { "Task": { "LocationPath": "Test.Far" } }] """, "RoadLocationSettings[1]")]
    [InlineData("Leaderboards", """ "RewardsForExp": [[]] """, "RewardsForExp")]
    [InlineData("WindowPriorities", """ "Priority": [{ "name": "Options.RateMeViewController" }, { "name": "RateMeWindow" }] """, "Priority[1].name")]
    public void WhatDoesNotFitIsNamed(string kind, string lines, string member)
    {
        Begin(("Test.Model", $$"""{ "$type": "{{kind}}", {{lines}} }"""), ("Test.Near", """{ "$type": "Location", "neededLevel": 4 }"""), ("Test.Far", """{ "$type": "Location", "neededLevel": 5 }"""));
        Assert.Equal([member], Get<DataNode>("Test.Model").FindMistakes().Select(m => m.Member));
    }
}

/*
 * Checks how victories change a monster's costs and rewards, and how the states of single monsters
 * are made, found, copied and saved. Begin sets up one monster, its group and a list of levels;
 * the tests then write the kill count straight into Kills and read the results through Monster.
 * Both look up the current game at every use, so they stay right after Reload.
 */
namespace Larkmoor.Tests;

public sealed class MonsterTests : ModelTest
{
    private const string Snicker = "NPC.Enemies.Imps.Snicker";

    private static NPCModel Monster => Get<NPCModel>(Snicker);
    private static NPCData.KillStat Kills => NPCGenerator.Instance.npcData.GetMonsterKillCount(Snicker);

    /// <summary>
    /// The monster text lands in the middle of a JSON object, so unless it is empty it must end
    /// with a comma.
    /// </summary>
    private static void Begin(string levels, string monster = "") => Begin(
        ("Settings.NPCGeneratorSettings", $$"""{ "$type": "Walkers", "MonstersLevels": [{{levels}}] }"""),
        ("NPC.Enemies.Imps", """{ "$type": "MonsterGroup" }"""),
        (Snicker, $$"""
            { "$type": "Character", "Type": 0, "neededEnergyPortion": 0.1, "coinsReward": 25, "experienceReward": 10, {{monster}}
              "itemsNeeded": [{ "ItemName": "Items.Rope" }, { "ItemName": "Items.Lamp", "Count": 3 }] }
            """));

    /// <summary>
    /// A level counts as reached when the kills equal its KillsCount: 10 kills reach the third
    /// level, 7 only the second. With 2 kills and a first level at 3 none is reached; GetCurLevel
    /// then returns null, but the number is still 1.
    /// </summary>
    [Theory]
    [InlineData(0, 7, 2, true)]
    [InlineData(0, 10, 3, true)]
    [InlineData(3, 2, 1, false)]
    public void VictoriesRaiseTheLevel(int first, int kills, int number, bool reached)
    {
        Begin($$"""{ "KillsCount": {{first}} }, { "KillsCount": 5 }, { "KillsCount": 10 }""");
        Kills.Total = kills;
        Assert.Equal(reached, Monster.GetCurLevel(out var level) is not null);
        Assert.Equal((number, number), (level, Monster.GetLevel()));
    }

    [Fact]
    public void ALevelChangesCostsAndRewards()
    {
        Begin("""{ "KillsCount": 1, "EnergyCoeff": 1.5, "WeaponsCoeff": 2, "ExpCoeff": 1.25, "CoinsCoeff": 2 }""");
        // No level is reached yet, so the plain values hold: a tenth of the 100 energy of level 1
        // is 10.
        Assert.Equal((10, 25, 10), (Monster.NeededEnergy, Monster.CoinsReward, Monster.ExperienceReward));
        Assert.Equal([("Rope", 1), ("Lamp", 3)], Counts(Monster.ItemsNeeded));
        Kills.Total = 1;
        // 10 × 1.5 is 15 and 25 × 2 is 50; 10 × 1.25 is 12.5, which becomes 12.
        Assert.Equal((15, 50, 12), (Monster.NeededEnergy, Monster.CoinsReward, Monster.ExperienceReward));
        Assert.Equal([("Rope", 2), ("Lamp", 6)], Counts(Monster.ItemsNeeded));
        // Taking the victory back must bring the old counts back, which fails if the coefficient
        // is ever multiplied into the design's own items.
        Kills.Total = 0;
        Assert.Equal([("Rope", 1), ("Lamp", 3)], Counts(Monster.ItemsNeeded));
        GlobalModifiers.MaxEnergy = 2;
        // The cost stays at a tenth of the unmodified bar: a doubled bar of 200 would otherwise
        // make it 20.
        Assert.Equal(10, Monster.NeededEnergy);
    }

    [Fact]
    public void OneMonsterCanCarryMoreThanItsKind()
    {
        Begin("", """ "ItemsReward": [{ "ItemName": "Items.Map" }], "AdditionalItemsReward": [{ "ItemName": "Items.Lamp", "Percentage": 0 }], """);
        NPCGenerator.Instance.npcData.NPCList.AddRange([new() { NPCPath = Snicker, NPCName = "Old", ID = 1, MonsterState = Larkmoor.Map.Monster.State.Dead },
            new() { NPCPath = Snicker, NPCName = "Rich", ID = 1, ItemsReward = [Item("Rope", 2)], AdditionalItemsReward = [new("Items.Map", 4, 1)] }]);
        var rich = Monster.GetData("Rich", 1)!;
        // Both states carry the number 1, and the dead one is not found even under its own name.
        Assert.Null(Monster.GetData("Old", 1));

        Assert.Equal([("Map", 1)], Counts(Monster.GetAllRewardsAndUse(null)));
        // The order is the kind's rewards, the monster's own, then the additional ones. The Lamp
        // with percentage 0 is not drawn here, while GetAllRewards below lists it whatever its
        // chance.
        Assert.Equal([("Map", 1), ("Rope", 2), ("Map", 4)], Counts(Monster.GetAllRewardsAndUse(rich)));
        Assert.Equal([("Map", 1), ("Rope", 2), ("Lamp", 1), ("Map", 4)], Counts(Monster.GetAllRewards(rich)));
    }

    [Fact]
    public void MonstersAreMadeAndFoundByTheirPath()
    {
        Begin("");
        var generator = NPCGenerator.Instance;
        Assert.Null(generator.CreateNewMonster("NPC.Enemies.Nobody", "", static _ => { }));
        var (first, second, dead) = (generator.CreateNewState(Snicker, "")!, generator.CreateNewMonster(Snicker, "Rich", null)!, generator.CreateNewState(Snicker, "")!);
        dead.MonsterState = Larkmoor.Map.Monster.State.Dead;
        Assert.Equal([first, second], generator.GetAliveData(Snicker));
        // Numbers run separately for each name: the first and third monster share one and get 1
        // and 2, while Rich starts at 1 again.
        Assert.Equal((1, 1, 2), (first.ID, second.ID, dead.ID));

        second.ItemsReward = [Item("Rope", 2)];
        Kills.CustomCounters["quest"] = 1;
        var copy = generator.npcData.Clone();
        // From here on only the copy is changed, in its counters, in an item inside a list and in
        // the list itself; a shallow copy would show one of these in the original.
        copy.KillNPC(Snicker);
        copy.NPCList[1].ItemsReward![0].Count = 9;
        copy.NPCList.RemoveAt(0);
        Assert.Equal((0, 1, 2, 3), (Kills.Total, Kills.CustomCounters["quest"], second.ItemsReward[0].Count, generator.npcData.NPCList.Count));
        Assert.Equal((1, "Rich", 2), (copy.KillsCounts[Snicker].Total, copy.NPCList[0].NPCName, copy.KillsCounts[Snicker].CustomCounters["quest"]));
    }

    [Fact]
    public void VictoriesAndMonstersAreSaved()
    {
        Begin("");
        NPCGenerator.Instance.npcData.NPCList.Add(new() { NPCPath = Snicker, NPCName = "Snicker", ID = 3, Position = new(1, 2, 3) });
        Kills.Total = 4;
        Reload();
        Assert.Equal(4, Kills.Total);
        Assert.Equal(new Vector3(1, 2, 3), Monster.GetData("", 3)!.Position);
        // The kind is the parent node in the path, NPC.Enemies.Imps, found again in the newly
        // loaded design.
        Assert.Equal("Imps", Monster.TypeModel!.Name);
    }
}

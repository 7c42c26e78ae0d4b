/*
 * Checks the player's record: levels from experience, the energy bar, balances and their events,
 * clothes and the hash of the avatar. Most tests begin a game on a small design, subscribe to the
 * player's events, assign properties and compare what was told with the values read back. The
 * level table is the exception and needs no game, only a PlayerSettingsModel. The tests on clothes
 * share Dress, which begins the game and then makes the avatar female.
 */
using static Larkmoor.Models.PlayerInfoModel;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Tests;

public sealed class PlayerTests : EconomyTest
{
    /// <summary>
    /// Written from high to low, so the result must not depend on the order of the entries.
    /// </summary>
    private const string Energies = """{ "$type": "PlayerSettings", "energyIncrementsByLevel": [{ "Level": 10, "Increment": 5 }, { "Level": 1, "Increment": 20 }] }""";

    /// <summary>
    /// Each bound belongs to the level it opens: 139 is still level 1 and 140 is level 2. Negative
    /// experience gives level 0.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(139, 1)]
    [InlineData(140, 2)]
    [InlineData(300, 3)]
    [InlineData(4859, 9)]
    [InlineData(4860, 10)]
    public void ExperienceMakesTheLevel(int experience, int level) => Assert.Equal(level, new PlayerSettingsModel().GetLevelForXP(experience));

    [Fact]
    public void EveryExperienceHasALevel()
    {
        var settings = new PlayerSettingsModel();
        Assert.Equal([0, 140, 300, 660, 1040, 1620, 2220, 3020, 3840, 4860], Enumerable.Range(1, 10).Select(settings.GetXPForLevel));
        // The largest int must still end the search. Going back from the level to its experience
        // and again to the level would go wrong if the sum overflowed into negative numbers on the
        // way.
        var highest = settings.GetLevelForXP(int.MaxValue);
        Assert.InRange(highest, 6000, 7000);
        Assert.Equal(highest, settings.GetLevelForXP(settings.GetXPForLevel(highest)));
    }

    /// <summary>
    /// Each level adds the increment of the last entry it has reached. Level 12 gets 9 × 20 for
    /// levels 1 to 9 and 3 × 5 for 10 to 12, which is 195. The factor comes last: 20 × 1.125 is
    /// 22.5 and becomes 22, 60 × 1.125 is 67.5 and becomes 68.
    /// </summary>
    [Theory]
    [InlineData(3, 1, 60)]
    [InlineData(12, 1, 195)]
    [InlineData(3, 1.5, 90)]
    [InlineData(1, 1.125, 22)]  // halves go to the even number
    [InlineData(3, 1.125, 68)]
    public void TheBarGrowsWithTheLevel(int level, float factor, int energy)
    {
        Begin(("Settings.PlayerSettings", Energies));
        GlobalModifiers.MaxEnergy = factor;
        Assert.Equal(energy, Player.GetMaxEnergyForLevel(level));
    }

    [Fact]
    public void ANewPlayerHasMeansAndClothes()
    {
        Begin(("Settings.PlayerSettings", Energies));
        Assert.Equal((1000, 10, 20, 1), (Player.Coins, Player.Crystals, Player.Energy, Player.Level));
        // The default clothes are listed by path although this design has no models for them.
        Assert.Equal(["Items.Clothes.Male.Hair.Hair_001", "Items.Clothes.Male.Top.Top_Zero", "Items.Clothes.Male.Bottom.Bottom_Zero", "Items.Clothes.Male.Boots.Boots_Zero"],
            Player.GetDressedList(AvatarType.Male));
        Player.Coins = 7;
        Close();
        Assert.Equal((7, 10), (Player.Coins, Player.Crystals));
    }

    [Fact]
    public void ALevelIsAnnouncedBeforeTheBarIsFilled()
    {
        Begin(("Settings.PlayerSettings", Energies));
        Player.LevelsArePassed.AddRange([2, 3, 4]);  // they have paid
        (Player.Experience, Player.Energy) = (100, 3);
        var told = new List<string>();
        Player.OnExperienceChanged += () => told.Add("experience");
        Player.OnLevelChanged += () => told.Add("level");
        Player.OnEnergyChanged += () => told.Add("energy");
        Player.OnParameterChanged += (parameter, change) => told.Add($"{parameter} {change}");
        PlayfabController.Instance.OnStatisticChanged += (name, value) => told.Add($"{name}={value}");
        Player.Experience = 700;
        // 700 lies between 660 and 1040, hence level 4, three above the first. The bar of level 4
        // holds 4 × 20 = 80, so filling it from 3 adds 77. Both statistics go out before the level
        // event, and energy comes last, so a listener to the level still sees the old energy.
        Assert.Equal(["experience", "XP 600", "Experience=700", "Level=4", "level", "Level 3", "energy", "Energy 77"], told);
    }

    [Fact]
    public void BalancesStopAtNothing()
    {
        Begin();
        var changes = new List<(ParameterType, int)>();
        Player.OnParameterChanged += (parameter, change) => changes.Add((parameter, change));
        Player.Coins = -5;
        Player.Coins = -5;
        Player.Coins = 0;
        Player.Crystals = 12;
        // The first -5 is cut to 0 and told as -1000, the amount really lost. The second changes
        // nothing but is told as 0, while assigning exactly the 0 already there is silent.
        Assert.Equal([(ParameterType.Coins, -1000), (ParameterType.Coins, 0), (ParameterType.Crystals, 2)], changes);
        Assert.Equal("12", Analytics.UserProperties["Crystals"]);

        Player.Energy = 70;
        Player.Energy = 90;
        Close();
        Player.Energy -= 5;
        // Only decreases add up: 100 to 70 spends 30, the rise to 90 takes nothing back, and 5
        // more after reopening make 35. So the sum is saved with the game.
        Assert.Equal(35, Player.EnergySpent);
    }

    [Fact]
    public void HighestNumbersOnlyGrow()
    {
        Begin();
        var (heard, published) = (Listen(), new List<(string, int)>());
        PlayfabController.Instance.OnStatisticChanged += (name, value) => published.Add((name, value));
        // The 2 after the 3 must be ignored by both numbers. Only the collections are published,
        // and the four assignments raise a single event.
        foreach (var count in new[] { 3, 2 }) (Player.CollectionsNum, Player.PrevFriendsNum) = (count, count);
        Assert.Equal([("Collections", 3)], published);
        Assert.Equal((3, 3), (Player.CollectionsNum, Player.PrevFriendsNum));
        Assert.Equal(3, ((InGameDynDataWrapper<int>)Assert.Single(heard).Source!).Value);
    }

    private const string Clothes = "Items.Clothes.Female.";

    /// <summary>A girl with default clothes, a hat and two tops: the gown goes with no boots, the shawl with the shirt.</summary>
    private static void Dress()
    {
        (string, string) Piece(string name, ItemType slot, string sets = "") => (Clothes + name, $$"""{ "$type": "Clothing", "Type": {{(int)slot}} {{sets}} }""");
        Begin(Piece("Hair.Hair_001", ItemType.AvatarHair), Piece("Top.Top_Zero", ItemType.AvatarTop), Piece("Bottom.Bottom_Zero", ItemType.AvatarBottom),
            Piece("Boots.Boots_Zero", ItemType.AvatarBoots), Piece("Boots.Red", ItemType.AvatarBoots),
            Piece("Top.Gown", ItemType.AvatarTop, $$""", "DressSets": { "NotCompatibilities": ["{{Clothes}}Boots.Red", "{{Clothes}}Boots.Boots_Zero"] }"""),
            Piece("Top.Shawl", ItemType.AvatarTop, $$""", "DressSets": { "Compatibilities": ["{{Clothes}}Top.Top_Zero"] }, "MoneyInc": 0.2"""),
            ("Items.Clothes.Male.Top.Vest", """{ "$type": "Clothing", "Type": 10 }"""));
        // Comes after Begin, which puts a new player in place of the old one.
        Player.Avatar = AvatarType.Female;
    }

    private static string Worn(ItemType slot) => string.Join(' ', Player.GetDressed(slot).Select(DataNode.GetDataNodeNameFromPath));

    [Fact]
    public void ClothesComeOffForWhatTheyDoNotGoWith()
    {
        Dress();
        var (heard, told) = (Listen(), 0);
        Player.OnDressedChanged += () => told++;
        Player.SetDressed(ItemType.AvatarTop, "Items.Clothes.Male.Top.Vest");
        Player.SetDressed(ItemType.AvatarTop, Clothes + "Top.Shawl");
        Assert.Equal("Shawl Top_Zero", Worn(ItemType.AvatarTop));
        // Two calls, two announcements in all; the male vest does not show among the girl's tops.
        Assert.Equal(2, told);
        Player.SetDressed(ItemType.AvatarBoots, Clothes + "Boots.Red");
        Player.SetDressed(ItemType.AvatarTop, Clothes + "Top.Gown");
        // The gown excludes the red boots and the default ones alike, so the slot stays empty
        // instead of falling back to the default.
        Assert.Equal(("Gown", ""), (Worn(ItemType.AvatarTop), Worn(ItemType.AvatarBoots)));
        Player.SetUnDressed(ItemType.AvatarTop, Clothes + "Top.Gown");
        // With the gown gone nothing forbids the defaults, and they return in both slots, although
        // only the top was taken off.
        Assert.Equal(("Top_Zero", "Boots_Zero"), (Worn(ItemType.AvatarTop), Worn(ItemType.AvatarBoots)));
        Assert.Equal(Enumerable.Repeat(((object?)ItemType.AvatarTop, GameController.EventType.Dress), 2), heard.Take(2));
    }

    [Fact]
    public void WhatIsTriedOnIsNotWorn()
    {
        Dress();
        var (top, others) = (Player.GetDressed(ItemType.AvatarTop), Player.GetDressedList(AvatarType.Male));
        // The piece is laid over the list for the current avatar only. The stored list of the slot
        // stays the same object with the same content, so clearing the property is enough to undo
        // it all.
        Player.TempDressedItem = Get<ClothingItemModel>(Clothes + "Top.Shawl");
        Assert.Contains(Clothes + "Top.Shawl", Player.GetDressedList(AvatarType.Female));
        Assert.Equal(1.2f, GlobalModifiers.HOCoinsReward);  // although it is not charged
        Assert.Equal(others, Player.GetDressedList(AvatarType.Male));
        Assert.Same(top, Player.GetDressed(ItemType.AvatarTop));
        Assert.Equal("Top_Zero", Worn(ItemType.AvatarTop));
        Player.TempDressedItem = null;
        Assert.Equal(1, GlobalModifiers.HOCoinsReward);
    }

    /// <summary>Pictures are stored under the hash, so it is the same on every system.</summary>
    [Fact]
    public void TheAvatarsHashIsThatOfItsSortedClothes()
    {
        Dress();
        // GetDressed hands out the live list, so clearing it takes the gender entry out of what is
        // hashed.
        Player.GetDressed(ItemType.AvatarGender).Clear();
        // The hashed text is an indented JSON array in ordinal order, with \n as line end on every
        // system. Another indent, order or line end would give another hash.
        var text = $"[\n  \"{Clothes}Boots.Boots_Zero\",\n  \"{Clothes}Bottom.Bottom_Zero\",\n  \"{Clothes}Hair.Hair_001\",\n  \"{Clothes}Top.Top_Zero\"\n]";
        Assert.Equal(Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(System.Text.Encoding.ASCII.GetBytes(text))), Player.GetAvatarHash());
    }
}

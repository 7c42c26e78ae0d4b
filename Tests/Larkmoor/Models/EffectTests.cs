using Larkmoor.HiddenObject;
using Larkmoor.Map;

namespace Larkmoor.Tests;

/// <summary>Clothes and amulets of the town, at the level from which they are sold.</summary>
public sealed class EffectTests : GameTest
{
    public EffectTests() => Load();

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static int Rounded(float value) => (int)MathF.Round(value);

    [Fact]
    public void WhoeverPaysForAnEffectFeelsIt()
    {
        var sold = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(static item => item.Visible && item.CanBeBought() && item is AmuletItemModel or ClothingItemModel { HasEffect: true }).ToList();
        Assert.InRange(sold.Count, 50, 200);
        Assert.Empty(sold.Where(static item => !IsFelt(item)).Select(static item => $"{item.Name} at level {item.NeededLevel}"));
    }

    private static bool IsFelt(ItemModel item)
    {
        var level = Math.Max(item.NeededLevel, 1);
        Player.Experience = Player.Settings!.GetXPForLevel(level);
        if (item is ClothingItemModel) Player.Avatar = item.GetFullPath().Contains(".Female.") ? PlayerInfoModel.AvatarType.Female : PlayerInfoModel.AvatarType.Male;
        PlayerController.Instance.Modifiers.CalcCoefficients();
        var before = Seen(level).ToList();
        if (item is AmuletItemModel amulet) amulet.UseAmulet();
        else Player.TempDressedItem = item;
        var after = Seen(level).ToList();
        Player.TempDressedItem = null;
        return !before.SequenceEqual(after);
    }

    /// <summary>All that players of a level see of it, as whole numbers.</summary>
    private static IEnumerable<object> Seen(int level)
    {
        foreach (var place in MapController.Instance.Locations.Where(place => place.GameType == GameType.HO && place.neededLevel <= level))
        {
            var pays = place.GetLocationLevelsSettings().GetCurrentLocationLevel(0)!;
            yield return UniversalController.GetLocationEnergyCost(place);
            yield return Rounded(pays.Coins * GlobalModifiers.HOCoinsReward);
            yield return Rounded(pays.Experience * GlobalModifiers.HOXPReward);
            foreach (var door in place.LockLevels) yield return Rounded(door.Item.Count * GlobalModifiers.LocationsNeededItems.GetValueOrDefault(place.GetFullPath(), 1));
        }
        foreach (var monster in CurrentGameState.Instance.GetAllModelsInGroup<NPCModel>("NPC").Where(monster => monster.Type == NPCModel.NPCType.Enemy && monster.NeededLevel <= level))
        {
            yield return Rounded(monster.CoinsReward * GlobalModifiers.MonsterCoinsReward);
            yield return Rounded(monster.ExperienceReward * GlobalModifiers.MonsterXPReward);
            foreach (var wanted in monster.ItemsNeeded) yield return Math.Min(wanted.Count, GlobalModifiers.MonsterMaxItemsAmount);
        }
        const int quest = 10, pearls = 2, cups = 2, points = 5, lives = 5, friend = 25, summons = 900;
        yield return Rounded(level * quest * GlobalModifiers.QuestCoinsReward);
        yield return Rounded(level * quest * GlobalModifiers.QuestXPReward);
        yield return Rounded(pearls * GlobalModifiers.PearlsReward);
        yield return Rounded(cups * GlobalModifiers.TournamentPoints);
        yield return Rounded(points * GlobalModifiers.LocationScore);
        yield return Rounded(lives * GlobalModifiers.PlayerLivesInBattle);
        yield return Rounded(friend * GlobalModifiers.FriendCitizenReward);
        yield return Rounded(GlobalModifiers.SummonTime(summons));
        yield return Rounded(GlobalModifiers.EnergyPeriod(Player.Settings!.EnergyRecoveryTime));
        yield return Rounded(Player.GetCurrentMaxEnergy() * GlobalModifiers.MaxEnergy);
        yield return (GlobalModifiers.ConcurrentMonstersSummoning, GlobalModifiers.ConcurrentItemsCraft);
        foreach (var thing in CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(thing => thing.Visible && thing.NeededLevel <= level)) yield return Rounded(thing.Price * GlobalModifiers.ShopItemsPrices.GetValueOrDefault(thing.Type, 1));
        foreach (var rule in typeof(GlobalModifiers).GetFields().Where(static field => field.FieldType == typeof(bool))) yield return rule.GetValue(null)!;
    }
}

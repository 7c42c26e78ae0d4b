/*
 * Checks against the real design data that effects sold to players can be noticed and that amulets
 * worn together do not undo each other. For the first, the player is put at the level of an item,
 * and snapshots of costs, rewards and rules are compared before and after using it. For the
 * second, pairs of amulets are applied to drawn search modes, and the resulting game must meet the
 * promises of both. Both tests work on shared static modifiers and one player, so they recalculate
 * the coefficients before each trial.
 */
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using static Larkmoor.HiddenObject.HOConstructor;
using static Larkmoor.HiddenObject.SceneAndGUIModifier;
using Rule = Larkmoor.Models.FlagAmuletModel.ChangeType;

namespace Larkmoor.Tests;

/// <summary>Clothes and amulets of the town, at the level from which they are sold.</summary>
public sealed class EffectTests : GameTest
{
    public EffectTests() => Load();

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    /// <summary>
    /// Players see whole numbers, so an effect that is lost in rounding does not count: 21 coins at
    /// a factor of 1.02 stay 21, at 1.05 they become 22. Halves go to the even number.
    /// </summary>
    private static int Rounded(float value) => (int)MathF.Round(value);

    [Fact]
    public void WhoeverPaysForAnEffectFeelsIt()
    {
        // HasEffect is asked of clothing only; an amulet qualifies by its type. The list is
        // completed here because IsFelt changes the player, and the choice of items must not shift
        // meanwhile.
        var sold = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(static item => item.Visible && item.CanBeBought() && item is AmuletItemModel or ClothingItemModel { HasEffect: true }).ToList();
        // Without a lower bound, an empty list would let the next assertion pass with nothing
        // tested.
        Assert.InRange(sold.Count, 50, 200);
        Assert.Empty(sold.Where(static item => !IsFelt(item)).Select(static item => $"{item.Name} at level {item.NeededLevel}"));
    }

    /// <summary>
    /// A search for one word can be given as text or as a picture, and the game marks these as two
    /// anomalies.
    /// </summary>
    private static bool IsOneWord(Game game) => game.IsHereAnomaly(Anomaly.TextOneWord) || game.IsHereAnomaly(Anomaly.PictureOneWord);

    /// <summary>What amulets promise of all searches.</summary>
    private static readonly Dictionary<Rule, Predicate<Game>> promises = new()
    {
        [Rule.AllHOIsInSilhuettesMode] = static game => game is ClassicGame && game.IsPictureModeHere(), [Rule.AllHOIsInDifferenceMode] = static game => game is DiffGame,
        [Rule.AllHOWithoutAnomalies] = static game => !game.IsHereAnomaly(), [Rule.AllHOWithoutTextAnomalies] = static game => !game.IsHereAnomaly(Anomaly.TextMix) && !game.IsHereAnomaly(Anomaly.TextOneWord),
        [Rule.DisableHOVerticalMirrorMode] = static game => !game.IsHereAnomaly(Anomaly.VerticalMirror), [Rule.DisableHODiffMode] = static game => game is not DiffGame,
        [Rule.DisableHONightMode] = static game => !game.IsHereAnomaly(Anomaly.Night), [Rule.DisableHOOneWordMode] = static game => !IsOneWord(game),
    };

    [Fact]
    public void AmuletsThatAreWornTogetherBothKeepTheirWord()
    {
        // Only amulets whose action has an entry in the promises can be judged, so the others are
        // left out.
        var amulets = CurrentGameState.Instance.GetAllModelsInGroup<FlagAmuletModel>("Items").Where(static amulet => promises.ContainsKey(amulet.Action)).ToList();
        // A shortage of amulets would shrink the loops below without a failure, so the count is
        // checked first.
        Assert.Equal(promises.Count, amulets.Count);
        // The draws that follow contain a diff game, night, the mirror, mixed text and both
        // one-word lists, which are things that promises forbid. A draw without them would prove
        // little.
        var settings = CurrentGameState.Instance.GetModel<HOSettingsModel>(HOSettingsModel.Path)!;
        (SceneModifier[] Scene, GUIModifier List)[] drawn =
        [
            ([SceneModifier.HODiffGame, SceneModifier.HONightGame, SceneModifier.HOVerticalMirrorGame], GUIModifier.TextDiffMode), ([SceneModifier.HOClassicGame, SceneModifier.HOVerticalMirrorGame], GUIModifier.TextMixMode),
            ([SceneModifier.HOClassicGame, SceneModifier.HONightGame], GUIModifier.TextOneWord), ([SceneModifier.HOClassicGame], GUIModifier.PictureOneWord),
        ];
        var broken = new List<string>();
        // Each pair comes up in both orders, because the amulet used last could override the
        // earlier one. Only the list of the first is consulted, so a pair is skipped in both
        // orders only if each amulet names the other.
        foreach (var first in amulets)
            foreach (var second in amulets.Where(second => second != first && !first.IncompatibleWith.Contains(second.GetFullPath())))
                foreach (var (scene, list) in drawn)
                {
                    // Amulets act on static modifiers, so the coefficients are recalculated to
                    // keep the previous pair out of this trial.
                    PlayerController.Instance.Modifiers.CalcCoefficients();
                    first.UseAmulet();
                    second.UseAmulet();
                    // Spreading the scene gives ModifyHO a new list each time, so changes to that
                    // list cannot reach the draws that later pairs share.
                    var game = Parse(settings.ModeConstructorSettings.ModifyHO(new() { sceneModifiers = [.. scene], guiModifiers = [list] }, settings, new(0, 10, 5)))!;
                    if (!promises[first.Action](game) || !promises[second.Action](game)) broken.Add($"{first.Name} and {second.Name}: {game.SceneAndGUIModifiers}");
                }
        Assert.Empty(broken);
    }

    /// <summary>
    /// Compares two snapshots taken at the item's own level, with nothing but the item changed
    /// between them. It leaves the player's experience and perhaps the avatar altered, which is
    /// harmless to later items because each call sets up what it needs.
    /// </summary>
    private static bool IsFelt(ItemModel item)
    {
        // An item with a needed level of 0 is tried at level 1.
        var level = Math.Max(item.NeededLevel, 1);
        Player.Experience = Player.Settings!.GetXPForLevel(level);
        // Clothes are tried on a matching avatar; a path without ".Female." counts as male.
        if (item is ClothingItemModel) Player.Avatar = item.GetFullPath().Contains(".Female.") ? PlayerInfoModel.AvatarType.Female : PlayerInfoModel.AvatarType.Male;
        PlayerController.Instance.Modifiers.CalcCoefficients();
        // Seen is a lazy iterator, so ToList is essential. Without it, both sequences would run
        // only at the comparison, under the same modifiers, and no item would appear to do
        // anything.
        var before = Seen(level).ToList();
        // An amulet is applied directly. Clothing is put on as a temporary item, and with no
        // recalculation here the assignment itself has to bring the effect about.
        if (item is AmuletItemModel amulet) amulet.UseAmulet();
        else Player.TempDressedItem = item;
        var after = Seen(level).ToList();
        // Takes the clothes off before the next item; what an amulet did is left to the
        // recalculation at the next call.
        Player.TempDressedItem = null;
        // Order and length count too, and boxed numbers are compared by value. One differing
        // element is enough.
        return !before.SequenceEqual(after);
    }

    /// <summary>All that players of a level see of it, as whole numbers.</summary>
    private static IEnumerable<object> Seen(int level)
    {
        foreach (var place in MapController.Instance.Locations.Where(place => place.GameType == GameType.HO && place.neededLevel <= level))
        {
            // Rewards are read from the first level of the location, so its progress plays no
            // part.
            var pays = place.GetLocationLevelsSettings().GetCurrentLocationLevel(0)!;
            yield return UniversalController.GetLocationEnergyCost(place);
            yield return Rounded(pays.Coins * GlobalModifiers.HOCoinsReward);
            yield return Rounded(pays.Experience * GlobalModifiers.HOXPReward);
            // A place without an entry in the modifiers keeps its full count, hence the default
            // factor of 1.
            foreach (var door in place.LockLevels) yield return Rounded(door.Item.Count * GlobalModifiers.LocationsNeededItems.GetValueOrDefault(place.GetFullPath(), 1));
        }
        foreach (var monster in CurrentGameState.Instance.GetAllModelsInGroup<NPCModel>("NPC").Where(monster => monster.Type == NPCModel.NPCType.Enemy && monster.NeededLevel <= level))
        {
            yield return Rounded(monster.CoinsReward * GlobalModifiers.MonsterCoinsReward);
            yield return Rounded(monster.ExperienceReward * GlobalModifiers.MonsterXPReward);
            // This modifier is a cap and not a factor: a limit of 3 is felt only where a monster
            // wants more than 3.
            foreach (var wanted in monster.ItemsNeeded) yield return Math.Min(wanted.Count, GlobalModifiers.MonsterMaxItemsAmount);
        }
        // Sample amounts stand in for rewards with no model to read here. Their size decides what
        // is felt: 2 pearls at 1.25 make 2.5, which rounds back to 2, while 1.5 makes 3.
        const int quest = 10, pearls = 2, cups = 2, points = 5, lives = 5, friend = 25, summons = 900;
        // Quest pay is taken to grow with the level, so level 4 starts from 40 and smaller factors
        // show at higher levels.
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
        // Prices are changed by item type, so a discount is felt only if a visible item of that
        // type is within the player's level and dear enough for the rounded price to move.
        foreach (var thing in CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(thing => thing.Visible && thing.NeededLevel <= level)) yield return Rounded(thing.Price * GlobalModifiers.ShopItemsPrices.GetValueOrDefault(thing.Type, 1));
        // Reflection picks up the public bool fields, so a new flag is covered without a change
        // here. GetValue(null) works for static fields only.
        foreach (var rule in typeof(GlobalModifiers).GetFields().Where(static field => field.FieldType == typeof(bool))) yield return rule.GetValue(null)!;
    }
}

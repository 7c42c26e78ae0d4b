using System.Reflection;
using Engine;

namespace Larkmoor.Prepared;

/// <summary>
/// Who plays in a test or in a chapter of the tour: somebody who has got as far as they need, and whom nothing interrupts that they did not ask for.
/// Each subject says its part in a file of its own, see <see cref="PreparationAttribute"/>.
/// </summary>
public sealed partial record PreparedPlayer
{
    public int Level { get; init; } = 1;

    /// <summary>Of these a new player's amounts are kept when none is given.</summary>
    public int? Coins { get; init; }
    public int? Crystals { get; init; }
    public int? Energy { get; init; }

    /// <summary>What lies in the bag, by path: <c>new() { ["Items.HOTools.Magnet"] = 3 }</c>.</summary>
    public Dictionary<string, int> Items { get; init; } = [];

    /// <summary>Has a name and a portrait, and knows how all lists are read.</summary>
    public bool Welcomed { get; init; } = true;

    /// <summary>The device's time at the start, in UTC. It is a Monday.</summary>
    public DateTime Date { get; init; } = new(2026, 1, 5, 9, 0, 0, DateTimeKind.Utc);

    /// <summary>Of everything that the game leaves to chance.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>To be called before the game starts. If that finds no save, it begins one for this player; all else is as for anybody.</summary>
    public void Join()
    {
        Luck.Seed(Seed);
        PlayersManager.OnNewSaveWasCreated += Prepare;
        PlayersManager.OnSaveLoadedFromDisk += _ => KeepSeasonsAway();
    }

    private void Prepare()
    {
        foreach (var preparation in typeof(PreparedPlayer).GetMethods(BindingFlags.Instance | BindingFlags.NonPublic)
            .Where(static method => method.IsDefined(typeof(PreparationAttribute))).OrderBy(static method => method.Name, StringComparer.Ordinal))
            preparation.Invoke(this, BindingFlags.DoNotWrapExceptions, null, null, null);
        InstancesManager.PlayersManager.Save();
    }

    [Preparation]
    private void GiveMeans()
    {
        var (player, bag) = (Get<PlayerInfoModel>(PlayerInfoModel.Path), Get<InventoryModel>(InventoryModel.Path));
        player.Experience = player.Settings!.GetXPForLevel(Level);
        player.LevelsArePassed = [.. Enumerable.Range(1, Level)];
        player.Coins = Coins ?? player.Coins;
        player.Crystals = Crystals ?? player.Crystals;
        player.Energy = Energy ?? player.Energy;
        // The bag would tell the game's controllers, and those that come to life now do not take the game for a real one.
        foreach (var (path, count) in Items)
            if (bag.GetInventoryItem(path) is { } known) known.Count += count;
            else bag.InventoryItems[path] = new InventoryModel.Item(Get<ItemModel>(path), count);
    }

    [Preparation]
    private void Welcome()
    {
        if (!Welcomed) return;
        var player = Get<PlayerInfoModel>(PlayerInfoModel.Path);
        (player.Avatar, player.PlayerName, player.PlayerNameState) = (PlayerInfoModel.AvatarType.Female, "Wren", PlayerInfoModel.PlayerNameStateEnum.Set);
        player.SceneModifierInfoWasShown = [.. Enum.GetValues<SceneAndGUIModifier.SceneModifier>()];
        player.GUIModifierInfoWasShown = [.. Enum.GetValues<SceneAndGUIModifier.GUIModifier>()];
    }

    /// <summary>A model of the new game's state.</summary>
    private static T Get<T>(string path) where T : DataNode => CurrentGameState.Instance.GetModel<T>(path) ?? throw new ArgumentException($"There is no {path}.");
}

/// <summary>
/// Marks a method of <see cref="PreparedPlayer"/> that changes the new game's state before anything else has seen it. A subject that would open windows
/// by itself has one, in its own part of the record, and a property for whoever wants just that: <c>public bool Lessons { get; init; }</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class PreparationAttribute : Attribute;

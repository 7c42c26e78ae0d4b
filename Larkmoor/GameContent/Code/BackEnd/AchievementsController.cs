using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.BackEnd;

/// <summary>Counts what the awards ask for, and tells when a star is reached. Won rounds, opened places and albums are counted by those who know of them.</summary>
public sealed class AchievementsController : BaseLogicController
{
    public const string AchievementsGroup = "Achievements";

    private static AchievementsController? instance;

    /// <summary>By key; the progress of items by event and path, since things come and go all the time.</summary>
    private readonly Dictionary<string, AchieveBaseData> cache = [];
    private readonly Dictionary<(AchievementTypes, string), AchieveCounterData?> items = [];
    private bool listening;

    public static AchievementsController Instance => instance ??= new AchievementsController();

    /// <summary>The achievement's path and the star, from 0.</summary>
    public static event Action<string, int>? OnAchievementStarAquired;

    private static PlayerController Player => PlayerController.Instance;

    /// <summary>Counts from now on; once in each run of the game's data.</summary>
    public void Listen()
    {
        if (listening) return;
        listening = true;
        Player.PlayerInfo.OnLevelChanged += OnLevelChanged;
        Player.PlayerInfo.OnEnergyChanged += OnEnergyChanged;
        Player.OnItemWasBought += OnItemWasBought;
        Player.Modifiers.OnAmuletAdded += OnAmuletAdded;
        Player.Inventory.OnInventoryItemRemoved += OnItemRemoved;
        Player.Inventory.OnInventoryItemAdded += OnItemAdded;
        GameController.Instance.OnQuestCompleted += OnQuestCompleted;
        GameController.Instance.OnNotify += OnNotify;
    }

    private void OnLevelChanged() => GetAchieveData<AchieveBaseData>(nameof(AchievementTypes.PlayerGetLevel))?.Update();
    private void OnEnergyChanged() => GetAchieveData<AchieveBaseData>(nameof(AchievementTypes.EnergySpent))?.Update();
    private void OnItemWasBought(ItemModel item, int count) => Count(AchievementTypes.ItemInGroupBought, item.GetFullPath(), count);
    private void OnItemRemoved(InventoryModel.Item item, int count) => Count(AchievementTypes.ItemInGroupUsed, item.ItemName, count);
    private void OnItemAdded(InventoryModel.Item item, int count, bool fromShop) => Count(AchievementTypes.ItemInGroupCollected, item.ItemName, count);
    private void OnQuestCompleted(QuestModel.QuestData quest) => Count(nameof(AchievementTypes.QuestCompleted));

    private void OnAmuletAdded(PlayerInfoModifiers.Modifier modifier)
    {
        if (modifier.Model is { } amulet) Count(nameof(AchievementTypes.AmuletUsed), amulet.Name);
    }

    private void OnNotify(object? source, GameController.EventType type)
    {
        if (type == GameController.EventType.PlayerKilled) Count(nameof(AchievementTypes.PlayerKilled));
        else if (type == GameController.EventType.MonsterKilled && source is DataNode monster) Count(nameof(AchievementTypes.MonsterKilled), monster.Name);
    }

    private void Count(params string[] achieveID) => GetAchieveData<AchieveCounterData>(achieveID)?.AddValue(1).Update();

    private void Count(AchievementTypes type, string path, int count)
    {
        if (!items.TryGetValue((type, path), out var data))
            items[(type, path)] = data = AchievementsSettingsItemGroupCounterModel.GetItemGroupFromFullPath(path) is { } group ? GetAchieveData<AchieveCounterData>(type.ToString(), group) : null;
        data?.AddValue(count).Update();
    }

    /// <summary>The achievements that can be earned, in the order of the design.</summary>
    public static List<AchievementsSettingsBaseModel> GetAllSettings() => [.. CurrentGameState.Instance.GetAllModelsInGroup<AchievementsSettingsBaseModel>(AchievementsGroup).Where(static settings => settings.Enabled)];

    /// <summary>The player's progress; none without such an achievement, or when it counts in another way.</summary>
    /// <param name="achieveID">What is counted, from the general to the particular.</param>
    public T? GetAchieveData<T>(params string[] achieveID) where T : AchieveBaseData
    {
        var key = $"{AchievementsGroup}.{string.Join('.', achieveID)}";
        if (!cache.TryGetValue(key, out var data) && CurrentGameState.Instance.GetModel<AchievementsSettingsBaseModel>(key)?.GetData() is { } found) cache[key] = data = found;
        return data as T;
    }

    public void OnAchievementStarComplete(string achieveFullPath, int step)
    {
        Analytics.SendEvent("Achievements:Acquired", ("Star", step), ("Name", achieveFullPath));
        Guard.Each(OnAchievementStarAquired, achieveFullPath, step);
    }

    protected override void InternalDispose()
    {
        if (listening && PlayerController.IsExists)
        {
            Player.PlayerInfo.OnLevelChanged -= OnLevelChanged;
            Player.PlayerInfo.OnEnergyChanged -= OnEnergyChanged;
            Player.OnItemWasBought -= OnItemWasBought;
            Player.Modifiers.OnAmuletAdded -= OnAmuletAdded;
            Player.Inventory.OnInventoryItemRemoved -= OnItemRemoved;
            Player.Inventory.OnInventoryItemAdded -= OnItemAdded;
        }
        if (listening && GameController.IsExist)
        {
            GameController.Instance.OnQuestCompleted -= OnQuestCompleted;
            GameController.Instance.OnNotify -= OnNotify;
        }
        instance = null;
    }
}

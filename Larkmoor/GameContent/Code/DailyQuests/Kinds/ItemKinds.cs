/*
 * Counts items that are found, used, made or handed in. Most kinds only filter an event by its
 * source and lead the player to the shop, the map or the workshop. FindItemWithDestroyMiniQuest
 * does more: it serves the shell, measures its counter against a target that grows with a saved
 * level, and takes the pearls on completion. RepeatedDailyQuest reads that level and target, and
 * resets them when a new day begins.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;
using Newtonsoft.Json;

namespace Larkmoor.DailyQuests;

/// <summary>So many of an item, wherever they come from.</summary>
[TypeTag(nameof(FindItemMiniQuest))]
public class FindItemMiniQuest : EventMiniQuest
{
    public InventoryModel.Item ItemToFind = new();

    /// <summary>
    /// Some location must hold the item, and the player's level is not ignored in the search.
    /// </summary>
    public override bool Available => MapController.FindLocationsContainingItem(ItemToFind.ItemName, ignoreLevel: false, ignorePriority: true).Count > 0;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. base.GetLinks(), ItemToFind];
    protected override GameController.EventType Event => GameController.EventType.ItemWasFound;
    /// <summary>
    /// A stack counts in full: three found at once add 3. Other items add 0.
    /// </summary>
    protected override int StepOf(object? source) => source is InventoryModel.Item found && found.ItemName == ItemToFind.ItemName ? found.Count : 0;
    protected override bool Reached() => Counter >= Target;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        FindItemConditionGUI.FindItem(ItemToFind, null, true);
    }
}

/// <summary>Pearls for the shell: it takes them, and asks for more with each level.</summary>
[TypeTag(nameof(FindItemWithDestroyMiniQuest))]
public sealed class FindItemWithDestroyMiniQuest : FindItemMiniQuest
{
    public float TargetCounterCoeffByLevel = 1;

    [JsonIgnore] public int Level { get => SavedLevel.Data; set => SavedLevel.Data = value; }
    /// <summary>
    /// What the present level asks for, with fractions cut off. With a Target of 5 and a
    /// coefficient of 1.5, level 1 asks for 7 (7.5 cut) and level 2 for 15.
    /// </summary>
    [JsonIgnore] public int TargetCounter => (int)(TargetCounterCoeffByLevel * (Target * Level));
    public override bool Available => true;
    public override bool WithOnWardButton => false;
    /// <summary>
    /// Kept in the quest's dynamic data, hence the JsonIgnore above. It starts at 1, as level 0
    /// would make the target 0 and the task done at once.
    /// </summary>
    private GenericData<int> SavedLevel => DataNode!.GetSafeDynamicModelData("curLevel", static () => new GenericData<int>(1))!;

    /// <summary>Begins to count, with the pearls that the player holds already.</summary>
    public override void Start()
    {
        base.Start();
        Counter = PlayerController.Instance.CountOf(ItemToFind.ItemName);
    }

    /// <summary>
    /// The reward is checked first because Complete raises the level and the target with it. With
    /// 10 pearls a level, a counter of 10 is enough at level 1 but falls short of the 20 asked
    /// afterwards.
    /// </summary>
    public override bool IsDone() => IsRewardReceived() || Counter >= TargetCounter;
    protected override bool Reached() => Counter >= TargetCounter;

    public override void Complete()
    {
        base.Complete();
        // Must come before Level++, since TargetCounter reads the level: the other way round,
        // finishing level 1 would take the pearls of level 2.
        PlayerController.Instance.Inventory.RemoveInventoryItem(ItemToFind.ItemName, TargetCounter, ResourceAnalytics.ItemSpentType.Quest);
        Level++;
    }

    /// <summary>
    /// Back to level 1 with nothing counted. DailyQuestController calls this through
    /// RepeatedDailyQuest at the change of day, for a running shell and for one saved on an earlier
    /// day.
    /// </summary>
    public void Reset()
    {
        Level = 1;
        Clear();
        PlayerController.Instance.Inventory.RemoveInventoryItem(ItemToFind.ItemName, -1, ResourceAnalytics.ItemSpentType.Quest);
    }
}

/// <summary>Uses of an amulet, or of any.</summary>
[TypeTag(nameof(UseAmuletMiniQuest))]
public sealed class UseAmuletMiniQuest : EventMiniQuest
{
    public InventoryModel.Item ItemToUse = new();

    private bool IsAny => ItemToUse.ItemName == InventoryModel.Item.None;

    /// <summary>
    /// A task for any amulet has no further condition. A named one must be an amulet, within the
    /// player's level and not among the active modifiers.
    /// </summary>
    public override bool Available => IsAny || ItemToUse.Model is AmuletItemModel amulet && PlayerLevel >= amulet.NeededLevel && !PlayerController.Instance.Modifiers.Contains(amulet);
    public override IReadOnlyList<IModelLink> GetLinks() => [.. base.GetLinks(), ItemToUse];
    protected override GameController.EventType Event => GameController.EventType.ItemWasUsed;
    /// <summary>
    /// Any amulet is known by its type, a named one by its full path. Drinks raise the same event
    /// and must not count here.
    /// </summary>
    protected override int StepOf(object? source) => source is ItemModel item && (IsAny ? item is AmuletItemModel : item.GetFullPath() == ItemToUse.ItemName) ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        Show(new ShopWindowStarter(ItemModel.ItemType.Amulets, ItemToUse.ItemName));
    }
}

/// <summary>Drinks.</summary>
[TypeTag(nameof(UseEnergyDrinkMiniQuest))]
public sealed class UseEnergyDrinkMiniQuest : EventMiniQuest
{
    /// <summary>
    /// Offered only while energy is below the maximum for the level. The var pattern always matches
    /// and just names the player.
    /// </summary>
    public override bool Available => PlayerController.Instance.PlayerInfo is var player && player.Energy < player.GetMaxEnergyForLevel(player.Level);
    protected override GameController.EventType Event => GameController.EventType.ItemWasUsed;
    protected override int StepOf(object? source) => source is EnergyItemModel ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        Show(new ShopWindowStarter(ItemModel.ItemType.Energetic, scrollPageToExistingItems: true));
    }
}

/// <summary>Scratch cards.</summary>
[TypeTag(nameof(ScratchCardUseMiniQuest))]
public sealed class ScratchCardUseMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.ScratchCardUse;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        Show(new ShopWindowStarter(ItemModel.ItemType.ScratchCard));
    }
}

/// <summary>Albums handed in.</summary>
[TypeTag(nameof(CollectionsMiniQuest))]
public sealed class CollectionsMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.CollectionCompleted;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        Show(new CollectionsStarter());
    }
}

/// <summary>Things made in the workshop.</summary>
[TypeTag(nameof(CraftMiniQuest))]
public sealed class CraftMiniQuest : EventMiniQuest
{
    public override bool Available => PlayerLevel >= GameController.Instance.GameSettings!.CraftPlayerLevel;
    protected override GameController.EventType Event => GameController.EventType.ItemWasCrafted;

    public override void OnWard(ViewController vc)
    {
        // Checked before closing, so that the player keeps the present window when the workshop is
        // not available.
        if (!CraftController.IsCraftAvailable)
        {
            CraftController.ShowUnavailableMessage();
            return;
        }
        vc.Close();
        Show(new CraftStarter());
    }
}

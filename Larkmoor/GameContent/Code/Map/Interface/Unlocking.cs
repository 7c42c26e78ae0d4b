/*
 * Serves both unlocking windows: Ask loads the item panels and fills them with the place's needs,
 * and TryHandIn later takes the items from those same panels. It is all or nothing, as everything
 * is checked before anything is used.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>What a locked place asks for, in either of its panels: shown, and handed in all at once.</summary>
internal static class Unlocking
{
    public static RequirementNPCWindowItemsPanel Ask(ControlPrefabLinker link, LocationModel place, ViewController window)
    {
        // Has to come first, as LoadedControl is read right after it.
        link.Link();
        var panel = link.LoadedControl!.Get<RequirementNPCWindowItemsPanel>()!;
        panel.Init(new NPCRequirementItemsPanelProxy
        {
            Items = place.LocationData.GetItemsNeeded(),
            ItemsSearchMethod = MapController.SearchMethod.Locations,
            SourceController = window,
            TargetModel = place,
        });
        return panel;
    }

    /// <summary>False while something is missing, which then shows itself.</summary>
    public static bool TryHandIn(RequirementNPCWindowItemsPanel panel, LocationModel place)
    {
        if (place.LocationData.GetItemsNeeded().Count == 0) return false;  // a second click
        // With 3 of 3 and 1 of 2 items, the second panel is animated and neither is used up. Only
        // the first one missing is animated.
        if (panel.ItemPanels.Find(static item => !item.IsEnough) is { } missing)
        {
            missing.AnimateRequirementItem();
            return false;
        }
        // The panels still hold the items to use after the place's own list is cleared.
        place.LocationData.ClearItemsNeeded();
        foreach (var item in panel.ItemPanels) item.UseItem();
        AchievementsController.Instance.GetAchieveData<AchieveCounterData>(nameof(AchievementTypes.LocationUnlocked))?.AddValue(1).Update();
        GameController.Instance.Notify(place, GameController.EventType.LocationUnlocked);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "lock_open");
        // Comes after the changes above, so the save can include them.
        InstancesManager.SaveSoon();
        return true;
    }
}

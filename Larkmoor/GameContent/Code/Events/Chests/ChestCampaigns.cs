using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>The item lies hidden in one location at a time.</summary>
public sealed class SnowballCampaignController : CampaignController
{
    private static SnowballCampaignController? instance;

    public static SnowballCampaignController Instance
    {
        get
        {
            if (instance is not null) return instance;
            instance = new SnowballCampaignController();  // locations ask for it while it begins
            instance.Init();
            return instance;
        }
    }

    protected override string CampaignPath => SnowballCampaignModel.Path;

    public override void StartCampaign()
    {
        RemoveItemFromAllLocations();
        base.StartCampaign();
    }

    /// <summary>Hides the item where no place has it: the first start of a new version empties them all.</summary>
    protected override void ContinueCampaign()
    {
        base.ContinueCampaign();
        if (!CampaignActive) return;
        var item = campaignModel!.Item;
        if (item.Model is { } model) GameController.Instance.AddItemToHistory(model);  // each start forgets what no quest has asked for
        if (!MapController.Instance.Locations.Any(place => place.LocationData.ContainsItem(item) is not null)) AddItemToRandomLocation();
    }

    public override void EndCampaign()
    {
        RemoveItemFromAllLocations();
        base.EndCampaign();
    }

    public override ViewController? CreateWindow(bool forFinishedCampaign) => CreateWindow(CampaignType.Snowball, forFinishedCampaign);

    /// <summary>The mode of the location that holds the item.</summary>
    public static SceneAndGUIModifier CreateMode() => HOConstructor.CreateClassicGame().AddAnomaly(HOConstructor.Anomaly.TextOneWord).SceneAndGUIModifiers;

    public void RemoveItemFromLocation(LocationModel location) => location.LocationData.RemoveContainingItem(campaignModel!.Item);

    public void RemoveItemFromAllLocations()
    {
        foreach (var location in MapController.Instance.Locations) RemoveItemFromLocation(location);
    }

    /// <summary>Hides the item where the player can go, so that the next round there brings it.</summary>
    public void AddItemToRandomLocation()
    {
        var item = campaignModel!.Item;
        var places = OpenSearches.Where(place => place.LocationData.ContainsItem(item) is null).ToList();
        // Places that the player knows come first.
        if (places.Exists(static place => place.HOData.CurrentMode is not null)) places.RemoveAll(static place => place.HOData.CurrentMode is null);
        if (Randomizer.GetRandomElement(places) is not { } location) return;
        location.HOData.CurrentMode = CreateMode();
        location.LocationData.ContainingItems.Add(new InventoryModel.Item(item) { TriesPercentage = 1, Prioritized = true });
    }

    protected override void InternalDispose()
    {
        base.InternalDispose();
        instance = null;
    }
}

/// <summary>The item falls out of a reward on a red ground.</summary>
public sealed class SquirrelCampaignController : CampaignController
{
    private static SquirrelCampaignController? instance;

    public static SquirrelCampaignController Instance
    {
        get
        {
            if (instance is not null) return instance;
            instance = new SquirrelCampaignController();
            instance.Init();
            return instance;
        }
    }

    public static bool IsExist => instance is not null;
    protected override string CampaignPath => SquirrelCampaignModel.Path;

    /// <summary>In the bag, or still to come with the search that is under way.</summary>
    protected override bool HasItems => base.HasItems || UniversalController.Instance.Game is HOGame { HOPanelViewControllerAdditional: not null };

    private static IEnumerable<LocationModel> Searches => MapController.Instance.Locations.Where(static place => place is { GameType: GameType.HO, HOData.CurrentMode: not null });

    public override void StartCampaign()
    {
        AddModeToLocations();
        base.StartCampaign();
    }

    public override void EndCampaign()
    {
        RemoveModeFromLocations();
        base.EndCampaign();
    }

    protected override void ClearItemsAfterEndCampaign()
    {
        base.ClearItemsAfterEndCampaign();
        TakeItems();
    }

    public override ViewController? CreateWindow(bool forFinishedCampaign) => CreateWindow(CampaignType.Squirrel, forFinishedCampaign);

    /// <summary>Gives one more location the red reward. One that cannot be entered loses it.</summary>
    public void AddModeToLocations()
    {
        var places = Searches.ToList();
        Randomizer.RandomizeList(places);
        var known = false;
        foreach (var place in places)
        {
            var (mode, isOpen) = (place.HOData.CurrentMode!, MapController.IsLocationAvailable(place));
            if (mode.GUIModifiers.Contains(SceneAndGUIModifier.GUIModifier.RedReward))
            {
                if (isOpen) known = true;
                else mode.Remove(SceneAndGUIModifier.GUIModifier.RedReward);
            }
            else if (isOpen && mode.SceneModifiers.Exists(static m => m is SceneAndGUIModifier.SceneModifier.HOClassicGame or SceneAndGUIModifier.SceneModifier.HOPairGame) &&
                !mode.GUIModifiers.Exists(static m => m is SceneAndGUIModifier.GUIModifier.TextOneWord or SceneAndGUIModifier.GUIModifier.PictureOneWord))
            {
                mode.Add(SceneAndGUIModifier.GUIModifier.RedReward);
                return;
            }
        }
        if (!known && (places.Find(OpenSearches.Contains) ?? Randomizer.GetRandomElement(OpenSearches.ToList())) is { } first)
            first.HOData.CurrentMode = HOConstructor.CreateClassicGame().AddAnomaly(HOConstructor.Anomaly.RedReward).SceneAndGUIModifiers;
    }

    public void RemoveModeFromLocations()
    {
        foreach (var place in Searches) place.HOData.CurrentMode!.Remove(SceneAndGUIModifier.GUIModifier.RedReward);
    }

    protected override void InternalDispose()
    {
        base.InternalDispose();
        instance = null;
    }
}

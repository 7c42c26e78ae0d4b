/*
 * Moves the player's view to a location, sector, monster or wonder in the town. The location
 * methods choose a LocationModel, by item or by a condition given to ShowFirst, and end in
 * ShowLocation, which has the sector select it. Monsters and wonders are looked up among the
 * objects registered with the controller and scroll the camera to themselves. ShowLocation,
 * ShowNPC and ShowMiracle refuse while ItemToFind is set, because that search is to come first.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>Leads the player to places and monsters. All of these tell whether there was something to show.</content>
public sealed partial class MapController
{
    /// <summary>The item for which the player was last led to a place, whose preview shows it first.</summary>
    public string SoughtItem { get; private set; } = "";

    private static int PlayerLevel => PlayerController.Instance.PlayerInfo.Level;

    /// <summary>Leads the player to a location, or only to its sector when the player's level is too low.</summary>
    public bool ShowLocation(LocationModel? location)
    {
        if (location is null || ItemToFind is not null || FindMapSectorContainingLocation(location) is not { } sector) return false;
        // A player of level 9 gets the whole sector for a location that needs level 12, and the
        // location itself from level 12 on.
        sector.ShowSelection(PlayerLevel < location.NeededLevel ? WholeSector : location.GetFullPath());
        return true;
    }

    public bool ShowLocation(string path) => ShowLocation(CurrentGameState.Instance.GetModel<LocationModel>(path));
    public bool ShowLocationWithItem(string itemID, bool showRandom)
    {
        // The cache makes repeated requests lead to the same location while it remains a candidate
        // and unlocked, even with showRandom.
        if (!ShowLocation(FindLocationContainingItem(itemID, showRandom, useCache: true))) return false;
        // Set only after success; a failed search keeps the item sought before.
        SoughtItem = itemID;
        return true;
    }

    public bool ShowLocationWithHOMode(SceneAndGUIModifier.GUIModifier guiModifier) =>
        ShowFirst(Locations, location => IsLocationAvailable(location) && location.GetModifiedMode()?.GUIModifiers.Contains(guiModifier) is true);

    public bool ShowLocationWithGameType(MiniGameType miniGameType) =>
        ShowFirst(Shuffled(), location => location.MiniGameType == miniGameType && CanBePlayed(location));

    public bool ShowLocationWithTimeMode() => ShowFirst(Shuffled(), static location => CanBePlayed(location) &&
        location.GetLocationLevelsSettings().GetCurrentLocationLevel(location.GetCurrentSkillLevel().Stars) is { } level && location.GetTimeForLevel(level.Level) > 0);

    public void ShowRandomLocation() => ShowFirst(Shuffled(), CanBePlayed);

    /// <summary>
    /// "or" joins the two patterns, not two conditions, so availability is demanded for both game
    /// types.
    /// </summary>
    private static bool CanBePlayed(LocationModel location) => IsLocationAvailable(location) && location.GameType is GameType.HO or GameType.MiniGame;

    private bool ShowFirst(IReadOnlyList<LocationModel> from, Func<LocationModel, bool> suits)
    {
        if (from.FirstOrDefault(suits) is not { } chosen) return false;
        ShowLocation(chosen);
        return true;
    }

    private List<LocationModel> Shuffled()
    {
        // A copy, because Locations is a cached list shared with the searches, where the first
        // candidate counts when no random one is asked for.
        var shuffled = new List<LocationModel>(Locations);
        Randomizer.RandomizeList(shuffled);
        return shuffled;
    }

    public bool ShowSector(string sectorName)
    {
        if (GetSector(sectorName) is not { } sector) return false;
        sector.ShowSelection(WholeSector);
        return true;
    }

    public bool ShowNPC(Monster? monster)
    {
        if (monster is null || ItemToFind is not null) return false;
        monster.ScrollCameraToShow();
        return true;
    }

    /// <summary>
    /// An id of -1 takes the first monster of the model, whatever its name; otherwise both id and
    /// name must match, an empty name standing for the model's own.
    /// </summary>
    public bool ShowNPC(NPCModel model, string npcName, int id) => ShowNPC(GetMonster(model, npcName, id));
    public bool ShowNPC(string npcPath, string npcName, int id) => CurrentGameState.Instance.GetModel<NPCModel>(npcPath) is { } model && ShowNPC(model, npcName, id);
    public bool ShowNPCByName(string name, int id) => ShowNPC(GetMonster(name, id));

    /// <summary>
    /// The state is set whenever a model is returned. A monster may live in the data without
    /// standing in the town; GetMonster then finds none and the answer is false.
    /// </summary>
    public bool ShowNPCWithItem(string itemID) =>
        FindExistingNPCContainingItem(itemID, out var state) is { } model && ShowNPC(GetMonster(model, state!.NPCName, state.ID));

    public bool ShowMiracle(MiracleOfTheWorldModel model)
    {
        if (GetMiracle(model) is not { } miracle || ItemToFind is not null) return false;
        miracle.ScrollCameraToShow();
        return true;
    }
}

/*
 * Defines small tasks that count finished rounds and used tools. All but UseHintMiniQuest wait for
 * HOCompleted and differ in what they read from it: the location that comes with the event, or the
 * game still held by UniversalController. Where a plain step per event is enough, StepOf supplies
 * it to the inherited OnNotify; the kinds that need the game itself override OnNotify and answer
 * with IsDone.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.DailyQuests;

/// <summary>Searches of a certain kind.</summary>
[TypeTag(nameof(CompleteHOWithAnomalyMiniQuest))]
public sealed class CompleteHOWithAnomalyMiniQuest : EventMiniQuest
{
    public List<SceneAndGUIModifier.SceneModifier> SceneModifiers = [];
    public List<SceneAndGUIModifier.GUIModifier> GUIModifiers = [];

    public override bool Available => FindLocation() is not null;
    protected override GameController.EventType Event => GameController.EventType.HOCompleted;

    public override bool OnNotify(object? o, GameController.EventType eventType)
    {
        if (eventType != Event || o is not LocationModel { GameType: GameType.HO } location) return false;
        // Prefers the mode of the game just played, and falls back on the location's current mode
        // when the running game is not an HOGame.
        if (IsContainsAnomalies(UniversalController.Instance.Game is HOGame played ? played.Mode : location.HOData.CurrentMode)) Counter++;
        return IsDone();
    }

    /// <summary>
    /// The mode must hold all that the task lists, but may hold more: a task for A accepts A with
    /// B, and refuses B alone. An empty list asks for nothing, and a missing mode never fits.
    /// </summary>
    public bool IsContainsAnomalies(SceneAndGUIModifier? mode) =>
        mode is { SceneModifiers: not null, GUIModifiers: not null } && SceneModifiers.TrueForAll(mode.SceneModifiers.Contains) && GUIModifiers.TrueForAll(mode.GUIModifiers.Contains);

    /// <summary>
    /// Serves both Available and OnWard, and searches afresh each time, so the answer follows the
    /// player's level, the items still needed and the modes of the moment.
    /// </summary>
    public LocationModel? FindLocation() => MapController.Instance.Locations.FirstOrDefault(location =>
        location.GameType == GameType.HO && PlayerLevel >= location.NeededLevel && location.LocationData.GetItemsNeeded().Count == 0 && IsContainsAnomalies(location.GetModifiedMode()));

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        MapController.Instance.ShowLocation(FindLocation());
    }
}

/// <summary>Rounds in one place.</summary>
[TypeTag(nameof(CompleteLocationMiniQuest))]
public sealed class CompleteLocationMiniQuest : EventMiniQuest
{
    [PathTo(typeof(LocationModel))] public string LocationPath = "";

    public override bool Available => State.GetModel<LocationModel>(LocationPath) is { } location && PlayerLevel >= location.NeededLevel;
    protected override GameController.EventType Event => GameController.EventType.HOCompleted;
    /// <summary>
    /// A source that is not a location has no path and so gives 0.
    /// </summary>
    protected override int StepOf(object? source) => (source as LocationModel)?.GetFullPath() == LocationPath ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        MapController.Instance.ShowLocation(LocationPath);
    }
}

/// <summary>Rounds of a mini-game; without one, searches.</summary>
[TypeTag(nameof(MiniGameMiniQuest))]
public sealed class MiniGameMiniQuest : EventMiniQuest
{
    public MiniGameType MiniGameType;

    /// <summary>
    /// Mahjong takes its level from its own settings; the other games need a location that offers
    /// them at the player's level.
    /// </summary>
    public override bool Available => MiniGameType switch
    {
        MiniGameType.None => true,
        MiniGameType.Mahjong => State.GetModel<MahjongSettingsModel>(MahjongSettingsModel.Path) is { } mahjong && PlayerLevel >= mahjong.MinLevelForMahjong,
        _ => MapController.Instance.Locations.Any(location => location.MiniGameType == MiniGameType && PlayerLevel >= location.NeededLevel),
    };
    protected override GameController.EventType Event => GameController.EventType.HOCompleted;
    /// <summary>
    /// Without a location the left side is null, which differs from None too, so such an event does
    /// not count as a search.
    /// </summary>
    protected override int StepOf(object? source) => (source as LocationModel)?.MiniGameType == MiniGameType ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        MapController.Instance.ShowLocationWithGameType(MiniGameType);
    }
}

/// <summary>Seconds left over in timed rounds.</summary>
[TypeTag(nameof(SaveGameTimeMiniQuest))]
public sealed class SaveGameTimeMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.HOCompleted;

    public override bool OnNotify(object? o, GameController.EventType eventType)
    {
        if (eventType != Event) return false;
        // Cuts off fractions, so 41.9 seconds left add 41. Rounds that did not begin timed add
        // nothing.
        if (UniversalController.Instance.Game is { BeganTimed: true, Timer: { } clock }) Counter += (int)clock.RemainingTimeSec;
        // One round can jump past the target, as from 90 to 115 with a Target of 100, so reaching
        // it exactly is not required.
        return IsDone();
    }

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // With endless time there is no timed round to lead to, and only the window closes.
        if (!GlobalModifiers.EndlessTime) MapController.Instance.ShowLocationWithTimeMode();
    }
}

/// <summary>Tools used.</summary>
[TypeTag(nameof(UseHintMiniQuest))]
public sealed class UseHintMiniQuest : EventMiniQuest
{
    protected override GameController.EventType Event => GameController.EventType.HintWasUsed;
    protected override int StepOf(object? source) => source is HiddenObjectUI.HOHint ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        MapController.Instance.ShowRandomLocation();
    }
}

using Larkmoor.HiddenObject;
using Larkmoor.MiniGames.Bingo;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.MiniGames.Words;
using Larkmoor.Models;

namespace Larkmoor.MiniGames;

/// <summary>Runs one kind of mini-game, from the mount of its location until its scene is left.</summary>
public interface IMiniGameController
{
    /// <summary>What is played this time.</summary>
    MiniGameInfo? BaseInfo { get; set; }
    MiniGameSettings? BaseSettings { get; }

    /// <summary>The activator on the root of the game's scene; none outside of it.</summary>
    MiniGameActivatorBase? BaseActivator { get; }
    LocationModel? Location { get; }
    MiniGameType MiniGameType { get; }

    /// <summary>Draws what the next launch brings.</summary>
    void MountLocation(LocationModel location);

    /// <summary>True when it goes to the game's scene.</summary>
    bool LaunchScene();

    /// <summary>Where the current level's way to the game leads; empty without one.</summary>
    string GetSceneName();
    void Init();
}

/// <summary>What all of them have in common: a concrete one says which game it is and where its settings are.</summary>
public abstract class MiniGameController<TGame, TInfo, TSettings, TActivator, TSelf> : IMiniGameController
    where TGame : MiniGame
    where TInfo : MiniGameInfo, new()
    where TSettings : MiniGameSettings
    where TActivator : MiniGameActivator<TGame>
    where TSelf : MiniGameController<TGame, TInfo, TSettings, TActivator, TSelf>
{
    private TInfo? info;
    private TSettings? settings;

    /// <summary>The current one, if it is of this kind.</summary>
    public static TSelf? Instance => MiniGameControllerFactory.Current as TSelf;

    public virtual MiniGameType MiniGameType => MiniGameType.None;
    public virtual string? SettingsPath => null;
    public string Name => MiniGameType.ToString();

    public virtual TInfo Info { get => info ??= new TInfo(); set => info = value; }

    public virtual MiniGameInfo? BaseInfo { get => Info; set => info = (TInfo?)value; }

    public TSettings? Settings => settings ??= SettingsPath is { } path ? CurrentGameState.Instance.GetModel(path) as TSettings : null;
    public virtual MiniGameSettings? BaseSettings => Settings;

    public TActivator? Activator { get; private set; }
    public virtual MiniGameActivatorBase? BaseActivator => Activator;
    public virtual LocationModel? Location { get; private set; }

    public virtual string GetSceneName() => InstancesManager.LevelsManager is { } levels && levels.GetWayFromCurrentLevel($"Map_To_{Name}") is { } way ? levels.GetLevel(way.levelID)?.name ?? "" : "";

    public virtual void Init() => (info, Location) = (new TInfo(), UniversalController.Instance.CurrentLocationModel);

    /// <summary>The scene is there. One that was opened directly plays the location of its name.</summary>
    public void InitGameActivator(TActivator activator)
    {
        Activator = activator;
        var session = UniversalController.Instance;
        if (session.CurrentLocationModel is null && CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{Name}") is { } location)
            session.MountLocationAndSectorModelByLocationModel(location);
    }

    public virtual void MountLocation(LocationModel location) { }

    public virtual bool LaunchScene() => InstancesManager.LevelsManager?.GoTo(MiniGameControllerFactory.LevelOf(MiniGameType)) is true;
}

/// <summary>Makes the controllers of mini-games and keeps the current one.</summary>
public static class MiniGameControllerFactory
{
    /// <summary>One for each game that can be played.</summary>
    private static readonly Dictionary<MiniGameType, Func<IMiniGameController>> makers = new()
    {
        [MiniGameType.MemoryCards] = static () => new MemoryCardsGameController(),
        [MiniGameType.Mahjong] = static () => new MahjongController(),
        [MiniGameType.Flasks] = static () => new FlasksGameController(),
        [MiniGameType.Flow] = static () => new FlowGameController(),
        [MiniGameType.Words] = static () => new WordsGameController(),
        [MiniGameType.Pairs] = static () => new PairsGameController(),
        [MiniGameType.Bingo] = static () => new BingoGameController(),
        [MiniGameType.Puzzle] = static () => new PuzzleGameController(),
    };

    /// <summary>The controller of the mounted game.</summary>
    public static IMiniGameController? Current { get; private set; }

    public static IMiniGameController? Create(MiniGameType type)
    {
        Current = GetController(type);
        Current?.Init();
        return Current;
    }

    public static void DisposeCurrent() => Current = null;

    private static IMiniGameController? GetController(MiniGameType type)
    {
        if (makers.TryGetValue(type, out var make)) return make();
        Log.Error("Add new MiniGameType to MiniGameControllerFactory");
        return null;
    }

    /// <summary>For tests: a game of their own.</summary>
    internal static void Add(MiniGameType type, Func<IMiniGameController> maker) => makers[type] = maker;

    /// <summary>The level in which a game is played.</summary>
    public static string LevelOf(MiniGameType type) => type == MiniGameType.Mahjong ? nameof(MiniGameType.Mahjong) : $"{type}Game";
}

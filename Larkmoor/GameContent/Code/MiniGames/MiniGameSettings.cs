using Larkmoor.HiddenObject;

namespace Larkmoor.MiniGames;

public enum MiniGameType { None = 0, Mahjong = 1, Words = 2, MemoryCards = 3, Pairs = 4, Bingo = 5, Puzzle = 6, Flow = 7, Flasks = 8 }

/// <summary>The design of a mini-game.</summary>
public abstract class MiniGameSettings : DataNode
{
    protected MiniGameSettings() { }
    protected MiniGameSettings(string nodeName) : base(nodeName) { }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>The entry for the stars of the location that is played; the last one serves all above.</summary>
    protected static T ForStars<T>(IReadOnlyList<T> levels) =>
        levels[Math.Clamp(UniversalController.Instance.CurrentLocationModel?.GetCurrentSkillLevel().Stars ?? 0, 0, levels.Count - 1)];
}

/// <summary>One launch of a mini-game.</summary>
public class MiniGameInfo
{
    /// <summary>What the player has solved in it: pairs, words, pieces.</summary>
    public int ItemsCount;
}

/// <summary>The points of a mini-game. What multiplies them falls no longer than the board is there.</summary>
public abstract class MiniGameScoreLayer : ScoreLayer
{
    protected override SceneObject? FallsWith => MiniGameControllerFactory.Current?.BaseActivator?.SceneObject;
}

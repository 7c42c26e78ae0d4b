namespace Larkmoor;

public enum MiniGameType { None = 0, Mahjong = 1, Words = 2, MemoryCards = 3, Pairs = 4, Bingo = 5, Puzzle = 6, Flow = 7, Flasks = 8 }

/// <summary>The design of a mini-game.</summary>
public abstract class MiniGameSettings(string nodeName) : DataNode(nodeName)
{
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
}

/// <summary>One launch of a mini-game.</summary>
public class MiniGameInfo
{
    /// <summary>What the player has solved in it: pairs, words, pieces.</summary>
    public int ItemsCount;
}

using Newtonsoft.Json;

namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>What duels with monsters are played on.</summary>
[TypeTag("CardBattles")]
public sealed class MemoryCardsGameSettings() : MiniGameSettings("MemoryCardsSettings")
{
    public const string Path = "Settings.MemoryCardsSettings";

    /// <summary>The board of the lesson.</summary>
    [JsonProperty] public string TutorialLayout = "";
    [JsonProperty] public List<LevelSettings> Levels = [];

    /// <summary>The last entry that so many victories reach.</summary>
    public LevelSettings? GetLevel(int kills) => Levels.FindLast(level => level.MonsterKillsCount <= kills) ?? Levels.FirstOrDefault();

    public override IEnumerable<(string, string)> FindMistakes() =>
        from level in Levels where level.Layouts.Count == 0 || level.NumCards is < 1 or > Board.MaxCardId
        select (nameof(Levels), $"from {level.MonsterKillsCount} kills on there are {level.Layouts.Count} boards and {level.NumCards} faces of {Board.MaxCardId}");

    public sealed class LevelSettings
    {
        /// <summary>The number of victories, over monsters of any kind, from which on this entry holds.</summary>
        public int MonsterKillsCount;

        /// <summary>So many different faces are dealt.</summary>
        public int NumCards = 12;

        /// <summary>The names of boards. Each serves one round of a battle at most.</summary>
        public List<string> Layouts = [];
    }
}

/// <summary>One battle; it counts the pairs that were found.</summary>
[TypeTag("Duel")]
public sealed class MemoryCardsGameInfo : MiniGameInfo
{
    /// <summary>Monsters can name a board; the battle chooses by itself.</summary>
    public string LayoutName = "Board-4x5";
}

public sealed class MemoryCardsGameController : MiniGameController<MemoryCardsGame, MemoryCardsGameInfo, MemoryCardsGameSettings, MemoryCardsGameActivator, MemoryCardsGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.MemoryCards;
    public override string SettingsPath => MemoryCardsGameSettings.Path;
}

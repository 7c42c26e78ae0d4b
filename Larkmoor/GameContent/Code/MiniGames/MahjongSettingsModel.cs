using Newtonsoft.Json;

namespace Larkmoor.MiniGames;

[TypeTag("Mahjong")]
public sealed class MahjongSettingsModel() : MiniGameSettings("MahjongSettingsModel")
{
    public const string Path = "Settings.MahjongSettingsModel";

    /// <summary>In place of a layout's name: one of the level's.</summary>
    public const string RandomLayoutName = "Random, using master levels";

    [JsonProperty("possibleLayouts")] public List<string> PossibleLayouts { get; private set; } = [];

    /// <summary>From this player level on, daily tasks ask for mahjong.</summary>
    [JsonProperty("minLevelForMahjong")] public int MinLevelForMahjong { get; private set; }
    [JsonProperty("bonusGiven")] public int BonusGiven { get; private set; }
    [JsonProperty("bonusTime")] public float BonusTime { get; private set; }

    /// <summary>What is played at each number of stars; the last entry serves all above.</summary>
    [JsonProperty] public List<LevelSettings> Levels = [];

    public LevelSettings CurrentLevelSettings => ForStars(Levels);

    public string GetRandomLayout() => PossibleLayouts[Randomizer.GetRandValue(0, PossibleLayouts.Count)];

    public sealed class LevelSettings
    {
        public List<string> Layouts = [];

        /// <summary>Numbers of the sets of faces.</summary>
        public List<int> Sets = [0];

        /// <summary>Points for each pair, in place of the usual ones.</summary>
        public int? BonusGiven;
    }
}

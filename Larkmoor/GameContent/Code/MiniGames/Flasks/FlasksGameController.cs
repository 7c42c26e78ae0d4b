using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Flasks;

/// <summary>One launch: a stored layout, or one that is drawn; and whether only the top balls are seen.</summary>
[TypeTag("FlasksRound")]
public sealed class FlasksGameInfo : MiniGameInfo
{
    public string LayoutName = "";
    public FlasksGameSettings.RandomLayoutSettings? RandomLayout;
    public bool DarkMode;

    /// <summary>A position that is tried out before it belongs to the game.</summary>
    [JsonIgnore] public FlasksGameLayout? Trial;
}

[TypeTag("Flasks")]
public sealed class FlasksGameSettings() : MiniGameSettings("FlasksGameSettings")
{
    public const string Path = "Settings.FlasksGameSettings";

    [JsonProperty] public List<LevelSettings> Levels = [];

    /// <summary>Points for a finished flask.</summary>
    [JsonProperty] public int bonusGiven;
    [JsonProperty] public float bonusTime;

    /// <summary>Seconds until a player who has no move left is told so.</summary>
    [JsonProperty] public int DelaySeconds = 5;
    [JsonProperty] public List<string> possibleLayouts = [];
    [JsonProperty] public int minLevelForFlasks;

    public override IEnumerable<(string, string)> FindMistakes()
    {
        foreach (var (i, level) in Levels.Index())
        {
            if (level.Layouts.Count + level.RandomLayouts.Count != level.DarkModes.Count)
                yield return ($"{nameof(Levels)}[{i}].{nameof(level.DarkModes)}", $"{level.Layouts.Count} layouts and {level.RandomLayouts.Count} random ones need an entry each");
            if (level.RandomLayouts.Exists(static random => random.FlasksNum <= random.UniqElements))
                yield return ($"{nameof(Levels)}[{i}].{nameof(level.RandomLayouts)}", "there must be more flasks than kinds");
        }
    }

    public sealed class LevelSettings
    {
        public List<string> Layouts = [];
        public List<RandomLayoutSettings> RandomLayouts = [];

        /// <summary>Whether a round is played in the dark: an entry for each layout, then for each random one.</summary>
        public List<bool> DarkModes = [];
    }

    public sealed class RandomLayoutSettings
    {
        /// <summary>Kinds of balls, four of each.</summary>
        public int UniqElements;
        public int FlasksNum;
    }
}

public sealed class FlasksGameController : MiniGameController<FlasksGame, FlasksGameInfo, FlasksGameSettings, FlasksGameActivator, FlasksGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.Flasks;
    public override string SettingsPath => FlasksGameSettings.Path;

    public override void MountLocation(LocationModel location)
    {
        var levels = Settings!.Levels;
        var level = levels[Math.Clamp(UniversalController.Instance.GetSkillLevel(location.HOData.Points).Stars, 0, levels.Count - 1)];
        var (random, named) = (level.RandomLayouts.Count, level.Layouts.Count);
        var i = Randomizer.GetRandValue(0, random + named);
        Info = i < random
            ? new FlasksGameInfo { RandomLayout = level.RandomLayouts[i], DarkMode = level.DarkModes[named + i] }
            : new FlasksGameInfo { LayoutName = level.Layouts[i - random], DarkMode = level.DarkModes[i - random] };
    }
}

using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Puzzle;

/// <summary>The painter's booth: the picture stands on an easel.</summary>
public sealed class PuzzleGameActivator : MiniGameActivator<PuzzleGame>
{
    public SceneObject? puzzleElementPrefab;

    /// <summary>Holds all pieces; its scale fits the picture into its frame.</summary>
    public Transform? board;

    /// <summary>What pieces look like that are not at home, and how much of their own colours is left.</summary>
    public Color SepiaColor = Color.White;
    public float Saturate;

    public SceneObject? Loading;

    /// <summary>The way out when there is no picture. What it lies in is shown with it.</summary>
    public SceneSprite? ExitButton;

    protected override void CreateGame()
    {
        PuzzleGameController.Instance!.InitGameActivator(this);
        game = new PuzzleGame(this);
    }
}

[TypeTag("Puzzle")]
public sealed class PuzzleGameSettings() : MiniGameSettings("PuzzleSettings")
{
    public const string Path = "Settings.PuzzleSettings";

    [JsonProperty] public List<LevelSettings> Settings = [];

    // For each piece that comes home.
    [JsonProperty("scorePerMatch")] public int ScorePerMatch = 10;
    [JsonProperty("bonusTime")] public float BonusTime = 5;

    public LevelSettings CurrentLevelSettings => ForStars(Settings);

    public override IEnumerable<(string, string)> FindMistakes()
    {
        foreach (var (i, level) in Settings.Index())
        {
            if (level.TilesX < 1 || level.TilesY < 1 || level.TilesX * level.TilesY < 2) yield return ($"{nameof(Settings)}[{i}].{nameof(LevelSettings.TilesX)}", "a picture needs two pieces or more");
            if (level.Sprites.Count == 0) yield return ($"{nameof(Settings)}[{i}].{nameof(LevelSettings.Sprites)}", "there is no game without a picture");
        }
    }

    public sealed class LevelSettings
    {
        public int TilesX = 4, TilesY = 4;
        public List<SpriteInfo> Sprites = [];

        /// <summary>How often the picture is shown as in a mirror.</summary>
        public float FlipXProbability;

        public sealed class SpriteInfo
        {
            /// <summary>The address of the picture's template.</summary>
            public string CollectionName = "";
        }
    }
}

/// <summary>Counts pieces that are at home.</summary>
[TypeTag("PuzzleRound")]
public sealed class PuzzleGameInfo : MiniGameInfo;

public sealed class PuzzleGameController : MiniGameController<PuzzleGame, PuzzleGameInfo, PuzzleGameSettings, PuzzleGameActivator, PuzzleGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.Puzzle;
    public override string SettingsPath => PuzzleGameSettings.Path;
}

public sealed class PuzzleGameScoreLayer : MiniGameScoreLayer
{
    public PuzzleGameScoreLayer(PuzzleGame game)
    {
        var settings = PuzzleGameController.Instance!.Settings!;
        game.OnElementCompleted += () => AddScore(settings.ScorePerMatch, settings.BonusTime);
    }
}

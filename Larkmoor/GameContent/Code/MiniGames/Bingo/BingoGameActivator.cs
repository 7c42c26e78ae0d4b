using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>The prize booth: the cage with its rail, and room for the cards.</summary>
public sealed class BingoGameActivator : MiniGameActivator<BingoGame>
{
    public BingoView? view;
    public BallsController? ballController;

    protected override void CreateGame()
    {
        BingoGameController.Instance!.InitGameActivator(this);
        game = new BingoGame(this);
    }
}

[TypeTag("Bingo")]
public sealed class BingoGameSettings() : MiniGameSettings("BingoSettings")
{
    public const string Path = "Settings.BingoSettings";
    private const float Reserve = 10;

    [JsonProperty] public List<LevelSettings> Settings = [];

    // For each stamped cell.
    [JsonProperty("scorePerNumber")] public int ScorePerNumber = 10;
    [JsonProperty("bonusTime")] public float BonusTime = 5;

    /// <summary>Seconds for each card, within which all numbers of one of its lines are drawn.</summary>
    [JsonProperty("winTime")] public float WinTime = 60;

    /// <summary>The longest wait until a missed number pulses.</summary>
    [JsonProperty("hintCooldownTime")] public float HintCooldownTime = 10;

    /// <summary>How fast balls come and roll.</summary>
    [JsonProperty("speedMultipler")] public float SpeedMultipler = 1;

    public LevelSettings CurrentLevelSettings => ForStars(Settings);

    /// <summary>How many balls bring a line to every card.</summary>
    internal int BlockLength(int cards) => Math.Min((int)(SpeedMultipler * WinTime * cards / BallsController.BallTimeInteraval), BingoGame.MaxNumber);

    /// <summary>Reports levels that cannot be won: a player who misses nothing must get a line on every card in time.</summary>
    public override IEnumerable<(string, string)> FindMistakes()
    {
        foreach (var (i, level) in Settings.Index())
        {
            if (level.CardsCount < 1) yield return ($"{nameof(Settings)}[{i}].{nameof(LevelSettings.CardsCount)}", "there is no game without a card");
            var needed = Math.Max(BlockLength(level.CardsCount), level.CardsCount * BingoGame.ColumnsCount) * BallsController.BallTimeInteraval / SpeedMultipler + Reserve;
            if (level.Time < needed) yield return ($"{nameof(Settings)}[{i}].{nameof(LevelSettings.Time)}", $"a line of every card takes up to {needed} seconds");
        }
    }

    public sealed class LevelSettings
    {
        public int CardsCount = 10;
        public float Time = 120;

        /// <summary>Points for each stamped cell, in place of the usual ones.</summary>
        public int? ScorePerNumber;
    }
}

/// <summary>Counts finished cards.</summary>
[TypeTag("BingoRound")]
public sealed class BingoGameInfo : MiniGameInfo;

public sealed class BingoGameController : MiniGameController<BingoGame, BingoGameInfo, BingoGameSettings, BingoGameActivator, BingoGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.Bingo;
    public override string SettingsPath => BingoGameSettings.Path;
}

public sealed class BingoGameScoreLayer : MiniGameScoreLayer
{
    public BingoGameScoreLayer(BingoGame game)
    {
        var settings = BingoGameController.Instance!.Settings!;
        var points = settings.CurrentLevelSettings.ScorePerNumber ?? settings.ScorePerNumber;
        game.OnCellSelected += _ => AddScore(points, settings.BonusTime);
    }
}

/*
 * Runs a pipe-joining puzzle from the building of its board to the win. The activator creates the
 * game, Start builds the cells and has LevelGenerator lay the pipes, and the cells then report
 * presses, moves and releases. One pipe at a time is held in activeTube: a press picks it, moves
 * lead it on, and EndDrag settles it, scores it and looks for the win. The hint tool comes in
 * through HintTube, which lays a pipe after a delay and ends in the same win check. Points reach
 * the score layer through OnGetScore.
 */
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Newtonsoft.Json;
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Flow;

/// <summary>Taps of one colour are joined by pipes, which must not cross.</summary>
public sealed class FlowGame : MiniGame
{
    public const int BoardSizeX = 640, BoardSizeY = 640;
    private const float WinDelay = 1;

    public event Action? OnGetScore;

    private readonly FlowGameActivator activator;
    private readonly FlowGameInfo info;
    private LevelGenerator? levelGenerator;
    /// <summary>
    /// Null while nothing is being drawn; OnCellOver and EndDrag then return at once, so a move or
    /// a release without a press does nothing.
    /// </summary>
    private Tube? activeTube;

    public FlowGame(FlowGameActivator activator)
    {
        this.activator = activator;
        info = FlowGameController.Instance!.Info;
        Surround(new FlowGameScoreLayer(this));
    }

    public override MiniGameType MiniGameType => MiniGameType.Flow;
    public FlowGameActivator Activator => activator;
    public Board Board { get; private set; } = null!;

    public override void Start()
    {
        if (state != MiniGameState.Init) return;
        InitGame();
        base.Start();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
    }

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path == ShowValidTubeHint.Path ? new ShowValidTubeHint(manager) : null;

    private void InitGame()
    {
        var isTutorial = TutorialController.FindByName("TargetTutorialFlow") is { IsComplete: false };
        var settings = FlowGameController.Instance!.Settings!;
        // The tutorial plays the first level in the list. The generator puts its tutorial pipe on
        // x 1 to 4 of row 2 and passes spare length to a second pipe, so that level needs at least
        // 5 by 3 tiles and two pipes.
        var level = isTutorial ? settings.Settings[0] : settings.CurrentLevelSettings;
        Board = new Board(level.TilesX, level.TilesY, level.Flows);
        for (var y = 0; y < level.TilesY; y++)
            for (var x = 0; x < level.TilesX; x++)
            {
                var copy = SceneObject.Copy(activator.CellPrefab!, activator.board!.SceneObject);
                copy.Name = $"Cell{x}{y}";
                copy.Active = true;
                var cell = Board.Cells[x, y] = copy.Get<Cell>()!;
                cell.Init(x, y, level.TilesX, level.TilesY, BoardSizeX, BoardSizeY);
                cell.OnDown += OnCellDown;
                cell.OnOver += OnCellOver;
                cell.OnUp += OnCellUp;
            }
        activator.SceneObject.SetSceneLayerRecursively();
        // The constructor lays the pipes at once, so all the cells must be on the board by now.
        levelGenerator = new LevelGenerator(Board, activator.Colors, activator.ShowPathes, isTutorial);
        // There is no tutorial pipe outside the tutorial, nor when the generator has fallen back
        // on straight rows.
        Board.TutorialTube?.Start!.ShowTutorialArrow();
    }

    public void OnCellDown(Cell cell)
    {
        // Only a cell that belongs to a pipe can start a drag; an empty one leaves the current
        // state alone.
        if (!TakesTaps || cell.Tube is not { } tube) return;
        EndDrag();
        activeTube = tube;
        if (tube.IsConector(cell)) tube.StartPath(cell);
        else tube.CutBackTo(cell);
    }

    public void OnCellOver(Cell cell)
    {
        if (activeTube is not { } tube || tube.Length == 0) return;
        // Read before the step, because AddCellToPath may change the end. With a tap and one plain
        // cell laid, reaching the other tap turns false into true at length 3 and plays the
        // effect; a pipe that already ended on a tap stays silent.
        var wasJoined = tube.IsConector(tube.Path[^1]);
        tube.AddCellToPath(cell);
        if (wasJoined || tube.Length <= 2 || !tube.IsConector(tube.Path[^1])) return;
        tube.Path[^1].PlayConnectEffect();
        Play("plugIn");
    }

    public void OnCellUp(Cell cell) => EndDrag();

    /// <summary>Ends the pipe that is being drawn, wherever the player has let go.</summary>
    public void EndDrag()
    {
        if (activeTube is not { } tube) return;
        // Let go first, so that a further call finds nothing to end.
        activeTube = null;
        // Drawing leaves the state at Path even when both taps are reached. FinishPath makes the
        // cuts in crossed pipes final and only then sets Completed, so the state has to be read
        // after it.
        tube.FinishPath();
        if (tube.State == Tube.StateType.Completed) ScoreTube(tube);
        CheckCompleted();
    }

    /// <summary>Gives the points for a joined pipe, once, however often it is joined.</summary>
    public void ScoreTube(Tube tube)
    {
        if (tube.IsScored) return;
        // Stays set when the pipe is broken later, so joining it again brings no more points.
        tube.IsScored = true;
        if (tube == Board.TutorialTube) tube.Start!.HideTutorialArrow();
        info.ItemsCount++;
        Guard.Each(OnGetScore);
    }

    public void CheckCompleted()
    {
        // Only the joined pipes count: cells left empty do not hold up the win.
        if (state != MiniGameState.Active || !Board.Tubes.TrueForAll(static tube => tube.State == Tube.StateType.Completed)) return;
        GameWin(WinDelay);
        foreach (var tube in Board.Tubes) tube.ShowComplitedEffect();
        Play("phone_ring");
    }

    /// <summary>Lays one pipe as it has to run, and binds it.</summary>
    public void HintTube()
    {
        // The pipe in hand is settled first, so if it is already joined it is not among those to
        // choose from, and if it wins the game the state is tested afterwards.
        EndDrag();
        if (state != MiniGameState.Active || Randomizer.GetRandomElement(Board.Tubes.FindAll(static tube => tube.State != Tube.StateType.Completed)) is not { } tube) return;
        tube.Start!.PlayHintAnimation();
        // Scored before it is laid. The flag then keeps the pipe from scoring again if the player
        // joins it during the delay.
        ScoreTube(tube);
        tube.ShowValidPathDelayed(activator.SceneObject, () =>
        {
            Play("pliers_use");
            // The player may have begun another drag during the delay. The win check is still
            // called separately, because EndDrag returns early when no pipe is held.
            EndDrag();
            CheckCompleted();
        });
    }

    /// <summary>For developers: other pipes on the same wall.</summary>
    public void GenerateLevel()
    {
        // Dropped without FinishPath, since the generator replaces the pipes and the old one must
        // not be settled or scored.
        activeTube = null;
        levelGenerator?.Generate();
    }

    /// <summary>For developers: all pipes as they were meant.</summary>
    public void ShowValidPathes()
    {
        EndDrag();
        // All are cleared before the first is laid, so that no pipe cuts the drawn path of
        // another.
        foreach (var tube in Board.Tubes) tube.ClearPath();
        foreach (var tube in Board.Tubes) tube.ShowValidPath(false);
    }

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        base.Dispose();
        // The delayed laying of a hint runs on this scene object; cancelling it keeps the callback
        // from reaching a disposed game.
        if (activator.Exists) Tweens.Cancel(activator.SceneObject);
        OnGetScore = null;
    }
}

/// <summary>The scene of the pipes' booth, the lemonade works.</summary>
public sealed class FlowGameActivator : MiniGameActivator<FlowGame>
{
    public SceneObject? CellPrefab;
    public Transform? board;

    /// <summary>The colours of the pipes, in the order of their signs.</summary>
    public List<Color> Colors = [];

    /// <summary>For developers: the pipes lie there from the start.</summary>
    public bool ShowPathes;

    protected override void CreateGame()
    {
        // Comes before the game is made, whose constructor reads the round's info from this
        // controller.
        FlowGameController.Instance!.InitGameActivator(this);
        game = new FlowGame(this);
    }
}

[TypeTag("Flow")]
public sealed class FlowGameSettings() : MiniGameSettings("FlowSettings")
{
    public const string Path = "Settings.FlowSettings";

    [JsonProperty] public List<LevelSettings> Settings = [];
    [JsonProperty("scorePerMatch")] public int ScorePerMatch = 10;
    [JsonProperty("bonusTime")] public float BonusTime = 5;

    public LevelSettings CurrentLevelSettings => ForStars(Settings);

    public sealed class LevelSettings
    {
        public int TilesX = 5, TilesY = 5;

        /// <summary>How many pipes there are to lay.</summary>
        public int Flows = 5;
    }
}

[TypeTag("FlowRound")]
public sealed class FlowGameInfo : MiniGameInfo;

public sealed class FlowGameController : MiniGameController<FlowGame, FlowGameInfo, FlowGameSettings, FlowGameActivator, FlowGameController>
{
    public override MiniGameType MiniGameType => MiniGameType.Flow;
    public override string SettingsPath => FlowGameSettings.Path;
}

public sealed class FlowGameScoreLayer : MiniGameScoreLayer
{
    public FlowGameScoreLayer(FlowGame game)
    {
        var settings = FlowGameController.Instance!.Settings!;
        // ScoreTube raises the event once for each pipe, so with the default settings five pipes
        // call this five times with 10 points each.
        game.OnGetScore += () => AddScore(settings.ScorePerMatch, settings.BonusTime);
    }
}

/// <summary>The tool that lays one pipe as it has to run.</summary>
public sealed class ShowValidTubeHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.FlowTools.ShowValidTubeHint";
    public const float CooldownTime = 0.5f;

    /// <summary>
    /// Calls finish after the cooldown even if HintTube found no pipe to lay, so the tool does not
    /// stay busy. The game must be a FlowGame, as the cast demands.
    /// </summary>
    public override void StartHint(Action finish)
    {
        ((FlowGame)hintManager!.Game).HintTube();
        Tweens.AfterSeconds(MiniGameControllerFactory.Current?.BaseActivator?.SceneObject, CooldownTime, finish);
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

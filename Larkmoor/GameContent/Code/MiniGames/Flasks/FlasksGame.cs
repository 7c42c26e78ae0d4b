/*
 * Plays one round of sorting balls into flasks, with Layout as the model and a FlaskVision drawing
 * each flask. The constructor picks and checks the layout, and Start then builds the visions, so a
 * layout with a mistake is reported before anything is drawn. Taps arrive at ChooseFlask, which
 * lifts a ball, puts it back or moves it; a move and an undone move both end in CommitBallTo,
 * where layout, picture, score and win are brought up to date together. The events tell dark mode,
 * the watcher for lost positions, the tool buttons and the score layer what has changed.
 */
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Flasks;

/// <summary>
/// Balls are sorted into flasks, one kind in each. The top ball of a flask is lifted and may be dropped into an empty flask, or onto its like.
/// </summary>
public sealed class FlasksGame : MiniGame
{
    /// <summary>Kinds of balls that the cabinet has.</summary>
    public const int MostKinds = 12;
    /// <summary>
    /// OneRow is the first count that needs two rows: 5 flasks stand in one, 6 split into 3 and 3,
    /// 7 into 4 and 3.
    /// </summary>
    private const int MostFlasks = 18, OneRow = 6;
    private const float WinDelay = 0.5f;

    /// <summary>
    /// Holds flask numbers, not flasks. AddFlask appends at the end, so numbers already in the
    /// history stay right.
    /// </summary>
    public readonly record struct Turns(int From, int To);

    public event Action? OnFlaskFinished;

    /// <summary>A move, one taken back, or another flask.</summary>
    public event Action? OnNewTurn;
    public event Action? OnAddFlask;
    public event Action<FlaskVision>? OnRemoveBall;
    public event Action<List<FlaskVision>>? OnRefreshLayout;

    private readonly FlasksGameActivator activator;
    private readonly FlasksGameInfo info;
    /// <summary>
    /// Runs parallel to Layout.Flasks: the same number must mean the same flask in both lists.
    /// </summary>
    private readonly List<FlaskVision> flaskVisions = [];
    private readonly Stack<Turns> turnsHistory = [];
    private readonly int width = 100;

    /// <summary>-1 while no ball is lifted.</summary>
    private int chosenFlask = -1, chosenBallType = -1;
    private int winConditionFlasksNum;
    private FlasksNoMovesWatcher? flasksNoMovesWatcher;

    public FlasksGame(FlasksGameActivator activator)
    {
        this.activator = activator;
        info = FlasksGameController.Instance!.Info;
        ApplyTutorial();
        UniversalController.Instance.Game = this;
        // A layout that could not be loaded becomes an empty one, which FindMistake then reports
        // as having no flasks.
        Layout = CreateLayout() ?? new FlasksGameLayout();
        if (Layout.FindMistake(Kinds) is { } mistake)
        {
            GiveUp($"The flasks of '{info.LayoutName}' cannot be played: {mistake}.");
            return;
        }
        Surround(new FlasksGameScoreLayer(this));
        WatchTool(CancelHint.Path, "ID_Text_Flasks_NothingToTakeBack");
        WatchTool(AddFlaskHint.Path, "ID_Text_Flasks_NoRoom");
    }

    public override MiniGameType MiniGameType => MiniGameType.Flasks;
    public FlasksGameActivator Activator => activator;
    public FlasksGameLayout Layout { get; }
    public IReadOnlyList<FlaskVision> FlaskVisions => flaskVisions;
    public int ChosenFlask => chosenFlask;

    /// <summary>How many kinds of balls the scene has.</summary>
    private int Kinds => activator.flaskBalls.Count;

    /// <summary>The first two lessons have positions of their own.</summary>
    private void ApplyTutorial()
    {
        var first = TutorialController.FindByName("TutorialFlasks1");
        // The second lesson is considered only when the first exists and is complete. RandomLayout
        // is emptied as well, because CreateLayout would otherwise prefer it to the lesson's name.
        var lesson = first is { IsComplete: false } ? "tutorial" : first is not null && TutorialController.FindByName("TutorialFlasks2") is { IsComplete: false } ? "tutorial2" : null;
        if (lesson is not null) (info.LayoutName, info.RandomLayout) = (lesson, null);
    }

    private FlasksGameLayout? CreateLayout()
    {
        if (info.Trial is { } trial) return trial;
        if (info.RandomLayout is { } random) return FlasksMixer.Mix(random, Kinds);
        var layout = FlasksGameLayout.Load(info.LayoutName);
        // Shuffle uses each ball's kind as an index into a list of the known kinds, so a layout
        // with a kind out of range must not reach it.
        if (layout is { Randomize: true } && layout.FindMistake(Kinds) is null) layout.Shuffle(Kinds);
        return layout;
    }

    /// <summary>Lets a tool's button say when it could not help.</summary>
    private void WatchTool(string path, string notAvailable)
    {
        if (MainPanelViewController?.View?.GetHitElement(path) is { } button) button.SceneObject.Add<FlasksHintDisabler>().NotAvailableId = notAvailable;
    }

    public override void Start()
    {
        if (state != MiniGameState.Init) return;
        // Must come before CreateNewGame, which raises OnRefreshLayout, the event that covers the
        // balls. The object needs no field, as its handlers on the game's events keep it alive.
        if (info.DarkMode) _ = new FlaskDarkModeController(this);
        CreateNewGame();
        flasksNoMovesWatcher = new FlasksNoMovesWatcher(this);
        base.Start();
    }

    /// <summary>
    /// The same Path constants find the tool's button in WatchTool and tell FlasksHintDisabler
    /// which tool it sits on.
    /// </summary>
    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path switch
    {
        CancelHint.Path => new CancelHint(manager),
        AddFlaskHint.Path => new AddFlaskHint(manager),
        _ => null,
    };

    private void CreateNewGame()
    {
        // Moves neither add nor remove balls, so the goal is counted once: 12 balls make 3 flasks
        // to finish. Empty flasks added later do not change it.
        winConditionFlasksNum = Layout.BallsCount / Flask.Height;
        for (var i = 0; i < Layout.Flasks.Count; i++) AddVision(i);
        PlaceFlasks();
        Guard.Each(OnRefreshLayout, flaskVisions);
    }

    private void AddVision(int num)
    {
        var copy = SceneObject.Copy(activator.flaskVision!.SceneObject, activator.SceneObject);
        copy.Active = true;
        var vision = copy.Get<FlaskVision>()!;
        flaskVisions.Add(vision);
        vision.Init(this, num, Layout.Flasks[num]);
        copy.SetSceneLayerRecursively();
    }

    private void PlaceFlasks() => activator.Place(flaskVisions.ConvertAll(static vision => vision.Transform), OneRow, width);

    /// <summary>The player taps a flask.</summary>
    public void ChooseFlask(int num)
    {
        if (!TakesTaps) return;
        // Tested before Takes, since a flask that is not full would accept its own top ball and
        // the tap would count as a move.
        if (chosenFlask == num) PutBack(heard: true);
        else if (chosenFlask >= 0 && Layout.Flasks[num].Takes(chosenBallType))
        {
            // Recorded before CommitBallTo, which sets chosenFlask back to -1, and before
            // OnNewTurn, whose listeners ask whether a turn can be cancelled.
            turnsHistory.Push(new Turns(chosenFlask, num));
            CommitBallTo(num);
            Guard.Each(OnNewTurn);
        }
        else
        {
            // The lifted ball goes down silently and the tapped flask's ball rises instead. If
            // that flask is empty or complete, nothing stays lifted.
            PutBack(heard: false);
            Lift(num);
        }
    }

    private void Lift(int num)
    {
        var flask = Layout.Flasks[num];
        if (!flask.IsNonEmpty || flask.IsComplete) return;
        (chosenFlask, chosenBallType) = (num, flask.TopBall);
        flaskVisions[num].BallUp();
        Play("Flasks_BallUp");
    }

    private void PutBack(bool heard)
    {
        if (chosenFlask < 0) return;
        flaskVisions[chosenFlask].BallDown();
        chosenFlask = chosenBallType = -1;
        if (heard) Play("Flasks_BallDown");
    }

    /// <summary>
    /// Moves the ball from chosenFlask without asking Takes, so callers must have settled that the
    /// move is allowed. An undone move relies on this, as it may put a ball back onto another kind.
    /// </summary>
    private void CommitBallTo(int num)
    {
        // The source is fetched now because chosenFlask is reset before its vision is told.
        var (source, target) = (flaskVisions[chosenFlask], Layout.Flasks[num]);
        target.Push(Layout.Flasks[chosenFlask].Pop());
        chosenFlask = chosenBallType = -1;
        source.RemoveBall();
        Guard.Each(OnRemoveBall, source);
        flaskVisions[num].InsertBall();
        Play("Flasks_BallDown");
        if (target.IsComplete)
        {
            FlasksGameController.Instance!.Info.ItemsCount = Layout.CompleteCount;
            Guard.Each(OnFlaskFinished);
        }
        if (Layout.CompleteCount == winConditionFlasksNum) GameWin(WinDelay);
    }

    public bool CanCancelTurn() => turnsHistory.Count > 0;

    public void CancelTurn()
    {
        if (!turnsHistory.TryPop(out var turn)) return;
        // A ball the player holds is lowered first; then the undone ball is chosen without being
        // lifted. After a move from 2 to 5, the top ball of 5 goes back to 2.
        PutBack(heard: true);
        (chosenFlask, chosenBallType) = (turn.To, Layout.Flasks[turn.To].TopBall);
        CommitBallTo(turn.From);
        Guard.Each(OnNewTurn);
    }

    public bool CanAddFlask() => Layout.Flasks.Count < MostFlasks;

    public void AddFlask()
    {
        if (!CanAddFlask()) return;
        Layout.Flasks.Add(new Flask());
        AddVision(Layout.Flasks.Count - 1);
        PlaceFlasks();
        Guard.Each(OnAddFlask);
        // Having a new flask counts as a turn for the no-moves watcher, but it is not put in the
        // history, so CancelTurn does not remove it.
        Guard.Each(OnNewTurn);
    }

    /// <summary>Whether anything is left to do; taking back the last move does not count.</summary>
    public bool CanDoMove()
    {
        foreach (var (i, from) in Layout.Flasks.Index())
            foreach (var (j, to) in Layout.Flasks.Index())
            {
                if (i == j || !from.IsNonEmpty) continue;
                // Because && binds tighter than ||, the look at the last turn applies only to a
                // ball going onto its like: after 2 to 5, moving from 5 to 2 is passed over. An
                // empty flask counts at once.
                if (!to.IsNonEmpty || to.Takes(from.TopBall) && !(turnsHistory.TryPeek(out var last) && last == new Turns(j, i))) return true;
            }
        return false;
    }

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        // The watcher is null when Start was never reached. Stopping it here ends a message that
        // is still waiting.
        flasksNoMovesWatcher?.Dispose();
        base.Dispose();
        OnFlaskFinished = OnNewTurn = OnAddFlask = null;
        OnRemoveBall = null;
        OnRefreshLayout = null;
    }
}

public sealed class FlasksGameScoreLayer : MiniGameScoreLayer
{
    /// <summary>
    /// The settings are read once, when the layer is made; each finished flask then adds the same
    /// points with the same bonus time.
    /// </summary>
    public FlasksGameScoreLayer(FlasksGame game)
    {
        var settings = FlasksGameController.Instance!.Settings!;
        game.OnFlaskFinished += () => AddScore(settings.bonusGiven, settings.bonusTime);
    }
}

/*
 * Tests sorting balls into flasks, partly on bare layouts and partly in the running scene. Without
 * a scene, AssertWon lets FlasksSolver find the moves and replays them on the layout, checking
 * each against the rules. With one, Play may put a position written as strings in place of the
 * design's, and Tap and Move click the flasks. The scene tests follow lifting and dropping, taking
 * back, extra flasks, the message at a dead end and play in the dark.
 */
using Larkmoor.MiniGames.Flasks;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Flasks with the game's own cabinet and design.</summary>
public sealed class FlasksTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [CancelHint.Path] = 50, [AddFlaskHint.Path] = 50, [TimeHint.Path] = 1 } })
{
    private const int Kinds = 12;

    private static FlasksGame Game => (FlasksGame)UniversalController.Instance.Game!;
    private static FlasksGameSettings Settings => CurrentGameState.Instance.GetModel<FlasksGameSettings>(FlasksGameSettings.Path)!;

    // Each string is a flask from the bottom up, with a as kind 0, b as 1 and so on. It is filled
    // up with dots to the flask's height, and a dot is an empty place: "cb" gives 2, 1 and then
    // empties, with b on top.
    private static FlasksGameLayout Position(params string[] flasks) => new()
    {
        Flasks = [.. flasks.Select(static balls => new Flask { Balls = [.. balls.PadRight(Flask.Height, '.').Select(static ball => ball == '.' ? Flask.Empty : ball - 'a')] })],
    };

    private void Play(FlasksGameLayout? position = null, bool dark = false, int points = 0)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Flasks")!;
        place.HOData.Points = points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        var info = FlasksGameController.Instance!.Info;
        // Info exists after mounting and must be changed before the launch. Without a position the
        // design's own stays, and dark has no effect.
        if (position is not null) (info.Trial, info.DarkMode) = (position, dark);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive("FlasksGame");
        Host.Step(3);
    }

    private void Tap(params ReadOnlySpan<int> flasks)
    {
        foreach (var flask in flasks) Host.Tap(Game.FlaskVisions[flask].SceneObject);
    }

    private void Move(IEnumerable<(int From, int To)> moves)
    {
        foreach (var (from, to) in moves) Tap(from, to);
    }

    private void AwaitWin() => Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOCompleteWindowViewController, 300));

    /// <summary>Plays moves by the rules alone.</summary>
    private static void AssertWon(FlasksGameLayout position, string name)
    {
        // The replay changes the layout it is given, so a position cannot be used again
        // afterwards.
        var moves = FlasksSolver.Solve(position);
        Assert.True(moves is not null, name);
        foreach (var (from, to) in moves)
        {
            // The rule is asked before the ball moves, so a solver that cheats fails here.
            Assert.True(position.Flasks[to].Takes(position.Flasks[from].TopBall), name);
            position.Flasks[to].Push(position.Flasks[from].Pop());
        }
        // All balls lie in full flasks of one kind: twelve balls at a height of four make three.
        Assert.Equal(position.BallsCount / Flask.Height, position.CompleteCount);
    }

    [Fact]
    public void EveryPositionCanBeSorted()
    {
        foreach (var name in Settings.Levels.SelectMany(static level => level.Layouts).Append("tutorial2"))
        {
            var position = FlasksGameLayout.Load(name)!;
            Assert.Null(position.FindMistake(Kinds));
            position.Shuffle(Kinds);
            // Empty flasks must stand together at the end, and there must be at least one. Without
            // any, FindIndex gives -1, Skip leaves out nothing and the check fails.
            Assert.True(position.Flasks.FindIndex(static flask => !flask.IsNonEmpty) is var first && position.Flasks.Skip(first).All(static flask => !flask.IsNonEmpty));
            AssertWon(position, name);
        }
        foreach (var random in Settings.Levels.SelectMany(static level => level.RandomLayouts))
            for (var i = 0; i < 10; i++) AssertWon(FlasksMixer.Mix(random, Kinds), $"{random.UniqElements} in {random.FlasksNum}");
    }

    /// <summary>Few flasks are easily mixed into something that nobody could sort.</summary>
    [Theory]
    [InlineData(3, 4, 1000)]
    [InlineData(3, 3, 20)]
    public void NarrowCabinetsAreFair(int kinds, int flasks, int times)
    {
        for (var i = 0; i < times; i++)
        {
            var position = FlasksMixer.Mix(new() { UniqElements = kinds, FlasksNum = flasks }, Kinds);
            // A mix that comes out sorted would be no game.
            Assert.True(position.CompleteCount < kinds);
            AssertWon(position, $"try {i}");
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(99_999)]
    public void ARoundIsWonWithTheMouse(int points)
    {
        Play(points: points);
        // The moves are worked out in full before the first tap.
        Move(FlasksSolver.Solve(Game.Layout)!);
        AwaitWin();
    }

    [Fact]
    public void ATapLiftsDropsOrChangesTheMind()
    {
        Play(Position("aaab", "bbba", "", "cccc"));
        // An empty flask has nothing to lift and a finished one is not opened, so neither gets
        // chosen.
        Tap(2, 3);
        Assert.Equal(-1, Game.ChosenFlask);
        Tap(0, 1);  // it does not fit: the other one's ball is lifted
        Assert.Equal(1, Game.ChosenFlask);
        // Tapping the chosen flask again puts its ball back, which is no turn and leaves nothing
        // to cancel.
        Tap(1);
        Assert.Equal((-1, false), (Game.ChosenFlask, Game.CanCancelTurn()));
        // The b goes to the empty flask and the a from the second to the first, giving aaaa, bbb
        // and b. One b is still apart, so the game goes on until the next move.
        Tap(0, 2, 1, 0);
        Assert.Equal(MiniGameState.Active, Game.State);
        Tap(2, 1);
        AwaitWin();
    }

    [Fact]
    public void ToolsAreGreyWhileTheyCannotHelp()
    {
        Play(Position("aaab", "bbba", ""));
        var (undo, spare) = (Button(CancelHint.Path), Button(AddFlaskHint.Path));
        Assert.Equal(("undoDisable", "spare"), (undo.Sprite!.SpriteName, spare.Sprite!.SpriteName));
        // A grey button still answers, but with a message instead of a move.
        Host.Tap(undo.SceneObject);
        Assert.Equal("ID_Text_Flasks_NothingToTakeBack", Message);
        PressButton();
        Host.Step(60);
        Tap(0, 2);
        Assert.Equal("undo", undo.Sprite.SpriteName);
        Host.Tap(undo.SceneObject);
        Assert.Equal(("undoDisable", 4), (undo.Sprite.SpriteName, Game.FlaskVisions[0].Balls.Count));
        // Three flasks are there at the start, so fifteen presses lead to the limit of 18.
        for (var i = 3; i < 18; i++)
        {
            Host.Tap(spare.SceneObject);
            Host.Step(20);
        }
        Assert.Equal((18, "spareDisable"), (Game.Layout.Flasks.Count, spare.Sprite.SpriteName));

        static HOHintVisualElement Button(string path) => Game.MainPanelViewController!.View!.GetHitElement(path)!;
    }

    [Fact]
    public void ADeadEndIsTold()
    {
        Play(Position("abab", "baba", "cb", "aab"));
        // The b lands on aab and leaves c alone. The other three flasks are then full, and c takes
        // neither of their tops, b and a, so no move is left.
        Tap(2, 3);
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Flasks_NoAvailableMoves", 60 * (Settings.DelaySeconds + 2)));
        // The clock stands as long as the message is open and goes on after it is closed.
        var clock = Game.Timer!.RemainingTimeSec;
        Host.Step(120);
        Assert.Equal(clock, Game.Timer.RemainingTimeSec);
        PressButton();
        Host.Step(60);
        Assert.True(Game.Timer.RemainingTimeSec < clock);

        Game.CancelTurn();
        Tap(2, 3);
        // The dead end is over before the delay has passed, so the message must not come.
        Game.AddFlask();  // in time
        Host.Step(60 * (Settings.DelaySeconds + 2));
        Assert.False(InstancesManager.WindowsManager.IsNonInitialWindowsExist);
    }

    /// <summary>It is told to whoever still plays: not over the end of a game, and without time not before there is more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADeadEndIsToldWhileTheGameGoesOn(bool leaves)
    {
        Play(Position("abab", "baba", "cb", "aab"));
        Tap(2, 3);
        if (leaves)
        {
            Click("MainPanel", "OnCloseButtonClick");
            PressRight();
        }
        else Game.Timer!.Advance(Game.Timer.RemainingTimeSec);
        Host.Step(60 * (Settings.DelaySeconds + 2));
        Assert.Null(Message);
        if (leaves) return;
        // More time is accepted, and only then may the message about the dead end appear.
        Host.Tap(WindowOf<TimeIsUpViewController>()!.useButton!.SceneObject);
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Flasks_NoAvailableMoves", 60 * (Settings.DelaySeconds + 2)));
    }

    [Fact]
    public void InTheDarkEachMoveUncoversMore()
    {
        Play(Position("abb", "a", "", "aab"), dark: true);
        var balls = Game.FlaskVisions[0].Balls;
        // Only the run of equal balls on top is shown: both b are visible, the a below them is
        // not.
        Assert.Equal([false, true, true], balls.Select(static ball => ball.Ball!.Active));
        Tap(0, 2);
        Assert.False(balls[0].Ball!.Active);
        // The first move took one b and left the other covering the a. This one takes that too.
        Tap(0, 2);
        Assert.True(balls[0].Ball!.Active);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void NoHasteLosesABall(int seed)
    {
        Play(points: 99_999);
        var (random, count) = (new Random(seed), Game.Layout.BallsCount);
        for (var i = 0; i < 1500; i++)
        {
            // Chooses flasks without waiting for balls in flight; a frame passes only about every
            // third time. The seed makes the haste repeatable.
            Game.FlaskVisions[random.Next(Game.FlaskVisions.Count)].OnChoose();
            if (random.Next(20) == 0) Game.HintLayer!.OnHintPress(random.Next(8) == 0 ? AddFlaskHint.Path : CancelHint.Path);
            if (random.Next(3) == 0) Host.Step();
            // Random play may happen to win, and then there is nothing left to compare.
            if (Game.State != MiniGameState.Active) return;
        }
        Assert.Equal(count, Game.Layout.BallsCount);
        // What is seen must match the layout. A top ball at index 2 means three balls.
        Assert.All(Game.FlaskVisions, static flask => Assert.Equal(Game.Layout.Flasks[flask.Num].GetTopBallNum + 1, flask.Balls.Count));
        while (Game.CanCancelTurn()) Game.CancelTurn();
        // With all turns taken back the start is restored, apart from added flasks, and it must
        // still be solvable with the mouse.
        Move(FlasksSolver.Solve(Game.Layout)!);
        AwaitWin();
    }
}

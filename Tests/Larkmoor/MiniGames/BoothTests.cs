/*
 * Checks what the booths have in common when time runs out, a pause comes or a drag is
 * interrupted. Play launches the first location of a kind, and Begin waits until it can be played.
 * The AllButOne overloads bring a game to the brink of winning and return the action that finishes
 * it, so a test can cut the clock in between. For pipes that action is empty, because the mouse
 * button is left down and only its release is missing. Two further tests drag a piece while a
 * window, a minimised game or the end of time interferes.
 */
using Larkmoor.MiniGames;
using Larkmoor.MiniGames.Bingo;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.MiniGames.Words;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>What holds for all booths of the fair.</summary>
public sealed class BoothTests() : VisitTest(player: new PreparedPlayer { Level = 16 })
{
    // Null while no booth is running, which lets the waits below poll it during loading.
    private static MiniGame? Game => UniversalController.Instance.Game as MiniGame;

    // A window that is still opening or closing does not count; it must have reached the Visible
    // state.
    private static bool IsTimeOffered => InstancesManager.WindowsManager.VisibleViews.Any(static window => window is TimeIsUpViewController { State: ViewController.WindowState.Visible });

    // Returns the location so that a test can look at the points it ends up with.
    private LocationModel Play(MiniGameType type)
    {
        var place = Map.Locations.First(place => place.MiniGameType == type);
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive(MiniGameControllerFactory.LevelOf(type));
        Begin();
        return place;
    }

    /// <summary>As a player does who needs a while to look.</summary>
    private void Begin()
    {
        // The puzzle stops at its start button and waits for a press, while the others become
        // playable by themselves. Either state ends the wait.
        Assert.True(Host.StepUntil(static () => Game is { Playable: true } or PuzzleGame { View.startButton.Active: true }, 1200));
        if (Game is PuzzleGame { Playable: false } puzzle) puzzle.View.OnStartButtonClick();
        Assert.True(Host.StepUntil(static () => Game is { Playable: true }, 60));
    }

    [Theory]
    [InlineData(MiniGameType.Bingo)]
    [InlineData(MiniGameType.Puzzle)]
    [InlineData(MiniGameType.Flow)]
    [InlineData(MiniGameType.Pairs)]
    [InlineData(MiniGameType.Words)]
    public void WhoeverRunsOutOfTimeMayTryAgain(MiniGameType type)
    {
        var place = Play(type);
        // The old game is kept, because after the restart only the instance tells the new one from
        // it.
        var (first, coins) = (Game!, Player.Coins);
        first.Timer!.Advance(first.Timer.RemainingTimeSec + 1);
        Assert.True(Host.StepUntil(static () => IsTimeOffered, 300));
        // Escape declines the offer of more time, and the fail window has to follow.
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOFailWindowViewController { State: ViewController.WindowState.Visible }, 300));
        // Losing earns no points and neither costs nor brings coins.
        Assert.Equal((0, coins), (place.HOData.Points, Player.Coins));
        Click("HOFailWindow", nameof(HOFailWindowViewController.OnRestartClick));
        // The old game may still be in place while the level loads, so the wait asks for another
        // instance and for loading to be over.
        Assert.True(Host.StepUntil(() => Game is not null && Game != first && !LevelsManager.IsLevelLoading, 1200));
        Begin();
        // A fresh clock, not the one that has run out.
        Assert.True(Game!.Timer!.RemainingTimeSec > 30);
    }

    /// <summary>A move that began in time wins, and nobody is asked to pay for more.</summary>
    [Theory]
    [InlineData(MiniGameType.Bingo)]
    [InlineData(MiniGameType.Puzzle)]
    [InlineData(MiniGameType.Flow)]
    [InlineData(MiniGameType.Words)]
    public void TheLastMoveMayOutlastTheClock(MiniGameType type)
    {
        Play(type);
        Host.Step(120);
        var lastMove = Game switch
        {
            BingoGame bingo => AllButOne(bingo),
            PuzzleGame puzzle => AllButOne(puzzle),
            FlowGame flow => AllButOne(flow),
            WordsGame words => AllButOne(words),
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };
        // Only a tenth of a second is left. The preparation steps frames of its own, so the clock
        // can be cut only after it.
        Game.Timer!.Advance(Game.Timer.RemainingTimeSec - 0.1f);
        Assert.Equal(MiniGameState.Active, Game.State);
        lastMove();
        // Either outcome ends the wait, so a wrong offer of time shows up as the wrong window and
        // not as a timeout.
        Assert.True(Host.StepUntil(static () => IsTimeOffered || UniversalController.Instance.CompleteWindow is not null, 600));
        Assert.IsType<HOCompleteWindowViewController>(UniversalController.Instance.CompleteWindow);
    }

    /// <summary>The hand lets go of the last pipe when the game is paused. That wins it, and time runs on.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APauseMayFindTheGameWon(bool minimises)
    {
        Play(MiniGameType.Flow);
        // Leaves the mouse button down on the last cell. The returned action is empty and can be
        // dropped.
        AllButOne((FlowGame)Game!);
        if (minimises) Host.Minimise();
        else Host.Press(KeyCode.Escape);
        Host.Step(60);
        Host.Restore();
        Host.Mouse.Up();
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOCompleteWindowViewController, 300));
    }

    /// <summary>A tool has dealt the last stamp, which is still to come.</summary>
    private Action AllButOne(BingoGame bingo)
    {
        // Stamps the first four cells of each card at once; the fifth then completes the row.
        foreach (var cell in bingo.View.Cards.SelectMany(static card => card.Cells.Take(4))) cell.SheduleSelection(0, "Stamp");
        Host.Step(2);
        return () =>
        {
            // Half a second is longer than the tenth left on the clock, so the stamp lands after
            // time is up.
            foreach (var card in bingo.View.Cards) card.Cells[4].SheduleSelection(0.5f, "Stamp");
        };
    }

    // Swaps pieces into place until one swap is left. Each round taps a misplaced piece and then
    // the one lying on its target, which puts at least the first one right. A single piece can
    // never be left over, so the last two lie on each other's places. At least two pieces must be
    // misplaced at the start.
    private Action AllButOne(PuzzleGame puzzle)
    {
        while (true)
        {
            var away = puzzle.Elements.Where(static piece => piece.State != PuzzleElement.StateType.Completed).ToList();
            var (piece, other) = (away[0], puzzle.GetElement(away[0].TargetTileX, away[0].TargetTileY));
            Host.Tap(piece.SceneObject);
            // The first of the last two is already picked, so the remaining tap completes the swap
            // and the puzzle.
            if (away.Count == 2) return () => Host.Tap(other.SceneObject);
            Host.Tap(other.SceneObject);
            Host.Step(25);
        }
    }

    /// <summary>The last pipe is joined, and the hand still holds it.</summary>
    private Action AllButOne(FlowGame flow)
    {
        // These pipes are laid through the cell handlers, without the mouse. The first pipe is
        // kept for the hand.
        foreach (var tube in flow.Board.Tubes.Skip(1).ToList())
        {
            flow.OnCellDown(tube.ValidPath[0]);
            foreach (var cell in tube.ValidPath) flow.OnCellOver(cell);
            flow.OnCellUp(tube.ValidPath[^1]);
        }
        foreach (var (i, cell) in flow.Board.Tubes[0].ValidPath.ToList().Index())
        {
            Host.Mouse.MoveTo(Aim.At(cell.SceneObject));
            Host.Step(2);
            // Pressed only once the pointer rests on the first cell, and not released here.
            if (i == 0) Host.Mouse.Down();
            Host.Step(2);
        }
        return static () => { };
    }

    // Completes all rows but the first, then puts that row in order except for two swapped
    // letters. It needs a word with at least two different letters.
    private Action AllButOne(WordsGame words)
    {
        foreach (var row in words.Words.Skip(1)) row.Complete();
        var letters = words.Words[0].Letters;
        // Swapping two equal signs would still spell the word, and the game would be won too
        // early.
        var other = letters.First(letter => letter.Sign != letters[0].Sign);
        foreach (var letter in letters) letter.Index = letter.StartIndex;
        (letters[0].Index, other.Index) = (other.Index, 0);
        foreach (var letter in letters) letter.Snap();
        // The first letter is chosen now; the tap on the other one swaps them and completes the
        // word.
        Host.Tap(letters[0].SceneObject);
        Host.Step(12);
        return () => Host.Tap(other.SceneObject);
    }

    /// <summary>Whatever takes a piece out of the hand, it falls, and can be taken up again.</summary>
    [Theory]
    [InlineData(MiniGameType.Puzzle, "pause")]
    [InlineData(MiniGameType.Puzzle, "minimise")]
    [InlineData(MiniGameType.Puzzle, "time")]
    [InlineData(MiniGameType.Words, "pause")]
    [InlineData(MiniGameType.Words, "minimise")]
    [InlineData(MiniGameType.Words, "time")]
    public void NothingHangsInTheAir(MiniGameType type, string interruption)
    {
        Play(type);
        Host.Step(120);
        var piece = Game is PuzzleGame puzzle ? puzzle.Elements[0] : (SceneComponent)((WordsGame)Game!).Words[0].Letters[0];
        var held = Aim.At(piece.SceneObject);
        Host.Mouse.MoveTo(held);
        Host.Step(2);
        Host.Mouse.Down();
        Host.Step(2);
        // Moving with the button down makes it a drag. A negative Z shows that the piece is
        // lifted.
        Host.Mouse.MoveTo(held + new Vector2(25, 0));
        Host.Step(2);
        Assert.True(piece.Transform.LocalPosition.Z < 0);
        switch (interruption)
        {
            case "pause": Host.Press(KeyCode.Escape); break;
            case "minimise": Host.Minimise(); break;
            default: Game!.Timer!.Advance(Game.Timer.RemainingTimeSec + 1); break;
        }
        Host.Step(interruption == "time" ? 20 : 60);
        // The button is still down. A piece that has left the hand must not follow the pointer.
        Host.Mouse.MoveTo(new Vector2(Screen.Width / 2, Screen.Height / 2));
        Host.Step(60);
        Host.Mouse.Up();
        Host.Restore();
        Host.Step(60);
        if (interruption == "time") Assert.True(IsTimeOffered);
        else
        {
            // Closes the pause, which minimising has opened as well.
            Host.Press(KeyCode.Escape);
            Assert.True(Host.StepUntil(static () => !InstancesManager.WindowsManager.IsNonInitialWindowsExist, 120));
            Host.Step(60);
        }
        // A tile must lie on its own place again, a letter in its slot: the one with index 2 at
        // twice letterSizeX.
        if (piece is PuzzleElement tile) Assert.Equal(tile.GetTilePosition() with { Z = 0 }, tile.Transform.LocalPosition);
        else Assert.Equal((Letter.StateType.Idle, new Vector3(((Letter)piece).Index * Word.letterSizeX, 0, 0)), (((Letter)piece).State, piece.Transform.LocalPosition));
    }

    /// <summary>An impatient player presses before the pause has gone. The piece could not be laid down then, and the clock never ended.</summary>
    [Theory]
    [InlineData(MiniGameType.Puzzle)]
    [InlineData(MiniGameType.Words)]
    public void APieceThatIsDraggedFromBelowAWindowComesDown(MiniGameType type)
    {
        Play(type);
        Host.Step(120);
        var piece = Game is PuzzleGame puzzle ? puzzle.Elements[0] : (SceneComponent)((WordsGame)Game!).Words[0].Letters[0];
        // Both are noted before the window comes, since the piece has to return to exactly this
        // spot.
        var (place, rest) = (Aim.At(piece.SceneObject), piece.Transform.LocalPosition);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Host.Press(KeyCode.Escape);
        Host.Mouse.MoveTo(place);
        Host.Step(2);
        // The button goes down while the window is still closing, so the press begins below it and
        // the drag only after it has gone.
        Host.Mouse.Down();
        Assert.True(Host.StepUntil(static () => !InstancesManager.WindowsManager.IsNonInitialWindowsExist, 120));
        Host.Step(30);
        Host.Mouse.MoveTo(place + new Vector2(5, 0));
        Host.Step(2);
        Host.Mouse.MoveTo(place + new Vector2(25, 0));
        Host.Step(5);
        Assert.True(piece.Transform.LocalPosition.Z < 0);
        Host.Mouse.Up();
        Host.Step(60);
        Assert.Equal(rest, piece.Transform.LocalPosition);
        // The clock has to be able to end the game, which it could not if a piece still counted as
        // held.
        Game!.Timer!.Advance(Game.Timer.RemainingTimeSec + 1);
        Assert.True(Host.StepUntil(static () => IsTimeOffered, 300));
    }
}

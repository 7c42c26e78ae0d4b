/*
 * Plays bingo rounds through a simulated host that steps frames and sends taps and keys. Play
 * writes the points of a skill level into the location, mounts it, launches the scene and waits
 * for arrival; after that the tests read the running game through Game and Cards. Time passes only
 * as the tests step frames or advance the clock. The check of drawn numbers needs no scene and
 * calls the number maker directly. The rest cover winning, the tools, the clock under pauses, the
 * first lesson and the cost of a wrong stamp.
 */
using Larkmoor.MiniGames.Bingo;
using Larkmoor.Prepared;
using Larkmoor.Tutorials;

namespace Larkmoor.Tests;

/// <summary>Bingo with the game's own booth and design.</summary>
public sealed class BingoTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [MarkNumberHint.Path] = 50, [RandomNumbersHint.Path] = 50 } })
{
    // Looked up anew at each read. The cast fails if another kind of game is running, so Play has
    // to come first.
    private static BingoGame Game => (BingoGame)UniversalController.Instance.Game!;
    private static IReadOnlyList<Card> Cards => Game.View.Cards;

    private void Play(int stars)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Bingo")!;
        // The points decide the difficulty, so they must be in the model before it is mounted and
        // launched. The number of stars is an index into SkillLevels.
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive("BingoGame");
        Host.Step(3);
    }

    // First free cell on the active cards whose number is active right now, or null if there is
    // none. It is searched afresh at each read, so a loop over it ends once nothing is left to
    // stamp.
    private static CardCell? Drawn => Game.View.GetActiveCards().SelectMany(static card => card.GetFreeCells()).FirstOrDefault(static cell => Game.IsActiveNumber(cell.Number));

    /// <summary>Whoever stamps all that is drawn wins before the time is up.</summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(1, MarkNumberHint.Path)]
    [InlineData(2, RandomNumbersHint.Path)]
    [InlineData(3, null)]
    [InlineData(4, RandomNumbersHint.Path)]
    [InlineData(5, null)]
    [InlineData(5, MarkNumberHint.Path)]
    public void WhoeverMissesNothingWins(int stars, string? tool)
    {
        // The seed mixes the stars with the length of the tool's path, so that each row of data
        // replays the same round. No tool adds 0.
        Randomizer.InitState(stars + (tool?.Length ?? 0));
        Play(stars);
        if (tool is not null) Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(tool));
        // This tool only arms the crayon; the tap on a cell spends it.
        if (tool == MarkNumberHint.Path) Host.Tap(Cards[^1].Cells[12].SceneObject);
        // One turn is 60 frames, a second of play, so the loop gives up when the round's own time
        // is over.
        for (var second = 0; second < Game.TimeAmount && Game.Playable; second++)
        {
            Host.Step(60);
            while (Game.Playable && Drawn is { } cell) Host.Tap(cell.SceneObject);
        }
        Assert.Equal((MiniGameState.GameWin, Cards.Count), (Game.State, BingoGameController.Instance!.Info.ItemsCount));
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOCompleteWindowViewController, 300));
    }

    /// <summary>Each block brings every line, and no number comes twice among seven.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void EveryLineIsDrawnInTheFirstBlock(int cards)
    {
        // The settings are there only once a controller exists. Without it the block is 22 numbers
        // per card, capped at MaxNumber: 22 for one card, 44 for two.
        var length = BingoGameController.Instance?.Settings?.BlockLength(cards) ?? Math.Min(22 * cards, BingoGame.MaxNumber);
        for (var round = 0; round < 300; round++)
        {
            // Repeated numbers are dropped, so four cards give at most 20 numbers to look for.
            int[] lines = [.. Enumerable.Range(0, cards * 5).Select(static _ => Randomizer.GetRandValue(1, 76)).Distinct()];
            var drawn = BingoGame.MakeNumbers(lines, length);
            Assert.Equal(10 * length, drawn.Count);
            Assert.Empty(lines.Except(drawn.Take(length)));
            // The search starts six places back and must find nothing before i itself. For i = 10
            // it starts at 4, and the same number at 7 would be found first and fail.
            for (var i = 0; i < drawn.Count; i++) Assert.True(drawn.IndexOf(drawn[i], Math.Max(0, i - 6)) == i);
        }
    }

    /// <summary>A tool has stamped a number on one card. The other card waits for it, too.</summary>
    [Fact]
    public void WhatAToolHasStampedIsStillDrawn()
    {
        Play(1);
        // The number must not be active yet, or the later draw would prove nothing.
        var cell = Cards[0].Cells.First(static cell => !Game.IsActiveNumber(cell.Number));
        Game.HintLayer!.OnHintPress(MarkNumberHint.Path);
        Host.Tap(cell.SceneObject);
        Assert.True(cell.IsSelected);
        // Draws without waiting for balls. The limit turns a number that never comes into a failed
        // assertion instead of an endless loop.
        for (var i = 0; i < 2000 && !Game.IsActiveNumber(cell.Number); i++) Game.GetNumber();
        Assert.True(Game.IsActiveNumber(cell.Number));
    }

    /// <summary>Clock and balls stop while the crayon waits, whatever is paused and resumed meanwhile.</summary>
    [Fact]
    public void TheCrayonStopsTime()
    {
        Play(0);
        Host.Step(200);
        Game.HintLayer!.OnHintPress(MarkNumberHint.Path);
        // A resume must not start the clock again while the crayon still waits for its cell.
        Game.PauseTimer();
        Game.ResumeTimer();
        Host.Step(2);
        // The clock, the place of the first ball and the count of numbered balls are taken
        // together; all three must be the same after 300 more frames.
        var before = (Game.Timer!.RemainingTimeMs, Game.Balls.Balls[0].Transform.LocalPosition, Game.Balls.Balls.Count(static ball => ball.Number > 0));
        Host.Step(300);
        Assert.Equal(before, (Game.Timer!.RemainingTimeMs, Game.Balls.Balls[0].Transform.LocalPosition, Game.Balls.Balls.Count(static ball => ball.Number > 0)));
        // The stamp spends the crayon, and both the clock and the balls have to move again.
        Host.Tap(Cards[0].Cells[0].SceneObject);
        Host.Step(150);
        Assert.True(Game.Balls.Balls.Count(static ball => ball.Number > 0) > before.Item3);
        Assert.True(Game.Timer!.RemainingTimeMs < before.RemainingTimeMs);
    }

    [Fact]
    public void EscapePausesWhileTheCrayonWaits()
    {
        Play(0);
        Game.HintLayer!.OnHintPress(MarkNumberHint.Path);
        Host.Step(60);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.True(HOPauseTapWindowController.Instance.Exists);
        // Escape has to lead to the pause, not to the question whether to quit.
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static window => window is QuitGameWindowController);
    }

    /// <summary>It would run out while the cards celebrate.</summary>
    [Fact]
    public void TheLastStampStopsTheClock()
    {
        Play(0);
        var line = Cards[0].GetWinNumbers();
        // The list is fixed beforehand, since each stamp changes which cells are free.
        foreach (var cell in Cards[0].GetFreeCells().Where(cell => line.Contains(cell.Number)).ToList())
        {
            Game.HintLayer!.OnHintPress(MarkNumberHint.Path);
            Host.Step(3);
            // Half a second is left before each stamp. If the clock ran on after the last one, it
            // would reach 00:00 during the wait for the window.
            Game.Timer!.Advance(Game.Timer.RemainingTimeSec - 0.5f);
            Host.Tap(cell.SceneObject);
        }
        Assert.Equal(MiniGameState.GameWin, Game.State);
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow.Exists, 300));
        Assert.NotEqual("00:00", ((HOCompleteWindowViewController)UniversalController.Instance.CompleteWindow!).time!.Text);
    }

    /// <summary>One ball waits with the clock until its number is stamped.</summary>
    [Fact]
    public void ANewcomerLearnsToStamp()
    {
        // Must be reset before the scene starts, so that the lesson is given.
        TutorialController.FindByName(BingoGame.Lesson)!.IsComplete = false;
        Play(0);
        var (cell, left) = (Game.TutorialCell!, Game.Timer!.RemainingTimeMs);
        Assert.Equal((4, 2), (cell.X, cell.Y));
        Assert.True(Host.StepUntil(static () => Game.Balls.IsTutorialShown, 600));
        // The lesson holds the clock by itself, and a pause that ends must not let go of it.
        Game.PauseTimer();
        Game.ResumeTimer();
        Host.Step(300);
        Assert.Equal((left, 1), (Game.Timer!.RemainingTimeMs, Game.Balls.Balls.Count(static ball => ball.Number > 0)));
        // The clock still stands here, so the label can only change through the penalty.
        Host.Tap(Cards[0].Cells.First(static cell => !Game.IsActiveNumber(cell.Number)).SceneObject);
        Assert.Equal("01:25", Game.MainPanelViewController!.View!.TimerLabel!.Text);  // a mistake shows at once
        Host.Tap(cell.SceneObject);
        Host.Step(150);
        Assert.Equal((true, true), (cell.IsSelected, Game.Balls.Balls.Count(static ball => ball.Number > 0) > 1));
        Assert.True(Game.Timer!.RemainingTimeMs < left);
    }

    /// <summary>The pause comes while the lesson's ball still rolls, and the clock stands anyway.</summary>
    [Fact]
    public void TheLessonGoesOnAfterAPause()
    {
        TutorialController.FindByName(BingoGame.Lesson)!.IsComplete = false;
        Play(0);
        Assert.True(Host.StepUntil(static () => Game.Balls.Balls.Any(static ball => ball.Number > 0), 600));
        // The ball is under way but the lesson's hint is not shown yet, which is the moment the
        // pause has to hit.
        Host.Step(20);
        Assert.False(Game.Balls.IsTutorialShown);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.True(HOPauseTapWindowController.Instance.Exists);
        HOPauseTapWindowController.Instance!.Close();
        Assert.True(Host.StepUntil(static () => Game.Balls.IsTutorialShown, 600));
    }

    [Fact]
    public void AWrongStampCostsTimeAndAStampedCellNothing()
    {
        Play(0);
        Host.Step(10);
        var clock = Game.Timer!;
        clock.Advance(60);
        var (left, played) = (clock.RemainingTimeSec, clock.CurTimeSec);
        Host.Tap(Cards[0].Cells.First(static cell => !Game.IsActiveNumber(cell.Number)).SceneObject);
        Assert.InRange(left - clock.RemainingTimeSec, 4.5f, 6);
        // The penalty shortens the time left but is not counted as time played. The spare second
        // allows for frames that pass during the tap.
        Assert.InRange(clock.CurTimeSec, played, played + 1);
        Host.Step(70);
        // The ring shows the share of time left. With about 65 of some 90 seconds gone, that is a
        // little over a quarter.
        Assert.InRange(Game.MainPanelViewController!.View!.watch!.ring!.FillAmount, 0.2f, 0.3f);
        Game.HintLayer!.OnHintPress(MarkNumberHint.Path);
        Host.Tap(Cards[0].Cells[24].SceneObject);
        left = clock.RemainingTimeSec;
        // The second tap hits a cell that is already stamped. The time is read again after the
        // first, so only this tap is measured.
        Host.Tap(Cards[0].Cells[24].SceneObject);
        Assert.InRange(left - clock.RemainingTimeSec, 0, 1);
    }
}

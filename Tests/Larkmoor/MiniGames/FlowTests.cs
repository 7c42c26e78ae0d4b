/*
 * Tests the pipes booth, from generated walls to drawing, crossing and the hint tool. Play
 * launches the scene at a level chosen by stars. Draw then feeds cells straight to the game's
 * handlers, while one test uses the real pointer. Lay replaces the generated pipes with known
 * ones. A tube keeps its solution in ValidPath and what has been drawn in Path, and the tests
 * compare the two.
 */
using Larkmoor.MiniGames.Flow;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Pipes with the game's own wall and design.</summary>
public sealed class FlowTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [ShowValidTubeHint.Path] = 50 } })
{
    private static FlowGame Game => (FlowGame)UniversalController.Instance.Game!;
    private static Board Board => Game.Board;

    private void Play(int stars)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Flow")!;
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive("FlowGame");
        Host.Step(3);
    }

    // Presses on the first cell, passes over all of them and releases on the last. The cells need
    // not be neighbours, in which case the game has to bridge the gap.
    private static void Draw(params ReadOnlySpan<Cell> cells)
    {
        Game.OnCellDown(cells[0]);
        foreach (var cell in cells) Game.OnCellOver(cell);
        Game.OnCellUp(cells[^1]);
    }

    /// <summary>Pipes as they are laid by a test: rows, with a letter for each pipe's way.</summary>
    private void Lay(params (int X, int Y)[][] ways)
    {
        Board.Clear();
        foreach (var (i, way) in ways.Index())
        {
            var tube = new Tube(Board, Color.White, way.Length, false) { Number = i };
            Board.Tubes.Add(tube);
            // The way is laid as if drawn, saved as the solution and then cleared, so the tube
            // starts undrawn. Saving has to come before clearing, or there would be nothing to
            // keep.
            foreach (var (x, y) in way) tube.AddCellToPath(Board.Cells[x, y]);
            tube.CreateConectors();
            tube.SaveValidPath();
            tube.ClearPath();
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(0, true)]
    [InlineData(5, true)]
    public void EveryWallCanBeSolved(int stars, bool firstLesson = false)
    {
        Play(stars);
        for (var seed = 0; seed < 30; seed++)
        {
            Randomizer.InitState(seed);
            // The constructor does all the work on the board it is given, so the object itself is
            // not needed.
            _ = new LevelGenerator(Board, Game.Activator.Colors, false, firstLesson);
            var covered = Board.Tubes.SelectMany(static tube => tube.ValidPath).ToList();
            // The solutions together fill the whole wall, and the next check makes sure that no
            // two pipes share a cell.
            Assert.Equal(Board.TilesX * Board.TilesY, covered.Distinct().Count());
            Assert.Equal(covered.Count, covered.Distinct().Count());
            foreach (var way in Board.Tubes.Select(static tube => tube.ValidPath))
            {
                Assert.True(way.Count >= 3);
                // Two cells of a way may touch only if one follows the other. A way (0,0), (1,0),
                // (1,1), (0,1) would fail, since its first and last cells are neighbours. This
                // rules out shortcuts.
                for (var i = 0; i < way.Count; i++)
                    for (var j = i + 1; j < way.Count; j++)
                        Assert.Equal(j == i + 1, Math.Abs(way[i].X - way[j].X) + Math.Abs(way[i].Y - way[j].Y) == 1);
            }
        }
        // Solves the last wall of the loop in the running game.
        foreach (var tube in Board.Tubes.ToList()) Draw([.. tube.ValidPath]);
        Assert.Equal((MiniGameState.GameWin, Board.Tubes.Count), (Game.State, FlowGameController.Instance!.Info.ItemsCount));
    }

    /// <summary>The last level goes on for whoever has more stars than there are levels.</summary>
    [Fact]
    public void FiveStarsNeedNoSixLevels()
    {
        var levels = CurrentGameState.Instance.GetModel<FlowGameSettings>(FlowGameSettings.Path)!.Settings;
        // Keeps two levels and must happen before the launch. Five stars then have to end up with
        // index 1.
        levels.RemoveRange(2, levels.Count - 2);
        Play(5);
        Assert.Equal((levels[1].TilesX, levels[1].Flows), (Board.TilesX, Board.Tubes.Count));
    }

    // Nine pipes of at least three cells need 27, but the wall has 25. The second row leaves the
    // search no steps at all. Both must still give a wall with proper pipes.
    [Theory]
    [InlineData(9, LevelGenerator.MostSteps)]
    [InlineData(4, 0)]
    public void TooMuchBecomesLess(int pipes, int steps)
    {
        Play(0);
        var board = new Board(5, 5, pipes);
        // The new board borrows the cells of the running one, 5 by 5, which the generator needs to
        // work on.
        Array.Copy(Board.Cells, board.Cells, 25);
        _ = new LevelGenerator(board, Game.Activator.Colors, false, false, steps);
        Assert.NotEmpty(board.Tubes);
        Assert.All(board.Tubes, static tube => Assert.True(tube.ValidPath.Count >= 3));
    }

    /// <summary>It takes the way of the pointer, not the shortest one.</summary>
    [Fact]
    public void APipeFollowsTheMouse()
    {
        Play(0);
        (int, int)[] way = [(0, 0), (0, 1), (1, 1), (2, 1), (2, 0), (3, 0), (4, 0)];
        // The solution of the first pipe runs straight along the row in five cells, while the
        // pointer goes round (1, 0) in seven.
        Lay([(0, 0), (1, 0), (2, 0), (3, 0), (4, 0)], [(2, 3), (3, 3), (4, 3)]);
        foreach (var (i, (x, y)) in way.Index())
        {
            Host.Mouse.MoveTo(Aim.At(Board.Cells[x, y].SceneObject));
            Host.Step(2);
            if (i == 0) Host.Mouse.Down();
            Host.Step(2);
        }
        Host.Mouse.Up();
        Host.Step(3);
        Assert.Equal(way, Board.Tubes[0].Path.Select(static cell => (cell.X, cell.Y)));
        Assert.Equal(Tube.StateType.Completed, Board.Tubes[0].State);
    }

    [Fact]
    public void PipesGiveWayAndGrowBack()
    {
        Play(0);
        Lay([(0, 0), (1, 0), (2, 0), (3, 0), (4, 0)], [(2, 2), (3, 2), (4, 2)]);
        var (low, high) = (Board.Tubes[0], Board.Tubes[1]);
        Draw(Board.Cells[0, 0], Board.Cells[4, 0]);  // in one jump
        Assert.Equal((Tube.StateType.Completed, 5), (low.State, low.Length));

        // The second pipe is pulled across the first at (2, 0). While it is held the first only
        // gives way, and it is whole again as soon as the hand draws back.
        Game.OnCellDown(Board.Cells[2, 2]);
        Game.OnCellOver(Board.Cells[2, 1]);
        Game.OnCellOver(Board.Cells[2, 0]);
        Assert.Equal(Tube.StateType.GiveWay, low.State);
        Game.OnCellOver(Board.Cells[2, 1]);
        Assert.Equal(Tube.StateType.Completed, low.State);
        // Letting go on the foreign cell makes the cut final: the first pipe keeps (0, 0) and (1,
        // 0), and the cells beyond are free.
        Game.OnCellOver(Board.Cells[2, 0]);
        Game.OnCellUp(Board.Cells[2, 0]);
        Assert.Equal((Tube.StateType.Path, 2), (low.State, low.Length));
        Assert.Null(Board.Cells[3, 0].Tube);

        // Redrawing the first pipe takes (2, 0) back, and then the second is laid along its own
        // row.
        Draw(Board.Cells[0, 0], Board.Cells[4, 0]);
        Draw(Board.Cells[2, 2], Board.Cells[4, 2]);
        Assert.Equal((MiniGameState.GameWin, 2), (Game.State, FlowGameController.Instance!.Info.ItemsCount));
        Assert.Equal(Tube.StateType.Completed, high.State);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void TheToolLeavesAWallThatCanBeFinished(int frames)
    {
        Play(1);
        Host.Step(frames);
        var tube = Board.Tubes[0];
        Game.OnCellDown(tube.Start!);
        // The first pipe is led over the middle of the second's solution and still held when the
        // tool is used, which is as awkward as a wall can be.
        foreach (var cell in Board.Tubes[1].ValidPath.Skip(1).SkipLast(1)) Game.OnCellOver(cell);
        Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(ShowValidTubeHint.Path));
        Host.Step(90);
        var hinted = Assert.Single(Board.Tubes, static t => t.IsHinted);
        // Goes from start to end in one jump, and the hinted pipe has to follow its solution.
        Draw(hinted.Start!, hinted.End!);
        Assert.Equal(hinted.ValidPath, hinted.Path);
        // The pipes are all drawn again along their solutions, which the tool must not have
        // spoiled.
        foreach (var left in Board.Tubes.ToList()) Draw([.. left.ValidPath]);
        Assert.Equal(MiniGameState.GameWin, Game.State);
    }
}

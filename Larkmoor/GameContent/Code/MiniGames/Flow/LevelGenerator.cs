/*
 * Lays pipes over a grid by a random walk with a limited number of steps, and saves each path as
 * the solution. Generate sets the target lengths, lets Fill repeat Attempt until the board is full
 * or the steps run out, and then falls back on straight rows. Within an attempt, Pass leads the
 * pipes on one after another with a shared head and direction, and ShareTubeLength hands a stuck
 * pipe's missing cells to later ones. After a failed attempt the pipes beside free cells are
 * cleared, while the others stay as they are for the next try.
 */
namespace Larkmoor.MiniGames.Flow;

/// <summary>
/// Fills the whole board with pipes that do not touch themselves, and leaves only their taps to be seen. Each pipe walks on until it is as long as it
/// should be; one that is stuck passes on what it lacks, and those around a hole are laid again.
/// </summary>
public sealed class LevelGenerator
{
    /// <summary>What the generator tries in about a second. Then a simple board has to do.</summary>
    public const int MostSteps = 1_000_000;
    private const int MostPasses = 30, MostRestarts = 100, Shortest = 3, Directions = 4, TutorialLength = 4;
    private const float turnProbability = 0.1f;

    /// <summary>
    /// Indexed by direction: 0 lowers y, 1 raises x, 2 raises y, 3 lowers x. Turn and
    /// AddInversePath step through this order, so neighbours in it must stay at right angles.
    /// </summary>
    private static readonly int[] DX = [0, 1, 0, -1], DY = [-1, 0, 1, 0];

    private readonly Board board;
    private readonly IReadOnlyList<Color> colors;
    private readonly bool showPathes, isTutorial;
    private readonly int tilesX, tilesY, tubesCount, mostSteps;
    private readonly Cell[,] map;
    private readonly List<Tube> tubes;
    private readonly HashSet<Tube> wrongTubes = [];

    /// <summary>
    /// During the search freeCells holds the cells that no pipe's TargetLength accounts for: the
    /// target lengths plus freeCells equal the size of the board. Code that changes a target has to
    /// keep this sum, because Attempt takes zero after a finished pass as a full board.
    /// </summary>
    private int freeCells, direction, walk, steps, headX, headY;
    /// <summary>
    /// In the first pass the head runs on from where it is; later each unfinished pipe goes on from
    /// its own end.
    /// </summary>
    private bool isFirstPass;

    /// <summary>
    /// Generates at once, so the board's cells must exist and colors must not be empty, as it is a
    /// divisor. A mostSteps of 0 skips the search and gives straight rows.
    /// </summary>
    public LevelGenerator(Board board, IReadOnlyList<Color> colors, bool showPathes, bool isTutorial, int mostSteps = MostSteps)
    {
        (this.board, this.colors, this.showPathes, this.isTutorial, this.mostSteps) = (board, colors, showPathes, isTutorial, mostSteps);
        (tilesX, tilesY, map, tubes) = (board.TilesX, board.TilesY, board.Cells, board.Tubes);
        // A board of 5 by 5 allows at most 8 pipes. Math.Clamp throws if its upper limit is below
        // 1, so at least three cells are needed.
        tubesCount = Math.Clamp(board.TubesCount, 1, tilesX * tilesY / Shortest);  // shorter pipes would join taps that touch
        Generate();
    }

    public void Generate()
    {
        Log.Info("=== Generate Level ===");
        CreateTubes();
        if (!Fill()) LaySimply();
        foreach (var tube in tubes)
        {
            tube.CreateConectors();
            // Copies the path, so it has to come before ClearPath empties it.
            tube.SaveValidPath();
            if (showPathes) tube.ShowValidPath(false);
            else tube.ClearPath();
        }
        if (freeCells != 0) Log.Info($"freeCellsCount={freeCells}");
    }

    /// <summary>Makes the pipes with the lengths that they are to have: the first ones are longer than the last.</summary>
    private void CreateTubes()
    {
        board.Clear();
        var (length, more) = Math.DivRem(tilesX * tilesY, tubesCount);
        for (var i = 0; i < tubesCount; i++) tubes.Add(new Tube(board, colors[i % colors.Count], length + (i < more ? 1 : 0), showPathes) { Number = i });
        for (var i = 0; i < tubesCount / 2; i++)
        {
            // What one pipe gains, its partner from the end of the list loses, so the sum stays.
            // For 25 cells and 5 pipes the length is 5, the shares are 2 and 1.8 rounded to 2, and
            // the targets become 7, 7, 5, 3, 3.
            var share = (int)MathF.Round((length - Shortest) * (1 - Math.Clamp((float)i / tubesCount * 0.5f, 0, 1)));
            tubes[i].TargetLength += share;
            tubes[tubesCount - 1 - i].TargetLength -= share;
        }
        (freeCells, headX, headY, direction, steps, isFirstPass) = (0, 0, tilesY - 1, 0, 0, true);
        // Steps that the head takes before anything is laid, to vary where the first pipe begins.
        // On an empty board it follows the walls from the corner at x 0 and the highest y.
        walk = Randomizer.GetRandValue(0, 2 * (tilesX + tilesY));
    }

    private bool Fill()
    {
        // The steps are counted across all attempts and set back only by CreateTubes.
        while (steps < mostSteps)
        {
            if (Attempt()) return true;
            FindFreeCellsWrongTubes();
            DestroyWrongTubes();
        }
        return false;
    }

    private bool Attempt()
    {
        for (var pass = 0; pass < MostPasses; pass++)
        {
            if (pass > 0)
            {
                // Another order gives other pipes the first choice of cells; each keeps its
                // Number. The tutorial is not shuffled, because its pipe must stay at index 0.
                if (!isTutorial) Randomizer.RandomizeList(tubes);
                ShareTubeLength(0, ref freeCells, null);
            }
            if (isTutorial) LayTutorialTube();
            var placed = Pass(isTutorial ? 1 : 0);
            isFirstPass = false;
            if (!placed) return false;
            if (freeCells == 0) return true;
        }
        return false;
    }

    private void LayTutorialTube()
    {
        var tube = board.TutorialTube = tubes[0];
        // The second pipe takes over whatever the tutorial pipe has beyond four cells: from a
        // target of 7 it gets 3. This runs in each pass, since ShareTubeLength may have lengthened
        // the first pipe again.
        tubes[1].TargetLength += tube.TargetLength - TutorialLength;
        tube.TargetLength = TutorialLength;
        tube.Clear();
        for (var x = 1; x <= TutorialLength; x++) tube.AddCellToPath(map[x, 2]);
    }

    /// <summary>Leads each pipe on in turn; false when one finds no place.</summary>
    private bool Pass(int k)
    {
        var (restarts, rotations) = (0, 0);
        while (++steps < mostSteps)
        {
            while (!isFirstPass && k < tubesCount && tubes[k].Length >= tubes[k].TargetLength) k++;
            if (k == tubesCount) return true;
            var tube = tubes[k];
            if (!isFirstPass)
            {
                if (tube.Length == 0)
                {
                    if (!GoToFreeCell()) return false;
                    tube.AddCellToPath(map[headX, headY]);
                }
                else (headX, headY, direction) = (tube.Path[^1].X, tube.Path[^1].Y, tube.LastDirect);
            }
            var (x, y) = (headX + DX[direction], headY + DY[direction]);
            if (IsFree(x, y) && !IsTubeCrossSelf(tube, headX, headY, x, y))
            {
                (headX, headY, rotations) = (x, y, 0);
                // While the walk lasts the head moves without laying cells and without random
                // turns.
                if (walk > 0)
                {
                    walk--;
                    continue;
                }
                tube.AddCellToPath(map[x, y]);
                tube.LastDirect = direction;
                if (tube.Length >= tube.TargetLength) Next();
                if (Randomizer.GetRandValue(0f, 1f) <= turnProbability) Turn(tube);
                continue;
            }
            Turn(tube);
            // Four turns without a step mean that every direction is closed. The pipe is then
            // tried from its other end, and after that it is finished, accepted as too short, or
            // started again.
            if (++rotations < Directions) continue;
            rotations = 0;
            if (tube.Length >= 2) AddInversePath(tube);
            if (tube.Length >= tube.TargetLength) Next();
            else if (tube.Length >= Shortest)
            {
                Next();
                // Next has already moved k on, so the missing cells go to the pipes after this
                // one. For the last pipe there are none, and the cells wait in freeCells for the
                // next pass.
                ShareTubeLength(k, ref freeCells, tube);
            }
            else
            {
                tube.Clear();
                // Next sets the count of restarts back, so the limit holds for the pipe being laid
                // and not for the whole pass.
                if (!GoToFreeCell() || ++restarts > MostRestarts) return false;
                tube.AddCellToPath(map[headX, headY]);
                tube.LastDirect = direction;
            }
        }
        return false;

        void Next()
        {
            k++;
            GoToFreeCell();
            restarts = 0;
        }
    }

    private void Turn(Tube tube) => tube.LastDirect = direction = (direction + 1) % Directions;

    private bool IsInside(int x, int y) => x >= 0 && y >= 0 && x < tilesX && y < tilesY;
    private bool IsFree(int x, int y) => IsInside(x, y) && map[x, y].Tube is null;
    private bool IsOf(Tube tube, int x, int y) => IsInside(x, y) && map[x, y].Tube == tube;

    private bool GoToFreeCell() => FindFreeCell(out headX, out headY);

    public bool FindFreeCell(out int x, out int y)
    {
        // Starts at a random cell and visits each cell once, row by row with wrapping. From (3, 4)
        // on 5 by 5 it goes through (4, 4), (0, 4), (1, 4), (2, 4) and on to (3, 0). If it returns
        // false, x and y name the last cell tried, which is taken.
        var (x0, y0) = (Randomizer.GetRandValue(0, tilesX), Randomizer.GetRandValue(0, tilesY));
        (x, y) = (x0, y0);
        for (var i = 0; i < tilesY; i++)
            for (var j = 0; j < tilesX; j++)
            {
                (x, y) = ((x0 + j) % tilesX, (y0 + i) % tilesY);
                if (map[x, y].Tube is null) return true;
            }
        return false;
    }

    /// <summary>Shares the cells that a pipe could not fill among those after it; without any, they stay for the next pass.</summary>
    public void ShareTubeLength(int startTubeIndex, ref int cells, Tube? tube)
    {
        if (tube is not null)
        {
            cells += tube.TargetLength - tube.Length;
            tube.TargetLength = tube.Length;
        }
        // Deals out one cell at a time in turn. A pipe stuck at 5 of 7 gives up 2, so each of the
        // next two pipes grows by one; a lone successor gets both.
        for (var i = startTubeIndex; startTubeIndex < tubesCount && cells > 0; cells--)
        {
            tubes[i].TargetLength++;
            if (++i == tubesCount) i = startTubeIndex;
        }
    }

    /// <summary>Whether a pipe would lie beside itself after a step, or soon have to.</summary>
    public bool IsTubeCrossSelf(Tube tube, int prevX, int prevY, int nx, int ny)
    {
        for (var d = 0; d < Directions; d++)
        {
            var (x, y) = (nx + DX[d], ny + DY[d]);
            if ((x, y) != (prevX, prevY) && IsOf(tube, x, y)) return true;
        }
        // Looks at the two cells diagonally ahead as well. For a step from (2, 2) to (3, 2) these
        // are (4, 3) and (4, 1); if the pipe held one, going straight on would bring it beside
        // itself.
        return nx == prevX
            ? IsOf(tube, nx + 1, 2 * ny - prevY) || IsOf(tube, nx - 1, 2 * ny - prevY)
            : IsOf(tube, 2 * nx - prevX, ny + 1) || IsOf(tube, 2 * nx - prevX, ny - 1);
    }

    /// <summary>Grows a stuck pipe from its other end.</summary>
    public void AddInversePath(Tube tube)
    {
        var (first, second) = (tube.Path[0], tube.Path[1]);
        // The direction that leads from the second cell to the first, which carries the pipe
        // straight on: (2, 2) to (2, 3) gives 2. If nothing matches, FindIndex returns -1 and the
        // search begins at 0.
        var g = Math.Max(0, Array.FindIndex([0, 1, 2, 3], d => (DX[d], DY[d]) == (first.X - second.X, first.Y - second.Y)));
        for (var failures = 0; tube.Length < tube.TargetLength && failures < Directions;)
        {
            var (x, y) = (first.X + DX[g], first.Y + DY[g]);
            if (IsFree(x, y) && !IsTubeCrossSelf(tube, first.X, first.Y, x, y))
            {
                tube.AddCellToPathFront(first = map[x, y]);
                failures = 0;
                continue;
            }
            // Turns the opposite way to Turn. Each cell laid sets the failures back, so the loop
            // ends at the target length or when all four sides are closed.
            g = (g + Directions - 1) % Directions;
            failures++;
        }
    }

    public void FindFreeCellsWrongTubes()
    {
        foreach (var cell in map)
        {
            if (cell.Tube is not null) continue;
            // Collects the pipes on all four sides of a hole; the set keeps a pipe that borders
            // several holes from being listed twice.
            for (var d = 0; d < Directions; d++)
                if (IsInside(cell.X + DX[d], cell.Y + DY[d]) && map[cell.X + DX[d], cell.Y + DY[d]].Tube is { } tube) wrongTubes.Add(tube);
        }
    }

    public void DestroyWrongTubes()
    {
        // The target length stays, so Pass sees an empty pipe and grows it anew from a free cell.
        foreach (var tube in wrongTubes) tube.Clear();
        wrongTubes.Clear();
    }

    /// <summary>A straight pipe in each row.</summary>
    private void LaySimply()
    {
        Log.Info("Labyrinthine Wrong Tubes Found");
        foreach (var tube in tubes) tube.Clear();
        // One pipe to a row, so those beyond the number of rows are dropped: 8 pipes on 5 rows
        // leave 5.
        if (tubes.Count > tilesY) tubes.RemoveRange(tilesY, tubes.Count - tilesY);
        foreach (var (y, tube) in tubes.Index())
            for (var x = 0; x < tilesX; x++) tube.AddCellToPath(map[x, y]);
        (freeCells, board.TutorialTube) = (0, null);
    }
}

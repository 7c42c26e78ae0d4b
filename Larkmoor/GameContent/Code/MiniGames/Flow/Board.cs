/*
 * Keeps the grid of cells with the pipes laid on it, and finds ways across it. Board and
 * PathFinder share one cell array, so cells placed in it after construction are seen by both. The
 * search is breadth-first and leaves its marks on the cells themselves.
 */
namespace Larkmoor.MiniGames.Flow;

/// <summary>The cells, from the lower left, and the pipes that are laid through them.</summary>
public sealed class Board
{
    public Board(int tilesX, int tilesY, int tubesCount)
    {
        (TilesX, TilesY, TubesCount) = (tilesX, tilesY, tubesCount);
        Cells = new Cell[tilesX, tilesY];
        PathFinder = new PathFinder(Cells);
    }

    public int TilesX { get; }
    public int TilesY { get; }
    public int TubesCount { get; }
    public Cell[,] Cells { get; }
    public PathFinder PathFinder { get; }
    public List<Tube> Tubes { get; } = [];

    /// <summary>The one that the lesson asks for.</summary>
    public Tube? TutorialTube { get; set; }

    public void Clear()
    {
        foreach (var tube in Tubes) tube.Clear();
        Tubes.Clear();
        foreach (var cell in Cells) cell.Clear();
    }
}

/// <summary>Finds the shortest way over the board: a quick hand jumps over cells.</summary>
public sealed class PathFinder(Cell[,] map)
{
    private static readonly int[] DX = [1, -1, 0, 0], DY = [0, 0, 1, -1];

    private readonly record struct Step(int X, int Y, int PrevIndex, Cell Cell);

    private readonly List<Step> queue = [];
    private int timeStamp;

    /// <param name="condition">Whether a cell may be entered.</param>
    public bool GetPath(ref List<Cell> path, Cell start, Cell end, Func<Cell, bool> condition)
    {
        // A new stamp makes all marks of earlier searches out of date, so no cell has to be reset.
        timeStamp++;
        path.Clear();
        queue.Clear();
        queue.Add(new Step(start.X, start.Y, -1, start));
        start.TimeStamp = timeStamp;
        var found = -1;
        for (var i = 0; i < queue.Count && found < 0; i++)
            for (var d = 0; d < DX.Length && found < 0; d++)
            {
                var (x, y) = (queue[i].X + DX[d], queue[i].Y + DY[d]);
                // The bounds are checked before the cell is read; "is var next" always matches and
                // merely names it. The condition is asked of the end cell too, but not of the
                // start.
                if (x < 0 || y < 0 || x >= map.GetLength(0) || y >= map.GetLength(1) || map[x, y] is var next && (next.TimeStamp == timeStamp || !condition(next))) continue;
                next.TimeStamp = timeStamp;
                queue.Add(new Step(x, y, i, next));
                if (next == end) found = queue.Count - 1;
            }
        // Also the result when start and end are the same, since the start is already marked. The
        // path is then left empty.
        if (found < 0) return false;
        // Walks back from the end until the start's index of -1, so the path holds both end cells.
        for (var i = found; i >= 0; i = queue[i].PrevIndex) path.Add(queue[i].Cell);
        path.Reverse();
        return true;
    }
}

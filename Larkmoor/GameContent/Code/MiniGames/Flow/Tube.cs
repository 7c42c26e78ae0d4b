namespace Larkmoor.MiniGames.Flow;

/// <summary>A pipe between two taps. While it is drawn it cuts others, which grow back if it retreats before it is let go.</summary>
public sealed class Tube
{
    public enum StateType { Init = 0, Path = 1, GiveWay = 2, Completed = 3 }

    private const int TouchingTaps = 2;
    private const float HintDelay = 0.5f;

    private readonly Board board;
    private readonly List<Cell> path = [];
    private readonly HashSet<Tube> prevTubes = [];
    private List<Cell> validPath = [], foundPath = [];
    private Cell? start, end;

    /// <summary>So many cells a cut pipe still shows.</summary>
    private int giveWayIndex;

    /// <summary>A pipe between two taps that have their places.</summary>
    public Tube(Board board, Cell start, Cell end, Color color)
    {
        (this.board, this.start, this.end, Color) = (board, start, end, color);
        ShowConectors();
    }

    /// <summary>For the generator, which finds the taps' places later.</summary>
    public Tube(Board board, Color color, int targetLength, bool showPath) => (this.board, Color, TargetLength, ShowPathSprites) = (board, color, targetLength, showPath);

    public Color Color { get; }

    /// <summary>The number of the pipe's colour and sign.</summary>
    public int Number { get; init; }
    public StateType State { get; private set; }

    /// <summary>Laid by the tool, and bound.</summary>
    public bool IsHinted { get; private set; }
    public bool IsScored { get; set; }
    public bool ShowPathSprites { get; set; }

    /// <summary>What the generator wants, and where it went last.</summary>
    public int TargetLength { get; set; }
    public int LastDirect { get; set; }

    public IReadOnlyList<Cell> Path => path;
    public IReadOnlyList<Cell> ValidPath => validPath;
    public int Length => path.Count;
    public Cell? Start => start;
    public Cell? End => end;

    public bool IsConector(Cell cell) => cell == start || cell == end;
    public bool IsPath(Cell cell) => path.Contains(cell);

    private void ShowConectors()
    {
        foreach (var tap in new[] { start!, end! })
        {
            tap.SetTube(this);
            tap.ShowJack();
        }
    }

    public void CreateConectors()
    {
        if (path.Count == 0) return;
        (start, end) = (path[0], path[^1]);
        ShowConectors();
    }

    /// <summary>A tap is pressed: the pipe begins anew there.</summary>
    public void StartPath(Cell cell)
    {
        if (IsHinted) return;
        ClearPath();
        State = StateType.Init;
        ShowPathSprites = true;
        AddCellToPath(cell);
    }

    /// <summary>The pipe itself is pressed: it ends there and goes on.</summary>
    public void CutBackTo(Cell cell)
    {
        if (IsHinted) return;
        AddCell(cell);
        if (path.Count > 1) State = StateType.Path;
        UpdateSprites();
    }

    /// <summary>Leads the pipe on to a cell, however far that is.</summary>
    public void AddCellToPath(Cell cell)
    {
        if (IsHinted) return;
        if (cell.Tube is { IsHinted: true })
        {
            cell.PlayBlockEffect();
            return;
        }
        if (path.Count > 0 && path[^1] == cell) return;
        if (path.Count > TouchingTaps && IsConector(path[^1]))
        {
            path[^1].ClearPath();
            path.RemoveAt(path.Count - 1);
        }
        if (path.Count == 0) AddCell(cell);
        else
        {
            var last = path[^1];
            if (Math.Abs(cell.X - last.X) + Math.Abs(cell.Y - last.Y) < 2) AddCell(cell);
            else if (board.PathFinder.GetPath(ref foundPath, last, cell, next => MayCross(next, cell, last)))
                for (var i = 1; i < foundPath.Count; i++) AddCell(foundPath[i]);
        }
        if (path.Count > 1) State = StateType.Path;
        UpdateSprites();
    }

    private bool MayCross(Cell cell, Cell target, Cell last) => cell.Tube is not { } owner || !owner.IsHinted && (!owner.IsConector(cell) || owner == this && (cell == target || cell == last));

    public void AddCell(Cell cell)
    {
        if (path.IndexOf(cell) is >= 0 and var index)
            for (var i = path.Count - 1; i >= index; i--)
            {
                var cut = path[i];
                path.RemoveAt(i);
                if (cut.Tube == this) cut.ClearPath();
            }
        var other = cell.Tube == this ? null : cell.Tube;
        if (other?.IsConector(cell) is not true)
        {
            path.Add(cell);
            cell.SetTube(this);
            if (other is not null)
            {
                other.GiveWay(cell);
                prevTubes.Add(other);
                cell.PlayDisconnectEffect();
                FlowGame.Play("wrong");
            }
        }
        foreach (var tube in prevTubes) tube.GiveWay();
    }

    public void AddCellToPathFront(Cell cell)
    {
        path.Insert(0, cell);
        cell.SetTube(this);
        UpdateSprites();
    }

    /// <summary>Cuts the pipe where another one crosses it. Of a joined pipe the longer part stays.</summary>
    public void GiveWay(Cell cell)
    {
        if (State == StateType.Path && path.Count > 1 && IsConector(path[^1]) && path.IndexOf(cell) < path.Count / 2) path.Reverse();
        GiveWay();
    }

    /// <summary>Takes back the cells that are free again, and ends before the first that is not.</summary>
    public bool GiveWay()
    {
        for (var i = 0; i < path.Count; i++)
        {
            if (path[i].Tube is null) path[i].SetTube(this);
            if (path[i].Tube == this) continue;
            for (var j = i + 1; j < path.Count; j++)
                if (path[j].Tube == this) path[j].ClearPath();
            UpdateSprites(i);
            (giveWayIndex, State) = (i, StateType.GiveWay);
            return true;
        }
        State = StateType.Path;
        UpdateSprites();
        CheckCompleted();
        return false;
    }

    /// <summary>Keeps the cut that another pipe has made: the player has let go.</summary>
    public void SaveGiveWay()
    {
        if (State != StateType.GiveWay) return;
        path.RemoveRange(giveWayIndex, path.Count - giveWayIndex);
        State = StateType.Path;
    }

    /// <summary>Ends the drawing where the player has let go.</summary>
    public void FinishPath()
    {
        if (IsHinted) return;
        SaveCuts();
        CheckCompleted();
    }

    private void SaveCuts()
    {
        foreach (var tube in prevTubes) tube.SaveGiveWay();
        prevTubes.Clear();
    }

    public void CheckCompleted()
    {
        if (path.Count > TouchingTaps && IsConector(path[0]) && IsConector(path[^1])) State = StateType.Completed;
    }

    public void ClearPath()
    {
        foreach (var cell in path)
            if (cell.Tube == this) cell.ClearPath();
        path.Clear();
    }

    public void Clear()
    {
        foreach (var cell in path) cell.Clear();
        path.Clear();
    }

    public void SaveValidPath() => validPath = [.. path];

    /// <summary>Lays the pipe as the generator did.</summary>
    /// <param name="isGlow">Binds it, too: nobody can move it any more.</param>
    public void ShowValidPath(bool isGlow)
    {
        ClearPath();
        foreach (var cell in validPath) AddCell(cell);
        ShowPathSprites = true;
        UpdateSprites();
        if (isGlow)
        {
            for (var i = 1; i < path.Count - 1; i++) path[i].ShowWired();
            (IsHinted, State) = (true, StateType.Completed);
        }
        SaveCuts();
    }

    public void ShowValidPathDelayed(SceneObject owner, Action done) => Tweens.AfterSeconds(owner, HintDelay, () =>
    {
        ShowValidPath(true);
        start!.PlayConnectEffect();
        end!.PlayConnectEffect();
        done();
    });

    public void ShowComplitedEffect()
    {
        start!.ShowGlow();
        end!.ShowGlow();
    }

    public void UpdateSprites() => UpdateSprites(path.Count);

    private void UpdateSprites(int count)
    {
        if (!ShowPathSprites) return;
        for (var i = 0; i < count; i++) path[i].SetSprite(ShapeOf(i, count));
    }

    private string ShapeOf(int i, int count)
    {
        if (count == 1) return "";
        var cell = path[i];
        if (i == 0 || i == count - 1)
        {
            var to = path[i == 0 ? 1 : count - 2];
            return to.X > cell.X ? "CenterRight" : to.X < cell.X ? "CenterLeft" : to.Y > cell.Y ? "CenterUp" : "CenterDown";
        }
        var (a, b) = (path[i - 1], path[i + 1]);
        if (a.X == b.X) return "Vertical";
        if (a.Y == b.Y) return "Horisontal";
        var (upright, level) = a.X == cell.X ? (a, b) : (b, a);
        return (upright.Y > cell.Y ? "Up" : "Down") + (level.X < cell.X ? "Left" : "Right");
    }
}

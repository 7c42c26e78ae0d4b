/*
 * Builds a grid of numbered cells and watches it for a full line. Clicks and stamps come up from
 * the cells, and the card hands them on through its own events before it acts on them. After a
 * stamp it searches its lines; the first full one is ringed, the card is marked as finished and
 * its cells are shut. Init has to run first, since the lines, the tutorial cell and the win
 * numbers are all read from the grid it fills.
 */
namespace Larkmoor.MiniGames.Bingo;

/// <summary>Five by five numbers, each column from its own fifteen. Its first full line finishes it.</summary>
public sealed class Card : MonoBehaviourEx
{
    public const int CountX = BingoGame.ColumnsCount, CountY = 5, NumInColumn = BingoGame.MaxNumber / CountX;
    public const float CellSizeX = 65, CellSizeY = 65;
    /// <summary>
    /// Twelve lines, numbered as LineOf reads them: 0 to 4 are rows, 5 to 9 columns, 10 and 11 the
    /// diagonals. GetWinNumbers and FindFigure rely on the same numbering.
    /// </summary>
    private const int Lines = CountX + CountY + 2;
    private const float BannerSeconds = 1.5f;

    public event Action<Card>? OnFigureFound;
    public event Action<CardCell>? OnCellClicked, OnCellSelected;

    /// <summary>The middle of the cells.</summary>
    public SceneObject? center;
    public SceneObject? cellPrefab, lineDiagonalDownPrefab, lineDiagonalUpPrefab, lineHorPrefab, lineVertPrefab, banner, crackers;
    public SceneSprite? background;
    public Color completedColor = Color.White;

    private readonly List<CardCell> cellsList = [];
    private readonly CardCell[,] cells = new CardCell[CountX, CountY];
    private int shakeTweenId = -1;

    public bool IsFigureFound { get; private set; }

    /// <summary>The cell by which a newcomer learns to stamp: the middle one of the last column.</summary>
    public CardCell TutorialCell => cells[CountX - 1, CountY / 2];

    /// <summary>Row by row.</summary>
    public IReadOnlyList<CardCell> Cells => cellsList;

    public void Init()
    {
        for (var k = 0; k < CountX * CountY; k++)
        {
            var copy = SceneObject.Copy(cellPrefab!, center!);
            copy.Active = true;
            copy.Transform.LocalPosition = PlaceOf(k % CountX, k / CountX);
            cellsList.Add(cells[k % CountX, k / CountX] = copy.Get<CardCell>()!);
        }
        for (var x = 0; x < CountX; x++)
        {
            // Column 1, for example, shuffles 16 to 30 and keeps the first five, so no number
            // comes twice on a card.
            var column = Enumerable.Range(x * NumInColumn + 1, NumInColumn).ToList();
            Randomizer.RandomizeList(column);
            for (var y = 0; y < CountY; y++) cells[x, y].Init(column[y], x, y);
        }
        foreach (var cell in cellsList)
        {
            cell.OnClicked += ClickCell;
            cell.OnSelected += SelectCell;
        }
    }

    /// <summary>
    /// The whole-number halves are exact only because both counts are odd. Cell (0, 0) lies at
    /// (-130, 130), and the middle cell (2, 2) at zero.
    /// </summary>
    private static Vector3 PlaceOf(int x, int y) => new(CellSizeX * (x - (CountX - 1) / 2), CellSizeY * ((CountY - 1) / 2 - y), 0);

    /// <summary>Rows, then columns, then both diagonals.</summary>
    private IEnumerable<CardCell> LineOf(int line) => Enumerable.Range(0, CountX).Select(k => line switch
    {
        < CountY => cells[k, line],
        < CountY + CountX => cells[line - CountY, k],
        CountY + CountX => cells[k, k],
        _ => cells[CountX - 1 - k, k],
    });

    /// <summary>The numbers of one line, which the game will draw soon.</summary>
    public List<int> GetWinNumbers() => [.. LineOf(Randomizer.GetRandValue(0, Lines)).Select(static cell => cell.Number)];

    /// <summary>
    /// The list is a new one, so a caller may shuffle it without disturbing the card's own order.
    /// </summary>
    public List<CardCell> GetFreeCells() => cellsList.FindAll(static cell => !cell.IsSelected);

    private void ClickCell(CardCell cell)
    {
        Guard.Each(OnCellClicked, cell);
        // A cell reports its click after any stamp, so one that is still free here was a miss. A
        // running shake is left alone: starting another would take a shifted height for the place
        // of rest.
        if (cell.IsSelected || shakeTweenId >= 0) return;
        var y = Transform.LocalPosition.Y;
        PlayTween(ref shakeTweenId, () => Tweens.MoveLocal(SceneObject, Axis.Y, y + 10, 0.25f).Ease(Easing.Shake).Repeat(2).OnDone(() => shakeTweenId = -1));
    }

    private void SelectCell(CardCell cell)
    {
        Guard.Each(OnCellSelected, cell);
        if (IsFigureFound || !FindFigure()) return;
        // Set before the event, so that handlers asking the view for active cards no longer get
        // this one.
        IsFigureFound = true;
        Guard.Each(OnFigureFound, this);
        foreach (var each in cellsList)
        {
            each.Get<Collider>()?.Enabled = false;
            each.FinishHint();
        }
    }

    /// <summary>Rings the first full line: columns come first, then rows.</summary>
    private bool FindFigure()
    {
        int[] order = [.. Enumerable.Range(CountY, CountX), .. Enumerable.Range(0, CountY), Lines - 2, Lines - 1];
        var line = Array.FindIndex(order, line => LineOf(line).All(static cell => cell.IsSelected));
        if (line < 0) return false;
        var (ring, place) = order[line] switch
        {
            < CountY and var y => (lineHorPrefab, PlaceOf(CountX / 2, y)),
            < CountY + CountX and var x => (lineVertPrefab, PlaceOf(x - CountY, CountY / 2)),
            Lines - 2 => (lineDiagonalDownPrefab, Vector3.Zero),
            _ => (lineDiagonalUpPrefab, Vector3.Zero),
        };
        ring!.Transform.LocalPosition = place with { Z = ring.Transform.LocalPosition.Z };
        ring.Active = true;
        ShowBingoAnimation();
        return true;
    }

    private void ShowBingoAnimation()
    {
        banner!.Active = crackers!.Active = true;
        banner.Transform.LocalScale = new Vector3(0.01f, 0.01f, 1);
        // Grows for 0.5 seconds, stays for 1.5 and shrinks for 0.3, so the banner is gone after
        // about 2.3 seconds.
        Tweens.Scale(banner, Vector3.One, 0.5f).Ease(Easing.OutBack).OnDone(() =>
            Tweens.Scale(banner, new Vector3(0.01f, 0.01f, 1), 0.3f).Ease(Easing.InBack).DelaySeconds(BannerSeconds).OnDone(() => banner.Active = false));
        Tweens.AfterSeconds(SceneObject, 0.5f, static () => BingoGame.Play("Bingo"));
        // Each pause is the wait before the next sound, so they start at 0, 0.16, 0.31, 0.46 and
        // 0.61 seconds.
        var delay = 0f;
        foreach (var (sound, pause) in new[] { ("Firecracker-04-A", 0.16f), ("Firecracker-03-B", 0.15f), ("Firecracker-1-C", 0.15f), ("Firecracker-04-A", 0.15f), ("Firecracker-03-B", 0) })
        {
            Tweens.AfterSeconds(SceneObject, delay, () => BingoGame.Play(sound));
            delay += pause;
        }
        Tweens.Value(SceneObject, background!.Color, completedColor, 1, color => background.Color = color);
        // More than a show: this marks the free cells as finished too, so that a stamp still due
        // from the dice has no effect.
        foreach (var cell in cellsList) cell.FinishAnimation(completedColor);
    }
}

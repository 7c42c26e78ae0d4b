/*
 * Shows the ticket and passes events between its nine fields and ScratchCardGame. Init creates the
 * game first, which subscribes to the view's events, and then copies the fields from a template.
 * When a field opens, the view lights equal prizes and only then tells the game, which may end the
 * round and call back ShowWin, ShowClosedCards or ShowFailMessage. Leaving during play asks for
 * confirmation.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.MiniGames.ScratchCard;

/// <summary>Opens the window in which a scratch card is played.</summary>
public sealed class ScratchCardStarter(ScratchCardItemModel scratchCardItem) : WindowStarter<ScratchCardView>("MiniGames/ScratchCard", "ScratchCardView")
{
    public ScratchCardItemModel ScratchCardItem => scratchCardItem;

    protected override void SetUp(ScratchCardView view) => view.Init(scratchCardItem);
}

/// <summary>A ticket with nine fields of foil, over whatever is showing.</summary>
public sealed class ScratchCardView : LMViewController
{
    private const string Atlas = "Atlases/games/scratch";
    private const int Fields = 9, Columns = 3;
    private const float FieldX = 192, FieldY = 104, FadeSeconds = 0.25f, Pulse = 1.1f, PulseSeconds = 0.22f;

    private static readonly string[] Skins = ["cristal", "coin", "energy", "random", "emerald", "ruby", "silver", "chest1", "chest2", "chest3", "chest4", "crown", "present", "snowflake", "star"];

    public event Action<Cell>? OnCellScratchStart, OnCellScratchFinish, OnCellOpen;

    public UISprite? backgroundTex;
    public UILabel? cardName, tip, failMessage;
    public SceneObject? cellPrefab;
    public Texture? brush;

    /// <summary>What foil stays on an open field.</summary>
    public List<Texture> OpenMasks = [];
    public float openDelay = 0.2f;

    private readonly List<Cell> cells = [];
    private ScratchCardGame? game;

    public Texture Brush => brush!;
    public IReadOnlyList<Cell> Cells => cells;
    public ScratchCardGame? Game => game;

    public void Init(ScratchCardItemModel scratchCardItem)
    {
        game = new ScratchCardGame(this, scratchCardItem);
        // A skin number outside the list takes the nearest end of it, so a card with an unknown
        // skin still finds a picture.
        var skin = Skins[Math.Clamp((int)scratchCardItem.Skin, 0, Skins.Length - 1)];
        (backgroundTex!.Atlas, backgroundTex.SpriteName) = (Assets.Load<SpriteCollection>($"{Atlas}/ltr_b_{skin}"), $"ltr_b_{skin}");
        cardName!.Text = LocalizationManager.GetLocalizedString(scratchCardItem.GetDefaultLocalizationID(), true);
        for (var i = 0; i < Fields; i++)
        {
            var copy = SceneObject.Copy(cellPrefab!, cellPrefab!.Transform.Parent!.SceneObject);
            copy.Name = $"Cell{i}";
            // Offsets are counted from the template, which marks the middle field: i = 0 lies at
            // (-192, 104), i = 4 at (0, 0) and i = 8 at (192, -104).
            copy.Transform.LocalPosition += new Vector3((i % Columns - 1) * FieldX, (1 - i / Columns) * FieldY, 0);
            copy.Active = true;
            var cell = copy.Get<Cell>()!;
            cell.Init(this, $"ltr_scratch_{skin}");
            cell.OnScratchStart += field => Guard.Each(OnCellScratchStart, field);
            cell.OnScratchFinish += field => Guard.Each(OnCellScratchFinish, field);
            cell.OnOpen += OpenCell;
            cells.Add(cell);
        }
        // Hidden only now that the copies are made; they were switched on one by one.
        cellPrefab!.Active = false;
        failMessage!.Alpha = 0;
    }

    public Texture? GetOpenMask() => Randomizer.GetRandomElement(OpenMasks);

    /// <summary>The first equal prizes light up, and later ones join them.</summary>
    private void OpenCell(Cell cell)
    {
        // Fields that open after the round has ended do not light up, so a chance triple among
        // them is not shown as a win.
        if (game is { State: ScratchCardGame.MiniGameState.Active })
        {
            // Only fields that have been given a prize count, and prizes are equal when both name
            // and count match.
            List<List<Cell>> groups = [.. cells.Where(static field => field.Item is not null).GroupBy(static field => (field.Item!.ItemName, field.Item.Count)).Select(static group => group.ToList())];
            // A pair that is already lit keeps its place: if A, B, A lit the two A and a second B
            // follows, the B fields stay dark.
            var chosen = groups.Find(static group => group[0].IsSelected) ?? groups.MaxBy(static group => group.Count);
            // A single prize is not worth lighting.
            if (chosen is { Count: > 1 })
                foreach (var field in chosen) field.Select();
        }
        // Must come after the lighting. The game may leave Active on this event and call ShowWin,
        // which pulses only selected fields, so the third one has to be lit by now.
        Guard.Each(OnCellOpen, cell);
    }

    /// <summary>
    /// Needs at least as many prizes as there are closed fields, matched in board order. They open
    /// one after another: at 0, 0.2, 0.4 seconds and so on.
    /// </summary>
    public void ShowClosedCards(List<InventoryModel.Item> items)
    {
        foreach (var (i, cell) in cells.Where(static cell => cell.State == Cell.StateType.Closed).Index())
        {
            cell.SetItem(items[i]);
            cell.OpenDelayed(i * openDelay);
        }
    }

    /// <summary>Has the three equal fields that have won light up.</summary>
    public void ShowWin()
    {
        foreach (var cell in cells)
            if (cell.IsSelected) Tweens.Scale(cell.SceneObject, new Vector3(Pulse, Pulse, 1), PulseSeconds).Ease(Easing.InOutSine).PingPong(Tween.Endless);
    }

    public void ShowFailMessage()
    {
        Tweens.Alpha(tip!, 0, FadeSeconds);
        Tweens.Alpha(failMessage!, 1, FadeSeconds);
    }

    public void OnCloseClick()
    {
        // A lost card closes at once, and so does a window without a game. After a win neither
        // branch applies: the ticket is closed by the game when the prize window hides.
        if (game is { State: ScratchCardGame.MiniGameState.GameFail } or null) Close();
        else if (game.State == ScratchCardGame.MiniGameState.Active)
            MessageBox.ShowMessageBox(this, new MessageBoxViewController.MessageBoxInformation("ID_Text_MessageExitScratchCard",
                bag =>
                {
                    bag.MessageBox.Close();
                    // Only the first button leaves the card. The second, which the back button
                    // also stands for, just closes the message.
                    Close();
                }, "ID_Text_MessageBox_OK", static bag => bag.MessageBox.Close(), "ID_Text_MessageBox_Cancel", MessageBoxViewController.BackButtonActionSource.Second, useRedColorForLeft: true));
    }

    public override void OnBackButton() => OnCloseClick();

    public override void Close()
    {
        base.Close();
        GameController.Instance.Notify(this, GameController.EventType.ScratchCardUse);
    }

    protected override void WhenDestroyed()
    {
        // Cut off before the game is disposed, so that a late event from a field no longer reaches
        // it.
        OnCellScratchStart = OnCellScratchFinish = OnCellOpen = null;
        game?.Dispose();
        game = null;
        base.WhenDestroyed();
    }
}

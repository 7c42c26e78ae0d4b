using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>Numbers are drawn, and stamped on one or more cards, until each card has a full line.</summary>
public sealed class BingoGame : MiniGame
{
    public const int MaxNumber = 75, ColumnsCount = 5;
    public const string Lesson = "TargetTutorialBingo2";
    private const int Blocks = 10, Apart = 7, DicePerCard = 3;
    private const float WinDelay = 2, DiceDelay = 0.25f;
    private static readonly string[] DiceSounds = ["Firecracker-04-A", "Firecracker-03-B", "Firecracker-1-C"];

    public event Action<Card>? OnCardFigureFound;
    public event Action<CardCell>? OnCellClicked, OnCellSelected;
    public event Action? OnTakeMarkNumberHint, OnUseMarkNumberHint;

    private readonly BingoGameActivator activator;
    private readonly BingoGameSettings settings;
    private readonly BingoGameSettings.LevelSettings levelSettings;
    private readonly BingoGameInfo info;
    private readonly HashSet<int> activeNumbers = [], checkedNumbers = [];
    private List<int> numbers = [];
    private int numberIndex, markNumberCount;
    private CardCell? hintCell;
    private float lastHintTime;

    public BingoGame(BingoGameActivator activator)
    {
        this.activator = activator;
        var controller = BingoGameController.Instance!;
        (info, settings) = (controller.Info, controller.Settings!);
        levelSettings = settings.CurrentLevelSettings;
        Surround(new BingoGameScoreLayer(this));
    }

    public override MiniGameType MiniGameType => MiniGameType.Bingo;
    public override float TimeAmount => levelSettings.Time;
    public override int FailureTapCounterMax => 1;
    public BingoView View => activator.view!;
    public BallsController Balls => activator.ballController!;

    /// <summary>The cell by which a newcomer learns to stamp. Until then the clock stands still.</summary>
    public CardCell? TutorialCell { get; private set; }

    /// <summary>Whether something may still win the game: a tool, or stamps that the dice have thrown and that are still to come.</summary>
    public override bool InAnimation => base.InAnimation || View.Cards.Any(static card => card.Cells.Any(static cell => cell.IsStampDue));

    /// <summary>Whether the clock counts down. Here it does so in lessons, too.</summary>
    public override bool IsTimeRemaining() => !GlobalModifiers.EndlessTime;

    public override void Start()
    {
        if (state != MiniGameState.Init) return;
        base.Start();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        View.Init(levelSettings.CardsCount, this);
        View.OnCellClicked += ClickCell;
        View.OnCellSelected += SelectCell;
        View.OnCardFigureFound += FinishCard;
        numbers = MakeNumbers([.. View.Cards.SelectMany(static card => card.GetWinNumbers()).Distinct()], settings.BlockLength(levelSettings.CardsCount));
        if (TutorialController.FindByName(Lesson) is not { IsComplete: false }) return;
        TutorialCell = View.Cards[0].TutorialCell;
        for (var i = 1; i < Math.Min(Apart - 1, numbers.Count);)  // it has just been seen
            if (numbers[i] == TutorialCell.Number) numbers.RemoveAt(i);
            else i++;
        base.PauseTimer();
    }

    /// <summary>The newcomer has stamped the cell, or cannot any more.</summary>
    internal void EndLesson()
    {
        TutorialCell = null;
        ResumeTimer();
    }

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path switch
    {
        MarkNumberHint.Path => new MarkNumberHint(manager),
        RandomNumbersHint.Path => new RandomNumbersHint(manager),
        _ => null,
    };

    /// <summary>
    /// The order in which numbers are drawn: in blocks, each of which holds a line of every card. No number comes twice among seven, as long as
    /// there are enough others.
    /// </summary>
    internal static List<int> MakeNumbers(IReadOnlyCollection<int> winNumbers, int blockLength)
    {
        var others = Enumerable.Range(1, MaxNumber).Except(winNumbers).ToList();
        Randomizer.RandomizeList(others);
        var extra = Math.Clamp(blockLength - winNumbers.Count, 0, others.Count);
        var drawn = new List<int>();
        for (var block = 0; block < Blocks; block++)
        {
            var start = drawn.Count;
            drawn.AddRange(winNumbers);
            for (var i = 0; i < extra; i++) drawn.Add(Randomizer.GetRandomElement(others));
            Randomizer.RandomizeList(drawn, start, drawn.Count);
            if (others.Count < Apart) continue;
            for (var k = start; k < drawn.Count; k++)
            {
                var before = Math.Min(k, Apart - 1);
                while (drawn.IndexOf(drawn[k], k - before, before) >= 0) drawn[k] = Randomizer.GetRandomElement(others);
            }
        }
        return drawn;
    }

    /// <summary>Draws the next number. Those that were both drawn and stamped do not come again.</summary>
    public int GetNumber()
    {
        var number = 1;
        for (var tries = 0; tries < numbers.Count; tries++)
        {
            number = numbers[numberIndex];
            numberIndex = (numberIndex + 1) % numbers.Count;
            if (!checkedNumbers.Contains(number) || !activeNumbers.Contains(number)) break;
        }
        activeNumbers.Add(number);
        return number;
    }

    /// <summary>Draws a number out of turn.</summary>
    public void AddNumber(int number) => activeNumbers.Add(number);

    /// <summary>Whether a number has been drawn in this round, however long ago.</summary>
    public bool IsActiveNumber(int number) => activeNumbers.Contains(number);

    private void ClickCell(CardCell cell)
    {
        Guard.Each(OnCellClicked, cell);
        if (cell.IsSelected) return;
        Play("AcessDeniedBuzz");
        LoseTime();
    }

    private void SelectCell(CardCell cell)
    {
        Guard.Each(OnCellSelected, cell);
        checkedNumbers.Add(cell.Number);
        if (cell == TutorialCell) EndLesson();
        if (cell == hintCell) EndPulse();
    }

    private void FinishCard(Card card)
    {
        if (++info.ItemsCount == levelSettings.CardsCount) GameWin(WinDelay);
        Guard.Each(OnCardFigureFound, card);
        if (hintCell is not null && card.Cells.Contains(hintCell)) EndPulse();
        if (TutorialCell is not null && card.Cells.Contains(TutorialCell)) EndLesson();
    }

    private void EndPulse()
    {
        hintCell!.FinishHint();
        hintCell = null;
    }

    /// <summary>Has a drawn number pulse on a card if it is still free there some time after its ball has gone.</summary>
    public void OnNumberTimeLeft(int number)
    {
        if (hintCell is not null) return;
        hintCell = View.GetActiveCards().SelectMany(static card => card.GetFreeCells()).FirstOrDefault(cell => cell.Number == number);
        if (hintCell is null) return;
        hintCell.SheduleStartHinit(MathF.Min(Clock.Time - lastHintTime, settings.HintCooldownTime));
        lastHintTime = Clock.Time;
    }

    /// <summary>Lets the player stamp one free cell, whatever its number.</summary>
    public void TakeMarkNumberHint()
    {
        markNumberCount++;
        Guard.Each(OnTakeMarkNumberHint);
    }

    public bool UseMarkNumberHint()
    {
        if (markNumberCount == 0) return false;
        markNumberCount--;
        Guard.Each(OnUseMarkNumberHint);
        return true;
    }

    public void UseRandomNumbersHint()
    {
        var stamps = 0;
        foreach (var card in View.GetActiveCards())
        {
            var free = card.GetFreeCells();
            Randomizer.RandomizeList(free);
            for (var i = 0; i < Math.Min(DicePerCard, free.Count); i++) free[i].SheduleSelection(stamps++ * DiceDelay, DiceSounds[i]);
        }
    }

    public override void PauseTimer()
    {
        base.PauseTimer();
        if (state == MiniGameState.Active) Balls.Pause();
    }

    /// <summary>Lets the clock run on, but not while the player chooses a cell for the crayon.</summary>
    public override void ResumeTimer()
    {
        if (markNumberCount > 0) return;
        if (TutorialCell is null) base.ResumeTimer();
        if (state == MiniGameState.Active) Balls.UnPause();
    }

    /// <summary>Goes on after a pause. The lesson holds the clock, but its ball has to roll.</summary>
    public override void ResumeGame()
    {
        base.ResumeGame();
        if (TutorialCell is not null) ResumeTimer();
    }

    public override void AddTime(int seconds)
    {
        base.AddTime(seconds);
        if (state == MiniGameState.Active) Balls.UnPause();
    }

    public override void OnTimerFinishedFunction(Timer clock)
    {
        base.OnTimerFinishedFunction(clock);
        if (IsTimeRemaining() && state == MiniGameState.Active) Balls.Pause();
    }

    public override void GameWin(float delay)
    {
        base.GameWin(delay);
        Balls.Pause();
    }

    public override void GameFail(float delay)
    {
        base.GameFail(delay);
        Balls.Pause();
    }

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        base.Dispose();
        OnCardFigureFound = null;
        OnCellClicked = OnCellSelected = null;
        OnTakeMarkNumberHint = OnUseMarkNumberHint = null;
    }
}

using Larkmoor.Map;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>A lesson of the first battle: it hears which cards the player turns.</summary>
public abstract class CardStep : GuidedStep
{
    private Board? board;

    /// <summary>The first card of the two, turned in the lesson before.</summary>
    [NotAuthored] public Card? selectedCard;

    protected static bool InBattle => Screens.Battle is { Board.Exists: true, Playable: true } && Screens.Front is null;
    protected override bool Moment => InBattle;
    internal override IEnumerable<SceneObject?> Subject => [.. Screens.Board, .. Screens.HealthBars];
    protected override bool IsDone => Screens.HasBeatenFairy && Screens.Battle is null;

    public override void Launch(TutorialStageModel stage)
    {
        base.Launch(stage);
        Help();
    }

    /// <summary>Listens to the board that is played on, since each round of a duel deals a new one.</summary>
    protected override void Help()
    {
        if (Screens.Battle?.Board is not { Exists: true } shown || shown == board) return;
        Leave();
        board = shown;
        board.OnCardClick += OnCardClick;
        board.OnMismatch += OnMiss;
    }

    private void Leave()
    {
        if (!board.Exists) return;
        board.OnCardClick -= OnCardClick;
        board.OnMismatch -= OnMiss;
    }

    /// <summary>Cards that a tool has turned do not count: the player has to turn them.</summary>
    private void OnCardClick(Card card)
    {
        if (Active && !card.IsHinted && card != selectedCard) Turned(board!, card);
    }

    private void OnMiss()
    {
        if (Active) Missed();
    }

    protected abstract void Turned(Board shown, Card card);
    protected virtual void Missed() { }

    /// <summary>Begins the next lesson at once, and tells it which card lies open.</summary>
    protected void GoOn(Card turned)
    {
        GoOn();
        if (TutorialController.GetActive() is CardStep next) next.selectedCard = turned;
    }

    protected override void WhenDestroyed()
    {
        Leave();
        base.WhenDestroyed();
    }
}

/// <summary>Asks for any first card.</summary>
public sealed class TargetTutorialMemoryCards1 : CardStep
{
    protected override void Turned(Board shown, Card card) => GoOn(card);
}

/// <summary>Lets the second card match, whichever the player turns, so that the first try succeeds.</summary>
public sealed class TargetTutorialMemoryCards2 : CardStep
{
    protected override void Turned(Board shown, Card card)
    {
        if (selectedCard.Exists) shown.SetTutorMatch(selectedCard, card);
        selectedCard = null;
        GoOn();
    }
}

/// <summary>Asks for the first card of the second try.</summary>
public sealed class TargetTutorialMemoryCards3 : CardStep
{
    protected override void Turned(Board shown, Card card) => GoOn(card);
}

/// <summary>This time the second one does not match, and what that costs is explained.</summary>
public sealed class TargetTutorialMemoryCards4 : CardStep
{
    private const float Reading = 12;

    private bool hasMissed;

    protected override bool Moment => hasMissed && InBattle;
    protected override bool IsDone => base.IsDone || IsShown && (WasTouched || ShownFor > Reading);

    public override void Launch(TutorialStageModel stage)
    {
        hasMissed = false;
        base.Launch(stage);
    }

    protected override void Turned(Board shown, Card card)
    {
        if (selectedCard.Exists) shown.SetTutorMismatch(selectedCard, card);
        selectedCard = null;
    }

    protected override void Missed() => hasMissed = true;
}

/// <summary>The first battle is fought until it is won: whoever loses it begins it again, with its lessons.</summary>
public sealed class TargetTutorialMemoryCardsEnd : GuidedStep
{
    private MemoryCardsGame? battle;

    protected override bool HasItsTurn => true;
    protected override bool IsDone => Screens.HasBeatenFairy && Screens.Battle is null;

    protected override void Help()
    {
        if (Screens.Battle is not { IsTutorial: true } running || running == battle) return;
        battle = running;
        battle.OnGameWin += () => Finish(Tutorial!);
        battle.OnGameFail += BeginAgain;
    }

    private void BeginAgain()
    {
        if (TutorialController.GetParent(Tutorial!) is { } lessons) TutorialController.ReUncompletedBranch(lessons);
        MapController.Instance.ReStartMonsterBattle();
    }
}

using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.MiniGames.Bingo;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>What a game beside the search is about, told while it is played for the first time.</summary>
public abstract class BoothStep<TGame> : LaterStep where TGame : MiniGame
{
    protected static TGame? Game => UniversalController.Instance.Game as TGame;

    /// <summary>A message disappears once it has been read; the lesson may go on without it.</summary>
    private bool wasRead;
    private TGame? told;

    protected override bool Moment => Game is { Playable: true } && Screens.Front is null && !wasRead;
    internal override IEnumerable<SceneObject?> Subject => Screens.Board;

    protected override void Help()
    {
        if (Game != told) (told, wasRead) = (Game, false);
        wasRead |= IsShown && ShownFor > reading;
    }
}

/// <summary>Points at two equal tiles until the first pair has gone.</summary>
public sealed class TargetTutorialMahjong1 : BoothStep<MahjongGame>
{
    protected override bool IsDone => Game is { } game && game.Layout.Tiles.Count < game.StartLayout.Tiles.Count;
}

/// <summary>Three wrong tiles are explained; then the player knows.</summary>
public sealed class TargetTutorialMahjong2 : LetterStep
{
    private const string Counter = "TargetTutorialMahjong2";
    private const int Enough = 3;

    [TypeTag("MahjongTutorial2Counter")]
    public sealed class MahjongTutorial2Counter
    {
        public int Num;

        public MahjongTutorial2Counter Clone() => new() { Num = Num };
    }

    private MahjongGame? game;

    private static MahjongTutorial2Counter Wrong => CurrentGameState.Instance.GenericDataStorage.GetSafeData(Counter, static () => new MahjongTutorial2Counter());

    protected override void Help()
    {
        if (UniversalController.Instance.Game is not MahjongGame running || running == game) return;
        game = running;
        game.OnWrongClick += Explain;
    }

    private void Explain()
    {
        if (Tutorial is not { IsComplete: false }) return;
        Wrong.Num++;
        Tell(() =>
        {
            if (Wrong.Num >= Enough) GoOn();
        });
    }
}

/// <summary>Until the first flasks are sorted: they are easier than any that follow.</summary>
public class TargetTutorialFlasks1 : BoothStep<FlasksGame>
{
    protected override bool IsDone => false;

    /// <summary>Guides the player until the game is won.</summary>
    protected override void Look(TutorialStageModel stage)
    {
        if (Game is { State: MiniGameState.GameWin }) GoOn();
        else if (IsShown || !Screens.IsTaken) Guide(stage);
    }
}

/// <summary>The second game has a lesson of its own.</summary>
public sealed class TargetTutorialFlasks2 : TargetTutorialFlasks1
{
    private FlasksGame? lesson;

    /// <summary>Guides the player in the second game, not in the one in which the first lesson was learnt.</summary>
    protected override void Look(TutorialStageModel stage)
    {
        if (!TutorialController.IsComplete("TutorialFlasks1")) lesson = Game;
        else if (Game is null || Game != lesson) base.Look(stage);
    }
}

/// <summary>Shows where the first tube runs, until it lies there.</summary>
public sealed class TargetTutorialFlow : BoothStep<FlowGame>
{
    protected override bool IsDone => Game?.Board.TutorialTube is { IsScored: true };

    /// <summary>Guides the player until the tube lies, also after the message has been read.</summary>
    protected override void Look(TutorialStageModel stage)
    {
        if (IsDone) GoOn();
        else if (IsShown || !Screens.IsTaken) Guide(stage);
    }
}

/// <summary>Tells the rules of bingo before the first ball rolls.</summary>
public sealed class TargetTutorialBingo1 : LetterStep
{
    protected override bool Moment => UniversalController.Instance.Game is BingoGame { Playable: true } && Screens.Front is null;
}

/// <summary>A ball waits on the rail until its number is stamped on the first card.</summary>
public sealed class TargetTutorialBingo2 : LaterStep
{
    private CardCell? cell;

    protected override SceneObject? Target => UniversalController.Instance.Game is BingoGame { Playable: true, Balls.IsTutorialShown: true } game ? (cell = game.TutorialCell)?.SceneObject : null;
    protected override bool IsDone => cell is { Exists: true, IsSelected: true };
    internal override IEnumerable<SceneObject?> Subject => [.. Screens.Board, .. ((BingoGame)UniversalController.Instance.Game!).Balls.Balls.Select(static ball => ball.SceneObject)];
    protected override string Word => cell!.label!.Text;
}

/// <summary>Points at two equal pictures of the heap. Any touch ends it.</summary>
public sealed class TargetTutorialPairs1 : BoothStep<PairsGame>
{
    protected override bool IsDone => WasTouched;
}

/// <summary>The player has chosen something that others cover.</summary>
public sealed class TargetTutorialPairs2 : BoothStep<PairsGame>
{
    private PairsGame? heard;
    private bool isBlocked;

    protected override bool Moment => isBlocked && base.Moment;
    protected override bool IsDone => WasTouched;

    protected override void Help()
    {
        base.Help();
        if (Game is not { } game || game == heard || !TutorialController.IsComplete("TargetTutorialPairs1")) return;
        (heard, isBlocked) = (game, false);
        game.OnBlockedSelected += () => isBlocked = true;
    }
}

/// <summary>Tells the rules of the puzzle, and only then shows the button that scatters the picture.</summary>
public sealed class TargetTutorialPuzzle1 : LetterStep
{
    private static PuzzleGame? Game => UniversalController.Instance.Game as PuzzleGame;

    protected override bool Moment
    {
        get
        {
            if (Game is not { View.startButton.Active: true } game || Screens.Front is not null) return false;
            game.View.ShowStartButton(false);
            return true;
        }
    }

    public override void Finish(TutorialStageModel stage)
    {
        base.Finish(stage);
        Game?.View.ShowStartButton(true);
    }
}

/// <summary>Points at two letters that can change places.</summary>
public sealed class TargetTutorialWordsGame : BoothStep<MiniGames.Words.WordsGame>;

/// <summary>The tools of battles, in the first that is fought without lessons.</summary>
public sealed class TargetTutorialMemoryCardsGame : BoothStep<MemoryCardsGame>
{
    protected override bool Moment => Game is { IsTutorial: false } && base.Moment;
    internal override IEnumerable<SceneObject?> Subject => [.. base.Subject, .. Screens.HealthBars, .. Screens.Panel?.HintElements.Select(static tool => tool.SceneObject) ?? []];
}

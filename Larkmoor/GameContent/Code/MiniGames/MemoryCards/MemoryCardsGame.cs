/*
 * Runs a card duel from set-up to its last pair or miss. The constructor draws the rounds, sums
 * both health totals over their boards and opens the window; a single round is dealt at once,
 * while with several the window calls OnNextRound after a click. The board then reports through
 * OnMatch and OnMismatch, and MatchFound and Missed change health and state. When a total reaches
 * zero, state changes first, which shuts out later reports, and GameWin or GameFail follows after
 * the animation.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>
/// A duel with a monster, played with cards in one or more rounds: a pair costs the monster a point of health, a miss the player. It knows neither clock
/// nor score and ends by itself, in the town or on the road where it began.
/// </summary>
public sealed partial class MemoryCardsGame : MiniGame
{
    public event Action? OnGameWin, OnGameFail;

    private readonly MemoryCardsGameActivator activator;
    private readonly NPCData.NPCState monster;
    private readonly NPCModel model;
    private readonly MemoryCardsGameInfo info;
    private readonly MemoryCardsGameSettings.LevelSettings? levelSettings;
    private readonly List<string> roundLayouts;
    private readonly MemoryCardsView? memoryCardsView;

    /// <summary>Whether an amulet works with which misses cost nothing.</summary>
    private readonly bool monsterKillModifier = GlobalModifiers.MonsterKill;
    private AssetLoad<SceneObject>? npcLoadingOp;
    private Board? curBoard;

    /// <summary>How many pairs are left on the board.</summary>
    private int curMatches;

    public MemoryCardsGame(MemoryCardsGameActivator activator)
    {
        AutoRunTimer = false;
        this.activator = activator;
        var controller = MemoryCardsGameController.Instance!;
        (monster, model, info) = (MapController.Instance.AttackedMonster!, MapController.Instance.AttackedModel!, controller.Info);
        info.ItemsCount = 0;
        UniversalController.Instance.Game = this;
        LoadFigure();
        levelSettings = controller.Settings?.GetLevel(NPCGenerator.Instance.GetAllMonsterKillsCount());
        IsTutorial = TutorialController.IsFirstBattle;
        roundLayouts = IsTutorial ? [controller.Settings!.TutorialLayout] : DrawRounds();

        var boards = roundLayouts.ConvertAll(name => activator.GetBoard(name)!);
        // Health spans all rounds: boards of 10 and 8 pairs give the monster 18, so only the last
        // pair of the last board brings it to zero.
        MonsterHealth = new Vital(boards.Sum(static board => board.MatchCount));
        // The cast cuts off fractions board by board, before the sum: with a multiplier of 0.5 and
        // lives of 1, two boards of 5 pairs give 2 + 2 = 4, not 5.
        PlayerHealth = new Vital(boards.Sum(static board => (int)(board.PlayerHealthMultipler * board.MatchCount * GlobalModifiers.PlayerLivesInBattle)));
        if (RoundsCount == 0)
        {
            GiveUp($"There is no board for a battle after {NPCGenerator.Instance.GetAllMonsterKillsCount()} victories.");
            return;
        }
        Surround(score: null);
        if (IsTutorial) MainPanelViewController?.View?.KeepTools([]);
        // The window's Init reads both healths, the number of rounds and IsTutorial, so all of
        // them must be set before this call.
        memoryCardsView = InstancesManager.WindowsManager.CreateWindow<MemoryCardsView>(new MemoryCardsViewStarter(this))?.View;
        memoryCardsView?.Show();
        if (RoundsCount == 1) OnNextRound();
        Report("Start", ("LayoutName", roundLayouts[0]));
    }

    public MemoryCardsGameActivator Activator => activator;
    public NPCData.NPCState MonsterState => monster;
    public Board? Board => curBoard;
    public Vital PlayerHealth { get; }
    public Vital MonsterHealth { get; }
    public int RoundsCount => roundLayouts.Count;

    /// <summary>The round that is played, counted from 0.</summary>
    public int CurRound { get; private set; }
    public bool IsTutorial { get; }

    public override MiniGameType MiniGameType => MiniGameType.MemoryCards;
    public override string Title => LocalizationManager.GetLocalizedStringUseID(model.GetFullPath());
    public override bool Playable => curMatches > 0 && curBoard is { Exists: true, State: Board.StateType.Idle or Board.StateType.Select } && state == MiniGameState.Active;
    public override bool IsTimeRemaining() => false;

    // Whoever looks elsewhere finds the cards as they were: nothing runs out here.
    public override void PauseGame() { }
    public override void ResumeGame() { }

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path switch
    {
        OpenPairHint.Path => new OpenPairHint(manager),
        ShowAllHint.Path => new ShowAllHint(manager),
        _ => null,
    };

    public void UseOpenPairHint() => curBoard?.UseOpenPairHint();
    public void StartShowAllHint() => curBoard?.StartShowAllHint();
    public void StopShowAllHint()
    {
        if (curBoard.Exists) curBoard.StopShowAllHint();
    }

    /// <summary>Loads the monster's figure. Its place stays empty when there is none.</summary>
    private void LoadFigure()
    {
        npcLoadingOp = Assets.FromAddress<SceneObject>(model.AssetNameScene);
        npcLoadingOp.Completed += load =>
        {
            // The load can finish after the tent is gone; then nothing is placed.
            if (load is not { Valid: true, Result: { } template }) Log.Warn($"{model.AssetNameScene} is missing.");
            else if (activator.Exists)
                activator.PlaceMonster(SceneObject.Copy(template, activator.MonsterRoot!.SceneObject));
        };
        LevelsManager.OnLevelEnding += ReleaseFigure;
    }

    private void ReleaseFigure()
    {
        // Runs at the level's end or from Dispose, whichever comes first; the null left in
        // npcLoadingOp keeps a second call from releasing again.
        LevelsManager.OnLevelEnding -= ReleaseFigure;
        npcLoadingOp?.Release();
        npcLoadingOp = null;
    }

    /// <summary>A board for each round, as far as there are any that can be dealt.</summary>
    private List<string> DrawRounds()
    {
        if (levelSettings is null) return [];
        var wanted = GlobalModifiers.DisableRoundsInBattle ? 1 : model.GetCurLevel()?.BattleRoundsCount ?? 1;
        // A copy, because the shuffle would otherwise reorder the list in the settings.
        var names = new List<string>(levelSettings.Layouts);
        Randomizer.RandomizeList(names);
        // Keeps boards whose pairs do not outnumber the faces: with NumCards at 12, one of 10
        // pairs passes and one of 15 does not. Take accepts fewer than wanted, so 3 rounds with 2
        // fitting boards become 2, and with no fitting board the list is empty.
        return [.. names.Where(name => activator.GetBoard(name) is { MatchCount: > 0 } board && board.MatchCount <= levelSettings.NumCards).Take(wanted)];
    }

    /// <summary>Deals the next round's board.</summary>
    public void OnNextRound()
    {
        // CurRound must point at the new round already; MatchFound raises it beforehand. LoadBoard
        // destroys the previous board, so its handlers are not removed here.
        curBoard = activator.LoadBoard(roundLayouts[CurRound], levelSettings!.NumCards)!;
        curMatches = curBoard.MatchCount;
        curBoard.OnMatch += MatchFound;
        curBoard.OnMismatch += Missed;
    }

    private void MatchFound()
    {
        if (state != MiniGameState.Active) return;
        MonsterHealth.Value--;
        curMatches--;
        info.ItemsCount++;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "True");
        // Tested before curMatches, because the last pair of the battle empties its board too.
        if (MonsterHealth.Value < 1)
        {
            // Set before the animations, so that a further match or miss changes nothing. The
            // reward is also drawn now and not after them; GameWin sees the monster UnderAttack
            // and does not draw it twice.
            state = MiniGameState.GameWin;
            TakeReward();
            curBoard!.HideAnimation(() => Show(memoryCardsView is null ? null : memoryCardsView.WinAnimation, () => GameWin(0)));
        }
        else if (curMatches < 1)
        {
            CurRound++;
            // ShowRoundsView gets no continuation, as the player's click calls OnNextRound;
            // without a window it is called directly.
            curBoard!.HideAnimation(() => Show(memoryCardsView is null ? null : _ => memoryCardsView.ShowRoundsView(), OnNextRound));
        }
    }

    private void Missed()
    {
        if (state != MiniGameState.Active || monsterKillModifier) return;
        PlayerHealth.Value--;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "Error");
        if (PlayerHealth.Value > 0) return;
        state = MiniGameState.GameFail;
        Show(memoryCardsView is null ? null : memoryCardsView.LoseAnimation, () => GameFail(0));
        activator.charachterStun?.Active = true;
        if (activator.PlayerRoot!.SceneObject.GetBelow<SkeletonFigure>() is not { } figure) return;
        // Takes over track 0 from the surprise and idle that the window started on this hit.
        figure.State.SetAnimation(0, "stun", loop: true);
        figure.TimeScale = PlayerController.Instance.PlayerInfo.Avatar == PlayerInfoModel.AvatarType.Male ? 20 : 15;
    }

    /// <summary>Plays an animation of the battle's window, if there is one, and goes on.</summary>
    private static void Show(Action<Action>? animation, Action then)
    {
        if (animation is null) then();
        else animation(then);
    }

    public override void Dispose()
    {
        base.Dispose();
        LevelsManager.OnLevelEnding -= ReleaseFigure;
        ReleaseFigure();
        OnGameWin = OnGameFail = null;
    }
}

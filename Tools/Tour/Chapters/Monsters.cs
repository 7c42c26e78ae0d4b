/*
 * Takes one prepared monster through a whole story: Meet opens the duel, Lose wastes its turns,
 * Win plays the harder repeat, and Summon calls another monster once the street is empty. The
 * steps depend on this order, as each starts from the screen the one before leaves. Duel and Board
 * read the running game afresh, so they serve both the lost duel and the repeat.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>A monster is met, a duel lost, played again in three rounds and won; another monster is called back through the ring of stones.</summary>
internal sealed class Monsters : Chapter
{
    private const string Fairy = "NPC.Enemies.Fairy.Fairy_Moss", Imp = "NPC.Enemies.Imps.Snicker";

    /// <summary>Victories after which a monster is so strong that a duel takes three rounds.</summary>
    private const int Strong = 30;
    /// <summary>
    /// Counted from the moment the town is back, so that the picture catches the monster on its way
    /// out.
    /// </summary>
    private const float VanishingSeconds = 1.6f;

    /// <summary>
    /// Only the fairy is placed in the town; the imp is merely among the monsters already met.
    /// </summary>
    internal override PreparedPlayer Who => new()
    {
        Level = 9, Coins = 1000, Crystals = 20, Monsters = [Fairy], MetMonsters = [Fairy, Imp],
        Items = { ["Items.Weapon.Poison"] = 5, [OpenPairHint.Path] = 5, [ShowAllHint.Path] = 5 },
    };

    /// <summary>
    /// Null when no game or another kind of game is open, which lets the waiting conditions test
    /// it. Board has no such guard and needs a running duel.
    /// </summary>
    private static MemoryCardsGame? Duel => UniversalController.Instance.Game as MemoryCardsGame;
    private static Board Board => Duel!.Board!;
    private static PlayerInfoModel Owner => PlayerController.Instance.PlayerInfo;

    protected override void Play()
    {
        Meet();
        Lose();
        // Must be raised before the retry is pressed, because Win waits for a duel with more than
        // one round.
        NPCGenerator.Instance.npcData.GetMonsterKillCount(Fairy).Total = Strong;
        Player.Press("another try", static () => Sight.Window<BattleFailedView>()?.retryButton!.Get<Button>());
        Win();
        Summon();
    }

    private void Meet()
    {
        Until("a monster", static () => MapController.Instance.Monsters.Count > 0);
        var monster = MapController.Instance.Monsters[0];
        MapController.Instance.ShowNPC(monster);
        Until("the camera", static () => MapController.Instance.Monsters[0].Arrow is { IsShowArrow: true });
        Player.Snap("a monster in the street");
        See<NPCWindowView>("what it wants");
        // With no energy the attack button leads to the window about low power instead of a duel.
        // The old value is kept and put back, so that the second press of the same button starts
        // the duel.
        var energy = Owner.Energy;
        Owner.Energy = 0;
        Press<NPCWindowView>(nameof(NPCWindowView.OnAttackManualButtonClick));
        See<LowPowerView>("too tired for a duel");
        Close<LowPowerView>();
        Owner.Energy = energy;
        Press<NPCWindowView>(nameof(NPCWindowView.OnAttackManualButtonClick));
        AwaitBoard();
        See("the duel");
    }

    private void AwaitBoard() => Until("the cards", static () => Sight.Calm && Duel is { Playable: true, Board.State: Board.StateType.Idle });

    /// <summary>
    /// The click counts as done when the card is gone or no longer closed.
    /// </summary>
    private void Turn(Card card) => Player.Click("a card", () => card.SceneObject, () => !card.Exists || card.State != Card.StateType.Closed);

    private static List<Card> Closed => [.. Board.Cards.Where(static card => card.State == Card.StateType.Closed)];

    /// <summary>
    /// Loses by turning two cards with different Ids, which make no pair. As no pair is found, all
    /// cards close again, and the count of closed cards equalling the count of all cards marks the
    /// next turn. The loop stops when the game's state is no longer active.
    /// </summary>
    private void Lose()
    {
        while (Duel!.State == MiniGameState.Active)
        {
            Until("closed cards", static () => Closed.Count == Board.Cards.Count);
            var first = Closed[0];
            Turn(first);
            Turn(Closed.Find(card => card.Id != first.Id)!);
            Player.Wait(0.6f);
        }
        See<BattleFailedView>("a lost duel");
    }

    private void Win()
    {
        // The rounds view has to be fully opaque, or the picture would show it half faded in.
        Until("the first round", static () => Sight.Calm && Duel is { RoundsCount: > 1 } && Sight.Window<MemoryCardsView>() is { roundsView.Alpha: 1 });
        See("before a round");
        Press<MemoryCardsView>(nameof(MemoryCardsView.OnNextRoundClicked));
        AwaitBoard();
        Player.Press(Duel!.MainPanelViewController!.View!, nameof(HOHintVisualElement.UseHOTool));
        Player.Wait(1);
        Player.Snap("a long look at all cards");
        // TurnCards plays on until it returns false. Only a turn that leaves exactly four closed
        // cards is pictured; the others go straight on.
        while (Visit.TurnCards())
        {
            if (Closed.Count != 4) continue;
            Player.Wait(0.3f);
            Player.Snap("a pair");
        }
        Until("the street", static () => Sight.InTown);
        Player.Wait(VanishingSeconds);
        Player.Snap("it whirls away");
        See<BoughtWindowViewController>("what it leaves behind");
        Close<BoughtWindowViewController>();
    }

    private void Summon()
    {
        var ring = Scenes.Find("Portal")!;
        Player.Approach(ring);
        See("the ring of stones");
        Player.Click("the ring", () => ring, static () => Sight.Window<MonsterSummonViewController>() is not null);
        See<MonsterSummonViewController>("the kinds of monsters");
        // The handler belongs to an item inside the window, so the window's type and the method's
        // class differ here and in the press on the summon button.
        Press<MonsterSummonViewController>(nameof(MonsterTypeItem.OnItemClicked));
        See("the monsters of a kind");
        Press<MonsterSummonViewController>(nameof(MonsterItem.OnSummonClick));
        See("one is on its way");
        Close<MonsterSummonViewController>();
        // Moves the time six minutes on rather than waiting for the arrival. A count of one means
        // the newcomer only because the beaten monster is no longer in the list.
        PutForward(TimeSpan.FromMinutes(6));
        Until("the newcomer", static () => MapController.Instance.Monsters.Count == 1);
        See("the newcomer");
    }
}

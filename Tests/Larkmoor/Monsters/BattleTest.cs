using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>A test on duels, with the game's own tent and design.</summary>
public abstract class BattleTest(PreparedPlayer player) : VisitTest(player: player)
{
    protected const string Fairy = "NPC.Enemies.Fairy.Fairy_Moss", Tonic = "Items.Weapon.Poison";

    protected static MemoryCardsGame Duel => (MemoryCardsGame)UniversalController.Instance.Game!;
    protected static Board Board => Duel.Board!;
    protected static NPCData.NPCState Monster => NPCGenerator.Instance.npcData.NPCList[0];
    protected static NPCModel Model => CurrentGameState.Instance.GetModel<NPCModel>(Fairy)!;

    protected static T? Open<T>() where T : ViewController => InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault(static w => w.IsVisible);

    /// <summary>Begins an errand that is about the monster, and takes it along when it runs out after an hour.</summary>
    protected static void BeginErrand()
    {
        NPCGenerator.Instance.npcData.RenameState(Monster, "Stray");
        var errand = new QuestModel("StrayErrand") { Lifetime = 1, CompleteConditions = [new BlockCondition()], DeathTasks = [new RemoveMonsterTask { Name = "Stray" }] };
        new QuestModel.QuestData(errand) { State = QuestModel.QuestState.WaitingForFirstRegistration }.Register();
    }

    protected void LetErrandRunOut()
    {
        Host.DeviceTime += TimeSpan.FromHours(2);
        Host.Step(5);
    }

    /// <summary>Goes into battle and waits until the cards lie.</summary>
    protected void Fight()
    {
        Assert.True(MapController.Instance.StartMonsterBattle(Monster));
        AwaitBoard();
    }

    protected void AwaitBoard()
    {
        Arrive("MemoryCardsGame");
        if (Duel.RoundsCount > 1) Deal();
        Assert.True(Host.StepUntil(static () => Duel.Playable, 600));
    }

    /// <summary>The player begins the next round.</summary>
    protected void Deal()
    {
        Assert.True(Host.StepUntil(static () => Open<MemoryCardsView>() is { roundsView: { SceneObject.Active: true, Alpha: 1 } }, 600));
        Open<MemoryCardsView>()!.OnNextRoundClicked();
    }

    protected static List<Card> Closed => [.. Board.Cards.Where(static card => card.State == Card.StateType.Closed)];

    /// <summary>Turns two cards and waits until the game goes on.</summary>
    protected void Turn(bool pair)
    {
        Assert.True(Host.StepUntil(static () => Closed is { Count: > 0 and var dealt } && dealt % 2 == 0, 600),  // they are still being dealt
            $"Nothing to turn in round {Duel.CurRound + 1} of {Duel.RoundsCount}, {Duel.State}, {Board.SceneObject.Name} {Board.State}: {string.Join(' ', Board.Cards.Select(static card => card.State))} {string.Join(' ', InstancesManager.WindowsManager.VisibleViews.Select(static window => window.SceneObject.Name))}");
        var first = Closed[0];
        Host.Tap(first.SceneObject);
        Host.Tap(Closed.Find(card => card != first && card.Id == first.Id == pair)!.SceneObject);
        Host.Step(70);
    }

    /// <summary>Finds all pairs of all rounds.</summary>
    protected void FindAll()
    {
        while (Duel.State == MiniGameState.Active)
        {
            if (!Duel.Playable)
            {
                Deal();
                Assert.True(Host.StepUntil(static () => Duel.Playable, 600));
            }
            Turn(pair: true);
            if (Duel.State == MiniGameState.Active && Closed.Count == 0) Host.StepUntil(static () => Open<MemoryCardsView>()!.roundsView!.SceneObject.Active, 300);
        }
    }
}

using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Map;

namespace Larkmoor.MiniGames.MemoryCards;

/// <content>How a duel ends, and what the monster leaves behind.</content>
public sealed partial class MemoryCardsGame
{
    /// <summary>Whether the game was won or lost already, so that its ending runs once.</summary>
    private bool ended;

    /// <summary>Decides on the reward with the last pair and saves it; the player gets it in the town.</summary>
    private void TakeReward()
    {
        monster.DropList = model.GetAllRewardsAndUse(monster).ConvertAll(static item => new NPCData.DropData { Type = item.ItemName, Count = item.Count });
        monster.MonsterState = Monster.State.UnderAttack;
        InstancesManager.SaveSoon();
    }

    public override void GameWin(float delay)
    {
        if (ended || state == MiniGameState.GameFail) return;
        ended = true;
        if (monster.MonsterState != Monster.State.UnderAttack) TakeReward();  // won by developers
        GameController.Instance.Notify(PlayerHealth, GameController.EventType.BattleWon);
        Analytics.SendEvent("BattleCards:Win", ("PlayerHealth", PlayerHealth.Value), ("MonsterName", model.Name));
        Log.Info($"Monster defeated: {model.Name}");
        state = MiniGameState.GameWin;
        Guard.Each(OnGameWin);
        if (!RoadCampaignOrchestra.IsRoadMode(monster))
        {
            MapController.ExitMonsterBattle(toRoad: false);
            return;
        }
        var window = Monster.DropReward(model, monster, onlyShow: false);
        RoadCampaignOrchestra.Win();  // now that it has paid, nobody can win against it again
        if (window is null) MapController.ExitMonsterBattle(toRoad: true);
        else window.OnWindowClosed += static _ => MapController.ExitMonsterBattle(toRoad: true);
        monster.MonsterState = Monster.State.ShouldBeRemoved;
        GameController.Instance.Notify(model, GameController.EventType.MonsterKilled);
        PlayerController.Instance.PlayerInfo.MonstersNum++;
    }

    public override void GameFail(float delay)
    {
        if (ended || state == MiniGameState.GameWin) return;
        ended = true;
        state = MiniGameState.GameFail;
        GameController.Instance.Notify(model, GameController.EventType.PlayerKilled);
        Report("Fail", ("PlayerHealth", PlayerHealth.Value), ("LayoutName", roundLayouts[CurRound]));
        Log.Info($"Monster win: {model.Name}");
        if (!IsTutorial)
        {
            var price = model.GetCurLevel()?.DeathReplayPrice ?? 0;
            InstancesManager.WindowsManager.CreateWindow(memoryCardsView, new BattleFailedStarter(price))?.View?.Show();
        }
        Guard.Each(OnGameFail);
        if (RoadCampaignOrchestra.IsRoadMode(monster)) RoadCampaignOrchestra.Lose();
    }

    private void Report(string what, params (string, object)[] more) =>
        Analytics.SendEvent($"BattleCards:{what}", [.. PlayerController.Instance.Balances, ("MonsterLevel", model.GetLevel()), ("MonsterName", model.Name), .. more]);
}

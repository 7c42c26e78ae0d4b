using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>Battles with monsters begin and end in the town.</content>
public sealed partial class MapController
{
    private (int Energy, List<InventoryModel.Item> Items)? battlePrice;

    /// <summary>Who is fought, or was fought last.</summary>
    public NPCData.NPCState? AttackedMonster { get; private set; }
    public NPCModel? AttackedModel => AttackedMonster is { } monster ? CurrentGameState.Instance.GetModel<NPCModel>(monster.NPCPath) : null;

    /// <summary>Whether a monster is being fought just now.</summary>
    public bool IsFought(NPCData.NPCState monster) => monster == AttackedMonster && UniversalController.Instance.HasLaunched;

    /// <summary>False when the battle does not begin.</summary>
    public bool StartMonsterBattle(NPCData.NPCState attackedMonster)
    {
        AttackedMonster = attackedMonster;
        return UniversalController.Instance.LaunchBattle(attackedMonster, reload: false);
    }

    /// <summary>Begins the last battle again, against the same monster.</summary>
    public bool ReStartMonsterBattle() => AttackedMonster is { } monster && UniversalController.Instance.LaunchBattle(monster, reload: true);

    public static void ExitMonsterBattle(bool toRoad)
    {
        MiniGameControllerFactory.DisposeCurrent();
        if (toRoad) RoadCampaignOrchestra.GoToRoad();
        else GameController.GoToStage(GameController.GameStageType.Map, "");
    }

    /// <summary>Takes what a fight costs, once it has begun.</summary>
    public void PayForBattle(int energy, List<InventoryModel.Item> items)
    {
        battlePrice = (energy, items);
        PlayerController.Instance.PlayerInfo.Energy -= energy;
        foreach (var item in items) PlayerController.Instance.Inventory.RemoveInventoryItem(item.ItemName, item.Count, ResourceAnalytics.ItemSpentType.Npc);
        InstancesManager.SaveSoon();
    }

    /// <summary>Gives energy and items back when a battle that was paid for could not be loaded.</summary>
    public void GiveBattlePriceBack()
    {
        if (battlePrice is not var (energy, items)) return;
        battlePrice = null;
        PlayerController.Instance.PlayerInfo.Energy += energy;
        foreach (var item in items) PlayerController.Instance.Inventory.AddInventoryItem(item.ItemName, item.Count, false);
    }
}

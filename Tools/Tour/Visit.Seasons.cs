using Larkmoor.Events;
using Larkmoor.Prepared;

namespace Tour;

/// <content>Road and tower.</content>
internal sealed partial class Visit
{
    /// <summary>Enters the tower or the road while it still owes rewards. What it does not pay in time it pays in town, when it is over.</summary>
    internal void EnterSeason(bool tower)
    {
        var level = OwingSeason.MinLevel(tower);
        if (Ledger.Owner.Level < level)
        {
            Afford(Ledger.Experience, Ledger.Owner.Settings!.GetXPForLevel(level));
            Arrive();
        }
        ledger.Enter(tower ? "the tower pays" : "the road pays", OwingSeason.Begin(tower).ConvertAll(static prize => (prize.ItemName, prize.Count)));
        InstancesManager.PlayersManager.Save();
        ledger.Seal();
        _ = tower ? OwlController.GoToOwl() : RoadCampaignOrchestra.GoToRoad();
        player.Until("the season", () => tower ? Sight.Window<OwlViewController>() is not null : Sight.Window<RoadViewController>() is not null);
        Reached?.Invoke(tower ? Moment.Tower : Moment.Road);
        player.Wait(RestSeconds * MostWindows);
    }
}

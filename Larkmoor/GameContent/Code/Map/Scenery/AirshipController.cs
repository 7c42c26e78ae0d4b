/*
 * Runs an endless round of flights: Next attaches two handlers to the current ship and starts it,
 * and the end of its flight moves the index on and calls Next again. A catch in between pays coins
 * and saves, but the ship still has to finish its paths before another sets off.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>Sends the airships over the town, one at a time, and drops coins out of those that are caught.</summary>
public sealed class AirshipController : MonoBehaviourEx
{
    public List<Airshiper> Ships = [];

    private int currentShip, minReward, maxReward;

    protected override void WhenStarted()
    {
        var settings = CurrentGameState.Instance.GetModel<PlayerSettingsModel>(PlayerSettingsModel.Path)!;
        (minReward, maxReward) = (settings.AirshipRewardMin, settings.AirshipRewardMax);
        Next();
    }

    public void Next()
    {
        // True only for an empty list, where no flight starts.
        if (currentShip >= Ships.Count) return;
        var ship = Ships[currentShip];
        ship.OnEndFly += OnShipFinished;
        ship.OnHide += OnShipCaught;
        ship.StartFly();
    }

    private void OnShipCaught(Airshiper ship)
    {
        ship.OnHide -= OnShipCaught;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "airship_caught");
        DropController.Instance.AddAndShowDrop(PlayerController.CoinsResource, Randomizer.GetRandValue(minReward, maxReward + 1), ship.ship!.Transform.Position,
            ResourceAnalytics.ItemType.Unknown, "", false);
        InstancesManager.SaveSoon();
    }

    private void OnShipFinished(Airshiper ship)
    {
        ship.OnEndFly -= OnShipFinished;
        // A ship that was not caught still has this handler; left attached, it would pay twice in
        // a later round.
        ship.OnHide -= OnShipCaught;
        currentShip = (currentShip + 1) % Ships.Count;
        Next();
    }
}

/*
 * Starts a charge on clothing that enters the inventory, and keeps one timer for the worn piece
 * whose charge ends first. Recharge stamps the item and has the coefficients calculated again.
 * Each OnCoefficientsChanged looks through the worn clothes anew, and the end of the timer asks
 * for another calculation.
 */
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Charges new clothes, and notices when the charge of something worn ends.</summary>
public sealed class ClothRechargeController : IDisposable
{
    private readonly PlayerController playerController;
    private Timer? rechargeTimer;

    public ClothRechargeController(PlayerController player)
    {
        playerController = player;
        player.Inventory.OnInventoryItemAdded += OnItemAdded;
        player.Modifiers.OnCoefficientsChanged += OnCoefficientsChanged;
    }

    public void Dispose() => rechargeTimer?.Stop(false);

    /// <param name="withEvent">Whether it may count for quests.</param>
    public static void Recharge(ClothingItemModel clothingItem, long intervalMs, bool withEvent)
    {
        (clothingItem.RechargeInterval, clothingItem.PreviousRechargeTime) = (intervalMs, TimeService.CurSystemTime);
        // Comes after the stamp, so that the calculation sees the new charge.
        PlayerController.Instance.Modifiers.CalcCoefficients();
        if (withEvent) GameController.Instance.Notify(clothingItem, GameController.EventType.RechargeCloth);
    }

    private void OnItemAdded(InventoryModel.Item entry, int added, bool fromShop)
    {
        // An entry with a count above 1 is passed over, so its charge does not start again.
        if (entry is not { Model: ClothingItemModel clothing, Count: <= 1 }) return;
        // Without a settings model nothing is charged. The long factor matters: from 597 hours on,
        // the product would overflow an int.
        if (CurrentGameState.Instance.GetModel<RechargeSettingsModel>(RechargeSettingsModel.Path) is { } settings)
            Recharge(clothing, settings.DefaultDurationHours * 3_600_000L, false);
    }

    private void OnCoefficientsChanged()
    {
        // The smallest time wins: 2 hours and 5 minutes give 5 minutes. It keeps this value if
        // nothing worn is charged, and no timer is started then.
        var next = long.MaxValue;
        foreach (var path in playerController.PlayerInfo.GetDressedList(playerController.PlayerInfo.Avatar))
            if (CurrentGameState.Instance.GetModel<ClothingItemModel>(path) is { Charged: true } clothing) next = Math.Min(next, clothing.TimeTillChargeEnd);
        if (next == long.MaxValue) return;
        rechargeTimer?.Stop(false);
        rechargeTimer = new Timer("RechargeTimer", next) { DontSave = true };
        rechargeTimer.OnTimerFinished += _ =>
        {
            // Cleared first, so that a handler reached through the calculation does not stop the
            // timer that is just finishing.
            rechargeTimer = null;
            playerController.Modifiers.CalcCoefficients();
        };
        rechargeTimer.Start();
    }
}

/*
 * Chooses the icon component for a reward by its name and defines the kinds that fly to one fixed
 * widget. Once added, a kind is driven by its base: InitDrop refuses when IsTargetExists is false,
 * FlyToDestination calls InitDestination and then the flight, and the landing runs ApplyDrop,
 * which reaches Give only if the controller lets the record be taken. A kind thus supplies little
 * more than a target and a payment. The scored kinds also accept a round's score pad, where the
 * flight ends without payment.
 */
using Larkmoor.BackEnd;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.Economy;

/// <summary>Which icon a reward gets.</summary>
internal static class DropKinds
{
    /// <summary>
    /// The first matching arm wins, so exact resource names come before the searches within the
    /// name, and the plain item comes last. A campaign's item whose name contains ".Collection."
    /// would still get the collection icon. The campaign arm counts only during a round; elsewhere
    /// the same name gives an ItemDropGUIItem.
    /// </summary>
    public static DropGUIItem AddIcon(SceneObject item, string name) => name switch
    {
        PlayerController.CoinsResource => item.Add<CoinsDropGUIItem>(),
        PlayerController.CrystalsResource => item.Add<CrystalsDropGUIItem>(),
        PlayerController.XPResource => item.Add<XPDropGUIItem>(),
        PlayerController.EnergyResource => item.Add<EnergyDropGUIItem>(),
        PlayerController.CouponsResource => item.Add<CouponsDropGUIItem>(),
        _ when name.Contains(".Collection.") => item.Add<CollectionItemDropGUIItem>(),
        _ when name.Contains(".Amulets.") => item.Add<AmuletDropGUIItem>(),
        _ when name.Contains(".Clothes.") => item.Add<ClothesDropGUIItem>(),
        _ when GameController.GameStage == GameController.GameStageType.HO && SquirrelCampaignController.Instance.campaignModel?.Item.ItemName == name =>
            item.Add<HORedRewardDropGUIItem>(),
        _ => item.Add<ItemDropGUIItem>(),
    };
}

/// <summary>Flies to the town's interface, or in a round to a slot of its score pad. There it only shows: the reward waits for the town.</summary>
public abstract class ScoredDropGUIItem : DropGUIItem
{
    private bool onScorePad;

    protected abstract UIWidget? Destination { get; }

    public override bool IsTargetExists() => Interface is not null || ScorePad is not null;

    /// <summary>
    /// The town's interface is preferred when both exist. With neither, myDestination stays null
    /// and Fly goes straight to FinishFly.
    /// </summary>
    protected override void InitDestination()
    {
        if (Interface is not null) myDestination = Destination;
        else if (ScorePad is { } pad)
        {
            myDestination = pad.AddRewardDrop(Data.Name);
            // With noApply set, ApplyDrop returns before Take and Give, so the landing leaves the
            // record untaken.
            onScorePad = noApply = true;
        }
    }

    protected override void FinishFly()
    {
        if (onScorePad && myDestination.Exists) myDestination.Alpha = 1;
        base.FinishFly();
    }
}

public sealed class CoinsDropGUIItem : ScoredDropGUIItem
{
    /// <summary>
    /// Interface can't be null here, since InitDestination reads Destination only after testing it.
    /// A missing pad gives a null target: the flight is skipped, yet the coins are still paid.
    /// </summary>
    protected override UIWidget? Destination => Interface!.resourcesPad?.coinsIcon;
    protected override void Give() => PlayerController.Instance.PlayerInfo.Coins += Data.Count;
}

public sealed class XPDropGUIItem : ScoredDropGUIItem
{
    protected override UIWidget? Destination => Interface!.levelDropTarget;
    protected override void Give() => PlayerController.Instance.PlayerInfo.Experience += Data.Count;
}

public sealed class CrystalsDropGUIItem : DropGUIItem
{
    public override bool IsTargetExists() => Interface is not null;
    protected override void InitDestination() => myDestination = Interface?.resourcesPad?.crystalsIcon;
    protected override void Give() => PlayerController.Instance.PlayerInfo.Crystals += Data.Count;
}

public sealed class CouponsDropGUIItem : DropGUIItem
{
    public override bool IsTargetExists() => Interface is not null;
    protected override void InitDestination() => myDestination = Interface?.couponIcon;
    protected override void Give() => PlayerController.Instance.PlayerInfo.Coupons += Data.Count;
}

public sealed class EnergyDropGUIItem : DropGUIItem
{
    public override bool IsTargetExists() => Interface is not null;
    protected override void InitDestination() => myDestination = Interface?.energyPad?.energyIcon;
    protected override void Give() => PlayerController.Instance.IncrementEnergy(Data.Count, true, ResourceAnalytics.ItemType.Unknown);
}

public sealed class ClothesDropGUIItem : DropGUIItem
{
    public override bool IsTargetExists() => Interface is not null;
    protected override void InitDestination() => myDestination = Interface?.avatarTexture;
    /// <summary>
    /// Size 0 only moves the picture; any other share would also scale it towards the target's
    /// height.
    /// </summary>
    protected override void AnimateFlying() => Fly(0);
    protected override void Give() => PlayerController.Instance.Inventory.AddInventoryItem(Data.Name, Data.Count, false);
}

/// <summary>A campaign's item, found in a round: the round's panel counts it.</summary>
public sealed class HORedRewardDropGUIItem : DropGUIItem
{
    /// <summary>
    /// Looked up anew at each use, so a panel that has closed during the flight reads as null.
    /// </summary>
    private static HORedRewardPanelWindowViewController? Panel =>
        (UniversalController.Instance.Game as HOGame)?.HOPanelViewControllerAdditional?.View is { Exists: true } panel ? panel : null;

    protected override float dropIdleTime => idleTime / 2;

    public override bool InitDrop(DropData data, Camera? mainCamera, SceneObject? FollowToObject, Vector3 srcPosition)
    {
        if (!base.InitDrop(data, mainCamera, FollowToObject, srcPosition)) return false;
        // The name stays hidden because ShowInfo passes over an inactive label.
        HideInformation();
        return true;
    }

    public override bool IsTargetExists() => UniversalController.Instance.Game is not null;
    protected override void InitDestination() => myDestination = Panel?.dropTarget;

    /// <summary>
    /// Replaces the base payment: no record is taken and no currency reported. The panel gets one
    /// Increment for each icon, whatever Data.Count says, and noApply keeps a second call from
    /// counting again.
    /// </summary>
    public override void ApplyDrop()
    {
        if (noApply) return;
        noApply = true;
        Panel?.Increment();
    }

    protected override void Give() { }
}

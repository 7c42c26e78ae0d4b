/*
 * Defines small tasks about what the player gains, spends, wears and unlocks, each with a way to
 * where it can be got on with. Most kinds only name an Event and a StepOf, and the inherited
 * OnNotify adds that step to the Counter kept in the task's node. SpendMoneyMiniQuest instead
 * listens to the player's parameters itself, from Continue until Stop or until the target is
 * reached. Available looks at the player's present state, not at the count.
 */
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;
using static Larkmoor.Models.PlayerInfoModel;

namespace Larkmoor.DailyQuests;

/// <summary>Experience.</summary>
[TypeTag(nameof(EarnExpMiniQuest))]
public class EarnExpMiniQuest : EventMiniQuest
{
    protected virtual ParameterType Parameter => ParameterType.XP;
    protected override GameController.EventType Event => GameController.EventType.PlayerParameterChanged;
    /// <summary>
    /// Gives the size of the change, so a gain of 30 adds 30 at once; another parameter gives 0,
    /// which OnNotify drops.
    /// </summary>
    protected override int StepOf(object? source) => source is PlayerController.PlayerParameterDiff change && change.Parameter == Parameter ? change.Diff : 0;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        MapController.Instance.ShowRandomLocation();
    }
}

/// <summary>Levels.</summary>
[TypeTag(nameof(NewLevelMiniQuest))]
public sealed class NewLevelMiniQuest : EarnExpMiniQuest
{
    protected override ParameterType Parameter => ParameterType.Level;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        // Takes the ring where there is no progress bar; with neither, closing the window is all
        // that happens.
        if ((MainInterfaceViewController.Instance?.experienceProgress?.SceneObject ?? MainInterfaceViewController.Instance?.experienceRing?.SceneObject) is not { } bar) return;
        TutorialArrow.ShowObject(bar, TutorialArrow.TypeOfDirection.ToLeft, nonBlocking: true, useDarkHole: false, holeSizeCoeff: 3, tweenTime: 1, tweenDistanceInPix: 50);
        InputManager.OnTouchStarted += Hide;

        void Hide(int finger, Vector2 position, SceneObject? touched)
        {
            // The first touch takes the handler off again, or each later touch would run it once
            // more.
            InputManager.OnTouchStarted -= Hide;
            TutorialArrow.HideObject(bar);
        }
    }
}

/// <summary>Money spent, of one kind.</summary>
[TypeTag(nameof(SpendMoneyMiniQuest))]
public sealed class SpendMoneyMiniQuest : MiniQuest
{
    /// <summary>
    /// Json.NET passes over private fields without the attribute. Data that leaves it out counts
    /// coins.
    /// </summary>
    [Newtonsoft.Json.JsonProperty] private ParameterType spendType = ParameterType.Coins;

    public override void Continue()
    {
        // Drops an earlier subscription first, as two would count each payment twice.
        Stop();
        PlayerController.Instance.PlayerInfo.OnParameterChanged += OnParameterChanged;
    }

    public override void Stop()
    {
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnParameterChanged -= OnParameterChanged;
    }

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        Show(new ShopWindowStarter());
    }

    private void OnParameterChanged(ParameterType type, int diff)
    {
        if (type != spendType) return;
        // Payments arrive as negative differences: -30 takes a count of 10 to 40. Income adds
        // nothing.
        if (diff < 0) Counter -= diff;
        if (!IsDone()) return;
        Stop();
        if (DataNode is QuestSetItem && QuestSetController.Instance.IsTournamentActive) QuestSetController.Instance.Changed = true;
    }
}

/// <summary>Clothes.</summary>
[TypeTag(nameof(DressMiniQuest))]
public class DressMiniQuest : EventMiniQuest
{
    /// <summary>
    /// Needs one visible garment for the current avatar that the player does not own. The dots make
    /// the avatar a whole part of the path, so that Ann does not match Anna.
    /// </summary>
    public override bool Available => State.GetAllModelsInGroup<ClothingItemModel>("Items.Clothes").Exists(static clothing =>
        clothing.Visible && clothing.Type is >= ItemModel.ItemType.AvatarHair and <= ItemModel.ItemType.AvatarAccessory &&
        clothing.GetFullPath().Contains($".{PlayerController.Instance.PlayerInfo.Avatar}.", StringComparison.Ordinal) && PlayerController.Instance.CountOf(clothing.GetFullPath()) == 0);
    protected override GameController.EventType Event => GameController.EventType.ItemWasFound;
    protected override int StepOf(object? source) => source is InventoryModel.Item { Model: ClothingItemModel } ? 1 : 0;

    public override void OnWard(ViewController vc)
    {
        vc.AnimatedClose = false;
        vc.Close();
        GameController.GoToStage(GameController.GameStageType.AvatarCustomizator, "");
    }
}

/// <summary>Clothes whose effect is renewed.</summary>
[TypeTag(nameof(RechargeClothMiniQuest))]
public sealed class RechargeClothMiniQuest : DressMiniQuest
{
    /// <summary>
    /// Looks only at what the avatar wears now: with a Target of 3, two uncharged garments are too
    /// few.
    /// </summary>
    public override bool Available => PlayerController.Instance.PlayerInfo is var player &&
        player.GetDressedList(player.Avatar).Select(State.GetModel<ClothingItemModel>).Count(static c => c is { HasEffect: true, Charged: false }) >= Target;
    protected override GameController.EventType Event => GameController.EventType.RechargeCloth;
    /// <summary>
    /// Replaces the inherited test for a garment, so each recharge counts whatever the event
    /// carries.
    /// </summary>
    protected override int StepOf(object? source) => 1;
}

/// <summary>Things put up in the player's house.</summary>
[TypeTag(nameof(HouseMiniQuest))]
public sealed class HouseMiniQuest : EventMiniQuest
{
    private const string House = "LarkCottage";

    /// <summary>
    /// A room without a location passes the level test, since comparing null gives false and that
    /// is negated. It must still have a locked slot with a price.
    /// </summary>
    public override bool Available => State.GetAllModelsInGroup<PlayerRoomModel>("PlayerRooms").Exists(static room => room.Data.State == PlayerRoomData.StateType.Unlocked && !(room.LocationModel?.NeededLevel > PlayerLevel) &&
        State.GetAllModelsInGroup<PlayerRoomSlotModel>(room.GetFullPath()).Exists(static slot => slot is { PriceResource: not "None", Data.IsUnlocked: false }));
    protected override GameController.EventType Event => GameController.EventType.PlayerRoomSlotWasOpened;

    public override void OnWard(ViewController vc)
    {
        vc.Close();
        MapController.Instance.ShowSector(House);
    }
}

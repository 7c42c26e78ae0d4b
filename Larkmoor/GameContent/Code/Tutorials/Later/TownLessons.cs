using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Social;

namespace Larkmoor.Tutorials;

/// <summary>A button of the town, pointed out once a quest is over and nothing else is to be seen.</summary>
public abstract class AfterQuestStep : LaterStep
{
    public string QuestName = "";

    protected abstract SceneObject? Button { get; }
    protected override SceneObject? Target => Screens.IsDismissed(QuestName) && (IsShown ? Screens.InTown : Screens.IsCalm) ? Button : null;
}

/// <summary>Explore finds a place to search. From now on the player is free.</summary>
public sealed class PlayButtonTutorial : AfterQuestStep
{
    protected override SceneObject? Button => MainInterfaceViewController.Instance?.playButton;
}

/// <summary>A new haircut. While it is pointed out, the cottage below does not take the click.</summary>
public sealed class TargetTutorialAvatarCustomization : AfterQuestStep
{
    public ItemModel.ItemType itemTypeToShow = ItemModel.ItemType.AvatarHair;

    protected override SceneObject? Button => MainInterfaceViewController.Instance is { } town ? Screens.ButtonFor(town, nameof(town.OnAvatarClick)) : null;

    protected override void Point(SceneObject thing, TutorialStageModel stage, TutorialArrow.TypeOfDirection direction)
    {
        base.Point(thing, stage, direction);
        AvatarShop.StartupPad = itemTypeToShow;
        OpenCottage(false);
    }

    protected override void Hide()
    {
        if (IsShown) OpenCottage(true);
        base.Hide();
    }

    private static void OpenCottage(bool open)
    {
        if (MapPlayerRoomSector.Inst is { Exists: true } cottage) cottage.Get<Collider>()?.Enabled = open;
    }
}

/// <summary>The options, for whoever looks at the town for a while. Any touch ends it.</summary>
public sealed class OptionsTutorial : LaterStep
{
    private const string Idle = "options_tutorial";
    private const int startLevel = 6;
    private const float delaySeconds = 9;

    private IdleStateMonitor? monitor;
    private bool isIdle;

    protected override bool IsDone => WasTouched;
    protected override SceneObject? Target => isIdle && (IsShown ? Screens.InTown : Screens.IsCalm) ? MainInterfaceViewController.Instance?.optionsButton : null;

    protected override void Help()
    {
        if (monitor is not null || PlayerController.Instance.PlayerInfo.Level < startLevel) return;
        monitor = new IdleStateMonitor(Idle, delaySeconds);
        GameController.Instance.OnNotify += Hear;
        InputManager.OnTouchStarted += Wake;
    }

    private void Hear(object? source, GameController.EventType type) => isIdle |= type == GameController.EventType.GameIsIdle && source is Idle;
    private void Wake(int finger, Vector2 place, SceneObject? touched) => isIdle = false;

    public override void Finish(TutorialStageModel stage)
    {
        base.Finish(stage);
        StopWaiting();
    }

    private void StopWaiting()
    {
        if (monitor is null) return;
        monitor.Dispose();
        monitor = null;
        InputManager.OnTouchStarted -= Wake;
        if (GameController.IsExist) GameController.Instance.OnNotify -= Hear;
    }

    protected override void WhenDestroyed()
    {
        StopWaiting();
        base.WhenDestroyed();
    }
}

/// <summary>A friend has answered the player's own wish.</summary>
public sealed class NewGiftTutorial : LaterStep
{
    protected override SceneObject? Target => (IsShown ? Screens.InTown : Screens.IsCalm) && PlayfabController.Instance.Logged && GiftsController.IsExists && GiftsController.Instance.FriendRequestGiftsData.ShowMyGiftRequestAlert
        ? MainInterfaceViewController.Instance?.friendsButton?.SceneObject : null;
}

/// <summary>The first prize of a tournament that can be taken. The ladder is moved there once; then the player may move it.</summary>
public sealed class TargetTutorialBattlePassReward : LaterStep
{
    private StandardPrizeElement? shown;

    protected override SceneObject? Target
    {
        get
        {
            if (Screens.Front?.GetBelow<RightPanelView>() is not { } ladder || ladder.Waiting is not { } prize) return null;
            if (prize != shown) shown = ladder.GetRewardIconAndScroll(prize.Num, prize is VipPrizeElement);
            return prize.availableSprite;
        }
    }
}

/*
 * Stands for one quest in the list of portraits on the main screen. Init ties it to the quest's
 * data and subscribes to the quest's timer and to the game's notifications, which keep the
 * remaining time and the small picture up to date. A click is only passed on to the handler given
 * to Init; ShowQuestWindow opens the window and ends the quest's time as news. Leave cuts the
 * subscriptions, both when the portrait begins to hide and when it is destroyed.
 */
using System.Globalization;
using Larkmoor.Avatars;
using Larkmoor.Economy;
using Larkmoor.Cottage;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>The portrait of somebody who wants something: a mark while it is news, a small picture of what is needed, and the time that is left.</summary>
public sealed class QuestItem : MainInterfaceScrollPadItem
{
    private const float FadeSeconds = 0.5f;
    private const string Avatar = "Avatar";

    public event Action<QuestItem>? OnQuestClicked;

    /// <summary>The portrait. The player's own stands for quests that nobody gives.</summary>
    public UISprite? icon;

    /// <summary>The player's face, shown for quests that nobody gives.</summary>
    public PlayerFace? avatar;
    public SceneObject? newIcon, timerPad;
    public UILabel? timer;

    /// <summary>Where what is needed is shown, and its pictures by where they come from.</summary>
    public SceneObject? itemPad;
    public UISprite? item, monsterIcon, playerRoomSlotIcon, location;

    private Timer? life;
    private bool notEnoughtCoupons;

    public QuestModel? Model { get; private set; }
    public QuestModel.QuestData? Data { get; private set; }
    public string QuestName => Data?.Name ?? "";
    public bool IsNew => Data?.State == QuestModel.QuestState.New;
    /// <summary>
    /// Quests with a time limit, and those whose place for furniture costs more coupons than the
    /// player has, are low. The second reason is known only after UpdateItemPad has run.
    /// </summary>
    public override string Priority => life is not null || notEnoughtCoupons ? Low : Normal;
    public bool IsUrgent => Priority == Normal;

    /// <summary>
    /// Meant to be called once for each object: it adds its handlers without removing earlier ones.
    /// The data is stored first, since the steps after it read it.
    /// </summary>
    public void Init(QuestModel.QuestData quest, int position, Action<QuestItem> clicked)
    {
        (Data, Model, life) = (quest, quest.SourceModel, quest.LifeTimer);
        OnQuestClicked += clicked;
        newIcon?.Active = IsNew;
        timerPad?.Active = life is not null;
        if (life is not null)
        {
            life.OnTick += ShowTime;
            ShowTime(life);
        }
        ShowPortrait();
        UpdateItemPad();
        GameController.Instance.OnNotify += OnNotify;
        ChangeName(position);
    }

    private void ShowPortrait()
    {
        // Three cases lead to the player's face: no giver, a giver without a model, and a giver
        // whose model is the avatar itself.
        var isPlayer = Model!.SourceNPC?.Model is null or { Name: Avatar };
        avatar?.SceneObject.Active = isPlayer;
        icon!.SceneObject.Active = !isPlayer;
        if (!isPlayer) (icon.Atlas, icon.SpriteName) = (Model.Atlas, Model.SpriteName);
    }

    private void ShowTime(Timer running) => timer?.Text = LMHelper.GetRemainingTimeStringDays(running);
    /// <summary>
    /// Two digits keep the names in the order of their positions when sorted as text: 03_ comes
    /// before 10_, while 3_ would come after it. That holds up to 99.
    /// </summary>
    public void ChangeName(int position) => SetName(string.Create(CultureInfo.InvariantCulture, $"{position:00}_{QuestName}"));

    private void OnNotify(object? source, GameController.EventType type)
    {
        // Events that can change what is still needed or whether the coupons suffice; others are
        // ignored to spare the work.
        if (type is GameController.EventType.ItemWasFound or GameController.EventType.MonsterKilled or GameController.EventType.PlayerParameterChanged or GameController.EventType.PlayerRoomSlotWasOpened) UpdateItemPad();
    }

    /// <summary>The first thing that is still needed.</summary>
    public void UpdateItemPad()
    {
        UISprite? shown = null;
        // Cleared each time, because PictureOf sets it only for places in rooms and an old value
        // would otherwise keep the priority low.
        notEnoughtCoupons = false;
        // A quest with a time limit shows its timer, and so no picture of what is needed.
        if (life is null && Model is not null)
            foreach (var condition in Model.CompleteConditions)
                if (shown is null) shown = PictureOf(condition);
        // At most the chosen picture stays on. With none chosen, those that exist are switched
        // off, and the pad with them.
        foreach (var picture in (ReadOnlySpan<UISprite?>)[item, monsterIcon, playerRoomSlotIcon, location]) picture?.SceneObject.Active = picture == shown;
        itemPad?.Active = shown is not null;
    }

    private UISprite? PictureOf(IQuestCondition condition)
    {
        // Null means that the condition has nothing to show, and the caller tries the next one.
        // The picture is filled here but switched on by the caller.
        switch (condition)
        {
            // An item that looks just like the portrait is passed over, as the same picture would
            // stand there twice.
            case FindItemCondition { Completed: false, ItemToFind.Model: { } model } when model.SpriteName != Model!.SpriteName || model.SpriteCollectionName != Model.SpriteCollectionName:
                (item!.Atlas, item.SpriteName) = (model.Atlas, model.SpriteName);
                return item;
            case KillMonsterCondition { Completed: false, Monster: { } monster }:
                monsterIcon!.SpriteName = monster.Name;
                return monsterIcon;
            case OpenPlayerRoomSlotCondition { Completed: false } room when PlayerRoomController.Instance.GetSlotInRoom(room.SlotLink.RoomPath, room.SlotLink.SlotName) is { SpriteName: { } sprite } slot:
                (playerRoomSlotIcon!.Atlas, playerRoomSlotIcon.SpriteName) = (slot.Atlas, sprite);
                // A price of 30 coupons with 20 in hand gives true, and exactly 30 gives false.
                // Prices in another resource never count as lacking.
                notEnoughtCoupons = slot.PriceResource == PlayerController.CouponsResource && PlayerController.Instance.PlayerInfo.Coupons < slot.Price;
                return playerRoomSlotIcon;
            case CompleteHOCondition place when CurrentGameState.Instance.GetModel<LocationModel>(place.LocationPath) is { } model:
                location!.SpriteName = model.Name;
                return location;
            default: return null;
        }
    }

    public override bool Show(bool atStart)
    {
        UIWidget!.Alpha = 0;
        Tweens.Alpha(UIWidget, 1, FadeSeconds);
        return true;
    }

    public override void Hide(Action? onHidden)
    {
        // Done before the fade, so that no tick or notification changes a portrait that is on its
        // way out. Destruction calls it again, which does no harm.
        Leave();
        Tweens.Alpha(UIWidget!, 0, WindowsManager.WindowShowHideTime).OnDone(() =>
        {
            SceneObject.Active = false;
            SceneObject.DestroyLater();
            onHidden?.Invoke();
        });
    }

    public void HideNewIcon(bool immediate)
    {
        if (newIcon is not { Active: true } mark) return;
        // A mark without a widget cannot fade and goes at once.
        if (immediate || mark.UIWidget() is not { } widget) mark.Active = false;
        else Tweens.Alpha(widget, 0, WindowsManager.WindowShowHideTime).OnDone(() => mark.Active = false);
    }

    /// <summary>Opens the quest's window, which also makes the quest one that the player has seen.</summary>
    public QuestViewController? ShowQuestWindow()
    {
        // The window is created before the state changes, so a quest whose window could not be
        // created remains new.
        if (Data?.SourceModel is null || InstancesManager.WindowsManager.CreateWindow<QuestViewController>(new QuestWindowStarter(Data))?.View is not { } window) return null;
        if (IsNew)
        {
            HideNewIcon(immediate: false);
            Data.State = QuestModel.QuestState.InProgress;
        }
        window.Show();
        return window;
    }

    public void OnClick()
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_2");
        Guard.Each(OnQuestClicked, this);
    }

    private void Leave()
    {
        if (life is not null) life.OnTick -= ShowTime;
        // The game's controller may be gone first when everything is torn down.
        if (GameController.IsExist) GameController.Instance.OnNotify -= OnNotify;
    }

    protected override void WhenDestroyed()
    {
        OnQuestClicked = null;
        Leave();
        base.WhenDestroyed();
    }
}

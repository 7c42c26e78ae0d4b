/*
 * Shows one drawn task as a row and lets the player hand it in, go after it or swap it for
 * another. Init binds the row to a task and starts loading its picture, UpdateProgress redraws the
 * figures and picks the buttons to show, and Change fades the row out and calls Init again with
 * the next task. A swap is asked for in a window of its own: OnReplaceClick opens it with the
 * task's price, the window raises OnUpdateClick once the swap is paid for or free, and the row
 * then hands itself to GuildQuestsTab. The row holds one such window at a time.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>A task of the tournament: how far it is, the cups it brings, and the way to it.</summary>
public sealed class QuestSetItemRow : MonoBehaviourEx
{
    private const float HideSeconds = 0.25f, ShowSeconds = 0.5f;

    public UILabel? title, rewardNumber, rewardBonusNumber, progressLabel;
    public UISprite? sprite;

    /// <summary>For a picture of its own.</summary>
    public PictureWidget? bundledSprite;
    public ProgressBar? progressBar;
    public SceneObject? collectButton, findButton, replaceButton, cup;
    public MapArrow? arrow;

    private GuildQuestsTab? gqTab;
    private UpdateGuildQuestWindow? updateWindow;
    /// <summary>
    /// Held by the row, released before another task is shown and when the row is destroyed. It
    /// also tells the current load from an outdated one.
    /// </summary>
    private AssetLoad<Texture>? picture;

    public QuestSetController.QuestUniqueTask? QuestTask { get; private set; }
    /// <summary>
    /// False while the row has no task, as during Change. With a target of 5, a counter of 5 or 7
    /// counts as reached until the reward has been received.
    /// </summary>
    public bool IsCollectable => QuestTask is { Task: var task } && task.DailyQuestData.Counter >= task.Target && !task.IsRewardReceived();

    public void Init(GuildQuestsTab tab, QuestSetController.QuestUniqueTask questTask)
    {
        (gqTab, QuestTask) = (tab, questTask);
        var task = questTask.Task;
        title!.Text = task.Title;
        UpdateProgress();
        picture?.Release();
        picture = null;
        bundledSprite!.SceneObject.Active = false;
        sprite!.SceneObject.Active = !task.UseBundle;
        if (task.UseBundle) LoadBundle();
        else (sprite.Atlas, sprite.SpriteName) = (task.Atlas, task.SpriteName);
    }

    private void LoadBundle()
    {
        picture = Assets.FromAddress<Texture>(QuestTask!.Task.BundleName);
        picture.Completed += load =>
        {
            // A load that ends after Init has moved on to another task no longer matches the field
            // and is dropped, so an old picture can't cover the new one. A failed load leaves the
            // picture hidden.
            if (load != picture || load is not { Valid: true, Result: { } loaded }) return;
            bundledSprite!.SceneObject.Active = true;
            bundledSprite.Texture = loaded;
        };
    }

    /// <summary>Shows how far the task is, and what there is to do with it. A question about its swap closes when it is done.</summary>
    public void UpdateProgress()
    {
        if (QuestTask is not { Task: var task }) return;
        var more = GlobalModifiers.TournamentPoints;
        // The counter can run past the target, so it is capped: 7 of 5 reads "5/5" and fills the
        // bar to exactly 1.
        var counter = Math.Min(task.DailyQuestData.Counter, task.Target);
        progressLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"{counter}/{task.Target}");
        // Without the cast this would be an integer division, and the bar would stay at 0 until
        // the target is met.
        progressBar!.Value = (float)counter / task.Target;
        // MathF.Round takes halves to the even number: 15 points at a factor of 1.5 make 22.5 and
        // show as +22.
        rewardNumber!.Text = string.Create(CultureInfo.InvariantCulture, $"+{(int)MathF.Round(more * task.Points)}");
        rewardBonusNumber!.Text = HOPreviewWindowController.Bonus(more);
        var isDone = task.IsDone();
        // The bar gives way only while the task is done and its reward still waits; once that is
        // received the bar returns.
        progressBar.SceneObject.Active = !isDone || task.IsRewardReceived();
        collectButton!.Active = IsCollectable;
        replaceButton!.Active = !isDone;
        findButton!.Active = !isDone && task.WithOnWardButton;
        if (isDone && updateWindow.Exists) updateWindow.CloseWithOpened();
    }

    /// <summary>Hands the task in, if there is something to take: a second press finds nothing.</summary>
    public void OnCollectClick()
    {
        if (IsCollectable) gqTab!.OnCollect(this);
    }

    public void OnFindClick()
    {
        Analytics.SendEvent("GuildTasks:Onward", ("task_name", QuestTask!.Task.Name));
        QuestTask.Task.MiniQuest!.OnWard(this.GetUpwards<ViewController>()!);
    }

    public void OnReplaceClick()
    {
        // A window that is still open blocks a second one. OnUpdateWindowClosed clears the field,
        // which lets the button work again.
        if (updateWindow is not null) return;
        updateWindow = InstancesManager.WindowsManager.CreateWindow<UpdateGuildQuestWindow>(new UpdateGuildQuestStarter(QuestTask!.Task.ReplacePrice))?.View;
        if (updateWindow is null) return;
        updateWindow.OnUpdateClick += OnUpdateQuest;
        updateWindow.OnWindowClosed += OnUpdateWindowClosed;
        updateWindow.Show();
    }

    private void OnUpdateQuest() => GuildQuestsTab.OnUpdate(this);
    private void OnUpdateWindowClosed(ViewController window) => updateWindow = null;

    /// <summary>Hides the row and shows it again with another task; without one it stays hidden.</summary>
    public void Change(QuestSetController.QuestUniqueTask? newTask)
    {
        // Without a task, UpdateProgress returns early and IsCollectable is false while the row
        // fades. The buttons go as well, since the handlers for finding and replacing need a task.
        QuestTask = null;
        collectButton!.Active = replaceButton!.Active = findButton!.Active = false;
        Tweeners.TweenUIWidgetAlpha(UIWidget!, 0, HideSeconds);
        // The new task is put in only when the row has shrunk and faded, so the exchange itself
        // isn't seen. Init comes before the second pair of tweens, which bring the row back
        // already filled.
        Tweens.Scale(SceneObject, new Vector3(0.5f, 0.5f, 1), HideSeconds).Ease(Easing.InSine).OnDone(() =>
        {
            if (newTask is null) return;
            Init(gqTab!, newTask);
            Tweeners.TweenUIWidgetAlpha(UIWidget!, 1, ShowSeconds);
            Tweens.Scale(SceneObject, Vector3.One, ShowSeconds).Ease(Easing.OutElastic);
        });
    }

    protected override void WhenDestroyed()
    {
        // The handlers come off before Close, so that closing the window doesn't call back into a
        // row that is being destroyed.
        if (updateWindow.Exists)
        {
            updateWindow.OnUpdateClick -= OnUpdateQuest;
            updateWindow.OnWindowClosed -= OnUpdateWindowClosed;
            updateWindow.Close();
        }
        picture?.Release();
        base.WhenDestroyed();
    }
}

public sealed class UpdateGuildQuestStarter(int updatePrice) : WindowStarter<UpdateGuildQuestWindow>("Guild", "UpdateGuildQuestWindow")
{
    protected override void SetUp(UpdateGuildQuestWindow view) => view.UpdatePrice = updatePrice;
}

/// <summary>Asks whether another task may come, for a price or for nothing.</summary>
public sealed class UpdateGuildQuestWindow : LMViewController
{
    public event Action? OnUpdateClick, OnCancelClick;

    public BuyButton? buyButton;
    public SceneObject? paidGroup, freeGroup;

    /// <summary>
    /// Init builds the shop item from this price, so it has to be set before Init runs.
    /// </summary>
    [NotAuthored] public int UpdatePrice;

    private ShopModel.ShopItem? updateItem;
    /// <summary>
    /// Set once the swap is confirmed. It turns away further presses and tells WhenDestroyed that
    /// the window was not cancelled.
    /// </summary>
    private bool updateClick;

    public override void Init()
    {
        base.Init();
        updateItem = new ShopModel.ShopItem("UpdateGuildQuestItem", 1, UpdatePrice, ItemModel.PriceType.Crystals);
        if (GlobalModifiers.ChangeUpdateGuildTasksPriceResource)
            (updateItem.PriceResourceOverride, updateItem.ItemToChangeOverride) = (ItemModel.PriceType.Item, GameController.Instance.GameSettings!.GiftingResource);
        buyButton!.Init(updateItem);
        buyButton.OnBuyClicked += OnBuyClick;
        ShowPrice(!GlobalModifiers.FreeUpdateGuildTasks);
    }

    private void ShowPrice(bool paid) => (paidGroup!.Active, freeGroup!.Active) = (paid, !paid);

    /// <summary>Brings another task for nothing, unless the amulet for that has ended while the question was open.</summary>
    public void OnFreeClick()
    {
        if (GlobalModifiers.FreeUpdateGuildTasks) Confirm();
        else
        {
            ShowPrice(true);
            MessageBox.ShowMessageBox(this, "ID_Text_Message_AmuletEnd");
        }
    }

    public void OnBuyClick(SceneObject src)
    {
        // After a confirmed swap a further press must not start another purchase.
        if (updateClick) return;
        PlayerController.Instance.BuyItem(updateItem!, bought =>
        {
            if (bought) Confirm();
        }, this, 1);
    }

    /// <summary>
    /// Both the free and the paid way end here, the paid one only after BuyItem has reported
    /// success.
    /// </summary>
    private void Confirm()
    {
        if (updateClick) return;
        // Set before the event is raised, so a handler that leads back here finds the swap already
        // confirmed, and the closing that follows doesn't count as a cancel.
        updateClick = true;
        Guard.Each(OnUpdateClick);
        Close();
    }

    protected override void WhenDestroyed()
    {
        OnUpdateClick = null;
        // However the window goes, it counts as cancelled unless Confirm has run.
        if (!updateClick) Guard.Each(OnCancelClick);
        OnCancelClick = null;
        base.WhenDestroyed();
    }
}

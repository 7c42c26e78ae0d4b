using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.DailyQuests;

/// <summary>A paper slip with a small task: how far it is, what it pays, and the way to it.</summary>
public class DailyQuestRow : MonoBehaviourEx
{
    public UILabel? title, progressLabel;
    public UISprite? sprite;

    /// <summary>Shows the icon of a task that has a picture of its own, outside the atlases.</summary>
    public PictureWidget? bundledSprite;
    public SceneObject? updateButton;
    public ProgressBar? progressBar;

    /// <summary>The way to it, what takes the reward, and the seal of a done one.</summary>
    public SceneObject? findButton, getButton, seal;
    public Grid? presentGrid;
    public ItemsListTemplate? itemTemplate;

    /// <summary>The panel above all rows, in which pearls fly.</summary>
    public SceneObject? topPanel;
    public MapArrow? arrow;
    public SceneObject? emptyStateGO, nonEmptyStateGO;

    protected List<InventoryModel.Item> rewards = [];
    private readonly List<ItemsListTemplate> presents = [];
    private Vector3? restingScale;
    private AssetLoad<Texture>? picture;

    /// <summary>Asks whether another task may come in this one's place.</summary>
    private UpdateDailyQuestWindow? question;

    protected DailyQuestsWindow? Page { get; private set; }
    public BaseDailyQuest? DailyQuest { get; private set; }

    public virtual void Init(DailyQuestsWindow dqWindow, BaseDailyQuest dailyQuest)
    {
        (Page, DailyQuest) = (dqWindow, dailyQuest);
        if (nonEmptyStateGO is not null) nonEmptyStateGO.Active = true;
        if (emptyStateGO is not null) emptyStateGO.Active = false;
        if (UIWidget is { } widget) widget.Alpha = 1;
        Transform.LocalScale = Vector3.One;
        title!.Text = dailyQuest.Title;
        ShowProgress();
        InitRewards(dailyQuest, RewardsOf(dailyQuest));
        ScaleUpdateButton();
    }

    /// <summary>Beckons while another task costs nothing.</summary>
    public void ScaleUpdateButton()
    {
        if (!GlobalModifiers.FreeUpdateDailyTasks || updateButton is not { Active: true } button) return;
        Tweens.Cancel(button);
        button.Transform.LocalScale = restingScale ??= button.Transform.LocalScale;
        Tweens.Scale(button, restingScale.Value * 1.25f, 0.5f).PingPong(2).OnDone(() => Tweens.AfterSeconds(button, 1, ScaleUpdateButton));
    }

    protected virtual List<InventoryModel.Item> RewardsOf(BaseDailyQuest dailyQuest) => dailyQuest.Rewards;

    /// <summary>Shows how far the task is, and what there is to do with it. All else stays, also a change that is under way.</summary>
    public void ShowProgress()
    {
        var (target, isDone) = (DailyQuest!.Target, DailyQuest.IsDone());
        var counter = Math.Min(DailyQuest.DailyQuestData.Counter, target);  // what is left of it counts for the next
        progressLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"{counter}/{target}");
        progressBar!.Value = (float)counter / target;
        getButton?.Active = isDone && !DailyQuest.IsRewardReceived();
        findButton?.Active = !isDone && DailyQuest.WithOnWardButton;
        updateButton?.Active = !isDone;
        seal?.Active = isDone;
        if (isDone && question.Exists) question.CloseWithOpened();
    }

    public void ShowEmpty()
    {
        DeInit();
        nonEmptyStateGO?.Active = false;
        emptyStateGO?.Active = true;
    }

    /// <summary>Shows what the task pays. An amulet may add to the pearls.</summary>
    protected void InitRewards(BaseDailyQuest dailyQuest, List<InventoryModel.Item> questRewards)
    {
        ShowIcon(dailyQuest);
        rewards = questRewards.ConvertAll(static item => new InventoryModel.Item(item));
        itemTemplate!.SceneObject.Active = true;
        foreach (var reward in rewards)
        {
            if (DailyQuestController.IsDailyQuestsItem(reward.ItemName)) reward.Count = (int)(GlobalModifiers.PearlsReward * reward.Count);
            if ((reward.Model ?? CurrentGameState.Instance.GetModel<ItemModel>(reward.ItemName)) is not { } item) continue;
            var cell = SceneObject.Copy(itemTemplate.SceneObject, presentGrid!.SceneObject).Get<ItemsListTemplate>()!;
            cell.Init(null, item, reward.Count, true, null, null, true, true, false);
            presents.Add(cell);
        }
        itemTemplate.SceneObject.Active = false;
        presentGrid!.Reposition();
    }

    /// <summary>An amulet for more pearls has begun or ended. A task that is done keeps to what it has shown.</summary>
    public void RenewRewards()
    {
        if (DailyQuest!.IsDone()) return;
        ClearRewards();
        InitRewards(DailyQuest, RewardsOf(DailyQuest));
    }

    private void ClearRewards()
    {
        foreach (var cell in presents) cell.SceneObject.DestroyNow();
        presents.Clear();
        picture?.Release();
        picture = null;
    }

    private void ShowIcon(BaseDailyQuest dailyQuest)
    {
        if (!dailyQuest.UseBundle || bundledSprite is null)
        {
            bundledSprite?.SceneObject.Active = false;
            sprite!.SceneObject.Active = true;
            if (dailyQuest.ResetInterval == ResetIntervalType.Daily) (sprite.Atlas, sprite.SpriteName) = (dailyQuest.Atlas, dailyQuest.SpriteName);
            return;
        }
        sprite!.SceneObject.Active = false;
        picture = Assets.FromAddress<Texture>(dailyQuest.BundleName);
        picture.Completed += load =>
        {
            if (load != picture || load is not { Valid: true, Result: { } loaded }) return;
            bundledSprite.SceneObject.Active = true;
            bundledSprite.Texture = loaded;
        };
    }

    public virtual void GiveReward()
    {
        SceneObject? pearl = null;
        if (presents.Find(static cell => cell.Model is { } item && DailyQuestController.IsDailyQuestsItem(item.GetFullPath())) is { } cell)
        {
            pearl = SceneObject.Copy(cell.sprite!.SceneObject, topPanel!);
            pearl.Transform.Position = cell.sprite.Transform.Position;
            pearl.Active = false;
        }
        var (page, row) = (Page!, this);
        Give(ResourceAnalytics.ItemType.DailyTasksRewards, () =>
        {
            if (!page.Exists || !row.Exists) return;
            pearl?.Active = true;
            page.ReceivePearl(row, pearl);
        });
        DailyQuest!.Complete();
    }

    protected void Give(ResourceAnalytics.ItemType origin, Action then)
    {
        var window = InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, origin, noDrop: true, onlyShow: false))?.View;
        if (window is null) return;
        window.OnWindowClosed += _ => then();
        window.Show();
    }

    /// <summary>Gives the reward of a task that is done, once, however often the button is pressed.</summary>
    public void OnCollectClick()
    {
        if (DailyQuest is not { } done || !done.IsDone() || done.IsRewardReceived()) return;
        GiveReward();
        var next = DailyQuestController.Instance.DoneQuest(done);
        DeInit();
        Init(Page!, next);
        InstancesManager.SaveSoon();
        Report("Complete", done);
    }

    public void OnFindClick()
    {
        Report("Onward", DailyQuest!);
        DailyQuest!.MiniQuest!.OnWard(this.GetUpwards<ViewController>()!);
    }

    /// <summary>Offers another task for a price, or says that there is none.</summary>
    public void OnUpdateClick()
    {
        if (DailyQuestController.Instance.GetNewQuest() is null)
        {
            MessageBox.ShowMessageBox(this.GetUpwards<ViewController>(), "ID_Text_Diary_NoOther");
            return;
        }
        if (InstancesManager.WindowsManager.CreateWindow<UpdateDailyQuestWindow>(new UpdateDailyQuestStarter())?.View is not { } window) return;
        question = window;
        window.OnUpdateClick += () =>
        {
            if (!this.Exists) return;
            var old = DailyQuest!;
            if (Page!.OnUpdate(this)) Report("UpdateTask", old);
        };
        window.Show();
    }

    private static void Report(string what, BaseDailyQuest quest) => Analytics.SendEvent("DailyTasks", (what, quest.Name));

    public void ReInit()
    {
        var quest = DailyQuest!;
        DeInit();
        Init(Page!, quest);
    }

    public virtual void DeInit()
    {
        Tweens.Cancel(SceneObject);
        ClearRewards();
    }

    protected override void WhenDestroyed()
    {
        picture?.Release();
        base.WhenDestroyed();
    }
}

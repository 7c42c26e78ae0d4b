/*
 * Lists the monsters of one type and lets the player summon them or pay to end the wait.
 * MonstersList.Show fills the rows when the type changes, and a frame later scrolls to the row in
 * focus and has its arrow point at it. Each MonsterItem follows its monster's summon timer: Init
 * attaches to it, Ended and OnSummonClick run Init again, and Forget detaches. A row must let go
 * of its timer through Forget, or its handlers stay behind.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>The monsters of one kind, a row for each.</summary>
public sealed class MonstersList : SummonPage
{
    public ScrollView? monstersScroll;
    public Grid? monstersGrid;
    public UILabel? title;
    public UISprite? icon;
    public MonsterItem? itemTemplate;

    private readonly List<MonsterItem> items = [];
    private MonsterSummonViewController? host;
    private NPCTypeModel? typeModel;

    /// <summary>The row to point at.</summary>
    private MonsterItem? focus;

    public IReadOnlyList<MonsterItem> Items => items;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        monstersScroll!.Moves.Add(() => focus?.HideArrow());  // whoever looks around needs no pointer
    }

    public void Show(MonsterSummonViewController window, List<NPCModel> monsters, NPCModel? focused)
    {
        host = window;
        Appear();
        // Rows of the same type are kept and follow their own timers. The list must hold a
        // monster, and the first one must have a type.
        if (typeModel?.GetFullPath() != monsters[0].TypeModel!.GetFullPath()) Fill(monsters);
        // Without a target the first row with a running summon is taken; if there is none, focus
        // is null and FocusOn does nothing.
        focus = focused is null ? items.Find(static item => item.IsSummonInProgress) : items.Find(item => item.Model!.GetFullPath() == focused.GetFullPath());
        monstersScroll!.ResetPosition();
        Tweens.AfterFrames(SceneObject, 1, FocusOn);
    }

    private void Fill(List<NPCModel> monsters)
    {
        typeModel = monsters[0].TypeModel!;
        title!.Text = LocalizationManager.GetLocalizedStringUseID(typeModel.GetFullPath());
        icon!.SpriteName = typeModel.Face;
        foreach (var item in items) item.SceneObject.DestroyNow();
        items.Clear();
        itemTemplate!.SceneObject.Active = false;
        foreach (var monster in monsters)
        {
            var item = SceneObject.Copy(itemTemplate.SceneObject, monstersGrid!.SceneObject).Get<MonsterItem>()!;
            item.SceneObject.Active = true;
            item.Init(monster, host!);
            items.Add(item);
        }
        monstersGrid!.Reposition();
    }

    public void FocusOn()
    {
        if (focus is not { Exists: true } row) return;
        // How far the rows reach beyond the view: 8 rows of 100 in a view of 450 give 350, so the
        // row at index 5 scrolls by 350 and not 500. With 3 rows it is -150, which Math.Max raises
        // to 0, since Math.Clamp throws when its upper bound is below the lower.
        var content = monstersGrid!.CellHeight * items.Count - monstersScroll!.Panel.ClipSize.Y;
        monstersScroll.MoveRelative(new Vector3(0, Math.Clamp(items.IndexOf(row) * monstersGrid.CellHeight, 0, Math.Max(content, 0)), 0));
        Focus();
    }

    public void Focus() => focus?.Focus(true);

    public void OnBackClicked()
    {
        Hide();
        host!.OnBackFromMonstersList();
    }
}

/// <summary>A monster that can be called: its rewards and the button, or how long it still takes and what it costs to hurry.</summary>
public sealed class MonsterItem : MonoBehaviourEx
{
    private const string SpeedUp = "SummonSpeedUp";
    private const float ArrowWay = 50, ArrowFade = 0.25f, ArrowSwing = 1, ArrowSeconds = 5;

    public UILabel? monsterName, timerLabel;
    public UISprite? monsterIcon;
    public Button? summonButton;
    public SceneObject? timerPad, rewardsPad, summonInProgressPad;
    public Grid? rewardsGrid;
    public ItemsListTemplate? itemTemplate;
    public BuyButton? speedUpButton;
    public UIWidget? arrow;

    private MonsterSummonViewController? host;
    private Timer? summonTimer;
    private ShopModel.ShopItem? speedUpItem;
    /// <summary>
    /// Where the arrow rests, noted the first time it is shown, before a swing has moved it.
    /// </summary>
    private Vector3? arrowPlace;

    public NPCModel? Model { get; private set; }
    public bool IsSummonInProgress => summonTimer is { IsDestroyed: false, IsFinished: false };

    /// <summary>
    /// Subscribed here and not in Init, which can run several times and would add a purchase each
    /// time.
    /// </summary>
    protected override void WhenStarted() => speedUpButton!.OnBuyClicked += _ => OnSpeedUpClicked();

    public void Init(NPCModel monster, MonsterSummonViewController window)
    {
        (Model, host) = (monster, window);
        SceneObject.Name = monster.Name;
        monsterName!.Text = $"{LocalizationManager.GetLocalizedString(monster.HelloTextID, true)} (" +
            LocalizationManager.Fill("ID_Text_Map_LockLevel", monster.GetLevel()) + ")";
        monsterIcon!.SpriteName = monster.Name;
        arrow?.SceneObject.Active = false;
        var level = monster.GetCurLevel();
        // Without a current level the price is 1 in crystals.
        speedUpItem = new ShopModel.ShopItem(SpeedUp, 1, level?.SummonSpeedUpPrice ?? 1, level?.SpeedUpPriceType ?? ItemModel.PriceType.Crystals);
        // Lets go of the former timer first; otherwise a second Init could attach the handlers
        // twice.
        Forget();
        summonTimer = monster.GetLinkedTimer(monster.SummonTimerName);
        var running = IsSummonInProgress;
        (timerPad!.Active, summonInProgressPad!.Active, rewardsPad!.Active, summonButton!.SceneObject.Active) = (running, running, !running, !running);
        if (running)
        {
            summonTimer!.OnTick += ShowTime;
            summonTimer.OnTimerFinished += Ended;
            // Fills the label now rather than at the first tick.
            ShowTime(summonTimer);
            speedUpButton!.Init(speedUpItem);
        }
        else ShowRewards(monster);
    }

    private void ShowTime(Timer timer) => timerLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);

    /// <summary>
    /// A frame later the row is set up anew and, with no running timer, shows the rewards and the
    /// button.
    /// </summary>
    private void Ended(Timer timer) => Tweens.AfterFrames(SceneObject, 1, () => Init(Model!, host!));

    private void Forget()
    {
        if (summonTimer is null) return;
        summonTimer.OnTick -= ShowTime;
        summonTimer.OnTimerFinished -= Ended;
        summonTimer = null;
    }

    private void ShowRewards(NPCModel monster)
    {
        itemTemplate!.SceneObject.Active = false;
        var cells = rewardsGrid!.ChildList;
        var rewards = monster.AllRewards;
        for (var i = 0; i < rewards.Count; i++)
        {
            // Init may come again, so cells made earlier are reused: with 2 cells and 3 rewards
            // one is copied.
            var cell = i < cells.Count ? cells[i].SceneObject : SceneObject.Copy(itemTemplate.SceneObject, rewardsGrid.SceneObject);
            cell.Active = true;
            cell.Get<ItemsListTemplate>()!.Init(null, rewards[i].Model, rewards[i].Count, true, host, monster, true, false, false);
        }
        rewardsGrid.Reposition();
    }

    public void Focus(bool on)
    {
        if (on && !IsSummonInProgress) ShowArrow();
        else HideArrow();
    }

    public void ShowArrow()
    {
        if (arrow is not { } sign) return;
        var place = arrowPlace ??= sign.Transform.LocalPosition;
        Tweens.Cancel(sign.SceneObject);
        sign.SceneObject.Active = true;
        (sign.Alpha, sign.Transform.LocalPosition) = (0, place + new Vector3(ArrowWay, 0, 0));
        Tweens.Alpha(sign, 1, ArrowFade);
        // Swings between 50 to the right and its resting place, one second each way, until it is
        // cancelled.
        Tweens.MoveLocal(sign.SceneObject, place, ArrowSwing).Ease(Easing.InOutSine).PingPong(Tween.Endless);
        // Restarts the five seconds: an arrow shown again after 3 goes after 8.
        CancelCall(HideArrow);
        CallLater(HideArrow, ArrowSeconds);
    }

    public void HideArrow()
    {
        CancelCall(HideArrow);
        if (arrow is not { SceneObject.Active: true } sign) return;
        Tweens.Alpha(sign, 0, ArrowFade).OnDone(() =>
        {
            // The swing is endless and would run on under the hidden arrow.
            Tweens.Cancel(sign.SceneObject);
            sign.SceneObject.Active = false;
        });
    }

    public void OnSummonClick()
    {
        HideArrow();
        if (host!.SummoningCount >= GlobalModifiers.ConcurrentMonstersSummoning)
        {
            MessageBox.ShowMessageBox(host, "ID_Text_Message_SummonInProgress");
            // May refill the list with another type and destroy this very row, so the method ends
            // right after.
            host.ShowSummoningItem();
            return;
        }
        if (NPCGenerator.Instance.SummonMonster(Model!) is not null)
        {
            InstancesManager.SaveSoon();
            Analytics.SendEvent("Monsters:Summon", ("Name", Model!.Name), ("Event", "Started"));
        }
        // Runs also when no monster came back, so the row shows what its timer really says.
        Init(Model!, host);
    }

    /// <summary>Buys the rest of the wait: the monster is there at once, and the map shows it.</summary>
    public void OnSpeedUpClicked()
    {
        if (!IsSummonInProgress) return;
        PlayerController.Instance.BuyItem(speedUpItem!, success =>
        {
            // Init may have run while the purchase was under way and left no timer.
            if (!success || summonTimer is not { } timer) return;
            // Detaches before the timer stops, so that Ended does not rebuild a row of a closing
            // window; the local still holds the timer.
            Forget();
            host!.Close();
            timer.Stop(true);
            InstancesManager.SaveSoon();
            Analytics.SendEvent("Monsters:Summon", ("Name", Model!.Name), ("Event", "SpeedUp"));
        }, host, 1);
    }

    protected override void WhenDestroyed()
    {
        // The timer may outlive the row and must not call into it afterwards.
        Forget();
        base.WhenDestroyed();
    }
}

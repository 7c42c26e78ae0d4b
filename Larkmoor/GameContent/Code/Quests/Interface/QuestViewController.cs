/*
 * Builds a quest's page from the quest's state, and fills a chapter's bar until its present is
 * due. Init keeps the authored label, place and scale, then ReInit fills the page; it runs again
 * when the player clicks on from the start text or when the quest is completed. npcModel decides
 * both the figure and the side from which the book comes. EachFrame and Close both lead to
 * OnChainProgressComplete, and inQuestChainCompleteAnimation tells them whether a present may
 * still be due.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

public sealed class QuestWindowStarter(QuestModel.QuestData data) : WindowStarter<QuestViewController>("Quests", "QuestWindow")
{
    protected override void SetUp(QuestViewController view) => view.data = data;
}

/// <summary>A quest: who gives it and what they say, what is to be done, and what it pays. A chapter shows how far it has come.</summary>
public sealed class QuestViewController : LMViewController
{
    private const string Avatar = "Avatar";
    private const float Quicker = 0.75f, BarSeconds = 1, PopSeconds = 0.2f, Popped = 1.4f, EdgeMargin = 8, BesideWords = 336;

    /// <summary>A chapter's present comes by itself when its last words could be read.</summary>
    private const float WordsPerSecond = 4, ShortestRead = 6;

    /// <summary>What it shows is made anew.</summary>
    public event Action<QuestViewController>? OnBeforeReInit;

    [NotAuthored] public QuestModel.QuestData? data;

    /// <summary>Takes the figure of whoever speaks.</summary>
    public ControlPrefabLinker? animationLink;
    public UILabel? CaptionLabel, MonsterInfo, npcName, message, rewardsText, chainName;
    public ItemsList? itemsListLink;

    /// <summary>One for each kind of condition, called like it.</summary>
    public List<ConditionGUI> conditions = [];
    public Table? contentTable;
    public Button? doneButton;
    public SceneObject? contentCaption, itemsRewardPanel;
    public UIWidget? npcPanel;

    public ProgressBar? chainProgress;
    public UILabel? chainProgressValue;
    public UISprite? chainResultItemIcon;
    public SceneObject? chainPanel, chainResultItemEffect;

    private readonly List<ConditionGUI> conditionsInstances = [];
    private QuestModel model = null!;
    private NPCModel? npcModel;
    private AssetLoad<SceneObject>? mentorLoadingOp;
    private string orgDoneButtonLocID = "";
    private bool reInitOnDone, inQuestChainCompleteAnimation;
    private Vector3 mainWindowOrgPos, npcOrgPos, figureScale;

    /// <summary>How long the page has been there to be read.</summary>
    private float readSeconds;

    private static string PlayersFigure => $"Customization/{(PlayerController.Instance.PlayerInfo.Avatar == PlayerInfoModel.AvatarType.Male ? PlayerInfoModel.AvatarType.Male : PlayerInfoModel.AvatarType.Female)}";
    /// <summary>
    /// In the interface's own units: a height of 768 on a 1600 by 900 screen gives about 1365. The
    /// cast comes first, so no fraction is lost in the division.
    /// </summary>
    private float ScreenWidth => (float)(UIRoot?.ActiveHeight ?? 768) * Screen.Width / Screen.Height;
    /// <summary>
    /// Looked up among inactive objects too, because ReInit hides the button of a quest in progress
    /// and still sets its label.
    /// </summary>
    private GUILocalization DoneLabel => doneButton!.GetBelow<GUILocalization>(inactive: true)!;

    public override void Init()
    {
        base.Init();
        ShowTime = WindowsManager.WindowShowHideTime * Quicker;
        model = data!.SourceModel!;
        // Must be read before the first ReInit, which may put another ID on the label. The scale
        // on the next line is kept because StepIn shrinks the figure, and ShowFigure starts each
        // new one from this value.
        orgDoneButtonLocID = DoneLabel.ID;
        (npcOrgPos, figureScale) = (npcPanel!.Transform.LocalPosition, animationLink!.Transform.LocalScale);
        foreach (var template in conditions) template.SceneObject.Active = false;
        ReInit(fromInit: true);
        GameController.Instance.OnQuestDismissed += OnQuestDismissed;
        PlayerController.Instance.Modifiers.OnCoefficientsChanged += OnCoefficientsChanged;
    }

    /// <summary>An errand that has run out takes its window along, and what was opened from there.</summary>
    private void OnQuestDismissed(QuestModel.QuestData quest)
    {
        // QuestsList dismisses a quest while its window hides, so a window already on its way out
        // is not closed a second time.
        if (quest == data && State != WindowState.Hiding) CloseWithOpened();
    }

    /// <summary>
    /// For a completed quest whose start text was neither shown nor ignored, the first run shows
    /// that text with a Next button and sets StartMessageWasShown. The second run then finds
    /// skipsStart true and shows the end text.
    /// </summary>
    public void ReInit(bool fromInit)
    {
        Guard.Each(OnBeforeReInit, this);
        var (quest, completed) = (data!, data!.State == QuestModel.QuestState.Completed);
        var rewards = quest.RewardsOf(model);
        var skipsStart = quest.StartMessageWasShown || model.IgnoreStartMessage;
        // When the end text is due, the giver is not loaded: a page that already shows them keeps
        // them, and a window opened afresh has no speaker unless there is a receiver.
        if (!(completed && skipsStart)) Picture(model.SourceNPC?.Model);
        DoneLabel.ID = orgDoneButtonLocID;
        ShowTitle(quest, completed);

        doneButton!.SceneObject.Active = !quest.IsInProgress;
        if (quest.IsInProgress || !skipsStart)
        {
            message!.Text = LocalizationManager.GetLocalizedString(model.StartTextID);
            reInitOnDone = !quest.IsInProgress;
            if (reInitOnDone) DoneLabel.ID = "ID_Text_Next";
            quest.StartMessageWasShown = true;
        }
        else if (completed)
        {
            if (model.DestinationNPC?.Model is { } receiver && receiver != npcModel) Picture(receiver);
            message!.Text = LocalizationManager.GetLocalizedString(model.EndTextID);
            if (rewards.Count == 0) DoneLabel.ID = "ID_Text_MessageBox_OK";
        }
        DoneLabel.OnLocalize();
        ShowConditions(quest);
        itemsRewardPanel?.Active = rewards.Count > 0;
        rewardsText?.SceneObject.Active = rewards.Count > 0;
        ShowRewards(fromInit);
        npcPanel!.SceneObject.Active = npcModel is not null;
        if (npcModel is { } speaker)
        {
            MonsterInfo?.Text = LocalizationManager.GetLocalizedString(speaker.HelloTextID);
            npcName?.Text = LocalizationManager.GetLocalizedString(speaker.GetDefaultLocalizationID());
        }
        SceneObject.ResetAndUpdateAnchors();
    }

    private void ShowRewards(bool fromInit)
    {
        var unseen = fromInit || State == WindowState.None;  // nothing can be measured while the window waits for its turn
        if (data!.RewardsOf(model) is { Count: > 0 } rewards) itemsListLink?.Init(model, this, rewards, unseen, true, true);
    }

    /// <summary>An amulet has begun or ended: a quest that is still open will pay more or less.</summary>
    private void OnCoefficientsChanged()
    {
        if (data!.IsInProgress) ShowRewards(fromInit: false);
    }

    private void ShowTitle(QuestModel.QuestData quest, bool completed)
    {
        CaptionLabel!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID());
        chainPanel?.Active = quest.QuestsChain is not null;
        if (quest.QuestsChain is not { } chain || chainProgress is null) return;
        if (chain.QuestsNames.Count > 0) chainName?.Text = LocalizationManager.GetLocalizedStringUseID($"{QuestModel.Storyline}.{chain.QuestsNames[0]}");  // its first quest names a chapter
        inQuestChainCompleteAnimation = completed && !quest.QuestChainRewardReceived;
        readSeconds = 0;
        ShowChain(inQuestChainCompleteAnimation ? chain.GetPrevProgress() : chain.GetProgress());
        if (chainResultItemIcon is null || chain.ItemReward.Model is not { } prize) return;
        if (chain.SpriteName.Length > 0) (chainResultItemIcon.Atlas, chainResultItemIcon.SpriteName) = (chain.Atlas, chain.SpriteName);
        chainResultItemIcon.Get<InventoryWindowLauncher>()?.Init(prize, this, chain, 0, false);
    }

    /// <summary>Fills the chapter's bar and then gives its present, but only while the window is seen in front.</summary>
    protected override void EachFrame()
    {
        if (!inQuestChainCompleteAnimation || State != WindowState.Visible || !IsInFront || data!.QuestsChain is not { } chain) return;
        readSeconds += Clock.Delta;
        // The bar waits for ShowTime, the length of the opening move, then fills within one
        // second: going from 0.25 to 0.5, it stands at 0.375 half a second after the wait.
        ShowChain(float.Lerp(chain.GetPrevProgress(), chain.GetProgress(), Math.Clamp((readSeconds - ShowTime) / BarSeconds, 0, 1)));
        // Spaces stand for words, so 40 of them need 10 seconds, while 12 would need 3 and still
        // get 6. While the start text is up, reInitOnDone holds the present back.
        if (reInitOnDone || readSeconds < MathF.Max(ShortestRead, message!.Text.AsSpan().Count(' ') / WordsPerSecond)) return;
        inQuestChainCompleteAnimation = false;
        OnChainProgressComplete();
    }

    private bool IsInFront
    {
        get
        {
            var windows = InstancesManager.WindowsManager.VisibleViews;
            for (var i = 0; i < windows.Count; i++)
                if (windows[i].InputBlockNeeded) return windows[i] == this;
            return false;
        }
    }

    private void ShowChain(float progress)
    {
        chainProgress!.Value = progress;
        // The cast cuts off the fraction, so 0.996 reads as 99 and not as a full bar.
        chainProgressValue?.Text = ((int)(progress * 100)).ToPercent();
    }

    /// <summary>Shows the figure of whoever speaks as soon as it is loaded. If it cannot be, the page stays as it is.</summary>
    private void Picture(NPCModel? npc)
    {
        // Set before the load, since ReInit and the animations use npcModel whether or not a
        // figure arrives. Release comes before the null check, so a load for the former speaker
        // cannot finish later onto this page.
        npcModel = npc;
        Release();
        if (npc is null) return;
        animationLink!.Clear();
        mentorLoadingOp = Assets.FromAddress<SceneObject>(npc.Name == Avatar ? PlayersFigure : npc.AssetNameGUI);
        mentorLoadingOp.Completed += ShowFigure;
    }

    private void ShowFigure(AssetLoad<SceneObject> load)
    {
        if (load != mentorLoadingOp || load is not { Valid: true, Result: { } figure } || !animationLink!.Link(figure)) return;
        animationLink.LoadedControl?.GetBelow<NPCSkiner>()?.Model = npcModel;
        (animationLink.Transform.LocalPosition, animationLink.Transform.LocalScale) = (animationLink.Transform.LocalPosition with { X = 0 }, figureScale);
        if (animationLink.LoadedControl?.GetBelow<UISkeletonWidget>(inactive: true) is { } drawn) drawn.OnRebuild += StepIn;
    }

    /// <summary>Whoever would reach over a narrow screen's edge stands nearer to the book, and further back where the words would cover what they hold.</summary>
    private void StepIn(UISkeletonWidget drawn)
    {
        drawn.OnRebuild -= StepIn;
        // All three are X values inside npcPanel, so they hold while the panel slides in. The edge
        // is the screen's left side plus the margin: a width of 1024 and npcOrgPos.X of -300 give
        // 8 - 512 + 300 = -204.
        var (left, right, edge) = (Across(drawn.InitialBounds.Min), Across(drawn.InitialBounds.Max), EdgeMargin - ScreenWidth / 2 - npcOrgPos.X);
        if (left >= edge) return;
        // The figure may shrink but does not grow: from -250 to 150 it is 400 wide, so its size
        // becomes 336 / 400 = 0.84.
        var (place, size) = (animationLink!.Transform, MathF.Min(1, BesideWords / (right - left)));
        place.LocalScale *= size;
        // With an edge of -204, X becomes -204 + 210 = 6, and the scaled left side, at -210 from
        // there, lands on the edge. This counts on X having been 0, as ShowFigure sets it.
        place.LocalPosition = place.LocalPosition with { X = edge - left * size };

        float Across(Vector3 corner) => npcPanel!.Transform.PointToLocal(drawn.Transform.PointToWorld(corner)).X;
    }

    private void Release()
    {
        if (mentorLoadingOp is null) return;
        // Detached first, so that a load given up midway no longer calls ShowFigure; the null
        // below lets a second Release do nothing.
        mentorLoadingOp.Completed -= ShowFigure;
        mentorLoadingOp.Release();
        mentorLoadingOp = null;
    }

    private void ShowConditions(QuestModel.QuestData quest)
    {
        foreach (var widget in conditionsInstances) widget.SceneObject.DestroyNow();
        conditionsInstances.Clear();
        foreach (var (i, condition) in model.CompleteConditions.Index())
        {
            // A condition without a GUI type, or without a template of that name, is left out
            // together with its index: if the second of three is skipped, the copies begin with B0
            // and B2. Among templates of one name the last is taken.
            if (condition.GetGUIType() is not { Length: > 0 } type || conditions.FindLast(template => template.SceneObject.Name == type) is not { } template) continue;
            var made = SceneObject.Copy(template.SceneObject, contentTable!.SceneObject);
            made.Active = true;
            (made.Name, made.Transform.LocalScale, made.Transform.LocalPosition) = ($"B{i}_{type}", Vector3.One, Vector3.Zero);
            var widget = made.Get<ConditionGUI>()!;
            widget.SetupGUI((BasicQuestCondition)condition, quest, this);
            conditionsInstances.Add(widget);
        }
        contentTable!.Reposition();
        contentCaption!.Active = conditionsInstances.Count > 0;
    }

    /// <summary>Waits until nothing covers the town: a window that is kept for later does not count.</summary>
    public override void Show()
    {
        // Taken off first, so that a repeated call while waiting does not leave two subscriptions.
        WindowsManager.OnWindowClosed -= ShowAgain;
        if (!realShow && InstancesManager.WindowsManager.GetAllWindows().Exists(static window => window is LMViewController { turnOffMap: true, IsVisible: true })) WindowsManager.OnWindowClosed += ShowAgain;
        else base.Show();
    }

    private void ShowAgain(ViewController closed)
    {
        if (closed is not LMViewController { turnOffMap: true }) return;
        WindowsManager.OnWindowClosed -= ShowAgain;
        // One frame later Show checks again, and waits once more if another window that covers the
        // town is visible.
        Tweens.AfterFrames(SceneObject, 1, Show);
    }

    /// <summary>Brings the speaker in from the left and the book from the right; without a speaker, the book falls from above.</summary>
    public override void ShowAnimation()
    {
        AnimateAlpha(Faded, 1, null);
        var page = mainWindow!.SceneObject;
        (mainWindowOrgPos, npcOrgPos) = (page.Transform.LocalPosition, npcPanel!.Transform.LocalPosition);
        page.Transform.LocalPosition = Away;
        Animate(Tweens.MoveLocal(page, mainWindowOrgPos, ShowTime).Ease(Easing.OutQuart), OnShown);
        if (npcModel is null) return;
        npcPanel.Transform.LocalPosition = NpcAway;
        Animate(Tweens.MoveLocal(npcPanel.SceneObject, npcOrgPos, ShowTime).Ease(Easing.OutQuart), null);
    }

    public override void HideAnimation()
    {
        // Starts from the present alpha, so a window closed while still fading in does not jump to
        // full first.
        AnimateAlpha(cachedPanel.Exists ? cachedPanel.Alpha : 1, Faded, null);
        Animate(Tweens.MoveLocal(mainWindow!.SceneObject, Away, ShowTime).Ease(Easing.InQuart), OnHidden);
        if (npcModel is not null) Animate(Tweens.MoveLocal(npcPanel!.SceneObject, NpcAway, ShowTime).Ease(Easing.InQuart), null);
    }

    private Vector3 Away => npcModel is null ? mainWindowOrgPos + new Vector3(0, UIRoot?.ActiveHeight ?? 768, 0) : mainWindowOrgPos + new Vector3(ScreenWidth, 0, 0);
    private Vector3 NpcAway => npcOrgPos - new Vector3(ScreenWidth / 2, 0, 0);

    public void OnDoneClicked()
    {
        if (!reInitOnDone)
        {
            Close();
            return;
        }
        // The path to the end text leaves reInitOnDone as it is, so it is cleared afterwards. Left
        // true, it would keep EachFrame from giving the present and this button from closing the
        // window.
        ReInit(fromInit: false);
        reInitOnDone = false;
    }

    /// <summary>Closes the window, after giving the chapter's present if that is due.</summary>
    public override void Close()
    {
        // Closing early skips the rest of the reading time. The bar is set to 1 because
        // OnChainProgressComplete refuses anything less, and this window then closes when the
        // present's window hides. If there is no such window, base.Close runs at once.
        if (inQuestChainCompleteAnimation && data?.QuestsChain?.IsCompleted() is true)
        {
            ShowChain(1);
            if (OnChainProgressComplete() is { } present)
            {
                present.OnHideWindow += _ => base.Close();
                return;
            }
        }
        base.Close();
    }

    /// <summary>A full bar brings the chapter's present. Gives the window that shows it.</summary>
    public ViewController? OnChainProgressComplete()
    {
        // An exact comparison: the bar ends on the value of GetProgress, so a chapter at 0.5 stays
        // there and gets no present.
        if (chainProgress is not { Value: 1 }) return null;
        inQuestChainCompleteAnimation = false;
        if (chainResultItemIcon is not null)
            new TweenSequence()
                .Append(() => Tweens.Scale(chainResultItemIcon.SceneObject, new Vector3(Popped), PopSeconds).Ease(Easing.OutBack))
                .Append(() => Tweens.Scale(chainResultItemIcon.SceneObject, Vector3.One, PopSeconds))
                .Start();
        chainResultItemEffect?.Active = true;
        return data!.QuestChainRewardReceived ? null : GameController.GiveRewardFromQuestChain(data);
    }

    /// <summary>Notes that the player follows this quest now.</summary>
    public void OnFindClicked()
    {
        if (MainInterfaceViewController.Instance?.questsList?.SetCurQuest(data!) is true) GameController.Instance.StorylineData.CurQuest = data!.Name;
    }

    public void OnQuestCompleted(QuestModel.QuestData quest)
    {
        if (quest != data) return;
        // The widgets are told before ReInit, which destroys them and makes new ones.
        foreach (var widget in conditionsInstances) widget.OnQuestCompleted();
        ReInit(fromInit: false);
    }

    protected override void WhenDestroyed()
    {
        WindowsManager.OnWindowClosed -= ShowAgain;
        Release();
        OnBeforeReInit = null;
        // The existence checks keep teardown from reaching through Instance for a controller that
        // is already gone.
        if (GameController.IsExist) GameController.Instance.OnQuestDismissed -= OnQuestDismissed;
        if (PlayerController.IsExists) PlayerController.Instance.Modifiers.OnCoefficientsChanged -= OnCoefficientsChanged;
        base.WhenDestroyed();
    }
}

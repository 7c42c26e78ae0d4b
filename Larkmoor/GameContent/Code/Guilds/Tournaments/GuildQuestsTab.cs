/*
 * Fills the guild's tournament page in one of three states: a countdown to the next tournament, a
 * loading sign, or the task rows with the reward panel. Init picks the state and begins with
 * DeInit, so it also serves as the refresh when a timer runs out or the quest set changes.
 * Whatever Init subscribes to, DeInit has to release. OnCollect and OnUpdate take a row whose task
 * is done or replaced and give that same row the next one.
 */
using Larkmoor.Economy;

namespace Larkmoor.Guilds;

/// <summary>The tournament's page: the player's tasks on the left, and on the right what their cups bring. Between two tournaments it counts down.</summary>
public sealed class GuildQuestsTab : GuildTab
{
    private const float FlightSeconds = 0.75f, ArrowDelay = 0.5f;

    public Grid? grid;
    public QuestSetItemRow? questSetRowTemplate;
    public UILabel? noQuestsLabel, titleLabel;
    public SceneObject? noQuests, loadingGO, leftPanel, rightPanel;
    public RightPanelView? rightPanelView;

    /// <summary>Earned cups fly there, above everything else.</summary>
    public SceneObject? cupSprite, topPanelForCupSprite;

    private readonly List<QuestSetItemRow> questRows = [];
    private QuestSetItemRow? pointedAt;
    private Timer? next, current;
    private int cupTween = -1, arrowTween = -1;

    private static QuestSetController Tournaments => QuestSetController.Instance;

    public override void Init()
    {
        // Without this a second Init would double the handlers and the rows.
        DeInit(false);
        Analytics.SendEvent("GuildTasks:Open");
        InitPanels();
        Tournaments.Changed = false;
        // Subscribed in all three states, so that the loading sign gives way when the quest set
        // arrives.
        Tournaments.OnQuestSetChanged += OnQuestSetChanged;
        if (Tournaments.NextTournamentTimer is { } wait)
        {
            // Kept in a field because DeInit must unsubscribe from this very timer, even if the
            // controller holds another by then.
            next = wait;
            next.OnTick += OnNextTournamentTimerTick;
            next.OnTimerFinished += OnTournamentTimerFinished;
            noQuests!.Active = true;
            // Called once by hand, so the label is filled before the first tick.
            OnNextTournamentTimerTick(next);
        }
        else if (Tournaments.CheckInProgress || Tournaments.CurrentQuestSet is not { } set || Tournaments.Quests.Count == 0) loadingGO!.Active = true;
        else
        {
            leftPanel!.Active = rightPanel!.Active = true;
            titleLabel!.Text = set.Title;
            ShowQuests();
            rightPanelView!.Init();
            current = Tournaments.CurrentTournamentTimer;
            if (current is not null) current.OnTimerFinished += OnTournamentTimerFinished;
            GameController.Instance.OnNotify += OnNotify;
            PlayerController.Instance.Modifiers.OnCoefficientsChanged += ShowProgress;
        }
    }

    /// <summary>
    /// Hides all four parts; Init then shows those of its state.
    /// </summary>
    private void InitPanels() => noQuests!.Active = loadingGO!.Active = leftPanel!.Active = rightPanel!.Active = false;

    private void OnNextTournamentTimerTick(Timer timer) => noQuestsLabel!.Text = LocalizationManager.Fill("ID_Text_GuildWindow_Quests_NoQuests", LMHelper.GetRemainingTimeStringDays(timer));

    private void OnTournamentTimerFinished(Timer timer) => Init();

    private void OnQuestSetChanged(bool known)
    {
        // Without a tournament to show, the whole book is closed.
        if (known) Init();
        else Book?.Close();
    }

    /// <summary>The tasks have counted already.</summary>
    private void OnNotify(object? source, GameController.EventType type)
    {
        ShowProgress();
        if (Book is { IsVisible: true }) Tournaments.Changed = false;  // the player sees it
    }

    private void ShowProgress() => questRows.ForEach(static row => row.UpdateProgress());

    private void ShowQuests()
    {
        // Switched on only while it is copied, so that the copies start active and the template
        // itself stays hidden.
        questSetRowTemplate!.SceneObject.Active = true;
        foreach (var task in Tournaments.Quests.ToList())
        {
            var row = SceneObject.Copy(questSetRowTemplate.SceneObject, grid!.SceneObject).Get<QuestSetItemRow>()!;
            row.Init(this, task);
            questRows.Add(row);
        }
        questSetRowTemplate.SceneObject.Active = false;
        Tweens.AfterFrames(SceneObject, 1, grid!.Reposition);
        ShowArrow();
    }

    /// <summary>Points at the first task that can be handed in, until the next touch.</summary>
    private void ShowArrow()
    {
        if (questRows.Find(static row => row.IsCollectable) is not { } row) return;
        PlayTween(ref arrowTween, () => Tweens.AfterSeconds(SceneObject, ArrowDelay, () =>
        {
            // The row was chosen before the delay of half a second and may be gone by now.
            if (!row.Exists) return;
            pointedAt = row;
            row.arrow!.Show(false);
            // Listens only from the moment the arrow is visible, so an earlier touch does not
            // cancel it.
            InputManager.OnTouchStarted += CancelArrowAnimation;
        }));
    }

    private void CancelArrowAnimation(int finger, Vector2 place, SceneObject? touched) => HideArrow();

    private void HideArrow()
    {
        // Works at any stage: removing a handler that was not added does nothing, a waiting arrow
        // is stopped, and a visible one is hidden.
        InputManager.OnTouchStarted -= CancelArrowAnimation;
        StopTween(ref arrowTween, callOnComplete: false);
        if (pointedAt.Exists) pointedAt.arrow!.Hide(false);
        pointedAt = null;
    }

    public void OnCollect(QuestSetItemRow row)
    {
        // A copy flies, since the row keeps its own cup and gets its next task while the flight
        // goes on. The task is taken now because Change replaces it, and the analytics event below
        // needs the finished one.
        var (cup, task) = (SceneObject.Copy(row.cup!, topPanelForCupSprite!), row.QuestTask!);
        // The copy has another parent, so it is placed over the row's cup to start from there.
        cup.Transform.Position = row.cup!.Transform.Position;
        PlayTween(ref cupTween, () => Tweens.Move(cup, cupSprite!.Transform.Position, FlightSeconds).Ease(Easing.InOutSine).OnDone(cup.DestroyNow));
        var next = Tournaments.DoneQuest(task, null);
        row.Change(next);
        InstancesManager.Save(false);
        Analytics.SendEvent("GuildTasks:Complete", ("task_name", task.Task.Name));
    }

    public static void OnUpdate(QuestSetItemRow row)
    {
        var old = row.QuestTask!;
        var next = Tournaments.UpdateQuest(old);
        Tournaments.SendMaxTaskInstanceID();
        // Uses the old task saved above; when no task follows, the word null is sent as its name.
        Analytics.SendEvent("GuildTasks:Replace", ("prev_task_name", old.Task.Name), ("new_task_name", next?.Task.Name ?? "null"));
        row.Change(next);
    }

    public override void DeInit(bool destroy)
    {
        HideArrow();
        // Asked first, because Instance would create a new controller just to unsubscribe from it.
        if (QuestSetController.IsExists) Tournaments.OnQuestSetChanged -= OnQuestSetChanged;
        if (GameController.IsExist) GameController.Instance.OnNotify -= OnNotify;
        if (PlayerController.IsExists) PlayerController.Instance.Modifiers.OnCoefficientsChanged -= ShowProgress;
        if (next is not null)
        {
            next.OnTick -= OnNextTournamentTimerTick;
            next.OnTimerFinished -= OnTournamentTimerFinished;
        }
        if (current is not null) current.OnTimerFinished -= OnTournamentTimerFinished;
        next = current = null;
        rightPanelView!.DeInit();
        // The rest empties a page that stays in use, so that Init can fill it again.
        if (destroy) return;
        // Completing the flight runs its OnDone, which destroys the flying copy; a silent stop
        // would leave it on the screen.
        StopTween(ref cupTween, callOnComplete: true);
        foreach (var row in questRows) row.SceneObject.DestroyNow();
        questRows.Clear();
    }
}

/*
 * Fills the diary page with one lasting task in the shell and up to four daily rows, and keeps
 * them current while the page is open. Init builds the rows and subscribes to game events, reward
 * modifiers and the reset timer; DeInit undoes both, and WhenDestroyed drops the subscriptions if
 * the page goes without it. Rows call back into OnUpdate to swap a task and into ReceivePearl once
 * a reward's window has closed. DailyQuestController owns the tasks, while this class owns only
 * the row copies and their animations.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.DailyQuests;

/// <summary>The diary's first page: the shell, and beside it the day's small tasks.</summary>
public sealed class DailyQuestsWindow : MonoBehaviourEx
{
    /// <summary>
    /// Counts the rows beside the shell, which has its own place.
    /// </summary>
    private const int questsOnPage = 4;
    /// <summary>
    /// ChangeSeconds is the time a new task takes to appear; the old one leaves in half of it, so a
    /// swap lasts 0.375 + 0.75 seconds.
    /// </summary>
    private const float ChangeSeconds = 0.75f, FlightSeconds = 0.5f, ArrowDelay = 0.5f, ArrowSeconds = 3, EffectSeconds = 2;

    /// <summary>A task is about to go.</summary>
    public event Action? OnUpdateQuest;

    public Grid? grid;
    public RepeatedDailyQuestRow? dailyQuestRowLeft;
    /// <summary>
    /// Stays inactive except while ShowQuests copies it, so that the copies come out active.
    /// </summary>
    public DailyQuestRow? dailyQuestRowTemplate;

    /// <summary>Above the tasks, while there is nothing to do for the story: what that waits for.</summary>
    public UILabel? storyLabel;

    /// <summary>Where a pearl lands, and behind one that flies.</summary>
    public SceneObject? pickupEffect, pickupTailEffect;

    /// <summary>
    /// Holds the daily rows only; loops over it leave the shell out.
    /// </summary>
    private readonly List<DailyQuestRow> questRows = [];
    private Timer? resetTimer;
    /// <summary>
    /// One handle for both the wait before the arrow and the time it stays, so stopping it ends
    /// whichever is running; -1 before the first.
    /// </summary>
    private int arrowTween = -1;
    private DailyQuestRow? arrowObject;

    private static DailyQuestController Tasks => DailyQuestController.Instance;

    public void Init()
    {
        SceneObject.Active = true;
        ShowStory();
        ShowQuests();
        Follow(Tasks.ResetTimer);
        // Removing before adding keeps a repeated Init from subscribing twice.
        GameController.Instance.OnNotify -= ShowProgress;
        GameController.Instance.OnNotify += ShowProgress;
        PlayerController.Instance.Modifiers.OnCoefficientsChanged -= RenewRewards;
        PlayerController.Instance.Modifiers.OnCoefficientsChanged += RenewRewards;
        // Must come after ShowQuests, which reads the last of these flags to decide whether to
        // show the arrow.
        Tasks.DailyQuestListChanged = Tasks.NewDailyQuestComplete = Tasks.UncheckedNewDayQuestNewDailyQuestComplete = false;
    }

    public void ShowStory() => storyLabel!.Text = StoryWait.NextQuest;

    /// <summary>Brings the tasks up to date, which have counted already. The shell waits for pearls to fly into it.</summary>
    private void ShowProgress(object? source, GameController.EventType type)
    {
        foreach (var row in questRows) row.ShowProgress();
        if (ViewController is { IsVisible: true }) Tasks.UncheckedNewDayQuestNewDailyQuestComplete = false;  // the player sees it
    }

    private void RenewRewards()
    {
        foreach (var row in questRows) row.RenewRewards();
    }

    /// <summary>
    /// Moves the subscription from the old timer to the new one, so at most one is followed; null
    /// only lets go.
    /// </summary>
    private void Follow(Timer? timer)
    {
        if (resetTimer is not null) resetTimer.OnTimerFinished -= OnTimerFinished;
        resetTimer = timer;
        if (resetTimer is not null) resetTimer.OnTimerFinished += OnTimerFinished;
    }

    /// <summary>Lists the shell and the day's tasks, those that are done first.</summary>
    public void ShowQuests()
    {
        // Rows are added without removing earlier ones, so Clear must run first when the list is
        // shown again.
        Tasks.UpdateDailyQuests();
        // The highest ResetInterval comes first and goes to the shell. The sort is stable, so
        // tasks that tie keep the controller's order.
        var quests = Tasks.Quests.OrderByDescending(static quest => quest.ResetInterval).ThenByDescending(static quest => quest.IsDone()).ToList();
        if (quests.Count == 0) return;
        dailyQuestRowLeft!.Init(this, quests[0]);
        dailyQuestRowTemplate!.SceneObject.Active = true;
        foreach (var quest in quests.Skip(1).Take(questsOnPage))
        {
            var row = SceneObject.Copy(dailyQuestRowTemplate.SceneObject, grid!.SceneObject).Get<DailyQuestRow>()!;
            row.Init(this, quest);
            questRows.Add(row);
        }
        dailyQuestRowTemplate.SceneObject.Active = false;
        grid!.Reposition();
        if (Tasks.UncheckedNewDayQuestNewDailyQuestComplete) ShowArrow(quests);
    }

    /// <summary>Shows the next day's tasks when the day turns while the book lies open.</summary>
    private void OnTimerFinished(Timer finished)
    {
        // Lets go of the finished timer at once, and reads ResetTimer only a frame later, when the
        // list is rebuilt too.
        Follow(null);
        Tweens.AfterFrames(SceneObject, 1, () =>
        {
            Follow(Tasks.ResetTimer);
            Reinit();
            Tasks.DailyQuestListChanged = false;  // the player sees them
        });
    }

    public void Reinit()
    {
        Clear();
        ShowQuests();
    }

    private void Clear()
    {
        // Comes first, while the row that the arrow belongs to still exists.
        HideArrow();
        dailyQuestRowLeft!.DeInit();
        var flying = dailyQuestRowLeft.topPanel!.Transform;
        // Runs backwards, since destroying a child moves the later ones down. This also ends
        // pearls still in flight.
        for (var i = flying.ChildCount - 1; i >= 0; i--) flying[i].SceneObject.DestroyNow();
        foreach (var row in questRows)
        {
            row.DeInit();
            row.SceneObject.DestroyNow();
        }
        questRows.Clear();
    }

    public void DeInit()
    {
        Clear();
        StopFollowing();
        SceneObject.Active = false;
    }

    private void StopFollowing()
    {
        Follow(null);
        // Also runs on destruction, when the controllers may be gone already.
        if (GameController.IsExist) GameController.Instance.OnNotify -= ShowProgress;
        if (PlayerController.IsExists) PlayerController.Instance.Modifiers.OnCoefficientsChanged -= RenewRewards;
    }

    /// <summary>Lets another task come in a row's place. Without one the task stays, or a done one leaves an empty place.</summary>
    public bool OnUpdate(DailyQuestRow row)
    {
        // Listeners hear of it before the checks, so also when the result is false and nothing is
        // swapped.
        Guard.Each(OnUpdateQuest);
        if (row.DailyQuest is not { } old || !Tasks.Quests.Contains(old)) return false;
        if (Tasks.UpdateQuest(old) is not { } next)
        {
            if (old.IsRewardReceived()) row.ShowEmpty();
            return false;
        }
        var place = row.SceneObject;
        Tweens.Scale(place, new Vector3(0.5f), ChangeSeconds / 2).Ease(Easing.InSine);
        Tweens.Alpha(row.UIWidget!, 0, ChangeSeconds / 2).OnDone(() =>
        {
            // DeInit cancels the row's tweens and Init sets full size and opacity, so the small,
            // clear starting state and the new tweens have to follow both.
            row.DeInit();
            row.Init(this, next);
            (row.UIWidget!.Alpha, place.Transform.LocalScale) = (0, new Vector3(0.5f));
            Tweens.Alpha(row.UIWidget, 1, ChangeSeconds);
            Tweens.Scale(place, Vector3.One, ChangeSeconds).Ease(Easing.OutElastic);
        });
        return true;
    }

    /// <summary>The reward's window has closed: the task makes room, and its pearl flies into the shell.</summary>
    public void ReceivePearl(DailyQuestRow dqRow, SceneObject? pearl)
    {
        // Only daily tasks are swapped here; the shell keeps the task that the collecting row has
        // given it.
        if (dqRow.DailyQuest?.ResetInterval == ResetIntervalType.Daily) OnUpdate(dqRow);
        if (pearl is null)
        {
            // With no pearl to wait for, the shell's count is renewed at once; otherwise Land does
            // it.
            dailyQuestRowLeft!.OnRepeatedQuestCounterChanged();
            return;
        }
        if (pickupTailEffect is not null)
        {
            var tail = SceneObject.Copy(pickupTailEffect, pearl);
            (tail.Transform.LocalPosition, tail.Active) = (Vector3.Zero, true);
        }
        var (from, to) = (pearl.Transform.Position, dailyQuestRowLeft!.sprite!.Transform.Position);
        // The inner points bend the path: from (0, 0) to (4, 2) they are (2, 0) and (4, 1), so the
        // pearl sets off sideways and arrives upright.
        var course = Course.Bezier(from, from.X((from.X + to.X) / 2), to.Y((from.Y + to.Y) / 2), to);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "pearl");
        Tweens.Scale(pearl, new Vector3(1.75f), FlightSeconds / 2).PingPong(1).OnDone(() =>
        {
            Tweens.Scale(pearl, new Vector3(2.5f), FlightSeconds);
            Tweens.Along(pearl, course, FlightSeconds).Ease(Easing.InSine).OnDone(() => Land(pearl));
        });
    }

    private void Land(SceneObject pearl)
    {
        pearl.DestroyLater();
        if (pickupEffect is { } effect)
        {
            effect.Active = true;
            Tweens.AfterSeconds(SceneObject, EffectSeconds, () => effect.Active = false);
        }
        Tweens.Scale(dailyQuestRowLeft!.sprite!.SceneObject, new Vector3(1.25f), 0.25f).PingPong(1);
        dailyQuestRowLeft.OnRepeatedQuestCounterChanged();
    }

    /// <summary>Points at the first task that can be collected.</summary>
    public void ShowArrow(List<BaseDailyQuest> quests)
    {
        // Takes the first in the given order, so the shell wins when it is ready. A task without a
        // row gives null, and no arrow.
        if (quests.Find(static quest => quest.IsDone() && !quest.IsRewardReceived()) is { } ready)
            ShowArrow(dailyQuestRowLeft!.DailyQuest == ready ? dailyQuestRowLeft : questRows.Find(row => row.DailyQuest == ready));
    }

    public void ShowArrow(DailyQuestRow? questRow)
    {
        arrowObject = questRow;
        if (questRow is null) return;
        PlayTween(ref arrowTween, () => Tweens.AfterSeconds(SceneObject, ArrowDelay, () =>
        {
            // The row may have been destroyed during the wait.
            if (!arrowObject.Exists) return;
            arrowObject.arrow?.Show(false);
            // Subscribes only now, so a touch during the wait does not cancel the arrow.
            InputManager.OnTouchStarted += CancelArrowAnimation;
            PlayTween(ref arrowTween, () => Tweens.AfterSeconds(SceneObject, ArrowSeconds, HideArrow));
        }));
    }

    private void CancelArrowAnimation(int fingerID, Vector2 position, SceneObject? startedObject) => HideArrow();

    public void HideArrow()
    {
        InputManager.OnTouchStarted -= CancelArrowAnimation;
        // Stops without the completion call, which would otherwise show the arrow or come back
        // here.
        StopTween(ref arrowTween, callOnComplete: false);
        if (arrowObject.Exists) arrowObject.arrow?.Hide(true);
        arrowObject = null;
    }

    protected override void WhenDestroyed()
    {
        // The event is static and would keep hold of the destroyed page.
        InputManager.OnTouchStarted -= CancelArrowAnimation;
        StopFollowing();
        base.WhenDestroyed();
    }
}

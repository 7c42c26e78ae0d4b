/*
 * Builds the tower from one line per floor and plays what has happened since the last visit.
 * LateInit places everything by the old floor, PrevLevel; a frame later Arrive lets the owl fly to
 * Level, or scrolls to its floor when it has not moved. The landing evens the two levels, gives
 * the rewards and saves the game. A new pass is paid alongside, and awaited counts both shows, so
 * that the closing check comes after the last. When the campaign's timer ends, the end window is
 * shown and the player returns to the map.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

public sealed class OwlWindowStarter() : WindowStarter<OwlViewController>("Owl", "OwlWindow");

/// <summary>The tower, floor by floor: the owl flies to where the player stands now, and what was reached pays.</summary>
public sealed class OwlViewController : LMViewController
{
    /// <summary>
    /// FloorsBelow is how many floors lie between the clip offset and the floor that is scrolled
    /// to; Eaves is how far the part above the top floor overlaps it.
    /// </summary>
    private const float FloorSeconds = 0.25f, ScrollSeconds = 0.75f, IntroSeconds = 6, VipSeconds = 1, FloorsBelow = 1.5f, Eaves = 22;

    public ScrollView? scrollView;
    public OwlLine? lineTemplate;

    /// <summary>The storeys stand in the first one, and below the second.</summary>
    public SceneObject? grid, emptyLevel;

    /// <summary>The landscape behind the tower, which moves less than the floors, and the widget as large as the screen.</summary>
    public UIWidget? castle, screenArea;
    public SceneObject? beginButton, topScrollButton, bottomScrollButton;

    /// <summary>The owl beside its floor.</summary>
    public UISkeletonWidget? owlLevelSkeleton;
    public UILabel? timeLabel;
    public float cellHeight = 116;

    /// <summary>
    /// The index is the floor, counted from zero.
    /// </summary>
    private readonly List<OwlLine> lines = [];
    private OwlController owlController = null!;
    private Timer? countdown;
    /// <summary>
    /// While inFly holds, the window can be neither left nor closed and no search begun, because
    /// the landing gives the rewards and marks the flight as seen.
    /// </summary>
    private bool inFly, wasLose;

    /// <summary>How many are still to be seen to their end: the flight with its prizes, and those that the pass has opened.</summary>
    private int awaited;

    private OwlSettingsModel Settings => owlController.OwlSettings!;
    private OwlSettingsData Data => Settings.OwlSettingsData;
    private int Top => Settings.RewardsLevels.Count - 1;

    public override void Init()
    {
        base.Init();
        OnActualSizeInit += _ => LateInit();
    }

    public void LateInit()
    {
        owlController = OwlController.Instance;
        var data = Data;
        // True after a search that did not lead up. With the pass a loss leaves both levels equal,
        // so there is no flight, and this alone tells it from a plain visit.
        wasLose = InstancesManager.LevelsManager?.PrevLevel is { name: not "Map" } && data.PrevLevel >= data.Level;
        for (var i = 0; i <= Top; i++)
        {
            var line = SceneObject.Copy(lineTemplate!.SceneObject, grid!).Get<OwlLine>()!;
            line.SceneObject.Active = true;
            line.Transform.LocalPosition = new Vector3(0, HeightOf(i), 0);
            // Offered only where the owl already rests. If it is still to fly, ShowCurrentFloor
            // shows the button after the landing.
            var mayBeSaved = !data.IsVip && i == data.PrevLevel && i == data.Level && CanBeSaved(i);
            line.Init(this, i, Settings.RewardsLevels[i], Settings.PremiumRewardsLevels[i], data.LockedLevel, i <= data.PrevLevel, mayBeSaved, data.MaxLevel, data.MaxLevelVip, data.IsVip);
            lines.Add(line);
        }
        // Sets the lower edge of the empty part on the upper edge of the top floor, less the
        // overlap. With 116 a floor, top 10 and a part 200 high: 1160 + 58 + 100 - 22 = 1296.
        emptyLevel!.Transform.LocalPosition = new Vector3(0, HeightOf(Top) + cellHeight / 2 + emptyLevel.UIWidget()!.Height / 2 - Eaves, 0);
        // The owl starts on the old floor. The limit keeps it on the tower if the stored floor
        // lies above the last.
        Stand(Math.Min(data.PrevLevel, Top));
        beginButton!.Active = data.Level < Top;
        scrollView!.Moves.Add(OnScrollPosChanged);
        Screen.Resized += CoverLater;
        countdown = data.IsActive ? owlController.currentCampaignTimer : null;
        if (countdown is not null)
        {
            countdown.OnTick += ShowLeft;
            countdown.OnTimerFinished += OnTimerFinished;
            ShowLeft(countdown);
        }
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
        // No running campaign: the end is shown at once, and Arrive is not called.
        if (countdown is null) OnTimerFinished(null);
        else Tweens.AfterFrames(SceneObject, 1, Arrive);  // the view has measured its storeys by then
    }

    /// <summary>
    /// The ground floor needs no saving, the top has no search to lose, and a floor at or below the
    /// saved one would gain nothing.
    /// </summary>
    private bool CanBeSaved(int floor) => floor > Data.LockedLevel && floor != 0 && floor != Top;
    private float HeightOf(int floor) => cellHeight * floor;
    private void Stand(int floor) => owlLevelSkeleton!.Transform.LocalPosition = owlLevelSkeleton.Transform.LocalPosition.Y(HeightOf(floor));
    private void ShowLeft(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);
    private void Play(string animation, bool loop) => owlLevelSkeleton!.AnimationState?.SetAnimation(0, animation, loop);

    /// <summary>Begins what there is to see when the window opens: the owl's flight, the tower's end, or a look down the tower.</summary>
    private void Arrive()
    {
        var data = Data;
        var paysPass = data is { IsVip: true, IsVipCollected: false };
        // A won floor together with a new pass makes 2; each show takes one off through OnSeen.
        awaited = (paysPass ? 1 : 0) + (data.Level != data.PrevLevel ? 1 : 0);
        owlLevelSkeleton!.Initialize(overwrite: false);
        Play("Idle", true);
        if (data.Level != data.PrevLevel)
        {
            ScrollTo(data.PrevLevel, 0);
            inFly = true;
            StartFly();
        }
        else if (data.PrevLevel >= Top - 1 || wasLose)
        {
            ScrollTo(data.PrevLevel, 0);
            // With a pass still to be shown, OnSeen makes this check later.
            if (awaited == 0) CheckCompletion();
        }
        else
        {
            // Two floors above the top is beyond the limit, so the view starts at its highest
            // point.
            ScrollTo(Top + 2, 0);
            // The higher the owl, the shorter the way down: with top 10, floor 0 takes 6 seconds
            // and floor 5 takes 3.
            ScrollTo(data.PrevLevel, IntroSeconds * (1 - (float)data.PrevLevel / Top), Easing.InOutQuart, ListenForStops);
        }
        // Runs before the landing, which comes later by timers. The pass is thus already collected
        // when TakeRewards is called, and no floor of it is paid twice.
        if (paysPass) ActivateVip();
    }

    // ---- the view ----

    private float Highest => grid!.Transform.LocalPosition.Y + HeightOf(Top) + cellHeight / 2 + emptyLevel!.UIWidget()!.Height - Eaves - scrollView!.Panel.ClipSize.Y / 2;

    private void ScrollTo(int floor, float seconds, Easing ease = Easing.InSine, Action? then = null)
    {
        var view = scrollView!;
        var from = view.Panel.ClipOffset.Y;
        // The way from the present offset to the wanted one, within the tower. With 116 a floor,
        // floor 5 wants 580 - 174 = 406, while floor 1 would want -58 and gets 0.
        var way = Math.Clamp(HeightOf(floor) - HeightOf(1) * FloorsBelow, 0, Highest) - from;
        if (seconds == 0)
        {
            // The content moves against the view: to look higher, it has to go down.
            view.MoveRelative(new Vector3(0, -way, 0));
            OnScrollPosChanged();
            return;
        }
        // Each step moves by what is still missing at that moment, measured from the real offset,
        // so errors do not add up. Started at 100, with 150 due and the view at 240, it moves the
        // content by -10.
        Tweens.Value(SceneObject, 0f, way, seconds, at => view.MoveRelative(new Vector3(0, view.Panel.ClipOffset.Y - from - at, 0))).Ease(ease).OnDone(() => then?.Invoke());
    }

    /// <summary>Moves the landscape with the floors, so that it lasts from the lowest to the highest view.</summary>
    public void OnScrollPosChanged()
    {
        var (height, share) = (screenArea!.Height, Math.Clamp(scrollView!.Panel.ClipOffset.Y / Highest, 0, 1));
        // Widens the landscape on screens broader than it is, but does not shrink it.
        var grown = Math.Max(1, (float)screenArea.Width / castle!.Width);
        castle.Transform.LocalScale = new Vector3(grown, grown, 1);
        // Shares out the height that the landscape has to spare. With 400 to spare it stands at
        // 200 for the lowest view, at 0 halfway, and at -200 for the highest.
        castle.Transform.LocalPosition = castle.Transform.LocalPosition.Y(MathF.Round((castle.Height * grown - height) * (0.5f - share)));
    }

    /// <summary>
    /// Waits a frame, so that the sizes are read after the change and not during it.
    /// </summary>
    private void CoverLater() => Tweens.AfterFrames(SceneObject, 1, OnScrollPosChanged);

    private void ListenForStops()
    {
        // Several paths lead here. Removing first keeps the handler from being listed twice.
        scrollView!.Stops.Remove(OnStoppedMoving);
        scrollView.Stops.Add(OnStoppedMoving);
    }

    private void OnStoppedMoving()
    {
        // How far the player's floor is from the middle of the view. With a view 1000 high, -600
        // is below its edge at -500, so the button that leads down appears.
        var away = HeightOf(Data.Level) + grid!.Transform.LocalPosition.Y - scrollView!.Panel.ClipOffset.Y;
        var reach = scrollView.Panel.ClipSize.Y / 2;
        (bottomScrollButton!.Active, topScrollButton!.Active) = (away < -reach, away > reach);
    }

    public void OnScrollButtonClick()
    {
        // Not listened to on the way, so that the buttons stay hidden; ScrollTo starts the
        // listening again at its end.
        scrollView!.Stops.Remove(OnStoppedMoving);
        bottomScrollButton!.Active = topScrollButton!.Active = false;
        ScrollTo(Data.Level, ScrollSeconds, Easing.InOutQuart, ListenForStops);
    }

    // ---- the climb ----

    private void StartFly()
    {
        beginButton!.Active = false;
        // A quarter of a second for each floor, up or down: a fall from 7 to 4 takes 0.75.
        var seconds = Math.Abs(Data.Level - Data.PrevLevel) * FloorSeconds;
        Play("Start", false);
        Tweens.AfterSeconds(SceneObject, FloorSeconds, () =>
        {
            Play("Fly", true);
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "wings");
            // The view goes along only with a fall of more than two floors; otherwise it moves
            // after the landing, in ShowCurrentFloor.
            if (Data.PrevLevel - Data.Level > 2) ScrollTo(Data.Level, seconds);
            Tweens.MoveLocal(owlLevelSkeleton!.SceneObject, owlLevelSkeleton.Transform.LocalPosition.Y(HeightOf(Data.Level)), seconds).Ease(Easing.InSine).OnDone(() =>
            {
                Play("Finish", false);
                Tweens.AfterSeconds(SceneObject, FloorSeconds, FinishAnimationComplete);
            });
        });
    }

    /// <summary>Gives the rewards of all floors that were reached since the last look.</summary>
    private void FinishAnimationComplete()
    {
        inFly = false;
        Play("Idle", true);
        var data = Data;
        // With the pass each floor the owl lands on becomes the saved one.
        if (data.IsVip) LockClick(data.Level);
        // Marks the flight as seen. If the levels stayed apart, the owl would fly again at the
        // next visit, and CheckCompletion would not find the tower finished.
        data.PrevLevel = data.Level;
        var rewards = owlController.TakeRewards();
        // Given before they are shown, so the window that follows only tells of them and can be
        // closed at any time.
        GameController.GiveAtOnce(rewards, ResourceAnalytics.ItemType.OwlTowerReward);
        // Show answers false when there is nothing to show or no window for it. The next step then
        // has to be called here, or awaited would not come down to 0.
        if (!Show(rewards, ShowCurrentFloor)) ShowCurrentFloor();
        // After the saved floor, the flight and the paid rewards have all been noted, so that they
        // are stored together.
        InstancesManager.Save(false);
        DropController.Instance.ShowDropsWithInit();
    }

    private void ShowCurrentFloor()
    {
        // Passes false for complete, so the plain prizes now go by MaxLevel alone, which
        // TakeRewards has just raised.
        foreach (var line in lines) line.UpdateCompleteState(false, Data.MaxLevel, Data.MaxLevelVip, Data.IsVip);
        lines[Data.Level].ShowLockButton(!Data.IsVip && CanBeSaved(Data.Level));
        beginButton!.Active = Data.Level < Top;
        ScrollTo(Data.Level, ScrollSeconds, then: OnSeen);
    }

    private void OnSeen()
    {
        if (--awaited == 0) CheckCompletion();
    }

    private void CheckCompletion()
    {
        // Only a holder of the pass is led out from the top. Without it the tower stays open, and
        // its second prizes remain to be seen.
        if (Data.Level == Data.PrevLevel && Data.PrevLevel == Top && Data.IsVip) MessageBox.ShowMessageBox(this, "ID_Text_Message_OwlCompleted").OnWindowClosed += _ => OnBackButton();
        else ListenForStops();
    }

    /// <returns>Whether there was anything.</returns>
    private static bool Show(List<InventoryModel.Item> rewards, Action then)
    {
        if (rewards.Count == 0 || InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.OwlTowerReward, noDrop: true, onlyShow: true))?.View is not { } window) return false;
        window.OnWindowClosed += _ => then();
        window.Show();
        return true;
    }

    /// <summary>Gives what the new pass would have paid so far, and shows it in a moment.</summary>
    private void ActivateVip()
    {
        foreach (var line in lines) line.UnlockVip();
        // Taken now, because the callback comes a second later and must hide the prizes of the
        // floors that were paid here.
        var level = Data.Level;
        var rewards = owlController.TakePassRewards();
        GameController.GiveAtOnce(rewards, ResourceAnalytics.ItemType.OwlTowerReward);
        LockClick(level);
        // Leaves the locks their half second to shrink before the prizes vanish.
        Tweens.AfterSeconds(SceneObject, VipSeconds, () =>
        {
            // Floor 3 means four lines, from 0 to 3.
            foreach (var line in lines.Take(level + 1)) line.HidePremium();
            if (!Show(rewards, OnSeen)) OnSeen();
        });
    }

    /// <summary>Saves a floor: no lost search leads below it any more.</summary>
    public void LockClick(int num)
    {
        // Reads the old saved floor, so it must come before the new one is stored. From 2 to 5 it
        // sparks on floors 2, 3 and 4, and on none if the same floor is saved again.
        for (var floor = Math.Max(Data.LockedLevel, 0); floor < num; floor++) lines[floor].ShowUnlocked();
        Data.LockedLevel = num;
        foreach (var line in lines) line.UpdateLock(num);
        InstancesManager.SaveSoon();
    }

    public void BeginClick()
    {
        if (inFly) return;
        // The stored place may be unknown by now or closed to the player; then another is drawn.
        if (CurrentGameState.Instance.GetModel<LocationModel>(Data.Location) is not { } known || !MapController.IsLocationAvailable(known)) owlController.UpdateLocation();
        // The draw can find nothing. If no known place is stored after it, no preview opens.
        if (CurrentGameState.Instance.GetModel<LocationModel>(Data.Location) is { } location)
            HOPreviewWindowController.ShowPreviewWindow(MapController.FindSectorModelContainingLocation(Data.Location), location);
    }

    public void OnLockButtonHelpClick() => MessageBox.ShowMessageBox(this, "ID_Text_Owl_LockButtonHelp");

    private void OnTimerFinished(Timer? timer)
    {
        if (owlController.ShowEndWindow() is { } end) end.OnWindowClosed += _ => Leave();
        else Leave();
    }

    private void Leave()
    {
        // The time can run out in the middle of a flight, and OnBackButton would then refuse to
        // leave.
        inFly = false;
        OnBackButton();
    }

    public override void OnBackButton()
    {
        if (inFly) return;
        base.OnBackButton();
        OwlController.GoToMap();
    }

    public override void OnBackgroundClick() { }

    public override void Close()
    {
        if (!inFly) base.Close();
    }

    protected override void WhenDestroyed()
    {
        // The event outlives the window and would go on calling it.
        Screen.Resized -= CoverLater;
        if (countdown is not null)
        {
            countdown.OnTick -= ShowLeft;
            countdown.OnTimerFinished -= OnTimerFinished;
        }
        base.WhenDestroyed();
    }
}

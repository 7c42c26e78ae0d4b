/*
 * Shows the ladder as three parallel lists with one entry per reward level; the index of a level
 * is also the Num of its prizes and the number kept in the lists of received rewards. Init copies
 * the templates, draws everything and listens for changes of the player's cups, and each change
 * leads to ReInit, which redraws the same rows and animates the bar and the figure. A press on a
 * prize goes from OnReceiveClick to Take, which records it, opens the reward window and lets
 * QuestSetController decide whether a new lap begins. DeInit undoes Init.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <summary>The ladder of prizes: cups on the left, what they bring, and what holders of the pass get besides. Once all is taken it begins anew, further up.</summary>
public sealed class RightPanelView : MonoBehaviourEx
{
    private const float TakenSeconds = 1, ClimbSeconds = 0.25f;

    /// <summary>Whether a change is to be seen in full.</summary>
    public event Action? OnReInitFinished;

    public ScrollView? scrollView;
    public SceneObject? steps;
    public UILabel? pointsPrizeElementTemplate;
    public StandardPrizeElement? standardPrizeElementTemplate;
    public VipPrizeElement? vipPrizeElementTemplate;
    public UISprite? progressBarForeground, progressBarBackground;
    public UILabel? pointsLabel;
    public SceneObject? vipStatus;

    /// <summary>The distance between two steps of the ladder, and that from the bar's foot to the first.</summary>
    public int rowHeight = 82, bottomProgressPadPart = 50;

    private readonly List<UILabel> pointsPrizeElements = [];
    private readonly List<StandardPrizeElement> standardPrizeElements = [];
    private readonly List<VipPrizeElement> vipPrizeElements = [];
    /// <summary>
    /// The figure now on the label, which is where the next count towards the real number starts.
    /// </summary>
    private int shownCups;

    /// <summary>The first prize that can be taken.</summary>
    public StandardPrizeElement? Waiting => standardPrizeElements.Concat(vipPrizeElements).FirstOrDefault(static prize => prize.availableSprite is { ActiveInScene: true });

    private static QuestSetController Tournaments => QuestSetController.Instance;
    /// <summary>
    /// A current tournament is needed whenever the ladder is built or redrawn.
    /// </summary>
    private static List<RewardLevelCollection.RewardLevel> Levels => Tournaments.CurrentQuestSet!.RewardLevels;
    private static int Cups => Math.Max(Tournaments.PersonalCups, 0);
    private static int LapStart => Tournaments.LapStart;

    public void Init()
    {
        // Clearing first lets Init run again without doubling the rows or the subscription.
        DeInit();
        for (var i = 0; i < Levels.Count; i++)
        {
            pointsPrizeElements.Add(Add(pointsPrizeElementTemplate!, i));
            standardPrizeElements.Add(Add(standardPrizeElementTemplate!, i));
            vipPrizeElements.Add(Add(vipPrizeElementTemplate!, i));
        }
        ShowSteps();
        UpdatePoints(Cups);
        // The background ends 0.6 of a row above the last step. With the default heights and 5
        // levels it is 50 + 82 * 4.6, cut to 427, while the last step is at 378.
        progressBarBackground!.Height = (int)(bottomProgressPadPart + rowHeight * (Levels.Count - 0.4f));
        var height = ClimbedHeight();
        progressBarForeground!.Height = height;
        scrollView!.ResetPosition();
        // Scrolls so that the top of the bar sits in the middle of the view. A bar of 378 in a
        // view 400 high moves the content by 178; a bar of 200 or less leaves the ladder at its
        // foot.
        if (height - (int)scrollView.Panel.ClipSize.Y / 2 is > 0 and var hidden) scrollView.MoveRelative(new Vector3(0, -hidden, 0));
        scrollView.RestrictWithinBounds(true);
        Tournaments.OnPersonalRatingChanged += OnCupsChanged;
        Guard.Each(OnReInitFinished);
    }

    private T Add<T>(T template, int step) where T : SceneComponent
    {
        var copy = SceneObject.Copy(template.SceneObject, steps!).Get<T>()!;
        // DeInit switches the templates off, so each copy has to be switched on.
        copy.SceneObject.Active = true;
        copy.Transform.LocalPosition = copy.Transform.LocalPosition.Y(rowHeight * step);
        return copy;
    }

    private void ShowSteps()
    {
        var isVip = Tournaments.QuestData.IsVip;
        vipStatus!.Active = isVip;
        for (var i = 0; i < Levels.Count; i++)
        {
            // A level's points count from the start of the lap: with a LapStart of 300, a level of
            // 50 points is reached at 350 cups, and its label says 350 too.
            var (level, isReached) = (Levels[i], Cups >= Levels[i].Points + LapStart);
            pointsPrizeElements[i].Text = (level.Points + LapStart).ToText();
            // Only the first reward of a level is shown. A level without one passes null, and the
            // element hides itself.
            standardPrizeElements[i].Init(i, level.Rewards.FirstOrDefault(), isReached, Tournaments.StandardRewardReceived.Contains(i), this);
            vipPrizeElements[i].InitVip(i, level.VipRewards.FirstOrDefault(), isReached, Tournaments.VipRewardReceived.Contains(i), isVip, this);
        }
    }

    /// <summary>How far the bar has come up.</summary>
    private int ClimbedHeight()
    {
        if (Levels.Count == 0) return 0;
        // The reached value is the number of steps climbed, since FindLastIndex gives -1 when
        // there are none. This relies on the levels being sorted by rising points.
        var (cups, reached) = (Cups - LapStart, Levels.FindLastIndex(level => Cups >= level.Points + LapStart) + 1);
        // Below the first step the bar fills the foot part only: 5 cups towards a first level of
        // 10 give 25 of 50.
        if (reached == 0) return (int)(bottomProgressPadPart * (float)cups / Levels[0].Points);
        var height = rowHeight * (reached - 1) + bottomProgressPadPart;
        // Between two steps the bar rises in proportion. With levels at 10, 30 and 60 and 40 cups
        // in this lap, two are reached: 82 + 50 = 132, plus 82 * 10 / 30 cut to 27, makes 159. At
        // the last step it stops.
        return reached == Levels.Count ? height : height + (int)(rowHeight * (float)(cups - Levels[reached - 1].Points) / (Levels[reached].Points - Levels[reached - 1].Points));
    }

    public void UpdatePoints(int points) => pointsLabel!.Text = (shownCups = points).ToText();
    private void OnCupsChanged(int cups) => ReInit();

    public void ReInit()
    {
        // The rows are addressed by level index, so a ladder built for another number of levels,
        // or cleared by DeInit, is left alone until Init builds it.
        if (pointsPrizeElements.Count != Levels.Count) return;
        ShowSteps();
        // The event follows the bar's animation here, whereas Init raises it at once because
        // nothing moves there.
        Tweens.Value(SceneObject, (float)progressBarForeground!.Height, ClimbedHeight(), ClimbSeconds, height => progressBarForeground.Height = (int)height).OnDone(() => Guard.Each(OnReInitFinished));
        Tweens.Value(SceneObject, (float)shownCups, Cups, ClimbSeconds, cups => UpdatePoints((int)MathF.Round(cups)));
    }

    /// <summary>A prize, brought into sight.</summary>
    public StandardPrizeElement GetRewardIconAndScroll(int levelIndex, bool isVip)
    {
        var element = isVip ? vipPrizeElements[levelIndex] : standardPrizeElements[levelIndex];
        var view = scrollView!;
        // Moves by the difference between the view's offset and the element: from offset 0, an
        // element at 246 gives -246. Near the ends the bounds then pull the view back.
        view.MoveRelative(new Vector3(0, view.Panel.ClipOffset.Y - element.Transform.LocalPosition.Y, 0));
        view.RestrictWithinBounds(true);
        return element;
    }

    /// <summary>Gives a prize of the ladder, once, and shows it.</summary>
    internal void Take(StandardPrizeElement element, InventoryModel.Item reward, bool isVip)
    {
        // The two kinds are recorded apart, so the same step can be taken once in each.
        var taken = isVip ? Tournaments.VipRewardReceived : Tournaments.StandardRewardReceived;
        if (taken.Contains(element.Num) || Cups < Levels[element.Num].Points + LapStart) return;  // the tournament's end may have paid for all
        // Recorded before CheckLap and SendChanges, so that both find this prize among those
        // taken.
        taken.Add(element.Num);
        element.ShowTaken();
        InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter([reward], ResourceAnalytics.ItemType.GuildTaskRewards, noDrop: true, onlyShow: false))?.View?.Show();
        // ShowTaken has only put out the highlight; the check mark and the dimmed pad come with
        // this later redraw. When a new lap has begun, CheckLap sees to the redraw instead.
        if (!CheckLap()) Tweens.AfterSeconds(element.SceneObject, TakenSeconds, ShowSteps);
        Tournaments.SendChanges();
        Analytics.SendEvent("BattlePassGetRewards", ("ItemName", reward.Model?.Name ?? reward.ItemName), ("ItemCount", reward.Count), ("Type", isVip ? "VIP" : "Standard"), ("CupsCount", Cups));
    }

    /// <summary>Shows the ladder from its foot when it has begun anew; false while prizes are left.</summary>
    private bool CheckLap()
    {
        if (!Tournaments.BeginLap()) return false;
        Tweens.AfterFrames(SceneObject, 1, () =>
        {
            ReInit();
            scrollView!.ResetPosition();
        });
        return true;
    }

    public void DeInit()
    {
        // Done before the scene object is looked at, so the handler is dropped even when the
        // panel's object is already gone.
        if (QuestSetController.IsExists) Tournaments.OnPersonalRatingChanged -= OnCupsChanged;
        if (!SceneObject.Exists) return;
        pointsPrizeElementTemplate!.SceneObject.Active = standardPrizeElementTemplate!.SceneObject.Active = vipPrizeElementTemplate!.SceneObject.Active = false;
        foreach (var element in pointsPrizeElements.Cast<SceneComponent>().Concat(standardPrizeElements).Concat(vipPrizeElements)) element.SceneObject.DestroyNow();
        pointsPrizeElements.Clear();
        standardPrizeElements.Clear();
        vipPrizeElements.Clear();
    }
}

/// <summary>A prize of the ladder.</summary>
public class StandardPrizeElement : MonoBehaviourEx
{
    public SceneObject? checkSprite, availableSprite, effect;
    public ItemsListTemplate? item;
    public UISprite? pad;

    private InventoryModel.Item? reward;
    private RightPanelView? rightPanel;

    public int Num { get; private set; }
    protected virtual bool IsVip => false;

    public void Init(int num, InventoryModel.Item? prize, bool available, bool received, RightPanelView panel)
    {
        (Num, reward, rightPanel) = (num, prize, panel);
        // A level without a prize, or with one whose model is missing, keeps its place in the list
        // but is hidden, so the indexes still match the levels.
        SceneObject.Active = prize?.Model is not null;
        if (prize?.Model is not { } model) return;
        // The item is filled only while it has no model; later redraws change just the state
        // around it.
        if (item!.Model is null) item.Init(null, model, prize.Count, true, null, null, true, true, false);
        pad!.Alpha = received ? 0.45f : 1;
        checkSprite!.Active = received;
        availableSprite!.Active = effect!.Active = available && !received;
    }

    internal void ShowTaken() => availableSprite!.Active = effect!.Active = false;

    public void OnReceiveClick()
    {
        // Whether the prize is reached and still untaken is decided in Take, not here.
        if (reward is not null) rightPanel!.Take(this, reward, IsVip);
    }
}

/// <summary>A prize for holders of the pass.</summary>
public sealed class VipPrizeElement : StandardPrizeElement
{
    public SceneObject? lockedSprite;

    protected override bool IsVip => true;

    public void InitVip(int num, InventoryModel.Item? vipReward, bool available, bool received, bool isVip, RightPanelView panel)
    {
        // Without the pass even a reached prize is not shown as available, so
        // RightPanelView.Waiting passes over it as well.
        Init(num, vipReward, available && isVip, received, panel);
        lockedSprite!.Active = !isVip;
    }
}

using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>What a round has brought so far: points, their multiplier, finds and rewards.</summary>
public class HOScoreProgressPadController : LMViewController
{
    private const float BoostCheckSeconds = 1, MoveSeconds = 0.26f, FadeSeconds = 0.25f, PulseScale = 1.25f, PulseSeconds = 0.12f;

    /// <summary>The signs of the multipliers, in their order.</summary>
    public UILabel[] BonusLabels = [];

    /// <summary>Shown in place of the multipliers until the first points are won.</summary>
    public SceneObject? noBonus;
    public UILabel? ScoreLabel, boostAmountLabel, foundLabel;
    public ProgressBar? ScoreBar, progressBar;
    public UIPanel? scoreAnimationPanel;
    public ParticleSystem? scoreAnimation;
    public SceneObject? backHO, backMiniGame, boostAmountRoot;
    public Grid? rewardsGrid;
    public ScrollView? rewardsScroll;
    public UISprite? itemTemplate;
    public int rewardsListCapacity = 6;

    /// <summary>The part of the pad that lies on the dock and is enlarged with it.</summary>
    public SceneObject? onDock;

    /// <summary>The points, which go on into the window of a won round, all that has had its day by then, and what they stand on there.</summary>
    public UIWidget? scorePlate;
    public List<SceneObject> whilePlaying = [];
    public SceneObject? whenWon;

    [NotAuthored] public ScoreLayer? ScoreLayer;

    private int totalHOObjects, foundHOObjects;
    private float shownBoost = 1;

    /// <summary>None outside a game.</summary>
    public static HOScoreProgressPadController? Instance { get; private set; }

    private static HOGame? Search => UniversalController.Instance.Game as HOGame;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
    }

    public override void Init()
    {
        AnimatedShow = AnimatedClose = false;
        base.Init();
        if (ScoreLayer is not null)
        {
            ScoreLayer.OnScoreChanged += ShowScore;
            ScoreLayer.OnScoreBonusChanged += ShowBonus;
        }
        ShowScore("0");
        if (ScoreBar is not null) ScoreBar.Value = 0;
        foreach (var label in BonusLabels) label.SceneObject.Active = false;
        var searching = UniversalController.Instance.GameType == GameType.HO;
        if (searching && Search is { } search)
        {
            search.OnInitialized += StartCounting;
            if (progressBar is not null) progressBar.Value = 0;
        }
        backHO?.Active = searching;
        backMiniGame?.Active = !searching;
        itemTemplate?.SceneObject.Active = false;
        ShowBoost(GlobalModifiers.LocationScore);
        CallEvery(WatchBoost, BoostCheckSeconds);
    }

    private void WatchBoost()
    {
        if (GlobalModifiers.LocationScore is var boost && boost != shownBoost) ShowBoost(boost);
    }

    private void ShowBoost(float boost)
    {
        shownBoost = boost;
        boostAmountRoot?.Active = boost != 1;
        if (boostAmountLabel is not null && boost != 1) boostAmountLabel.Text = Percent(boost);
    }

    /// <summary>A factor as players read it: "+30%".</summary>
    public static string Percent(float factor) =>
        $"{(factor >= 1 ? "+" : "")}{((int)MathF.Round((factor - 1) * 100)).ToPercent()}";

    private void StartCounting()
    {
        var search = Search!;
        search.OnInitialized -= StartCounting;
        search.OnObjectEndAction += CountFind;
        (foundHOObjects, totalHOObjects) = (0, search.HOObjects.Count);
        ShowFinds();
    }

    private void CountFind(HOObject found)
    {
        foundHOObjects++;
        ShowFinds();
        if (foundLabel is null) return;
        Tweens.Cancel(foundLabel.SceneObject);
        foundLabel.Transform.LocalScale = Vector3.One;
        Tweens.Scale(foundLabel.SceneObject, new Vector3(PulseScale), PulseSeconds).PingPong(1);
    }

    private void ShowFinds()
    {
        progressBar?.Value = (float)foundHOObjects / totalHOObjects;
        foundLabel?.Text = $"{foundHOObjects} / {totalHOObjects}";
    }

    private void ShowScore(string score)
    {
        if (ScoreLabel is not null) ScoreLabel.Text = score;
    }

    private void ShowBonus(float bonus)
    {
        if (ScoreBar is not null) ScoreBar.Value = bonus;
        noBonus?.Active = false;
        var shown = (int)(BonusLabels.Length * bonus);
        for (var i = 0; i < BonusLabels.Length; i++) BonusLabels[i].SceneObject.Active = i == shown;
    }

    /// <summary>A place for a reward to fly to, invisible until it arrives; none when the path names no item.</summary>
    public virtual UISprite? AddRewardDrop(string itemName)
    {
        if (CurrentGameState.Instance.GetModel<ItemModel>(itemName) is not { } model || itemTemplate is null || rewardsGrid is null) return null;
        var icon = SceneObject.Copy(itemTemplate.SceneObject, rewardsGrid.SceneObject).Get<UISprite>()!;
        icon.SceneObject.Active = true;
        (icon.Atlas, icon.SpriteName, icon.Alpha) = (model.Atlas, model.SpriteName, 0);
        (icon.Transform.LocalPosition, icon.Transform.LocalScale, icon.Transform.SiblingIndex) = (Vector3.Zero, Vector3.One, 0);
        icon.ParentHasChanged();
        if (rewardsGrid.ChildList.Count <= rewardsListCapacity)
        {
            rewardsGrid.Reposition();
            rewardsScroll?.ResetPosition();
        }
        else if (rewardsGrid.Pivot != Pivot.Left)
        {
            // From now on the row is longer than its place: new ones push the others on.
            rewardsGrid.Pivot = Pivot.Left;
            rewardsScroll?.ContentPivot = Pivot.Left;
            rewardsGrid.Reposition();
            rewardsScroll?.ResetPosition();
            rewardsGrid.Animated = true;
        }
        else rewardsGrid.RepositionSoon = true;
        return icon;
    }

    /// <summary>Moves the points to where the window of a won round counts them, and hides the rest of the pad.</summary>
    public void HandOverScore(Vector3 place)
    {
        foreach (var part in whilePlaying) part.Active = false;
        whenWon?.Active = true;
        if (scorePlate is not { Transform: var plate }) return;
        plate.SetParent(Transform, keepWorld: true);
        Tweens.MoveLocal(plate.SceneObject, Transform.PointToLocal(place).Z(0), MoveSeconds).Ease(Easing.OutCubic);
        Tweens.Scale(plate.SceneObject, Vector3.One, MoveSeconds);
    }

    /// <summary>Fades the points out, since all of them have been counted.</summary>
    public void HideScore()
    {
        if (scorePlate is not null) Tweens.Alpha(scorePlate, 0, FadeSeconds);
    }

    /// <summary>Points rise from the pad.</summary>
    public void ShowScoreAnimation(float duration)
    {
        if (scoreAnimation is null) return;
        scoreAnimation.SceneObject.Active = true;
        List<ParticleSystem> systems = [];
        scoreAnimation.SceneObject.AllBelow(systems);
        foreach (var system in systems) system.Duration = duration;
        scoreAnimation.Play();
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        if (ScoreLayer is not null)
        {
            ScoreLayer.OnScoreChanged -= ShowScore;
            ScoreLayer.OnScoreBonusChanged -= ShowBonus;
        }
        if (Search is { } search)
        {
            search.OnInitialized -= StartCounting;
            search.OnObjectEndAction -= CountFind;
        }
        base.WhenDestroyed();
    }
}

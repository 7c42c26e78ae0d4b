/*
 * Announces reached achievement stars with banners that play one after another. Star events and
 * ShowMissedAchievements both lead to ShowBanner, on a window that is made when first needed. The
 * controller there shows a copy of its template and queues further requests while that copy
 * exists. The banner runs its own tweens and raises OnBannerHidden once it has swept out; the
 * controller then destroys it and takes the next from the queue.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>Shows in town which stars were reached, also those of the last round.</summary>
public sealed class AchievementsVisualization : MonoBehaviourEx
{
    private const string Banner = "GUI/Achievements/AchievementBannerWindow";

    private AchievementBannerController? window;

    /// <summary>It is in no list of windows: nobody waits for it, and it lies over all that open later.</summary>
    private AchievementBannerController Window
    {
        get
        {
            if (window.Exists) return window;
            var made = SceneObject.Copy(Assets.Load<SceneObject>(Banner)!, InstancesManager.WindowsManager.UIRoot!.SceneObject);
            return window = made.Get<AchievementBannerController>()!;
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        AchievementsController.OnAchievementStarAquired += OnStar;
    }

    private void OnStar(string path, int star) => Window.ShowBanner(path);

    public void ShowMissedAchievements()
    {
        // ShowBanner may report a path to this same watcher during the loop, so the loop runs over
        // a copy that such a change cannot disturb.
        foreach (var path in PlayerController.Instance.achievementsWatcher.NotShownAchievements.ToArray()) Window.ShowBanner(path);
    }

    protected override void WhenDestroyed()
    {
        AchievementsController.OnAchievementStarAquired -= OnStar;
        // The window hangs under the UI root, not under this object, so it has to be destroyed
        // separately.
        if (window.Exists) window.SceneObject.DestroyLater();
        base.WhenDestroyed();
    }
}

/// <summary>One banner at a time; the others wait.</summary>
public sealed class AchievementBannerController : MonoBehaviourEx
{
    public AchieveBanner? achieveTemplate;

    /// <summary>Each with the star that was reached, whose reward may be taken while the banner waits.</summary>
    private readonly Queue<(string Path, int Star)> queue = [];
    private AchieveBanner? activeBanner;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        achieveTemplate!.SceneObject.Active = false;
        if (UIPanel is { } panel) (panel.UseSortingOrder, panel.SortingOrder) = (true, int.MaxValue);
    }

    public void ShowBanner(string achievePath)
    {
        // The star is read now and travels with the path; without a model it is 0. If path and
        // star 1 already wait, the same pair is not queued again, while star 2 of that path gets a
        // place of its own.
        var star = CurrentGameState.Instance.GetModel<AchievementsSettingsBaseModel>(achievePath)?.GetData().Star ?? 0;
        if (!activeBanner.Exists) Show(achievePath, star);
        else if (!queue.Contains((achievePath, star))) queue.Enqueue((achievePath, star));
    }

    private void Show(string achievePath, int star)
    {
        PlayerController.Instance.achievementsWatcher.OnAchievementWasShown(achievePath);  // those that wait come again if the player leaves first
        if (CurrentGameState.Instance.GetModel<AchievementsSettingsBaseModel>(achievePath) is not { } settings) return;
        activeBanner = SceneObject.Copy(achieveTemplate!.SceneObject, SceneObject).Get<AchieveBanner>()!;
        activeBanner.SceneObject.Active = true;
        activeBanner.OnBannerHidden += OnBannerHidden;
        activeBanner.Init(settings.GetData());
        // Init has just written the model's present star, which may be further on. With 1 queued
        // and 2 in the model, Init writes 3 and this line puts back 2.
        activeBanner.stars!.Text = $"{star + 1}";
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "award_star");
    }

    private void OnBannerHidden(SceneObject banner)
    {
        banner.DestroyNow();
        activeBanner = null;
        if (queue.TryDequeue(out var next)) Show(next.Path, next.Star);
    }
}

/// <summary>A ribbon that sweeps in and out again.</summary>
public sealed class AchieveBanner : MonoBehaviourEx
{
    /// <summary>
    /// Counted from Show, the ribbon is in place at 0.35 s, the flash sweeps until 1.15 s, Hide
    /// starts at 5.35 s and the banner is gone at about 5.7 s.
    /// </summary>
    private const float MoveSeconds = 0.35f, SweepSeconds = 0.8f, ShownSeconds = 5;

    /// <summary>Authored where it stands while it is read.</summary>
    public UIWidget? widget;
    public UISprite? blink, sprite, flash;
    public UILabel? stars, nameLabel;

    public event Action<SceneObject>? OnBannerHidden;

    public void Init(AchieveBaseData data)
    {
        (sprite!.Atlas, sprite.SpriteName) = (data.Settings!.Atlas, data.Settings.SpriteName);
        nameLabel!.Text = LocalizationManager.GetLocalizedString(data.Settings.NameID, true);
        stars!.Text = $"{data.Star + 1}";
        Show();
    }

    public void Show()
    {
        var body = widget!.SceneObject;
        // Read before the shift, because it is the target of the move. With a width of 400 and a
        // place of 0, the ribbon starts at 600 and comes back to 0.
        var place = body.Transform.LocalPosition.X;
        body.Transform.LocalPosition += new Vector3(widget.Width * 1.5f, 0, 0);
        body.Transform.LocalScale = new Vector3(1, 0.01f, 1);
        Tweens.MoveLocal(body, Axis.X, place, MoveSeconds).Ease(Easing.OutQuad).Unscaled();
        Tweens.Scale(body, Axis.Y, 1, MoveSeconds).Ease(Easing.OutBack).Unscaled();
        Tweens.Alpha(blink!, 0, MoveSeconds * 2).Unscaled();
        Tweens.MoveLocal(flash!.SceneObject, Axis.X, -flash.Transform.LocalPosition.X, SweepSeconds).DelaySeconds(MoveSeconds).Unscaled().OnDone(() => flash.SceneObject.Active = false);
        Tweens.AfterSeconds(SceneObject, MoveSeconds + ShownSeconds, Hide).Unscaled();
    }

    public void Hide()
    {
        var body = widget!.SceneObject;
        Tweens.Scale(body, Axis.Y, 0.8f, 0.1f).Unscaled();
        // The banner does not destroy itself: whoever listens to the event has to do that.
        Tweens.MoveLocal(body, Axis.X, body.Transform.LocalPosition.X + widget.Width * 2, MoveSeconds).Ease(Easing.InQuad).Unscaled().OnDone(() => OnBannerHidden?.Invoke(SceneObject));
    }
}

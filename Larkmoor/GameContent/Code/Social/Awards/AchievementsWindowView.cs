/*
 * Fills a grid with the awards that still have stars to earn, and pays out the reward of a
 * finished star. Open builds the page, scrolls to the first award that is ready and starts
 * listening for new stars. A new star or a taken reward leads to Reinit, which builds the list
 * again. Listening ends when the page is disabled or destroyed, so Open must be called when it is
 * shown again.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>The page of awards: those with a reward ready are brought into view, and whoever has all stars of one does not see it any more.</summary>
public sealed class AchievementsWindowView : MonoBehaviourEx
{
    public WrappedGrid? achievesGrid;
    public SceneObject? emptyMessage;

    private List<AchieveBaseData> shown = [];
    private bool listening;

    public void Open()
    {
        Reinit();
        var first = shown.FindIndex(static data => data.IsCurrentStarDone());
        // FindIndex gives -1 when nothing is ready and 0 when the first cell is; neither needs
        // scrolling. Index 7 with 3 cells per line is row 2.
        if (first > 0) achievesGrid!.Get<RowList>()!.ScrollTo(first / achievesGrid!.perLine);
        // Open may run again while the page listens; the flag keeps it to one subscription, which
        // the single removal in Forget can undo.
        if (!listening) AchievementsController.OnAchievementStarAquired += OnStar;
        listening = true;
    }

    private void OnStar(string path, int star) => Tweens.AfterFrames(SceneObject, 1, Reinit);

    /// <summary>Brings the page up to date without scrolling it.</summary>
    public void Reinit()
    {
        // Star is the index of the star being worked on: with 3 stars, 0 to 2 keep the award on
        // the page and 3 drops it.
        shown = [.. from settings in AchievementsController.GetAllSettings() let data = settings.GetData() where data.Star < settings.AchieveStars.Count select data];
        achievesGrid!.UpdateElements(shown, (cell, data) => cell.Get<AchieveItem>()!.Init(data, this));
        emptyMessage!.Active = shown.Count == 0;
        PlayerController.Instance.achievementsWatcher.MarkAllAchievementsAsWatched();
    }

    protected override void WhenDisabled() => Forget();

    private void Forget()
    {
        if (listening) AchievementsController.OnAchievementStarAquired -= OnStar;
        listening = false;
    }

    protected override void WhenDestroyed()
    {
        Forget();
        base.WhenDestroyed();
    }
}

/// <summary>An award: a rosette with its stars, and how far it is to the next.</summary>
public sealed class AchieveItem : MonoBehaviourEx
{
    public UISprite? sprite;
    public UILabel? nameLabel, descriptionLabel, valueText;
    public List<UISprite> stars = [];
    public ProgressBar? progressBar;
    public SceneObject? buttonGetReward, achieveBackground, achieveBackgroundAvalible, achieveGlow;

    private AchieveBaseData achieveData = null!;
    private AchievementsWindowView? window;

    public AchieveBaseData Data => achieveData;

    public void Init(AchieveBaseData data, AchievementsWindowView page)
    {
        (achieveData, window) = (data, page);
        var settings = data.Settings!;
        (sprite!.Atlas, sprite.SpriteName) = (settings.Atlas, settings.SpriteName);
        nameLabel!.Text = LocalizationManager.GetLocalizedString(settings.NameID, true);
        descriptionLabel!.Text = settings.GetAchieveDescription();
        for (var i = 0; i < stars.Count; i++)
        {
            // With 5 sprites, 3 stars in the settings and Star 1, the first is filled, the next
            // two are empty and the last two are hidden.
            stars[i].SceneObject.Active = i < settings.AchieveStars.Count;
            stars[i].SpriteName = i < data.Star ? "star" : "star-empty";
        }
        var ready = data.IsCurrentStarDone();
        buttonGetReward!.Active = achieveBackgroundAvalible!.Active = achieveGlow!.Active = ready;
        achieveBackground!.Active = progressBar!.SceneObject.Active = !ready;
        if (ready) return;
        valueText!.Text = $"{data.GetValue().ToText()}/{data.GetSettingsValue().ToText()}";
        // The cast comes before the division, so 3 of 10 gives 0.3 even when both are whole
        // numbers.
        progressBar.Value = (float)data.GetValue() / data.GetSettingsValue();
    }

    public void OnGetRewardButtonClick()
    {
        var stars = achieveData.Settings!.AchieveStars;
        if (achieveData.Star >= stars.Count || !achieveData.IsCurrentStarDone()) return;
        // Taken before GetCurrentReward, which may move Star on to another entry.
        var rewards = stars[achieveData.Star].ItemsReward;
        achieveData.GetCurrentReward();  // before the items: both go into one save
        InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.Achieve, noDrop: true, onlyShow: false))?.View?.Show();
        Analytics.SendEvent("Achievements:Rewarded", [("Name", achieveData.Settings.GetFullPath()), .. rewards.Select(static item => (item.ItemName, (object)item.Count))]);
        achieveData.Update();
        window!.Reinit();
    }
}

using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Base of the windows around a round: they show its place, and how well that is known.</summary>
public abstract class MasteryViewController : LMViewController
{
    private const float PopupFadeSeconds = 5;

    public PictureWidget? Picture;

    /// <summary>What the town tells of the place.</summary>
    public UILabel? story;

    /// <summary>Says how many points are missing, for as long as the bar is held.</summary>
    public UIPanel? levelPopupPanel;
    public UILabel? levelPopupLabel;

    /// <summary>Names what was counted in the round.</summary>
    public UILabel? counted;

    private int hidePopupTween = -1;

    protected void ShowPicture(string locationName) => PlacePicture.Show(Picture!, locationName);

    protected void ShowStory(LocationModel location) =>
        story?.Text = LocalizationManager.TryGetLocalizedString($"ID_Text_{location.GetFullPath()}.Description", out var exists, false) is var text && exists ? text : "";

    protected void NameCounted()
    {
        var session = UniversalController.Instance;
        counted?.Text = LocalizationManager.GetLocalizedString(session.GameType == GameType.MiniGame ? GamePage.CountedIn(session.MiniGameType) : "ID_Text_HO_Found", true);
    }

    /// <summary>How far mastery points have come from the last star to the next.</summary>
    public static float StarFilling(int points)
    {
        var settings = UniversalController.Instance.HOSettings;
        var (low, high) = (settings.GetLowSkillPoints(points), settings.GetHighSkillPoints(points));
        return low == high ? 1 : (points - low) / (float)(high - low);
    }

    /// <summary>Writes the share of the way to the next star, and what is missing to it.</summary>
    protected void ShowPoints(UILabel? share, int points)
    {
        share?.Text = Math.Clamp((int)MathF.Round(StarFilling(points) * 100), 0, 100).ToPercent();
        var high = UniversalController.Instance.GetHighSkillPoints(points);
        levelPopupLabel?.Text = LocalizationManager.Fill("ID_Text_PreviewWindow_LevelPopup", points, high, Math.Max(high - points, 0));
    }

    /// <summary>Names the stars of the mounted location.</summary>
    protected static void ShowSkillLevel(UILabel? name, HOPreviewSkillLevelDescription? description)
    {
        if (UniversalController.Instance.GetCurrentLocationLevel() is not { } level) return;
        name?.Text = LocalizationManager.GetLocalizedString(level.LevelNameID, true);
        description?.Init(level.LevelDescriptionID);
        var (session, points) = (UniversalController.Instance, UniversalController.Instance.GetCurrentSkillPoints());
        description?.Promise(session.GetHighSkillPoints(points) > points ? session.GetRewardsForLevel(level.Level) : []);
    }

    public void OnProgressBarStartClick()
    {
        Tweens.Cancel(hidePopupTween);
        hidePopupTween = -1;
        levelPopupPanel!.SceneObject.Active = true;
        levelPopupPanel.Alpha = 1;
    }

    public void OnProgressBarEndClick() => hidePopupTween = Tweens.Alpha(levelPopupPanel!, 0, PopupFadeSeconds).Unscaled(ignoreTimeScale).OnDone(() =>
    {
        hidePopupTween = -1;
        levelPopupPanel!.SceneObject.Active = false;
    }).Id;
}

/*
 * Shows one chapter of the story as an open double page and turns to its neighbours. Init fills
 * the left side, the right side or both from DiaryContentProvider, and the number just past the
 * last chapter stands for the page of chapters to come. Turn fills one side at once and the other
 * when the animation ends, with inPageAnimation barring further turns and renewals until then. The
 * right side is a column of DiaryStage copies, each of which lays out its own texts and returns
 * its height, from which the next one's place follows.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;

namespace Larkmoor.Quests;

/// <summary>A chapter of the diary: on the left what it was about, on the right what was said.</summary>
public sealed class DiaryStageTab : MonoBehaviourEx
{
    /// <summary>
    /// Names of the skeleton's animations; Turn also compares them to tell which side to fill
    /// first.
    /// </summary>
    private const string Back = "LeftToRight", Forward = "RightToLeft";
    private const int Gap = 10;

    public SceneObject? leftButton, rightButton;
    public UILabel? titleLabel, descriptionLabel, progressValue;

    /// <summary>Tells on the page of chapters to come what the next one waits for.</summary>
    public UILabel? nextChapterLabel;
    public PictureWidget? titleTexture;
    public ProgressBar? progressBar;
    public ItemsListTemplate? rewardTemplate;
    public DiaryStage? diaryStageTemplate;
    public ScrollView? diaryStagesScrollView;
    public SceneObject? emptyTabLeft, emptyTabRight, nonEmptyTabLeft, nonEmptyTabRight;

    /// <summary>The page that turns.</summary>
    public UISkeletonWidget? changePageSkeleton;

    private readonly List<DiaryStage> diaryStages = [];
    private int currentHeadingNum;
    private bool inPageAnimation;

    private static DiaryContentProvider Content => DiaryContentProvider.Instance;

    /// <summary>
    /// Takes 0 up to and including the number of chapters. With three chapters, 0 to 2 show them
    /// and 3 finds no chapter, which brings up the empty pages and hides the right button.
    /// </summary>
    public void Init(int headingNum, bool withLeft, bool withRight)
    {
        SceneObject.Active = true;
        // Follows the flag, so a turning page left over when DeInit cut a turn short is put away
        // at the next opening.
        changePageSkeleton!.SceneObject.Active = inPageAnimation;
        currentHeadingNum = headingNum;
        var chapters = Content.GetHeadingsList();
        leftButton!.Active = headingNum != 0 && !inPageAnimation;
        rightButton!.Active = headingNum != chapters.Count && !inPageAnimation;
        var chapter = headingNum < chapters.Count ? chapters[headingNum] : null;
        if (withLeft) ShowLeft(chapter);
        if (withRight) ShowRight(chapter);
    }

    /// <summary>Brings both pages up to date; one that is being turned is new already.</summary>
    public void Renew()
    {
        // In the middle of a turn this would fill both sides, including the one that must keep the
        // old chapter until the page has landed.
        if (!inPageAnimation) Init(currentHeadingNum, true, true);
    }

    private void ShowLeft(QuestsChainModel? chapter)
    {
        (emptyTabLeft!.Active, nonEmptyTabLeft!.Active) = (chapter is null, chapter is not null);
        if (chapter is null)
        {
            nextChapterLabel!.Text = StoryWait.NextChapter;
            return;
        }
        titleLabel!.Text = DiaryHeading.TitleOf(chapter);
        descriptionLabel!.Text = LocalizationManager.GetLocalizedString(chapter.DescriptionID);
        PlacePicture.Clear(titleTexture!);  // a drawing lies beneath, for chapters without a place
        if (DiaryContentProvider.GetRoomForQuestChain(chapter) is { } room) PlacePicture.Show(titleTexture!, room);
        // The provider fills its progress list in the same pass as its headings, so
        // GetHeadingsList must have run since the last reset; Init sees to that.
        var progress = Content.GetHeadingProgress(currentHeadingNum);
        progressBar!.Value = progress;
        // The cast cuts off and does not round: 0.996 shows as 99 percent.
        progressValue!.Text = ((int)(progress * 100)).ToPercent();
        rewardTemplate!.SceneObject.Active = chapter.ItemReward.Model is not null;
        if (chapter.ItemReward is { Model: { } prize } reward) rewardTemplate.Init(null, prize, reward.Count, true, this.GetUpwards<ViewController>(), null, true, true, false);
    }

    private void ShowRight(QuestsChainModel? chapter)
    {
        ClearStages();
        (emptyTabRight!.Active, nonEmptyTabRight!.Active) = (chapter is null, chapter is not null);
        if (chapter is null) return;
        diaryStageTemplate!.SceneObject.Active = true;
        var y = 0f;
        DiaryStage? target = null;
        foreach (var model in DiaryContentProvider.GetQuestsList(chapter))
        {
            // Leaves out quests without a record, those not yet begun or still waiting to be
            // registered, and those whose model is invisible.
            if (GameController.Instance.GetQuest(model.Name) is not { State: not (QuestModel.QuestState.Unknown or QuestModel.QuestState.WaitingForFirstRegistration) } record || !model.Visible) continue;
            var stage = SceneObject.Copy(diaryStageTemplate.SceneObject, diaryStagesScrollView!.SceneObject).Get<DiaryStage>()!;
            // Numbered by the stages already shown and not by place in the chapter, so skipped
            // quests leave no gap in the left and right order.
            var height = stage.Init(model, record, diaryStages.Count + 1);
            // Places run downwards from 0: after heights of 84 and 120 the second stage stands at
            // -94 and the third at -224.
            stage.Transform.LocalPosition = new Vector3(0, y, 0);
            if (target is null && record.IsInProgress) target = stage;
            y -= height + Gap;
            diaryStages.Add(stage);
        }
        diaryStageTemplate.SceneObject.Active = false;
        // Waits a frame before scrolling to the first quest in progress. By then the stage may
        // have been destroyed by another ClearStages, or there was none to begin with; the list
        // then stays at its top.
        Tweens.AfterFrames(SceneObject, 1, () =>
        {
            diaryStagesScrollView!.ResetPosition();
            if (!target.Exists || diaryStages.Count < 2) return;
            // Stages lie at negative heights, so the sign is turned: a target at -94 moves the
            // content up by 94. The next call pulls it back if that went past the end.
            diaryStagesScrollView.MoveRelative(new Vector3(0, -target.Transform.LocalPosition.Y, 0));
            diaryStagesScrollView.RestrictWithinBounds(true);
        });
    }

    public void OnLeftControlClick() => Turn(currentHeadingNum - 1, Back);
    public void OnRightControlClick() => Turn(currentHeadingNum + 1, Forward);

    /// <summary>Turns the page to another chapter, which shows beneath it as it lifts.</summary>
    private void Turn(int next, string way)
    {
        // A second click during a turn is dropped. The range of next is not checked here; Init
        // hides the button that would lead beyond either end.
        if (inPageAnimation) return;
        inPageAnimation = true;
        leftButton!.Active = rightButton!.Active = false;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "page");
        var page = changePageSkeleton!;
        page.SceneObject.Active = true;
        page.Initialize(overwrite: false);
        var state = page.AnimationState!;
        var turning = state.SetAnimation(0, way, false);
        state.Completed += OnTurned;
        // Going back, the left side is uncovered first and takes the new chapter now, while the
        // right keeps the old one until the page lands on it. Going forward it is the other way
        // round. The flag is already set, so Init keeps the buttons hidden.
        Init(next, way == Back, way == Forward);

        void OnTurned(TrackEntry entry)
        {
            // Each turn adds its own handler to the shared state, so it is taken off before
            // anything can return. Comparing the entry keeps a handler left from a broken-off turn
            // from ending a newer one.
            state.Completed -= OnTurned;
            if (!this.Exists || !inPageAnimation || entry != turning) return;  // the player has left this page while it turned
            inPageAnimation = false;
            page.SceneObject.Active = false;
            Init(next, way == Forward, way == Back);
        }
    }

    private void ClearStages()
    {
        foreach (var stage in diaryStages) stage.SceneObject.DestroyNow();
        diaryStages.Clear();
    }

    public void DeInit(bool withLeft, bool withRight)
    {
        if (withLeft) emptyTabLeft!.Active = nonEmptyTabLeft!.Active = false;
        if (withRight)
        {
            ClearStages();
            emptyTabRight!.Active = nonEmptyTabRight!.Active = false;
        }
        // Clearing both sides closes the tab: the flag is dropped so that a late OnTurned does
        // nothing, and resources are unloaded after the stages are gone.
        if (!withLeft || !withRight) return;
        inPageAnimation = false;
        SceneObject.Active = false;
        InstancesManager.UnloadResources();
    }
}

/// <summary>A quest of a chapter: whose it was, and what was said. Portraits stand left and right in turn.</summary>
public sealed class DiaryStage : MonoBehaviourEx
{
    private const int Least = 84, Margin = 18, ButtonHeight = 44;

    public UILabel? startMessage, endMessage;
    public SceneObject? onwardButton;
    public DiaryQuestIcon? questIcon;

    private QuestModel.QuestData? questData;

    /// <returns>Its height.</returns>
    public int Init(QuestModel model, QuestModel.QuestData record, int num)
    {
        // Kept for OnWardClick, which needs Init to have run.
        questData = record;
        SceneObject.Name = $"{num:00}_{model.Name}";
        // Odd numbers have the portrait on the positive side and texts and button on the negative,
        // even ones the reverse. Math.Abs makes the result independent of the side on which the
        // template had them.
        var side = num % 2 == 1 ? 1 : -1;
        questIcon!.Init(model);
        questIcon.Transform.LocalPosition = questIcon.Transform.LocalPosition.X(Math.Abs(questIcon.Transform.LocalPosition.X) * side);
        var y = -Margin / 2f;
        y = Say(startMessage!, model.IgnoreStartMessage ? "" : LocalizationManager.GetLocalizedString(model.StartTextID), side, y);
        y = Say(endMessage!, record.IsCompleted ? LocalizationManager.GetLocalizedString(model.EndTextID) : "", side, y);
        onwardButton!.Active = record.IsInProgress;
        if (record.IsInProgress)
        {
            onwardButton.Transform.LocalPosition = new Vector3(-side * Math.Abs(onwardButton.Transform.LocalPosition.X), y - ButtonHeight / 2f, 0);
            y -= ButtonHeight;
        }
        // A quest in progress with a start text 40 high goes from -9 to -58, and the button takes
        // it to -102, which gives 102 + 9 = 111. With no text and no button it would be 18, so
        // Least applies.
        var height = Math.Max((int)-y + Margin / 2, Least);
        UIWidget!.Height = height;
        return height;
    }

    /// <summary>
    /// Returns where the next piece begins. An empty text hides its label and takes up no room;
    /// otherwise the text must be set before its printed size is read.
    /// </summary>
    private static float Say(UILabel label, string text, int side, float y)
    {
        label.SceneObject.Active = text.Length > 0;
        if (text.Length == 0) return y;
        label.Text = text;
        label.Transform.LocalPosition = new Vector3(-side * Math.Abs(label.Transform.LocalPosition.X), y, 0);
        return y - label.PrintedSize.Y - Margin / 2f;
    }

    public void OnWardClick()
    {
        Analytics.SendEvent("Diary", ("Onward", questData!.Name));
        this.GetUpwards<ViewController>()!.Close();
        MainInterfaceViewController.ShowQuestWindow(questData.Name, false);
    }
}

/// <summary>Who gives a quest; the player's own face where nobody does.</summary>
public sealed class DiaryQuestIcon : MonoBehaviourEx
{
    public UISprite? icon;
    public Avatars.PlayerFace? avatar;

    public void Init(QuestModel model)
    {
        // True when the quest has no source, when the source has no model, and when that model is
        // named Avatar.
        var isPlayer = model.SourceNPC?.Model is null or { Name: "Avatar" };
        avatar?.SceneObject.Active = isPlayer;
        icon!.SceneObject.Active = !isPlayer;
        if (!isPlayer) (icon.Atlas, icon.SpriteName) = (model.Atlas, model.SpriteName);
    }
}

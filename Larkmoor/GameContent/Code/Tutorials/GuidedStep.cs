using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>What a stage teaches, told by what is to be seen on the screen.</summary>
/// <param name="Target">What is to be clicked now; none while that is not there.</param>
/// <param name="IsDone">The player has done it, in whatever way.</param>
public sealed record Lesson(Func<SceneObject?> Target, Func<bool> IsDone)
{
    /// <summary>The moment for its message, when it points at nothing.</summary>
    public Func<bool>? Moment { get; init; }

    /// <summary>Comes by itself at its moment, in whichever order; those of the opening follow one another.</summary>
    public bool IsLater { get; init; }

    /// <summary>Seconds after which the message has been read; 0 leaves it until it is done.</summary>
    public float Reading { get; init; }

    /// <summary>Its message makes sense in a search only.</summary>
    public bool IsInRoom { get; init; }

    /// <summary>It may look done before it began.</summary>
    public bool MustBeHeard { get; init; }

    /// <summary>Whoever turns away without having done it meets it again.</summary>
    public bool ComesAgain { get; init; }

    /// <summary>Stands in its message for {0}.</summary>
    public Func<string>? Word { get; init; }

    /// <summary>What learning it changes.</summary>
    public Action? Ended { get; init; }

    /// <summary>Who speaks, as their portrait is called.</summary>
    public string Speaker { get; init; } = "osric-plume";
}

/// <summary>
/// A step that looks at the screen: it shows its arrow and message while there is something to be clicked, and gives way to everything else. So no
/// lesson holds a player fast, and one whose deed is done ends by itself.
/// </summary>
public sealed class GuidedStep : TutorialTarget
{
    /// <summary>Looks so often; a player sees no difference.</summary>
    private const float Pause = 0.2f, Seen = 1;
    private const string Bubble = "LessonBubble";

    private Lesson lesson = null!;
    private SceneObject? pointedAt;
    private bool speaks;
    private float nextLook, spokeSince;

    internal void Begin(TutorialStageModel stage, Lesson taught)
    {
        (Name, lesson) = (stage.Name, taught);
        TutorialController.AddTarget(this);
    }

    /// <summary>It is made by code, which knows its stage only afterwards.</summary>
    protected override void WhenCreated() { }

    /// <summary>Arrow and message come when their moment does.</summary>
    public override void Launch(TutorialStageModel stage) => Active = true;

    protected override void EachFrame()
    {
        if (Clock.RealTime < nextLook || !Active && !lesson.IsLater || Tutorial is not { IsComplete: false } stage) return;
        nextLook = Clock.RealTime + Pause;
        if (LevelsManager.IsLevelLoading || LarkmoorGameSettings.Loading)
        {
            if (lesson is { IsLater: true, ComesAgain: false } && speaks && pointedAt is not null && Clock.RealTime > spokeSince + Seen) Finish(stage);  // it led there
            else Hide();
            return;
        }
        if (!lesson.IsLater && (!lesson.MustBeHeard || Screens.Round is null) && lesson.IsDone() || speaks && (lesson.IsDone() || lesson.Reading > 0 && Clock.RealTime > spokeSince + lesson.Reading))
        {
            Finish(stage);
            LaunchNext();
            return;
        }
        // One at a time, and none during the opening.
        if (lesson.IsLater && !speaks && (TutorialMessage.CurrentWindow is { Exists: true, IsVisible: true } || TutorialController.GetActive() is not (null or GuidedStep { lesson.IsLater: true }))) return;
        var target = lesson.Target();
        if (target is not null && !Screens.IsFree(target)) target = null;
        if (lesson is { IsLater: true, ComesAgain: false } && speaks && target != pointedAt && Clock.RealTime > spokeSince + Seen)
        {
            Finish(stage);  // the player has gone on
            return;
        }
        if (target != pointedAt) Hide();
        if (target is null ? lesson.Moment?.Invoke() is true && (!lesson.IsInRoom || Screens.Round is not null) : !speaks) Show(stage, target);
        else if (target is null) Hide();
    }

    public override void Finish(TutorialStageModel stage)
    {
        Hide();
        MakeComplete(stage);
        Active = false;
        lesson.Ended?.Invoke();
        InstancesManager.SaveSoon();
    }

    private void Show(TutorialStageModel stage, SceneObject? target)
    {
        if (speaks) return;
        (speaks, pointedAt, spokeSince) = (true, target, Clock.RealTime);
        if (target is not null) TutorialController.ShowArrow(target, stage);
        if (!stage.UseMessageWindow || lesson.IsInRoom && Screens.Round is null) return;
        TutorialMessage.ShowWindow(Bubble, stage.MessageID);
        if (TutorialMessage.CurrentWindow is not LessonBubble bubble) return;
        bubble.Speak(lesson.Speaker);
        if (lesson.Word is { } word) bubble.Message!.Text = bubble.Message.Text.Replace("{0}", word(), StringComparison.Ordinal);
        bubble.Stand(above: target is null || Screens.IsLow(target), overWindow: Screens.Front is not null);
    }

    private void Hide()
    {
        if (!speaks) return;
        if (pointedAt is { } thing) TutorialArrow.HideObject(thing);
        TutorialMessage.HideWindow();
        (speaks, pointedAt) = (false, null);
    }

    protected override void WhenDestroyed()
    {
        if (speaks) TutorialMessage.HideWindow();
        base.WhenDestroyed();
    }
}

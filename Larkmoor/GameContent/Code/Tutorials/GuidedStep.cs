using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>
/// A step that looks at the screen: it points and speaks while there is something to be clicked, and gives way to everything else. So no lesson holds a
/// player fast, and one whose deed is done ends by itself.
/// </summary>
public abstract class GuidedStep : TutorialTarget
{
    /// <summary>Seconds between two looks at the game: seldom enough to cost nothing, and too often for the player to notice.</summary>
    private const float Pause = 0.2f;
    private const float Bounce = 50, Hole = 1.4f;

    /// <summary>What an arrow takes beside its thing, with the way that it moves.</summary>
    internal static readonly Vector2 ArrowRoom = new(76 + Bounce, 56);

    /// <summary>Who says its message, as their portrait is called.</summary>
    public string speaker = "OsricPlume";

    /// <summary>The round's clock stands still while it is shown.</summary>
    public bool stopsClock;

    private float nextLook, shownSince, launched;
    private BaseGame? stopped;
    private Vector2 screen;
    private bool hadRoom;
    private TutorialArrow.TypeOfDirection direction;

    protected bool IsShown { get; private set; }

    /// <summary>It says what to do; otherwise it only points out the way there.</summary>
    protected bool Speaks { get; private set; }

    /// <summary>Anything was touched since it is shown.</summary>
    protected bool WasTouched { get; private set; }

    /// <summary>What it points at was pressed.</summary>
    protected bool WasClicked { get; private set; }
    protected float ActiveFor => Active ? Clock.RealTime - launched : 0;
    protected float ShownFor => IsShown ? Clock.RealTime - shownSince : 0;

    /// <summary>What the lesson is about; none while that is not there.</summary>
    protected virtual SceneObject? Target => null;

    /// <summary>What else its message speaks of, so that neither that nor the arrow hides it.</summary>
    internal virtual IEnumerable<SceneObject?> Subject => [];

    /// <summary>What leads there, for whoever has turned away.</summary>
    protected virtual SceneObject? Way => null;

    /// <summary>The time for a message that points at nothing.</summary>
    protected virtual bool Moment => false;

    /// <summary>The player has done it, in whatever way.</summary>
    protected abstract bool IsDone { get; }

    protected virtual bool HasItsTurn => Active;

    /// <summary>Stands in its message for {0}.</summary>
    protected virtual string Word => "";

    /// <summary>Prepares the lesson in every frame: what it needs is found, opened or paid for here.</summary>
    protected virtual void Help() { }

    /// <summary>Makes the step wait for its moment, when arrow and message appear.</summary>
    public override void Launch(TutorialStageModel stage)
    {
        if (!Active) launched = Clock.RealTime;
        Active = true;
    }

    protected override void EachFrame()
    {
        if (Clock.RealTime < nextLook || !HasItsTurn || Tutorial is not { IsComplete: false } stage) return;
        nextLook = Clock.RealTime + Pause;
        Look(stage);
    }

    protected virtual void Look(TutorialStageModel stage)
    {
        if (!Screens.IsLoading && IsDone) GoOn();
        else Guide(stage);
    }

    protected void GoOn()
    {
        Finish(Tutorial!);
        LaunchNext();
    }

    protected void Guide(TutorialStageModel stage)
    {
        if (Screens.IsLoading)
        {
            Hide();
            return;
        }
        Help();
        var (thing, speaks) = Screens.Free(Target) is { } target ? (target, true) : Moment ? (null, true) : (Screens.Free(Way), false);
        if (IsShown && (thing != ArrowAttentedObject || speaks != Speaks || IsInTheWay(thing))) Hide();
        if (!IsShown && (thing is not null || speaks)) Show(stage, thing, speaks);
    }

    private void Show(TutorialStageModel stage, SceneObject? thing, bool speaks)
    {
        (IsShown, Speaks, ArrowAttentedObject, shownSince, WasTouched, WasClicked) = (true, speaks, thing, Clock.RealTime, false, false);
        InputManager.OnTouchStarted += OnTouch;
        UIEvents.AnyPress += OnPress;
        if (stopsClock) (stopped = UniversalController.Instance.Game)?.PauseTimer();
        screen = FreeSpace.HalfScreen;
        var space = new FreeSpace(thing, Subject);
        if (thing is not null)
        {
            direction = space.Beside(thing, speaks ? stage.Direction : TutorialArrow.TypeOfDirection.ToBottom, ArrowRoom);
            Point(thing, stage, direction);
        }
        if (speaks && stage.UseMessageWindow)
        {
            TutorialController.ShowMessageWindow(stage);
            if (TutorialMessage.CurrentWindow is LessonBubble bubble) bubble.Speak(speaker, Word, space);
        }
        hadRoom = HasRoom(thing);
    }

    /// <summary>Shows the arrow. One that only points out the way keeps the player from nothing else.</summary>
    protected virtual void Point(SceneObject thing, TutorialStageModel stage, TutorialArrow.TypeOfDirection direction)
    {
        if (Speaks) tutorialArrowWindow = TutorialController.ShowArrow(thing, stage, direction);
        else tutorialArrowWindow = TutorialArrow.ShowObject(thing, direction, nonBlocking: true, useDarkHole: false, Hole, 1, Bounce);
    }

    /// <summary>The window has another shape, or the thing has walked below the bubble or too near to an edge for its arrow.</summary>
    private bool IsInTheWay(SceneObject? thing) => screen != FreeSpace.HalfScreen || hadRoom && !HasRoom(thing);

    private bool HasRoom(SceneObject? thing)
    {
        if (FreeSpace.AreaOf(thing) is not { } area) return true;
        var hidden = Speaks && TutorialMessage.CurrentWindow is LessonBubble { Exists: true } bubble && bubble.Area.Overlaps(area);
        return !hidden && (direction == TutorialArrow.TypeOfDirection.Invisible || FreeSpace.IsOnScreen(FreeSpace.ArrowArea(area, direction, ArrowRoom)));
    }

    protected virtual void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        InputManager.OnTouchStarted -= OnTouch;
        UIEvents.AnyPress -= OnPress;
        if (ArrowAttentedObject is { } thing) TutorialArrow.HideObject(thing);
        if (Speaks) TutorialMessage.HideWindow();
        if (stopped is not null && UniversalController.Instance.Game == stopped) stopped.ResumeTimer();
        (ArrowAttentedObject, tutorialArrowWindow, stopped) = (null, null, null);
    }

    private void OnTouch(int finger, Vector2 place, SceneObject? touched) => Heed(touched);

    private void OnPress(SceneObject pressed, bool down)
    {
        if (down) Heed(pressed);
    }

    private void Heed(SceneObject? touched)
    {
        WasTouched = true;
        for (var at = touched?.Transform; at is not null && ArrowAttentedObject is not null; at = at.Parent) WasClicked |= at.SceneObject == ArrowAttentedObject;
    }

    public override void Finish(TutorialStageModel stage)
    {
        Hide();
        MakeComplete(stage);
        Active = false;
        InstancesManager.SaveSoon();
    }

    protected override void WhenDestroyed()
    {
        Hide();
        base.WhenDestroyed();
    }
}

/// <summary>A step of the opening, which follows the first quests.</summary>
public abstract class QuestStep : GuidedStep
{
    private const float Flight = 6;

    /// <summary>The quest that it belongs to.</summary>
    public string QuestName = "";

    /// <summary>The next click is what it teaches; any other only leads there.</summary>
    protected virtual bool IsHere => false;

    /// <summary>The quest's wish has been fulfilled, so the lesson is not needed any more.</summary>
    protected bool IsPast => Screens.IsPast(QuestName);
    protected override SceneObject? Target => IsHere ? Screens.NextClick(QuestName) : null;
    protected override SceneObject? Way => Screens.NextClick(QuestName);

    /// <summary>What completes the quest may still be on its way to the player.</summary>
    protected SceneObject? LateWay => IsPast || ActiveFor > Flight ? Screens.NextClick(QuestName) : null;

    /// <summary>Gives a button of the quest's window the words that the lesson uses.</summary>
    protected static void Rename(Button? button, string text)
    {
        if (button?.GetBelow<GUILocalization>() is not { } label || label.ID == text) return;
        label.ID = text;
        label.OnLocalize();
    }
}

/// <summary>Opens a quest's window as soon as the town has nothing else to show.</summary>
public abstract class QuestWindowStep : QuestStep
{
    protected override bool IsDone => IsPast || Screens.JourneyTo(QuestName) > Screens.Journey.Town;

    protected override void Help()
    {
        if (Screens.IsCalm && Screens.IsWanted(QuestName)) MainInterfaceViewController.ShowQuestWindow(QuestName, false);
    }

    /// <summary>None, since the window comes by itself.</summary>
    protected override SceneObject? Way => null;
}

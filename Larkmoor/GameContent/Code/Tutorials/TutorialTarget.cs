using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>A step that carries out a stage. One whose stage is complete, or missing, goes away.</summary>
public abstract class TutorialTarget : MonoBehaviourEx
{
    /// <summary>The name of the stage that the step belongs to.</summary>
    [ListedName("lessons")] public string Name = "";

    /// <summary>What the stage's arrow points at.</summary>
    public SceneObject? ArrowAttentedObject;

    protected bool shouldBeDestroyed;
    protected TutorialArrowWindow? tutorialArrowWindow;
    private TutorialStageModel? tutorial;

    /// <summary>Launched, and not finished.</summary>
    [NotAuthored] public bool Active { get; set; }

    public TutorialStageModel? Tutorial
    {
        get
        {
            if ((tutorial ??= TutorialController.FindByName(Name)) is null) Log.Warn($"Tutorial system does not have |{Name}| tutorial");
            return tutorial;
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (Tutorial is not { IsComplete: false })
        {
            shouldBeDestroyed = true;
            return;
        }
        TutorialController.AddTarget(this);
        shouldBeDestroyed = !Init();
    }

    protected override void WhenStarted()
    {
        if (shouldBeDestroyed) Destroy();
    }

    /// <summary>False when there is nothing to teach here.</summary>
    public virtual bool Init() => true;

    public virtual void Destroy() => this.DestroyLater();

    public virtual void Launch(TutorialStageModel stage)
    {
        Active = true;
        tutorialArrowWindow = TutorialController.ShowArrow(ArrowAttentedObject, stage);
        TutorialController.ShowMessageWindow(stage);
    }

    public virtual void Finish(TutorialStageModel stage)
    {
        TutorialController.HideMessageWindow(stage);
        TutorialController.HideArrow(ArrowAttentedObject, stage);
        tutorialArrowWindow = null;
        MakeComplete(stage);
        Active = false;
    }

    public virtual void MakeComplete(TutorialStageModel stage) => TutorialController.MakeComplete(stage);
    public virtual void LaunchNext() => TutorialController.ExecuteCurrent();

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        TutorialController.RemoveTarget(this);
    }
}

/// <summary>Shows its message as soon as it is there, and is done when that was closed; without a message, at the next click.</summary>
public class TutorialTargetAutoLaunch : TutorialTarget
{
    protected override void WhenStarted()
    {
        base.WhenStarted();
        AutoLaunch();
    }

    public virtual void AutoLaunch()
    {
        if (!shouldBeDestroyed) Launch();
    }

    public virtual void Launch()
    {
        Launch(Tutorial!);
        if (Tutorial!.UseMessageWindow && TutorialMessage.CurrentWindow is { Exists: true } message) message.OnWindowClosed += OnClosed;
        else InputManager.OnTouchStarted += OnTouch;

        void OnClosed(ViewController closed)
        {
            closed.OnWindowClosed -= OnClosed;
            if (this.Exists) Finish(Tutorial!);
        }
    }

    private void OnTouch(int finger, Vector2 place, SceneObject? touched)
    {
        InputManager.OnTouchStarted -= OnTouch;
        Finish(Tutorial!);
    }

    protected override void WhenDestroyed()
    {
        InputManager.OnTouchStarted -= OnTouch;
        base.WhenDestroyed();
    }
}

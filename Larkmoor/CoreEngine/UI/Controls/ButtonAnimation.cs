namespace Larkmoor.UI;

/// <summary>Has a button give way under the finger and spring back, and bob for attention when asked to. Its colours and its sound are the button's own.</summary>
public sealed class ButtonAnimation : MonoBehaviourEx, IPressed, IPressLost
{
    private const float Overshoot = 3;

    /// <summary>Otherwise a disabled button lets touches through.</summary>
    public bool sendEventsWhileDisabled = true;

    private BoxCollider? box;
    private Vector3 orgSize;
    private int curTweenID = -1;
    private bool pressed, downAnimating, upAnimating, animating, shouldStop;

    public bool IsEnabled
    {
        get => this.Get<Button>()?.Enabled ?? true;
        set
        {
            this.Get<Button>()?.Enabled = value;
            if (!sendEventsWhileDisabled) box?.Enabled = value;
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        box = this.Get<BoxCollider>();
        if (box is null) DestroyNow();
    }

    protected override void WhenDisabled()
    {
        StopTween(ref curTweenID, callOnComplete: false);
        (pressed, downAnimating, upAnimating) = (false, false, false);
        Rest();
    }

    public void OnPress(bool isPressed)
    {
        pressed = isPressed;
        if (!IsEnabled || downAnimating || upAnimating) return;
        if (isPressed) ScaleDown();
        else if (animating) ScaleUp();
    }

    void IPressLost.OnPressLost() => OnPress(false);

    private void ScaleDown()
    {
        downAnimating = true;
        To(new Vector3(0.9f), 0.1f, Easing.OutCubic, () =>
        {
            downAnimating = false;
            if (!pressed) ScaleUp();
        });
    }

    private void ScaleUp()
    {
        upAnimating = true;
        To(new Vector3(1.15f), 0.15f, Easing.Linear, () =>
        {
            upAnimating = false;
            Settle();
        });
    }

    private void Settle() => To(Vector3.One, 0.25f, Easing.OutExpo, Rest);

    /// <summary>Bobs until it is stopped or pressed.</summary>
    public void StartPulsAnimation() => To(new Vector3(0.8f, 1.2f, 1), 0.2f, Easing.OutBack, () =>
    {
        if (shouldStop) To(Vector3.One, 0.5f, Easing.OutElastic, Rest);
        else To(new Vector3(1.05f, 1, 1), 0.5f, Easing.OutElastic, Bob);
        shouldStop = false;
    });

    private void Bob() => To(new Vector3(0.9f, 1.05f, 1), 0.3f, Easing.OutBack, () => To(Vector3.One, 0.5f, Easing.OutElastic, Bob));

    /// <param name="forceStop">At once; otherwise after a single wiggle, if it has only begun.</param>
    public void StopPulseAnimation(bool forceStop)
    {
        if (!forceStop) shouldStop = true;
        else if (!pressed && !upAnimating) Settle();
    }

    /// <summary>Changes the button's size, on real time: buttons answer also while the game stands still.</summary>
    private void To(Vector3 scale, float seconds, Easing easing, Action done)
    {
        if (!animating) orgSize = box!.Size;
        animating = true;
        StopAndPlayTween(ref curTweenID, callOnComplete: false, () => Tweens.Scale(SceneObject, scale, seconds).Ease(easing, Overshoot).Unscaled().OnDone(() =>
        {
            curTweenID = -1;
            done();
        }));
    }

    private void Rest()
    {
        if (!animating) return;
        animating = false;
        Transform.LocalScale = Vector3.One;
        box!.Size = orgSize;
    }

    /// <summary>Keeps the collider's size on the screen while the picture shrinks and grows.</summary>
    protected override void EachFrameLate()
    {
        if (animating) box!.Size = orgSize / Transform.LocalScale;
    }
}

/// <summary>Has a button bob now and then.</summary>
public sealed class ButtonTemporaryAnimation : MonoBehaviourEx
{
    // Seconds until it begins, and until it stops again; equal ones for a single wiggle.
    public float startDelayFrom, startDelayTo = 10, stopDelayFrom, stopDelayTo = 1;
    public bool startOnEnable = true;
    public ButtonAnimation? buttonAnimation;

    private bool animating;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        buttonAnimation ??= this.Get<ButtonAnimation>();
        if (buttonAnimation is null) Enabled = false;
    }

    protected override void WhenEnabled()
    {
        if (startOnEnable) Begin();
    }

    protected override void WhenStarted() => Begin();

    private void Begin()
    {
        if (!animating) CallLater(StartAnimation, Randomizer.GetRandValue(startDelayFrom, startDelayTo));
        animating = true;
    }

    public void StartAnimation()
    {
        buttonAnimation!.StartPulsAnimation();
        if (stopDelayFrom != stopDelayTo) CallLater(StopAnimation, Randomizer.GetRandValue(stopDelayFrom, stopDelayTo));
        else
        {
            buttonAnimation.StopPulseAnimation(forceStop: false);
            CallLater(StartAnimation, Randomizer.GetRandValue(startDelayFrom, startDelayTo));
        }
    }

    public void StopAnimation()
    {
        buttonAnimation!.StopPulseAnimation(forceStop: true);
        CallLater(StartAnimation, Randomizer.GetRandValue(startDelayFrom, startDelayTo));
    }
}

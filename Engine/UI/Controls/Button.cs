namespace Engine;

/// <summary>
/// Runs its actions when clicked and shows what state it is in. Switched off it looks so at once; its collider stays and keeps what lies below from being hit.
/// </summary>
public class Button : SceneComponent, IPressed, IClicked, IHovered, IPressLost
{
    private const float DownSeconds = 0.06f, UpSeconds = 0.14f;

    private bool pressed, over;
    private float lift, shiftedTo;
    private Tween? shift, fade;

    // The label's own colours; a copy of a button that is off begins with grey ones.
    [Authored] private Color? litText, litOutline;

    [Authored] public ActionList Clicks { get; set; } = new();

    /// <summary>The widget that shows the state; the object's own one unless authored.</summary>
    [Authored] public UIWidget? LookTarget { get; set; }

    /// <summary>The target's own sprite unless authored; states without a sprite show this one.</summary>
    [Authored, SpriteName] public string NormalSprite { get; set { field = value; ShowLook(); } } = "";
    [Authored, SpriteName] public string HoverSprite { get; set { field = value; ShowLook(); } } = "";
    [Authored, SpriteName] public string PressedSprite { get; set { field = value; ShowLook(); } } = "";
    [Authored, SpriteName] public string DisabledSprite { get; set { field = value; ShowLook(); } } = "";

    /// <summary>Colours of the states; without one for the normal state the target's colour is left alone.</summary>
    [Authored] public Color? NormalColor { get; set { field = value; ShowLook(); } }
    [Authored] public Color? HoverColor { get; set { field = value; ShowLook(); } }
    [Authored] public Color? PressedColor { get; set { field = value; ShowLook(); } }
    [Authored] public Color? DisabledColor { get; set { field = value; ShowLook(); } }

    /// <summary>Colours of the texts on it while it is switched off.</summary>
    [Authored] public Color? DisabledText { get; set; }
    [Authored] public Color? DisabledOutline { get; set; }

    /// <summary>How long a change of colour takes.</summary>
    [Authored] public float Seconds { get; set; } = 0.09f;

    /// <summary>How far the face lies lower in the pressed sprite: all that is on it moves along.</summary>
    [Authored] public float PressedShift { get; set; } = -4;

    /// <summary>Looks disabled and still answers, so that it can show what is missing.</summary>
    public bool Greyed
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ShowLook();
        }
    }

    private bool Lit => Enabled && !Greyed;

    /// <summary>The colours of its text while it is on; while it is off they wait.</summary>
    public void ColourText(Color text, Color outline)
    {
        (litText, litOutline) = (text, outline);
        if (this.GetBelow<UILabel>(inactive: true) is { } label && Lit) (label.Color, label.OutlineColor) = (text, outline);
    }

    /// <summary>Back to the look that belongs to the state, without a transition.</summary>
    public void ResetLook()
    {
        pressed = false;
        ShowLook(true);
    }

    protected override void WhenCreated()
    {
        LookTarget ??= this.Get<UIWidget>();
        if (NormalSprite == "" && LookTarget is UISprite sprite) NormalSprite = sprite.SpriteName;
        ShowLook(true);
    }

    protected override void WhenDisabled()
    {
        over = false;
        ResetLook();
    }

    private protected override void EnabledChanged() => ShowLook(true);

    void IPressed.OnPress(bool down)
    {
        if (UIEvents.Current is not { IsMain: true } pointer) return;
        pressed = down;
        if (pointer.Id >= 0) over = down;  // fingers do not hover
        ShowLook();
    }

    void IPressLost.OnPressLost() => ResetLook();

    void IHovered.OnHover(bool now)
    {
        over = now;
        ShowLook();
    }

    void IClicked.OnClick()
    {
        if (UIEvents.Current is { IsMain: true }) Clicks.Run(this);
    }

    private void ShowLook(bool atOnce = false)
    {
        if (!Created) return;
        var down = Lit && pressed && over;
        var (sprite, color) = !Lit ? (DisabledSprite, DisabledColor) : down ? (PressedSprite, PressedColor) : over ? (HoverSprite, HoverColor) : default;
        if (LookTarget is UISprite target && (sprite is null or "" ? NormalSprite : sprite) is { Length: > 0 } name) target.SpriteName = name;
        if (LookTarget.Exists && (color ?? NormalColor) is { } wanted) Fade(LookTarget, wanted, atOnce);
        ShowText();
        Shift(down, atOnce);
    }

    private void ShowText()
    {
        if (DisabledText is null && DisabledOutline is null || litText is null && Lit || this.GetBelow<UILabel>(inactive: true) is not { } label) return;
        litText ??= label.Color;
        litOutline ??= label.OutlineColor;
        label.Color = (Lit ? null : DisabledText) ?? litText.Value;
        label.OutlineColor = (Lit ? null : DisabledOutline) ?? litOutline.Value;
    }

    private void Fade(UIWidget target, Color wanted, bool atOnce)
    {
        if (fade is { Running: true }) Tweens.Cancel(fade.Id);
        if (atOnce || Seconds <= 0 || target.Color == wanted) target.Color = wanted;
        else fade = Tweens.Value(target.SceneObject, target.Color, wanted, Seconds, c => target.Color = c).Unscaled().SurviveClear();
    }

    private void Shift(bool down, bool atOnce)
    {
        var to = down && PressedSprite != "" ? PressedShift : 0;
        if (shiftedTo == to && !atOnce) return;
        shiftedTo = to;
        if (shift is { Running: true }) Tweens.Cancel(shift.Id);
        if (atOnce) LiftFace(to);
        else
            shift = Tweens.Value(SceneObject, lift, to, down ? DownSeconds : UpSeconds, LiftFace)
                .Ease(down ? Easing.OutQuad : Easing.OutBack, 1).Unscaled().SurviveClear();
    }

    private void LiftFace(float by)
    {
        if (lift == by) return;
        lift = by;
        using var widgets = Pooled<UIWidget>.Take();
        this.AllBelow(widgets.List, inactive: true);
        foreach (var widget in widgets.List)
            if (widget != LookTarget) widget.Lift = by;
    }
}

namespace Engine;

/// <summary>A switch. Of those in a panel that share a group number one is on. Only changes are reported, never the value it starts with.</summary>
public class Toggle : SceneComponent, IClicked, IValued<bool>
{
    private static readonly List<Toggle> all = [];

    private bool value;
    private Tween? fade;

    [Authored] public ActionList Changes { get; set; } = new();
    [Authored] public bool Value { get => value; set => Set(value, true); }

    /// <summary>0 is none.</summary>
    [Authored] public int Group { get; set; }

    /// <summary>Shows while the toggle is on.</summary>
    [Authored] public UIWidget? Mark { get; set; }

    /// <summary>Fades the mark in and out.</summary>
    [Authored] public float Seconds { get; set; } = 0.1f;

    /// <summary>Shows one of two sprites.</summary>
    [Authored] public UISprite? LookTarget { get; set; }
    [Authored, SpriteName] public string OnSprite { get; set; } = "";
    [Authored, SpriteName] public string OffSprite { get; set; } = "";

    public void Set(bool on, bool notify)
    {
        if (value == on) return;
        value = on;
        if (!Created) return;
        if (on) SwitchOthersOff(notify);
        ShowLook(false);
        if (notify) Changes.Run(this);
    }

    protected override void WhenCreated()
    {
        all.Add(this);
        if (value) SwitchOthersOff(false);
        ShowLook(true);
    }

    protected override void WhenDestroyed() => all.Remove(this);

    void IClicked.OnClick()
    {
        if (UIEvents.Current is { IsMain: true } && !(value && Group != 0)) Set(!value, true);
    }

    private void SwitchOthersOff(bool notify)
    {
        if (Group == 0) return;
        var panel = this.GetUpwards<UIPanel>();
        for (var i = 0; i < all.Count; i++)
            if (all[i] != this && all[i].Group == Group && all[i].GetUpwards<UIPanel>() == panel) all[i].Set(false, notify);
    }

    protected virtual void ShowLook(bool atOnce)
    {
        if (LookTarget.Exists && (value ? OnSprite : OffSprite) is { Length: > 0 } sprite) LookTarget.SpriteName = sprite;
        if (!Mark.Exists) return;
        if (fade is { Running: true }) Tweens.Cancel(fade.Id);
        var alpha = value ? 1f : 0;
        if (atOnce || Seconds <= 0) Mark.Alpha = alpha;
        else fade = Tweens.Value(Mark.SceneObject, Mark.Alpha, alpha, Seconds, a => Mark.Alpha = a).Unscaled().SurviveClear();
    }
}

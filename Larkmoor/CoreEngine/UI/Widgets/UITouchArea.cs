namespace Larkmoor.UI;

/// <summary>Shows something for as long as a finger rests on its object.</summary>
public abstract class UITouchArea : MonoBehaviourEx, IPressLost
{
    private bool onOver;

    public PointerListener Listener { get; private set; } = null!;

    /// <summary>Whether the finger is down.</summary>
    [NotAuthored]
    public bool OnOver
    {
        set
        {
            if (onOver == value) return;
            onOver = value;
            if (value) Show();
            else Hide();
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Listener = PointerListener.Get(SceneObject);
        Listener.Press += OnPressTouch;
    }

    protected override void WhenDestroyed()
    {
        Listener.Press -= OnPressTouch;
        base.WhenDestroyed();
    }

    public virtual void OnPressTouch(object sender, bool pressed) => OnOver = pressed;
    public void OnPressLost() => OnOver = false;

    public abstract void Show();
    public abstract void Hide();
}

/// <summary>A question mark, or any other sign, that explains something.</summary>
public class TipQuestion : UITouchArea
{
    /// <summary>What the ids of such texts begin with.</summary>
    public static readonly string Prefix = "ID_Text_Description_";

    public UILabel? DescriptionLabel;

    /// <summary>Lies behind the text and fades with it.</summary>
    public UISprite? DescriptionSubstrate;

    /// <summary>None leaves the label the text that its template gives it.</summary>
    [TextId] public string TextID = "";
    public float TimeForTween = 0.25f;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        DescriptionLabel?.Alpha = 0;
        if (TextID != "") Describe(TextID);
    }

    public override void Show() => ChangeAlpha(1);
    public override void Hide() => ChangeAlpha(0);

    public void ChangeAlpha(float alpha)
    {
        if (!DescriptionLabel.Exists) return;
        Tweeners.TweenUIWidgetAlphaWithCancelation(DescriptionLabel, alpha, TimeForTween).OnDone(() =>
        {
            DescriptionLabel.MakePixelPerfect();
            if (DescriptionSubstrate.Exists) DescriptionSubstrate.MakePixelPerfect();
        });
    }

    protected void Describe(string textId)
    {
        DescriptionLabel?.Text = LocalizationManager.GetLocalizedString(textId, true);
        DescriptionSubstrate?.UpdateAnchors();
    }
}

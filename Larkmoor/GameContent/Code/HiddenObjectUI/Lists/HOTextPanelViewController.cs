/*
 * Writes the localized names of the things to find into the labels of a hidden object panel. Init
 * takes the language's styling off the labels; OnShown subscribes to the panel layer and asks it
 * for the first things, and a changed slot then reaches HandleOnChangeOneText. Derived lists
 * change the wording through GetLabelText, or the whole way a slot is written by overriding that
 * handler.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Lists things by their names.</summary>
public class HOTextPanelViewController : HOPanelViewController
{
    private const float eraseEffectTime = 0.3f, dimSeconds = 0.2f, dimAlpha = 0.3f;

    /// <summary>Names need less room than the tools' buttons.</summary>
    private const float ScaleShare = 0.85f;

    public override void Init()
    {
        base.Init();
        SetupLabels();
    }

    public override void OnShown()
    {
        base.OnShown();
        PanelLayer.OnChangeOneItem += HandleOnChangeOneText;
        PanelLayer.OnStartChangeOneItem += HandleOnStartChangeOneText;
        PanelLayer.OnEndChangeOneItem += HandleOnEndChangeOneText;
        // Has to follow the subscriptions, because the first names arrive through them too.
        InitPanelLayer();
    }

    public override float GetScale() => ScaleShare * base.GetScale();
    public override void ToShow(HOObject thing) => SetAlpha(thing, 1, dimSeconds);
    public override void ToShadow(HOObject thing) => SetAlpha(thing, dimAlpha, dimSeconds);

    /// <summary>Keeps the names in the list's own style, whatever style the language's texts have.</summary>
    protected virtual void SetupLabels()
    {
        foreach (var control in Controls)
            if (control is UILabel) control.Get<GUIStyleTextMounter>()?.DestroyNow();
    }

    protected virtual void InitPanelLayer()
    {
        PanelLayer.SetFirstInformation(Controls.Count);
        controlsGrid?.Reposition();
    }

    protected virtual void HandleOnStartChangeOneText(int slot) { }
    protected virtual void HandleOnEndChangeOneText(int slot) => StartEraseEffect(slot, eraseEffectTime);

    /// <summary>
    /// A slot without a thing hides its cell; a control that is no label is passed over.
    /// </summary>
    protected virtual void HandleOnChangeOneText(int slot, HOObject? thing)
    {
        if (thing is null) HideCell(slot);
        else if (FindControlByIndex(slot) is UILabel label) label.Text = GetLabelText(thing.GetLocalizationName());
    }

    protected virtual string GetLabelText(string text) => text;
}

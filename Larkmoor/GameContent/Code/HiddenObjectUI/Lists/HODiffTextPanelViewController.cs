/*
 * Shows a search for differences as one label with a count instead of cells. OnShown lets the base
 * class start the round, then puts the playing things into the panel layer's slots and listens to
 * its events. An arrived thing is handed back at once, as no cell has to be swept away first, and
 * a slot change rewrites the count.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Only counts: where differences are sought, nothing may tell what they are.</summary>
public sealed class HODiffTextPanelViewController : HOPanelViewController
{
    /// <summary>Between the two halves of the screen.</summary>
    public UIPanel? separator;

    private int SaveHowMuchPlaying;

    public override void OnShown()
    {
        base.OnShown();
        PanelLayer.OnEndChangeOneItem += PanelLayer.CallChangeObject;
        PanelLayer.OnChangeOneItem += ShowCount;
        SaveHowMuchPlaying = HOController.Instance.HowMuchObjectsArePlaying;
        // The base class filled no more slots than there are active cells; a thing without a slot
        // has index -1, which CallChangeObject ignores.
        PanelLayer.HOPlayableObjects.Clear();
        PanelLayer.HOPlayableObjects.AddRange(((HOGame)UniversalController.Instance.Game!).HOVisualObjects.Take(SaveHowMuchPlaying).Select(static v => v.MyHOObject));
        // Comes after ShowCount is attached, as these events write the first count.
        PanelLayer.SetFirstInformation(SaveHowMuchPlaying);
        if (HOScoreProgressPadController.Instance is { } pad) UIPanel.BringForward(pad.SceneObject);
        if (separator is not null) UIPanel.PushBack(separator.SceneObject);
    }

    /// <summary>
    /// Asking comes first and marks the mode as told, even if the level then rules the message out.
    /// </summary>
    public override bool ShouldShowInfoMessage() =>
        IsMetFirst(SceneAndGUIModifier.SceneModifier.HODiffGame, "HODiffGame") && PlayerController.Instance.PlayerInfo.Level < UniversalController.Instance.HOSettings.DiffModeMaxLevelInfo;

    public override UIWidget? FindControlByIndex(HOObject thing) => Controls[0];
    public override void ToShow(HOObject thing) { }
    public override void ToShadow(HOObject thing) { }

    /// <summary>Does nothing, since this list shows only a count.</summary>
    protected override void CrossOut(int slot) { }

    private void ShowCount(int slot, HOObject? thing)
    {
        // With 10 playing and 7 left in the round, 3 are found.
        var found = SaveHowMuchPlaying - ((HOGame)UniversalController.Instance.Game!).HOObjects.Count;
        ((UILabel)Controls[0]).Text = string.Create(CultureInfo.InvariantCulture, $"{LocalizationManager.GetLocalizedString("ID_Text_HODiffTextPanel_Found", true)} {found}/{SaveHowMuchPlaying}");
    }
}

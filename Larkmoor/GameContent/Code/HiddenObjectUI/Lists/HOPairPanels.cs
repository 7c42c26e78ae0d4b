using System.Globalization;
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>
/// In lists of pairs each cell stands for two things, whose slots follow on each other. The first of them speaks for both: it is shown, swept away,
/// and then both are handed back.
/// </summary>
internal static class PairSlots
{
    internal static int CellOf(int slot) => slot / 2;
    internal static bool SpeaksForBoth(int slot) => slot % 2 == 0;

    internal static void HandBack(HOPanelLayer layer, int slot)
    {
        layer.CallChangeObject(slot);
        layer.CallChangeObject(slot + 1);
    }

    /// <summary>What shows a cell: its name has the cell's number.</summary>
    internal static UIWidget? Find(List<UIWidget> controls, int slot)
    {
        var number = CellOf(slot).ToString(CultureInfo.InvariantCulture);
        return controls.Find(c => c.SceneObject.Name.IndexOf(number, 1, StringComparison.Ordinal) > 0);
    }
}

/// <summary>A silhouette for each pair.</summary>
public sealed class HOPairPicturePanelViewController : HOPicturePanelViewController
{
    public override bool ShouldShowInfoMessage() => IsMetFirst(SceneAndGUIModifier.GUIModifier.PictureHOPairMode);
    public override UIWidget? FindControlByIndex(int slot) => PairSlots.Find(Controls, slot);

    protected override void OnChangeControl(int slot) => PairSlots.HandBack(PanelLayer, slot);

    protected override void InitPanelLayer()
    {
        PanelLayer.SetFirstInformation(2 * Controls.Count);
        controlsGrid?.Reposition();
    }

    protected override void HandleOnEndChangeOnePicture(int slot)
    {
        if (PairSlots.SpeaksForBoth(slot)) base.HandleOnEndChangeOnePicture(slot);
    }

    protected override void HandleOnChangeOnePicture(int slot, HOObject? thing)
    {
        if (PairSlots.SpeaksForBoth(slot)) base.HandleOnChangeOnePicture(slot, thing);
    }
}

/// <summary>A name for each pair.</summary>
public sealed class HOPairTextPanelViewController : HOTextPanelViewController
{
    public override bool ShouldShowInfoMessage() => IsMetFirst(SceneAndGUIModifier.SceneModifier.HOPairGame, "TextHOPairMode");
    public override UIWidget? FindControlByIndex(int slot) => PairSlots.Find(Controls, slot);

    protected override string GetLabelText(string text) => $"{text} {2.ToTimes()}";
    protected override void OnChangeControl(int slot) => PairSlots.HandBack(PanelLayer, slot);

    protected override void InitPanelLayer()
    {
        PanelLayer.SetFirstInformation(2 * Controls.Count);
        controlsGrid?.Reposition();
    }

    protected override void HandleOnEndChangeOneText(int slot)
    {
        if (PairSlots.SpeaksForBoth(slot)) base.HandleOnEndChangeOneText(slot);
    }

    protected override void HandleOnChangeOneText(int slot, HOObject? thing)
    {
        if (PairSlots.SpeaksForBoth(slot)) base.HandleOnChangeOneText(slot, thing);
    }
}

using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>More time for a round whose time is up.</summary>
public sealed class TimeHint : HOHint
{
    public const string Path = "Items.HOTools.TimeHint";

    public TimeHint(HOHintManager manager) : base(manager)
    {
        if (Panel is { } panel) panel.OnTimeIsUp += OnTimeIsUp;
    }

    private HOMainPanelViewController? Panel => hintManager!.Game.MainPanelViewController?.View;

    private static void OnTimeIsUp() => UniversalController.Instance.CloseGameFromFail(true);

    public override void StartHint(Action finish) => finish();
    public override void FinishHint() { }

    public override void Dispose()
    {
        if (Panel is { } panel) panel.OnTimeIsUp -= OnTimeIsUp;
    }
}

using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

public abstract class CounterPadStarter(string name, bool useButtons) : WindowStarter<CounterPadViewController>("MainInterface", name)
{
    protected override void SetUp(CounterPadViewController view) => (view.model, view.useButtons) = (PlayerController.Instance.PlayerInfo, useButtons);
}

/// <summary>Shows what the player has of something, over the town or over a window.</summary>
public abstract class CounterPadViewController : LMViewController
{
    private const int UsualWidth = 1366, FromEdge = 162;

    public UIWidget? row;

    [NotAuthored] public PlayerInfoModel? model;
    [NotAuthored] public bool useButtons;

    public override void Init()
    {
        base.Init();
        Screen.Resized -= KeepToWindow;
        Screen.Resized += KeepToWindow;
        KeepToWindow();
    }

    /// <summary>Keeps the counters of a window over it on a wide screen, not at the screen's edge.</summary>
    private void KeepToWindow()
    {
        if (!Parent.Exists || row is null || InstancesManager.WindowsManager.UIRoot is not { } root) return;
        var width = (float)root.ActiveHeight * Screen.Width / Screen.Height;
        row!.Left = new AnchorEdge(Transform, 0, FromEdge + Math.Max(0, (int)(width - UsualWidth) / 2));
    }

    protected override void WhenDestroyed()
    {
        Screen.Resized -= KeepToWindow;
        base.WhenDestroyed();
    }

    /// <summary>Closes a pad that belongs to a window; one of its own stays.</summary>
    public override void CloseSingle()
    {
        if (Parent is not null) base.CloseSingle();
    }

    public override void StartHideAnimation() => AnimateAlpha(1, 0, OnHidden);
}

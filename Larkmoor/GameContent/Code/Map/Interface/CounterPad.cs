using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

public abstract class CounterPadStarter(string name, bool useButtons) : IWindowStarter
{
    public string GetGroup() => "MainInterface";
    public string GetName() => name;

    public void SetupModels(ViewController view)
    {
        var pad = (CounterPadViewController)view;
        (pad.model, pad.useButtons) = (PlayerController.Instance.PlayerInfo, useButtons);
    }
}

/// <summary>Shows what the player has of something, over the town or over a window.</summary>
public abstract class CounterPadViewController : LMViewController
{
    [NotAuthored] public PlayerInfoModel? model;
    [NotAuthored] public bool useButtons;

    /// <summary>A pad of its own stays; one that belongs to a window goes with it.</summary>
    public override void CloseSingle()
    {
        if (Parent is not null) base.CloseSingle();
    }

    public override void StartHideAnimation() => AnimateAlpha(1, 0, OnHidden);
}

using Larkmoor.Models;

namespace Larkmoor.MiniGames;

/// <summary>Opens the window in which a scratch card is played.</summary>
public sealed class ScratchCardStarter(ScratchCardItemModel scratchCardItem) : IWindowStarter
{
    public ScratchCardItemModel ScratchCardItem => scratchCardItem;

    public string GetGroup() => "MiniGames/ScratchCard";
    public string GetName() => "ScratchCardView";
    public void SetupModels(ViewController view) { }
}

namespace Larkmoor.Events;

/// <summary>The owls invite the player.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class OwlStartWindowStarter : IWindowStarter
{
    public string GetGroup() => "Owl";
    public string GetName() => "OwlStartWindow";
    public void SetupModels(ViewController view) { }
}

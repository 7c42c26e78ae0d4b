using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>Asks friends for an item.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class AskItemStarter(ItemModel item) : IWindowStarter
{
    public ItemModel Item => item;

    public string GetGroup() => "FriendsWindow";
    public string GetName() => "AskItemWindow";
    public void SetupModels(ViewController view) { }

    public static ViewController? CreateWindow(ItemModel item) => InstancesManager.WindowsManager.CreateWindow(new AskItemStarter(item))?.View;
}

/// <summary>Friends, and the gifts between them.</summary>
/// <remarks>Stand-in: the window is not there yet.</remarks>
public sealed class FriendsStarter(int startTab = 0, int innerTab = -1) : IWindowStarter
{
    public int StartTab => startTab;
    public int InnerTab => innerTab;

    public string GetGroup() => "FriendsWindow";
    public string GetName() => "FriendsWindow";
    public void SetupModels(ViewController view) { }
}

/*
 * Checks for a network and, when there is none, opens a window saying so, returning without
 * waiting for it to close.
 */
namespace Larkmoor.UI;

public sealed class NoInternetWindowStarter() : WindowStarter<LMViewController>("Common", "NoInternetMessage");

public static class NoInternetMessageBox
{
    /// <summary>Whether there is a network; without one the player is told.</summary>
    public static bool CheckInternet(ViewController? parent)
    {
        if (Extensions.CheckInternet()) return true;
        ShowMessageBox(parent);
        return false;
    }

    public static ViewController ShowMessageBox(ViewController? parent)
    {
        var window = InstancesManager.WindowsManager.CreateWindow(parent, new NoInternetWindowStarter())!.View!;
        window.Show();
        // Show has already raised OnShowWindow, so listeners added by the caller hear only later
        // events.
        return window;
    }
}

namespace Larkmoor;

public sealed class QuitGameWindowStarter : IWindowStarter
{
    public string GetGroup() => "Quit";
    public string GetName() => "QuitWindow";
    public void SetupModels(ViewController view) { }

    /// <summary>Asks whether the player wants to leave; none when that could not be asked.</summary>
    public static QuitGameWindowController? CreateWindow()
    {
        var window = InstancesManager.WindowsManager.CreateWindow<QuitGameWindowController>(new QuitGameWindowStarter())?.View;
        window?.Show();
        return window;
    }
}

public sealed class QuitGameWindowController : LMViewController
{
    public void QuitGame() => InstancesManager.Quit();
}

namespace Larkmoor;

/// <summary>Brings the town into the scene "Map".</summary>
public sealed class MapLoader : LocationLoader
{
    protected override string GetAssetName() => "Map_scene";

    protected override IEnumerator<Wait> PrepareWindows()
    {
        foreach (var window in (IWindowStarter[])[new MainInterfaceWindowStarter(), DropController.Instance])
        {
            InstancesManager.WindowsManager.PreloadWindow(window);
            yield return Wait.NextFrame;
        }
    }
}

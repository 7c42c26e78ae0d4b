using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.Map;

/// <summary>Brings the town into the scene "Map".</summary>
public sealed class MapLoader : LocationLoader
{
    private const string AssetName = "Map_scene";

    private static IWindowStarter[] Windows =>
        [new MainInterfaceWindowStarter(), new ResourcesPadWindowStarter(true), new EnergyPadWindowStarter(true), DropController.Instance];

    protected override string GetAssetName() => AssetName;

    /// <summary>Loads ahead the town, and all that is seen on the way there.</summary>
    public static IEnumerator<Wait> LoadAhead(SceneComponent waiting)
    {
        yield return Wait.For(LoadAhead(waiting, AssetName));
        if (InstancesManager.LevelsManager?.GetLevel("Map") is { } town) InstancesManager.AudioManager?.FetchPlaylist(town.id);
        yield return Wait.For(waiting.StartRoutine(FetchForDrops()));
        foreach (var window in (IWindowStarter[])[new LoadingWindowStarter(), .. Windows, new HOPreviewWindowStarter()])
        {
            InstancesManager.WindowsManager.LoadWindowPrefabSafe(window);
            yield return Wait.NextFrame;
        }
        Backdrop.Rehearse();  // a window greets the player there
        InstancesManager.CollectMemory();  // now, and not in the frame in which the town starts
    }

    protected override IEnumerator<Wait> Prepare()
    {
        yield return Wait.For(StartRoutine(FetchForDrops()));
        foreach (var window in Windows)
        {
            InstancesManager.WindowsManager.PreloadWindow(window);
            yield return Wait.NextFrame;
        }
    }

    private static IEnumerator<Wait> FetchForDrops()
    {
        _ = AtlasSystem.inst;
        yield return Wait.For(Assets.LoadAsync<SpriteCollection>($"Atlases/{DropController.AtlasName}"));
    }
}

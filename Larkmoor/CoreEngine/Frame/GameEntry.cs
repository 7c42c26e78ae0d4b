using Larkmoor.Utilities;

namespace Larkmoor.Frame;

/// <summary>Where the game begins, in a window as well as in a headless host.</summary>
public static class GameEntry
{
    /// <summary>Asks for the first scene, whose root object does the rest.</summary>
    public static void Start()
    {
        Prepare();
        OptionsData.Instance.RestoreScreen();
        ServiceClient.Prepare();
        Scenes.Load(Scenes.BuildList[0]);
    }

    /// <summary>Makes the game's classes known and its books of what is in memory.</summary>
    internal static void Prepare()
    {
        ComponentRegistry.Announce(typeof(GameEntry).Assembly);
        LayerHelper.NameLayers();
        SpriteCollection.Usage = DynamicResourcesManager.Instance;
        SpriteCollection.RealLoader = static (guid, loader) => DynamicResourcesManager.Instance.LoadCollectionByGUID(loader, guid);
        DeveloperOverlay.Listen();
    }

    public static Settings CreateGameSettings() => new LarkmoorGameSettings();
}

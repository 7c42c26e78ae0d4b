using Larkmoor.HiddenObject;
using Larkmoor.Utilities;

namespace Larkmoor.StartUp;

/// <summary>Where the game begins, in a window as well as in a headless host.</summary>
public static class GameEntry
{
    /// <summary>What every window is made of. Without one of them the game would open, and show the names of its texts.</summary>
    private static readonly string[] essentials = ["Localized/English/Strings/localization", "Localized/English/Styles/localization", "Localized/English/Fonts/localization", "CGS/SWD/Index"];

    /// <summary>Finds out before anything is shown whether the installation lacks what nothing can do without.</summary>
    /// <exception cref="InvalidDataException">It does, or what there is cannot be read.</exception>
    public static void CheckInstallation()
    {
        foreach (var name in essentials)
            if (Assets.Load<TextAsset>(name) is null) throw new InvalidDataException($"{name} is missing in {App.DataFolder}, or damaged");
    }

    /// <summary>Asks for the first scene, whose root object does the rest.</summary>
    public static void Start()
    {
        Prepare();
        OptionsData.Instance.RestoreScreen();
        ServiceClient.Prepare();
        Scenes.Load(Scenes.BuildList[0]);
    }

    /// <summary>Makes the game known to engine and frame, with its books of what is in memory.</summary>
    internal static void Prepare()
    {
        Announce();
        LayerHelper.NameLayers();
        SpriteCollection.Usage = DynamicResourcesManager.Instance;
        SpriteCollection.RealLoader = static (guid, loader) => DynamicResourcesManager.Instance.LoadCollectionByGUID(loader, guid);
        DeveloperOverlay.Listen();
    }

    /// <summary>Makes the game's classes known, and answers what the frame has to ask the subjects. Enough for tools that play nothing.</summary>
    public static void Announce()
    {
        ComponentRegistry.Announce(typeof(GameEntry).Assembly);
        InstancesContainer.MakeSettings = CreateGameSettings;
        SceneToPlaylistLinker.IsNight = static () => HOController.Plays(SceneAndGUIModifier.SceneModifier.HONightGame);
    }

    public static Settings CreateGameSettings() => new LarkmoorGameSettings();
}

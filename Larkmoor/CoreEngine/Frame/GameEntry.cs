namespace Larkmoor;

/// <summary>Where the game begins, in a window as well as in a headless host.</summary>
public static class GameEntry
{
    /// <summary>Makes the game's classes known and asks for the first scene, whose root object does the rest.</summary>
    public static void Start()
    {
        ComponentRegistry.Announce(typeof(GameEntry).Assembly);
        GameTypeTags.Register();
        OnlineServices.Serve();
        Scenes.Load(Scenes.BuildList[0]);
    }

    public static Settings CreateGameSettings() => new LarkmoorGameSettings();
}

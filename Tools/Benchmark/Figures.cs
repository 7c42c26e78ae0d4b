/*
 * Measures the way from the wardrobe back to the town, and how many textures the faces of 200
 * other players occupy. Measure runs in a real window and ends with ShowFaces, which prepares the
 * players and their cached pictures, has the game show them and then releases them. Textures
 * counts what is loaded at each point, and Go and Until step frames until the game has caught up.
 */
using Engine;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Benchmark;

/// <summary>The player's way back from the wardrobe, and the faces of many others.</summary>
internal static class Figures
{
    private const int Others = 200, Side = 256;

    [Part("--figure")]
    internal static void Measure() => Frames.InWindow(["--size", "1366x768"], () =>
    {
        new PreparedPlayer().Join();
        GameEntry.Start();
        Until(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);
        Go("Map");
        Go("CharCustomization");
        // Closing this window is what sends the game back to the town. Single throws unless
        // exactly one is open.
        InstancesManager.WindowsManager.VisibleViews.OfType<AvatarShopWindowController>().Single().Close();
        Table.Write("from the wardrobe to the town, with new pictures", Timing.Once(static () => Until(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading)), 3000);
        ShowFaces();
    });

    /// <summary>Joins other players who have published a face each, and puts the pictures where the game keeps them.</summary>
    private static void ShowFaces()
    {
        Until(static () => PlayfabController.Instance.Logged);
        // One blank picture serves all players, as only the number of textures matters. It is made
        // before the first count, so it doesn't add to the difference.
        var picture = new Texture(Side, Side, PixelFormat.Rgb24).ToJpeg();
        Directory.CreateDirectory(AvatarsCache.cacheFolderFullPath);
        var players = new List<OtherPlayer>();
        for (var i = 0; i < Others; i++)
        {
            // The number as 32 hexadecimal digits is both the file's name and the record published
            // below, which is how a player is matched to a picture on the disk. Number 10 gives 31
            // zeros and an a.
            File.WriteAllBytes($"{AvatarsCache.cacheFolderFullPath}/{i:x32}{AvatarsCache.cacheFileExtension}", picture);
            players.Add(OtherPlayer.Join(ServiceClient.Addresses.ServicesAddress, ""));
            players[i].Ask(new WriteRecords(new() { [AvatarsController.AvatarTag] = $"{i:x32}" }, Permission.Public));
        }
        AvatarsController.Instance.Dispose();  // the next one looks at the disk again
        // Counts the textures before the first face is requested; both rows are differences from
        // this.
        var (before, shown, holder) = (Textures, 0, new SceneObject("List"));
        foreach (var player in players) AvatarsController.Instance.GetAvatar(player.Id, holder, _ => shown++);
        // Waits for as many callbacks as there are players, since the faces may arrive over
        // several frames.
        Until(() => shown == Others);
        Table.Write($"{Others} players' faces: textures while they are shown", Textures - before, Others, "");
        // One release is enough for all faces because they were requested for the same holder. The
        // frames after it let the textures go before they are counted.
        AvatarsController.Instance.ReleaseAvatarImage(holder);
        Frames.Step(10);
        Table.Write("… and afterwards", Textures - before, 0, "");
        players.ForEach(static player => player.Dispose());
    }

    /// <summary>
    /// Counts every loaded texture, not just faces, so only the difference between two readings
    /// says something about them.
    /// </summary>
    private static int Textures
    {
        get
        {
            var all = new List<Texture>();
            EngineObject.Loaded(all);
            return all.Count;
        }
    }

    /// <summary>
    /// Asks for the place until it is accepted, waits until it has loaded and lets 120 frames pass
    /// for it to settle.
    /// </summary>
    private static void Go(string place)
    {
        Until(() => InstancesManager.LevelsManager!.GoTo(place));
        Until(() => Scenes.ActiveName == place && !LevelsManager.IsLevelLoading);
        Frames.Step(120);
    }

    private static void Until(Func<bool> there)
    {
        while (!there()) Frames.Step();
    }
}

namespace Larkmoor;

/// <summary>The game's state: its design data lie in hives, one document each, which are read side by side.</summary>
public sealed class LarkmoorCGS : CurrentGameState
{
    /// <summary>The form of saves that this version writes and reads.</summary>
    public const int Version = 9;

    private sealed record ThreadParam(string HiveName, byte[]? Data);

    private volatile bool loadError;
    private int activeThreadsCount;

    protected override CurrentGameState? DeserializeFromFile(string path) => DeserializeFromFile<LarkmoorCGS>(path);
    protected override void LoadStaticData(bool async, Action<bool> onComplete) => Run(async, LoadSteps(async, onComplete));

    private IEnumerator<Wait> LoadSteps(bool async, Action<bool> onComplete)
    {
        loadError = false;
        StaticDataRoot = null;
        if (LoadHivesData() is { } hives)
        {
            var root = StaticDataRoot = new DataNode("StaticRoot");
            activeThreadsCount = hives.Count;
            var threads = hives.ConvertAll(hive => Worker.Run($"Hive {hive.HiveName}", () => LoadThread(root, hive)));
            if (!async) threads.ForEach(t => t.Join());
            while (Volatile.Read(ref activeThreadsCount) > 0) yield return Wait.FrameEnd;
            if (loadError) StaticDataRoot = null;
            else root.OnDeserialized();
            // Quests are read on demand and get their paths from here.
            StaticDataRoot?.AddNode(new DataNode("Storyline"));
        }
        onComplete(StaticDataRoot is not null);
    }

    private List<ThreadParam>? LoadHivesData()
    {
        const string Index = CoreEngineLoadableResources.CGS_StaticDataFolder + "/Index";
        try
        {
            if (Read(Index) is { } index) return Serialization.DeSerialize<List<string>>(new MemoryStream(index))?
                .ConvertAll(name => new ThreadParam(name, Read($"{CoreEngineLoadableResources.CGS_StaticDataFolder}/{name}")));
            Log.Error("Failed to deserialize hives index: it is missing");
        }
        catch (Exception e)
        {
            Log.Error($"Failed to deserialize hives index: {e.Message}");
        }
        loadError = true;
        return null;

        static byte[]? Read(string address)
        {
            var load = Assets.FromAddress<TextAsset>(address);
            var bytes = load.WaitUntilDone()?.Bytes.ToArray();
            load.Release();
            return bytes;
        }
    }

    private void LoadThread(DataNode root, ThreadParam hive)
    {
        try
        {
            var node = Serialization.DeSerialize<DataNode>(new MemoryStream(hive.Data ?? [])) ?? throw new InvalidDataException("it is missing or empty");
            // Here and not on the main thread, where the images of thousands of models would be felt. The paths need the parent first.
            if (root.AddNode(node) is not null) node.OnDeserialized();
            else Log.Warn($"The hive {hive.HiveName} is left out: another one has the root {node.Name}, too.");
        }
        catch (Exception e)
        {
            loadError = true;
            ThreadLog.Error($"Failed to deserialize hive {hive.HiveName}: {e.Message}", e);
        }
        finally
        {
            Interlocked.Decrement(ref activeThreadsCount);
        }
    }

    /// <summary>What a foreign save tells of itself; the running game is left alone. None when it cannot be read or holds no player.</summary>
    public static LarkmoorSyncAlgorithm.MetadataVersion? GetVersionFromData(byte[] data)
    {
        try
        {
            // Not through GetModel: links are shared, and those of the running game would be resolved with what this save lacks.
            if (Serialization.DeSerializeFromData<LarkmoorCGS>(Zip.Decompress(data))?.DynamicDataRoot.Find<PlayerInfoModel>(PlayerInfoModel.Path) is not { } player)
                return null;
            player.SetLinkedModel(PlayerController.Instance.playerInfo.settings);
            player.OnClonedModelCreated();
            return new LarkmoorSyncAlgorithm.MetadataVersion(player);
        }
        catch (Exception e)
        {
            Log.Info($"Failed to deserialize cgs from external data: {e.Message}");
            return null;
        }
    }
}

using Larkmoor.BackEnd;
using Larkmoor.Economy;

namespace Larkmoor.Models;

/// <summary>The game's state: its design data lie in hives, one document each, which are read side by side.</summary>
public sealed class LarkmoorCGS : CurrentGameState
{
    /// <summary>The form of saves that this version writes and reads.</summary>
    public const int Version = 9;

    private const string Folder = CoreEngineLoadableResources.CGS_StaticDataFolder;

    private volatile bool loadError;

    protected override CurrentGameState? DeserializeFromFile(string path) => DeserializeFromFile<LarkmoorCGS>(path);
    protected override void LoadStaticData(bool async, Action<bool> onComplete) => Run(async, LoadSteps(async, onComplete));

    private IEnumerator<Wait> LoadSteps(bool async, Action<bool> onComplete)
    {
        loadError = false;
        StaticDataRoot = null;
        var index = Assets.FromAddress<TextAsset>($"{Folder}/Index");
        while (async && !index.Done) yield return Wait.FrameEnd;
        if (ReadIndex(Take(index)) is { } names)
        {
            var loads = names.ConvertAll(name => Assets.FromAddress<TextAsset>($"{Folder}/{name}"));
            while (async && !loads.TrueForAll(static l => l.Done)) yield return Wait.FrameEnd;
            var hives = names.Zip(loads.ConvertAll(Take)).ToList();

            var root = StaticDataRoot = new DataNode("StaticRoot");
            var parsing = Work(async, "Hives", () => Parallel.ForEach(hives, hive => LoadHive(root, hive.First, hive.Second)));
            while (parsing is { Done: false }) yield return Wait.FrameEnd;
            if (loadError) StaticDataRoot = null;
            else root.OnDeserialized();
            // Quests are read on demand and get their paths from here.
            StaticDataRoot?.AddNode(new DataNode("Storyline"));
        }
        onComplete(StaticDataRoot is not null);
    }

    private static ReadOnlyMemory<byte> Take(AssetLoad<TextAsset> load)
    {
        var bytes = load.WaitUntilDone()?.Bytes ?? default;
        load.Release();
        return bytes;
    }

    private static List<string>? ReadIndex(ReadOnlyMemory<byte> data)
    {
        try
        {
            return Read<List<string>>(data);
        }
        catch (Exception e)
        {
            Log.Error($"Failed to deserialize hives index: {e.Message}");
            return null;
        }
    }

    private static T Read<T>(ReadOnlyMemory<byte> data) =>
        Serialization.DeSerialize<T>(new MemoryStream(data.ToArray())) ?? throw new InvalidDataException("it is missing or empty");

    /// <summary>Runs on several threads at once.</summary>
    private void LoadHive(DataNode root, string name, ReadOnlyMemory<byte> data)
    {
        try
        {
            var hive = Read<DataNode>(data);
            // Here and not on the main thread, where the images of thousands of models would be felt. The paths need the parent first.
            if (root.AddNode(hive) is not null) hive.OnDeserialized();
            else ThreadLog.Info($"The hive {name} is left out: another one has the root {hive.Name}, too.");
        }
        catch (Exception e)
        {
            loadError = true;
            ThreadLog.Error($"Failed to deserialize hive {name}: {e.Message}", e);
        }
    }

    /// <summary>What can be said of a foreign save before it takes the place of another.</summary>
    public enum SaveCondition
    {
        Good,

        /// <summary>It holds what only a later version of the game knows.</summary>
        Newer,
        Damaged,
    }

    public static SaveCondition Examine(byte[] data)
    {
        try
        {
            // A game that nobody has played yet holds no player.
            return Serialization.DeSerializeFromData<LarkmoorCGS>(Zip.Decompress(data)) is null ? SaveCondition.Damaged : SaveCondition.Good;
        }
        catch (Exception e)
        {
            Log.Info($"The save from elsewhere cannot be read: {e.Message}");
            return UnknownTypeTagException.IsBehind(e) ? SaveCondition.Newer : SaveCondition.Damaged;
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
            player.SetLinkedModel(PlayerController.Instance.PlayerInfo.Settings);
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

namespace Larkmoor.State;

// Reading and writing. With "async" set, the heavy work runs on worker threads while a routine looks at the end of every frame whether it is
// done; without, everything happens inside the call.
public partial class CurrentGameState
{
    /// <summary>The last loading failed for the design data, which says nothing against the save.</summary>
    public bool StaticDataFailed { get; private set; }

    /// <summary>The save that was loaded last holds what only a later version of the game knows.</summary>
    public bool SaveIsNewer { get; private set; }

    /// <summary>Loads a save and becomes the current state.</summary>
    public virtual void LoadFromFile(string path, bool async, Action<bool>? onComplete) => Run(async, LoadSteps(path, async, onComplete));

    public void LoadFromFileComplete(CurrentGameState? cgs, bool async, Action<bool>? onComplete)
    {
        if (cgs is not null) Init(cgs, async, onComplete);
        else onComplete?.Invoke(false);
    }

    /// <summary>Takes over another state's player data and becomes the current state.</summary>
    public virtual void Init(CurrentGameState src, bool async, Action<bool>? onComplete)
    {
        dynamicDataRoot = src.dynamicDataRoot;
        Init(async, onComplete);
    }

    /// <summary>Loads the design data and becomes the current state.</summary>
    public virtual void Init(bool async, Action<bool>? onComplete) => Run(async, InitSteps(async, onComplete));

    protected virtual void LoadStaticData(bool async, Action<bool> onComplete)
    {
        StaticDataRoot = new DataNode("StaticRoot");
        onComplete(true);
    }

    protected virtual CurrentGameState? DeserializeFromFile(string path) => DeserializeFromFile<CurrentGameState>(path);

    /// <summary>Reads a save; one in an older form is rewritten in today's. None when it cannot be read.</summary>
    /// <exception cref="Newtonsoft.Json.JsonException">A later version has written it; see <see cref="UnknownTypeTagException.IsBehind"/>.</exception>
    public static T? DeserializeFromFile<T>(string path) where T : CurrentGameState
    {
        string text;
        try
        {
            text = Zip.Decompress(Files.Read(path));
        }
        catch (Exception e)
        {
            ThreadLog.Info($"Failed to read save file: {e.Message}");
            return DeserializeOlderForm<T>(path);
        }
        try
        {
            return Serialization.DeSerializeFromData<T>(text);
        }
        catch (Exception e) when (!UnknownTypeTagException.IsBehind(e))
        {
            ThreadLog.Error($"Failed to deserialize save: {e.Message}", e);
            return null;
        }
    }

    /// <summary>Puts the changed models into the tree and writes it.</summary>
    public bool SaveToFile(string path)
    {
        var time = new Profiling();
        var written = SaveAndSerialize(path);
        time.EndProfile("CGS Save");
        return written;
    }

    public bool SaveAndSerialize(string path)
    {
        Save();
        return SerializeToFile(path);
    }

    public bool SerializeToFile(string path) => SerializeToFile(path, this);

    /// <summary>Writes a file as a whole; false, with the old file untouched, when the system does not let it. What cannot be stored throws.</summary>
    /// <exception cref="FileInUseException" />
    public static bool SerializeToFile(string path, object obj)
    {
        var packed = Zip.Compress(Serialization.Serialize(obj));
        try
        {
            Files.Replace(path, stream => stream.Write(packed));
            return true;
        }
        catch (Exception e) when (e is IOException and not FileInUseException or UnauthorizedAccessException)
        {
            ThreadLog.Error($"Failed to write save file: {e.Message}", e);
            return false;
        }
    }

    protected static void Run(bool async, IEnumerator<Wait> steps)
    {
        if (async) InstancesManager.ExecuteCoroutine(steps);
        else while (steps.MoveNext()) { }  // nothing is left to wait for
    }

    /// <summary>Does something on a thread of its own, or else inside the call; then there is nothing to wait for.</summary>
    protected static Operation? Work(bool async, string name, Action body)
    {
        if (async) return Worker.Do(name, body);
        body();
        return null;
    }

    private IEnumerator<Wait> LoadSteps(string path, bool async, Action<bool>? onComplete)
    {
        StaticDataFailed = SaveIsNewer = false;
        var begun = endings;
        CurrentGameState? read = null;
        var reading = Work(async, "Save reader", () =>
        {
            try
            {
                read = DeserializeFromFile(path);
            }
            catch (Exception e)
            {
                SaveIsNewer = UnknownTypeTagException.IsBehind(e);
                ThreadLog.Info($"Failed to deserialize cgs from path {path}: {e.Message}");
            }
        });
        while (reading is { Done: false }) yield return Wait.FrameEnd;
        if (begun != endings) yield break;
        LoadFromFileComplete(read, async, onComplete);
    }

    private IEnumerator<Wait> InitSteps(bool async, Action<bool>? onComplete)
    {
        Log.Info("CGS Full Init");
        var begun = endings;
        var time = new Profiling();
        bool? loaded = null;
        LoadStaticData(async, result => loaded = result);
        while (loaded is null) yield return Wait.FrameEnd;
        if (begun != endings) yield break;
        StaticDataFailed = !loaded.Value;
        if (StaticDataFailed)
        {
            onComplete?.Invoke(false);
            yield break;
        }
        var ready = false;
        var init = Work(async, "Game state", () => ready = InitThread());
        while (init is { Done: false }) yield return Wait.FrameEnd;
        if (begun != endings) yield break;
        if (ready) instance = this;
        time.EndProfile("CGS Full Init");
        onComplete?.Invoke(ready);
    }

    private bool InitThread()
    {
        try
        {
            StaticDataRoot?.OnDeserialized();
            dynamicDataRoot.OnDeserialized();
            // The storages live outside the tree until the first save puts them back.
            GenericDataStorage = Take<GenericDataStorageModel>(GenericDataStorageModel.ModelName)!;
            DynamicAttachmentsStorage = Take<DynamicAttachmentsStorageModel>(DynamicAttachmentsStorageModel.ModelName)!;
            if (StaticDataRoot is not null && DynamicAttachmentsStorage is not null && GenericDataStorage is not null) return true;
            ThreadLog.Error($"Failed to load CGS: staticDataRoot={StaticDataRoot}, dynamicDataRoot={dynamicDataRoot}, " +
                $"dynamicAttachmentsStorage={DynamicAttachmentsStorage}, genericDataStorage={GenericDataStorage}");
        }
        catch (Exception e)
        {
            ThreadLog.Error($"Failed to load CGS: {e.Message}", e);
        }
        return false;
    }

    /// <summary>Takes a storage out of the tree; a new one when there is none, none when something else has its name.</summary>
    private T? Take<T>(string name) where T : DataNode, new()
    {
        if (dynamicDataRoot.GetNode(name) is not { } stored) return new T();
        dynamicDataRoot.RemoveNode(stored);
        return stored as T;
    }

    private static T? DeserializeOlderForm<T>(string path) where T : CurrentGameState
    {
        if ((Try(Serialization.DeSerialize<T>) ?? Try(Serialization.DeSerializeBSON<T>)) is not { } state) return null;
        try { SerializeToFile(path, state); }
        catch (FileInUseException) { }  // the next save has today's form anyway
        return state;

        T? Try(Func<string, T?> read)
        {
            try { return read(path); }
            catch (Exception) { return null; }  // it is in another form, or in none
        }
    }
}

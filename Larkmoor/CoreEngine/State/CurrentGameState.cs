using Newtonsoft.Json;

namespace Larkmoor.State;

/// <summary>
/// The whole state of one game: the design data, which everybody shares, and what the player has changed. It hands out models by path and
/// puts the changed ones back before a save.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public partial class CurrentGameState
{
    private static CurrentGameState? instance;
    private static int endings;  // a loading that began before the latest one is not wanted any more
    private readonly Dictionary<string, DataNode> cache = [];
    [JsonProperty(Required = Required.Always)] private DataNode dynamicDataRoot = new("DynamicRoot");

    /// <summary>The current state; none, with a warning, before one is loaded.</summary>
    public static CurrentGameState Instance
    {
        get
        {
            if (instance is null) Log.Warn("CurrentGameState instance is null!");
            return instance!;
        }
    }

    public static bool IsExist => instance is not null;
    public bool IsCurrent => instance == this;

    /// <summary>The design data; none until they are loaded.</summary>
    public DataNode? StaticDataRoot { get; protected set; }

    /// <summary>The player's data, all that is saved.</summary>
    public DataNode DynamicDataRoot => dynamicDataRoot;
    public DynamicAttachmentsStorageModel DynamicAttachmentsStorage { get; private set; } = null!;  // both are there once the state is current
    public GenericDataStorageModel GenericDataStorage { get; private set; } = null!;

    /// <summary>The model at a path; none when nothing is there, or only a plain group.</summary>
    public DataNode? GetModel(string path)
    {
        if (cache.TryGetValue(path, out var model)) return model;
        var node = dynamicDataRoot.Find(path);
        if (node is { StorageType: DataNode.NodeStorageType.AlwaysStatic })
        {
            // An older version saved what is design data now.
            dynamicDataRoot.RemoveNode(path);
            node = null;
        }
        node ??= StaticDataRoot?.Find(path);
        // One that was put back for a save in this run holds more than its image does.
        if (node is { StorageType: DataNode.NodeStorageType.Standart }) node = node.wasChanged ? node.Clone() : node.CreateClone();
        if (node is null) return null;
        cache[path] = node;  // before linking, or two models that link to each other would never end
        return InitModelClone(node);
    }

    public T? GetModel<T>(string path) where T : DataNode => GetModel(path) as T;

    /// <summary>Prepares a model for being handed out: its attachments, its links and theirs.</summary>
    public DataNode InitModelClone(DataNode clone)
    {
        clone.DynamicAttachmentsStorage = DynamicAttachmentsStorage;
        PerformLateLinking(clone);
        if (clone.AttachedDynamicData is { } attached)
            foreach (var data in attached.Data.Values.ToArray()) PerformLateLinking(data as IModelLinksProvider);
        clone.OnClonedModelCreated();
        return clone;
    }

    /// <summary>Gives every link the model at its path.</summary>
    public void PerformLateLinking(IModelLinksProvider? linksContainer)
    {
        if (linksContainer?.GetLinks() is not { } links) return;
        foreach (var link in links)
        {
            if (link is null) Log.Warn($"Link is null: {linksContainer}");
            else link.SetLinkedModel(GetModel(link.GetLinkPath()));
        }
        linksContainer.OnLinked();
    }

    public GenericDataContainer<object>? GetDynamicAttachment(string modelPath) => DynamicAttachmentsStorage?.GetAttachmentForModel(modelPath);
    public GenericDataContainer<object>? GetDynamicAttachment(DataNode sourceModel) => GetDynamicAttachment(sourceModel.GetFullPath());

    public List<DataNode> GetAllModelsInGroup(string path) => GetAllModelsInGroup<DataNode>(path);

    /// <summary>All models of a type at and below a path: design data in their order, then what only the player has.</summary>
    public List<T> GetAllModelsInGroup<T>(string path) where T : DataNode
    {
        var paths = new List<string>();
        GetAllModelsInGroup<T>(StaticDataRoot?.Find(path), paths);
        GetAllModelsInGroup<T>(dynamicDataRoot.Find(path), paths);
        return [.. paths.Distinct().Select(GetModel<T>).OfType<T>()];
    }

    /// <summary>Collects the full paths of models, each before those below it.</summary>
    /// <param name="replaceDelimeter">Stands in the paths in place of the dots.</param>
    public static void GetAllModelsInGroup<T>(DataNode? root, List<string> res, string replaceDelimeter = "") where T : DataNode
    {
        if (root is null) return;
        if (root is T && root.GetType() != typeof(DataNode))
            res.Add(replaceDelimeter.Length > 0 ? root.GetFullPath().Replace(".", replaceDelimeter) : root.GetFullPath());
        foreach (var node in root.NestedData.Values) GetAllModelsInGroup<T>(node, res, replaceDelimeter);
    }

    /// <summary>Puts the changed models and the storages into the player's tree.</summary>
    public void Save()
    {
        foreach (var (path, model) in cache.ToArray())
            if (!model.Compare()) dynamicDataRoot.SetNode(path, model);
        dynamicDataRoot.AddNode(DynamicAttachmentsStorage);
        dynamicDataRoot.AddNode(GenericDataStorage);
    }

    /// <summary>Forgets the models handed out and the links between them.</summary>
    public void PurgeCache()
    {
        cache.Clear();
        SimpleModelLinkCache.Dispose();
    }

    /// <summary>Ends the current state, and any loading that is under way.</summary>
    public static void Dispose()
    {
        endings++;
        if (instance is null) return;
        instance.StaticDataRoot = null;
        instance.dynamicDataRoot = new DataNode("DynamicRoot");
        instance.DynamicAttachmentsStorage = null!;
        instance.GenericDataStorage = null!;
        instance.PurgeCache();
        instance = null;
    }

    public long GetImagesSizeInMemory() => (StaticDataRoot?.GetImageSize() ?? 0) + dynamicDataRoot.GetImageSize();
    public int GetCacheSize() => cache.Count;
    public long GetCacheImages() => cache.Values.Sum(m => (long)m.GetSingleImageSize());
    public int GetStaticSize() => 1 + (StaticDataRoot?.GetNodesCount() ?? 0);
    public int GetDynamicSize() => 1 + dynamicDataRoot.GetNodesCount();
}

using Newtonsoft.Json;

[assembly: TypeTag("Timers", typeof(List<Timer>))]

namespace Larkmoor.State;

/// <summary>Values of any subsystem, saved by key.</summary>
[TypeTag("Storage")]
public sealed class GenericDataStorageModel() : DataNode(ModelName)
{
    public const string ModelName = "GenericDataStorage";

    [JsonProperty] private GenericDataContainer<object> storage = new();

    public GenericDataContainer<object> Storage => storage;
    public object? this[string typeName] { get => storage.Get(typeName); set => storage[typeName] = value!; }

    /// <summary>Stores a value, unless the key is taken.</summary>
    public void AddData(string typeName, object data) => storage.Data.TryAdd(typeName, data);

    public object? GetData(string typeName) => storage.Get(typeName);
    public T? GetData<T>(string typeName) where T : class => storage.Get(typeName) as T;

    /// <summary>The value; made and stored when there is none, or one of another type.</summary>
    public T GetSafeData<T>(string typeName, Func<T> allocator) where T : class
    {
        if (GetData<T>(typeName) is { } known) return known;
        var made = allocator();
        storage[typeName] = made;
        return made;
    }

    public void RemoveData(string typeName) => storage.Remove(typeName);
    public override bool Compare() => false;
    protected override void Deserialized() { }
}

/// <summary>Objects attached to models, by the model's path and the object's name.</summary>
[TypeTag("Attachments")]
public sealed class DynamicAttachmentsStorageModel() : DataNode(ModelName)
{
    public const string ModelName = "DynamicAttachmentsStorage";

    [JsonProperty] private GenericDataContainer<GenericDataContainer<object>> dynamicAttachments = new();

    public GenericDataContainer<GenericDataContainer<object>> DynamicAttachments => dynamicAttachments;

    /// <summary>Grows when a model gets its first attachment, or loses its last.</summary>
    public int Version { get; private set; }

    public GenericDataContainer<object>? GetAttachmentForModel(string modelPath) => dynamicAttachments.Get(modelPath);
    public GenericDataContainer<object>? GetAttachmentForModel(DataNode model) => GetAttachmentForModel(model.GetFullPath());

    /// <summary>The model's attachments; an empty container is made when there is none.</summary>
    public GenericDataContainer<object> AddAttachmentToModel(DataNode model)
    {
        var path = model.GetFullPath();
        if (GetAttachmentForModel(path) is { } known) return known;
        Version++;
        return dynamicAttachments[path] = new();
    }

    public void RemoveAttachmentFromModel(DataNode model)
    {
        Version++;
        dynamicAttachments.Remove(model.GetFullPath());
    }

    public override bool Compare() => false;
    protected override void Deserialized() { }
}

/// <summary>A list of countdowns in the tree. The running ones are kept in the generic storage.</summary>
[TypeTag("TimerNode")]
public sealed class TimerModel() : DataNode("TimersList")
{
    [JsonProperty] public List<Timer> timers = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysSave;
}

/// <summary>A node that holds a record as text.</summary>
[TypeTag("Text")]
public sealed class SerializedDataNode : DataNode
{
    [JsonProperty("serializedData")] public string SerializedData { get; set; } = "";

    public SerializedDataNode() { }
    public SerializedDataNode(string nodeName, string data = "") : base(nodeName) => SerializedData = data;

    public override bool Compare() => false;
    protected override void Deserialized() { }
}

using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>
/// A number, flag or enumeration for a slot that holds any object. There a bare one loses its type: whole numbers come back as longs.
/// </summary>
public sealed class GenericData<T>
{
    public T Data = default!;

    public GenericData() { }
    public GenericData(T data) => Data = data;
}

/// <summary>Values by key.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class GenericDataContainer<T>
{
    [JsonProperty] private Dictionary<string, T> data = [];

    public Dictionary<string, T> Data => data;

    /// <summary>Reading a key that is not there is an error.</summary>
    public T this[string typeName] { get => data[typeName]; set => data[typeName] = value; }
    public bool ContainsDataType(string typeName) => data.ContainsKey(typeName);
    public T? Get(string typeName) => data.GetValueOrDefault(typeName);
    public void Remove(string typeName) => data.Remove(typeName);
}

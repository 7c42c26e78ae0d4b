using Newtonsoft.Json;

[assembly: TypeTag("Flag", typeof(Larkmoor.State.GenericData<bool>))]
[assembly: TypeTag("Int", typeof(Larkmoor.State.GenericData<int>))]
[assembly: TypeTag("Long", typeof(Larkmoor.State.GenericData<long>))]
[assembly: TypeTag("Float", typeof(Larkmoor.State.GenericData<float>))]
[assembly: TypeTag("Sentence", typeof(Larkmoor.State.GenericData<string>))]
[assembly: TypeTag("Ints", typeof(Larkmoor.State.GenericData<List<int>>))]
[assembly: TypeTag("Any", typeof(Larkmoor.State.GenericData<object>))]
[assembly: TypeTag("Numbers", typeof(List<int>))]
[assembly: TypeTag("Texts", typeof(List<string>))]

namespace Larkmoor.State;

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

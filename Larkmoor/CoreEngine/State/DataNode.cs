namespace Larkmoor;

/// <summary>A named node of the game-state tree, addressed by dotted paths such as "Player.PlayerInfo".</summary>
public class DataNode
{
    public enum NodeStorageType { Standart = 0, AlwaysStatic = 1, AlwaysSave = 2 }

    public DataNode() { }
    public DataNode(string nodeName) => Name = nodeName;

    public virtual string Name { get; set; } = "";
    public virtual NodeStorageType StorageType => NodeStorageType.Standart;
    public string GetFullPath() => Name;
}

/// <summary>Saved values of any subsystem by key.</summary>
public sealed class GenericDataStorageModel : DataNode
{
    public T GetSafeData<T>(string typeName, Func<T> allocator) where T : class => allocator();
    public T? GetData<T>(string typeName) where T : class => null;
    public void RemoveData(string typeName) { }
}

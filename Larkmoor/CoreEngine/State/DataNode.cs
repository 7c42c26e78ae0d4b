using Newtonsoft.Json;

namespace Larkmoor.State;

/// <summary>
/// A named node of the game-state tree, addressed by dotted paths such as "Player.PlayerInfo"; the base of every model. Of a subclass, only
/// members marked as saved are stored.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public partial class DataNode : ICloneable, IModelLinksProvider
{
    /// <summary>How the game state treats a model.</summary>
    public enum NodeStorageType
    {
        /// <summary>Handed out as a copy, which is saved once it differs from what it was.</summary>
        Standart = 0,

        /// <summary>Design data: handed out itself and never saved.</summary>
        AlwaysStatic = 1,

        /// <summary>The player's own: handed out itself and saved every time.</summary>
        AlwaysSave = 2,
    }

    [JsonProperty] private string name = "";
    [JsonProperty] private Dictionary<string, DataNode> nestedData = [];  // also this node's lock
    private bool deserialized;

    public DataNode() { }
    public DataNode(string nodeName) => name = nodeName;

    /// <summary>The key under which the parent holds this node. A new one takes effect there with <see cref="Sync"/>.</summary>
    public virtual string Name { get => name; set => (name, attachedVersion) = (value, Unknown); }
    public virtual NodeStorageType StorageType => NodeStorageType.Standart;
    public DataNode? Parent { get; private set; }
    public IReadOnlyDictionary<string, DataNode> NestedData => nestedData;

    /// <summary>The names from below the root down to this node, joined by dots.</summary>
    public string GetFullPath() => Parent is { Parent: not null } ? $"{Parent.GetFullPath()}.{Name}" : Name;

    public static string GetDataNodeNameFromPath(string path) => path[(path.LastIndexOf('.') + 1)..];

    /// <summary>The topmost ancestor; none for a node without a parent.</summary>
    public DataNode? GetRoot()
    {
        var root = Parent;
        while (root?.Parent is { } above) root = above;
        return root;
    }

    /// <summary>The id of the model's name in the localisation files.</summary>
    public virtual string GetDefaultLocalizationID() => Extensions.TryGetLocalizationIDForText(GetFullPath());

    public DataNode? GetNode(string nodeName)
    {
        lock (nestedData) return nestedData.GetValueOrDefault(nodeName);
    }

    public DataNode? Find(string path)
    {
        lock (nestedData)
        {
            var node = this;
            foreach (var part in path.AsSpan().Split('.'))
                if (!node.nestedData.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(path.AsSpan(part), out node)) return null;
            return node;
        }
    }

    public T? Find<T>(string path) where T : DataNode => Find(path) as T;

    /// <summary>Takes a child; none, and nothing changes, when the name is taken.</summary>
    public DataNode? AddNode(DataNode node)
    {
        lock (nestedData)
        {
            if (!nestedData.TryAdd(node.Name, node)) return null;
            node.Parent = this;
            return node;
        }
    }

    /// <summary>Gives a node its path below this one, without holding it.</summary>
    public void Adopt(DataNode node) => node.Parent = this;

    /// <summary>Adds a node below a path, with the groups that are missing on the way; gives the node that is there already if one is.</summary>
    public DataNode? AddNode(string path, DataNode node)
    {
        if (Find($"{path}.{node.Name}") is { } known) return known;
        var group = this;
        foreach (var part in path.Split('.'))
            lock (group.nestedData) group = group.GetNode(part) ?? group.AddNode(new DataNode(part))!;
        return group.AddNode(node);
    }

    /// <summary>Takes a child in place of the one that has its name. Then no parent link changes: a model's copy keeps the original's.</summary>
    public DataNode SetNode(DataNode node)
    {
        lock (nestedData)
        {
            if (AddNode(node) is null) nestedData[node.Name] = node;
            return node;
        }
    }

    /// <summary>Puts a node at a path, whose last part is the node's name.</summary>
    public DataNode? SetNode(string path, DataNode node)
    {
        var end = path.LastIndexOf('.');
        if (end < 0) return SetNode(node);
        return Find(path) is null ? AddNode(path[..end], node) : Find(path[..end])!.SetNode(node);
    }

    public void RemoveNode(string path)
    {
        if (Find(path) is { } node) node.Parent?.RemoveNode(node);
    }

    public void RemoveNode(DataNode node)
    {
        lock (nestedData)
            if (nestedData.Remove(node.Name, out var removed)) removed.Parent = null;
    }

    /// <summary>Files children that got new names under those.</summary>
    public void Sync(bool deepSync)
    {
        foreach (var key in nestedData.Where(n => n.Key != n.Value.Name).Select(n => n.Key).ToList())
        {
            nestedData.Add(nestedData[key].Name, nestedData[key]);  // first, as it throws when the name is taken
            nestedData.Remove(key);
        }
        if (!deepSync) return;
        foreach (var node in nestedData.Values) node.Sync(true);
    }

    /// <summary>Makes a tree that was read whole: parent links and stored images. A second call passes over nodes that are done.</summary>
    public void OnDeserialized()
    {
        var waiting = new Queue<DataNode>([this]);
        while (waiting.TryDequeue(out var node))
        {
            if (node.deserialized) continue;
            node.Deserialized();
            node.deserialized = true;
            foreach (var child in node.nestedData.Values)
            {
                child.Parent = node;
                waiting.Enqueue(child);
            }
        }
    }

    /// <summary>Runs once after the node was read. Plain groups take no image.</summary>
    protected virtual void Deserialized()
    {
        if (GetType() != typeof(DataNode)) CreateOrgImage();
    }

    /// <summary>
    /// What is wrong with the model as it was designed: the member, as in "Offers[2].Name", and why. Asked when content is built, with links
    /// resolved; that paths lead somewhere and marked members keep their limits is checked before.
    /// </summary>
    public virtual IEnumerable<(string Member, string Text)> FindMistakes() => [];

    /// <summary>Links to other models, resolved when this one is handed out.</summary>
    public virtual IReadOnlyList<IModelLink>? GetLinks() => null;
    public virtual void OnLinked() { }
}

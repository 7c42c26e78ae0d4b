using Newtonsoft.Json;

namespace Larkmoor.State;

// The stored image: the node with everything below it as bytes. Copies are made from it, and changes are found by comparing with it.
public partial class DataNode
{
    private byte[]? orgImage;

    /// <summary>Set on a copy.</summary>
    [JsonIgnore] public bool wasCloned;

    /// <summary>Set when a change is first found, and never taken back.</summary>
    [JsonIgnore] public bool wasChanged;

    /// <summary>The present state as bytes; none when it cannot be stored.</summary>
    public byte[]? Serialize()
    {
        try
        {
            return Serialization.SerializeBSON(this);
        }
        catch (Exception e)
        {
            ThreadLog.Error($"Failed to serialize node: {GetFullPath()}, {e.Message}", e);
            return null;
        }
    }

    public void CreateOrgImage()
    {
        if (StorageType == NodeStorageType.Standart) orgImage = Serialize();
    }

    /// <summary>A copy of the state at the last image, not of the present one; none without an image.</summary>
    public DataNode? CreateClone()
    {
        if (orgImage is null) return null;
        var clone = (DataNode)Serialization.DeSerializeBSONFromData(orgImage, GetType())!;
        InitClone(clone);
        return clone;
    }

    /// <summary>A copy of the present state. The stored image stays as it is.</summary>
    public virtual DataNode? Clone()
    {
        var kept = orgImage;
        CreateOrgImage();
        try
        {
            return CreateClone();
        }
        finally
        {
            orgImage = kept;
        }
    }

    object ICloneable.Clone() => Clone()!;
    public DataNode? CloneNode() => CreateClone();

    public virtual DataNode? CloneNode(string newName)
    {
        var clone = Clone();
        if (clone is not null) clone.name = newName;
        return clone;
    }

    /// <summary>Gives a copy what is not stored. It has the original's parent, and so the same path.</summary>
    protected virtual void InitClone(DataNode clone)
    {
        clone.wasCloned = true;
        clone.wasChanged = wasChanged;
        clone.Parent = Parent;
    }

    /// <summary>Runs when a model is handed out, with its links resolved.</summary>
    public virtual void OnClonedModelCreated() => CreateOrgImage();

    /// <summary>True when the node need not be saved.</summary>
    public virtual bool Compare()
    {
        if (StorageType == NodeStorageType.AlwaysStatic) return true;
        if (StorageType == NodeStorageType.AlwaysSave)
        {
            Serialize();  // a model that cannot be stored spoils the whole save: the log shall name it
            return false;
        }
        if (orgImage is null || wasChanged) return false;
        wasChanged = Serialize() is { } now && !now.AsSpan().SequenceEqual(orgImage);
        return !wasChanged;
    }

    public int GetSingleImageSize() => orgImage?.Length ?? 0;

    /// <summary>What the images of this node and all below it take.</summary>
    public long GetImageSize() => GetSingleImageSize() + nestedData.Values.Sum(n => n.GetImageSize());

    /// <summary>How many nodes there are below this one.</summary>
    public int GetNodesCount() => nestedData.Values.Sum(n => 1 + n.GetNodesCount());

    /// <summary>Adds the full paths of this node and of all below it.</summary>
    public void GetFullPaths(Dictionary<DataNode, string> paths)
    {
        paths[this] = GetFullPath();
        foreach (var node in nestedData.Values) node.GetFullPaths(paths);
    }
}

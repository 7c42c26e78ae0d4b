namespace Larkmoor.State;

/// <summary>A reference from one model to another by path. The game state resolves it when it hands out the holder.</summary>
public interface IModelLink
{
    string GetLinkPath();

    /// <param name="model">None when nothing has the path.</param>
    void SetLinkedModel(DataNode? model);
}

/// <summary>Something whose links the game state resolves: a model, or an object attached to one.</summary>
public interface IModelLinksProvider
{
    IReadOnlyList<IModelLink>? GetLinks();
    void OnLinked();
}

/// <summary>A link that keeps the first model it is given.</summary>
public class SimpleModelLink<T>(string link) : IModelLink, ICloneable where T : DataNode
{
    private bool initialized;

    public string Path = link;
    public T? Model;

    public virtual string GetLinkPath() => Path;

    public virtual void SetLinkedModel(DataNode? model)
    {
        if (initialized) return;
        initialized = true;
        Model = model as T;
    }

    /// <summary>A link of its own, which takes the next model that it is given.</summary>
    public virtual SimpleModelLink<T> Clone() => new(Path) { Model = Model };
    object ICloneable.Clone() => Clone();
}

/// <summary>Lets all who refer to the same model share one link.</summary>
public static class SimpleModelLinkCache
{
    private static readonly Dictionary<(Type, string), IModelLink> cache = [];

    public static SimpleModelLink<T> Create<T>(string path) where T : DataNode
    {
        lock (cache)
        {
            if (!cache.TryGetValue((typeof(T), path), out var link)) cache[(typeof(T), path)] = link = new SimpleModelLink<T>(path);
            return (SimpleModelLink<T>)link;
        }
    }

    public static void Dispose()
    {
        lock (cache) cache.Clear();
    }
}

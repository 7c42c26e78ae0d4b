namespace Larkmoor.Frame;

public interface IPoolObject<K>
{
    K PoolGroup { get; }
    void OnPop();
    void OnPush();

    /// <summary>The pool had no room.</summary>
    void FailedPush();
    void Destroy();
}

/// <summary>Keeps objects for new use, grouped by key. A group exists only while it holds something.</summary>
public class PoolManager<K, V>(int maxInstance) where K : notnull where V : class, IPoolObject<K>
{
    private readonly Dictionary<K, List<V>> objects = [];

    /// <summary>Limits the number of groups, not of objects.</summary>
    public virtual int MaxInstances { get; set; } = maxInstance;
    public virtual int InstanceCount => objects.Count;
    public virtual bool CanPush() => InstanceCount + 1 < MaxInstances;

    /// <summary>Always false; whether the object was taken, it hears itself.</summary>
    public virtual bool Push(K groupKey, V value)
    {
        if (!CanPush())
        {
            value.FailedPush();
            return false;
        }
        if (!objects.TryGetValue(groupKey, out var group)) objects[groupKey] = group = [];
        if (group.Contains(value)) return false;
        value.OnPush();
        group.Add(value);
        return false;
    }

    public virtual T? Pop<T>(K groupKey) where T : class, V
    {
        if (!objects.TryGetValue(groupKey, out var group)) return null;
        for (var i = 0; i < group.Count; i++)
        {
            if (group[i] is not T found) continue;
            RemoveObject(groupKey, i);
            found.OnPop();
            return found;
        }
        return null;
    }

    public virtual bool Contains(K groupKey) => objects.ContainsKey(groupKey);

    /// <summary>Destroys what a group holds.</summary>
    public virtual void Clear(K groupKey)
    {
        if (!objects.Remove(groupKey, out var group)) return;
        foreach (var value in group) value?.Destroy();
    }

    /// <summary>Forgets everything without destroying it.</summary>
    public virtual void Clear() => objects.Clear();

    public virtual void RemoveObject(K groupKey, int index)
    {
        if (!objects.TryGetValue(groupKey, out var group) || index < 0 || index >= group.Count) return;
        group.RemoveAt(index);
        if (group.Count == 0) objects.Remove(groupKey);
    }

    public virtual void Extend(int count) => MaxInstances += count;
}

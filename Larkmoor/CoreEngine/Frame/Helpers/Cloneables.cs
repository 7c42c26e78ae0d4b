using System.Runtime.CompilerServices;

namespace Larkmoor.Frame;

/// <summary>A dictionary that copies itself with clones of its values, and equals another one of the same content.</summary>
public class CloneableDictionary<K, V> : Dictionary<K, V>, ICloneable where K : notnull where V : ICloneable
{
    public CloneableDictionary() { }
    public CloneableDictionary(IDictionary<K, V> source) : base(source) { }
    public CloneableDictionary(IEqualityComparer<K> comparer) : base(comparer) { }
    public CloneableDictionary(int capacity) : base(capacity) { }

    public object Clone() => CloneDictionary();
    public CloneableDictionary<K, V> CloneDictionary() => new(Extensions.CloneDictionary(this));

    public override bool Equals(object? other) => other is CloneableDictionary<K, V> dictionary && Extensions.DictionaryEqual(this, dictionary);

    /// <summary>That of the object, since its content changes.</summary>
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

/// <summary>A list that copies itself with clones of its elements, and equals another one of the same elements in any order.</summary>
public class CloneableList<T> : List<T>, ICloneable where T : ICloneable
{
    public CloneableList() { }
    public CloneableList(IEnumerable<T> source) : base(source) { }

    public object Clone() => CloneList();
    public CloneableList<T> CloneList() => new(Extensions.CloneList(this));

    public override bool Equals(object? other) => other is CloneableList<T> list && Extensions.ListEqual(this, list);

    /// <summary>That of the object, since its content changes.</summary>
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}

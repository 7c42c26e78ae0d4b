namespace Engine;

/// <summary>A borrowed list for work inside one call: <c>using var found = Pooled&lt;T&gt;.Take();</c></summary>
public readonly struct Pooled<T> : IDisposable
{
    private static readonly Stack<List<T>> free = new();

    public List<T> List { get; private init; }

    public static Pooled<T> Take() => new() { List = free.TryPop(out var list) ? list : [] };

    public void Dispose()
    {
        List.Clear();
        free.Push(List);
    }
}

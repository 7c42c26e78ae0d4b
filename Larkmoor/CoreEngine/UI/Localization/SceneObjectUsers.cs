using System.Collections;

namespace Larkmoor.UI;

/// <summary>The scene objects that show something, each once. Destroyed ones are forgotten, at the latest when their number has doubled.</summary>
public sealed class SceneObjectUsers : IReadOnlyCollection<SceneObject>
{
    private const int FewEnough = 32;
    private readonly HashSet<SceneObject> users = [];
    private int limit = FewEnough;

    public int Count => users.Count;

    public void Add(SceneObject user)
    {
        if (!users.Add(user) || users.Count <= limit) return;
        ForgetDestroyed();
        limit = Math.Max(users.Count * 2, FewEnough);
    }

    /// <summary>Whether any of them still exists.</summary>
    public bool Any()
    {
        ForgetDestroyed();
        return users.Count > 0;
    }

    public IEnumerator<SceneObject> GetEnumerator() => users.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void ForgetDestroyed() => users.RemoveWhere(static u => !u.Exists);
}

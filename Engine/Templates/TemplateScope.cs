namespace Engine;

/// <summary>The ids of one file. Those of an included template lie behind the id of its root: "#frame.close".</summary>
internal sealed class TemplateScope(TemplateScope? outer)
{
    private readonly Dictionary<string, (SceneObject Item, TemplateScope Inner, int Claims, bool Given)> ids = [];

    internal TemplateScope Up(int files) => files == 0 || outer is null ? this : outer.Up(files - 1);

    /// <summary>Enters an object; false when another one was already given the same id.</summary>
    /// <param name="given">The id was written; otherwise it is the object's name, which others may share.</param>
    internal bool Add(string id, SceneObject item, TemplateScope inner, bool given)
    {
        if (!ids.TryGetValue(id, out var other) || given && !other.Given) ids[id] = (item, inner, 1, given);
        else if (given) return false;
        else if (!other.Given) ids[id] = other with { Claims = other.Claims + 1 };
        return true;
    }

    internal SceneObject? Find(string path, out string problem)
    {
        var dot = path.IndexOf('.');
        var id = dot < 0 ? path : path[..dot];
        problem = "";
        if (ids.TryGetValue(id, out var found) && found.Claims == 1) return dot < 0 ? found.Item : found.Inner.Find(path[(dot + 1)..], out problem);
        problem = found.Claims > 1 ? $"{found.Claims} elements are called '{id}': give the one that is meant an id" : $"there is no id '{id}'{Nearest.Hint(id, ids.Keys)}";
        return null;
    }
}

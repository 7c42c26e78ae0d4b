namespace Engine;

/// <summary>What the values of templates may lead to.</summary>
public interface ITemplateContent
{
    /// <summary>
    /// Finds an asset by path, or by address. While content is being built an asset may be known that nobody can load yet: then the answer
    /// is true and the asset null.
    /// </summary>
    bool Find(Type type, string name, bool byAddress, out EngineObject? asset);

    /// <summary>Whether there is an asset for a path that is only kept. It is not loaded for the question.</summary>
    bool Has(Type type, string path) => Find(type, path, byAddress: false, out _);

    /// <summary>Names of what could be meant, for hints; empty when nobody keeps a list.</summary>
    IEnumerable<string> AssetNames { get; }

    /// <summary>A closed list of names that values are checked against, such as the ids of texts; null when it is not known here.</summary>
    IReadOnlySet<string>? Names(string list);

    /// <summary>Names of a collection's sprites; null when they are not known here.</summary>
    IReadOnlySet<string>? SpritesOf(SpriteCollection collection);
}

/// <summary>Put on an authored text that must name something; templates that name what does not exist are then reported.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class NameCheckAttribute : Attribute
{
    /// <summary>Says what is wrong with a name, or null.</summary>
    public abstract string? Problem(object owner, string name, ITemplateContent content);
}

/// <summary>The text stands in one of the content's lists of names.</summary>
public sealed class ListedNameAttribute(string list) : NameCheckAttribute
{
    public override string? Problem(object owner, string name, ITemplateContent content) =>
        content.Names(list) is { } names && !names.Contains(name) ? $"the {list} have no '{name}'{Nearest.Hint(name, names)}" : null;
}

/// <summary>The text is the path of an asset that is loaded when it is needed.</summary>
public sealed class AssetPathAttribute(Type type) : NameCheckAttribute
{
    public override string? Problem(object owner, string name, ITemplateContent content) =>
        name == "" || content.Has(type, name) ? null : $"there is no {type.Name} '{name}'{Nearest.Hint(name, content.AssetNames)}";
}

/// <summary>The text names a sprite of the collection that another member holds, or that the object's own sprite shows.</summary>
public sealed class SpriteNameAttribute(string? collection = null) : NameCheckAttribute
{
    public override string? Problem(object owner, string name, ITemplateContent content)
    {
        var sprites = collection is null ? (owner as SceneComponent)?.Get<UISprite>()?.Atlas : TypeMembers.Of(owner.GetType()).Find(collection)?.Get(owner) as SpriteCollection;
        return sprites is not null && content.SpritesOf(sprites) is { } names && !names.Contains(name)
            ? $"{sprites.AssetName} has no sprite '{name}'{Nearest.Hint(name, names)}" : null;
    }
}

using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Makes the dormant objects of a linked template and checks every word of it on the way.</summary>
public sealed class TemplateBuilder(ITemplateContent content, Action<TemplateProblem> report)
{
    private static readonly string[] placement = ["name", "id", "tag", "layer", "active", "x", "y", "z", "angle", "scale", "class", "style"];

    private readonly List<(SceneObject Item, Scope Scope, object Owner, AuthoredMember Member, TemplateAttribute? Attribute, TemplateElement? Element)> values = [];
    private readonly List<(SceneComponent Owner, AuthoredMember Member, SourcePlace Place)> names = [];

    internal static bool IsPlacement(string attribute) => Array.IndexOf(placement, attribute) >= 0;

    /// <summary>Ids of one file. An included template's ids lie behind the id of its root.</summary>
    private sealed class Scope(Scope? outer)
    {
        internal readonly Dictionary<string, (SceneObject? Item, Scope Inner)> Ids = [];
        internal readonly HashSet<string> Explicit = [];
        internal Scope? Outer => outer;

        internal Scope Up(int files) => files == 0 || outer is null ? this : outer.Up(files - 1);
    }

    public SceneObject Build(TemplateElement root)
    {
        var made = Create(root, null, new Scope(null));
        foreach (var v in values)
        {
            var place = v.Attribute?.Place ?? v.Element!.Place;
            try
            {
                var reader = new Reader(this, v.Item, v.Scope.Up(v.Attribute?.Outer ?? 0), v.Owner as SceneComponent);
                v.Member.Set(v.Owner, v.Attribute is { } a ? reader.Read(v.Member.Type, a.Value) : reader.Read(v.Member.Type, v.Element!));
                if (v.Member.NameCheck is not null && v.Owner is SceneComponent owner) names.Add((owner, v.Member, place));
            }
            catch (ValueException e)
            {
                report(new(e.Place ?? place, $"{v.Member.Name}: {e.Message}"));
            }
        }
        foreach (var (owner, member, place) in names)
            if (member.Get(owner) is string { Length: > 0 } name && member.NameCheck!.Problem(owner, name, content) is { } problem)
                report(new(place, $"{member.Name}: {problem}"));
        values.Clear();
        names.Clear();
        return made;
    }

    private SceneObject Create(TemplateElement element, SceneObject? parent, Scope scope)
    {
        var outside = scope;
        for (var i = 0; i < element.RootOf; i++) scope = new Scope(scope);
        var book = ComponentRegistry.Recipes;
        var recipe = book.Find(element.Name);
        if (recipe is null)
        {
            report(new(element.Place, $"there is no element '{element.Name}'{Nearest.Hint(element.Name, book.Names)}"));
            recipe = book["Object"];
        }
        var item = SceneObject.CreateDormant(element.Find("name")?.Value ?? element.Find("id")?.Value ?? element.Name, parent);
        item.Layer = parent?.Layer ?? 0;
        foreach (var type in recipe.Components) item.Attach(type);
        if (element.Find("class") is { } own) Attach(own);
        foreach (var child in element.Children)
        {
            if (child.Name != "Component") continue;
            if (child.Find("type") is not { } type) report(new(child.Place, "Component needs a type"));
            else if (Attach(type) is { } component) Configure(component, child);
        }
        Register(element, item, scope, outside);
        foreach (var attribute in element.Attributes)
        {
            if (Place(item, attribute)) continue;
            if (FindMember(item, recipe, attribute.Name, out var problem) is var (owner, member)) values.Add((item, scope, owner, member, attribute, null));
            else report(new(attribute.Place, problem));
        }
        foreach (var child in element.Children)
        {
            if (child.Name == "Component") continue;
            if (book.Find(child.Name) is null && FindMember(item, recipe, child.Name, out _) is var (owner, member)) values.Add((item, scope, owner, member, null, child));
            else Create(child, item, scope);
        }
        recipe.Prepare(item);
        return item;

        SceneComponent? Attach(in TemplateAttribute name)
        {
            if (ComponentRegistry.Find(name.Value, out var problem) is { } type) return item.Attach(type);
            report(new(name.Place, $"{name.Name}: {problem}"));
            return null;
        }

        void Configure(SceneComponent component, TemplateElement from)
        {
            var members = TypeMembers.Of(component.GetType());
            foreach (var attribute in from.Attributes)
            {
                if (attribute.Name == "type") continue;
                if (members.Find(attribute.Name) is { } member) values.Add((item, scope, component, member, attribute, null));
                else if (attribute.Name == "enabled" && bool.TryParse(attribute.Value, out var enabled)) component.Enabled = enabled;
                else report(new(attribute.Place, NoMember(component.GetType().Name, attribute.Name, members.All)));
            }
            foreach (var child in from.Children)
            {
                if (members.Find(child.Name) is { } member) values.Add((item, scope, component, member, null, child));
                else report(new(child.Place, NoMember(component.GetType().Name, child.Name, members.All)));
            }
        }
    }

    private static string NoMember(string owner, string name, IEnumerable<AuthoredMember> members) =>
        $"{owner} has no '{name}'{Nearest.Hint(name, members.Select(m => char.ToLowerInvariant(m.Name[0]) + m.Name[1..]))}";

    /// <summary>Enters an object's ids: its own in its file, and those it has as the root of included files.</summary>
    private void Register(TemplateElement element, SceneObject item, Scope inner, Scope outside)
    {
        var scope = inner;
        for (var level = 0; level <= element.RootOf; level++, scope = scope.Outer!)
        {
            TemplateAttribute? id = null;
            foreach (var attribute in element.Attributes)
                if (attribute.Name == "id" && attribute.Outer == level) id = attribute;
            if (id is { } given && !scope.Explicit.Add(given.Value)) report(new(given.Place, $"id: '{given.Value}' is taken by another element of this file"));
            var name = id?.Value ?? item.Name;
            // Objects may share a name; then it says nothing as an id.
            if (id is not null || !scope.Ids.TryGetValue(name, out var other)) scope.Ids[name] = (item, inner);
            else if (!scope.Explicit.Contains(name)) scope.Ids[name] = (null, other.Inner);
            if (scope == outside) break;
        }
    }

    private bool Place(SceneObject item, in TemplateAttribute a)
    {
        var t = item.Transform;
        switch (a.Name)
        {
            case "name" or "id" or "class": return true;
            case "tag": item.Tag = a.Value; return true;
            case "active": item.Active = Get<bool>(a); return true;
            case "x": t.LocalPosition = t.LocalPosition with { X = Get<float>(a) }; return true;
            case "y": t.LocalPosition = t.LocalPosition with { Y = Get<float>(a) }; return true;
            case "z": t.LocalPosition = t.LocalPosition with { Z = Get<float>(a) }; return true;
            case "angle": t.LocalAngles = t.LocalAngles with { Z = Get<float>(a) }; return true;
            case "scale": t.LocalScale = a.Value.Contains(' ') ? Get<Vector3>(a) : new Vector3(Get<float>(a)); return true;
            case "layer": item.Layer = Layers.Named(a.Value); return true;
            default: return false;
        }
    }

    private T Get<T>(in TemplateAttribute a)
    {
        try
        {
            return (T)TemplateValues.Read(typeof(T), a.Value)!;
        }
        catch (ValueException e)
        {
            report(new(a.Place, $"{a.Name}: {e.Message}"));
            return default!;
        }
    }
}

/*
 * Turns a template's element tree into scene objects in two stages, because a value may refer to
 * an object that comes later in the text. Create walks the tree, makes objects and components,
 * applies placement attributes at once and queues the other values in a shared list. Build then
 * assigns the queue, checks names and runs the recipes' completions, in that order. Mistakes in
 * the template go to the report callback and the walk goes on, so one run can show several. The
 * two lists belong to the build in progress, so one builder cannot run two builds at a time.
 */
using System.Numerics;

namespace Engine;

/// <summary>Makes the dormant objects of a linked template and checks every word of it on the way.</summary>
public sealed class TemplateBuilder(ITemplateContent content, Action<TemplateProblem> report)
{
    /// <summary>
    /// Names that Place handles, used here for IsPlacement and for spelling hints. A new case in
    /// Place needs its name here too; matching is case-sensitive.
    /// </summary>
    private static readonly string[] placement = ["name", "id", "tag", "layer", "active", "x", "y", "z", "angle", "scale", "enabled", "class"];

    /// <summary>A value that waits until all objects are there, since it may speak of any of them.</summary>
    private readonly record struct Waiting(
        SceneObject Item, TemplateScope Scope, SceneComponent Owner, AuthoredMember Member, TemplateAttribute? Attribute, TemplateElement? Element);

    private readonly List<Waiting> waiting = [];
    /// <summary>
    /// Filled after an element's children have been created, so completions run on inner objects
    /// before the ones that contain them.
    /// </summary>
    private readonly List<(SceneObject Item, Recipe Recipe, TemplateElement Element)> made = [];

    internal static bool IsPlacement(string attribute) => Array.IndexOf(placement, attribute) >= 0;

    public SceneObject Build(TemplateElement root)
    {
        waiting.Clear();
        made.Clear();
        // The outermost scope stands for whoever would include the root; Register enters the root
        // there as well as in its own file's scope.
        var top = Create(root, null, new TemplateScope(null));
        var reader = new ValueReader(content, report);
        foreach (var w in waiting) reader.Assign(w.Item, w.Scope, w.Owner, w.Member, w.Attribute, w.Element);
        // A second pass, because a check may read another member of the same owner:
        // SpriteNameAttribute needs the collection to be assigned already. Values written as child
        // elements have no attribute and are passed over.
        foreach (var w in waiting)
        {
            if (w.Attribute is { } a && w.Member.NameProblem(w.Owner, a.Value, content) is { } problem)
                report(new(a.Place, $"{a.Name}: {problem}"));
        }
        foreach (var (item, recipe, element) in made) recipe.Complete(item, element);
        return top;
    }

    /// <summary>Makes a data asset of the class that the element names; null when there is none.</summary>
    public DataAsset? BuildRecord(TemplateElement root) => new ValueReader(content, report).ReadRecord(root);

    /// <summary>
    /// Works depth first and assigns no queued member value itself. An unknown element is reported
    /// and built as a plain "Object", so its children are still checked.
    /// </summary>
    private SceneObject Create(TemplateElement element, SceneObject? parent, TemplateScope scope)
    {
        var file = scope;
        // One new scope for each file that begins here, the innermost last. With RootOf 0 the
        // element shares its parent's scope; with 2, an including file and an included one each
        // get their own.
        for (var i = 0; i < element.RootOf; i++) file = new TemplateScope(file);
        var book = ComponentRegistry.Recipes;
        var recipe = book.Find(element.Name) ?? book["Object"];
        var known = recipe.Name == element.Name;
        if (!known) report(new(element.Place, $"there is no element '{element.Name}'{Nearest.Hint(element.Name, book.Names)}"));
        var item = SceneObject.CreateDormant(element.Find("name")?.Value ?? element.Find("id")?.Value ?? element.Name, parent);
        Register(element, item, file);
        var main = element.Find("class");
        // The lookup's problem is dropped here because Attach repeats the lookup below and reports
        // it.
        var own = main is { } name ? ComponentRegistry.Find(name.Value, out _) : null;
        // A recipe component is left out when the written class derives from it, since that class
        // takes its place; otherwise the object would carry both.
        foreach (var type in recipe.Components)
            if (own?.IsSubclassOf(type) is not true) item.Attach(type);
        if (main is not null) Attach(item, main.Value);
        // Marks where the element's own components end. With two from the recipe and one from a
        // Component child, count is 2 and index 2 is an added one, which FindMember ranks lower.
        var count = item.Components.Count;

        // Component children go first, so that the attributes below can find members of the added
        // components before an on-demand one is attached.
        foreach (var child in element.Children)
        {
            if (child.Name != "Component") continue;
            if (child.Find("type") is not { } type) report(new(child.Place, "a Component needs a type"));
            else if (Attach(item, type) is { } component) Configure(item, file, component, child);
        }
        // Placement wins over members: a component's own "x" is reached only as "Component.x". The
        // pattern on FindMember's result fails for null, which leads to the report; for an unknown
        // element that is withheld, as the element itself was reported.
        foreach (var attribute in element.Attributes)
        {
            if (Place(item, recipe, attribute)) continue;
            if (FindMember(item, count, recipe, attribute.Name, out var problem) is var (owner, member)) waiting.Add(new(item, file, owner, member, attribute, null));
            else if (known) report(new(attribute.Place, problem));
        }
        foreach (var child in element.Children)
        {
            if (child.Name == "Component") continue;
            // Members are written small, elements with a capital.
            if (!char.IsLower(child.Name[0])) Create(child, item, file);
            else if (FindMember(item, count, recipe, child.Name, out var problem) is var (owner, member)) waiting.Add(new(item, file, owner, member, null, child));
            else report(new(child.Place, problem));
        }
        // Queued values are assigned after this and so override what a preparation sets, whereas
        // placement attributes have already been applied.
        recipe.Prepare(item);
        made.Add((item, recipe, element));
        return item;
    }

    /// <summary>Enters an object's ids: its own in its file, and those it has as the root of included files.</summary>
    private void Register(TemplateElement element, SceneObject item, TemplateScope file)
    {
        // Level 0 is the innermost file and level RootOf the scope around the element. Each level
        // takes only the id whose Outer matches, so an includer's id and the template's own can
        // differ. Without one, the object's name is entered and marked as not written.
        for (var level = 0; level <= element.RootOf; level++)
        {
            TemplateAttribute? id = null;
            foreach (var attribute in element.Attributes)
                if (attribute.Name == "id" && attribute.Outer == level) id = attribute;
            if (!file.Up(level).Add(id?.Value ?? item.Name, item, file, id is not null))
                report(new(id!.Value.Place, $"id: another element of this file is called '{id.Value.Value}'"));
        }
    }

    private SceneComponent? Attach(SceneObject item, in TemplateAttribute name)
    {
        if (ComponentRegistry.Find(name.Value, out var problem) is { } type) return item.Attach(type);
        report(new(name.Place, $"{name.Name}: {problem}"));
        return null;
    }

    /// <summary>
    /// Here the component's members come before "enabled", the reverse of the order for an
    /// element's attributes.
    /// </summary>
    private void Configure(SceneObject item, TemplateScope file, SceneComponent component, TemplateElement from)
    {
        var members = TypeMembers.Of(component.GetType());
        foreach (var attribute in from.Attributes)
        {
            if (attribute.Name == "type") continue;
            if (members.Find(attribute.Name) is { } member) waiting.Add(new(item, file, component, member, attribute, null));
            else if (attribute.Name == "enabled") component.Enabled = Get<bool>(attribute);
            else report(new(attribute.Place, members.Unknown(attribute.Name)));
        }
        foreach (var child in from.Children)
        {
            if (members.Find(child.Name) is { } member) waiting.Add(new(item, file, component, member, null, child));
            else report(new(child.Place, members.Unknown(child.Name)));
        }
    }

    /// <summary>
    /// Finds the member an element's attribute means: "member", or "Component.member" where several have it. The element's own components, which
    /// are the first, go before those that were added to it.
    /// </summary>
    private static (SceneComponent, AuthoredMember)? FindMember(SceneObject item, int own, Recipe recipe, string name, out string problem)
    {
        problem = "";
        var dot = name.IndexOf('.');
        var (owner, member) = dot < 0 ? ("", name) : (name[..dot], name[(dot + 1)..]);
        (SceneComponent Component, AuthoredMember Member)? found = null;
        // The search stops once something is found and the own components are passed. Two own
        // components with the same member are therefore ambiguous, while among added ones the
        // first match wins.
        for (var i = 0; i < item.Components.Count && !(found is not null && i >= own); i++)
        {
            var component = item.Components[i];
            if (dot >= 0 && !IsCalled(component.GetType(), owner) || TypeMembers.Of(component.GetType()).Find(member) is not { } candidate) continue;
            if (found is { } first)
            {
                problem = $"{first.Component.GetType().Name} and {component.GetType().Name} both have '{member}': write {component.GetType().Name}.{member}";
                return null;
            }
            found = (component, candidate);
        }
        if (found is not null) return found;
        // Reached only when no present component has the member. Attaching changes the object, so
        // the next attribute for the same component finds it in the loop above and does not attach
        // a second.
        foreach (var (type, preparation) in recipe.OnDemand)
        {
            if (dot >= 0 && !IsCalled(type, owner) || TypeMembers.Of(type).Find(member) is not { } candidate) continue;
            var component = item.Attach(type);
            preparation?.Invoke(item);
            return (component, candidate);
        }

        var types = item.Components.Select(c => c.GetType()).Concat(recipe.AllTypes).Distinct().Where(t => dot < 0 || IsCalled(t, owner)).ToList();
        problem = dot >= 0 && types.Count == 0
            ? $"{recipe.Name} has no component or part '{owner}'"
            : $"{recipe.Name} has no '{member}'{Nearest.Hint(member, types.SelectMany(t => TypeMembers.Of(t).Names).Concat(placement).Append("style"))}";
        return null;
    }

    /// <summary>
    /// Base class names count too, up to but not including SceneComponent, so a component replaced
    /// by a derived class still answers to the name the recipe gave it.
    /// </summary>
    internal static bool IsCalled(Type? type, string name)
    {
        for (; type is not null && type != typeof(SceneComponent); type = type.BaseType)
            if (type.Name == name) return true;
        return false;
    }

    /// <summary>Takes an attribute that speaks of the object itself.</summary>
    private bool Place(SceneObject item, Recipe recipe, in TemplateAttribute a)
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
            // A single number scales all axes alike, "2" giving (2, 2, 2); a value containing a
            // space is read as a vector.
            case "scale": t.LocalScale = a.Value.Contains(' ') ? Get<Vector3>(a) : new Vector3(Get<float>(a)); return true;
            case "layer":
                item.Layer = Layers.Named(a.Value);
                if (item.Layer < 0) report(new(a.Place, $"layer: there is no layer '{a.Value}'{Nearest.Hint(a.Value, Enumerable.Range(0, 32).Select(Layers.NameOf))}"));
                return true;
            // Switches every component of the main type, derived ones included. If the recipe has
            // no main component, the name falls through and is looked up as a member.
            case "enabled" when recipe.Main is not null:
                foreach (var component in item.Components)
                    if (recipe.Main.IsInstanceOfType(component)) component.Enabled = Get<bool>(a);
                return true;
            default: return false;
        }
    }

    /// <summary>
    /// An unreadable value is reported and replaced by the type's default, so building continues
    /// with 0 or false: a misspelt "active" leaves the object inactive.
    /// </summary>
    private T Get<T>(in TemplateAttribute a)
    {
        try
        {
            return (T)PlainValues.Read(typeof(T), a.Value)!;
        }
        catch (ValueException e)
        {
            report(new(a.Place, $"{a.Name}: {e.Message}"));
            return default!;
        }
    }
}

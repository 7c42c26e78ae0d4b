/*
 * Turns the element tree of one template into a new tree without includes, with styles expanded
 * where an element has a recipe. Link works in two passes: Join copies the tree, fetching included
 * templates through read and merging what is written on an include into the fetched root; Style
 * then changes that copy in place from the top down. The trees that read gives stay as they are,
 * so a cache may hand them out again. Outer and RootOf count the file borders between an attribute
 * and its element, so that ids can be looked up where they were written.
 */
namespace Engine;

/// <summary>
/// Makes one tree of what an author wrote in several files: puts in included templates, writes out styles, and gives elements the parts
/// that their attributes ask for.
/// </summary>
/// <param name="read">Gives the element tree of a template, or null when there is none.</param>
public sealed class TemplateLinker(Func<string, TemplateElement?> read, StyleSheets styles, Action<TemplateProblem> report)
{
    /// <summary>
    /// Paths of the templates being joined, outermost first; Include searches them to stop a
    /// template from including itself.
    /// </summary>
    private readonly List<string> open = [];

    public TemplateElement? Link(string path) => read(path) is { } root ? Link(path, root) : null;

    internal TemplateElement Link(string path, TemplateElement root)
    {
        open.Add(path);
        // Join gives null here only if the root is an include that failed; an empty element then
        // takes its place, so the caller still gets a tree.
        var joined = Join(root) ?? new TemplateElement("Object", root.Place);
        open.Clear();
        Style(joined);
        return joined;
    }

    /// <summary>Copies an element, with templates in place of includes.</summary>
    private TemplateElement? Join(TemplateElement source)
    {
        if (source.Name == "include") return Include(source);
        var result = new TemplateElement(source.Name, source.Place) { RootOf = source.RootOf, Text = source.Text };
        AddAttributes(source, result, 0);
        foreach (var child in source.Children)
            if (Join(child) is { } joined) result.Children.Add(joined);
        return result;
    }

    private TemplateElement? Include(TemplateElement include)
    {
        foreach (var child in include.Children) report(new(child.Place, "nothing can stand inside an include; put it beside it"));
        if (include.Find("src") is not { } src)
        {
            report(new(include.Place, "include needs the path of a template: src=\"…\""));
            return null;
        }
        // If a includes b and b includes a, open holds a and b when a is asked for again. The same
        // template may stand twice side by side, since its path is removed once it is joined.
        if (open.Contains(src.Value))
        {
            report(new(src.Place, $"src: '{src.Value}' includes itself: {string.Join(" → ", open)} → {src.Value}"));
            return null;
        }
        if (read(src.Value) is not { } source)
        {
            report(new(src.Place, $"src: there is no template '{src.Value}'"));
            return null;
        }
        open.Add(src.Value);
        var root = Join(source);
        open.RemoveAt(open.Count - 1);
        if (root is null) return null;
        // Inside its file the root keeps the id it had by its name.
        if (include.Find("name") is not null && root.Find("id") is null && root.Find("name") is { } name) root.Attributes.Add(name with { Name = "id" });
        // The include's attributes follow the root's own, so they win later in Put. This must come
        // before RootOf grows: on a root with RootOf 1 they get Outer 1, which leads to the file
        // of the include.
        AddAttributes(include, root, 1);
        root.RootOf += include.RootOf;
        return root;
    }

    /// <summary>Appends attributes, styles first; "id.member" goes to an element inside an included template.</summary>
    private void AddAttributes(TemplateElement from, TemplateElement to, int outer)
    {
        // With the style in front, the attributes of the same element override it wherever it was
        // written. A style on an include still comes after the root's own attributes and overrides
        // those.
        if (from.Find("style") is { } style) to.Attributes.Add(style);
        foreach (var attribute in from.Attributes)
        {
            if (attribute.Name == "style" || outer > 0 && attribute.Name == "src") continue;
            if (outer > 0) AddInside(to, attribute with { Outer = attribute.Outer + to.RootOf });
            else to.Attributes.Add(attribute);
        }
    }

    /// <summary>
    /// Follows "frame.close.text" one id at a time. A name whose first part is no known id stays
    /// whole on the root, where Style may still find that it names a part of the recipe.
    /// </summary>
    private static void AddInside(TemplateElement root, TemplateAttribute attribute)
    {
        var dot = attribute.Name.IndexOf('.');
        if (dot > 0 && FindId(root, attribute.Name[..dot]) is { } inner)
            AddInside(inner, attribute with { Name = attribute.Name[(dot + 1)..], Outer = attribute.Outer + inner.RootOf });
        else root.Attributes.Add(attribute);
    }

    /// <summary>Finds an element that the file of the given root knows by this id.</summary>
    private static TemplateElement? FindId(TemplateElement root, string id)
    {
        foreach (var child in root.Children)
        {
            if (IdOf(child) == id) return child;
            // An included root can be found by the id its includer sees, but the search does not
            // go below it: the ids there belong to another file.
            if (child.RootOf == 0 && FindId(child, id) is { } found) return found;
        }
        return null;
    }

    /// <summary>
    /// An included root may carry several ids, one for each file that names it. The one with Outer
    /// equal to RootOf was written in the outermost of these files.
    /// </summary>
    private static string? IdOf(TemplateElement element)
    {
        foreach (var attribute in element.Attributes)
            if (attribute.Name == "id" && attribute.Outer == element.RootOf) return attribute.Value;
        return element.Find("name")?.Value;
    }

    /// <summary>Replaces styles by what they say and moves what belongs to parts into elements of their own.</summary>
    private void Style(TemplateElement element)
    {
        if (ComponentRegistry.Recipes.Find(element.Name) is { } recipe)
        {
            var written = element.Attributes.ToArray();
            element.Attributes.Clear();
            var parts = recipe.Parts.Select(p => (p.Name, Recipe: p.Element, Element: new TemplateElement(p.Element.Name, element.Place), p.Use, Wanted: p.Use == PartUse.Always)).ToArray();
            var types = parts.Length > 0 ? TypesOf(element, recipe, written) : [];
            // Later values replace earlier ones, so the order is defaults, then styles and
            // attributes as they were gathered.
            styles.Defaults(recipe, a => Put(a, true), report);
            foreach (var attribute in written)
            {
                if (attribute.Name == "style") styles.Expand(attribute, recipe, a => Put(a, true), report);
                else Put(attribute, false);
            }
            var place = 0;
            foreach (var part in parts)
            {
                if (!part.Wanted) continue;
                // The part "label" is named "Label". The name goes in first, so that one written
                // as "label.name" comes later and can replace it.
                part.Element.Attributes.Insert(0, new("name", char.ToUpperInvariant(part.Name[0]) + part.Name[1..], element.Place));
                element.Children.Insert(place++, part.Element);
            }

            void Put(TemplateAttribute attribute, bool fromStyle)
            {
                for (var i = 0; i < parts.Length; i++)
                {
                    if (!BelongsTo(parts[i].Name, parts[i].Recipe, attribute.Name, types, out var member)) continue;
                    parts[i].Element.Attributes.Add(attribute with { Name = member });
                    // A written attribute calls the part into being; one from a style does so only
                    // for PartUse.Styled. Values for a part that stays unwanted are gathered but
                    // dropped.
                    parts[i].Wanted |= !fromStyle || parts[i].Use == PartUse.Styled;
                    return;
                }
                // Ids are kept side by side, as each may serve a different file.
                if (attribute.Name != "id") element.Attributes.RemoveAll(a => a.Name == attribute.Name);
                element.Attributes.Add(attribute);
            }
        }
        // The parts just inserted are visited too, which expands their own recipes and styles.
        foreach (var child in element.Children) Style(child);
    }

    private static bool BelongsTo(string part, Recipe partElement, string attribute, List<Type> owner, out string member)
    {
        member = attribute;
        if (attribute.Length > part.Length && attribute[part.Length] == '.' && attribute.StartsWith(part, StringComparison.OrdinalIgnoreCase))
        {
            member = attribute[(part.Length + 1)..];
            return true;
        }
        // A bare name such as "text" goes to a part only if no type of the owner has such a member
        // and the part does. Placement stays with the owner.
        return !TemplateBuilder.IsPlacement(attribute) && !attribute.Contains('.')
            && !owner.Exists(t => TypeMembers.Of(t).Find(attribute) is not null)
            && partElement.AllTypes.Any(t => TypeMembers.Of(t).Find(attribute) is not null);
    }

    /// <summary>
    /// Counts the classes added by attribute or by Component children as the owner's, so that their
    /// members are not taken for those of a part. The attributes are passed in because Style has
    /// already cleared the element's list.
    /// </summary>
    private static List<Type> TypesOf(TemplateElement element, Recipe recipe, TemplateAttribute[] attributes)
    {
        var types = recipe.AllTypes.ToList();
        foreach (var attribute in attributes)
            if (attribute.Name == "class" && ComponentRegistry.Find(attribute.Value, out _) is { } type) types.Add(type);
        foreach (var child in element.Children)
            if (child.Name == "Component" && ComponentRegistry.Find(child.Find("type")?.Value ?? "", out _) is { } type) types.Add(type);
        return types;
    }
}

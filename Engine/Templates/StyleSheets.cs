namespace Engine;

/// <summary>
/// Named attribute sets for one kind of element each: <c>&lt;Label name="body" fontSize="16"/&gt;</c>. One without a name holds for every
/// element of its kind; <c>style</c> builds one set on others.
/// </summary>
public sealed class StyleSheets
{
    private readonly Dictionary<(string Element, string Name), TemplateElement> styles = [];

    public void Add(TemplateElement sheet, Action<TemplateProblem> report)
    {
        foreach (var style in sheet.Children)
        {
            var name = style.Find("name")?.Value ?? "";
            if (ComponentRegistry.Recipes.Find(style.Name) is null)
                report(new(style.Place, $"there is no element '{style.Name}'{Nearest.Hint(style.Name, ComponentRegistry.Recipes.Names)}"));
            if (!styles.TryAdd((style.Name, name), style))
                report(new(style.Place, $"the style '{name}' for {style.Name} stands here and at {styles[(style.Name, name)].Place}"));
            foreach (var child in style.Children) report(new(child.Place, "a style has attributes only"));
        }
    }

    /// <summary>An otherwise empty element for each style, so that styles nobody uses yet can be checked.</summary>
    internal IEnumerable<TemplateElement> Samples()
    {
        foreach (var ((element, name), style) in styles)
        {
            var sample = new TemplateElement(element, style.Place) { RootOf = 1 };
            if (name != "") sample.Attributes.Add(new("style", name, style.Place));
            yield return sample;
        }
    }

    /// <summary>What holds for every element of a kind, the kind it is based on first.</summary>
    internal void Defaults(Recipe? element, Action<TemplateAttribute> into, Action<TemplateProblem> report)
    {
        if (element is null) return;
        Defaults(element.Basis, into, report);
        if (styles.TryGetValue((element.Name, ""), out var style)) Take(style, element, into, report, 0);
    }

    internal void Expand(in TemplateAttribute names, Recipe element, Action<TemplateAttribute> into, Action<TemplateProblem> report, int depth = 0)
    {
        foreach (var name in names.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            TemplateElement? style = null;
            for (var e = element; e is not null && style is null; e = e.Basis) style = styles.GetValueOrDefault((e.Name, name));
            if (style is not null && depth < 16) Take(style, element, into, report, depth + 1);
            else if (style is not null) report(new(names.Place, $"the style '{name}' is built on itself"));
            else report(new(names.Place, $"style: {element.Name} has no style '{name}'{Nearest.Hint(name, NamesFor(element))}"));
        }
    }

    private void Take(TemplateElement style, Recipe element, Action<TemplateAttribute> into, Action<TemplateProblem> report, int depth)
    {
        if (style.Find("style") is { } basis) Expand(basis, element, into, report, depth);
        foreach (var attribute in style.Attributes)
            if (attribute.Name is not ("name" or "style")) into(attribute);
    }

    private IEnumerable<string> NamesFor(Recipe element)
    {
        for (var e = element; e is not null; e = e.Basis)
            foreach (var (kind, name) in styles.Keys)
                if (kind == e.Name && name != "") yield return name;
    }
}

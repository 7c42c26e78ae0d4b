/*
 * Converts authored text and elements into typed values and sets them on components and records.
 * Assign notes the object, scope and component that lookups start from, then the Read overloads
 * choose by type: links, lists, plain values, or records filled member by member through Assign
 * again. A value that cannot be read throws ValueException, which the nearest Assign turns into a
 * report with its place, so one bad value does not stop its neighbours. PlainValues handles the
 * types that need no scene or content. The lookup state lives in fields, so one reader handles one
 * assignment at a time.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A text is no value of the wanted type; the message says why.</summary>
internal sealed class ValueException(string message) : Exception(message);

/// <summary>Turns the texts and elements of a template into values of authored members.</summary>
internal sealed class ValueReader(ITemplateContent content, Action<TemplateProblem> report)
{
    private SceneObject item = null!;  // ids and methods are looked up from here
    /// <summary>
    /// Where "#id" is looked up; it moves outwards for a while when an attribute was written in an
    /// including file.
    /// </summary>
    private TemplateScope scope = null!;
    /// <summary>
    /// The component whose member is being set, even while a record nested in it is filled;
    /// ReadMethods passes its type to the method search.
    /// </summary>
    private SceneComponent? component;

    /// <summary>
    /// One of attribute and element must be given; the attribute is taken if both are.
    /// </summary>
    internal void Assign(SceneObject item, TemplateScope scope, SceneComponent owner, AuthoredMember member, TemplateAttribute? attribute, TemplateElement? element)
    {
        (this.item, this.scope, component) = (item, scope, owner);
        if (attribute is { } a) Assign(owner, member, a);
        else Assign(owner, member, element!);
    }

    /// <summary>Makes an asset of the class that the element names; null when there is none.</summary>
    internal DataAsset? ReadRecord(TemplateElement root)
    {
        (item, scope, component) = (SceneObject.CreateDormant(""), new TemplateScope(null), null);
        if (ComponentRegistry.FindRecord(root.Name, out var problem) is { } type) return (DataAsset)Fill(Activator.CreateInstance(type)!, root);
        report(new(root.Place, problem));
        return null;
    }

    /// <summary>
    /// An attribute with Outer 1 was written one file further out than its element, so its ids are
    /// sought one scope up. The scope is put back afterwards for the members that follow. If
    /// reading fails, Set is not reached and the member keeps its value.
    /// </summary>
    private void Assign(object owner, AuthoredMember member, in TemplateAttribute attribute)
    {
        var inner = scope;
        scope = scope.Up(attribute.Outer);
        try
        {
            member.Set(owner, Read(member.Type, attribute.Value));
        }
        catch (ValueException e)
        {
            report(new(attribute.Place, $"{attribute.Name}: {e.Message}"));
        }
        scope = inner;
    }

    /// <summary>
    /// Elements carry no Outer of their own, so the current scope holds.
    /// </summary>
    private void Assign(object owner, AuthoredMember member, TemplateElement element)
    {
        try
        {
            member.Set(owner, Read(member.Type, element));
        }
        catch (ValueException e)
        {
            report(new(element.Place, $"{element.Name}: {e.Message}"));
        }
    }

    /// <summary>
    /// The order of the tests matters: lists are split before plain values are tried, and only what
    /// PlainValues answers with null is read as a small record.
    /// </summary>
    private object? Read(Type type, string text)
    {
        if (type == typeof(string)) return text;
        if (type == typeof(ActionList)) return ReadMethods(text);
        if (IsLink(type)) return text == "" ? null : text[0] == '#' ? Reference(type, text[1..]) : Asset(type, text);
        // Each word becomes one item and an empty text an empty list. Items that need several
        // words, such as a Vector2, must therefore be written as item elements.
        if (ItemType(type) is { } itemType) 
            return MakeList(type, itemType, Array.ConvertAll(text.Split(' ', StringSplitOptions.RemoveEmptyEntries), word => Read(itemType, word)));
        if (Nullable.GetUnderlyingType(type) is { } inner) return text == "" ? null : Read(inner, text);
        return PlainValues.Read(type, text) ?? ReadParts(type, text);
    }

    private object? Read(Type type, TemplateElement element)
    {
        if (ItemType(type) is { } itemType)
        {
            foreach (var child in element.Children)
                if (child.Name != "item") report(new(child.Place, $"{element.Name}: a list holds elements named 'item', not '{child.Name}'"));
            // A child with a wrong name has been reported but is still read as an item.
            return MakeList(type, itemType, element.Children.ConvertAll(child => Read(itemType, child)));
        }
        // An element with nothing but text is read like an attribute. An empty one counts as empty
        // text for plain types, so a string becomes "", while an empty record goes on to be made
        // with its defaults.
        if (element.Attributes.Count == 0 && element.Children.Count == 0 && (element.Text != "" || PlainValues.Knows(type))) return Read(type, element.Text);
        // Links and plain values have no members to fill, and a class needs a constructor without
        // parameters. Value types can be created without one.
        if (IsLink(type) || PlainValues.Knows(type) || !type.IsValueType && type.GetConstructor(Type.EmptyTypes) is null)
            throw new ValueException($"{type.Name} is no record: write its value as text");

        return Fill(Activator.CreateInstance(type)!, element);
    }

    /// <summary>
    /// The record is passed as object, so a struct stays in one box while its members are set, and
    /// that box is returned. Children come after attributes and win if both name the same member.
    /// </summary>
    private object Fill(object record, TemplateElement element)
    {
        var members = TypeMembers.Of(record.GetType());
        foreach (var attribute in element.Attributes)
        {
            if (members.Find(attribute.Name) is { } member) Assign(record, member, attribute);
            else report(new(attribute.Place, members.Unknown(attribute.Name)));
        }
        foreach (var child in element.Children)
        {
            if (members.Find(child.Name) is { } member) Assign(record, member, child);
            else report(new(child.Place, members.Unknown(child.Name)));
        }
        // NameProblem gets the whole record, so it is asked only after attributes and children
        // have been set.
        foreach (var attribute in element.Attributes)
            if (members.Find(attribute.Name)?.NameProblem(record, attribute.Value, content) is { } problem) report(new(attribute.Place, $"{attribute.Name}: {problem}"));
        return record;
    }

    /// <summary>
    /// Interfaces count as links too, except those that a list can fill, such as
    /// IReadOnlyList&lt;T&gt;.
    /// </summary>
    private static bool IsLink(Type type) => type == typeof(Transform) || typeof(EngineObject).IsAssignableFrom(type) || type.IsInterface && ItemType(type) is null;

    private static Type? ItemType(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        // The first test takes generic classes such as List<T>, the second interfaces that a List
        // of the first type argument satisfies. Other generic types, Nullable<T> among them, give
        // null.
        return type.IsGenericType && type.IsAssignableTo(typeof(IList)) || type.IsGenericType && type.IsAssignableFrom(typeof(List<>).MakeGenericType(type.GetGenericArguments()[0]))
            ? type.GetGenericArguments()[0] : null;
    }

    private static object MakeList(Type type, Type itemType, IList items)
    {
        var array = Array.CreateInstance(itemType, items.Count);
        for (var i = 0; i < items.Count; i++) array.SetValue(items[i], i);
        // The variable's type is Array, so it reaches the constructor as one argument; typed as
        // object[] it would be spread over several. An interface gets a List<T>.
        return type.IsArray ? array : Activator.CreateInstance(type.IsInterface ? typeof(List<>).MakeGenericType(itemType) : type, array)!;
    }

    private object Reference(Type type, string id)
    {
        return PartOf(Find(id), type) ?? throw new ValueException($"'#{id}' has no {type.Name}");
    }

    /// <summary>The object that an id means; "parent" is the one above.</summary>
    private SceneObject Find(string id)
    {
        // The word "parent" is taken before the scope is asked, so an element with that id cannot
        // be reached by it.
        if (id == "parent") return item.Transform.Parent?.SceneObject ?? throw new ValueException("there is nothing above the first element");
        return scope.Find(id, out var problem) ?? throw new ValueException(problem);
    }

    /// <summary>
    /// The first component that fits wins, in the order of Components; null when none does.
    /// </summary>
    private static object? PartOf(SceneObject item, Type type)
    {
        if (type == typeof(SceneObject)) return item;
        if (type == typeof(Transform)) return item.Transform;
        foreach (var component in item.Components)
            if (type.IsInstanceOfType(component)) return component;
        return null;
    }

    private object? Asset(Type type, string name)
    {
        var byAddress = name[0] == '@';
        if (byAddress) name = name[1..];
        // A component's type asks for a template that begins with such a component.
        var isTemplate = type == typeof(Transform) || type.IsInterface || type.IsAssignableTo(typeof(SceneComponent));
        // Templates are stored as SceneObject, so content is asked for that and the wanted
        // component is picked from the result below.
        if (!content.Find(isTemplate ? typeof(SceneObject) : type, name, byAddress, out var asset))
        {
            var kind = isTemplate || type == typeof(SceneObject) ? "template" : type.Name;
            // Tells a name that exists with another type from one that does not exist; only the
            // latter gets a hint of similar names.
            throw new ValueException(content.AssetNames.Contains(name) ? $"'{name}' is no {kind}" : $"there is no {kind} '{name}'{Nearest.Hint(name, content.AssetNames)}");
        }
        // A SceneObject asked for as such is returned whole, and so is whatever Find gave that is
        // no template, null included.
        if (!isTemplate || asset is not SceneObject template) return asset;
        return PartOf(template, type) ?? throw new ValueException($"the template '{name}' has no {type.Name}");
    }

    /// <summary>
    /// Reads words such as "#frame.door.Open Close" into one list, in their order. Components must
    /// already be on their objects to be found. One word that fails throws, so the member gets no
    /// partial list.
    /// </summary>
    private ActionList ReadMethods(string text)
    {
        var list = new ActionList();
        var control = component!.GetType();
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // The last dot parts the method from the id path: "#frame.door.Open" looks up
            // "frame.door" and binds "Open".
            var dot = word.LastIndexOf('.');
            if (word[0] == '#' && dot > 0)
            {
                var target = Find(word[1..dot]);
                if (!Bind(target, word[(dot + 1)..])) throw new ValueException($"'{word[..dot]}' has no method '{word[(dot + 1)..]}'{Suggest(target, word[(dot + 1)..])}");
                continue;
            }
            var above = item;
            while (above is not null && !Bind(above, word)) above = above.Transform.Parent?.SceneObject;
            if (above is null) throw new ValueException($"neither this object nor one above it has a method '{word}'{Suggest(item, word)}");
        }
        return list;

        // Adds the method of the first component that has one and stops there, so one word gives
        // at most one entry for an object.
        bool Bind(SceneObject target, string name)
        {
            foreach (var c in target.Components)
            {
                if (ActionList.FindMethod(c.GetType(), name, control) is not { } method) continue;
                list.Add(c, method);
                return true;
            }
            return false;
        }

        string Suggest(SceneObject from, string name)
        {
            var names = new HashSet<string>();
            for (var t = from.Transform; t is not null; t = t.Parent)
                foreach (var c in t.SceneObject.Components)
                    foreach (var method in c.GetType().GetMethods())
                        if (ActionList.FindMethod(c.GetType(), method.Name, control) is not null) names.Add(method.Name);
            // The search also covers objects above, so it can find the very name that the target
            // lacks; hinting at the same word would help nobody.
            return names.Contains(name) ? "" : Nearest.Hint(name, names);
        }
    }

    /// <summary>A small record in the order of its parts: an anchor as "#page 1 -16", a rectangle as "0 0 20 10".</summary>
    private object ReadParts(Type type, string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (type.IsValueType)
        {
            // The first public constructor with as many parameters as there are words is used: "0
            // 0 20 10" needs one with four. Each word is read by its parameter's type, so "#page"
            // can become a link. A word that fails throws at once, without trying another
            // constructor.
            foreach (var constructor in type.GetConstructors())
            {
                var parameters = constructor.GetParameters();
                if (parameters.Length != words.Length || parameters.Length == 0) continue;
                var parts = new object?[words.Length];
                for (var i = 0; i < parts.Length; i++) parts[i] = Read(parameters[i].ParameterType, words[i]);
                return constructor.Invoke(parts);
            }
        }
        throw new ValueException($"'{text}' is no {type.Name}");
    }
}

/// <summary>Values that stand for themselves.</summary>
internal static class PlainValues
{
    /// <summary>
    /// Keep this in step with Read. The one difference is string, which ValueReader answers before
    /// it asks here.
    /// </summary>
    internal static bool Knows(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(Curve) || type == typeof(Color) || type == typeof(Vector2) || type == typeof(Vector3)
        || type == typeof(Vector4) || type == typeof(Quaternion);

    /// <summary>Reads a number, a name of an enumeration, a colour or a vector; null for any other type.</summary>
    internal static object? Read(Type type, string text)
    {
        if (type.IsEnum) return ReadEnum(type, text);
        if (type == typeof(bool)) return text switch { "true" => true, "false" => false, _ => throw new ValueException($"'{text}' is neither true nor false") };
        // The '#' is required even for a text that TryParse would accept without it.
        if (type == typeof(Color)) return Color.TryParse(text, out var color) && text[0] == '#' ? color : throw new ValueException($"'{text}' is no colour like #RRGGBB or #RRGGBBAA");
        // The pattern "is var n" matches whatever Numbers returns and only names it; a wrong count
        // has thrown before.
        if (type == typeof(Vector2)) return Numbers(text, 2) is var n ? new Vector2(n[0], n[1]) : default;
        if (type == typeof(Vector3)) return Numbers(text, 3) is var n ? new Vector3(n[0], n[1], n[2]) : default;
        if (type == typeof(Vector4)) return Numbers(text, 4) is var n ? new Vector4(n[0], n[1], n[2], n[3]) : default;
        // A rotation is written as three angles, not as the four parts of a quaternion.
        if (type == typeof(Quaternion)) return Numbers(text, 3) is var n ? Turns.FromAngles(new Vector3(n[0], n[1], n[2])) : default;
        if (type == typeof(Curve)) return ReadCurve(text);
        if (!type.IsPrimitive) return null;
        try
        {
            // The invariant culture makes "1.5" mean the same on every computer. For an int it is
            // a FormatException, and 300 for a byte an OverflowException; both become a message.
            return ((IConvertible)text).ToType(type, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw new ValueException(type == typeof(float) || type == typeof(double) ? $"'{text}' is no number" : $"'{text}' is no whole number that fits");
        }
    }

    private static Curve ReadCurve(string text)
    {
        try
        {
            return Curve.Parse(text);
        }
        catch (FormatException e)
        {
            // Assign catches only ValueException, so the parser's error is passed on as one to be
            // reported with its place.
            throw new ValueException(e.Message);
        }
    }

    private static object ReadEnum(Type type, string text)
    {
        long value = 0;
        // A text without words is tried as it is, so that it fails below instead of passing as
        // zero.
        foreach (var word in text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries) is { Length: > 0 } words ? words : [text])
        {
            // Enum.TryParse also takes numbers, so a word must begin with a letter or an
            // underscore; "3" is refused.
            if (word.Length == 0 || !char.IsLetter(word[0]) && word[0] != '_' || !Enum.TryParse(type, word, ignoreCase: true, out var part))
                throw new ValueException($"{type.Name} has no '{word}'{Nearest.Hint(word, Enum.GetNames(type))}");
            if (!type.IsDefined(typeof(FlagsAttribute), false)) return part!;
            // Flags are joined bit by bit: names worth 1 and 4 give 5, which ToObject turns back
            // into the enumeration.
            value |= Convert.ToInt64(part);
        }
        return Enum.ToObject(type, value);
    }

    /// <summary>
    /// Gives exactly count numbers or throws; runs of blanks count as one.
    /// </summary>
    private static float[] Numbers(string text, int count)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[count];
        if (words.Length != count) throw new ValueException($"'{text}' should be {count} numbers");
        for (var i = 0; i < count; i++)
            if (!float.TryParse(words[i], CultureInfo.InvariantCulture, out numbers[i])) throw new ValueException($"'{words[i]}' is no number");
        return numbers;
    }
}

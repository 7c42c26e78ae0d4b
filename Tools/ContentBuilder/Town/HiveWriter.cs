/*
 * Turns the things of the town, read from YAML, into the JSON objects of their models and checks
 * them on the way. Write walks a thing and its children; Fill goes through the lines of one
 * object, and Read picks a reader by the member's type, which may come back to Read or Fill for
 * what lies deeper. A refused value is reported and left out, so that reading goes on and one run
 * finds many mistakes. Texts, places and faults are gathered beside the JSON, under the path of
 * the thing being read.
 */
using System.Collections;
using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Engine;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>Writes things in the form that the game reads, and checks each word of them against its classes and the other things.</summary>
sealed class HiveWriter(IReadOnlyDictionary<string, Thing> things, Func<string, IReadOnlySet<string>?> spritesOf, IReadOnlySet<string> knownTexts, Problems problems)
{
    const string TextPrefix = "ID_Text_", None = "None";
    static readonly string[] ownMembers = ["name", "nestedData"];

    /// <summary>
    /// The member is a path inside the thing, like "Rewards[0].Amount". Fill, ReadList and ReadMap
    /// enter it before they read the value, so a refused value has its place, too.
    /// </summary>
    readonly Dictionary<(string Thing, string Member), Place> places = [];
    /// <summary>
    /// The thing whose lines are being read; ids, places and reports go by it. Write and the public
    /// Fill and Read set it first, and nothing sets it back afterwards.
    /// </summary>
    Thing thing = null!;

    /// <summary>English strings by id, but for the names and descriptions of things.</summary>
    public Dictionary<string, string> Texts { get; } = [];
    /// <summary>The thing that each of them belongs to.</summary>
    public Dictionary<string, string> Speakers { get; } = [];
    /// <summary>What was written, by path.</summary>
    public Dictionary<string, JObject> Models { get; } = [];
    /// <summary>
    /// Paths of the things that a report was made for; their models may lack members.
    /// </summary>
    public HashSet<string> Faulty { get; } = [];

    /// <summary>Where a member was written; the nearest line above it when it was not.</summary>
    public Place PlaceOf(string path, string member)
    {
        // Cuts the last step off until a place is known: "A[1].B", "A[1]", "A". A single word has
        // neither dot nor bracket, so -1 becomes 0 and the empty rest ends the loop.
        for (; member != ""; member = member[..Math.Max(member.LastIndexOfAny(['.', '[']), 0)])
            if (places.TryGetValue((path, member), out var place)) return place;
        return things.TryGetValue(path, out var whole) ? whole.Place : default;
    }

    public JObject Write(Thing written)
    {
        thing = written;
        // The model is entered before it is filled, so a faulty thing has one as well.
        var node = Models[written.Path] = [];
        if (written.Kind is { } tag && TypeOf(written) is { } type)
        {
            // Must come before Fill and before the children are written: it moves children that
            // are really members of the class into Lines, and they would end up in nestedData
            // otherwise.
            written.TakeMembers(type);
            node["$type"] = tag;
            node["name"] = written.Name;
            Fill(node, type, written.Lines, "", written.Name, written.Place);
        }
        else
        {
            // A thing of unknown kind still gets its name and its children, so mistakes further
            // down are found in the same run.
            if (written.Kind is { } wrong) Report(written.Place, $"there is no kind !{wrong}{Nearest.Hint(wrong, TypeTags.All)}", ProblemCode.UnknownReference);
            node["name"] = written.Name;
        }
        // Comes last because writing a child sets the field thing to that child: a report on this
        // thing's own lines after it would go to the wrong path.
        if (written.Children.Count > 0) node["nestedData"] = new JObject(written.Children.Select(child => new JProperty(child.Name, Write(child))));
        return node;
    }

    /// <summary>Reads the members of an object that is no thing of the town.</summary>
    public void Fill(Thing owner, JObject to, Type type, IEnumerable<Line> lines)
    {
        thing = owner;
        Fill(to, type, lines, "", owner.Name, owner.Place);
    }

    public JToken? Read(Thing owner, YamlNode node, Type type)
    {
        thing = owner;
        return Read(type, node, "", []);
    }

    void Say(string id, string text) => (Texts[id], Speakers[id]) = (text, thing.Path);

    static Type? TypeOf(Thing thing) => thing.Kind is { } tag ? TypeTags.Find(tag) : null;

    void Report(Place place, string text, ProblemCode code = ProblemCode.WrongValue)
    {
        problems.Add(code, place, text);
        Faulty.Add(thing.Path);
    }

    /// <summary>
    /// Returns null so that a reader can report and give up in one expression; whoever called it
    /// then leaves the value out.
    /// </summary>
    JToken? Fail(Place at, string text, ProblemCode code = ProblemCode.WrongValue)
    {
        Report(at, text, code);
        return null;
    }

    JToken? Fail(YamlNode at, string text, ProblemCode code = ProblemCode.WrongValue) => Fail(thing.At(at), text, code);

    /// <param name="at">The object's place in the thing; empty for the thing itself.</param>
    /// <param name="name">What its texts and picture are called by.</param>
    void Fill(JObject to, Type type, IEnumerable<Line> lines, string at, string name, Place place)
    {
        // These are the properties as Json.NET sees them, so a key must match the JSON name in
        // upper and lower case, not the name in C#. The type must be one that the resolver treats
        // as an object, or the cast throws.
        var members = ((JsonObjectContract)Stored.Json.Settings.ContractResolver!.ResolveContract(type)).Properties;
        bool named = false, described = false, pictured = false;
        Place? lent = null;  // names a picture that something else has brought
        foreach (var (key, value, where) in lines)
        {
            // On the thing itself "name" is never a member: Write has set it already, and the word
            // means the shown name here. In an object further down a member of that name goes
            // first.
            var member = members.FirstOrDefault(m => m.PropertyName == key && !m.Ignored && (at != "" || !ownMembers.Contains(key)));
            // A record may have a member of its own that is called "name".
            if (member is null) switch (key)
            {
                case Thing.NameText:
                case Thing.AboutText:
                    if (key == Thing.NameText) named = true;
                    else described = true;
                    // The thing's own name and description are only checked here. For an object
                    // inside it they become strings: "about" of Blade in the thing Items.Sword
                    // gets the id ID_Text_Items.Sword.Blade.Description.
                    if (value is not YamlScalarNode { Value.Length: > 0 }) Report(where, $"{key}: here stands a text");
                    else if (at != "") Say($"{TextPrefix}{thing.Path}.{name}{(key == Thing.AboutText ? ".Description" : "")}", ((YamlScalarNode)value).Value!);
                    continue;
                case Thing.Picture:
                    pictured = true;
                    continue;
                case Thing.Stock:  // not the model's: see StockWriter
                    continue;
            }
            if (member is null)
            {
                var known = members.Where(m => !m.Ignored).Select(m => m.PropertyName!).Except(ownMembers).Concat([Thing.NameText, Thing.AboutText, Thing.Picture]);
                Report(where, $"{Called(type)} has no {key}{Nearest.Hint(key, known)}", ProblemCode.UnknownReference);
                continue;
            }
            if (key == "SpriteName") lent = where;
            var path = at == "" ? key : $"{at}.{key}";
            places[(thing.Path, path)] = where;
            // A null has been reported already, and the member stays out of the JSON.
            if (Read(member.PropertyType!, value, path, member.AttributeProvider!.GetAttributes(true)) is { } read) to[key] = read;
        }

        // Without a sprite of its own the object goes by its name, and without a collection by the
        // one that belongs to the thing.
        var sprite = to.Value<string>("SpriteName") is { Length: > 0 } own ? own : name;
        var collection = to.Value<string>("SpriteCollectionName") is { Length: > 0 } given ? given : TownPictures.CollectionOf(thing);
        // With a picture line the names are filled in where the class has such members. Without
        // one, a SpriteName that was written must exist in the collection, unless UseBundle is set
        // or the collection's sprites are not known.
        if (pictured && thing.Hive != TownPictures.ItemHive)  // items find theirs by themselves
        {
            if (members.Contains("SpriteName")) to["SpriteName"] = sprite;
            if (members.Contains("SpriteCollectionName")) to["SpriteCollectionName"] = collection;
        }
        else if (!pictured && lent is { } line && !to.Value<bool>("UseBundle") && spritesOf(collection) is { } drawn && !drawn.Contains(sprite))
            Report(line, $"{collection} has no picture {sprite}{Nearest.Hint(sprite, drawn)}", ProblemCode.UnknownReference);
        if (type.GetCustomAttribute<ShownAttribute>() is not { } shown) return;
        var missing = new List<string>();
        if (shown.Name && !named) missing.Add(Thing.NameText);
        if (shown.About && !described) missing.Add(Thing.AboutText);
        // A picture that exists under the sprite's name will do in place of the line. A collection
        // that spritesOf does not know counts as having none, so the picture is missing then.
        if (shown.Picture && !pictured && spritesOf(collection)?.Contains(sprite) != true) missing.Add(Thing.Picture);
        if (missing.Count > 0) Report(place, $"{(at == "" ? thing.Path : name)} has no {string.Join(", no ", missing)}", ProblemCode.UnknownReference);
    }

    JToken? Read(Type type, YamlNode node, string at, IEnumerable<Attribute> marks)
    {
        // A nullable type is read like the type inside it. Texts, maps, lists and single values
        // are settled first; what passes these tests is an object, written as a short form or as
        // lines.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return node is YamlScalarNode { Value: { } line } ? ReadText(line, thing.At(node), at, marks) : Fail(node, "here stands a text");
        if (typeof(IDictionary).IsAssignableFrom(type)) return ReadMap(type, node, at, marks);
        // The element type of an array is known directly; for other lists it comes from IList<T>.
        if (type.IsArray || typeof(IList).IsAssignableFrom(type)) return ReadList(type.GetElementType() ?? Arguments(type, typeof(IList<>))[0], node, at, marks);
        if (type.IsPrimitive || type.IsEnum) return node is YamlScalarNode { Value: { } word } ? ReadValue(type, word, thing.At(node), marks) : Fail(node, $"here stands {Called(type)}");
        var (tag, written) = (Thing.TagOf(node), "");
        if (tag is not null)
        {
            if (KindOf(tag, type) is not ({ } kind, { } name)) return Fail(node, $"!{tag} is no {Called(type)}{Nearest.Hint(tag, KindsOf(type))}", ProblemCode.UnknownReference);
            // The class is written down only where it differs from the declared type, since the
            // reader of the JSON can't tell it from the member then.
            if (kind != type) written = name;
            type = kind;
        }
        if (node is YamlScalarNode { Value: { } text }) return Named(ReadShortForm(type, text, node, at) as JObject);
        if (node is not YamlMappingNode mapping) return Fail(node, $"here stands {Called(type)}: lines that describe it");

        // Checked after the tag has replaced the type: a tag that names a concrete class passes,
        // while a missing one leaves the abstract class.
        if (type.IsAbstract) return Fail(node, $"which kind of {Called(type)} this is must stand before it, like !Name");
        var lines = mapping.Children.Select(pair => new Line(((YamlScalarNode)pair.Key).Value ?? "", pair.Value, thing.At(pair.Key))).ToList();
        // A line "Name" decides what the object's texts and picture are called by; without it the
        // last word of its path does.
        var called = lines.Find(line => line.Key == "Name")?.Value is YamlScalarNode { Value: { } own } ? own : TownPictures.LastWord(at);
        // The $type goes in before the members, as Json.NET by default expects it at the start of
        // an object.
        var result = Named([])!;
        Fill(result, type, lines, at, called, thing.At(node));
        return result;

        JObject? Named(JObject? read)
        {
            if (written != "") read?.AddFirst(new JProperty("$type", written));
            return read;
        }
    }

    // Quests name a kind by its class, without the last word. Conditions can stand among tasks, so of two with one name the task is meant there.
    static readonly string[] endings = ["", "Task", "Condition", "MiniQuest"];

    /// <summary>
    /// Tries the tag as it stands and then with each ending, and takes the first class that fits
    /// the wanted type. So "Visit" finds VisitCondition where a condition is wanted, even if there
    /// is a VisitTask. Gives two nulls when none fits.
    /// </summary>
    static (Type?, string?) KindOf(string tag, Type type) =>
        endings.Select(ending => tag + ending).FirstOrDefault(name => TypeTags.Find(name) is { } kind && type.IsAssignableFrom(kind)) is { } found ? (TypeTags.Find(found), found) : default;

    /// <summary>
    /// Cuts the ending off again, so that a hint shows the short word that KindOf takes.
    /// </summary>
    static IEnumerable<string> KindsOf(Type type) => TypeTags.All.Where(tag => type.IsAssignableFrom(TypeTags.Find(tag)))
        .Select(tag => endings.Skip(1).FirstOrDefault(ending => tag.EndsWith(ending, StringComparison.Ordinal)) is { } ending ? tag[..^ending.Length] : tag);

    JToken? ReadText(string text, Place place, string at, IEnumerable<Attribute> marks)
    {
        foreach (var mark in marks)
        {
            // An empty text and None point at nothing and pass unchecked.
            if (mark is PathToAttribute path && text is not ("" or None))
            {
                if (!things.TryGetValue(text, out var target)) return Fail(place, $"there is no {text}{Nearest.Hint(text, things.Keys)}", ProblemCode.UnknownReference);
                // A target without a known class has the type null, for which IsAssignableFrom is
                // false, so it is refused here, too.
                if (TypeOf(target) is var type && !path.Type.IsAssignableFrom(type))
                    return Fail(place, $"{text} is {(type is null ? "a group" : Called(type))}, not {Called(path.Type)}", ProblemCode.UnknownReference);
            }
            if (mark is TextIdAttribute)
            {
                // Text without the prefix is the English wording itself: it is stored under an id
                // made of its path, and the id goes into the model. "Steps[0].TitleID" in
                // Quests.Intro gives ID_Text_Quests.Intro.Steps0.Title. With the prefix it is an
                // id and must exist.
                if (!text.StartsWith(TextPrefix))
                {
                    var id = $"{TextPrefix}{thing.Path}.{(at.EndsWith("ID") ? at[..^2] : at).Replace("[", "").Replace("]", "")}";
                    Say(id, text);
                    return id;
                }
                if (!knownTexts.Contains(text)) return Fail(place, $"there is no text {text}{Nearest.Hint(text, knownTexts)}", ProblemCode.UnknownReference);
            }
        }
        return text;
    }

    JToken? ReadValue(Type type, string text, Place place, IEnumerable<Attribute> marks)
    {
        if (type.IsEnum)
        {
            // The names are compared first because Enum.Parse would also take numbers and lists
            // with commas. The model gets the number of the value.
            return Enum.GetNames(type).Contains(text) ? Convert.ToInt64(Enum.Parse(type, text), CultureInfo.InvariantCulture)
                : Fail(place, $"{Called(type)} has no {text}{Nearest.Hint(text, Enum.GetNames(type))}", ProblemCode.UnknownReference);
        }
        if (marks.OfType<DayAttribute>().Any())
        {
            // Year 4 is a leap year, so 02-29 is a day of every year; 0001-01 has 31 days, enough
            // for any day of a month.
            var full = text.Length switch { 2 => "0001-01-" + text, 5 => "0004-" + text, _ => text };  // every month, every year
            // The result is in milliseconds since 0001-01-01: "01" gives 0 and "02" gives
            // 86400000.
            return DateOnly.TryParseExact(full, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
                ? day.ToDateTime(default).Ticks / TimeSpan.TicksPerMillisecond : Fail(place, $"{text} is no day like 2026-12-01, 12-01 or 01");
        }
        if (type == typeof(bool)) return text is "true" or "false" ? text == "true" : Fail(place, $"{text} is neither true nor false");
        var isWhole = type != typeof(float) && type != typeof(double);
        var percent = !isWhole && text.EndsWith('%');
        // A per cent sign is cut off for fractions only, so "5%" for a whole number fails to
        // parse. "3.0" passes as whole, "3.5" does not.
        if (!decimal.TryParse(percent ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) || isWhole && number != decimal.Truncate(number))
            return Fail(place, $"{text} is no {(isWhole ? "whole number" : "number")}");
        // Comes before the ranges, which therefore hold for the share: "25%" is checked as 0.25.
        if (percent) number /= 100;
        // Both ends belong to the range. The marks of a list or map are handed down to its values,
        // so a range on the member holds for each of them.
        foreach (var range in marks.OfType<RangeAttribute>())
        {
            var (least, most) = (Convert.ToDouble(range.Minimum, CultureInfo.InvariantCulture), Convert.ToDouble(range.Maximum, CultureInfo.InvariantCulture));
            if ((double)number < least) return Fail(place, $"{text} is too small: {range.Minimum} is the least");
            if ((double)number > most) return Fail(place, $"{text} is too large: {range.Maximum} is the most");
        }
        return isWhole ? new JValue((long)number) : new JValue((double)number);
    }

    JArray? ReadList(Type element, YamlNode node, string at, IEnumerable<Attribute> marks)
    {
        if (node is not YamlSequenceNode list)
        {
            Fail(node, "here stands a list: [ one, another ]");
            return null;
        }
        var result = new JArray();
        for (var i = 0; i < list.Children.Count; i++)
        {
            var path = $"{at}[{i}]";
            // The path counts the items as written. A refused item is missing from the result, so
            // those after it move up there while their paths stay.
            places[(thing.Path, path)] = thing.At(list.Children[i]);
            if (Read(element, list.Children[i], path, marks) is { } item) result.Add(item);
        }
        return result;
    }

    JObject? ReadMap(Type type, YamlNode node, string at, IEnumerable<Attribute> marks)
    {
        if (node is not YamlMappingNode map)
        {
            Fail(node, "here stands a map: { key: value }");
            return null;
        }
        // Taken from the generic interface, so a class derived from a dictionary works as well.
        var (key, value) = Arguments(type, typeof(IDictionary<,>)) is [var k, var v] ? (k, v) : default;
        var result = new JObject();
        foreach (var (word, content) in map.Children)
        {
            var text = ((YamlScalarNode)word).Value!;
            // Keys are texts in JSON: a member of an enumeration goes by its name.
            if (key != typeof(string) && ReadValue(key, text, thing.At(word), []) is null) continue;
            var path = $"{at}.{text}";
            places[(thing.Path, path)] = thing.At(word);
            if (Read(value, content, path, marks) is { } item) result[text] = item;
        }
        return result;
    }

    JToken? ReadShortForm(Type type, string text, YamlNode node, string at)
    {
        // The mark is not inherited: a derived class needs its own to be written in short.
        if (type.GetCustomAttribute<WrittenAsAttribute>(false) is not { } form) return Fail(node, $"here stands {Called(type)}: lines that describe it");
        // The inner group keeps a pattern with alternatives whole: in "a|b" the anchors would
        // otherwise bind to one side each.
        if (Regex.Match(text, $"^(?:{form.Pattern})$") is not { Success: true } match) return Fail(node, $"\"{text}\" should look like \"{form.Example}\"");
        var members = ((JsonObjectContract)Stored.Json.Settings.ContractResolver!.ResolveContract(type)).Properties;
        var result = new JObject();
        // Each group is named after the JSON member that it fills, so a pattern may have no
        // unnamed capturing group: its number would find no member. Group "0" is the whole match,
        // and a group that took no part leaves its member out.
        foreach (var group in match.Groups.Values.Where(g => g.Success && g.Name != "0"))
        {
            var member = members.GetProperty(group.Name, StringComparison.Ordinal)!;
            var marks = member.AttributeProvider!.GetAttributes(true);
            // A member whose class has a short form, too, is matched again by its own pattern,
            // with the group's text as the whole.
            var read = member.PropertyType == typeof(string) ? ReadText(group.Value, thing.At(node), at, marks)
                : member.PropertyType!.IsDefined(typeof(WrittenAsAttribute), false) ? ReadShortForm(member.PropertyType, group.Value, node, at)
                : ReadValue(member.PropertyType, group.Value, thing.At(node), marks);
            if (read is not null) result[group.Name] = read;
        }
        return result;
    }

    /// <summary>
    /// GetInterfaces leaves out the type itself, which is appended in case it is the wanted
    /// interface. First throws when nothing fits, so callers test for a list or map before.
    /// </summary>
    static Type[] Arguments(Type type, Type generic) =>
        type.GetInterfaces().Append(type).First(i => i.IsGenericType && i.GetGenericTypeDefinition() == generic).GetGenericArguments();

    static string Called(Type type) => type.Name;
}

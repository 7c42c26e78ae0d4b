using System.Text.RegularExpressions;

namespace Larkmoor.HiddenObject;

/// <summary>
/// Which of a room's pictures a round plays. Pictures whose names begin alike show the same thing, and only one of them is played; so it is with
/// pictures that lie over one another.
/// </summary>
public static class HOSelections
{
    private static readonly Regex RegexName = new(@"\D+");

    /// <summary>What a picture's variants have in common: the name up to the first number.</summary>
    public static string GetShortName(string name) => ShortName(name).ToString();

    private static ReadOnlySpan<char> ShortName(string name)
    {
        foreach (var match in RegexName.EnumerateMatches(name)) return name.AsSpan(match.Index, match.Length);
        return name;
    }

    /// <summary>The pairs, in both orders, of which one covers at least such a share of the other.</summary>
    public static List<(HOVisualObject, HOVisualObject)> GetIntersectionsPairs(IReadOnlyList<HOVisualObject> variants, float fraction)
    {
        var pairs = new List<(HOVisualObject, HOVisualObject)>();
        var bounds = variants.Select(static v => v.SceneObject.Get<Collider>()?.Bounds ?? default).ToArray();
        for (var a = 0; a < bounds.Length; a++)
            for (var b = 0; b < bounds.Length; b++)
            {
                if (a == b || !bounds[a].IntersectsBoundsAs2D(bounds[b])) continue;
                var common = bounds[a].AreaOfIntersectBounds2D(bounds[b]);
                if (common >= fraction * bounds[a].AreaOfBounds2D() || common >= fraction * bounds[b].AreaOfBounds2D()) pairs.Add((variants[a], variants[b]));
            }
        return pairs;
    }

    public static bool IsObjectDeprecatedByPair(HOVisualObject variant, List<HOVisualObject> chosen, List<(HOVisualObject, HOVisualObject)> pairs)
    {
        foreach (var (a, b) in pairs)
            if (a == variant && chosen.Contains(b) || b == variant && chosen.Contains(a)) return true;
        return false;
    }

    public static bool IsObjectDeprecatedByName(HOVisualObject variant, List<HOVisualObject> chosen)
    {
        foreach (var other in chosen)
            if (IsSameThing(variant, other)) return true;
        return false;
    }

    public static bool IsObjectDeprecated(HOVisualObject variant, List<HOVisualObject> chosen, List<(HOVisualObject, HOVisualObject)> pairs) =>
        IsObjectDeprecatedByName(variant, chosen) || IsObjectDeprecatedByPair(variant, chosen, pairs);

    private static bool IsSameThing(HOVisualObject a, HOVisualObject b) => ShortName(a.SceneObject.Name).SequenceEqual(ShortName(b.SceneObject.Name));

    /// <summary>Fills a list up to <paramref name="count"/> with candidates that go with it. Where pairs are sought, each brings another variant along.</summary>
    public static void AddObjects(int count, List<(HOVisualObject, HOVisualObject)> pairs, List<HOVisualObject> chosen, int[] order, List<HOVisualObject> candidates)
    {
        var pairwise = HOController.Plays(SceneAndGUIModifier.SceneModifier.HOPairGame);
        for (var i = 0; i < order.Length && chosen.Count < count; i++)
        {
            var variant = candidates[order[i]];
            if (chosen.Contains(variant) || IsObjectDeprecated(variant, chosen, pairs)) continue;
            chosen.Add(variant);
            if (!pairwise) continue;
            if (chosen.Count < count && FindPartner(variant, i + 1) is { } partner) chosen.Add(partner);
            else chosen.Remove(variant);
        }

        HOVisualObject? FindPartner(HOVisualObject variant, int from)
        {
            for (var j = from; j < order.Length; j++)
                if (candidates[order[j]] is var other && IsSameThing(variant, other) && !IsObjectDeprecatedByPair(other, chosen, pairs)) return other;
            return null;
        }
    }

    /// <summary>Chooses what is played.</summary>
    /// <param name="used">What was found in earlier rounds.</param>
    /// <param name="usedShare">The share of that which may come again.</param>
    /// <param name="everFound">Names of all that was ever found in the room.</param>
    public static List<HOVisualObject> GeneratePlayableObjects(HOGameActivator activator, int count, List<HOVisualObject> used, float usedShare,
        List<(HOVisualObject, HOVisualObject)> pairs, int group, List<string> everFound)
    {
        var pairwise = HOController.Plays(SceneAndGUIModifier.SceneModifier.HOPairGame);
        var result = GetForced(activator, group);
        if (count == HOController.Instance.HOSettings.MaxItemsCount) Randomizer.RandomizeList(result);
        if (pairwise) AddPartners(result);
        if (result.Count > count) result.RemoveRange(count, result.Count - count);

        var keptOut = Randomizer.CreateRandomOrder(0, used.Count).Take((int)((1 - usedShare) * used.Count)).Select(i => used[i]).ToHashSet();
        var all = activator.HOVisualObjects;
        var pool = all.FindAll(v => !keptOut.Contains(v));
        AddObjects(count, pairs, result, Randomizer.CreateRandomOrder(0, pool.Count), pool);
        if (result.Count < count) AddObjects(count, pairs, result, Randomizer.CreateRandomOrder(0, all.Count), all);
        if (!pairwise) Randomizer.RandomizeList(result);
        PutFoundFirst(result, everFound, pairwise ? 2 : 1);
        return result;
    }

    /// <summary>What the design wants to be played by now.</summary>
    private static List<HOVisualObject> GetForced(HOGameActivator activator, int group)
    {
        var play = HOController.Instance.GetHOCompletedCount() + 1;
        var settings = HOController.Instance.LocationModel?.GetItemSettings(group) ?? [];
        var forced = new List<HOVisualObject>();
        foreach (var entry in settings.Where(static s => !s.Disabled).OrderByDescending(static s => s.LocationPlayCount))
        {
            if (play < entry.LocationPlayCount || activator.HOObjects.Find(o => o.SceneObject.Name == entry.Name) is not { } thing) continue;
            var variants = thing.GetVisualObjects();
            var wanted = entry.Variant.Length > 0 && play < entry.LocationPlayCount + entry.RepeatCount
                ? variants.Find(v => v.SceneObject.Name == entry.Name + entry.Variant)
                : null;
            if ((wanted ?? Randomizer.GetRandomElement(variants)) is { } variant) forced.Add(variant);
        }
        return forced;
    }

    /// <summary>Gives each another variant of its object; what has none cannot be played in pairs.</summary>
    private static void AddPartners(List<HOVisualObject> forced)
    {
        for (var i = forced.Count - 1; i >= 0; i--)
        {
            var others = new List<HOVisualObject>();
            forced[i].Transform.Parent!.SceneObject.AllBelow(others);
            others.Remove(forced[i]);
            if (Randomizer.GetRandomElement(others) is { } partner) forced.Insert(i + 1, partner);
            else forced.RemoveAt(i);
        }
    }

    /// <summary>Moves things that were never found before to the end. Pairs stay together, and the order is kept otherwise.</summary>
    private static void PutFoundFirst(List<HOVisualObject> result, List<string> everFound, int step)
    {
        var never = new List<HOVisualObject>();
        for (var i = 0; i + step <= result.Count;)
        {
            var unit = result.GetRange(i, step);
            if (unit.TrueForAll(v => everFound.Contains(v.SceneObject.Name)))
            {
                i += step;
                continue;
            }
            never.AddRange(unit);
            result.RemoveRange(i, step);
        }
        result.AddRange(never);
    }

    /// <summary>Chooses what else lies in the room, and cannot be found.</summary>
    public static List<HOVisualObject> GenerateUnActiveObjects(HOGameActivator activator, int count, List<HOVisualObject> playable,
        List<(HOVisualObject, HOVisualObject)> pairs)
    {
        var (all, scenery) = (activator.HOVisualObjects, new List<HOVisualObject>());
        foreach (var i in Randomizer.CreateRandomOrder(0, all.Count))
        {
            if (scenery.Count >= count) break;
            if (!IsObjectDeprecated(all[i], scenery, pairs) && !IsObjectDeprecated(all[i], playable, pairs)) scenery.Add(all[i]);
        }
        return scenery;
    }

    public static HOVisualObject? GetHOVisualFromHOGameByName(HOGameActivator activator, string name) =>
        activator.HOVisualObjects.Find(v => v.SceneObject.Name == name);
    public static SceneObject? GetGameObjectFromHOGameByName(HOGameActivator activator, string name) => GetHOVisualFromHOGameByName(activator, name)?.SceneObject;

    /// <summary>Names that the room does not have are left out.</summary>
    public static List<HOVisualObject> GetHOVisualsFromStringList(HOGameActivator activator, List<string> names) =>
        [.. names.Select(name => GetHOVisualFromHOGameByName(activator, name)).OfType<HOVisualObject>()];

    /// <summary>Numbers between blanks, commas, points and hyphens; 0 for what is none.</summary>
    public static List<int> GetIntSequenceFromString(string text) =>
        [.. text.Split(' ', ',', '.', '-').Select(static piece => int.TryParse(piece, out var number) ? number : 0)];
}

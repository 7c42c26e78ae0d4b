namespace ContentBuilder;

/// <summary>What can be worn must be drawn: each piece has a skin of its name on the figure that its path names.</summary>
static class Wardrobe
{
    const string Group = "Items.Clothes.";

    public static void Check(IEnumerable<Thing> things, IReadOnlyDictionary<string, IReadOnlySet<string>> sprites, Problems problems)
    {
        foreach (var piece in things.Where(t => t.Kind is not null && t.Path.StartsWith(Group, StringComparison.Ordinal)))
        {
            var figure = piece.Path[Group.Length..].Split('.')[0] is not "Genders" and var named ? named : piece.Name.Split('_')[0];
            if (!sprites.TryGetValue($"{CollectionMaker.Prefix}figures/{figure}", out var parts)) continue;  // no figures at all
            if (!parts.Any(part => part.StartsWith(piece.Name + "-", StringComparison.Ordinal)))
                problems.Add(ProblemCode.UnknownReference, piece.Place, $"{figure} has no skin {piece.Name}: nobody could see it worn");
        }
    }
}

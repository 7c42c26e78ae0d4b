using Engine;
using SkiaSharp;
using YamlDotNet.RepresentationModel;

namespace ContentBuilder;

/// <summary>
/// What a quest seeks comes to light with one of a search's finds. Nothing in that room, and nothing else that searches bring there, may look like it:
/// players would find the wrong one, and wonder.
/// </summary>
sealed class FalseFinds(ContentBuild build, IReadOnlyDictionary<string, Thing> things)
{
    readonly Dictionary<string, float[]> shapes = [];

    /// <param name="Name">Also tells one from another.</param>
    sealed record Look(string Name, Pictures.Picture? Picture, Func<SKBitmap> Load);

    /// <param name="room">The path of its location.</param>
    public void Check(Thing item, string room, Place place, Problems problems)
    {
        if (!build.Sights.TryGetValue(things[room].Name, out var sights) || LookOf(item) is not { } sought) return;
        var others = sights.Select(Look (sight) => new(sight.Name.ToLowerInvariant(), sight, () => build.Pictures.Load(sight.Code)));
        foreach (var other in others.Concat(Stock(things[room]).Where(one => one != item).Select(LookOf).OfType<Look>()).Where(other => AreAlike(sought, other)))
            problems.Add(ProblemCode.WrongValue, place, $"{item.Name} is sought in {room}, where there is {other.Name}, too: give one of them another picture");
    }

    bool AreAlike(Look sought, Look other)
    {
        if (sought.Picture is { } picture && other.Picture is { } its && (picture.Code == its.Code || build.Pictures.AreAlike(picture, its))) return true;
        var (shape, seen) = (ShapeOf(sought), ShapeOf(other));
        return Math.Max(Silhouette.Compare(shape, seen), Silhouette.Compare(shape, Silhouette.Mirror(seen))) > Fairness.MostAlike;
    }

    /// <summary>What searches bring there at any time.</summary>
    IEnumerable<Thing> Stock(Thing room) => ((room.Find(Thing.Stock)?.Value as YamlSequenceNode)?.Children ?? []).Select(node => things.GetValueOrDefault((node as YamlScalarNode)?.Value ?? "")).OfType<Thing>().SelectMany(static group => group.All).Where(static thing => thing.Kind is not null);

    Look? LookOf(Thing item)
    {
        var name = item.Text(Thing.Picture) ?? $"art/{item.Text("SpriteCollectionName")}/{item.Text("SpriteName")}";
        if (name.Contains('/')) return build.Files.FirstOrDefault(file => file.Name == name + ".svg") is { } drawing ? new(item.Path, null, () => Draw(drawing)) : null;
        return build.Pictures.Find(name) is { } picture ? new(item.Path, picture, () => build.Pictures.Load(picture.Code)) : null;
    }

    SKBitmap Draw(SourceFile drawing)
    {
        var side = new System.Numerics.Vector2(Pictures.Side / (float)SpriteDraft.Density);
        var drawn = new Artist(build.Pictures).Draw(new("", drawing, "", side, side, null))[0];
        var bitmap = new SKBitmap(new SKImageInfo(drawn.Width, drawn.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        drawn.Pixels.CopyTo(bitmap.GetPixelSpan());
        return bitmap;
    }

    float[] ShapeOf(Look look)
    {
        var name = look.Picture?.Code ?? look.Name;
        if (shapes.TryGetValue(name, out var known)) return known;
        using var bitmap = look.Load();
        using var shape = Silhouette.Draw(bitmap);
        return shapes[name] = Silhouette.AtAGlance(shape);
    }
}

using System.Collections.Concurrent;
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
    /// <summary>Each is drawn once, though all threads ask for the sought one at the same time.</summary>
    readonly ConcurrentDictionary<string, Lazy<float[]>> shapes = [];

    /// <summary>Silhouettes that were drawn before: a town is built after every change to a text.</summary>
    readonly string version = build.VersionOf("Rooms"), folder = Directory.CreateDirectory(Path.Combine(build.CacheFolder, "silhouettes")).FullName;

    /// <param name="State">Changes with what it shows.</param>
    sealed record Look(string Name, string State, Pictures.Picture? Picture, Func<SKBitmap> Load);

    /// <param name="room">The path of its location.</param>
    public void Check(Thing item, string room, Place place, Problems problems)
    {
        if (!build.Sights.TryGetValue(things[room].Name, out var sights) || LookOf(item) is not { } sought) return;
        var others = sights.Select(sight => LookOf(sight.Name.ToLowerInvariant(), sight));
        foreach (var other in others.Concat(Stock(things[room]).Where(one => one != item).Select(LookOf).OfType<Look>()).DistinctBy(static other => other.State).AsParallel().AsOrdered().Where(other => AreAlike(sought, other)))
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
        if (name.Contains('/')) return build.Files.FirstOrDefault(file => file.Name == name + ".svg") is { } drawing ? new(item.Path, drawing.Hash, null, () => Draw(drawing)) : null;
        return build.Pictures.Find(name) is { } picture ? LookOf(item.Path, picture) : null;
    }

    Look LookOf(string name, Pictures.Picture picture) => new(name, $"{picture.Code} {build.Packages.Version}", picture, () => build.Pictures.Load(picture.Code));

    SKBitmap Draw(SourceFile drawing)
    {
        var side = new System.Numerics.Vector2(Pictures.Side / (float)SpriteDraft.Density);
        var drawn = new Artist(build.Pictures).Draw(new("", drawing, "", side, side, null))[0];
        var bitmap = new SKBitmap(new SKImageInfo(drawn.Width, drawn.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        drawn.Pixels.CopyTo(bitmap.GetPixelSpan());
        return bitmap;
    }

    float[] ShapeOf(Look look) => shapes.GetOrAdd(look.State, _ => new(() =>
    {
        var file = Path.Combine(folder, ContentBuild.Hash($"{look.State} {version}")[..40]);
        if (File.Exists(file) && File.ReadAllBytes(file) is { Length: > 0 } known) return [.. known.Select(static pixel => pixel / 255f)];  // an interrupted run leaves an empty one
        using var bitmap = look.Load();
        using var shape = Silhouette.Draw(bitmap);
        var seen = Silhouette.AtAGlance(shape);
        File.WriteAllBytes(file, [.. seen.Select(static pixel => (byte)MathF.Round(pixel * 255))]);
        return seen;
    })).Value;
}

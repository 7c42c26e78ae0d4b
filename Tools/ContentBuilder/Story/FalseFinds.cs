using Engine;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// What a quest seeks comes to light with one of a search's finds. Nothing in that room may look like it: players would find the wrong one, and wonder.
/// </summary>
sealed class FalseFinds(ContentBuild build)
{
    readonly Dictionary<string, float[]> shapes = [];

    /// <param name="room">The path of its location.</param>
    public void Check(Thing item, string room, Place place, Problems problems)
    {
        if (!build.Sights.TryGetValue(DataNodeName(room), out var sights)) return;
        var (picture, drawing) = PictureOf(item);
        if (picture is null && drawing is null) return;
        var sought = ShapeOf(picture?.Code ?? drawing!.Name, () => picture is not null ? build.Pictures.Load(picture.Code) : Draw(drawing!));
        foreach (var other in sights)
        {
            var isNamed = picture is not null && (picture.Code == other.Code || build.Pictures.AreAlike(picture, other));
            var seen = ShapeOf(other.Code, () => build.Pictures.Load(other.Code));
            var alike = isNamed ? 1 : Math.Max(Silhouette.Compare(sought, seen), Silhouette.Compare(sought, Silhouette.Mirror(seen)));
            if (alike > Fairness.MostAlike) problems.Add(ProblemCode.WrongValue, place, $"{item.Name} is sought in {room}, which shows a {other.Name.ToLowerInvariant()}: give one of them another picture");
        }

        static string DataNodeName(string path) => path[(path.LastIndexOf('.') + 1)..];
    }

    (Pictures.Picture? Picture, SourceFile? Drawing) PictureOf(Thing item)
    {
        var name = item.Text(Thing.Picture) ?? $"art/{item.Text("SpriteCollectionName")}/{item.Text("SpriteName")}";
        return name.Contains('/') ? (null, build.Files.FirstOrDefault(file => file.Name == name + ".svg")) : (build.Pictures.Find(name), null);
    }

    SKBitmap Draw(SourceFile drawing)
    {
        var side = new System.Numerics.Vector2(Pictures.Side / (float)SpriteDraft.Density);
        var drawn = new Artist(build.Pictures).Draw(new("", drawing, "", side, side, null))[0];
        var bitmap = new SKBitmap(new SKImageInfo(drawn.Width, drawn.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        drawn.Pixels.CopyTo(bitmap.GetPixelSpan());
        return bitmap;
    }

    float[] ShapeOf(string name, Func<SKBitmap> load)
    {
        if (shapes.TryGetValue(name, out var known)) return known;
        using var bitmap = load();
        using var shape = Silhouette.Draw(bitmap);
        return shapes[name] = Silhouette.AtAGlance(shape);
    }
}

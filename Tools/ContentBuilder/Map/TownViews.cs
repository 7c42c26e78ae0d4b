using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>Makes pictures for the puzzle of parts of the town, with people, boats and the train as one may meet them there.</summary>
static class TownViews
{
    public const string Table = "map/views.tsv", Passers = "map/passers.tsv";
    const string Sprite = "Picture";
    static readonly Vector2 size = new(1024, 768);

    /// <param name="things">All that stands on the ground, from back to front.</param>
    public static void Plan(ContentBuild build, Table views, SpriteDraft ground, List<MapThing> things)
    {
        foreach (var row in views.Rows)
        {
            var (name, corner, zoom) = (row["name"], new Vector2(row.Number("x") ?? 0, row.Number("y") ?? 0), size.X / (row.Number("width") ?? size.X));
            var seen = Rect.FromCorners(new Vector2(corner.X - MapThing.Half.X, MapThing.Half.Y - corner.Y - size.Y / zoom), new Vector2(corner.X - MapThing.Half.X + size.X / zoom, MapThing.Half.Y - corner.Y));
            // The ground comes as a thing, too, since only things can reach beyond the picture's edge.
            List<StandingThing> all = [new(ground with { StandsOn = Vector2.Zero }, Vector2.Zero, Vector2.One, Color.White), .. things.Where(t => t.Area.Overlaps(seen)).Select(static t => t.OnGround)];
            var picture = new SpriteDraft(Sprite, ground.Drawing, "", size, size / SpriteDraft.Density, null)
            {
                Things = [.. all.Select(t => t with { Place = (t.Place - corner) * zoom, Scale = t.Scale * zoom })],
            };
            CollectionMaker.Plan(build, $"puzzle/{name}", true, [picture], [build.Pictures.Table], build.Pictures);
            build.Templates[$"MiniGames/Puzzle/{name}"] = new TemplateElement("ClippedSprite", new(Table, 1, 1)) { RootOf = 1 }
                .Say("name", $"{name}").Say("class", $"ClippedSpriteCustom").Say("collection", $"{CollectionMaker.Prefix}puzzle/{name}").Say("spriteName", $"{Sprite}");
        }
    }
}

/*
 * Builds the town's map from its drawings and tables. Plan reads drafts and rows into MapThings,
 * and Standing splits these into sprites of their own and flat ones, which are painted into the
 * ground together with the shadows. The ground, the standing drafts and the pictures of places
 * then go into one collection, while SceneryOf, WayPoints and MapPlace describe templates that put
 * them in position. The drafts dictionary is changed on the way, so the order of steps in Plan
 * matters. Tables count from the upper left corner with y down; everything after reading counts
 * from the middle with y up.
 */
using System.Globalization;
using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Makes the town's map of <c>Content/art/town</c>. Whatever nobody can walk behind becomes one picture with the ground; the rest stays sprites, which a
/// template puts in their places.
/// </summary>
public sealed class MapMaker : IMaker
{
    public const string Art = "art/town";
    const string Collection = "town", Folder = "map", Scenery = "Map/Scenery", Places = "Map/Places", Ways = "Map/WayPoints", Ground = "ground", Water = "water", Picture = "fluent:";

    /// <summary>How much room a walker takes on the screen.</summary>
    static readonly Vector2 walker = new(26, 46);

    public void Plan(ContentBuild build)
    {
        var files = build.In(Art).ToList();
        if (files.Count == 0) return;
        // A missing table ends the plan with an exception, unlike the mistakes that are gathered
        // in build.Problems.
        Table TableOf(string name) => new(build.Files.FirstOrDefault(f => f.Name == name)
            ?? throw new ContentException(ProblemCode.Setup, new(build.ContentFolder), $"{name} is missing"));

        var pictures = build.Pictures;
        var drafts = new DraftReader(pictures, build.Problems).Read(files).ToDictionary(d => d.Name);
        var things = TableOf($"{Art}/map.tsv").Rows.Select(row => ReadThing(row, drafts, pictures)).ToList();
        var ways = new WayPoints(TableOf($"{Folder}/waypoints.tsv"), build.Problems);
        List<(string Name, Vector2[] Corners)> solids = [.. TableOf($"{Art}/solids.tsv").Rows.Select(static row => (row["name"], CornersOf(row)))];
        ways.Check(solids, build.Problems);

        var places = MapPlace.Read(TableOf($"{Folder}/places.tsv"), things, pictures);
        foreach (var place in places) place.Check(build);
        var standing = Standing(things, places.Select(p => p.Thing).ToHashSet(), ways);
        // This includes things marked "no", even if they are places or hide a walker.
        var flat = things.Except(standing).ToList();
        // A thing has a shadow if there is a drawing with its name and "-shadow". The copy keeps
        // the thing's place, scale and tint, and lies on the ground even if the thing itself
        // stands.
        var shadows = things.Where(t => drafts.ContainsKey(ShadowOf(t.Draft))).Select(t => t with { Draft = drafts[ShadowOf(t.Draft)] }).ToList();
        if (build.Files.Any(f => f.Name == TownViews.Table))
        {
            var passers = TableOf(TownViews.Passers).Rows.Select(row => ReadThing(row, drafts, pictures));
            // This has to come before the ground gets its Things below: the views receive the bare
            // ground and a list of what lies on it, from back to front.
            TownViews.Plan(build, TableOf(TownViews.Table), drafts[Ground], [.. shadows, .. flat, .. standing.Concat(passers).OrderByDescending(static t => t.Place.Y)]);
        }
        drafts[Ground] = drafts[Ground] with { Things = [.. shadows.Concat(flat).Select(t => t.OnGround)] };

        // What is now part of the ground needs no sprite, unless something standing uses the same
        // draft.
        foreach (var gone in flat.Concat(shadows).Select(t => t.Draft).Except(standing.Select(t => t.Draft))) drafts.Remove(gone.Name);
        // Adds the small pictures, which ReadThing made and no file gave. Places come last because
        // their draft has the name of the standing one but stands on its middle, and that version
        // must win.
        foreach (var seen in standing.Select(t => t.Draft).Concat(places.SelectMany(p => p.Drafts))) drafts[seen.Name] = seen;
        CollectionMaker.Plan(build, Collection, true, [.. drafts.Values], [.. files, pictures.Table], pictures);

        static string ShadowOf(SpriteDraft draft) => draft.Name + "-shadow";
        string FileOf(Table.Row row) => Path.GetRelativePath(build.ContentFolder, row.At("name").File).Replace('\\', '/');
        // Places are left out because their own templates show them. If no solid is called water,
        // Find gives an empty tuple whose Corners are null, and no tile is treated as water.
        build.Templates[Scenery] = SceneryOf(drafts[Ground], [.. standing.Except(places.Select(p => p.Thing))], FileOf, solids.Find(static solid => solid.Name == Water).Corners);
        if (ways.Points.Count > 0) build.Templates[Ways] = ways.Describe(FileOf(ways.Points[0].Row));
        build.Templates[Places] = MapWords.Object("Places", new(FileOf(places[0].Row), 1, 1), [.. places.Select(p => p.Describe(FileOf(p.Row)))]);
    }

    static MapThing ReadThing(Table.Row row, Dictionary<string, SpriteDraft> drafts, Pictures pictures)
    {
        var (name, size) = (row["name"], row.Number("scale") ?? 1);
        // With half the map at 1500 by 900, x 1600 and y 300 in the table become 100 and 600.
        var place = new Vector2((row.Number("x") ?? 0) - MapThing.Half.X, MapThing.Half.Y - (row.Number("y") ?? 0));
        var mirror = new Vector2(row["mirrored"] == "yes" ? -1 : 1, 1);
        if (!Color.TryParse(row["tint"], out var tint)) throw new ContentException(ProblemCode.WrongValue, row.At("tint"), $"\"{row["tint"]}\" is no colour");
        // A drawing of the town goes before a picture; its scale multiplies the drawing's own
        // size, while for a picture it is the side length on the map.
        if (drafts.TryGetValue(name, out var draft)) return new(row, draft, place, mirror * size, tint);
        var code = name.Replace(Picture, "");
        if (code == name || !pictures.Has(code)) throw new ContentException(ProblemCode.UnknownReference, row.At("name"), $"there is no drawing {name}");
        // A small picture: its foot stands a little above its lower edge.
        const float Side = 64, Foot = 0.96f;
        // Dividing by the side makes the scale a length: 32 gives a factor of 0.5 on 64, so the
        // picture is 32 wide.
        return new(row, new(code, null, code, new(Side), new(Side), null) { StandsOn = new(Side / 2, Side * Foot) }, place, mirror * (size / Side), tint);
    }

    /// <summary>
    /// Reads x and y in turn, parted by single spaces; an odd count of numbers fails. "0 0 3000
    /// 1800" gives the corners (-1500, 900) and (1500, -900).
    /// </summary>
    static Vector2[] CornersOf(Table.Row row) =>
        [.. row["corners"].Split(' ').Select(n => float.Parse(n, CultureInfo.InvariantCulture)).Chunk(2).Select(c => new Vector2(c[0] - MapThing.Half.X, MapThing.Half.Y - c[1]))];

    /// <summary>Those that hide somebody who walks behind them, that are places of their own, or that stand before one of these.</summary>
    static List<MapThing> Standing(List<MapThing> things, IReadOnlySet<MapThing> places, WayPoints ways)
    {
        // A walker's area begins at the feet, which are on the step, and reaches 46 up and 13 to
        // each side.
        var walkers = ways.Steps().Select(p => (p.Y, Area: new Rect(p.X - walker.X / 2, p.Y, walker.X, walker.Y))).ToList();
        var standing = new List<MapThing>();
        // Goes from back to front, so that each thing meets the standing ones behind it. One that
        // overlaps these must stand as well, or they would cover it once it is painted into the
        // ground.
        foreach (var thing in things.OrderByDescending(t => t.Place.Y))
        {
            var area = thing.Area;
            if (thing.Row["standing"] == "no") continue;
            // A walker is behind a thing if the step is higher on the screen: a step at y 120
            // counts for a thing at 100, one at 80 does not.
            if (places.Contains(thing) || thing.Row["standing"] == "yes" || walkers.Exists(w => w.Y > thing.Place.Y && w.Area.Overlaps(area))
                || standing.Exists(s => s.Area.Overlaps(area))) standing.Add(thing);
        }
        return standing;
    }

    /// <summary>Whether a part of the ground has water in it: a piece of its shore, or nothing else.</summary>
    static bool Overlaps(Rect area, Vector2[] water)
    {
        if (water.Any(area.Contains)) return true;
        // No corner lies in the area, so its middle decides: a ray to the right that crosses the
        // outline an odd number of times starts inside. For a square from 0 to 10 and the middle
        // (5, 5), only the right edge is crossed.
        var (inside, middle) = (false, area.Center);
        // The first comparison keeps edges whose ends lie on both sides of the ray's height, so
        // the division never meets a level edge.
        for (int i = 0, j = water.Length - 1; i < water.Length; j = i++)
            if (water[i].Y > middle.Y != water[j].Y > middle.Y && middle.X < (water[j].X - water[i].X) * (middle.Y - water[i].Y) / (water[j].Y - water[i].Y) + water[i].X) inside = !inside;
        return inside;
    }

    static TemplateElement SceneryOf(SpriteDraft ground, List<MapThing> standing, Func<Table.Row, string> fileOf, Vector2[]? water)
    {
        // The ground has no row of its own and borrows the file of the first standing thing, so
        // the list must not be empty.
        var (source, corner) = (new SourcePlace(fileOf(standing[0].Row), 1, 1), new Vector2(-MapThing.Half.X, MapThing.Half.Y));
        var (width, height) = ((int)ground.Size.X, (int)ground.Size.Y);
        var sprites = new List<TemplateElement>();
        foreach (var tile in ground.Parts(width, height))
        {
            // Turns the tile's y round: one from 0 to 500 both ways covers x -1500 to -1000 and y
            // 400 to 900.
            var area = new Rect(corner.X + tile.Left, corner.Y - tile.Bottom, tile.Right - tile.Left, tile.Bottom - tile.Top);
            // Remembers where this tile's sprites begin, so that its mirrored copies get the
            // water's settings too.
            var first = sprites.Count;
            sprites.Add(MapWords.Sprite(source, tile.Name, corner, MapThing.GroundDepth));
            // The widest windows see beyond both ends. There the ground goes on as in a mirror.
            if (tile.Left == 0) sprites.Add(MapWords.Sprite(source, tile.Name, corner, MapThing.GroundDepth).Say("SceneSprite.scale", $"-1 1 1"));
            // Mirrored about a point two widths from the left: on a ground 3000 wide that is x
            // 4500, so the tile's right edge falls on 1500, where the ground ends.
            if (tile.Right == width) sprites.Add(MapWords.Sprite(source, tile.Name, corner + new Vector2(2 * width, 0), MapThing.GroundDepth).Say("SceneSprite.scale", $"-1 1 1"));
            if (water is null || !Overlaps(area, water)) continue;
            foreach (var part in sprites[first..])
                part.Say("class", $"MapBackground").Say("shaderName", $"Water").Say("distortTextures", $"{WaterMaker.Names}").Say("blendingTime", $"{2.4f}").Say("offsetSpeed", $"0.012 -0.02");
        }
        foreach (var thing in standing)
        {
            var sprite = MapWords.Sprite(thing.Row.In(fileOf(thing.Row)), thing.Draft.Name, thing.Place, MapThing.DepthOf(thing.Place.Y));
            if (thing.Scale != Vector2.One) sprite.Say("SceneSprite.scale", $"{thing.Scale.X} {thing.Scale.Y} 1");
            if (thing.Tint != Color.White) sprite.Say("color", $"{thing.Tint}");
            sprites.Add(sprite);
        }
        return MapWords.Object("Scenery", sprites[0].Place, sprites);
    }
}

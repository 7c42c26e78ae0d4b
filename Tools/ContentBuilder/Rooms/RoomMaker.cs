/*
 * Turns room files into game assets in two stages. Plan reads the outlines of all rooms, has each
 * one measured and tells the build the names of what will come: collections, templates, textures
 * and texts. The drawing itself is left to Make, as one bundle for a room. Make stages the room,
 * has its finds judged and stops at a problem; otherwise it fills a sprite sheet and a template
 * side by side and writes both. Icons, puzzles and previews are then cut from flat pictures of the
 * same stage. Both stages take their paths from the same small helpers, so these must stay in
 * step.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>Draws, lights and checks the places where things are hidden, and makes each the template that its rounds play in.</summary>
public sealed class RoomMaker : IMaker
{
    /// <summary>What the window has above its bars, in the shape of the frames that it comes into.</summary>
    static readonly SKRect seenInPreviews = new(0, 60, View.Width, 60 + View.Width * 204f / 352);

    /// <summary>For small windows, which halve all textures as they load them, and for large ones.</summary>
    static readonly (string Size, float Density)[] previews = [("1x", 704f / View.Width), ("2x", 704f / View.Width)];

    public void Plan(ContentBuild build)
    {
        var outlines = RoomOutline.All(build);
        // Leaves before the moods are looked up, as First throws without that file and a build
        // with no rooms need not have it.
        if (outlines.Count == 0) return;
        var (pictures, challenge) = (build.Pictures, new Challenge(outlines));
        var moods = Entry.Read(build.Files.First(f => f.Name == RoomPlan.Moods));
        foreach (var room in outlines)
            build.Problems.Collect(() =>
            {
                var (file, name, groups) = (room.File, room.File.Stem, room.Finds);
                foreach (var measured in challenge.Measure(room)) measured.Judge(file, build.Problems);
                string[] collections = [Collection(name), Icons(name), .. groups.Select(g => Silhouettes(name, g.Key))];
                foreach (var view in Puzzles)
                {
                    var picture = Puzzle(name, view);
                    build.Assets.Add(picture, AssetKinds.Collection);
                    build.DynamicCollections.Add(picture);
                    // DrawPuzzle adds its one sprite under this name, and the template below asks
                    // for it by the same constant.
                    build.Sprites[picture] = new HashSet<string> { PuzzleSprite };
                    build.Templates[$"MiniGames/Puzzle/{name}{view}"] = new TemplateElement("ClippedSprite", new(file.Name, 1, 1)) { RootOf = 1 }
                        .Say("name", $"{name}{view}").Say("class", $"ClippedSpriteCustom").Say("collection", $"{picture}").Say("spriteName", $"{PuzzleSprite}");
                }
                foreach (var path in collections)
                {
                    build.Assets.Add(path, AssetKinds.Collection);
                    build.DynamicCollections.Add(path);
                    build.Sprites[path] = new HashSet<string>();
                }
                build.Assets.Add(name + RoomTemplate.Ending, AssetKinds.Template);
                build.Sights[name] = room.Sights;
                build.Finds[name + RoomTemplate.Ending] = [.. groups.Values.Select(things => things.Keys)];
                foreach (var (size, _) in previews) build.Assets.Add(Preview(name, size), AssetKinds.Texture);
                // Each find borrows the text of its picture. In room attic, group a, the picture
                // "red key" is named RedKey, so its entry is ID_Text_HO_Item_attic_a_RedKey.
                foreach (var (group, things) in groups)
                    foreach (var (thing, picture) in things) build.Retold[$"ID_Text_HO_Item_{name}_{group}_{thing}"] = ("ID_Text_Picture_" + DraftReader.Slug(picture.Name), file.At());
                var inputs = build.In($"{RoomPlan.Folder}/{name}").Append(file).Append(pictures.Table);
                // The text holds what the input files don't tell: the versions of the packages and
                // of the furniture drawn here, and the room's own line of the moods. A change to
                // another mood leaves it as it is.
                build.Bundle($"rooms.{name}", inputs, $"{build.Packages.Version} {build.Furniture.VersionOf(room.Drawn)} {room.MoodIn(moods)}", (bundle, problems) => Make(new(file, build, pictures), pictures, bundle, problems));
            });
    }

    /// <summary>The pictures that puzzles are made of: the whole room, and its middle with the things of its last group.</summary>
    static readonly string[] Puzzles = ["", "Near"];
    const string PuzzleSprite = "Picture";
    static readonly SKRect puzzleSize = new(0, 0, 1024, 768);
    /// <summary>
    /// Four to three like puzzleSize, so the cut grows evenly, by 1024 / 908, when it is laid into
    /// that area.
    /// </summary>
    static readonly SKSizeI nearby = new(908, 681);

    static string Puzzle(string room, string view) => $"{CollectionMaker.Prefix}puzzle/{room}{view}";
    static string Collection(string room) => $"{CollectionMaker.Prefix}{RoomPlan.Folder}/{room}";
    static string Icons(string room) => $"{CollectionMaker.Prefix}locations/{room}";
    static string Silhouettes(string room, string group) => $"{Collection(room)}/{group}";
    /// <summary>The finished picture, for windows that show the place.</summary>
    static string Preview(string room, string size) => $"GUI/HO/GUI_HO_PreviewPictures/{size}/{room}/Background";

    static void Make(RoomPlan room, Pictures pictures, BundleWriter bundle, Problems problems)
    {
        using var stage = new Stage(room, pictures);
        var fairness = new Fairness(room, stage, pictures);
        fairness.Measure();
        fairness.Judge(problems);
        // Nothing has been added to the bundle yet, so a room that is judged unfair writes nothing
        // at all.
        if (problems.Count > 0) return;

        var path = Collection(room.Name);
        var (sprites, template) = (new SpriteSheet(path), new RoomTemplate(room.Name, path));
        // Each layer is followed by the movables of its level, which therefore lie before it and
        // behind the next layer. This must come before AddLayer and AddGroup, which look up the
        // depths that it sets.
        template.Order([.. Enumerable.Range(0, stage.Layers.Count).SelectMany(i => stage.Movables.Where(m => m.Level == i).Prepend<object>(stage.Layers[i]))]);
        foreach (var layer in stage.Layers)
            foreach (var part in Parts(layer, whole: layer == stage.Layers[0])) template.AddLayer(layer, sprites.Add(part, goesOn: true), Middle(part.Area));

        // A thing without a group can be a find in several groups but has only one sprite, so its
        // finds are joined into one shape to tap. Movables that nobody seeks are not in here and
        // get the default.
        var shapes = fairness.Groups.Values.SelectMany(finds => finds).GroupBy(f => f.Movable).AsParallel()
            .ToDictionary(same => same.Key, same => same.Aggregate((a, b) => a.Join(b)).TapShape());
        // The list matters: every group goes through it again, and a lazy query would add the same
        // sprites to the sheet each time.
        var things = stage.Movables.Select(movable =>
        {
            var sprite = sprites.Add(movable.Picture.Trim(), movable.Thing.Name, shapes.GetValueOrDefault(movable));
            var shadow = movable.Shadow?.Trim() is { } drawn ? Added(drawn) : ((string, Vector2)?)null;
            return (movable, sprite, shadow);
        }).ToList();
        // Scenery gets no groups, and from that ToBytes knows to write a plain template without a
        // game.
        foreach (var group in room.IsScenery ? [] : room.Groups)
            template.AddGroup(group, Silhouettes(room.Name, group), things.Where(t => t.movable.Thing.Group is null || t.movable.Thing.Group == group));
        template.AddOverlays(Added(stage.Shade.Trim()), Added(stage.Shine.Trim()));
        template.AddNight(Added(stage.NightShade.Trim()), Added(stage.NightGlow.Trim()));

        sprites.Write(bundle);
        bundle.Add(room.Name + RoomTemplate.Ending, AssetKinds.Template, template.ToBytes());
        foreach (var group in room.Groups) DrawSilhouettes(room, group, pictures).Write(bundle);
        // The room by day with the things of its first group. Icons, the first puzzle and the
        // previews all use it, so it has to live to the end of the method.
        using var finished = Patch.Draw(new(0, 0, View.Width, View.Height), 1, canvas => stage.Draw(canvas, m => m.Thing.Group is null || m.Thing.Group == room.Groups[0]));
        DrawIcons(room.Name, room.Icon, finished).Write(bundle);
        DrawPuzzle(room, Puzzles[0], finished).Write(bundle);
        // Centres the cut on the icon but keeps it inside the view: an icon at x 100 would begin
        // at 100 - 454 = -354, so left becomes 0. Clamp throws if the view is smaller than the
        // cut.
        var (left, top) = ((int)Math.Clamp(room.Icon.X - nearby.Width / 2, 0, View.Width - nearby.Width), (int)Math.Clamp(room.Icon.Y - nearby.Height / 2, 0, View.Height - nearby.Height));
        // Drawn from the stage again, because the finished picture shows the first group and this
        // one needs the last.
        using (var near = Patch.Draw(SKRect.Create(left, top, nearby.Width, nearby.Height), 1, canvas => stage.Draw(canvas, m => m.Thing.Group is null || m.Thing.Group == room.Groups[^1])))
            DrawPuzzle(room, Puzzles[1], near).Write(bundle);
        foreach (var (size, density) in previews)
        {
            // The density makes the full width 704 pixels, and the height 704 * 204 / 352 = 408,
            // for both sizes.
            using var preview = Patch.Draw(seenInPreviews, density, canvas => finished.LayOn(canvas));
            bundle.Add(Preview(room.Name, size), AssetKinds.Texture, PackedPixels.Pack(preview.Bitmap.Width, preview.Bitmap.Height, preview.Bitmap.GetPixelSpan().ToArray()), packed: true);
        }

        (string, Vector2) Added((Raster, SKRect Area) drawn) => (sprites.Add(drawn), Middle(drawn.Area));
    }

    static SpriteSheet DrawPuzzle(RoomPlan room, string view, Patch seen)
    {
        var sheet = new SpriteSheet(Puzzle(room.Name, view));
        // What is left after trimming is spread over the whole puzzle area, whatever its own size
        // was.
        sheet.Add((seen.Trim().Raster, puzzleSize), PuzzleSprite);
        return sheet;
    }

    static Vector2 Middle(SKRect area) => new(area.MidX, area.MidY);

    /// <summary>Cuts a layer into what shows of it, so that what is clear costs no memory. Where the room only goes on, half as sharp will do.</summary>
    static IEnumerable<(Raster Raster, SKRect Area)> Parts(Patch layer, bool whole)
    {
        foreach (var side in (SKRect[])[new(-View.Margin, 0, 0, View.Height), new(View.Width, 0, View.Width + View.Margin, View.Height)])
        {
            if (!side.IntersectsWith(layer.Area)) continue;
            using var half = Patch.Draw(SKRect.Intersect(side, layer.Area), 1, canvas => layer.LayOn(canvas));
            // A strip with nothing but zero bytes is clear and is left out. The bitmap is disposed
            // of only when the next part is asked for, so callers should use each part as it
            // comes.
            if (half.Bitmap.GetPixelSpan().IndexOfAnyExcept((byte)0) >= 0) yield return half.Trim();
        }
        // Columns of the bitmap that lie inside the view; the strips above have covered the rest.
        // A layer that begins at -200 skips its first 200 columns, and if it is only 150 wide,
        // left passes right and no middle remains.
        var (left, right) = (Math.Max(0, -layer.X), Math.Min(layer.Bitmap.Width, View.Width * LitPicture.Density - layer.X));
        var middle = new SKRectI(left, 0, right, layer.Bitmap.Height);
        if (left >= right) yield break;
        // The backmost layer stays in one piece; the others fall into islands, so the clear space
        // between these needs no sprite.
        foreach (var island in whole ? [middle] : Islands.Find(layer.Bitmap, middle)) yield return layer.Trim(island);
    }

    /// <summary>What the menu of its place shows: its landmark, cut out round; and pale, for as long as the location is closed.</summary>
    static SpriteSheet DrawIcons(string room, Vector2 middle, Patch finished)
    {
        const float Radius = 41, Seen = 600;
        var sheet = new SpriteSheet(Icons(room));
        foreach (var (name, look) in ((string, SpriteLook)[])[(room, SpriteLook.Plain), (room + "_locked", SpriteLook.Misty)])
        {
            using var filter = Artist.Filter(look);
            using var paint = new SKPaint { ColorFilter = filter };
            using var circle = new SKRoundRect(new(-Radius, -Radius, Radius, Radius), Radius);
            using var icon = Patch.Draw(new(-Radius, -Radius, Radius, Radius), 2, canvas =>
            {
                canvas.ClipRoundRect(circle, antialias: true);
                // The circle is clipped before this, while units are still those of the icon. Then
                // 600 units of the room shrink to 82, and the landmark, moved to the origin, lands
                // in the middle.
                canvas.Scale(2 * Radius / Seen);
                canvas.Translate(-middle.X, -middle.Y);
                finished.LayOn(canvas, paint);
            });
            sheet.Add(icon.Trim(), name);
        }
        return sheet;
    }

    /// <summary>What picture lists show: each object as a plain shape.</summary>
    static SpriteSheet DrawSilhouettes(RoomPlan room, string group, Pictures pictures)
    {
        var sheet = new SpriteSheet(Silhouettes(room.Name, group));
        foreach (var (thing, shape) in SilhouettesOf(room, group, pictures))
            using (shape) sheet.Add(shape.Trim(), thing.ObjectName);
        return sheet;
    }

    /// <param name="withScenery">Also of what is there and not sought.</param>
    public static IEnumerable<(Prop Thing, Patch Shape)> SilhouettesOf(RoomPlan room, string group, Pictures pictures, bool withScenery = false)
    {
        // Things of one name share a silhouette, and the first in the room's list gives its
        // picture. The caller owns each shape and has to dispose of it.
        foreach (var thing in room.Things.Where(t => (t.Find || withScenery) && (t.Group is null || t.Group == group)).DistinctBy(t => t.ObjectName))
        {
            using var source = pictures.Load(thing.Picture.Code);
            yield return (thing, Silhouette.Draw(source));
        }
    }
}

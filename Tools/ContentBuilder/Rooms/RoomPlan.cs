using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>A picture that lies somewhere in a room.</summary>
public sealed class Prop
{
    public required Place Place { get; init; }
    public required Pictures.Picture Picture { get; init; }
    public required Resting On { get; init; }
    public Vector2 At { get; init; }
    public float Size { get; init; }
    public bool Find { get; init; }
    /// <summary>The group of things it belongs to; null for all.</summary>
    public string? Group { get; init; }

    // How it looks
    public float Turn { get; init; }
    public bool Mirror { get; init; }
    /// <summary>Its height as a part of what it would be.</summary>
    public float Squash { get; init; }
    /// <summary>Camouflage: a colour to multiply with, and one to blend over.</summary>
    public Tone? Tint { get; init; }
    public Tone? Hue { get; init; }
    /// <summary>Brightness.</summary>
    public float Light { get; init; }
    public float Haze { get; init; }
    /// <summary>How strong its shadow, its dark side and its bright rim are.</summary>
    public float Shadow { get; init; }
    public float Shade { get; init; }
    public float Rim { get; init; }
    /// <summary>How far the shadow of a hanging thing falls.</summary>
    public float Drop { get; init; }
    /// <summary>Where its string begins.</summary>
    public Vector2? Rope { get; init; }

    /// <summary>The picture's English name, letters only.</summary>
    public string ObjectName => NameFor(Picture);
    public static string NameFor(Pictures.Picture picture) =>
        string.Concat(picture.Name.Split(' ', '-').Where(word => word != "").Select(word => char.ToUpperInvariant(word[0]) + string.Concat(word[1..].Where(char.IsLetter))));
    /// <summary>Its number among all pictures of that name in the file.</summary>
    public int Number { get; set; }
    public string Name => ObjectName + Number;

    public bool IsTogetherWith(Prop other) => Group is null || other.Group is null || Group == other.Group;
}

/// <summary>One step of drawing a room from the back to the front: a drawing or a thing.</summary>
/// <param name="Shining">What shines out of a drawing, over the shade of the whole room.</param>
public sealed record Step(SKPicture? Drawing, (SKBlendMode, float)[] Light, Prop? Thing, SKPicture? Shining = null);

/// <summary>A place where things are hidden, as its author wrote it: furniture from the back to the front, and things in it.</summary>
public sealed class RoomPlan
{
    public const string Folder = "rooms", Moods = "rooms/moods.yaml";

    readonly Dictionary<string, Piece> pieces = [];
    /// <summary>What stands or lies on the floor, even on top of something there: then its foot says where.</summary>
    readonly List<(float Distance, Item Item)> onFloor = [];

    public SourceFile File { get; }
    /// <summary>The location that plays here.</summary>
    public string Name => File.Stem;
    public View View { get; }
    public Mood Mood { get; }
    /// <summary>The middle of what its round icon shows.</summary>
    public Vector2 Icon { get; }
    public List<Prop> Things { get; } = [];
    public List<Step> Steps { get; } = [];
    /// <summary>Lights that furniture brings along.</summary>
    public List<Glow> Glows { get; } = [];
    /// <summary>What drawings show, so that no find answers to the same name.</summary>
    public List<string> Shows { get; } = [];
    /// <summary>Sets of finds, of which a round plays one.</summary>
    public string[] Groups { get; }
    /// <summary>For players who are new to searching: it need not be a <see cref="Challenge"/>.</summary>
    public bool IsGentle { get; }
    /// <summary>How many different finds a group has, from and to.</summary>
    public (int From, int To) Amount { get; }
    /// <summary>Nobody searches here: the room is the background of something else.</summary>
    public bool IsScenery => Amount.To == 0;

    public RoomPlan(SourceFile file, ContentBuild build, Pictures pictures)
    {
        File = file;
        var entry = Entry.Read(file);
        View = entry.Numbers("camera", 3) is [var x, var y, var eye] ? new(x, y, eye) : default!;
        Icon = entry.Has("icon") ? new(entry.Numbers("icon", 2)) : new Vector2(View.Width, View.Height) / 2;
        (Groups, IsGentle) = (RoomOutline.GroupsOf(entry), entry.Flag("gentle"));
        Amount = entry.Has("finds") && entry.Range("finds") is var (from, to) ? ((int)from, (int)to) : (44, 48);
        var moods = Entry.Read(build.Files.FirstOrDefault(f => f.Name == Moods) ?? throw new ContentException(ProblemCode.Setup, file.At(), $"{Moods} is missing"));
        Mood = new(moods.Part(entry.Text("mood")) ?? throw entry.Wrong("mood", $"there is no mood {entry.Text("mood")}{Engine.Nearest.Hint(entry.Text("mood"), moods.Names)}"),
            entry.Part("light") ?? throw entry.Wrong("light is missing"));

        var seed = 17u;
        var order = new List<Item>();
        EachOf("furniture", one => order.Add(new(Furnish(one, default))));
        EachOf("things", one =>
        {
            var (holder, spot) = Find(one);
            foreach (var (at, size, turn) in one.Has("many") ? Strew(one, spot) : [(new(one.Number("x"), one.Has("y") ? one.Number("y") : spot.At(one.Number("x")) ?? throw one.Wrong("here a thing needs its y")), null, null)])
            {
                var held = one.Has("draw") ? new Item(Furnish(one, at, spot.Slope)) : new Item(Read(one, spot, at, pictures, size, turn));
                if (spot.On is Resting.Floor or Resting.Lie && holder.Distance is null) onFloor.Add((View.DepthOf(one.Number("foot", at.Y)), held));
                else (spot.Inside ? holder.Inside : holder.Before).Add(held);
                if (held.Thing is { } thing) Things.Add(thing);
            }
            one.End();
        });
        entry.End();
        foreach (var same in Things.GroupBy(t => t.ObjectName))
            foreach (var (thing, i) in same.Select((t, i) => (t, i))) thing.Number = i + 1;

        // What stands on the floor comes before the first furniture that is nearer.
        var lastFloor = order.FindLastIndex(held => held.Piece!.IsGround);
        for (var i = 0; i < order.Count; i++)
        {
            if (i > lastFloor && order[i].Piece!.Distance is { } distance) PutOnFloor(distance);
            Put(order[i]);
        }
        PutOnFloor(0);

        void EachOf(string list, Action<Entry> read)
        {
            var mistakes = new List<ContentException>();
            foreach (var one in entry.List(list))
                try { read(one); }
                catch (ContentException mistake) { mistakes.Add(mistake); }
            if (mistakes.Count > 0) throw new AggregateException(mistakes);
        }
        void PutOnFloor(float distance)
        {
            foreach (var (_, held) in onFloor.Where(f => f.Distance >= distance).OrderByDescending(f => f.Distance).ToList()) Put(held);
            onFloor.RemoveAll(f => f.Distance >= distance);
        }
        void Put(Item held)
        {
            if (held.Thing is not null) Steps.Add(new(null, [], held.Thing));
            if (held.Piece is not { } piece) return;
            if (piece.Back is not null) Steps.Add(new(piece.Back, piece.Light, null, piece.Shining));
            piece.Inside.ForEach(Put);
            if (piece.Front is not null) Steps.Add(new(piece.Front, [], null));
            piece.Before.ForEach(Put);
        }
        Piece Furnish(Entry one, Vector2 at, float slope = 0)
        {
            var word = one.Has("art") ? one.Text("art") : one.Text("draw");
            var piece = one.Has("art") ? Art(one, build) : Made(one, word, at, seed += 7919, slope);
            var id = one.Text("id", word);
            if ((one.Has("id") || at == default) && !pieces.TryAdd(id, piece)) throw one.Wrong($"two pieces of furniture are called {id}: give them an id");
            Glows.AddRange(piece.Glows);
            Shows.AddRange(piece.Shows);
            if (one.Has("shows")) Shows.Add(one.Text("shows"));
            if (at == default) one.End();
            return piece;
        }
        (Piece, Spot) Find(Entry one)
        {
            var at = one.Text("at");
            var slash = at.IndexOf('/');
            var (id, spotName) = slash < 0 ? (at, "") : (at[..slash], at[(slash + 1)..]);
            if (!pieces.TryGetValue(id, out var piece)) throw one.Wrong("at", $"there is no furniture '{id}'{Engine.Nearest.Hint(id, pieces.Keys)}");
            if (piece.Spots.TryGetValue(spotName, out var spot)) return (piece, spot);
            throw one.Wrong("at", $"{id} has no place '{spotName}', but {string.Join(", ", piece.Spots.Keys.Select(s => s == "" ? id : $"{id}/{s}"))}");
        }
    }

    Piece Made(Entry one, string word, Vector2 at, uint seed, float slope) =>
        Furniture.All.TryGetValue(word, out var make) ? make(new(one, View, at, Mood.Shade, seed, slope))
            : throw one.Wrong("draw", $"nobody can draw '{word}'{Engine.Nearest.Hint(word, Furniture.All.Keys)}");

    /// <summary>A drawing of this room alone: its landmark.</summary>
    Piece Art(Entry one, ContentBuild build)
    {
        var name = $"{Folder}/{Name}/{one.Text("art")}.svg";
        var file = build.Files.FirstOrDefault(f => f.Name == name) ?? throw one.Wrong("art", $"there is no drawing {name}");
        var (x, y) = one.Has("at") ? one.Range("at") : default;
        using var svg = new Svg.Skia.SKSvg();
        var drawing = svg.Load(file.FullPath) ?? throw new ContentException(ProblemCode.Unreadable, file.At(), "nothing in it can be drawn");
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(-View.Margin, 0, View.Width + View.Margin, View.Height));
        canvas.Translate(x, y);
        canvas.DrawPicture(drawing);
        return new()
        {
            Back = recorder.EndRecording(), Distance = one.Has("z") ? one.Number("z") : null,
            Spots = { [""] = new(Resting.Wall), ["top"] = new(Resting.Stand), ["below"] = new(Resting.Hang) },
        };
    }

    /// <summary>Many of a kind between two ends, the nearest last. Another line in the file moves none of them.</summary>
    static IEnumerable<(Vector2 At, float? Size, float? Turn)> Strew(Entry one, Spot spot)
    {
        var (count, (left, right), (small, large), (least, most)) = ((int)one.Number("many"), one.Range("x"), one.Range("size"), one.Has("turn") ? one.Range("turn") : default);
        (float Far, float Near)? own = one.Has("y") ? one.Range("y") : null;
        var chance = new Chance((uint)(left * 7 + right * 131 + count));
        return Enumerable.Range(0, count).Select(i =>
        {
            var (x, way) = (left + (right - left) * (i + chance.Between(0.15f, 0.85f)) / count, chance.Next());
            var y = own is { } range ? range.Far + (range.Near - range.Far) * way : spot.At(x) ?? throw one.Wrong("here things need their y");
            return (new Vector2(x, y), (float?)chance.Between(small, large), (float?)chance.Between(least, most));
        }).ToList().OrderBy(static one => one.Item1.Y);
    }

    Prop Read(Entry one, Spot spot, Vector2 at, Pictures pictures, float? size, float? turn)
    {
        var picture = pictures.Find(one.Text("pic")) ?? throw one.Wrong("pic", $"there is no picture {one.Text("pic")}{Engine.Nearest.Hint(one.Text("pic"), pictures.Names)}");
        var on = one.Has("on") ? Enum.TryParse<Resting>(one.Text("on"), true, out var said) ? said : throw one.Wrong("on", "on is stand, floor, wall, lie or hang") : spot.On;
        var thing = new Prop
        {
            Place = one.Place, Picture = picture, On = on, At = at,
            Size = size ?? one.Number("size"), Find = one.Flag("find"), Group = one.Has("in") ? one.Text("in") : null,
            Turn = turn ?? one.Number("turn", 0), Mirror = one.Flag("mirror"),
            Squash = one.Number("squash", on == Resting.Lie ? 0.58f : 1), Tint = one.Tone("tint"), Hue = one.Tone("hue"),
            Light = one.Number("light", 1), Haze = one.Number("haze", 0),
            Shadow = one.Number("shadow", 1), Shade = one.Number("shade", 1), Rim = one.Number("rim", 1), Drop = one.Number("drop", 9),
            Rope = one.Has("rope") ? one.Numbers("rope") is [var ropeX, var ropeY] ? new(ropeX, ropeY) : new(one.Number("x"), one.Number("rope")) : null,
        };
        if (thing.Group is { } group && !Groups.Contains(group)) throw one.Wrong("in", $"there is no group {group}: groups says {string.Join(' ', Groups)}");
        return thing;
    }
}

using ContentBuilder;
using SkiaSharp;

namespace Engine.Tests.Assets;

/// <summary>Rooms with round things of one colour before a plain wall.</summary>
public sealed class RoomBuildTests : ContentBuildTest
{
    private const string Mood = "saturation: 1, ambient: ffffff 0, shade: 000000, near: ffffff 0, far: ffffff 0, rim: ffffff 0, haze: ffffff, rope: 000000, cast: 0, depth: 0, slant: 808080 808080, slant strength: 0, finish: 1 1 1";
    private const string Head = """
        camera: 682 330 230
        mood: plain
        gentle: true
        finds: 1 3
        light: { dark: { at: 400 400, radius: 1000, colours: ffffff ffffff, stops: 0 1 } }
        furniture:
          [ { art: wall }, { draw: clock, at: 900 150, radius: 30, hands: 0 0 } ]
        things:

        """;

    public RoomBuildTests()
    {
        Write("data/pictures.tsv", "code\tname\tgroup\thidden\tnotes\n"
            + "1fa01\tRed ball\ttoy\tyes\t\n1fa02\tBlue ball\ttoy\tyes\t\n1fa03\tBead\ttoy\tyes\tnot with 1fa01\n1fa04\tWall clock\ttoy\tyes\t\n1fa05\tWhite ball\ttoy\tyes\t\n1fa06\tStick\ttoy\tyes\t\n1fa07\tGrey ball\ttoy\tyes\t"
            + "\n1fa08\tLeft flag\ttoy\tyes\t\n1fa09\tRight flag\ttoy\tyes\t");
        Draw("1fa01", SKColors.Red);
        Draw("1fa02", SKColors.Blue);
        Draw("1fa03", SKColors.Green);
        Draw("1fa04", SKColors.Purple);
        Draw("1fa05", new SKColor(0xe0, 0xe0, 0xe0));
        Draw("1fa06", SKColors.Red, width: 12);
        Draw("1fa07", new SKColor(0xb0, 0xb0, 0xb0));
        Draw("1fa08", SKColors.Red, shape: "M128 8V248L8 60Z");
        Draw("1fa09", SKColors.Red, shape: "M128 8V248L248 60Z");
        Write("rooms/moods.yaml", $"plain: {{ {Mood} }}");
        foreach (var room in (string[])["Cellar", "Attic"])
            Write($"rooms/{room}/wall.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="1365" height="1024" viewBox="0 0 1365 1024"><rect width="1365" height="1024" fill="#e8e8e8"/></svg>""");
    }

    private void Draw(string code, SKColor colour, int width = 240, string shape = "")
    {
        using var surface = SKSurface.Create(new SKImageInfo(256, 256));
        using var paint = new SKPaint { Color = colour };
        using var path = SKPath.ParseSvgPathData(shape);
        if (shape.Length > 0) surface.Canvas.DrawPath(path, paint);
        else surface.Canvas.DrawRoundRect(128 - width / 2f, 8, width, 240, width / 2f, width / 2f, paint);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Webp, 100);
        File.WriteAllBytes(Write($"node_modules/@lobehub/fluent-emoji-3d/assets/{code}.webp", ""), data.ToArray());
    }

    /// <summary>What the check has to say, without what it says of the room as a whole.</summary>
    private string[] Build(string things, bool all = false, string amount = "finds: 1 3", bool gentle = true)
    {
        Write("rooms/Cellar.yaml", Head.Replace("finds: 1 3", amount).Replace("gentle: true", $"gentle: {gentle}") + things);
        var build = new ContentBuild(root, null) { Makers = [new RoomMaker()], Alone = true };
        build.Problems.Collect(build.Run);
        return [.. build.Problems.Lines(Path.Combine(root, "Content", "rooms")).Where(line => all || !line.Contains("): error LM0008: group"))];
    }

    private const string Ball = "  - { pic: Red ball, at: wall, x: 400, y: 400, size: 60, find: true }\n";

    [Theory]
    [InlineData("", "")]
    [InlineData("  - { pic: Blue ball, at: wall, x: 400, y: 405, size: 80 }", "Red ball, visible area: 0, at least 600")]
    [InlineData("  - { pic: Blue ball, at: wall, x: 416, y: 400, size: 62 }", "Red ball, visible share: ")]
    [InlineData("  - { pic: Red ball, at: wall, x: 700, y: 300, size: 60 }", "Red ball, a find's picture occurs once: there is another in line 10")]
    [InlineData("  - { pic: Bead, at: wall, x: 700, y: 300, size: 60 }", "Red ball, one name for two things: Bead in line 10 answers to it, too")]
    public void WhatIsAroundAFindMayNotSpoilIt(string thing, string expected)
    {
        var problems = Build(Ball + thing);
        if (expected == "") Assert.Empty(problems);
        else Assert.StartsWith("Cellar.yaml(9,5): error LM0008: " + expected, Assert.Single(problems, static p => !p.Contains(", silhouette: ")));
    }

    [Theory]
    [InlineData("pic: Red ball, x: 34, y: 400, size: 60", "distance from the edge: 4, at least 8")]
    [InlineData("pic: Red ball, x: 700, y: 850, size: 60", "bars: the list of finds covers it: it lies at 670 to 730, 820 to 880")]
    [InlineData("pic: Red ball, x: 120, y: 830, size: 60", "bars: the watch covers it")]
    [InlineData("pic: Red ball, x: 200, y: 60, size: 60", "bars: the counter covers it")]
    [InlineData("pic: Red ball, x: 1200, y: 60, size: 60", "bars: the pause button covers it")]
    [InlineData("pic: Red ball, x: 400, y: 400, size: 130", "size: 130, from 30 to 115")]
    [InlineData("pic: White ball, x: 400, y: 400, size: 60, shadow: 0", "contrast: ")]
    [InlineData("pic: Stick, x: 400, y: 400, size: 115", "visible size: ")]
    [InlineData("pic: Wall clock, x: 400, y: 400, size: 60", "one name for two things: the furniture shows a clock")]
    public void AFindIsWhereItCanBeSeen(string find, string expected)
    {
        var name = find[5..find.IndexOf(',')];
        Assert.StartsWith($"Cellar.yaml(9,5): error LM0008: {name}, {expected}", Assert.Single(Build($"  - {{ {find}, at: wall, find: true }}")));
    }

    [Fact]
    public void ARoomHasEnoughFindsEverywhere()
    {
        var problems = Build(string.Concat(Enumerable.Range(0, 11).Select(i => $"  - {{ pic: {(i % 2 == 0 ? "Red" : "Blue")} ball, at: wall, x: {500 + i * 30}, y: {780 + i % 2 * 30}, size: 40, find: true }}\n")), all: true);
        Assert.Contains("Cellar.yaml(1): error LM0008: group a, finds in column 1, row 1 of three: 0, from 1 to 10", problems);
        Assert.Contains("Cellar.yaml(1): error LM0008: group a, finds in the lowest quarter: 11, at most 2", problems);
        Assert.Contains(Build("", all: true), p => p.EndsWith("group a, finds: 0, from 1 to 3"));
    }

    /// <summary>Upside down the dock lies over the room's top, half a window shows only the middle, and pairs need second places.</summary>
    [Theory]
    [InlineData("x: 650, y: 60", "finds at 4:3, upside down")]
    [InlineData("x: 70, y: 500", "finds in half of 4:3")]
    [InlineData("x: 650, y: 500", "pairs at 4:3")]
    public void EveryKindOfSearchHasEnough(string place, string missing) =>
        Assert.Contains($"Cellar.yaml(1): error LM0008: group a, {missing}: 0, at least 1", Build($"  - {{ pic: Red ball, at: wall, {place}, size: 60, find: true }}", all: true));

    /// <summary>Also from scenery, and from what shows its other side.</summary>
    [Theory]
    [InlineData("  - { pic: Blue ball, at: wall, x: 700, y: 400, size: 60, find: true }", "Blue ball, silhouette: 100% like that of Red ball in line 9")]
    [InlineData("  - { pic: Blue ball, at: wall, x: 700, y: 400, size: 60 }", "Red ball, silhouette: 100% like that of Blue ball in line 10")]
    [InlineData("  - { pic: Left flag, at: wall, x: 700, y: 400, size: 60, find: true }\n  - { pic: Right flag, at: wall, x: 900, y: 400, size: 60 }", "% like that of Right flag in line 11")]
    public void SilhouettesTellThingsApart(string things, string expected) => Assert.Contains(Build(Ball + things), p => p.Contains(expected));

    [Fact]
    public void ARoomHidesManyThingsAndFewOfThemWell()
    {
        var pale = string.Concat(Enumerable.Range(0, 11).Select(i => $"  - {{ pic: White ball, at: wall, x: {300 + i * 75}, y: 400, size: 60, find: true }}\n"));
        var problems = Build(pale, all: true, amount: "finds: 4 60\ngroups: a b");
        Assert.Contains(problems, p => p.Contains("group b, finds with a contrast below 25: 11, at most 10: White ball"));
        Assert.Contains("Cellar.yaml(1): error LM0008: 1 different things can be found, more than 70 are needed in all groups", problems);
        Assert.Contains("Cellar.yaml(1): error LM0008: group a, finds with a second place: 0, at least 1", Build(Ball, all: true, amount: "finds: 4 60"));
    }

    /// <summary>In a good room one of three finds is covered, one is pale, one lies somewhere else in the other group, and one is new.</summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("x: 440 > x: 640", "a, finds that show less than 85%; b, finds that show less than 85%")]
    [InlineData("Grey ball > Bead", "a, finds with a contrast below 30; b, finds with a contrast below 30")]
    [InlineData("y: 700 > y: 510", "b, finds more than 25 from all of other groups")]
    [InlineData("Red ball > Stick", "a, things that no gentle room hides; b, things that no gentle room hides")]
    public void ARoomForPractisedPlayersIsAChallenge(string change, string broken)
    {
        const string Good = """
              - { pic: Red ball, at: wall, x: 400, y: 400, size: 60, find: true }
              - { pic: White ball, at: wall, x: 440, y: 400, size: 60 }
              - { pic: Grey ball, at: wall, x: 900, y: 400, size: 60, find: true, shadow: 0 }
              - { pic: Blue ball, at: wall, x: 650, y: 500, size: 60, find: true, in: a }
              - { pic: Blue ball, at: wall, x: 650, y: 700, size: 60, find: true, in: b }
            """;
        Write("rooms/Attic.yaml", Head + string.Concat(from ball in (string[])["Stick", "Grey ball", "Blue ball", "Bead"] select $"  - {{ pic: {ball}, at: wall, x: 400, y: 400, size: 60, find: true }}\n"));
        var problems = Build(change.Split(" > ") is [var from, var to] ? Good.Replace(from, to) : Good, all: true, amount: "finds: 1 3\ngroups: a b", gentle: false);
        string[] rules = ["show less", "contrast below 30", "more than 25 from", "no gentle"];
        Assert.Equal(from rule in broken.Split("; ", StringSplitOptions.RemoveEmptyEntries) select $"Cellar.yaml(1): error LM0008: group {rule}: 0 of 3, at least 1", problems.Where(p => rules.Any(p.Contains)));
    }

    [Theory]
    [InlineData("  - { pic: Red bal, at: wall, x: 1, y: 1, size: 9 }", "(9,7): error LM0008: there is no picture Red bal; did you mean 'Red ball'?")]
    [InlineData("  - { pic: Red ball, at: wal, x: 1, y: 1, size: 9 }", "(9,22): error LM0008: there is no furniture 'wal'; did you mean 'wall'?")]
    [InlineData("  - { pic: Red ball, at: wall, x: 1, y: 1, size: 9, trun: 4 }", "(9,53): error LM0008: nobody knows 'trun' here; did you mean 'turn'?")]
    [InlineData("  - { pic: Red ball, at: wall, x: 1, y: 1 }", "(9,5): error LM0008: size is missing")]
    public void AWrongWordIsToldWithItsPlace(string thing, string expected) => Assert.Equal("Cellar.yaml" + expected, Assert.Single(Build(thing)));

    /// <summary>Enough for a room.</summary>
    private static readonly string nineBalls =
        string.Concat(from x in (int[])[300, 680, 1060] from y in (int[])[200, 480, 730] select $"  - {{ pic: Red ball, at: wall, x: {x}, y: {y}, size: 60, find: true }}\n");

    /// <summary>The whole room is drawn from copies of the page in which one pixel stands for four by four.</summary>
    [Fact]
    public void NoHairlineShowsWhereARoomIsCut()
    {
        Assert.Empty(Build(nineBalls, all: true));
        using var bundle = new Bundle(BundleOf("rooms.Cellar"));
        var wall = SpriteCollectionData.FromBytes(bundle.Read(bundle.Index["Atlases/rooms/Cellar"])).Sprites.MaxBy(static s => s.Width)!;
        var page = bundle.Read(bundle.Index[$"Atlases/rooms/Cellar/page{wall.Page + 1}"]);
        var edge = ((wall.Y + wall.Height / 2) * PackedPixels.Size(page).Width + wall.X + wall.Width - 1) * 4;
        var pixels = PackedPixels.Unpack(page);
        Assert.All(Enumerable.Range(1, 4), beyond => Assert.Equal(pixels.AsSpan(edge, 4), pixels.AsSpan(edge + beyond * 4, 4)));
    }

    /// <summary>One that is told before the room is drawn, and one that is measured in the picture.</summary>
    [Theory]
    [InlineData("Red bal")]
    [InlineData("Red ball")]
    public void AMistakeLeavesTheLastGoodRoom(string second)
    {
        Assert.Empty(Build(nineBalls, all: true));
        var bundle = BundleOf("rooms.Cellar");
        var before = File.ReadAllBytes(bundle);
        Assert.NotEmpty(Build($"{nineBalls}  - {{ pic: {second}, at: wall, x: 500, y: 350, size: 60 }}"));
        Assert.Equal(before, File.ReadAllBytes(bundle));
    }

    /// <summary>Books are made of planks, and clocks are not.</summary>
    [Theory]
    [InlineData("Carpentry", true)]
    [InlineData("Clocks", false)]
    public void NewFurnitureDrawsOnlyItsOwnRoomsAnew(string changed, bool anew)
    {
        var folder = Path.GetDirectoryName(Write("furniture/Books.cs", "static class Books { static Piece Row() => s.Planks(); }"))!;
        Write("furniture/Carpentry.cs", "static class Carpentry { public static void Planks(this Sketch s) { } }");
        Write("furniture/Clocks.cs", "static class Clocks { }");
        var before = new FurnitureSource(folder).VersionOf(["books"]);
        File.AppendAllText(Path.Combine(folder, changed + ".cs"), "// better");
        Assert.Equal(anew, before != new FurnitureSource(folder).VersionOf(["books"]));
    }
}

/*
 * Builds small sets of sources and checks both what lands in the bundles and how mistakes are
 * told. The constructor puts one drawing with its joints and sizes into art/things, and since
 * xUnit makes a new instance for each case, a test may replace these files without touching
 * another. Tests of builds write sources, look at the problems Build returns and then read the
 * bundle back. Shared bundles, page packing and outlines are tested by calling their classes
 * directly, without a build.
 */
using ContentBuilder;

namespace Engine.Tests.Assets;

public sealed class ContentBuildTests : ContentBuildTest
{
    public ContentBuildTests()
    {
        Write("art/things/box.svg", Box);
        // The child stands before its parent here, so that the skeleton test can tell the order of
        // bones from the order of slots.
        Write("art/things/joints.tsv", "part\tparent\tx\ty\nlid\tbox\t0\t20\nbox\t\t3\t0");
        // The margins have to fit the drawing: 60 less 10 and 10 is a width of 40, and 50 less 10
        // and 20 is a height of 20.
        Write("art/things/sprites.tsv", "name\twidth\theight\tleft\ttop\tright\tbottom\tslice\nbox\t40\t20\t10\t10\t10\t20\t5 6 7 8");
    }

    /// <summary>
    /// Reads the atlas from the bundle on disk, so Build has to come first.
    /// </summary>
    private SpriteCollectionData Things()
    {
        using var bundle = new Bundle(BundleOf("art.things"));
        return SpriteCollectionData.FromBytes(bundle.Read(bundle.Index["Atlases/things"]));
    }

    [Fact]
    public void ADrawingBecomesASpriteWithItsLogicalSizeAndWhatIsDrawnOfIt()
    {
        Assert.Empty(Build());
        var box = Assert.Single(Things().Sprites);
        Assert.Equal((new Vector2(40, 20), Vector2.Zero, new Vector4(5, 6, 7, 8)), (box.Size, box.Offset, box.Borders));
        // Twice as many pixels, and one clear one on each side.
        Assert.Equal((82, 42), (box.Width, box.Height));
        // Two pixels make one unit, so the clear pixel on each side adds a half: 40 / 2 + 0.5 =
        // 20.5 and 20 / 2 + 0.5 = 10.5.
        Assert.Equal((new Vector2(-20.5f, -10.5f), new Vector2(20.5f, 10.5f)), (box.DrawnMin, box.DrawnMax));
        // Six indices are two triangles, all that a rectangle needs.
        Assert.Equal(6, box.OutlineTriangles.Length);

        using var bundle = new Bundle(BundleOf("art.things"));
        var packed = bundle.Read(bundle.Index["Atlases/things/page1"]);
        // Four bytes make a pixel, and rows are as wide as the page, not the sprite. 40 to the
        // right and 20 down is about the middle of the 82 × 42 sprite, well inside the red.
        var pixel = PackedPixels.Unpack(packed).AsSpan(((box.Y + 20) * PackedPixels.Size(packed).Width + box.X + 40) * 4, 4);
        Assert.Equal([255, 0, 0, 255], pixel.ToArray());
    }

    [Fact]
    public void TilesOfALargeDrawingJoinAroundItsAnchor()
    {
        Write("art/things/ground.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="2600" height="300" viewBox="0 0 2600 300"><rect width="2600" height="300" fill="#0f0"/></svg>""");
        // This replaces the table of the constructor, so box has no row any more.
        Write("art/things/sprites.tsv", "name\tanchor x\tanchor y\nground\t100\t0");
        Assert.Empty(Build());
        // Tiles are named after their drawing with a hyphen behind it; the filter leaves box out,
        // and sorting by the left edge puts neighbours side by side for the comparison below.
        var tiles = Things().Sprites.Where(s => s.Name.StartsWith("ground-")).OrderBy(s => s.DrawnMin.X).ToArray();
        // Positions count from the anchor: with it at 100 of 2600, the drawing reaches from -100
        // to 2500.
        Assert.Equal(-100, tiles[0].DrawnMin.X);
        Assert.Equal(2500, tiles[^1].DrawnMax.X);
        // The edges must be exactly equal, as any difference would be a gap or an overlap between
        // two tiles.
        Assert.All(tiles.Zip(tiles.Skip(1)), pair => Assert.Equal(pair.First.DrawnMax.X, pair.Second.DrawnMin.X));
        // The anchor's y of 0 is the top edge and y grows upwards, so all 300 lie below zero.
        Assert.All(tiles, t => Assert.Equal((-300, 0), (t.DrawnMin.Y, t.DrawnMax.Y)));
    }

    [Fact]
    public void ASkeletonIsMadeOfJointsPicturesAndPoses()
    {
        // The skin gold finds its pictures by the prefix: gold-lid stands in for lid, and
        // gold-lid-bent gives it a lid-bent that has no plain drawing.
        foreach (var picture in (string[])["lid", "gold-lid", "gold-lid-bent"]) Write($"art/things/{picture}.svg", Box);
        Write("skeletons/chest.xml", """
            <Skeleton art="things" skins="gold" mix="0.2">
              <animation name="shake" seconds="2" loop="true">
                <move part="lid" angle="10 0 -10 0" y="0 4"/>
                <show at="1" part="lid" picture="lid-bent"/>
                <order at="0.5" part="lid" above="box"/>
              </animation>
            </Skeleton>
            """);
        Assert.Empty(Build());
        using var bundle = new Bundle(BundleOf("skeletons.chest"));
        var made = Stored.Json.Read<SkeletonFile>(new MemoryStream(bundle.Read(bundle.Index["Skeletons/chest"])))!;
        Assert.Equal([("box", -1), ("lid", 0)], made.Bones.Select(b => (b.Name, b.Parent)));  // parents first
        // The slots keep the order of joints.tsv, lid before box, while their numbers point into
        // the sorted bones, where lid is 1.
        Assert.Equal([("lid", 1), ("box", 0)], made.Slots.Select(s => (s.Name, s.Bone)));  // from back to front
        Assert.Equal(["box", "gold-lid", "gold-lid-bent", "lid"], made.Skins.SelectMany(s => s.Entries).Select(e => e.Attachment.Sprite).Order());
        Assert.Equal(["lid", "lid-bent"], made.Skins.Single(s => s.Name == "gold").Entries.Select(e => e.Name));

        var shake = made.Animations.Single();
        // Four angles share the two seconds of the loop, one each half second, and the first comes
        // again at the end: 10 at 0, 0 at 0.5, -10 at 1 and 10 at 2.
        Assert.Equal((10, 0, -10, 10), (shake.Bones[1]!.Angle!.Number(0), shake.Bones[1]!.Angle!.Number(0.5f), shake.Bones[1]!.Angle!.Number(1), shake.Bones[1]!.Angle!.Number(2)));
        // The move is added to the joint's own place of 0, 20. Its two values are a second apart,
        // so y is 20 at first and 24 after one second.
        Assert.Equal((new(0, 20), new(0, 24)), (shake.Bones[1]!.Place!.Point(0), shake.Bones[1]!.Place!.Point(1)));
        // These are slot numbers from back to front: box, which is slot 1, now comes first, and
        // lid, slot 0, lies above it.
        Assert.Equal([1, 0], shake.Orders.Single().Slots);
    }

    /// <summary>Music that lasts a minute when A is played four times.</summary>
    private const string Minute = "key D\ntempo 60\npart tune marimba bright 0.1\nsection A\n  chords | D | G | A | D |\n  tune | d5 f5 a5 f5 |\n";

    /// <summary>
    /// Each row replaces or adds one file and gives the start of the only problem expected. Lines
    /// and columns count from 1, and a tab is one column: in "box, tab, 1 2 x 4" the second cell
    /// starts at 5. A missing cell is told where it would have started, so the German text after
    /// the 13 characters of "Yes, tab, title, tab, Yes" is missed at 15. What concerns a whole file
    /// has no place, and expectations stop before measured numbers.
    /// </summary>
    [Theory]
    [InlineData("templates/A.xml", "<Sprite atlas='Atlases/things'\n spriteName='bax'/>", "(2,2): error LM0006: spriteName: Atlases/things has no sprite 'bax'; did you mean 'box'?")]
    [InlineData("templates/A.xml", "<Label font='Atlases/things'/>", "(1,8): error LM0006: font: 'Atlases/things' is no Font")]
    [InlineData("records/A.xml", "<ParticleLook collection='Atlases/things' sprites='box bax'/>", "(1,43): error LM0006: sprites: Atlases/things has no sprite 'bax'; did you mean 'box'?")]
    [InlineData("records/A.xml", "<ParticleLook size='0 1, 0.5 2 OutBak'/>", "(1,15): error LM0006: size: there is no easing 'OutBak'; did you mean 'OutBack'?")]
    [InlineData("records/A.xml", "<ParticleLock/>", "(1,2): error LM0006: there is no data asset 'ParticleLock'; did you mean 'ParticleLook'?")]
    [InlineData("skeletons/a.xml", "<Skeleton art='thing'/>", "(1,11): error LM0003: there is no table art/thing/joints.tsv")]
    [InlineData("skeletons/a.xml", "<Skeleton art='things'><animation name='a'>\n<move part='bax' angle='1 2'/></animation></Skeleton>", "(2,7): error LM0004: part: there is no part 'bax'; did you mean 'box'?")]
    [InlineData("art/things/sprites.tsv", "name\nbox\nbax", "(3,1): error LM0003: there is no drawing bax.svg")]
    [InlineData("art/things/sprites.tsv", "name\tslice\nbox\t1 2 x 4", "(2,5): error LM0004: \"1 2 x 4\" should be 4 numbers")]
    [InlineData("art/things/sprites.tsv", "name\twidth\theight\nbox\t50\t50", "(2,5): error LM0004: box.svg is 60 × 50 without the room around it")]
    [InlineData("art/things/bad.svg", "<svg\n  <a/>", "(2,3): error LM0002: ")]
    [InlineData("art/things/bad.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" viewBox="0 0 9 9"><image href="fluent:0"/></svg>""", "(1,81): error LM0003: there is no picture 0")]
    [InlineData("art/more/pictures.txt", "# Pictures\nGlass slipper", "(2): error LM0003: there is no picture Glass slipper")]
    [InlineData("art/collections.tsv", "name\tdynamic\nthing\tyes", "(2,1): error LM0003: there is no folder thing")]
    [InlineData("fonts.tsv", "name\tpackage\tfile\nSerif\tserif\ta.ttf", "(2,13): error LM0003: the package serif has no a.ttf")]
    [InlineData("texts/a.tsv", "id\tstyle\tEnglish\tGerman\nYes\ttitle\tYes\tJa\nYes\ttitle\tNo\tNein", "(3,1): error LM0005: another text is called Yes, too")]
    [InlineData("texts/a.tsv", "id\tstyle\tEnglish\tGerman\nYes\ttitle\tYes", "(2,15): error LM0004: Yes has no German text")]
    [InlineData("texts/a.tsv", "id\tstyle\tEnglish\tGerman\nAll\ttitle\t{0} of {1}\t{1} von {2}", "(2,22): error LM0004: All needs the same numbers in {} in German as in English")]
    [InlineData("texts/a.tsv", "id\tstyle\tEnglish\nYes\ttitel\tYes", "(2,5): error LM0003: labels have no style 'titel'")]
    [InlineData("data/movie.avi", "", ": error LM0002: nobody can read .avi files")]
    [InlineData("sounds/a.recipe", "key D\nsound a\n  harp d5 hold 2", "(3,11): error LM0004: a layer has no 'hold'")]
    [InlineData("sounds/a.recipe", "key D\nsound a\n  harb d5", "(3,3): error LM0004: there is no instrument 'harb'; did you mean 'harp'?")]
    [InlineData("sounds/a.recipe", "key D\nsound loud grand\n  wood d5 ring 0.03", "(2,7): error LM0007: loud: its peak of ")]
    [InlineData("sounds/a.recipe", "key D\nsound hum loop 1\n  soft d4 for 0.9 attack 0.1 ring 0.1\n  wood d6 level 6", "(2,7): error LM0007: hum: its seam clicks")]
    [InlineData("sounds/a.recipe", "key D\nsound thud\n  drum d2", "(2,7): error LM0007: thud: without its lows, which laptops do not play, it loses ")]
    [InlineData("sounds/a.recipe", "key D\nsound drone\n  soft d5 for 5.5", "(2,7): error LM0007: drone: it lasts ")]
    [InlineData("music/a.score", "key D\npart tune harp\nsection A\n  chords | D |\n  tune | d4 e4 f4 g4 a4 b4 c5 |\nform A", "(5,10): error LM0004: a bar cannot be shared by 7 words")]
    [InlineData("music/a.score", "key D\npart tune harp\nsection A\n  chords | D |\n  tune | d4 h4 |\nform A", "(5,13): error LM0004: 'h4' is no note")]
    [InlineData("music/a.score", "key D\npart tune harp\nsection A\n  chords | D |\n  tune | d4 |\nform A", ": error LM0007: a: it lasts ")]
    [InlineData("music/a.score", Minute + "part hum soft level -30\nsection End\n  chords | D |\n  hum | a5 |\nform A A A A End", ": error LM0007: a: its last 4")]
    [InlineData("music/a.score", Minute + "form A A A A A", ": error LM0007: a: it is muffled: what lies above 3 kHz is ")]
    [InlineData("scenes/build-list", "Town", "(1,1): error LM0003: there is no scene Town")]
    public void AMistakeIsToldWithItsPlace(string file, string text, string expected)
    {
        Write(file, text);
        // Single also proves that one mistake draws no others after it. The slashes are made alike
        // because paths on Windows have backslashes.
        Assert.StartsWith(file + expected, Assert.Single(Build()).Replace('\\', '/'));
    }

    [Fact]
    public void ATableOfTextsBecomesAFileForEachLanguage()
    {
        // The doubled backslash leaves a backslash and an n in the table, which the build has to
        // turn into a line break; quotes and the ampersand must come out escaped.
        Write("texts/a.tsv", "id\tstyle\tEnglish\tGerman\nAll\ttitle\t\"{0}\"\\n& all\t„{0}“\\nund alle");
        Assert.Empty(Build());
        using var texts = new Bundle(BundleOf("texts"));
        // Only the English strings name the style; the German ones below carry nothing but the
        // text.
        Assert.Equal("""<Resources><string id="All" text="&quot;{0}&quot;&#xA;&amp; all" style="ID_Style_title" /></Resources>""", Text("English/Strings"));
        Assert.Equal("""<Resources><string id="All" text="„{0}“&#xA;und alle" /></Resources>""", Text("German/Strings"));
        // Size and weight come from the label called title in styles/text.xml, which the base
        // class writes.
        Assert.Equal("""<Resources><style id="ID_Style_title" font="" size="30" bold="true" italic="false" /></Resources>""", Text("English/Styles"));
        Assert.Equal("<Resources />", Text("German"));

        string Text(string folder) => System.Text.Encoding.UTF8.GetString(texts.Read(texts.Index[$"Localized/{folder}/localization"]));
    }

    /// <summary>Or the list of a search would show an id.</summary>
    [Fact]
    public void AHiddenThingWithoutANameIsTold()
    {
        Write("texts/a.tsv", "id\tstyle\tEnglish\nID_Text_Picture_Kite\ttitle\tKite");
        // With TextMaker alone nothing else reads rooms, so the names that hidden things need are
        // put into Retold by hand before the run. Kite has its text and Kitten has none, hence the
        // single problem.
        var build = new ContentBuild(root, null) { Makers = [new TextMaker()], Alone = true };
        foreach (var picture in (string[])["Kite", "Kitten"]) build.Retold["ID_Text_HO_Item_" + picture] = ("ID_Text_Picture_" + picture, new Place("Cellar.yaml"));
        build.Problems.Collect(build.Run);
        Assert.Contains("there is no text ID_Text_Picture_Kitten", Assert.Single(build.Problems.Lines(root)));
    }

    [Fact]
    public void OnlyWhatChangedIsMadeAnewAndWhatIsGoneGoes()
    {
        Write("art/old/box.svg", Box);
        Write("data/levels.json", "1");
        Assert.Empty(Build());
        // The time of writing shows whether a bundle was made again, even if its bytes would be
        // the same.
        var before = File.GetLastWriteTimeUtc(BundleOf("art.things"));
        Directory.Delete(Path.Combine(root, "Content", "art", "old"), recursive: true);
        Write("data/levels.json", "2");
        // This is a new ContentBuild, which meets the folder as the first one left it: one source
        // changed, one folder gone and art/things untouched.
        Assert.Empty(Build());
        Assert.Equal(before, File.GetLastWriteTimeUtc(BundleOf("art.things")));
        Assert.False(File.Exists(BundleOf("art.old")));
        using var data = new Bundle(BundleOf("data"));
        Assert.Equal("2"u8.ToArray(), data.Read(data.Index["levels"]));
    }

    /// <summary>The game goes on with them until everything is right again.</summary>
    [Fact]
    public void WhatCheckoutsShareStaysBelowItsLimitAndTheOldestGoes()
    {
        var folder = Path.Combine(root, "shared");
        var bundle = Path.Combine(root, "some.bundle");
        File.WriteAllBytes(bundle, new byte[100]);
        var shared = new SharedBundles(folder, most: 250);
        foreach (var (age, key) in new[] { "new", "old", "older", "oldest" }.Index())
        {
            shared.Keep(key, bundle);
            // The age is set after Keep, since otherwise all four files would be about equally old
            // and their order would be left to chance.
            File.SetLastWriteTimeUtc(Path.Combine(folder, key), DateTime.UtcNow.AddDays(-age));
        }
        // Four files of 100 bytes are 400. Without the oldest it is 300, still above 250, and
        // without the next it is 200, so two remain.
        shared.TidyUp();
        Assert.Equal(["new", "old"], Directory.GetFiles(folder).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void AMistakeLeavesTheLastGoodBundles()
    {
        Write("texts/a.tsv", "id\tstyle\tEnglish\nYes\ttitle\tYes\nNo\ttitle\tNo");
        Assert.Empty(Build());
        var good = File.ReadAllBytes(BundleOf("texts"));
        Write("texts/a.tsv", "id\tstyle\tEnglish\nYes\ttitel\tYes\nNo\ttitle\tNo");
        // One unknown style is enough to hold back the whole bundle, although the row for No is
        // still right.
        Assert.Single(Build());
        Assert.Equal(good, File.ReadAllBytes(BundleOf("texts")));
    }

    [Fact]
    public void TheSameTextAlwaysSoundsTheSame()
    {
        Write("sounds/a.recipe", "key D\n" + string.Concat(Enumerable.Range(0, 9).Select(i => $"sound s{i}\n  air d5>a5 for 0.2\n  harp d5 a5\n")));
        Assert.Empty(Build());
        var first = File.ReadAllBytes(BundleOf("sounds.a"));
        // Without this the second build could leave the file as it is, and the comparison would
        // prove nothing.
        File.Delete(BundleOf("sounds.a"));
        Assert.Empty(Build());
        Assert.Equal(first, File.ReadAllBytes(BundleOf("sounds.a")));
    }

    [Fact]
    public void PagesTakeEverythingWithoutOverlaps()
    {
        // The fixed seed gives the same sizes on each run, so a failure can be repeated.
        var random = new Random(5);
        var sizes = Enumerable.Range(0, 150).Select(_ => (Width: random.Next(1, 1500), Height: random.Next(1, 900))).ToArray();
        var (spots, pages) = Packer.Pack(sizes);
        for (var i = 0; i < sizes.Length; i++)
        {
            Assert.InRange(spots[i].X + sizes[i].Width, 1, pages[spots[i].Page].Width);
            Assert.InRange(spots[i].Y + sizes[i].Height, 1, pages[spots[i].Page].Height);
            // Each pair is looked at once. Two rectangles overlap only if they share a page and
            // cross in both directions; the strict comparisons let them touch.
            for (var j = 0; j < i; j++)
                Assert.False(spots[i].Page == spots[j].Page && spots[i].X < spots[j].X + sizes[j].Width && spots[j].X < spots[i].X + sizes[i].Width
                    && spots[i].Y < spots[j].Y + sizes[j].Height && spots[j].Y < spots[i].Y + sizes[i].Height, $"{i} lies on {j}");
        }
        // More than four fifths of the area of all pages must be used, or a page for each picture
        // would pass, too.
        Assert.True(sizes.Sum(s => (long)s.Width * s.Height) > 0.8 * pages.Sum(p => (long)p.Width * p.Height));
    }

    [Fact]
    public void AnOutlineFollowsTheShapeAndItsTrianglesCoverItOnce()
    {
        // A thick L with a hole, which counts as filled.
        const int Side = 100;
        var pixels = new byte[Side * Side * 4];
        // Only the fourth byte, the alpha, is set, so the shape is told by what is opaque.
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
                pixels[(y * Side + x) * 4 + 3] = (x < 40 || y >= 60) && !(x is > 10 and < 20 && y is > 10 and < 20) ? (byte)255 : (byte)0;
        var (points, triangles) = Outline.Trace(new Raster(Side, Side, 0, 0, Side, Side, pixels));
        // An L has six corners; a hole that was traced would add more.
        Assert.Equal(6, points.Length);
        // Gaps make the sum smaller and overlaps make it larger. The L has 4000 + 2400 = 6400, and
        // leaving out the hole of 9 × 9 would give 6319, far outside the tolerance of 1.
        var area = triangles.Chunk(3).Sum(t => MathF.Abs(Cross(points[t[1]] - points[t[0]], points[t[2]] - points[t[0]])) / 2);
        Assert.Equal(40 * 100 + 60 * 40, area, 1f);

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }
}

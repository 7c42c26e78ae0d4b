/*
 * Tests how assets are found in mounted bundles, loaded and let go again. The constructor writes a
 * bundle of texts and two sprite collections, the fixed interface and the dynamic pictures, into a
 * temporary folder and mounts it; xUnit makes a new instance for each test, so each has its own
 * folder. Some tests write further bundles and mount again. Host.Step moves the engine on by
 * frames, which callbacks wait for, and TextureBytes or InstanceId show whether something was
 * really unloaded.
 */
namespace Engine.Tests.Assets;

using Assets = Engine.Assets;

public sealed class Board : DataAsset
{
    public int Columns;
    public string[] Names = [];
}

public class AssetTests : EngineTest
{
    private const string Key = "00112233445566778899aabbccddeeff00112233445566778899aabbccddeeff";
    private readonly string folder = Directory.CreateTempSubdirectory("assets-").FullName;

    public AssetTests()
    {
        using (var bundle = new BundleWriter(Path.Combine(folder, "texts.bundle"), Key))
        {
            bundle.Add("GUI/Note", AssetKinds.Text, "Hello"u8);
            bundle.Add("Boards/First", AssetKinds.Text, """{ "Columns": 7, "Names": ["a", "b"] }"""u8);
            bundle.Complete();
        }
        foreach (var dynamic in (bool[])[false, true])
        {
            using var bundle = new BundleWriter(Path.Combine(folder, $"art-{dynamic}.bundle"), Key);
            var name = dynamic ? "pictures" : "interface";
            // The sprite lies at x on a page of 16 by 8, 4 down from the top and 8 by 4 in size;
            // (-2, 0) and (2, 2) are its lowest and highest corners.
            SpriteData Sprite(string sprite, int x) => new(sprite, new(4, 2), new(0, 1), default, 0, x, 4, 8, 4, new(-2, 0), new(2, 2), [new(-2, 0), new(-2, 2), new(2, 2)], [0, 1, 2]);
            bundle.Add(name + "/page", AssetKinds.Texture, PackedPixels.Pack(16, 8, new byte[16 * 8 * 4]), packed: true);
            var data = new SpriteCollectionData(name, "id-" + name, dynamic, [new(name + "/page", 16, 8)], [Sprite("left", 0), Sprite("right", 8)]);
            bundle.Add("Atlases/" + name, AssetKinds.Collection, data.ToBytes(), false, "atlas_id-" + name);
            bundle.Complete();
        }
        Assets.MountBundles(folder);
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void AnAssetIsFoundByAnyOfItsNamesAndByTheRightTypeOnly()
    {
        var pictures = Assets.Load<SpriteCollection>("Atlases/pictures");
        Assert.True(pictures.Exists);
        Assert.Same(pictures, Assets.Load<SpriteCollection>("atlas_id-pictures"));
        Assert.Equal("Hello", Assets.Load<TextAsset>("GUI/Note")!.Text);
        Assert.Equal(["a", "b"], Assets.Load<Board>("Boards/First")!.Names);

        Assert.True(Assets.Has("GUI/Note"));
        // Names are case-sensitive, and a wrong type gives null just as a missing name does.
        Assert.False(Assets.Has("gui/note"));
        Assert.Null(Assets.Load<SpriteCollection>("GUI/Note"));
        Assert.Null(Assets.Load<TextAsset>("GUI/Missing"));
    }

    [Fact]
    public void SpritesKnowTheirPlaceOnThePage()
    {
        var sprite = Assets.Load<SpriteCollection>("Atlases/pictures") is { } c ? c[c.Find("right")] : null;
        Assert.Equal([new(-2, 0), new(-2, 2), new(2, 2), new(2, 0)], sprite!.Corners);
        // The right sprite starts at x 8 of 16, which gives 0.5 to 1 across. Its rows 4 to 8 of 8
        // count from the top but texture heights from the bottom, so they give 0 to 0.5.
        Assert.Equal([new(0.5f, 0), new(0.5f, 0.5f), new(1, 0.5f), new(1, 0)], sprite.TexCoords);
        Assert.All(sprite.Outline!.Vertices, v => Assert.Equal(-0.1f, v.Z));
    }

    [Fact]
    public void ALoadIsToldInALaterFrameAndNeverAfterItsRelease()
    {
        var told = new List<string>();
        Assets.LoadAsync<TextAsset>("GUI/Note").Completed += load => told.Add(load.Result!.Text);
        Assets.FromAddress<TextAsset>("nowhere").Completed += load => told.Add($"{load.Valid}");
        var dropped = Assets.FromAddress<TextAsset>("GUI/Note");
        dropped.Completed += _ => told.Add("dropped");
        dropped.Release();
        var waited = Assets.FromAddress<TextAsset>("GUI/Note");
        Assert.Equal("Hello", waited.WaitUntilDone()!.Text);
        Assert.True(waited.Done);
        // WaitUntilDone finishes its load at once, yet callbacks wait for the next frame, so none
        // has been heard so far.
        Assert.Empty(told);

        Host.Step();
        Assert.Equal(["Hello", "False"], told);
        // Subscribing to a load that is already done waits for a frame too; the count of 2 shows
        // that nothing was called on the spot.
        waited.Completed += _ => told.Add("late");
        Assert.Equal(2, told.Count);
        Host.Step();
        Assert.Equal("late", told[^1]);
    }

    [Fact]
    public void ReferencesAreCountedForDynamicCollectionsOnly()
    {
        var (fixedOne, dynamic) = (Assets.Load<SpriteCollection>("Atlases/interface")!, Assets.Load<SpriteCollection>("Atlases/pictures")!);
        // A fixed collection answers 1 and int.MaxValue without counting. Tuples are evaluated
        // from left to right, so their order is the order of the calls.
        Assert.Equal((1, 1, int.MaxValue), (fixedOne.AddReference(), fixedOne.AddReference(), fixedOne.ReleaseReference(true)));
        // The count stops at 0, and releasing with false leaves the textures in memory; the later
        // release with true frees them.
        Assert.Equal((1, 2, 1, 0, 0), (dynamic.AddReference(), dynamic.AddReference(), dynamic.ReleaseReference(true), dynamic.ReleaseReference(false), dynamic.ReleaseReference(false)));
        Assert.True(dynamic.TextureBytes(true) > 0);
        Assert.Equal(0, dynamic.ReleaseReference(true));
        Assert.Equal(0, dynamic.TextureBytes(true));
        Assert.True(fixedOne.TextureBytes(true) > 0);
    }

    [Fact]
    public void ACollectionUnloadsWithItsLastSpriteAndComesBackWithTheNext()
    {
        var collection = Assets.Load<SpriteCollection>("Atlases/pictures")!;
        var sprites = Enumerable.Range(0, 2).Select(_ => new SceneObject("sprite").Add<SceneSprite>()).ToArray();
        foreach (var sprite in sprites) sprite.Show(collection, "left");
        Host.Step();
        Assert.Equal(2, collection.References);
        sprites[0].SceneObject.DestroyNow();
        // Switching an object off does not give its reference back; destroying it does.
        sprites[1].SceneObject.Active = false;
        Assert.Equal(1, collection.References);
        sprites[1].SceneObject.DestroyNow();
        Assert.Equal((0, 0), (collection.References, collection.TextureBytes(true)));

        Assert.Same(collection, Assets.FromAddress<SpriteCollection>("atlas_id-pictures").WaitUntilDone());
        Assert.True(collection.TextureBytes(true) > 0);
    }

    [Fact]
    public void PicturesThatWereGivenBackHoldNobodyUp()
    {
        BackEnd.Graphics = new Uploads();
        Directory.CreateDirectory(Path.Combine(folder, "templates"));
        File.WriteAllText(Path.Combine(folder, "templates", "Poster.xml"), """<SceneSprite collection="Atlases/pictures" spriteName="left"/>""");
        using (var bundle = new BundleWriter(Path.Combine(folder, "poster.bundle"), Key))
        {
            bundle.Add("Poster", AssetKinds.Template, new TemplateFolder(folder, p => Assert.Fail(p.ToString())).Link("Poster")!.ToBytes());
            bundle.Complete();
        }
        Assets.MountBundles(folder);
        var collection = Assets.Load<SceneObject>("Poster")!.Get<SceneSprite>()!.Collection!;
        // Read for its effect, since the value is thrown away. UnloadAll then gives the picture
        // back, and the new load must still finish within three frames.
        _ = collection[0].Material.MainTexture!.GraphicsId;
        Host.Step();
        collection.UnloadAll();
        var load = Assets.LoadAsync<SceneObject>("Poster");
        Host.Step(3);
        Assert.True(load.Done);
    }

    [Fact]
    public void TheLastReleaseOfAnAddressGivesItsMemoryBack()
    {
        var loads = Enumerable.Range(0, 2).Select(_ => Assets.FromAddress<SpriteCollection>("Atlases/interface")).ToArray();
        var collection = loads[0].WaitUntilDone()!;
        loads[0].Release();
        // A second release of the same load counts for nothing, so the other load still holds the
        // memory.
        loads[0].Release();
        Assert.True(collection.TextureBytes(true) > 0);
        loads[1].Release();
        Assert.Equal(0, collection.TextureBytes(true));
    }

    [Fact]
    public void SweepingLetsGoOfWhatNobodyUses()
    {
        var kept = Assets.Load<TextAsset>("GUI/Note")!;
        var id = LoadAndForget();
        // Sweep has to let go first, since the collector takes only what nobody holds; kept
        // survives because it is used again below.
        Assets.Sweep();
        GC.Collect();
        Assert.Same(kept, Assets.Load<TextAsset>("GUI/Note"));
        Assert.NotEqual(id, Assets.Load<Board>("Boards/First")!.InstanceId);

        // Not inlined, so that no reference to the board stays behind in the test's own frame and
        // keeps it alive through the collection.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static int LoadAndForget() => Assets.Load<Board>("Boards/First")!.InstanceId;
    }

    [Fact]
    public void WhatIsDamagedIsLoggedOnceAndCountsAsMissing()
    {
        var path = Path.Combine(folder, "more", "damaged.bundle");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var bundle = new BundleWriter(path, Key))
        {
            bundle.Add("Damaged", AssetKinds.Text, "These words will be changed."u8);
            bundle.Complete();
        }
        var bytes = File.ReadAllBytes(path);
        // The text lies readable in the file, so one letter can be changed: the w becomes an x,
        // and the length stays the same.
        bytes[bytes.AsSpan().IndexOf("words"u8)]++;
        File.WriteAllBytes(path, bytes);
        // Cut by 9 bytes, this bundle fails at mounting; the damaged one mounts and is refused
        // when its asset is first loaded.
        File.WriteAllBytes(Path.Combine(folder, "more", "short.bundle"), bytes[..^9]);
        File.WriteAllText(Path.Combine(folder, "more", "Loose.txt"), "loose");
        Assets.MountBundles(Path.Combine(folder, "more"));

        Assert.Contains("short.bundle", Assert.Single(TakeErrors()));
        Assert.Null(Assets.Load<TextAsset>("Damaged"));
        Assert.Null(Assets.Load<TextAsset>("Damaged"));
        Assert.Contains("Damaged", Assert.Single(TakeErrors()));
        Assert.Equal("loose", Assets.Load<TextAsset>("Loose")!.Text);
    }

    [Fact]
    public void AFaultSwitchFailsOneLoad()
    {
        // The switch is spent by one load, so the next succeeds.
        Host.Faults.FailNext("GUI/Note");
        Assert.Null(Assets.FromAddress<TextAsset>("GUI/Note").WaitUntilDone());
        Assert.NotNull(Assets.FromAddress<TextAsset>("GUI/Note").WaitUntilDone());
    }
}

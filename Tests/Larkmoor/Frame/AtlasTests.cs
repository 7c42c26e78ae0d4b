/*
 * Checks when DynamicResourcesManager loads sprite atlases, whom it answers and when it frees
 * their textures. Releases are observed by stepping frames and measuring texture bytes, since an
 * atlas object outlives its pixels. Requests go through Target, which records each answer, and the
 * manager's text report shows what is still waiting. Many expected values are frame counts, so a
 * change to the manager's pacing shows up here first.
 */
namespace Larkmoor.Tests.Frame;


public sealed class AtlasTests : GameTest
{
    private static readonly string[] names = ["pictures/toy", "pictures/tool", "pictures/food"];

    /// <summary>
    /// Field initializers run before the base constructor, so Instance has to be available before
    /// GameTest has set anything up.
    /// </summary>
    private readonly DynamicResourcesManager manager = DynamicResourcesManager.Instance;

    public AtlasTests() : base(start: false)
    {
        InstancesManager.CreateInstanceManager();
        Host.Step();
    }

    private static bool InMemory(SpriteCollection collection) => collection.TextureBytes(measure: true) > 0;

    private SpriteCollection Take(string name)
    {
        var collection = manager.LoadCollectionByName(name)!;
        Assert.True(InMemory(collection));
        return collection;
    }

    /// <summary>What the report says is wanted or about to go.</summary>
    private string Waiting(string heading) => ("\n" + manager.Log().Split($"{heading}:\n")[1]).Split("\n\n")[0].Trim();

    /// <summary>
    /// The answer is recorded before the throw, so a failing target still shows how often it was
    /// called.
    /// </summary>
    private sealed class Target : IAtlasLoadedCallback
    {
        internal readonly List<SpriteCollection?> Got = [];
        internal bool Throws;

        public void OnAtlasLoaded(SpriteCollection? collection)
        {
            Got.Add(collection);
            if (Throws) throw new InvalidOperationException("no room");
        }
    }

    [Fact]
    public void AtlasesGoOneByOneAfterTheirLastSprite()
    {
        var sprites = names.Select(n =>
        {
            var sprite = new SceneObject(n).Add<SceneSprite>();
            sprite.Show(Take(n), "");
            return sprite;
        }).ToList();
        // The collections are kept apart from the sprites, whose own references are of no use once
        // they are destroyed.
        var collections = sprites.ConvertAll(s => s.Collection!);
        Host.Step(30);
        Assert.All(collections, c => Assert.True(InMemory(c)));
        foreach (var sprite in sprites) sprite.SceneObject.DestroyNow();
        var gone = new int[3];
        // A zero in gone means still loaded, so passes count from 1. The first atlas goes in pass
        // 11, after ten frames of waiting, and the others follow six frames apart.
        for (var pass = 1; pass < 30; pass++)
        {
            Host.Step();
            for (var i = 0; i < 3; i++)
                if (gone[i] == 0 && !InMemory(collections[i])) gone[i] = pass;
        }
        Assert.Equal([11, 17, 23], gone);
        Assert.Equal(0, manager.LoadedTexturesSize);
    }

    [Fact]
    public void AWaitingAtlasIsTakenBack()
    {
        var collection = Take(names[0]);
        // A waiting atlas can be rescued by a new reference or by loading it again by name. Each
        // way gets its own round.
        foreach (var again in (Action[])[() => manager.AddRef(collection), () => Assert.Same(collection, manager.LoadCollectionByName(names[0]))])
        {
            // The first round leaves a reference behind, so the second has more than one to give
            // back before the atlas begins to wait.
            manager.AddRef(collection);
            while (collection.References > 0) manager.Release(collection);
            // Eight frames are short of the eleven after which an unused atlas goes, so it must
            // still be in the list.
            Host.Step(8);
            Assert.Equal(names[0], Waiting("Should be Released"));
            again();
            Host.Step(30);
            Assert.True(InMemory(collection));
        }
        // CleanUp(true) frees the atlas at once, with no frames in between.
        manager.CleanUp(true);
        Assert.False(InMemory(collection));
    }

    [Fact]
    public void NothingWaitsWhenMuchIsDestroyedOrTheLevelChanges()
    {
        var (first, second) = (Take(names[0]), Take(names[1]));
        manager.AddRef(first);
        manager.AddRef(second);
        // With a count of 0 the release happens inside the call to Release. The count is static
        // and goes back to 10 below, so that the second half shows the level change alone doing
        // away with the wait.
        DynamicResourcesManager.ReleaseFrameCount = 0;
        manager.Release(first);
        Assert.False(InMemory(first));
        DynamicResourcesManager.ReleaseFrameCount = 10;
        LevelsManager.OnLevelLoaded += _ =>
        {
            manager.Release(second);
            Assert.False(InMemory(second));
        };
        InstancesManager.LevelsManager!.GoTo("StartUp");
        Assert.True(Host.StepUntil(() => !InMemory(second), 100));
    }

    [Fact]
    public void RequestsInTheBackgroundShareALoad()
    {
        var (a, b, gone, late) = (new Target { Throws = true }, new Target(), new Target(), new Target());
        // Four requests make one load, and a, which asks twice, is answered once. It also throws,
        // which must be logged without keeping b from its answer.
        foreach (var target in (Target[])[a, b, gone, a]) manager.LoadCollectionByNameAsync(names[0], target, loadInBackground: true);
        Assert.Single(Waiting("Should be Loaded").Split('\n'));
        manager.UnsubscribeName(names[0], gone);
        Host.Step(2);
        Assert.Empty(b.Got);
        Assert.True(Host.StepUntil(() => b.Got.Count > 0, 30));
        Assert.Equal([names[0]], a.Got.Concat(b.Got).Select(c => c!.AssetName).Distinct());
        Assert.Equal((1, 1, 0), (a.Got.Count, b.Got.Count, gone.Got.Count));
        Assert.Contains("no room", Assert.Single(TakeErrors()));
        // The atlas is loaded by now, so the answer comes within the call, without a step, even
        // for a background request.
        manager.LoadCollectionByNameAsync(names[0], late, loadInBackground: true);
        Assert.Single(late.Got);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ALoadThatNobodyWantsAnyMoreGoes(bool shown)
    {
        var target = new Target();
        manager.LoadCollectionByNameAsync(names[0], target, loadInBackground: false);
        // Withdrawing the request leaves the loaded atlas without an owner. Without a reference it
        // is freed within the 30 frames, and with the one from AddRef it stays.
        manager.UnsubscribeName(names[0], target);
        var collection = Assets.Load<SpriteCollection>("Atlases/" + names[0])!;
        if (shown) manager.AddRef(collection);
        Host.Step(30);
        Assert.Equal(shown, InMemory(collection));
    }

    [Fact]
    public void UnknownNamesAreAnsweredWithNone()
    {
        var target = new Target();
        Assert.Null(manager.LoadCollectionByName("pictures/nothing"));
        manager.LoadCollectionByNameAsync("pictures/nothing", target, loadInBackground: false);
        manager.LoadCollectionByNameAsync("pictures/nothing", target, loadInBackground: true);
        Host.Step(5);
        // Both ways of asking answer with null instead of staying silent, so a caller waiting for
        // its atlas is not left hanging.
        Assert.Equal([null, null], target.Got);
        Assert.Equal("", Waiting("Should be Loaded"));
    }

    [Fact]
    public void ALoaderStandsForTheAtlasOfThePlatform()
    {
        var folder = Directory.CreateTempSubdirectory("atlases-").FullName;
        using (var bundle = new BundleWriter(Path.Combine(folder, "test.bundle"), new string('0', 64)))
        {
            Write(new SpriteCollectionData("real", "real-1x", true, [], []));
            // The loader has no sprites of its own and names an atlas for each resolution. Just
            // real-1x is written to the bundle, so the test relies on the platform being at 1x.
            Write(new SpriteCollectionData("loader", "loader", true, [], [], new Dictionary<string, string> { ["1x"] = "real-1x", ["2x"] = "real-2x" }));
            bundle.Complete();

            void Write(SpriteCollectionData data) => bundle.Add("atlas_" + data.Guid, AssetKinds.Collection, data.ToBytes());
        }
        Assets.MountBundles(App.DataFolder);
        Assets.MountBundles(folder);
        var table = AtlasSystem.inst;
        // The names are the parts before the dash, so real-1x is entered as "real". The lookup
        // tables have to be built after the entries are replaced, since loading by name goes
        // through them.
        table.allResourceEntries = [.. new[] { "loader", "real-1x" }.Select(guid => new AtlasResourceTocEntry { assetGUID = guid, assetName = guid.Split('-')[0], bundle = true })];
        table.CreateLookupTables();

        var target = new Target();
        manager.LoadCollectionByNameAsync("loader", target, loadInBackground: false);
        Host.Step(3);
        Assert.Empty(target.Got);
        // The request keeps the name it was asked by but already carries the GUID of the real
        // atlas.
        Assert.Equal("loader, GUID: real-1x", Waiting("Should be Loaded"));
        Host.Step(5);
        Assert.Equal("real", Assert.Single(target.Got)!.AssetName);
        Assert.Same(target.Got[0], manager.LoadCollectionByName("loader"));
        manager.LoadCollectionByNameAsync("loader", target, loadInBackground: false);
        // The first request was still unanswered after three frames, while this one is answered
        // within two.
        Host.Step(2);
        Assert.Equal(2, target.Got.Count);  // without a second load, as it is there
        Directory.Delete(folder, recursive: true);
    }
}

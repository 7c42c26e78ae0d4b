/*
 * Follows a change of level from GoTo until the cover has gone: the order of its events, listeners
 * that hold it up or throw, missing scenes, ways between levels and edits to the level graph. The
 * constructor loads the game and adds three levels; GoTo and Arrive then step the Host until
 * levelLoadingState is Idle again. The events are static members of LevelsManager, brought in by
 * the using static line, and listeners write what they hear into a shared list. While a listener
 * is subscribed to a blocking event, the change waits behind the cover.
 */
using static Larkmoor.Frame.LevelsManager;

namespace Larkmoor.Tests.Frame;

public sealed class LevelTests : GameTest
{
    private readonly List<string> heard = [];
    private readonly LevelsManager levels;

    /// <summary>A game that has loaded, and three more levels: a meadow, a wood and one whose scene is missing.</summary>
    public LevelTests()
    {
        Load();
        levels = InstancesManager.LevelsManager!;
        (levels.fadingTime, levels.useFading) = (0.1f, true);
        // The game's own first change has to be over, since GoTo refuses while another is running.
        Assert.True(Host.StepUntil(() => !IsLevelLoading, 100));
        foreach (var (id, name) in new[] { (100, "Meadow"), (101, "Wood") })
        {
            Scenes.Define(name, () => new SceneObject(name));
            // ShortName is the part after the slash, and it has to match the name the scene is
            // defined under.
            levels.Levels.Add(new Level { id = id, name = $"Land/{name}" });
        }
        levels.Levels.Add(new Level { id = 102, name = "Nowhere" });
    }

    /// <summary>
    /// Looks among inactive objects too, because the cover is switched off between changes. It
    /// gives null if there is none and throws if there are two, so each use also checks that covers
    /// don't pile up.
    /// </summary>
    private static LoadingViewController? Cover
    {
        get
        {
            var covers = new List<LoadingViewController>();
            Scenes.AllOf(covers, inactive: true);
            return covers.SingleOrDefault();
        }
    }

    private void Arrive() => Assert.True(Host.StepUntil(() => levelLoadingState == LoadingState.Idle, 200));

    private void GoTo(string name)
    {
        Assert.True(levels.GoTo(name));
        Arrive();
        Assert.Equal(name, Scenes.ActiveName);
    }

    [Fact]
    public void NothingIsDrawnBehindTheCoverUntilItFades()
    {
        static bool SceneIsDrawn(Host host) => host.Drawn.Any(static d => d.Camera.SceneObject.SceneLayer()?.style == SceneLayer.LayerType.Scene);
        // Empty, since being subscribed is what holds the change. It needs a name so that the same
        // method can be taken off again.
        static void Hold(Level level) { }

        OnLevelLoadedBlocking += Hold;
        Assert.True(levels.GoTo("Street"));
        Assert.True(Host.StepUntil(() => levelLoadingState == LoadingState.LevelPhysicallyLoaded, 100));
        Host.Step(3);
        Assert.False(SceneIsDrawn(Host));
        OnLevelLoadedBlocking -= Hold;
        Host.Step(2);
        // Still loading, yet the scene is drawn: it has to be there before the cover starts to
        // fade.
        Assert.True(IsLevelLoading && SceneIsDrawn(Host));
    }

    [Fact]
    public void AChangeIsToldInOrder()
    {
        var frames = 0;
        OnLevelStartEnding += () => heard.Add("start");
        OnPreloadLevelBlocking += Hold;
        OnLevelEnding += () => heard.Add($"ending {Scenes.ActiveName}");
        OnLevelLoaded += level => heard.Add($"loaded {level.ShortName}");
        OnLevelLoadedBlocking += Wait;
        OnLevelLoadedAndFadeWasHidden += () => heard.Add("hidden");

        Assert.True(levels.GoTo("Meadow"));
        // A second change is refused while the first runs, and the first goes on untouched.
        Assert.False(levels.GoTo("Wood"));
        // The preload listener is asked once a frame while it stays subscribed; its 0.4 becomes
        // the cover's progress.
        Assert.True(Host.StepUntil(() => frames == 3, 30));
        Assert.Equal(["start"], heard);
        Assert.True(Cover!.SceneObject.ActiveInScene);
        Assert.Equal(0.4f, Cover.LoadingProgress);
        OnPreloadLevelBlocking -= Hold;
        Host.Step(2);
        // Loading the scene goes on from the listener's 0.4 and doesn't let the bar drop back.
        Assert.InRange(Cover.LoadingProgress, 0.4f, 1);
        Host.Step(60);
        // "ending" is told while the old scene is still active. After 60 more frames "wait" stands
        // there once: this blocking event is raised a single time and then merely waited on.
        Assert.Equal(["start", "ending StartUp", "loaded Meadow", "wait Meadow"], heard);
        Assert.True(Cover.SceneObject.ActiveInScene);
        OnLevelLoadedBlocking -= Wait;
        Arrive();
        Assert.Equal("hidden", heard[^1]);
        Assert.False(Cover.SceneObject.ActiveInScene);

        float Hold()
        {
            frames++;
            return 0.4f;
        }

        void Wait(Level level) => heard.Add($"wait {level.ShortName}");
    }

    [Fact]
    public void ListenersThatThrowLeaveNoCoverBehind()
    {
        OnPreloadLevelBlocking += () => throw new InvalidOperationException("before");
        OnLevelLoaded += _ => throw new InvalidOperationException("loaded");
        OnLevelLoadedBlocking += _ => throw new InvalidOperationException("after");
        OnLevelLoaded += level => heard.Add(level.ShortName);
        GoTo("Meadow");
        // The listener added after the one that throws still hears of the level.
        Assert.Equal(["Meadow"], heard);
        Assert.Equal(3, TakeErrors().Count);
        GoTo("Wood");
        // Three errors the first time, one now: a blocking listener that throws is taken off, or
        // the change would wait for it for good, while the one on OnLevelLoaded stays.
        Assert.Single(TakeErrors());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMissingSceneLeavesTheGameWhereItIs(bool cover)
    {
        GoTo("Meadow");
        levels.useFading = cover;
        levels.GoTo("Nowhere");
        Arrive();
        Assert.Contains("Nowhere", Assert.Single(TakeErrors()));
        Assert.Equal("Meadow", levels.CurLevel?.ShortName);
        // Opening a box and closing it with Escape shows that the failed change left neither a
        // cover nor a lock on input behind.
        var box = MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation("ID_Text_Yes")
        {
            BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
            OnCloseButtonAction = static bag => bag.MessageBox.Close(),
        });
        Host.Step(40);
        Host.Press(KeyCode.Escape);
        Host.Step(40);
        Assert.False(box.Exists);
        GoTo("Wood");
    }

    [Fact]
    public void WaysLeadBackAndOn()
    {
        levels.GetLevel("Meadow")!.Ways.Add(new Way { name = "Beside", levelID = 101, levelLoadType = LoadType.AddLevel });
        // Out exists in the group alone. Beside exists in both, and the level's own way to 101 has
        // to win over the group's to 102, whose scene is missing.
        levels.Groups.Add(new Group { levels = [100, 101], ways = [new Way { name = "Out", levelID = 101 }, new Way { name = "Beside", levelID = 102 }] });
        GoTo("Meadow");
        Assert.False(levels.GoByWay("Nothing"));
        Assert.True(levels.GoByWay("Out"));
        Assert.True(levels.GoByWay(levels.GetLevel("Meadow")!, "Beside"));  // also during a change
        // Found without another frame: AddLevel brings its scene in at once, beside the change
        // that is running.
        Assert.NotNull(Scenes.Find("Wood"));
        Arrive();
        Assert.True(levels.ReloadLevel());
        Arrive();
        // Reloading Wood doesn't make Wood its own predecessor; otherwise the way back would lead
        // nowhere.
        Assert.Equal(("Wood", "Meadow"), (levels.CurLevel!.ShortName, levels.PrevLevel!.ShortName));
        Assert.True(levels.GoByWay(PreviousLevelName));
        Arrive();
        Assert.Equal("Meadow", Scenes.ActiveName);
    }

    [Fact]
    public void WhoeverGoesOnAtOnceIsCoveredAgain()
    {
        OnLevelLoadedAndFadeWasHidden += GoOn;
        Assert.True(levels.GoTo("Meadow"));
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == "Wood", 200));
        Assert.True(Cover!.SceneObject.ActiveInScene);
        Arrive();

        void GoOn()
        {
            // Taken off first, or the arrival in Wood would call it again.
            OnLevelLoadedAndFadeWasHidden -= GoOn;
            Assert.True(levels.GoTo("Wood"));
        }
    }

    [Fact]
    public void ARemovedLevelLeavesAWholeGraph()
    {
        levels.Clear();
        levels.Levels.AddRange(Enumerable.Range(0, 4).Select(id => new Level { id = id, name = $"{id}", Ways = [new Way { levelID = (id + 1) % 4 }] }));
        levels.Groups.Add(new Group { levels = [0, 1, 3], ways = [new Way { levelID = 1 }, new Way { levelID = 3 }] });
        levels.RemoveLevel(1);
        // Ids close up behind the removed one: 2 becomes 1 and 3 becomes 2. Ways follow, so the
        // old 2 to 3 is now 1 to 2, and ways to the removed level get -1.
        Assert.Equal([(0, -1), (1, 2), (2, 0)], levels.Levels.Select(l => (l.id, l.Ways[0].levelID)));
        Assert.Equal([0, 2], levels.Groups[0].levels);
        Assert.Equal([-1, 2], levels.Groups[0].ways.Select(w => w.levelID));
    }

    [Fact]
    public void TheShippedGraphFitsTheBuildList()
    {
        var shipped = Assets.Load<SceneObject>("CoreManagers/LevelsManager")!.Get<LevelsManager>()!;
        // Sorted by id, the levels have to match the build list one for one.
        Assert.Equal(Scenes.BuildList, shipped.Levels.OrderBy(l => l.id).Select(l => l.ShortName));
        foreach (var way in shipped.Levels.SelectMany(l => l.Ways).Concat(shipped.Groups.SelectMany(g => g.ways)))
        {
            Assert.NotNull(shipped.GetLevel(way.levelID));
            // These two names have a meaning of their own in GoByWay, so a way called by one of
            // them would clash with it.
            Assert.DoesNotContain(way.name, (string[])[PreviousLevelName, ReloadLevelName]);
        }
    }
}

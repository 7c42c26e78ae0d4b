/*
 * Plays the hidden object rooms in windows of several widths and checks that whatever is sought
 * can be seen, clicked and won. The constructor sets up only what a search needs, with an empty
 * Home scene to return to. Play mounts a room with a list and a kind of game and launches it; the
 * tests then find things through Tap, or draw sets directly from HOSelections, and go Home before
 * the next launch. Session, Game and Room read the current singletons, so they are valid only
 * while a room is mounted. The list of rooms comes from the content folder and feeds most of the
 * tests.
 */
using static Larkmoor.HiddenObject.SceneAndGUIModifier;

namespace Larkmoor.Tests;

/// <summary>The game's own rooms, in every shape of window.</summary>
public sealed class PlacesTests : GameTest
{
    private const int Height = 768;

    /// <summary>How far a room goes on to each side of its middle.</summary>
    private static readonly Vector2 drawn = new(1365 / 2f + 544, 512);

    private static readonly int[] widths = [1024, 1366, 1835];

    /// <summary>All rooms that have several sets of finds; only the tutorial's has one.</summary>
    public static TheoryData<string> Places
    {
        get
        {
            // Climbs from the folder of the built tests until one contains Content/rooms. Outside
            // such a tree the climb ends at the root with an exception.
            var folder = AppContext.BaseDirectory;
            while (!Directory.Exists(Path.Combine(folder, "Content", "rooms"))) folder = Path.GetDirectoryName(folder)!;
            // Ordinal order makes the list the same on every machine, which matters where only the
            // first seven rooms are taken. A room counts if a line of its file begins with
            // "groups:".
            return [.. from file in Directory.GetFiles(Path.Combine(folder, "Content", "rooms"), "*.yaml").Order(StringComparer.Ordinal)
                       where File.ReadLines(file).Any(static line => line.StartsWith("groups:", StringComparison.Ordinal))
                       select Path.GetFileNameWithoutExtension(file)];
        }
    }

    private static UniversalController Session => UniversalController.Instance;
    private static HOGame Game => (HOGame)Session.Game!;
    private static HOGameActivator Room => HOController.Instance.HOActivator!;

    /// <summary>
    /// The game is not started as a whole. The instances must exist before the scene and its level
    /// are registered, and Home must be entered before the services are set up.
    /// </summary>
    public PlacesTests() : base(start: false)
    {
        InstancesManager.CreateInstanceManager();
        // Rooms are entered and left very often here, so the fading is kept short.
        InstancesManager.LevelsManager!.fadingTime = 0.1f;
        Scenes.Define("Home", static () => new SceneObject("Home"));
        InstancesManager.LevelsManager.Levels.Add(new LevelsManager.Level { id = 50, name = "Home" });
        Go("Home");
        TimeService.Init(false, Assert.True);
        PlayerController.Instance.Init();
        TutorialController.ResolveAll();  // the first search has no clock
    }

    private void Go(string scene)
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo(scene));
        Arrive();
    }

    /// <summary>
    /// The limit is large because a room has to load; it is reached only if the scene never
    /// arrives.
    /// </summary>
    private void Arrive() => Assert.True(Host.StepUntil(static () => HasArrived, 200_000), Scenes.ActiveName);

    /// <param name="stars">From the first on, any of a room's sets is played.</param>
    private void Play(string place, GUIModifier list, int stars, params SceneModifier[] kind)
    {
        var location = CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{place}")!;
        // The points are set to the threshold of the wanted stars, so the launch takes the room at
        // exactly that skill. It must happen before the location is mounted.
        location.HOData.Points = Session.HOSettings.SkillLevels.Find(l => l.Stars == stars)!.Points;
        Session.MountLocationModel(location);
        // Without a kind the classic game is played.
        Session.HOSceneAndGUIModifier = new SceneAndGUIModifier { sceneModifiers = kind is [] ? [SceneModifier.HOClassicGame] : [.. kind], guiModifiers = [list] };
        Assert.True(Session.LaunchScene(false));
        Arrive();
    }

    /// <summary>The player looks somewhere else or changes the window before each find. Of two things that overlap the nearer may have to go first.</summary>
    [Theory, MemberData(nameof(Places))]
    public void EverythingSoughtCanBeFoundWhateverTheWindow(string place)
    {
        foreach (var width in widths)
        {
            Host.Resize(width, Height);
            Play(place, GUIModifier.TextMode, stars: 5);
            for (var found = 0; Game.Playable; found++)
            {
                // The window changes before each find: find 0 has width 1024 and zoom 100, find 1
                // has 1366 and 200, find 2 has 1835 and 100.
                Host.Resize(widths[found % 3], Height);
                Host.Step(2);
                var things = Game.HOActiveObjects;
                // Find clicks as it goes and stops at the first thing that is picked up. If none
                // can be clicked at the first zoom, all are tried again at 200, where the camera
                // moves to each thing.
                var nearer = things.Find(thing => Tap(thing, zoom: found % 2 == 0 ? 100 : 200)) ?? things.Find(thing => Tap(thing, zoom: 200));
                Assert.True(nearer is not null, $"None of {string.Join(", ", things.Select(static t => t.SceneObject.Name))} can be clicked.");
                // A found thing flies off before it is gone. Waiting for that keeps it from being
                // tried again in the next turn.
                Assert.True(Host.StepUntil(() => !nearer.Exists, 300), $"{nearer.SceneObject.Name} is not found");
            }
            Go("Home");
        }
    }

    /// <summary>Those who know a room best seek in it the wrong way round, in pairs and in differences.</summary>
    [Theory, MemberData(nameof(Places))]
    public void EveryKindCanBeWon(string place)
    {
        // All kinds and lists are marked as explained already, so that no explanation opens over
        // the room and takes the clicks.
        var player = PlayerController.Instance.PlayerInfo;
        (player.SceneModifierInfoWasShown, player.GUIModifierInfoWasShown) = ([.. Enum.GetValues<SceneModifier>()], [.. Enum.GetValues<GUIModifier>()]);
        Host.Resize(1366, Height);
        Win(GUIModifier.TextMode, SceneModifier.HOClassicGame, SceneModifier.HOMirrorGame);
        Win(GUIModifier.TextMode, SceneModifier.HOClassicGame, SceneModifier.HOVerticalMirrorGame);
        Win(GUIModifier.TextHOPairMode, SceneModifier.HOPairGame);
        Win(GUIModifier.TextDiffMode, SceneModifier.HODiffGame);

        void Win(GUIModifier list, params SceneModifier[] kind)
        {
            Play(place, list, stars: 5, kind);
            // Input is off while the round begins, and clicks made then would be lost.
            Assert.True(Host.StepUntil(static () => InputHelper.State == InputHelper.StateOfInput.ON, 600));
            while (Game.Playable)
            {
                var things = Game.HOActiveObjects;
                var found = things.Find(thing => TapAll(thing, zoom: 100)) ?? things.Find(thing => TapAll(thing, zoom: 200));
                Assert.True(found is not null, $"{string.Join(' ', kind)}: none of {string.Join(", ", things.Select(static t => t.SceneObject.Name))} can be clicked.");
                Assert.True(Host.StepUntil(() => !found.Exists, 400), $"{found.SceneObject.Name} is not found");
            }
            Go("Home");
        }

        // In a game of pairs the twin is clicked first and the thing itself second, and only the
        // second click decides the result. Where there is no twin this is a plain tap.
        bool TapAll(HOVisualObject thing, float zoom)
        {
            if (thing.Get<HOVisualObjectPair>()?.PairItem?.ThisVO is { } twin) Tap(twin, zoom);
            return Tap(thing, zoom);
        }
    }

    /// <summary>Nothing is sought under what bears the tag. Whatever else takes clicks could make a round impossible to win.</summary>
    [Fact]
    public void TheInterfaceTakesClicksOnlyWhereNothingIsSought()
    {
        Play("OldWard", GUIModifier.TextMode, stars: 1);
        Host.Step(5);
        List<SceneObject> tagged = [];
        // Tagged bars mark the areas under which things are taken out of play, so colliders may
        // lie there.
        Scenes.FindTagged("HOGUIIntersector", tagged);
        var bars = tagged.ConvertAll(static bar => WidgetMath.Absolute(bar));
        List<Collider> colliders = [];
        foreach (var window in InstancesManager.WindowsManager.VisibleViews) window.AllBelow(colliders);
        Assert.NotEmpty(colliders);
        // Each collider's place is moved to the depth of the bar before the comparison, so that
        // only its position on the screen counts. What remains are the names of enabled colliders
        // whose middle no bar covers.
        Assert.Empty(
            from collider in colliders
            let place = collider.Transform.Position
            where collider.Enabled && !bars.Exists(bar => bar.Contains(place.Z(bar.Center.Z)))
            select collider.SceneObject.Name);
    }

    /// <summary>Also where two halves share a narrow window.</summary>
    [Theory, MemberData(nameof(Places))]
    public void NothingSoughtIsCutByTheEdge(string place)
    {
        // The narrowest window is the hardest case, as its width is divided between the two
        // pictures.
        Host.Resize(widths[0], Height);
        Play(place, GUIModifier.TextDiffMode, stars: 5, SceneModifier.HODiffGame);
        Assert.True(Host.StepUntil(static () => InputHelper.State == InputHelper.StateOfInput.ON, 600));
        Assert.InRange(Game.HOVisualObjectsWithOrder!.Count, 12, 99);
        // A thing fails if it is cut in either half, so both cameras are asked.
        Assert.Empty(Game.HOVisualObjectsWithOrder.Where(static thing => CameraZoomer.Instance!.copyToCameras.Exists(half => IsCut(thing, half))).Select(static thing => thing.SceneObject.Name));

        static bool IsCut(HOVisualObject thing, Camera half)
        {
            var bounds = thing.Get<Renderer>()!.Bounds;
            var (low, high) = (half.WorldToViewport(bounds.Min).X, half.WorldToViewport(bounds.Max).X);
            // At least 85 percent of the width must lie between 0 and 1. A thing from -0.1 to 0.3
            // shows 0.3 of its 0.4, less than the 0.34 required, and counts as cut.
            return Math.Min(high, 1) - Math.Max(low, 0) < 0.85f * (high - low);
        }
    }

    private bool Tap(HOVisualObject thing, float zoom)
    {
        Host.StepUntil(static () => !DropController.Instance.AreDropsExist(), 600);  // they can lie over things
        var zoomer = (OrthoCameraZoomer)CameraZoomer.Instance!;
        zoomer.CurrentZoom = zoom;
        // At zoom 100 the camera stays in the middle; closer, it goes to the thing as far as the
        // clamp allows. The step after it lets the new position take effect before the click.
        zoomer.ClampCameraPosition(zoom == 100 ? Vector3.Zero : thing.Transform.Position.Z(0));
        Host.Step();
        // Every tap thus also checks that the camera does not look past the painted room.
        CheckEdges(zoomer.Get<Camera>()!);
        // A thing that cannot be tapped here is no failure yet: the caller goes on to another
        // thing or another zoom.
        try { Host.Tap(thing.SceneObject); }
        catch (InvalidOperationException) { return false; }
        return thing.ObjectInPickUpProcess;  // clicks close to the interface do not reach the room
    }

    /// <summary>With the mouse alone, in seven places: rounds are won, lost and left.</summary>
    [Fact]
    public void ThirtyRoundsLeaveNothingBehind()
    {
        string[] places = [.. Places.Take(7).Select(static place => place.Data)], first = [];
        var played = new List<WeakReference>();
        for (var round = 0; round < 30; round++)
        {
            // Three rounds in a row share a room and differ in their ending. Rounds 0 to 20 go
            // through seven rooms; round 21 begins again with the first.
            played.Add(PlayOne(places[round / 3 % places.Length], round % 3));
            Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Home", 200_000));
            Arrive();
            Host.Step(10);
            // After round 20 each room has been played with each ending, so what is loaded once
            // and kept is already there. The nine rounds that follow repeat known cases and may
            // add nothing.
            if (round == 3 * places.Length - 1) first = [.. Leftovers.Find()];
        }
        Assert.Equal(first, Leftovers.Find());
        // The last game is left out, because no later round has taken its place.
        Assert.DoesNotContain(played.SkipLast(1), static game => game.IsAlive);
    }

    /// <summary>
    /// Keeps the game out of the calling test: only a weak reference is handed back, so that the
    /// test itself does not hold alive what it checks. The ending is 0 for won, 1 for out of time
    /// and 2 for left.
    /// </summary>
    private WeakReference PlayOne(string place, int how)
    {
        Play(place, GUIModifier.TextMode, stars: 1);
        if (how == 0)
        {
            while (Game.Playable) Assert.Contains(Game.HOActiveObjects, thing => Tap(thing, 100) && Host.StepUntil(() => !thing.Exists, 300));
            Click("HOCompleteWindow", "Close");
        }
        else if (how == 1)
        {
            // Leaves one second on the clock, so that the time runs out by the game's own course
            // and its window opens.
            Game.Timer!.Advance(Game.Timer.RemainingTimeSec - 1);
            Click("TimeIsUpWindow", "OnBackButton");
            Click("HOFailWindow", "OnExitClick");
        }
        else
        {
            Tap(Game.HOActiveObjects[0], 100);  // it is still in the air
            Click("MainPanel", "OnCloseButtonClick");
            PressRight();
            Click("HOFailWindow", "OnExitClick");
        }
        // Read before the caller waits for Home, while the session still has this round's game.
        return new WeakReference(Game);
    }

    private static void CheckEdges(Camera camera)
    {
        // The farthest point seen is the camera's distance from the middle plus half its view.
        // With size 384 and aspect 4:3 in the middle that is 512 by 384, well inside the drawn
        // 1226.5 by 512. The one unit added below allows for rounding.
        var seen = Vector2.Abs(camera.Transform.Position.ToVector2()) + new Vector2(camera.Aspect, 1) * camera.OrthographicSize;
        Assert.True(seen.X < drawn.X + 1 && seen.Y < drawn.Y + 1, $"An edge shows at {seen}.");
    }

    /// <summary>Drawn again and again, there is always enough to seek; and where the room fits the window, nothing hides for ever.</summary>
    [Theory, MemberData(nameof(Places))]
    public void EverySetHasEnoughToSeek(string place)
    {
        var most = Session.HOSettings.MaxItemsCount;
        foreach (var width in widths)
        {
            Host.Resize(width, Height);
            var sets = new HashSet<int>();
            // Which set is played is drawn at each launch, so the room is launched until two
            // different ones have come up; a repeated set is skipped.
            while (sets.Count < 2)
            {
                Play(place, GUIModifier.TextMorphMode, stars: 5);  // has no list, which would begin the round
                if (sets.Add(Room.ActiveGroup))
                {
                    // The names are taken before the cleaning below removes things under the
                    // interface, so that a removed one is missed at the end.
                    var all = Room.HOVisualObjects.ConvertAll(static v => v.SceneObject.Name);
                    ShowList();
                    // Checked before the cleaning, which would hide the very things that are
                    // looked for here.
                    if (width == widths[0]) Assert.Empty(Room.HOVisualObjects.Where(IsUnderTheInterface).Select(static v => v.SceneObject.Name));
                    Game.CleaningObjectsWhichIntersectGUI();
                    var drawn = new HashSet<string>();
                    for (var i = 0; i < 500; i++)
                    {
                        // Things used in earlier games are given as an empty list, so each of the
                        // 500 draws is independent of the others.
                        var playing = HOSelections.GeneratePlayableObjects(Room, most, [], 1, Room.DeprecatedPairs, Room.ActiveGroup, []);
                        Assert.Equal(most, playing.Count);
                        drawn.UnionWith(playing.Select(static v => v.SceneObject.Name));
                    }
                    // In the narrowest window every thing of the set must have come up at least
                    // once in 500 draws. In the wider ones only the number drawn is checked.
                    if (width == widths[0]) Assert.Empty(all.Except(drawn));
                }
                Go("Home");
            }
        }
    }

    /// <summary>Also what cannot be seen of the interface may take a click away.</summary>
    private static bool IsUnderTheInterface(HOVisualObject thing) =>
        InstancesManager.InputManager.GetIsOverUI(CameraZoomer.Instance!.Get<Camera>()!.WorldToScreen(thing.Transform.Position));

    /// <summary>Even where the same set is played every time.</summary>
    [Theory, MemberData(nameof(Places))]
    public void FifteenSearchesAskForOtherThings(string place)
    {
        const int Searches = 15, Sought = 10;
        Play(place, GUIModifier.TextMorphMode, stars: 0);
        // Forty evenings of 15 searches are averaged, so that chance does not decide the test.
        var evenings = Enumerable.Range(0, 40).Select(static _ => Evening()).ToList();  // a single one can be unlucky
        // Four lists of ten hold 40 names at most; on average at least 30 of them must be
        // different.
        Assert.InRange(evenings.Average(static lists => lists.Take(4).SelectMany(static names => names).Distinct().Count()), 3 * Sought, 4 * Sought);
        // Neighbouring lists are compared in pairs, 14 for an evening, and may share 4 of 10 names
        // on average.
        Assert.InRange(evenings.Average(static lists => lists.Zip(lists.Skip(1), static (before, now) => before.Intersect(now).Count()).Average()), 0, 0.4 * Sought);

        static List<string[]> Evening()
        {
            var (used, lists) = (new List<HOVisualObject>(), new List<string[]>());
            for (var i = 0; i < Searches; i++)
            {
                var playing = HOSelections.GeneratePlayableObjects(Room, Sought, used, Session.HOSettings.HowMuchObjectsUsedFromPrevGames, Room.DeprecatedPairs, Room.ActiveGroup, []);
                // The list of used things grows through the evening and is handed to the next
                // draw, which is how one search influences another. Union keeps a thing drawn
                // twice only once, at its earlier place.
                used = [.. used.Union(playing)];
                // Short names are compared, so that things which differ only in their full name
                // count as the same to the player.
                lists.Add([.. playing.Select(static v => HOSelections.GetShortName(v.SceneObject.Name))]);
            }
            return lists;
        }
    }

    /// <summary>Puts the list where it covers the room, without beginning the round.</summary>
    private void ShowList()
    {
        // The panel is made by hand for the present game, since the mode played here opens none.
        // It must be active and scaled, and have two steps, before its place on the screen is
        // used.
        var list = InstancesManager.WindowsManager.CreateWindow<HOPanelViewController>(new HOTextPanelWindowStarter(Game))!.View!;
        list.SceneObject.Active = true;
        list.ScalePanels();
        Host.Step(2);
    }
}

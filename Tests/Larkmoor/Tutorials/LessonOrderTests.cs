/*
 * Lets a player meet the moments of a table in shuffled order and keeps a list of the lessons
 * heard on the way. Do turns a moment's name into play and brings the player back to the map.
 * Lessons are only noticed inside Until, which Listen, Read and Begin use for their waiting;
 * frames stepped directly through Host add nothing to the list. After the first pass the game is
 * saved and restarted, and a second pass in the same order must tell nothing.
 */
using Larkmoor.MiniGames.Flasks;
using static Larkmoor.HiddenObject.HOConstructor;

namespace Larkmoor.Tests;

/// <summary>Everything explains itself at its first use, whichever comes first, and never again.</summary>
public sealed class LessonOrderTests() : VisitTest(player: new() { Level = 22, Lessons = true, Items = { [Magnet] = 9, [Hammer] = 9, [HOFlareHint.Path] = 9 } })
{
    private const string Magnet = "Items.HOTools.Magnet", Hammer = "Items.HOTools.Hammer";

    /// <summary>What the player does, and what is explained by then.</summary>
    private static readonly Dictionary<string, string[]> moments = new()
    {
        ["rests in town"] = ["PlayButtonTutorial", "TargetTutorialAvatarCustomization", "OptionsTutorial"],
        ["uses a magnet"] = ["TargetTutorialTime", "TargetTutorialMagnet"],
        ["uses a hammer"] = ["TargetTutorialTime", "TargetTutorialHammer"],
        ["lights a flare"] = ["TargetTutorialTime", "TargetTutorialNightHint"],
        ["wins a star"] = ["TargetTutorialTime", "TargetTutorialStarForLevelComplete"],
        ["sorts flasks"] = ["TutorialFlasks1", "TutorialFlasks2"],
        ["plays mahjong"] = ["TargetTutorialMahjong1"],
        ["puts a picture together"] = ["TargetTutorialPuzzle1"],
    };

    // Names of the stages heard, each at most once; it is cleared between the two passes.
    private readonly List<string> told = [];
    // The message window seen at the last look, so that a lesson is looked up only when the window
    // changes and not in each frame it stays open.
    private TutorialMessageWindow? heard;

    private static UniversalController Session => UniversalController.Instance;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void EachLessonComesOnceInWhicheverOrder(int seed)
    {
        var order = moments.Keys.ToArray();
        // The seed fixes the order, so a case that fails can be run again just as it was.
        new Random(seed).Shuffle(order);
        Enter();
        foreach (var moment in order)
        {
            Do(moment);
            // Lessons may be shared: four moments list "TargetTutorialTime". Whichever comes first
            // tells it, and the other three find it already in the list, which is why the list is
            // not emptied between moments.
            Assert.All(moments[moment], lesson => Assert.True(told.Contains(lesson) && TutorialController.IsComplete(lesson), $"{lesson} {(TutorialController.IsComplete(lesson) ? "was not seen" : "does not end")}: the player {string.Join(", ", order)}; told {string.Join(", ", told)}"));
        }
        // What was completed has to survive in the save, for the second pass runs on a freshly
        // loaded game.
        InstancesManager.Save(false);
        Restart();
        Load();
        told.Clear();
        Enter();
        foreach (var moment in order) Do(moment);
        Assert.Empty(told);
    }

    /// <summary>What the star gives opens over the results a moment later. Once that is closed, the lesson can be read in peace.</summary>
    [Fact]
    public void AStarIsExplainedUntilTheResultsClose()
    {
        const string Star = "TargetTutorialStarForLevelComplete";
        Enter();
        BringStar();
        Assert.True(Until(static () => Front is BoughtWindowViewController { State: ViewController.WindowState.Visible }, 1200), "The star gives nothing");
        // Keeps the gift's window open for a while, so that the lesson has to outlast it and still
        // be there over the results.
        Listen(120);
        Front!.Close();
        Assert.True(Host.StepUntil(static () => Front is HOCompleteWindowViewController && TutorialMessage.CurrentWindow is LessonBubble { Exists: true, IsVisible: true }, 300));
        LessonView.AssertNothingIsHidden(Host);
        Listen(900);
        // 900 frames of reading must not end the lesson; only closing the results below does.
        Assert.False(TutorialController.IsComplete(Star));
        Front!.Close();
        Assert.True(Host.StepUntil(static () => TutorialController.IsComplete(Star), 600));
    }

    private static ViewController? Front => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window is { InputBlockNeeded: true, IsVisible: true });

    private void Do(string moment)
    {
        switch (moment)
        {
            case "rests in town": Listen(3600); break;
            case "uses a magnet": Use(Magnet); break;
            case "uses a hammer": Use(Hammer); break;
            case "lights a flare": Use(HOFlareHint.Path, Anomaly.Night); break;
            case "wins a star": WinStar(); break;
            case "sorts flasks":
                // The moment lists two lessons and is played twice. SortFlasks goes back to the
                // map by itself, so the second game starts from there like the first.
                for (var i = 0; i < 2; i++) SortFlasks();
                break;
            case "plays mahjong":
                Play(MiniGameType.Mahjong);
                Listen(900);
                break;
            default:
                Play(MiniGameType.Puzzle);
                Read();
                break;
        }
        // Resting in town starts no game, so there is nothing to return from.
        if (Session.Game is null) return;
        Return();
    }

    private void Return()
    {
        InstancesManager.LevelsManager!.useFading = true;  // a round ends when the cover comes
        Assert.True(InstancesManager.LevelsManager.GoTo("Map"));
        Assert.True(Until(static () => Scenes.ActiveName == "Map" && HasArrived, 2000));
        // Listening comes before closing, so that windows which open on arrival are noticed and
        // then cleared away for the next moment.
        Listen(60);
        CloseWindows();
    }

    // The message is noted before done is asked, so one that appears in the very frame that ends
    // the wait is not missed.
    private bool Until(Func<bool> done, int frames) => Host.StepUntil(() =>
    {
        var message = InstancesManager.WindowsManager.VisibleViews.OfType<TutorialMessageWindow>().FirstOrDefault();
        if (message != heard && message is not null && TutorialController.Tutorials.Find(stage => stage.MessageID == message.StringID) is { } lesson && !told.Contains(lesson.Name)) told.Add(lesson.Name);
        heard = message;
        return done();
    }, frames);

    // The condition never holds, so all the frames are used up, and the false that comes back
    // means nothing here.
    private void Listen(int frames) => Until(static () => false, frames);

    /// <summary>Letters stay until they are closed.</summary>
    private void Read()
    {
        Listen(90);
        // Closing one letter may bring the next, so each is followed by another 90 frames before
        // looking again; the loop ends when none is visible.
        while (InstancesManager.WindowsManager.VisibleViews.OfType<TutorialMessageCancelableWindow>().FirstOrDefault(static letter => letter.IsVisible) is { } letter)
        {
            letter.Close();
            Listen(90);
        }
    }

    private void Search(Anomaly oddity)
    {
        var place = Map.Locations.First(static place => place.GameType == GameType.HO);
        Session.MountLocationAndSectorModelByLocationModel(place);
        var game = CreateClassicGame();
        if (oddity != Anomaly.None) game.AddAnomaly(oddity);
        // Set after mounting and before Begin, so that the search starts with the oddity asked
        // for, such as the night a flare needs.
        Session.HOSceneAndGUIModifier = game.SceneAndGUIModifiers;
        Begin();
    }

    private void Play(MiniGameType game)
    {
        Session.MountLocationAndSectorModelByLocationModel(Map.Locations.First(place => place.MiniGameType == game));
        Begin();
    }

    private void Begin()
    {
        Assert.True(Session.LaunchScene(false));
        // Waits through Until and not through Host, since lessons may already speak while the game
        // is starting.
        Assert.True(Until(static () => Session.Game is not null && HasArrived, 6000), "The game does not begin");
    }

    /// <summary>It does at once what it was clicked on for.</summary>
    private void Use(string tool, Anomaly oddity = Anomaly.None)
    {
        Search(oddity);
        Read();
        // Counted before the tap, because the tool must be used up by that one click: with 9
        // magnets owned, 8 have to be left. Letters are read first, as they could lie over the
        // panel.
        var owned = PlayerController.Instance.CountOf(tool);
        Host.Tap(InstancesManager.WindowsManager.VisibleViews.OfType<HOMainPanelViewController>().First().GetHitElement(tool)!.SceneObject);
        Read();
        Listen(300);
        Assert.Equal(owned - 1, PlayerController.Instance.CountOf(tool));
    }

    private void WinStar()
    {
        BringStar();
        Listen(1200);
        CloseWindows();
    }

    private void BringStar()
    {
        Session.MountLocationAndSectorModelByLocationModel(Map.Locations.First(static place => place.GameType == GameType.HO));
        // One point below the level that has one star, so the points of a single win are enough to
        // cross it. Search then mounts the same location again, as it chooses by the same
        // condition.
        Session.CurrentLocationModel!.HOData.Points = Session.HOSettings.SkillLevels.Find(static level => level.Stars == 1)!.Points - 1;
        Search(Anomaly.None);
        Read();
        // One object is found for points, and the round is then closed as won without looking for
        // the rest.
        FindOne((HOGame)Session.Game!);
        Session.CloseGameFromWin();
    }

    private void SortFlasks()
    {
        Play(MiniGameType.Flasks);
        Listen(120);
        var game = (FlasksGame)Session.Game!;
        // The solver works from the layout as dealt, so its moves only fit when they are tapped in
        // their order: first the flask to pour from, then the one to pour into.
        foreach (var (from, to) in FlasksSolver.Solve(game.Layout)!)
        {
            Host.Tap(game.FlaskVisions[from].SceneObject);
            Host.Tap(game.FlaskVisions[to].SceneObject);
        }
        Assert.True(Until(static () => Session.CompleteWindow is HOCompleteWindowViewController, 600), $"{game.Layout.CompleteCount} flasks are sorted");
        // Gives a lesson over the results time to be heard before the way back closes them.
        Listen(300);
        Return();
    }
}

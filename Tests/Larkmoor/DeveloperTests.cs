/*
 * Plays the developer tools as a person would: the tests load the game, press keys or tap objects
 * found by name, let the host run some steps and then look at what was drawn. The steps matter,
 * because most results reach the screen only frames after the tap. Where a tool has no button to
 * tap, a test fetches its panel from the scene and calls it directly. One test forbids the tools
 * through the static DeveloperOverlay.Allowed, which has to happen before Load.
 */
namespace Larkmoor.Tests;

/// <summary>Everything that developers get at work, in a game that runs.</summary>
public sealed class DeveloperTests : GameTest
{
    /// <summary>
    /// Throws when nothing has that name, so a missing button ends the test here and not at some
    /// later assertion.
    /// </summary>
    private void Tap(string name) => Host.Tap(Scenes.Find(name) ?? throw new InvalidOperationException($"There is no '{name}'."));
    /// <summary>
    /// Searches the names of what the host drew for a part of the text, with case. Things without a
    /// name are passed over.
    /// </summary>
    private bool Shown(string text) => Host.Drawn.Any(d => d.Name?.Contains(text, StringComparison.Ordinal) == true);

    [Fact]
    public void TheOverlayShowsAndChangesTheGame()
    {
        // The key comes ahead of Load, since the lines expected below tell of the loading itself.
        Host.Press(KeyCode.F1);
        Load();
        Host.Step(30);
        Assert.True(Shown("Loading: Finished"));
        Assert.True(Shown("Static textures:"));
        Assert.True(Shown("OnLevelLoaded StartUp"));
        var overlay = Scenes.Find("Overlay")!;
        // The bounds have no size, so this asks whether one camera both shows the overlay and has
        // its very position in view.
        Assert.Contains(Camera.All, c => c.Shows(overlay) && c.Sees(new Bounds(overlay.Transform.Position, default)));

        Tap("Print");
        Host.Step(2);
        Assert.True(Shown("\"energy\": 100"));
        Tap("coins");
        Tap("countdown");
        Host.Step(30);
        Assert.True(Shown("Coins: 1010"));
        // The last digit is left open: 00:09:50 to 00:09:59 all match, so the steps in between do
        // not matter.
        Assert.True(Shown("Countdown: 00:09:5"));
        // The same two values must be seen again after the reload, which they can only be if the
        // save held them.
        Tap("save");
        Tap("reload");
        Host.Step(2);
        Load();
        Host.Step(30);
        Assert.True(Shown("Coins: 1010"));
        Assert.True(Shown("Countdown: 00:09:5"));

        Tap("updated");
        Host.Step(40);
        Assert.IsType<UpdateCompletedView>(InstancesManager.WindowsManager.VisibleViews[0]);
        Tap("mail");
        Assert.Single(Directory.GetFiles(Outbox.Folder, "*.eml"));
        // The first tap left one file. Now the next use of the folder fails, and its path has to
        // be on the screen instead.
        Host.Faults.FailNext(Outbox.Folder);  // no program for it
        Tap("mail");
        Host.Step(2);
        Assert.True(Shown(Outbox.Folder));
        Host.Press(KeyCode.Escape);
        Tap("network");
        Host.Step(20);
        Assert.True(Shown("Network: NotReachable"));
        Tap("network");
        Host.Press(KeyCode.F1);
        Host.Step(2);
        Assert.False(Shown("Loading: Finished"));
    }

    /// <summary>Whoever builds the game and plays it sees nothing that does not belong there.</summary>
    [Fact]
    public void ButtonsInTheGamesOwnWindowsComeWithTheOverlay()
    {
        Load();
        var button = new SceneObject("Win");
        DeveloperOverlay.Lend(button);
        // The state is read before the key is pressed: hidden once lent, shown after the first F1,
        // hidden after the second. What the third press does is not looked at.
        foreach (var shown in (bool[])[false, true, false])
        {
            Assert.Equal(shown, button.Active);
            Host.Press(KeyCode.F1);
            Host.Step(2);
        }
    }

    /// <summary>Players cannot give themselves coins, whatever they write into their files.</summary>
    [Fact]
    public void PlayersBuildsHaveNoneOfThis()
    {
        // The player's own file claims both permissions; the static switch set next has to
        // outweigh it.
        File.WriteAllText(Path.Combine(App.PersistentFolder, ServiceSettings.OwnFile), """{ "DeveloperTools": true, "Allowed": true }""");
        DeveloperOverlay.Allowed = false;
        Load();
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, 2000));
        // Counts through the enum, so F1 to F6 must have consecutive values.
        for (var key = KeyCode.F1; key <= KeyCode.F6; key++) Host.Press(key);
        Host.Press(KeyCode.Tab);
        Assert.All(["Overlay", "TownData", "SoundBoard", "RewardTools", "WayPointTools", "MapCheats"], static window => Assert.Null(Scenes.Find(window)));
    }

    /// <summary>
    /// Uses an amulet and gains 5000, then saves and restarts to see that both came back.
    /// Afterwards the amulet is ended in two ways: by a clock moved on a day, and by hand.
    /// </summary>
    [Fact]
    public void TheTownsDataShowsAndChangesWhatThePlayerHas()
    {
        Load();
        Host.Press(KeyCode.F3);
        Host.Step(30);
        Find("Noel");
        Tap("Add 1");
        Tap("Use");
        Tap("player");
        Tap("+5000");
        Find("PlayerLivesInBattle");
        Host.Step(30);
        Assert.True(Shown("usually 1"));
        Assert.Equal(9, PlayerController.Instance.PlayerInfo.Level);
        // Restart begins anew from what was saved, so what is shown after it does not come from
        // memory.
        InstancesManager.Save(false);
        Restart();
        Load();
        Host.Press(KeyCode.F3);
        Host.Step(30);
        Tap("player");
        Host.Step(30);
        Assert.True(Shown("5,000"));
        Find("PlayerLivesInBattle");
        Assert.True(Shown("usually 1"));

        Tap("offers");
        Find("Clock");
        Tap("+24 h");
        Host.Step(30);
        Assert.False(PlayerController.Instance.Modifiers.modifiers.Exists(static m => m.AmuletName.EndsWith("Noel")));

        Tap("items");
        Find("Noel");
        Tap("Add 1");
        Tap("Use");
        Tap("player");
        Find("Noel");
        Host.Step(30);
        Assert.True(Shown("End it"));
        Tap("End it");
        Host.Step(30);
        Assert.False(Shown("End it"));  // nor is the amulet listed any more

        void Find(string text)
        {
            // Goes to the panel itself instead of typing. The first hit is chosen, and a search
            // without hits throws here.
            var search = Scenes.Find("TownData")!.GetBelow<TownData>()!;
            search.OnSearch(text);
            search.Choose(search.Found[0]);
            Host.Step(5);
        }
    }

    /// <summary>
    /// A collection that does not load gives null, which fails like a missing sprite. Text and Note
    /// are called for the entries, so texts made on demand are checked too.
    /// </summary>
    [Fact]
    public void EverythingInTheTownHasNamePictureAndDescription()
    {
        Load();
        foreach (var entry in new[] { TownPages.Items(), TownPages.PlayersMeans(), TownPages.Places(), TownPages.Offers() }.SelectMany(page => page))
        {
            Assert.True(DynamicResourcesManager.Instance.LoadCollectionByName(entry.Collection)?.SpriteNames.Contains(entry.Sprite), $"{entry.Title}: {entry.Collection} has no {entry.Sprite}");
            Assert.DoesNotContain("#ID_", $"{entry.Title} {entry.Text()} {entry.Note()}");
        }
    }

    [Fact]
    public void TheSoundBoardPlaysEverythingAndGoesAlongOnATour()
    {
        Load();
        Host.Press(KeyCode.F4);
        Host.Step(20);
        // Fetched once and used to the end, so the test also relies on this play list outliving
        // the changes of scene.
        var music = InstancesManager.AudioManager!.CurrentPlayList;
        Assert.Equal("Intro", Track());

        Tap("click_1");
        Tap("jingle");
        Host.Step(20, 0.1f);
        // Sorted, because the order in which they started is of no interest. Names that begin with
        // "tap" are made equal first: two taps on buttons give two of them.
        Assert.Equal(["click_1", "tap", "tap", "win_ho"], Host.SoundsStarted.TakeLast(4).Select(static s => s.StartsWith("tap") ? "tap" : s).Order());  // buttons are heard, too
        Assert.Equal(AudioManager.SoundState.Paused, music.CurPlaying.Reference!.State);
        // Two seconds in, the jingle still holds the music; after three more it plays again.
        Host.Step(30, 0.1f);
        Assert.True(Shown("Intro: Playing"));

        GoTo("Street");
        var track = Track();
        Assert.Contains(track, (string?[])["Market", "Lanes"]);
        // The position must have grown on the map. A track that began again there would have the
        // right name but a smaller number.
        var seconds = music.CurPlaying.Reference!.Source.Seconds;
        GoTo("Map");
        Assert.Equal(track, Track());
        Assert.True(music.CurPlaying.Reference!.Source.Seconds > seconds);
        Assert.Equal(1, SoundObject.GetActiveSoundsAmount());

        Tap("music");
        Assert.True(music.CurPlaying.Reference.Source.Mute);
        Assert.False(OptionsData.Instance.MusicEnabled);

        string? Track() => music.CurPlaying.Reference?.Sound?.name;

        void GoTo(string place)
        {
            Tap("to " + place);
            Assert.True(Host.StepUntil(() => Scenes.ActiveName == place && !LevelsManager.IsLevelLoading, 500));
            Host.Step(30, 0.1f);
        }
    }

    [Fact]
    public void TabOffersEverythingInTownBesideTheOverlay()
    {
        Load();
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, 2000));
        Host.Press(KeyCode.Tab);
        Assert.Null(Scenes.Find("MapCheats"));  // whoever has not opened the overlay plays
        Host.Press(KeyCode.F1);
        Host.Press(KeyCode.Tab);
        var panel = Scenes.Find("MapCheats")!.GetBelow<MapCheats>()!;
        panel.OnCheatsClicked();
        panel.OnOffersClicked();
        Host.Step(60);
        // Single also fails if the click opened the window twice.
        var window = InstancesManager.WindowsManager.VisibleViews.OfType<OffersTestViewController>().Single();
        Assert.NotEqual(0, window.grid!.Transform.ChildCount);
        window.grid.GetBelow<OffersTestItem>()!.OnOfferClick();
        Host.Step(60);
        Assert.Contains(InstancesManager.WindowsManager.VisibleViews, static view => view is SmartOfferViewController);
        Host.Press(KeyCode.Tab);
        // The panel is only switched off, so it can still be asked after Tab.
        Assert.False(panel.SceneObject.ActiveInScene);
    }
}

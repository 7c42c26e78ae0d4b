using Larkmoor.MiniGames.Puzzle;

namespace Larkmoor.Tests;

/// <summary>A test that plays by the game's own rules and clock, as quickly as people do.</summary>
public abstract class PlayTest(PreparedPlayer player) : BattleTest(player)
{
    protected static HOGame Game => (HOGame)UniversalController.Instance.Game!;

    /// <summary>Some kinds of search are won while there is still something to be found.</summary>
    private static bool IsDecided => UniversalController.Instance.CompleteWindow.Exists || Game.IsComplete;

    /// <summary>A place with several rooms points at the one that is meant.</summary>
    protected static bool IsSearchOffered
    {
        get
        {
            if (Preview is not null) return true;
            if (Map.MapSectors.Find(static place => place.LocationMenu?.Menu1!.IsOpen is true) is not { LocationMenu: { HintedLocation: >= 0 and var meant } } place) return false;
            place.locationMenu_OnClick(place.Sector!.LocationModels[meant].Model!);
            return false;
        }
    }

    protected DateTime WaitUntil(DateTime time)
    {
        while (Host.DeviceTime < time) Host.Step(1, Clock.LongestDelta);
        return time;
    }

    protected void Wait(float seconds) => WaitUntil(Host.DeviceTime.AddSeconds(seconds));

    /// <summary>Plays what the preview offers, and comes back into the town, where rewards still fly. Tells whether it was won: time can run out.</summary>
    /// <param name="begin">When the player has read what there is to be read.</param>
    protected bool Play(HOPreviewWindowController? preview, float findSeconds, DateTime begin, bool lost)
    {
        WaitUntil(begin);
        var before = preview is null ? "Map" : Scenes.ActiveName;
        foreach (var card in InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().ToList())
        {
            card.Close();  // of what is sought there
            Host.Step(60);
        }
        preview?.StartScene();
        Assert.True(Host.StepUntil(() => Scenes.ActiveName != before && !LevelsManager.IsLevelLoading, 2000), "Nothing opens.");
        Host.Step(5);
        var since = Host.DeviceTime;
        if (UniversalController.Instance.Game is MiniGame booth)
        {
            CloseWindows();
            if (booth is PuzzleGame puzzle && Host.StepUntil(() => puzzle.View.startButton!.Active, 300)) puzzle.View.OnStartButtonClick();
            WaitUntil(since.AddSeconds(12 * findSeconds));
            if (lost) booth.GameFail(0);
            else booth.GameWin(0);
        }
        else
            for (var isOver = false; !isOver; isOver |= IsDecided)
            {
                since = WaitUntil(since.AddSeconds(findSeconds));
                CloseWindows();  // that explain the list, or tell that time is up
                if (LevelsManager.IsLevelLoading || Scenes.ActiveName == "Map")
                {
                    ComeHome();
                    return false;
                }
                if (!lost) Help();
                if (IsDecided) break;  // a tool has found the last things
                if (isOver = lost && Game.HOObjects.Count <= 2) UniversalController.Instance.CloseGameFromFail(timeIsUp: false);
                else FindOne(Game);
            }
        Host.StepUntil(static () => UniversalController.Instance.CompleteWindow.Exists, 600);
        Assert.Equal(lost, UniversalController.Instance.CompleteWindow is HOFailWindowViewController);
        if (lost) Click("HOFailWindow", "OnExitClick");
        else Assert.True(Host.StepUntil(() => { Host.Press(KeyCode.Escape); return LevelsManager.IsLevelLoading; }, 600));
        ComeHome();
        return !lost;
    }

    /// <summary>Before each find of a search.</summary>
    protected virtual void Help() { }

    /// <summary>A search of a season ends in a scene of its own.</summary>
    protected void ComeHome()
    {
        Host.StepUntil(static () => HasArrived, 2000);
        for (var i = 0; i < 30 && Scenes.ActiveName != "Map"; i++)
        {
            Host.Press(KeyCode.Escape);
            Host.Step(60);
        }
        Arrive("Map");
    }
}

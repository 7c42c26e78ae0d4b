using Larkmoor.MiniGames.Puzzle;

namespace Larkmoor.Tests;

/// <summary>A test that plays by the game's own rules and clock, as quickly as people do.</summary>
public abstract class PlayTest(PreparedPlayer player) : BattleTest(player)
{
    protected static HOGame Game => (HOGame)UniversalController.Instance.Game!;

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

    /// <summary>Plays what is about to open, and comes back into the town, where rewards still fly.</summary>
    /// <param name="begun">When the player has read what is sought.</param>
    protected void Play(float findSeconds, DateTime begun, bool lost)
    {
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName != "Map" && !LevelsManager.IsLevelLoading, 2000), "Nothing opens.");
        Host.Step(5);
        var since = WaitUntil(begun);
        if (UniversalController.Instance.Game is MiniGame booth)
        {
            CloseWindows();
            if (booth is PuzzleGame puzzle && Host.StepUntil(() => puzzle.View.startButton!.Active, 300)) puzzle.View.OnStartButtonClick();
            WaitUntil(since.AddSeconds(12 * findSeconds));
            if (lost) booth.GameFail(0);
            else booth.GameWin(0);
        }
        else
            for (var isOver = false; !isOver; isOver |= Game.IsComplete)
            {
                since = WaitUntil(since.AddSeconds(findSeconds));
                CloseWindows();  // that explain the list
                if (isOver = lost && Game.HOObjects.Count <= 2) UniversalController.Instance.CloseGameFromFail(timeIsUp: false);
                else FindOne(Game);
            }
        Host.StepUntil(static () => UniversalController.Instance.CompleteWindow.Exists, 600);
        Assert.Equal(lost, UniversalController.Instance.CompleteWindow is HOFailWindowViewController);
        if (lost) Click("HOFailWindow", "OnExitClick");
        else Assert.True(Host.StepUntil(() => { Host.Press(KeyCode.Escape); return LevelsManager.IsLevelLoading; }, 600));
        ComeHome();
    }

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

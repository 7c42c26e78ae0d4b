using static Larkmoor.Frame.LevelsManager;

namespace Larkmoor.Tests;

/// <summary>A test that plays mini-games as the fair does: mounted, launched, decided, and back to where the player came from.</summary>
public abstract class MiniGameTest : EconomyTest
{
    protected static UniversalController Session => UniversalController.Instance;
    protected static LocationModel Place => Session.CurrentLocationModel!;

    protected MiniGameTest()
    {
        var levels = InstancesManager.LevelsManager!;
        levels.fadingTime = 0.1f;
        Stage("Home", static () => { });
    }

    /// <summary>A level that a test builds by itself.</summary>
    protected static void Stage(string name, Action build)
    {
        var levels = InstancesManager.LevelsManager!;
        Scenes.Define(name, () =>
        {
            _ = new SceneObject(name) { Tag = "MainCamera" }.Add<Camera>();
            build();
        });
        levels.Levels.RemoveAll(level => level.name == name);
        levels.Levels.Add(new Level { id = levels.Levels.Max(static level => level.id) + 1, name = name });
    }

    /// <summary>Begins a game with one booth; its stars come at 100, 200, 300, 400 and 500 points.</summary>
    /// <param name="more">Its settings, and the items of its tools.</param>
    protected void Begin(MiniGameType game, params (string Path, string Text)[] more)
    {
        Begin([($"Locations.{game}", $$"""{ "$type": "Location", "GameType": 0, "MiniGameType": {{(int)game}}, "timeModeValues": { "0": 100 } }"""),
            ("Settings.HOSettingsModel", $$"""
                { "$type": "HOSettings", "SkillLevels": [{{string.Join(',', Enumerable.Range(0, 6).Select(static i => $$"""{ "Points": {{i * 100}}, "Stars": {{i}}, "ItemsCount": 6 }"""))}}],
                  "LocLevels": { "LocLevels": [{{string.Join(',', Enumerable.Range(0, 6).Select(static i => $$"""{ "Level": {{i}}, "Coins": 20, "Experience": 30 }"""))}}] } }
                """), .. more]);
        if (Scenes.ActiveName == "Home") return;
        Assert.True(InstancesManager.LevelsManager!.GoTo("Home"));
        Arrive("Home");
    }

    /// <summary>Waits until a scene can be seen.</summary>
    protected void Arrive(string scene)
    {
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == scene && !IsLevelLoading, 1200), $"{levelLoadingState} in {Scenes.ActiveName}");
        Host.Step(3);
    }

    /// <summary>Goes to a booth that the player knows so well, and waits until it can be played.</summary>
    protected void Play(MiniGameType game, int stars = 0)
    {
        var location = Get<LocationModel>($"Locations.{game}");
        location.HOData.Points = stars * 100;
        Session.MountLocationModel(location);
        Assert.True(Session.LaunchScene(false));
        Arrive(MiniGameControllerFactory.LevelOf(game));
    }
}

namespace Larkmoor.Tests;

/// <summary>A test on rounds in a location, in rooms without anything in them.</summary>
public abstract class SessionTest : EconomyTest
{
    protected const string Attic = "Locations.Attic";

    protected static UniversalController Session => UniversalController.Instance;
    protected static LocationModel Place => Get<LocationModel>(Attic);

    protected sealed class Round : BaseGame
    {
        public Round(int score)
        {
            scoreLayer = new ScoreLayer { Score = score };
            UniversalController.Instance.Game = this;
        }
    }

    /// <summary>A square to come from, and a place for all rooms.</summary>
    protected static LevelsManager BuildRooms()
    {
        var levels = InstancesManager.LevelsManager!;
        foreach (var name in (string[])["Square", "HOBaseScene"])
        {
            Scenes.Define(name, () => _ = new SceneObject(name) { Tag = "MainCamera" }.Add<Camera>());
            levels.Levels.RemoveAll(level => level.name == name);
            levels.Levels.Add(new LevelsManager.Level { id = levels.Levels.Max(static level => level.id) + 1, name = name });
        }
        return levels;
    }

    /// <summary>Waits until a scene can be seen.</summary>
    protected void Arrive(string scene)
    {
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == scene && !LevelsManager.IsLevelLoading, 3000));
        Host.Step(3);
    }
}

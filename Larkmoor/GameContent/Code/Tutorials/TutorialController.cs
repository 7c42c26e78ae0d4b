namespace Larkmoor;

/// <summary>Something in a scene that a tutorial points at.</summary>
public sealed record TutorialTarget(string Name);

public static class TutorialController
{
    public static void Dispose() { }

    /// <summary>Goes on where the player stopped. There are no tutorials yet.</summary>
    public static void ExecuteCurrent() { }

    /// <summary>The scene belongs to a tutorial: nothing is lost there, and tools are free.</summary>
    public static bool IsTutorialLevel => InstancesManager.LevelsManager?.CurLevel?.name.Contains("Tutorial", StringComparison.Ordinal) is true;

    /// <summary>A stage by its name.</summary>
    public static TutorialStageModel? FindByName(string name) => CurrentGameState.Instance.GetModel<TutorialStageModel>($"Tutorials.{name}");

    public static bool IsAllComplete() => true;

    /// <summary>What the player is being shown; none while no tutorial runs.</summary>
    public static TutorialTarget? GetActive() => null;
}

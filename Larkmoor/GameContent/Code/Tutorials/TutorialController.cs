using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>A step of the tutorials, in the scene that it explains. Nothing leads through them yet.</summary>
public abstract class TutorialTarget : MonoBehaviourEx
{
    /// <summary>Of the stage that it completes.</summary>
    public string Name = "";
}

/// <summary>Teaches to look closer at a room.</summary>
public sealed class TargetTutorialZoomIn : TutorialTarget
{
    public TargetTutorialZoomIn() => Name = nameof(TargetTutorialZoomIn);
}

/// <summary>Teaches to see the whole room again.</summary>
public sealed class TargetTutorialZoomOut : TutorialTarget
{
    public TargetTutorialZoomOut() => Name = nameof(TargetTutorialZoomOut);
}

/// <remarks>Stand-in: there are no tutorials, so all count as done.</remarks>
public static class TutorialController
{
    public static void Dispose() { }

    /// <summary>Goes on where the player stopped. There are no tutorials yet.</summary>
    public static void ExecuteCurrent() { }

    /// <summary>The scene belongs to a tutorial: nothing is lost there, and tools are free.</summary>
    public static bool IsTutorialLevel => InstancesManager.LevelsManager?.CurLevel?.name.Contains("Tutorial", StringComparison.Ordinal) is true;

    /// <summary>A stage by its name.</summary>
    public static TutorialStageModel? FindByName(string name) => CurrentGameState.Instance.GetModel<TutorialStageModel>(TutorialStageModel.PathOf(name));

    public static bool IsAllComplete() => true;

    /// <summary>What the player is being shown; none while no tutorial runs.</summary>
    public static TutorialTarget? GetActive() => null;
}

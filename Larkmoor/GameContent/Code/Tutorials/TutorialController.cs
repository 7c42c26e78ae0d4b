using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>
/// Leads newcomers through the stages of the design, in its order: the first that is not complete is the current one. A stage with children is a branch,
/// and one that was left half done begins anew with the next game.
/// </summary>
public static class TutorialController
{
    private const string Group = "Tutorials";
    private const float Bounce = 50;

    private static List<TutorialStageModel>? tutorials;

    public static event Action<TutorialStageModel>? CompleteTutorial;

    /// <summary>The steps that are there to be launched.</summary>
    public static List<TutorialTarget> Targets { get; } = [];

    /// <summary>All stages. Without a game there are none, until <see cref="Dispose"/>.</summary>
    public static List<TutorialStageModel> Tutorials
    {
        get
        {
            if (tutorials is not null) return tutorials;
            if (!CurrentGameState.IsExist) return tutorials = [];
            tutorials = CurrentGameState.Instance.GetAllModelsInGroup<TutorialStageModel>(Group);
            foreach (var branch in GetUncompletedTutorials()) ReUncompletedBranch(branch[0]);
            return tutorials;
        }
    }

    /// <summary>The scene belongs to a tutorial: nothing is lost there, and tools are free.</summary>
    public static bool IsTutorialLevel => InstancesManager.LevelsManager?.CurLevel?.name.Contains("Tutorial", StringComparison.Ordinal) is true;

    /// <summary>Whether the player's first search is still to be done. Nobody is hurried in that one.</summary>
    public static bool IsFirstSearch => FindByName("Tutorial8") is { IsComplete: false };

    /// <summary>The first battle is fought with lessons, and until it is won.</summary>
    public static bool IsFirstBattle => FindByName("TargetTutorialMemoryCardsEnd") is { IsComplete: false };

    /// <summary>Each root that is not done, followed by its children.</summary>
    public static List<List<TutorialStageModel>> GetUncompletedTutorials()
    {
        var branches = new List<List<TutorialStageModel>>();
        foreach (var root in Tutorials)
        {
            if (HasParent(root)) continue;
            var children = root.Children.Select(FindByName).OfType<TutorialStageModel>().ToList();
            if (children.Count > 0 ? children.TrueForAll(static child => child.IsComplete) : root.IsComplete) continue;
            branches.Add([root, .. children]);
        }
        return branches;
    }

    public static TutorialStageModel? FirstUncompleted()
    {
        foreach (var branch in GetUncompletedTutorials())
            if (branch.Find(static stage => !stage.IsComplete) is { } first) return first;
        return null;
    }

    public static TutorialStageModel? First() => Tutorials.FirstOrDefault();
    public static TutorialStageModel? Last() => Tutorials.LastOrDefault();

    /// <summary>Whether everything has been learnt, also when the design has nothing to teach.</summary>
    public static bool IsAllComplete() => Last() is not { IsComplete: false };

    /// <summary>Lessons ask several times a second, so it leaves no garbage.</summary>
    public static TutorialStageModel? FindByName(string name)
    {
        foreach (var stage in Tutorials)
            if (stage.Name == name) return stage;
        return null;
    }

    public static TutorialStageModel? GetChild(string name) => FindByName(name);
    public static bool IsComplete(string name) => FindByName(name) is { IsComplete: true };
    public static TutorialStageModel? GetParent(TutorialStageModel stage) => Tutorials.Find(other => other.Children.Contains(stage.Name));
    public static bool HasParent(TutorialStageModel stage) => GetParent(stage) is not null;
    public static bool HasChild(TutorialStageModel stage) => stage.Children.Count > 0;

    public static void AddTarget(TutorialTarget step)
    {
        if (!Targets.Contains(step)) Targets.Add(step);
    }

    public static void RemoveTarget(TutorialTarget step) => Targets.Remove(step);

    /// <summary>What the player is being shown; none while no tutorial runs.</summary>
    public static TutorialTarget? GetActive() => Targets.Find(static step => step.Active);

    public static T? Step<T>() where T : TutorialTarget => Targets.OfType<T>().FirstOrDefault(static step => step.Exists);

    /// <summary>Launches the step of the current stage, if it is there.</summary>
    public static void ExecuteCurrent()
    {
        if (FirstUncompleted() is not { } stage || StepOf(stage.Name) is not { } step) return;
        step.Launch(stage);
        if (stage.IsComplete) return;
        foreach (var other in Targets) other.Active = other == step;
    }

    /// <summary>Ends a stage through its step, and without one just marks it.</summary>
    public static void Finish(string name)
    {
        if (StepOf(name) is { } step) step.Finish(FindByName(name)!);
        else MakeComplete(name);
    }

    public static void Finish(TutorialStageModel stage) => Finish(stage.Name);

    public static void MakeComplete(string name)
    {
        if (FindByName(name) is { } stage) MakeComplete(stage);
    }

    public static void MakeComplete(TutorialStageModel stage)
    {
        stage.IsComplete = true;
        Guard.Each(CompleteTutorial, stage);
    }

    public static void MakeCompleteBranch(TutorialStageModel stage)
    {
        stage.IsComplete = true;
        foreach (var name in stage.Children) MakeComplete(name);
        Guard.Each(CompleteTutorial, stage);
    }

    public static void ReUncompletedBranch(TutorialStageModel stage)
    {
        stage.IsComplete = false;
        foreach (var name in stage.Children) FindByName(name)?.IsComplete = false;
    }

    /// <param name="direction">In place of the stage's own, which may hide something.</param>
    public static TutorialArrowWindow? ShowArrow(SceneObject? target, TutorialStageModel stage, TutorialArrow.TypeOfDirection? direction = null) =>
        stage.UseArrow && target.Exists ? TutorialArrow.ShowObject(target, direction ?? stage.Direction, stage.NonBlocking, stage.UseDarkHole, stage.HoleSizeCoeff, 1, Bounce) : null;

    public static void HideArrow(SceneObject? target, TutorialStageModel stage)
    {
        if (stage.UseArrow && target.Exists) TutorialArrow.HideObject(target);
    }

    public static void ShowMessageWindow(TutorialStageModel stage)
    {
        if (stage.UseMessageWindow) TutorialMessage.ShowWindow(stage.MessageWindow, stage.MessageID);
    }

    public static void HideMessageWindow(TutorialStageModel stage)
    {
        if (stage.UseMessageWindow) TutorialMessage.HideWindow();
    }

    public static void ResolveAll()
    {
        foreach (var stage in Tutorials) stage.IsComplete = true;
    }

    public static void ResolveAllForSimulate() => ResolveAll();

    public static void Dispose()
    {
        tutorials = null;
        Targets.Clear();
        LessonBook.Close();
    }

    private static TutorialTarget? StepOf(string name) => Targets.Find(step => step.Exists && step.Name == name);
}

/// <summary>Launches the current step whenever a scene has been loaded and can be seen.</summary>
public sealed class TutorialControllerExecuter : MonoBehaviourEx
{
    protected override void WhenCreated()
    {
        base.WhenCreated();
        LevelsManager.OnLevelLoadedAndFadeWasHidden += TutorialController.ExecuteCurrent;
    }

    protected override void WhenDestroyed()
    {
        LevelsManager.OnLevelLoadedAndFadeWasHidden -= TutorialController.ExecuteCurrent;
        base.WhenDestroyed();
    }
}

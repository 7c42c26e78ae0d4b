using Larkmoor.Economy;
using Larkmoor.HiddenObject;

namespace Larkmoor.Tutorials;

/// <summary>Holds all steps. It outlives scenes: a lesson that began in the town goes on in a room.</summary>
public static class LessonBook
{
    private const string Template = "Tutorials/Lessons", LastOfOpening = "TargetTutorialMemoryCardsEnd";

    private static SceneObject? book;

    /// <summary>Makes the steps when the player comes to the town, unless everything has been learnt.</summary>
    public static void Open()
    {
        TargetTutorial23_0.Return();
        if (book.Exists || TutorialController.FirstUncompleted() is null || LoadableResources.Load<SceneObject>(Template) is not { } steps) return;
        book = SceneObject.Copy(steps);
        book.SurviveSceneLoads();
    }

    public static void Close()
    {
        if (book.Exists)
        {
            book.Active = false;  // in what is left of this frame there may be no game that its steps could look at
            book.DestroyLater();
        }
        book = null;
    }

    /// <summary>Teaches one thing again.</summary>
    public static void Repeat(string stage)
    {
        if (TutorialController.FindByName(stage) is not { } again) return;
        TutorialController.ReUncompletedBranch(again);
        Close();
        Open();
        TutorialController.ExecuteCurrent();
    }

    /// <summary>Marks the opening as learnt for players who had searched before there were lessons.</summary>
    internal static void LeaveOutWhatIsPast()
    {
        if (TutorialController.Tutorials.Exists(static stage => stage.IsComplete) || PlayerController.Instance.PlayerInfo.Level <= 1 && UniversalController.Instance.HOStatistics.GetTotalHOCompletionCount() == 0) return;
        foreach (var stage in TutorialController.Tutorials)
        {
            TutorialController.MakeComplete(stage);
            if (stage.Name == LastOfOpening) return;
        }
    }
}

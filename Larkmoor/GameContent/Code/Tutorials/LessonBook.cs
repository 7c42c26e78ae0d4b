using Larkmoor.Economy;

namespace Larkmoor.Tutorials;

/// <summary>Holds all steps that lead through the town's scenes. It outlives them: a lesson that began in the town goes on in a room.</summary>
public static class LessonBook
{
    private static SceneObject? book;

    /// <summary>Once the player is in the town; who has learnt everything has no book.</summary>
    public static void Open()
    {
        if (book.Exists || TutorialController.FirstUncompleted() is null) return;
        book = new SceneObject("Lessons");
        book.SurviveSceneLoads();
        foreach (var stage in TutorialController.Tutorials)
        {
            if (stage.IsComplete || Lessons.Make(stage.Name) is not { } lesson) continue;
            var step = new SceneObject(stage.Name, book).Add<GuidedStep>();
            step.Begin(stage, lesson);
        }
    }

    public static void Close()
    {
        if (book.Exists) book.DestroyLater();
        book = null;
    }

    /// <summary>Players who began before there were lessons need no opening.</summary>
    internal static void LeaveOutWhatIsPast()
    {
        if (TutorialController.First() is not { IsComplete: false } || PlayerController.Instance.PlayerInfo.Level <= 1) return;
        foreach (var stage in TutorialController.Tutorials)
            if (Lessons.Make(stage.Name) is { IsLater: false }) TutorialController.MakeComplete(stage);
    }
}

namespace Larkmoor.Prepared;

/// <content>Who plays here has learnt everything.</content>
public sealed partial record PreparedPlayer
{
    /// <summary>A newcomer, whom the town leads through the first quarter of an hour.</summary>
    public bool Lessons { get; init; }

    [Preparation]
    private void Teach()
    {
        if (Lessons) return;
        foreach (var stage in CurrentGameState.Instance.GetAllModelsInGroup<TutorialStageModel>("Tutorials")) stage.IsComplete = true;
    }
}

namespace Larkmoor.Prepared;

public sealed partial record PreparedPlayer
{
    /// <summary>The quest that comes next, like "Meeting_PineCharm". Without one the story has been told, and nobody wants anything.</summary>
    public string Quest { get; init; } = "";

    [Preparation]
    private void TellTheStory()
    {
        if (GameController.LoadPrebuildData<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress) is { } story)
            CurrentGameState.Instance.GenericDataStorage.AddData(StorylineData.DataTypeName, StorylineData.Before(story, Quest));
    }
}

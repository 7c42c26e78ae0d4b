using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Chapter 1 of the story, as it is played by whoever only uses Explore and Find.</summary>
internal sealed class Story : Chapter
{
    internal override PreparedPlayer Who => new() { Quest = "Meeting_PineCharm" };

    protected override void Play()
    {
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnPlayButtonClick));
        See<QuestViewController>("what Osric wants");
    }
}

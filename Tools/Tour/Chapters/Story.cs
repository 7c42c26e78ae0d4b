using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Chapter 1 of the story, as it is played by whoever only uses Explore and Find.</summary>
internal sealed class Story : Chapter
{
    private const int MostSteps = 60;

    /// <summary>Has the level of the chapter's last quest, or would search for it in between.</summary>
    internal override PreparedPlayer Who => new() { Level = 4, Quest = "Meeting_PineCharm", Coins = 3000 };

    protected override void Play()
    {
        var chapter = GameController.Instance.GetChain("Arrival")!;
        for (var steps = 0; !IsOver(); steps++)
        {
            if (steps == MostSteps) throw new Stuck($"After {steps} steps the chapter has come to {chapter.GetProgress():P0}.");
            Visit.GoOn();
        }
        See("the next chapter");

        bool IsOver() => chapter.GetProgress(out var closed) == 1 && closed == chapter.QuestsCount;
    }
}

namespace Tour.Chapters;

/// <summary>A round in each place that has a room.</summary>
internal sealed class FirstRooms : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 7 };
    internal override bool KeepsBooks => true;

    protected override void Play()
    {
        while (Plans.LeastKnown.HOData.Points == 0)
        {
            Visit.Enter(Plans.LeastKnown);
            Visit.Win();
        }
    }
}

namespace Tour.Chapters;

/// <summary>A round in each place that opens to practised players.</summary>
internal sealed class LaterRooms : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 26 };

    protected override void Play()
    {
        Visit.LeaveTasksUndone();
        foreach (var place in Visit.OpenPlaces.Where(static place => place.NeededLevel > new FirstRooms().Who.Level))
        {
            Visit.Enter(place);
            Visit.Win();
        }
    }
}

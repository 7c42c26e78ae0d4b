using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>A newcomer chooses a figure, whose face then stands in the town's corner.</summary>
internal sealed class Figure : Chapter
{
    internal override PreparedPlayer Who => new() { Welcomed = false };
    internal override bool BeginsInTown => false;

    protected override void Play() => Visit.Start();
}

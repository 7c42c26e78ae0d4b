namespace Tour.Chapters;

/// <summary>Somebody new chooses a figure and a name, on the way into the town.</summary>
internal sealed class Newcomer : Chapter
{
    internal override PreparedPlayer Who => new() { Welcomed = false };

    internal override bool BeginsInTown => false;

    protected override void Play()
    {
        Visit.Start();
        See("in town");
    }
}

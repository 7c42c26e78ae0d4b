namespace Tour.Chapters;

/// <summary>A new player's first: bag, options, albums, a round won and one lost, tools, a new level. The next day finds everything again.</summary>
internal sealed class Evening : Chapter
{
    internal override PreparedPlayer Who => new() { Welcomed = false };
    internal override IReadOnlyList<Action> Days => [Play, FindEverythingAgain];
    internal override bool BeginsInTown => false;
    internal override bool KeepsBooks => true;

    protected override void Play() => Plans.Evening(Visit);

    private void FindEverythingAgain() => Visit.Start();
}

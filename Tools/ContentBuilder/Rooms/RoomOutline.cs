namespace ContentBuilder;

/// <summary>What a room says of itself, read before anything of it is drawn.</summary>
public sealed class RoomOutline
{
    readonly Entry entry;

    public SourceFile File { get; }
    /// <summary>The finds of each group by name.</summary>
    public Dictionary<string, Dictionary<string, Pictures.Picture>> Finds { get; }
    /// <summary>The pictures of all that is there, also of what is not sought.</summary>
    public List<Pictures.Picture> Sights { get; }
    /// <inheritdoc cref="RoomPlan.IsGentle"/>
    public bool IsGentle => entry.Flag("gentle");
    /// <summary>Its line of the moods, as it stands there.</summary>
    public string MoodIn(Entry moods) => entry.Has("mood") ? moods.Part(entry.Text("mood"))?.ToString() ?? "" : "";
    /// <summary>The words for all furniture in it.</summary>
    public IEnumerable<string> Drawn => entry.List("furniture").Concat(entry.List("things")).Where(static one => one.Has("draw")).Select(static one => one.Text("draw")).Distinct();

    /// <summary>Of all rooms that can be read.</summary>
    public static List<RoomOutline> All(ContentBuild build)
    {
        var outlines = new List<RoomOutline>();
        foreach (var file in build.In(RoomPlan.Folder))
            if (file.Folder == RoomPlan.Folder && file.Extension == ".yaml" && file.Name != RoomPlan.Moods) build.Problems.Collect(() => outlines.Add(new(file, build.Pictures)));
        return outlines;
    }

    RoomOutline(SourceFile file, Pictures pictures)
    {
        (File, entry) = (file, Entry.Read(file));
        Sights = [.. entry.List("things").Where(static e => e.Has("pic")).Select(e => pictures.Find(e.Text("pic"))).OfType<Pictures.Picture>().DistinctBy(static picture => picture.Code)];
        var finds = entry.List("things").Where(e => e.Flag("find"))
            .Select(e => (Group: e.Text("in", ""), Picture: pictures.Find(e.Text("pic")))).Where(f => f.Picture is not null).ToList();
        Finds = GroupsOf(entry).ToDictionary(group => group, group =>
            finds.Where(f => f.Group is "" || f.Group == group).DistinctBy(f => f.Picture!.Name).ToDictionary(f => Prop.NameFor(f.Picture!), f => f.Picture!));
    }

    public static string[] GroupsOf(Entry entry) => entry.Has("groups") ? entry.Words("groups") : ["a"];
}

using Engine;

namespace ContentBuilder;

/// <summary>Puts the picture of each location on a round button, and once more on one for those that are closed.</summary>
public sealed class LocationIconMaker : IMaker
{
    public const string Art = "art/locations";
    const string Collection = "locations", Hive = "town/Locations.yaml";

    public void Plan(ContentBuild build)
    {
        var files = build.In(Art).ToList();
        if (files.Count == 0 || build.Files.FirstOrDefault(f => f.Name == Hive) is not { } hive) return;
        var pictures = build.Pictures;
        var drafts = new DraftReader(pictures, build.Problems).Read(files).ToDictionary(d => d.Name);
        drafts.Remove("open", out var open);
        drafts.Remove("locked", out var locked);
        foreach (var location in Thing.Read(hive, new()).Children)  // its mistakes are reported by those who need all of it
        {
            if (location.Text(Thing.Picture) is not { } name || pictures.Find(name) is not { } picture) continue;
            drafts[location.Name] = open! with { Name = location.Name, Picture = picture.Code };
            drafts[location.Name + "_locked"] = locked! with { Name = location.Name + "_locked", Picture = picture.Code };
        }
        CollectionMaker.Plan(build, Collection, true, [.. drafts.Values], files, pictures);
    }
}

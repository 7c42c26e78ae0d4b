namespace Larkmoor.HiddenObject;

/// <summary>Names under numbers, kept as a plain list.</summary>
public sealed class HOPlacements
{
    private readonly List<(int Number, string Name)> placements = [];

    /// <summary>A copy: to change the names, set them.</summary>
    public Dictionary<int, List<string>> Placements
    {
        get => placements.GroupBy(static p => p.Number).ToDictionary(static group => group.Key, static group => group.Select(static p => p.Name).ToList());
        set
        {
            placements.Clear();
            foreach (var (number, names) in value) placements.AddRange(names.Select(name => (number, name)));
        }
    }
}

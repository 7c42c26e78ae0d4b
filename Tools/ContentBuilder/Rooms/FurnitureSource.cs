using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>Tells which source files draw a piece of furniture: what is made for one room draws no other room anew.</summary>
public sealed partial class FurnitureSource
{
    /// <param name="Says">All names in it.</param>
    /// <param name="Offers">Its class, and what that adds to others.</param>
    sealed record Source(string Hash, HashSet<string> Says, HashSet<string> Offers);

    readonly Dictionary<string, Source> files;

    /// <param name="folder">Where each class of furniture has a file of its name.</param>
    public FurnitureSource(string folder) => files = SourceFile.Below(folder).Where(static f => f.Stem != nameof(Furniture)).ToDictionary(static f => f.Stem, static file =>
    {
        var text = File.ReadAllText(file.FullPath);
        return new Source(file.Hash, [.. Names().Matches(text).Select(static m => m.Value)], [file.Stem, .. Extensions().Matches(text).Select(static m => m.Groups[1].Value)]);
    });

    /// <summary>Changes with all that draws furniture of these words.</summary>
    public string VersionOf(IEnumerable<string> words)
    {
        var needed = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var word in words)
            if (Furniture.All.TryGetValue(word, out var make)) Need(make.Method.DeclaringType!.Name);
        return ContentBuild.Hash(string.Join('\n', needed.Select(name => files[name].Hash)));

        void Need(string name)
        {
            if (!files.TryGetValue(name, out var file) || !needed.Add(name)) return;
            foreach (var (other, source) in files)
                if (source.Offers.Overlaps(file.Says)) Need(other);
        }
    }

    [GeneratedRegex(@"\b[A-Z]\w*")]
    private static partial Regex Names();

    [GeneratedRegex(@"public static .+? (\w+)\(this ")]
    private static partial Regex Extensions();
}

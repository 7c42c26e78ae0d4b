namespace Larkmoor.Utilities;

/// <summary>The authored files of the checkout that the game runs from, for tools that change them. Players' games have none.</summary>
internal static class DesignFiles
{
    private const string Mark = "Content/README.md";

    /// <summary>Where <c>Content</c> lies; none outside of a checkout.</summary>
    internal static string? Root { get => field ??= Find(); set; }

    private static string? Find()
    {
        var folder = new DirectoryInfo(App.DataFolder);
        while (folder is not null && !File.Exists(Path.Combine(folder.FullName, Mark))) folder = folder.Parent;
        return folder?.FullName;
    }

    /// <summary>Letters, digits, "_" and "-": what a file may be called wherever it goes.</summary>
    public static bool IsName(string name) => name.Length is > 0 and <= 60 && name.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-');

    private static string PathOf(string asset) => Path.Combine(Root!, "Content", "data", asset + ".json");

    /// <summary>Replaces a record in <c>Content/data</c> as a whole.</summary>
    /// <param name="folder">With a slash at its end, as in the paths of assets.</param>
    /// <returns>Why it could not be; none when it was.</returns>
    public static string? Save(string folder, string name, object record)
    {
        if (!IsName(name)) return "A name has letters, digits, _ and - only.";
        if (Root is null) return $"There is no {Mark} here.";
        return Serialization.Serialize(record, PathOf(folder + name), out var error) ? null : $"{name} could not be written. {error}";
    }

    /// <summary>What was saved last, also before it was built; none when there is nothing of the name.</summary>
    public static T? Load<T>(string folder, string name) where T : class
    {
        if (!IsName(name)) return null;
        if (Root is not null && File.Exists(PathOf(folder + name))) return Serialization.DeSerialize<T>(PathOf(folder + name));
        return LoadableResources.Load<TextAsset>(folder + name) is { } file ? Serialization.DeSerializeFromData<T>(file.Text) : null;
    }
}

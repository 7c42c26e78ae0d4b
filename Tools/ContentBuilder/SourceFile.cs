/*
 * Lists what lies below a root folder, each file with its slash-separated path relative to that
 * root, from which folder, stem and extension are worked out on request. Contents are read only
 * when the hash or the lines are asked for.
 */
using System.Security.Cryptography;

namespace ContentBuilder;

/// <summary>An authored file.</summary>
/// <param name="Name">Its path below <c>Content/</c>, with forward slashes.</param>
public sealed record SourceFile(string Name, string FullPath)
{
    /// <summary>
    /// Read and hashed on first use, then kept, so a later change to the file does not show here.
    /// </summary>
    readonly Lazy<string> hash = new(() => Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(FullPath))));

    public string Hash => hash.Value;
    public string Folder => Name.Contains('/') ? Name[..Name.LastIndexOf('/')] : "";
    public string Stem => Path.GetFileNameWithoutExtension(Name);
    public string Extension => Path.GetExtension(Name);
    public Place At(int line = 0, int column = 0) => new(FullPath, line, column);

    /// <summary>Lines that say something, with their numbers; # begins a comment.</summary>
    public IEnumerable<(int Number, string Text)> Lines() =>
        File.ReadLines(FullPath).Select((text, i) => (i + 1, text)).Where(line => line.text.Trim() is not ("" or ['#', ..]));

    public static List<SourceFile> Below(string root)
    {
        var files = new List<SourceFile>();
        if (Directory.Exists(root)) Walk(root, "");
        return files;

        void Walk(string folder, string prefix)
        {
            // Ordinal sorting makes the list independent of the file system's own order. A
            // folder's files precede those of its subfolders.
            foreach (var file in Directory.GetFiles(folder).Order(StringComparer.Ordinal))
                if (Path.GetFileName(file) is var name && name[0] != '.') files.Add(new(prefix + name, file));
            foreach (var below in Directory.GetDirectories(folder).Order(StringComparer.Ordinal))
                if (Path.GetFileName(below) is var name && name != "node_modules" && name[0] != '.') Walk(below, prefix + name + "/");
        }
    }
}

using System.ComponentModel;
using System.Diagnostics;
using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>
/// Art whose drawing code stands in for its files: figures have a thousand parts, the fair's backdrops thousands of shapes. Node.js, which comes with
/// npm, draws them once for each state of that code; after that they are sources like all others.
/// </summary>
public static partial class DrawnArt
{
    const string Drawing = "art/drawing/", Script = "/write.mjs";

    /// <summary>Brings the folder of drawings up to date and says what is in it. Each folder of code with a <c>write.mjs</c> has its own there.</summary>
    public static List<SourceFile> Bring(IReadOnlyList<SourceFile> authored, string folder)
    {
        var drawn = new List<SourceFile>();
        foreach (var script in authored.Where(static f => f.Name.StartsWith(Drawing) && f.Name.EndsWith(Script)))
        {
            var borrowed = authored.Where(f => f.Folder == script.Folder).SelectMany(static f => Import().Matches(File.ReadAllText(f.FullPath))).Select(static m => Drawing + m.Groups["file"].Value).ToHashSet();
            var code = authored.Where(f => borrowed.Contains(f.Name) || f.Folder == script.Folder).Select(f => f.Hash);
            var own = Path.Combine(folder, script.Folder[Drawing.Length..]);
            var (state, stamp) = (ContentBuild.Hash(string.Join('\n', code)), Path.Combine(own, ".drawn"));
            if (!File.Exists(stamp) || File.ReadAllText(stamp) != state)
            {
                if (Directory.Exists(own)) Directory.Delete(own, recursive: true);
                Run(script, own);
                File.WriteAllText(stamp, state);
            }
            drawn.AddRange(SourceFile.Below(own));
        }
        return drawn;
    }

    [GeneratedRegex(@"from '\.\./(?<file>[^']+)'")]
    private static partial Regex Import();

    static void Run(SourceFile script, string folder)
    {
        try
        {
            using var node = Process.Start(new ProcessStartInfo("node", [script.FullPath, folder]) { RedirectStandardError = true })!;
            var errors = node.StandardError.ReadToEnd();
            node.WaitForExit();
            if (node.ExitCode != 0) throw new ContentException(ProblemCode.Setup, script.At(), $"what it draws could not be drawn: {errors}");
        }
        catch (Win32Exception)
        {
            throw new ContentException(ProblemCode.Setup, script.At(), "Node.js is missing: install version 20 or later and build again; it draws the figures, the fair and the cottage");
        }
    }
}

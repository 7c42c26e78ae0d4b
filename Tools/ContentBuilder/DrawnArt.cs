using System.ComponentModel;
using System.Diagnostics;

namespace ContentBuilder;

/// <summary>
/// Art whose drawing code stands in for its files: figures have a thousand parts. Node.js, which comes with npm, draws them once for each state of that
/// code; after that they are sources like all others.
/// </summary>
public static class DrawnArt
{
    const string Drawing = "art/drawing/", Script = Drawing + "figures/write.mjs";

    /// <summary>Brings the folder of drawings up to date and says what is in it.</summary>
    public static List<SourceFile> Bring(IReadOnlyList<SourceFile> authored, string folder)
    {
        if (authored.FirstOrDefault(f => f.Name == Script) is not { } script) return [];
        var code = authored.Where(f => f.Name == Drawing + "sprites.mjs" || f.Folder == script.Folder).Select(f => f.Hash);
        var (state, stamp) = (ContentBuild.Hash(string.Join('\n', code)), Path.Combine(folder, ".drawn"));
        if (!File.Exists(stamp) || File.ReadAllText(stamp) != state)
        {
            Run(script, folder);
            File.WriteAllText(stamp, state);
        }
        return SourceFile.Below(folder);
    }

    static void Run(SourceFile script, string folder)
    {
        try
        {
            using var node = Process.Start(new ProcessStartInfo("node", [script.FullPath, folder]) { RedirectStandardError = true })!;
            var errors = node.StandardError.ReadToEnd();
            node.WaitForExit();
            if (node.ExitCode != 0) throw new ContentException(ProblemCode.Setup, script.At(), $"the figures could not be drawn: {errors}");
        }
        catch (Win32Exception)
        {
            throw new ContentException(ProblemCode.Setup, script.At(), "Node.js is missing: install version 20 or later and build again; it draws the figures");
        }
    }
}

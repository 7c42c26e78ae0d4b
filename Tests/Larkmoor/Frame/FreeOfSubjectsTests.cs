using System.Text.RegularExpressions;

namespace Larkmoor.Tests;

/// <summary>Who may know whom. The frame serves any game: whatever brings it together with this one's subjects lies in the start-up.</summary>
public sealed class FreeOfSubjectsTests : GameTest
{
    private static readonly string code = Path.Combine(DesignFiles.Root!, "Larkmoor"), engine = Path.Combine(DesignFiles.Root!, "Engine");

    [Fact]
    public void FrameStateAndInterfaceKnowNoSubject()
    {
        var subjects = string.Join('|', Directory.GetDirectories(Path.Combine(code, "GameContent", "Code")).Select(Path.GetFileName).Append("StartUp"));
        var use = new Regex($@"^[^/""\n]*(\bLarkmoor\.({subjects})\b|(?<![\w.])({subjects})\.[A-Z])", RegexOptions.Multiline);
        AssertNone(((string[])["Frame", "State", "UI"]).SelectMany(part => Uses(use, Path.Combine(code, "CoreEngine", part))));
        Assert.NotEmpty(Uses(use, Path.Combine(code, "CoreEngine", "StartUp")));
    }

    /// <summary>So another library can open the window one day.</summary>
    [Fact]
    public void OnlyTheDesktopsBackEndKnowsItsLibraries()
    {
        var use = new Regex(@"^[^/""\n]*\b(SDL|Silk\.NET)\w*", RegexOptions.Multiline);
        var desktop = Path.Combine(engine, "BackEnds", "Desktop");
        AssertNone(Uses(use, engine).Concat(Uses(use, code)).Where(found => !found.StartsWith(desktop, StringComparison.Ordinal)));
        Assert.NotEmpty(Uses(use, desktop));
    }

    /// <summary>In full, since what is forbidden stands at the end.</summary>
    private static void AssertNone(IEnumerable<string> uses) => Assert.True(!uses.Any(), string.Join('\n', uses));

    private static IEnumerable<string> Uses(Regex use, string folder) =>
        from file in Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories)
        from Match found in use.Matches(File.ReadAllText(file))
        where !found.Value.StartsWith("namespace", StringComparison.Ordinal)
        select $"{file}: {found.Value}";
}

using System.Text.RegularExpressions;

namespace Larkmoor.Tests;

/// <summary>The frame serves any game. Whatever brings it together with this one's subjects lies in the start-up.</summary>
public sealed class FreeOfSubjectsTests : GameTest
{
    private static readonly string code = Path.Combine(DesignFiles.Root!, "Larkmoor");

    [Fact]
    public void FrameStateAndInterfaceKnowNoSubject()
    {
        Assert.Empty(((string[])["Frame", "State", "UI"]).SelectMany(UsesIn));
        Assert.NotEmpty(UsesIn("StartUp"));
    }

    private static IEnumerable<string> UsesIn(string part)
    {
        var subjects = string.Join('|', Directory.GetDirectories(Path.Combine(code, "GameContent", "Code")).Select(Path.GetFileName).Append("StartUp"));
        var use = new Regex($@"^[^/""]*(\bLarkmoor\.({subjects})\b|(?<![\w.])({subjects})\.[A-Z])", RegexOptions.Multiline);
        return from file in Directory.EnumerateFiles(Path.Combine(code, "CoreEngine", part), "*.cs", SearchOption.AllDirectories)
            from Match found in use.Matches(File.ReadAllText(file))
            where !found.Value.StartsWith("namespace", StringComparison.Ordinal)
            select $"{Path.GetRelativePath(code, file)}: {found.Value}";
    }
}

namespace ContentBuilder;

/// <summary>Sees to it that no name which the game proposes to a player holds a blocked word: the two halves may do so only together.</summary>
public sealed class PlayerNames : IMaker
{
    private const string Folder = "data/DisplayNames/";
    private const int Longest = 9;

    public void Plan(ContentBuild build)
    {
        if (List("blockedGlobal") is not { } blocked) return;
        var words = blocked.Lines().Select(static line => line.Text).ToList();
        foreach (var adjectives in build.Files.Where(static f => f.Name.StartsWith(Folder + "adjectives", StringComparison.Ordinal)).ToList())
            if (List(adjectives.Stem.Replace("adjectives", "nouns")) is { } nouns) Check(build, adjectives, nouns, words);

        SourceFile? List(string name) => build.Files.FirstOrDefault(f => f.Name == $"{Folder}{name}.txt");
    }

    static void Check(ContentBuild build, SourceFile adjectives, SourceFile nouns, List<string> words)
    {
        foreach (var list in (SourceFile[])[adjectives, nouns])
            foreach (var (number, word) in list.Lines())
                if (word.Length > Longest) build.Problems.Add(ProblemCode.WrongValue, list.At(number, 1), $"{word} is longer than {Longest} letters");
        foreach (var (number, noun) in nouns.Lines())
            foreach (var (_, adjective) in adjectives.Lines())
                if (words.Find(word => (adjective + noun).ToLowerInvariant().Contains(word)) is { } found)
                    build.Problems.Add(ProblemCode.WrongValue, nouns.At(number, 1), $"{adjective}{noun} holds {found}, which is blocked");
    }
}

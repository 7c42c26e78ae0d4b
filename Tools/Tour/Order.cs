namespace Tour;

internal enum Plan { Short, Rounds, Kills, Rough }

/// <summary>What the command line asks for.</summary>
internal sealed record Order
{
    internal const string Usage = """
        dotnet run --project Tools/Tour -- --chapter <name>|all | --plan short|rounds|kills|rough
            [--size 1366x768] [--language de] [--to <folder>] [--count <rounds or kills>] [--seed <number>] [--at-once <chapters>]
        """;
    private const string AllChapters = "all";

    internal Plan Plan { get; init; }

    /// <summary>The names of those to play; without any, the plan is followed.</summary>
    internal IReadOnlyList<string> Chapters { get; init; } = [];

    /// <summary>How many chapters are played at the same time.</summary>
    internal int AtOnce { get; init; } = Math.Max(Environment.ProcessorCount / 2, 1);
    internal string Folder { get; init; } = Path.GetFullPath("tour");
    internal string Size { get; init; } = "1366x768";
    internal string Language { get; init; } = "en";
    internal int? Count { get; init; }
    internal int Seed { get; init; } = Random.Shared.Next(100_000);

    /// <summary>The guide's word to the program that plays: which of its starts this is, from 0.</summary>
    internal int? Day { get; init; }

    /// <summary>A chapter's word to the one who plays along: the file that tells where its services are.</summary>
    internal string? Host { get; init; }

    internal string DataFolder => Path.Combine(Folder, "data");

    /// <summary>None when something is not understood.</summary>
    internal static Order? Parse(string[] args)
    {
        var order = new Order();
        for (var i = 0; i < args.Length && order is not null; i += 2)
            order = (args[i], args.ElementAtOrDefault(i + 1)) switch
            {
                ("--plan", var name) when Enum.TryParse<Plan>(name, ignoreCase: true, out var plan) => order with { Plan = plan },
                ("--chapter", AllChapters) => order with { Chapters = Chapter.Names },
                ("--chapter", { } name) when Chapter.Names.FirstOrDefault(known => known.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } known =>
                    order with { Chapters = [known] },
                ("--at-once", var text) when int.TryParse(text, out var count) && count > 0 => order with { AtOnce = count },
                ("--to", { } folder) => order with { Folder = Path.GetFullPath(folder) },
                ("--size", { } size) => order with { Size = size },
                ("--language", { } language) => order with { Language = language },
                ("--count", var text) when int.TryParse(text, out var count) && count > 0 => order with { Count = count },
                ("--seed", var text) when int.TryParse(text, out var seed) => order with { Seed = seed },
                ("--day", var text) when int.TryParse(text, out var day) => order with { Day = day },
                ("--host", { } file) => order with { Host = file },
                _ => null,
            };
        return order;
    }
}

namespace Engine;

// Marks for classes whose objects people write in Content/town. The content builder reads them; the game itself does not.

/// <summary>The class also has a form of one line. Groups of the pattern are named like the members that they fill.</summary>
/// <param name="example">Shown when a text does not match.</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class WrittenAsAttribute(string pattern, string example) : Attribute
{
    public string Pattern => pattern;
    public string Example => example;
}

/// <summary>The text, or each text in the list or map, is the path of a model of this type. "None" and nothing at all are allowed.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PathToAttribute(Type type) : Attribute
{
    public Type Type => type;
}

/// <summary>The text is the id of a string. Authors write the English string itself.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TextIdAttribute : Attribute;

/// <summary>The number is a moment in milliseconds since the year 1. Authors write the day that begins then, like 2026-12-01.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DayAttribute : Attribute;

/// <summary>Players see objects of this class: authors must give what is set here.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ShownAttribute : Attribute
{
    public bool Name { get; init; } = true;
    public bool About { get; init; } = true;
    public bool Picture { get; init; } = true;
}

/// <summary>What the game itself says about its design data. The content builder makes one of the class that implements it.</summary>
public interface IDesignJudge
{
    /// <summary>Reads the hives, JSON by name, as the game does.</summary>
    void Load(IReadOnlyDictionary<string, string> hives);

    /// <summary>All that breaks a rule.</summary>
    /// <param name="finds">For each room, by its asset: the names of its objects, group by group.</param>
    IEnumerable<DesignMistake> Judge(IReadOnlyDictionary<string, IReadOnlyList<IReadOnlyCollection<string>>> finds);

    /// <summary>The ids of the strings that name and describe a model.</summary>
    (string Name, string About) TextsOf(string path);

    /// <summary>Names that timers of the models have, and nothing else may.</summary>
    IEnumerable<string> TimerNames();

    /// <summary>Why a record of <c>Content/data</c> cannot be part of the game; none when it can.</summary>
    string? FindFlaw(string asset, string text) => null;

    /// <summary>What players reach when, as a table to print.</summary>
    /// <param name="read">Gives what the game reads at an address; none when there is nothing.</param>
    string Balance(Func<string, byte[]?> read);
}

/// <param name="Path">The model's.</param>
/// <param name="Member">Where in it, as in "Offers[2].Name"; empty for the model as a whole.</param>
public sealed record DesignMistake(string Path, string Member, string Text);

namespace ContentBuilder;

/// <summary>A place in an authored file; line and column count from 1, 0 means the file as a whole.</summary>
public readonly record struct Place(string File, int Line = 0, int Column = 0)
{
    public override string ToString() => Line == 0 ? File : Column == 0 ? $"{File}({Line})" : $"{File}({Line},{Column})";
}

public enum ProblemCode { Setup = 1, Unreadable = 2, UnknownReference = 3, WrongValue = 4, Duplicate = 5, Template = 6, Sound = 7, Room = 8 }

/// <summary>An authored mistake that ends what is being made; <see cref="Problems.Add"/> notes one and goes on.</summary>
public sealed class ContentException(ProblemCode code, Place place, string text) : Exception(text)
{
    public ProblemCode Code => code;
    public Place Place => place;
}

/// <summary>Mistakes found so far, in the form that build tools recognise: <c>file(line,column): error LM0003: text</c>.</summary>
public sealed class Problems
{
    readonly SortedSet<(string File, int Line, int Column, string Text)> found = [];

    public int Count { get { lock (found) return found.Count; } }

    public void Add(ProblemCode code, Place place, string text)
    {
        var oneLine = text.ReplaceLineEndings(" ");
        lock (found) found.Add((place.File, place.Line, place.Column, $"{place}: error LM{(int)code:0000}: {oneLine}"));
    }

    public void Add(Problems others)
    {
        lock (found) found.UnionWith(others.found);
    }

    /// <summary>Runs a piece of work and notes the mistakes that ended it.</summary>
    public void Collect(Action work)
    {
        try { work(); }
        catch (Exception e) when (Mistakes(e) is { } mistakes)
        {
            foreach (var mistake in mistakes) Add(mistake.Code, mistake.Place, mistake.Message);
        }

        static IEnumerable<ContentException>? Mistakes(Exception e)
        {
            var all = e is AggregateException many ? many.Flatten().InnerExceptions : (IEnumerable<Exception>)[e];
            return all.All(one => one is ContentException) ? all.Cast<ContentException>() : null;
        }
    }

    /// <summary>What is printed, a line each. Files below the folder are called by their paths there, with forward slashes.</summary>
    public string[] Lines(string below)
    {
        lock (found) return [.. found.Select(f => f.Text.Replace(below + Path.DirectorySeparatorChar, "").Replace('\\', '/'))];
    }

    public void Print(TextWriter to)
    {
        foreach (var (_, _, _, text) in found) to.WriteLine(text);
    }
}

namespace Tour;

/// <summary>How long the frames of each screen took, without the rest between them.</summary>
internal sealed class FrameTimes
{
    private readonly Dictionary<string, List<(float Prepared, float Shown)>> screens = [];

    /// <param name="prepared">Until all was handed to the graphics driver.</param>
    /// <param name="shown">Until it was on the display.</param>
    internal void Add(string screen, TimeSpan prepared, TimeSpan shown)
    {
        if (!screens.TryGetValue(screen, out var frames)) screens[screen] = frames = [];
        frames.Add(((float)prepared.TotalMilliseconds, (float)shown.TotalMilliseconds));
    }

    internal void AppendTo(string path, string title) => File.AppendAllLines(path,
    [
        $"{title,-52}{"",7}{"ms until prepared",24}{"ms until shown",24}",
        $"{"",-52}{"frames",7}" + string.Concat(Enumerable.Repeat($"{"median",8}{"95 %",8}{"longest",8}", 2)),
        .. from screen in screens
           select $"{screen.Key,-52}{screen.Value.Count,7}{Spread(screen.Value.Select(static f => f.Prepared))}{Spread(screen.Value.Select(static f => f.Shown))}",
        "",
    ]);

    private static string Spread(IEnumerable<float> times)
    {
        var sorted = times.Order().ToList();
        return $"{sorted[sorted.Count / 2],8:0.0}{sorted[sorted.Count * 95 / 100],8:0.0}{sorted[^1],8:0.0}";
    }
}

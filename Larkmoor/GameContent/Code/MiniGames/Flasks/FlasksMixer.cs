/*
 * Draws a random starting position by beginning with sorted flasks and moving balls about. Draw
 * makes one candidate, and Mix asks FlasksSolver whether it can be sorted. Mix draws again when it
 * cannot, or when every kind is still complete.
 */
namespace Larkmoor.MiniGames.Flasks;

/// <summary>Mixes a solved position by moves that the player can take back, as far as the search confirms it.</summary>
public static class FlasksMixer
{
    private const int Moves = 10_000, MostTries = 50;

    public static FlasksGameLayout Mix(FlasksGameSettings.RandomLayoutSettings settings, int kinds)
    {
        var layout = new FlasksGameLayout();
        for (var i = 0; i < MostTries; i++)
        {
            layout = Draw(settings, kinds);
            if (layout.CompleteCount < settings.UniqElements && FlasksSolver.Solve(layout) is not null) break;
        }
        // When no try passes, the last one drawn is returned unconfirmed.
        return layout;
    }

    private static FlasksGameLayout Draw(FlasksGameSettings.RandomLayoutSettings settings, int kinds)
    {
        var order = Enumerable.Range(0, kinds).ToList();
        Randomizer.RandomizeList(order);
        var layout = new FlasksGameLayout();
        var count = Math.Max(settings.FlasksNum, settings.UniqElements + 1);  // without a free place nothing could be mixed, nor sorted
        for (var i = 0; i < count; i++)
        {
            var flask = new Flask();
            if (i < settings.UniqElements) Array.Fill(flask.Balls, order[i]);
            layout.Flasks.Add(flask);
        }
        var (sources, targets) = (new List<Flask>(count), new List<Flask>(count));
        for (var i = 0; i < Moves; i++)
        {
            sources.Clear();
            targets.Clear();
            foreach (var flask in layout.Flasks)
            {
                var top = flask.GetTopBallNum;
                // A ball may leave if its flask becomes empty or shows the same kind, so that it
                // could legally return. From the bottom up, 1, 2, 2 may give its top ball; 1, 1, 2
                // may not.
                if (top == 0 || top > 0 && flask.Balls[top] == flask.Balls[top - 1]) sources.Add(flask);
            }
            if (Randomizer.GetRandomElement(sources) is not { } source) break;
            foreach (var flask in layout.Flasks)
                if (flask != source && flask.IsWithEmptySlot) targets.Add(flask);
            if (Randomizer.GetRandomElement(targets) is { } target) target.Push(source.Pop());
        }
        return layout;
    }
}

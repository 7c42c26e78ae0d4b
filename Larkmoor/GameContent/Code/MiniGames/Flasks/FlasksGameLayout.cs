using Newtonsoft.Json;

namespace Larkmoor.MiniGames.Flasks;

/// <summary>Four places for balls, from the bottom up.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class Flask
{
    public const int Height = 4, Empty = -1;

    /// <summary>The kinds of the balls.</summary>
    [JsonProperty] public int[] Balls = [Empty, Empty, Empty, Empty];

    public bool IsNonEmpty => Balls[0] != Empty;
    public bool IsWithEmptySlot => Balls[^1] == Empty;

    /// <summary>The highest place that is taken, or -1.</summary>
    public int GetTopBallNum => Array.FindLastIndex(Balls, static ball => ball != Empty);
    public int TopBall => GetTopBallNum is >= 0 and var top ? Balls[top] : Empty;

    /// <summary>Four balls of one kind.</summary>
    public bool IsComplete => IsNonEmpty && Array.TrueForAll(Balls, ball => ball == Balls[0]);

    /// <summary>Whether a ball may be dropped here.</summary>
    public bool Takes(int ball) => IsWithEmptySlot && (!IsNonEmpty || TopBall == ball);

    public void Push(int ball) => Balls[GetTopBallNum + 1] = ball;

    public int Pop()
    {
        var ball = TopBall;
        Balls[GetTopBallNum] = Empty;
        return ball;
    }
}

/// <summary>A position to begin with, or the one that is played.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class FlasksGameLayout
{
    [JsonProperty] public string Name = "";
    [JsonProperty] public List<Flask> Flasks = [];

    /// <summary>Whether each round has other kinds of balls, and the flasks in another order.</summary>
    [JsonProperty] public bool Randomize;

    /// <summary>None when there is no such layout, or its text is none.</summary>
    public static FlasksGameLayout? Load(string name) =>
        LoadableResources.Load<TextAsset>(LoadableResources.FlasksLayoutsPath + name) is { } file ? Serialization.DeSerializeFromData<FlasksGameLayout>(file.Text) : null;

    /// <summary>Why it cannot be shown; none when it can.</summary>
    public string? FindMistake(int kinds)
    {
        if (Flasks is null or []) return "it has no flasks";
        foreach (var (i, flask) in Flasks.Index())
            if (flask?.Balls is not { Length: Flask.Height } balls || Array.Exists(balls, ball => ball < Flask.Empty || ball >= kinds)) return $"flask {i + 1} holds something that is no ball";
        return null;
    }

    public int BallsCount => Flasks.Sum(static flask => flask.Balls.Count(static ball => ball != Flask.Empty));
    public int CompleteCount => Flasks.Count(static flask => flask.IsComplete);

    /// <summary>Gives the balls other kinds and the flasks another order; the empty ones stand last.</summary>
    public void Shuffle(int kinds)
    {
        var order = Enumerable.Range(0, kinds).ToList();
        Randomizer.RandomizeList(order);
        foreach (var flask in Flasks)
            for (var i = 0; i < Flask.Height; i++)
                if (flask.Balls[i] != Flask.Empty) flask.Balls[i] = order[flask.Balls[i]];
        Randomizer.RandomizeList(Flasks);
        Flasks = [.. Flasks.OrderBy(static flask => !flask.IsNonEmpty)];
    }
}

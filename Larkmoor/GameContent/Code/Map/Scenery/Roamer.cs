namespace Larkmoor.Map;

/// <summary>Takes its object along a smooth way that leads back to its beginning, over and over.</summary>
public sealed class Roamer : SceneComponent
{
    /// <summary>How long a turn to the other side takes.</summary>
    private const float TurnSeconds = 1.2f;

    /// <summary>Points of the way, seen from where the object stands.</summary>
    public Vector2[] Way = [];

    /// <summary>Units a second.</summary>
    public float Speed = 4;

    /// <summary>The picture looks to the left; without a value the object never turns.</summary>
    public bool? DrawnFacingLeft;

    private Vector3 start;
    private float along, side = 1;

    protected override void WhenCreated()
    {
        start = Transform.LocalPosition;
        if (DrawnFacingLeft is not null) along = Chance.Range(0f, Way.Length);
    }

    protected override void EachFrame()
    {
        if (Way.Length < 3) return;
        var (place, slope) = At(along);
        along = (along + Speed * Clock.Delta / MathF.Max(slope.Length(), 1)) % Way.Length;
        Transform.LocalPosition = start + new Vector3(place, 0);
        if (DrawnFacingLeft is not { } left) return;
        var wanted = slope.X < 0 == left ? 1 : -1;
        if (side == wanted) return;
        side = Math.Clamp(side + wanted * 2 * Clock.Delta / TurnSeconds, -1, 1);
        Transform.LocalScale = Transform.LocalScale with { X = MathF.Sin(side * MathF.PI / 2) };
    }

    /// <summary>A place between two points, and how fast it moves on from there.</summary>
    private (Vector2 Place, Vector2 Slope) At(float share)
    {
        var i = (int)share;
        var t = share - i;
        var (a, b, c, d) = (Point(i - 1), Point(i), Point(i + 1), Point(i + 2));
        var (p, q, r) = ((c - a) / 2, a - 2.5f * b + 2 * c - d / 2, (d - a) / 2 + 1.5f * (b - c));
        return (b + (p + (q + r * t) * t) * t, p + (2 * q + 3 * r * t) * t);

        Vector2 Point(int at) => Way[(at + Way.Length) % Way.Length];
    }
}

namespace Larkmoor.Street;

/// <summary>Swings its object about its own place, as the wind moves what hangs or grows there.</summary>
public sealed class Sway : SceneComponent
{
    private float phase;

    /// <summary>Degrees to either side.</summary>
    public float Angle = 3;

    /// <summary>How long it takes from side to side and back.</summary>
    public float Seconds = 3;

    protected override void WhenCreated() => phase = Chance.Range(0, MathF.Tau);

    protected override void EachFrame()
    {
        // Gusts come and go: the second wave is slower and makes the swing wider or narrower.
        var t = phase + Clock.Time * MathF.Tau / Seconds;
        Transform.LocalAngles = new Vector3(0, 0, Angle * MathF.Sin(t) * (0.7f + 0.3f * MathF.Sin(t * 0.23f)));
    }
}

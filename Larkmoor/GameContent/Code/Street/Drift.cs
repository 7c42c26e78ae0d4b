namespace Larkmoor.Street;

/// <summary>Moves what lies below its object sideways, each thing on from where it is; what leaves at one end comes in again at the other.</summary>
public sealed class Drift : SceneComponent
{
    /// <summary>Units a second, to the right.</summary>
    public float Speed = 3;

    /// <summary>How far from the middle things turn up and vanish: out of the widest view.</summary>
    public float End = 1150;

    protected override void EachFrame()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var place = Transform[i].LocalPosition;
            place.X += Speed * Clock.Delta;
            if (MathF.Abs(place.X) > End) place.X = -MathF.CopySign(End, Speed);
            Transform[i].LocalPosition = place;
        }
    }
}

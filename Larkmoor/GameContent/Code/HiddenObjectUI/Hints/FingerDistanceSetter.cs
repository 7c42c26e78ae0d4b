namespace Larkmoor.HiddenObjectUI;

/// <summary>Lifts a lens above the finger that drags it: as far on every screen, in inches.</summary>
public sealed class FingerDistanceSetter : MonoBehaviourEx
{
    public float ReferenceHeightIninches = 2, MinimalDistance;

    private float calcedHeight;

    public float GetHeight => calcedHeight;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        var place = Transform.LocalPosition;
        calcedHeight = Distance(Screen.DisplaySize.Y, ReferenceHeightIninches, MinimalDistance, place.Y);
        Transform.LocalPosition = place with { Y = calcedHeight };
    }

    /// <param name="inches">The screen's height; 0 where it is not known.</param>
    public static float Distance(float inches, float referenceInches, float minimum, float authored) =>
        inches > 0 ? Math.Max(minimum, referenceInches / inches * authored) : minimum;
}

namespace Larkmoor;

/// <summary>Points at what a tutorial speaks of.</summary>
public sealed class TutorialArrow : MonoBehaviourEx
{
    public enum TypeOfDirection { ToLeft = 0, ToRight = 1, ToBottom = 2, ToTop = 3, Invisible = 4 }
}

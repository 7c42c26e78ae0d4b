/*
 * Begins a night search in each open place, takes one picture by lamplight and loses the search on
 * purpose, so that the next place can begin.
 */
using System.Numerics;
using Engine;

namespace Tour.Chapters;

/// <summary>Every room by night, lit by the lamp.</summary>
internal sealed class Nights : Searches
{
    protected override void Play()
    {
        foreach (var place in Visit.OpenPlaces)
        {
            Begin(place.Name, "night");
            // Half the middle's x and 1.1 times its y: a middle of (960, 540) gives (480, 594).
            Player.Point(Sight.Middle * new Vector2(0.5f, 1.1f));
            Player.Wait(0.5f);
            Player.Snap($"{place.Name} by night");
            Visit.Lose();
        }
    }
}

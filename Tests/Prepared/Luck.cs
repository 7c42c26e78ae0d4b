using System.Runtime.CompilerServices;
using Engine;

namespace Larkmoor.Prepared;

/// <summary>All that the game leaves to chance.</summary>
public static class Luck
{
    /// <summary>Has it go the same way every time.</summary>
    public static void Seed(int seed)
    {
        Chance.Seed(seed);
        Orders(null) = new Random(seed);
    }

    /// <summary>The one generator that no seed of the game reaches.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.StaticField, Name = "rand")]
    private static extern ref Random Orders([UnsafeAccessorType("Larkmoor.Frame.Randomizer, Larkmoor")] object? randomizer);
}

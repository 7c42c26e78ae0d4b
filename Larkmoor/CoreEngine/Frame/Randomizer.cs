/*
 * Offers callers an InitState whose body is empty, changing no state.
 */
namespace Larkmoor;

public static class Randomizer
{
    public static void InitState() { }
}

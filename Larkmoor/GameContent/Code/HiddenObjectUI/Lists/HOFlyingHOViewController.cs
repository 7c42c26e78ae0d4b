namespace Larkmoor.HiddenObjectUI;

/// <summary>Lies over the list: found things fly in it.</summary>
public sealed class HOFlyingHOViewController : LMViewController
{
}

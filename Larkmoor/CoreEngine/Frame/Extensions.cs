namespace Larkmoor;

public static partial class Extensions
{
    /// <summary>Whether the device reports any network.</summary>
    public static bool CheckInternet() => Device.Reachability != Reachability.NotReachable;
    public static bool IsScreen43() => false;
    public static bool IsWideScreenWithNotch() => false;
}

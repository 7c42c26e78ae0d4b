/*
 * Gives fixed answers whatever the device: a tablet on Android at scale 1. Only HasMouse asks
 * further, reading RawInput anew each time.
 */
namespace Larkmoor;

/// <summary>Facts about the device, worked out once.</summary>
public static class Platformer
{
    public static string CurRetinaType => "1x";
    public static float CurRetinaScale => 1;
    public static string CurBuildPlatform => "Android";
    public static bool IsTablet => true;
    public static bool IsPC => false;
    public static bool HasMouse => RawInput.HasMouse;
    public static bool IsOptimizationNeeded() => false;
}

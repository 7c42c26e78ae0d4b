namespace Larkmoor.Frame;

/// <summary>Facts about the device. They are worked out on first use and then stay as they are, whatever becomes of the window.</summary>
public static class Platformer
{
    private const float SmallestTablet = 7;  // inches across
    private const int LargestSingleScreen = 1399;

    /// <summary>The widest full screen on which hardly anybody sees a difference that would cost twice the memory.</summary>
    private const int LargestSingleDisplay = 1920;

    public static readonly string[] HardwarePlatformNames = ["PC", "iOS", "Android"];
    public static readonly string[] HardwareSubPlatformNames = ["iOS", "Google", "Amazon"];

    private static bool init, isTablet, isPC, isWeb;
    private static string curRetinaType = "1x", curBuildPlatform = "_PC_", deviceType = "", curBuildSubPlatform = "";
    private static float curRetinaScale = 1;

    /// <summary>"1x", or "2x" for pictures of double resolution.</summary>
    public static string CurRetinaType => Known(ref curRetinaType);
    public static float CurRetinaScale => Known(ref curRetinaScale);
    public static string CurRetinaSuffix => CurRetinaType == "1x" ? "" : "@" + CurRetinaType;

    /// <summary>Names folders of windows, texts and bundles: that of Android on every device.</summary>
    public static string CurBuildPlatform => Known(ref curBuildPlatform);
    public static string CurBuildSubPlatform => Known(ref curBuildSubPlatform);

    /// <summary>"Phone" or "Tablet", by the size of the display.</summary>
    public static string DeviceType => Known(ref deviceType);

    /// <summary>True whatever the size.</summary>
    public static bool IsTablet => Known(ref isTablet);
    public static bool IsPC => Known(ref isPC);
    public static bool IsWeb => Known(ref isWeb);

    public static float ScreenAspect => (float)Screen.Width / Screen.Height;
    public static bool HasMouse => RawInput.HasMouse;
    public static bool IsOptimizationNeeded() => false;
    public static bool IsLowMemoryDevice() => false;

    public static void Init()
    {
        isTablet = true;
        (curBuildPlatform, curBuildSubPlatform) = ("Android", "Google");
        deviceType = AndroidNativeAPI.getPhysicalScreenSize().Length() < SmallestTablet ? "Phone" : "Tablet";
        // A game that begins on the full screen still has the size of its window here: some systems take their time.
        if (Math.Max(Screen.Width, Screen.Height) > LargestSingleScreen || OptionsData.StartsInFullScreen && Screen.DisplaySize.X > LargestSingleDisplay)
            (curRetinaType, curRetinaScale) = ("2x", 2);
        init = true;
    }

    private static T Known<T>(ref T fact)
    {
        if (!init) Init();
        return fact;
    }
}

namespace Larkmoor.Frame;

/// <summary>The counterpart of <see cref="AndroidNativeAPI"/> on Apple's devices, for which the game is not built yet.</summary>
public static class iOSNativeAPI
{
    public static void shareImage(string iosPath, string title, string message) { }
    public static void sendEmail(string[] recipients, int recipientsLength, string title, string message, string attachment, string mimeType) { }
    public static void showActivityView() { }
    public static void hideActivityView() { }
    public static string getCurrentLanguage() => "";
    public static string getLocalizedPrice(string price, string locale) => "";
}

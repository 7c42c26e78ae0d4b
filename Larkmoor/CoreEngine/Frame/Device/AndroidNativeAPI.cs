namespace Larkmoor.Frame;

/// <summary>What the game asks of the device that it runs on. A desktop answers as an Android device of the present day would.</summary>
public static class AndroidNativeAPI
{
    private const int ApiLevel = 34;
    private const float UsualDpi = 96;

    public static string getCurrentLanguage() => Device.Language;
    public static string getBundleID() => App.BundleId;
    public static int getBundleVersionCode() => App.VersionCode;
    public static string getUDID() => Device.Id;
    public static string getNativeDID() => Device.Id;

    /// <summary>Width and height of the display in inches.</summary>
    public static Vector2 getPhysicalScreenSize() => Screen.DisplaySize / (Screen.Dpi > 0 ? Screen.Dpi : UsualDpi);
    public static int getAPILevel() => ApiLevel;

    // In pixels of the whole display, whatever the window's size.
    public static int getScreenWidth() => (int)Screen.DisplaySize.X;
    public static int getScreenHeight() => (int)Screen.DisplaySize.Y;
    public static int getScreenOffTimeout() => Screen.SleepTimeout;

    /// <summary>Shows the picture's file, from where it can be passed on.</summary>
    public static void shareImage(string path, string title) => Device.ShowFile(path);

    /// <summary>Puts the message where it can be pasted into any other program.</summary>
    public static void shareText(string title, string message) => Device.CopyText(message);

    /// <summary>Lays a mail with one attachment ready for the player to send.</summary>
    /// <param name="attachmentPath">A file that does not exist is left out.</param>
    public static void SendMail(string[] recipients, string title, string message, string attachmentPath) =>
        Outbox.Put(recipients, title, message, attachmentPath);

    public static bool IsStoragePermissionGranted() => true;
    public static void ShowStoragePermissionRequest() { }
}

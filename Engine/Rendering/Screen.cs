using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

public enum Orientation { Portrait = 1, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation }

/// <summary>
/// The picture inside the window, in pixels. It is never wider than 21:9 nor narrower than 4:3; bars fill the rest of the window.
/// </summary>
public static class Screen
{
    // Displays sold as 21:9 have up to 2.4:1; they get no bars.
    private const float Widest = 2.4f, Narrowest = 4 / 3f;

    public const int NeverSleep = -1;
    private static RectInt picture = new(0, 0, 1024, 768);
    private static bool fullScreen;

    public static int Width => picture.Width;
    public static int Height => picture.Height;

    /// <summary>Where no corner or cut-out of the display hides anything: on a desktop, everywhere.</summary>
    public static Rect SafeArea => new(0, 0, Width, Height);
    public static Vector2 DisplaySize => BackEnd.Window.DisplaySize;

    /// <summary>Pixels an inch; 0 when the display does not say.</summary>
    public static float Dpi => BackEnd.Window.Dpi;

    public static bool FullScreen
    {
        get => fullScreen;
        set => BackEnd.Window.FullScreen(value);
    }

    /// <summary>The sign that the system shows for the program, beside its title and among its windows.</summary>
    public static SpriteDefinition Icon
    {
        set
        {
            var (texture, region) = (value.Material.MainTexture!, value.Region);
            var side = (int)MathF.Min(region.Width, region.Height);
            var rgba = new byte[side * side * 4];
            for (var i = 0; i < side * side; i++)
                MemoryMarshal.Write(rgba.AsSpan(i * 4), texture.GetPixel((int)region.X + i % side, texture.Height - 1 - (int)region.Y - i / side).ToRgba32());
            BackEnd.Window.SetIcon(side, rgba);
        }
    }

    /// <summary>The colour of the bars beside the picture.</summary>
    public static Color FrameColor { get; set; } = new(0.12f, 0.07f, 0.16f);

    /// <summary>Seconds without a touch until the display goes dark: <see cref="NeverSleep"/>, or else as the system has it.</summary>
    public static int SleepTimeout
    {
        get;
        set => BackEnd.Window.KeepsAwake = (field = value) == NeverSleep;
    }

    // Kept for callers; a desktop does not turn.
    public static bool[] Rotations { get; } = [true, true, true, true];
    public static Orientation Orientation { get; set; } = Orientation.LandscapeLeft;

    /// <summary>Raised early in a frame when the picture has another size than in the one before.</summary>
    public static event Action? Resized;

    /// <summary>The picture's place in the window, from its lower left.</summary>
    internal static RectInt Picture => picture;

    internal static void Follow(in WindowState window)
    {
        fullScreen = window.FullScreen;
        if (window.Width <= 0 || window.Height <= 0) return;
        var width = Math.Min(window.Width, (int)MathF.Round(window.Height * Widest));
        var height = Math.Min(window.Height, (int)MathF.Round(window.Width / Narrowest));
        var next = new RectInt((window.Width - width) / 2, (window.Height - height) / 2, width, height);
        if (next == picture) return;
        var resized = next.Width != Width || next.Height != Height;
        picture = next;
        if (resized) foreach (var handler in Delegate.EnumerateInvocationList(Resized)) Guard.Run(handler);
    }
}

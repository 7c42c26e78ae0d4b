using System.Numerics;
using System.Runtime.InteropServices;

namespace Tour;

/// <summary>The display's own mouse, moved as a hand would: the window cannot tell the difference.</summary>
internal sealed partial class Mouse : IDisposable
{
    private readonly nint display = XOpenDisplay(0);

    internal Mouse()
    {
        if (display == 0) throw new PlatformNotSupportedException("The tour needs an X display.");
        Hold(false);  // a program that was killed in the middle of a click has left it down
    }

    /// <param name="place">Pixels from the display's upper left.</param>
    internal void MoveTo(Vector2 place)
    {
        _ = XTestFakeMotionEvent(display, -1, (int)place.X, (int)place.Y, 0);
        _ = XFlush(display);
    }

    internal void Hold(bool down)
    {
        _ = XTestFakeButtonEvent(display, 1, down ? 1 : 0, 0);
        _ = XFlush(display);
    }

    /// <summary>As short as a tap on a touchpad: the button is up again before the game can look.</summary>
    internal void Click()
    {
        for (var down = 1; down >= 0; down--) _ = XTestFakeButtonEvent(display, 1, down, 0);
        _ = XFlush(display);
    }

    /// <summary>One notch; forward is away from the player.</summary>
    internal void Turn(bool forward)
    {
        for (var down = 1; down >= 0; down--) _ = XTestFakeButtonEvent(display, forward ? 4u : 5, down, 0);
        _ = XFlush(display);
    }

    public void Dispose() => _ = XCloseDisplay(display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeButtonEvent(nint display, uint button, int down, nuint delay);
}

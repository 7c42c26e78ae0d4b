/*
 * Opens a window through SDL with an OpenGL 3.3 core context, and turns SDL's events into input
 * and window state. The constructor must succeed before anything else works, as all members use
 * its window handle. Each Poll drains the events through Take, which notes a wish to close and
 * passes everything else to the input, and then deals the queued input into the snapshot. Wait
 * uses the same path between polls, so what it receives is kept for the next Poll. SDL places and
 * sizes windows in its own units, which the pixel density turns into pixels.
 */
using System.Diagnostics;
using System.Numerics;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The program's window with its mouse, keyboard and touch screen, and with the OpenGL that draws in it.</summary>
internal sealed unsafe class DesktopWindow : IWindowBackEnd, IDisposable
{
    internal const int SmallestWidth = 640, SmallestHeight = 360;
    private const int UsualDpi = 96;

    private readonly DesktopInput input = new();
    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    /// <summary>
    /// Set by Take, and cleared by Poll once reported, so that one request to close is seen in one
    /// state only.
    /// </summary>
    private bool closing;

    /// <param name="size">In pixels; otherwise the usual size, or as much of it as the display has room for.</param>
    /// <exception cref="PlatformNotSupportedException">There is no display, or no OpenGL 3.3.</exception>
    internal DesktopWindow(string title, (int Width, int Height)? size)
    {
        DriverMemory.Keep();
        // Lasts to the end of the constructor, also when it throws; then the former handler is
        // back.
        using var errors = XErrors.Survive();
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);  // the device heeds them
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8);
        SDL_SetAppMetadata(App.ProductName, App.Version, App.BundleId);
        DesktopInput.Prepare();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw Missing();
        // SDL reads these attributes when it creates the window and the context, so they must be
        // set before both.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var (width, height) = size ?? UsualSize();
        window = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        if (window is null) throw Missing();
        context = SDL_GL_CreateContext(window);
        if (context is null) throw Missing();
        // Looks functions up through the context, which SDL made current when creating it.
        Gl = GL.GetApi(static name => SDL_GL_GetProcAddress(name));
        SDL_GL_SetSwapInterval(1);
        SDL_SetWindowMinimumSize(window, SmallestWidth, SmallestHeight);
        if (size is { } wanted) SetSize(wanted.Width, wanted.Height);  // only now it is known how dense the display is

        static PlatformNotSupportedException Missing() => new(SDL_GetError());
    }

    internal GL Gl { get; }

    /// <summary>The upper left corner on the display.</summary>
    internal Vector2 Place
    {
        get
        {
            int x, y;
            SDL_GetWindowPosition(window, &x, &y);
            // SDL gives window units: at density 2, a position of (100, 50) becomes (200, 100)
            // pixels.
            return new Vector2(x, y) * SDL_GetWindowPixelDensity(window);
        }
    }

    internal Vector2 Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            return new Vector2(width, height);
        }
    }

    internal bool Minimised
    {
        get => SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);
        set => _ = value ? SDL_MinimizeWindow(window) : SDL_RestoreWindow(window);
    }

    public WindowState Poll(InputSnapshot into)
    {
        (input.Size, input.Density) = (Size, SDL_GetWindowPixelDensity(window));
        // Size and density are stored first, so the input has this frame's values while it takes
        // the events.
        SDL_Event e;
        while (SDL_PollEvent(&e)) Take(e);
        input.FollowOutside();
        input.Queue.Deal(into, (int)input.Size.Y);
        var state = new WindowState((int)input.Size.X, (int)input.Size.Y, Minimised, closing, SDL_GetWindowFlags(window).HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN));
        closing = false;
        return state;
    }

    /// <summary>Lets time pass until the player presses something, or something happens to the window.</summary>
    internal void Wait(TimeSpan time)
    {
        // A fixed end, so that events which do not end the wait do not prolong it either.
        var end = Stopwatch.GetTimestamp() + (long)(time.TotalSeconds * Stopwatch.Frequency);
        while (!input.Queue.IsPressing && !closing)
        {
            var left = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), end).TotalMilliseconds;
            SDL_Event e;
            // Rounded up, since 0.4 ms cut down to 0 would not wait at all and the loop would spin
            // until the end.
            if (left <= 0 || !SDL_WaitEventTimeout(&e, (int)Math.Ceiling(left))) return;
            Take(e);
            // Returns after any window event, such as a new size, so the caller can react before
            // the time is up.
            if (e.Type is >= SDL_EventType.SDL_EVENT_WINDOW_FIRST and <= SDL_EventType.SDL_EVENT_WINDOW_LAST) return;
        }
    }

    private void Take(in SDL_Event e)
    {
        if (e.Type is SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED) closing = true;
        else input.Take(e);
    }

    public void SetSize(int w, int h)
    {
        // Takes pixels, while SDL wants window units: 1280 x 720 at density 2 asks for 640 x 360.
        var density = SDL_GetWindowPixelDensity(window);
        SDL_SetWindowSize(window, (int)MathF.Round(w / density), (int)MathF.Round(h / density));
    }

    public void FullScreen(bool on) => SDL_SetWindowFullscreen(window, on);
    public void SetTitle(string title) => SDL_SetWindowTitle(window, title);
    public void Hide() => SDL_HideWindow(window);

    public void SetIcon(int side, ReadOnlySpan<byte> rgba)
    {
        fixed (byte* pixels = rgba)
        {
            // The surface refers to the pinned bytes without copying them, so it must be destroyed
            // before the pin ends. Each row takes four bytes a pixel.
            var icon = SDL_CreateSurfaceFrom(side, side, SDL_PIXELFORMAT_RGBA32, (nint)pixels, side * 4);
            SDL_SetWindowIcon(window, icon);
            SDL_DestroySurface(icon);
        }
    }

    public string ClipboardText
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public RectInt? TextField
    {
        set
        {
            // Setting the same area again does nothing. A moved field only passes its new area on;
            // text input starts when there was no field before and stops on null.
            if (value == field) return;
            if (value is { } place)
            {
                var picture = Screen.Picture;
                // The field counts from the lower left of the picture, SDL from the upper left of
                // the window. In a window 720 pixels high, with the picture at 0 and the field's
                // top at 100, the corner lies 620 pixels down, or 310 units at density 2.
                var corner = new Vector2(picture.X + place.X, Size.Y - picture.Y - place.MaxY) / input.Density;
                var size = new Vector2(place.Width, place.Height) / input.Density;
                var area = new SDL_Rect { x = (int)corner.X, y = (int)corner.Y, w = (int)size.X, h = (int)size.Y };
                SDL_SetTextInputArea(window, &area, 0);
                if (field is null) SDL_StartTextInput(window);
            }
            else SDL_StopTextInput(window);
            field = value;
        }
    }

    public bool KeepsAwake { set => _ = value ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

    public bool Open(string address) => SDL_OpenURL(address);

    /// <summary>
    /// A display scale of 1.5 gives 144.
    /// </summary>
    public float Dpi => UsualDpi * SDL_GetWindowDisplayScale(window);

    public Vector2 DisplaySize
    {
        get
        {
            var mode = SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(window));
            // Zero when SDL knows no mode for the display.
            return mode is null ? default : new Vector2(mode->w, mode->h) * mode->pixel_density;
        }
    }

    /// <summary>Says in a box of the system's own that the program cannot go on, where the system has one.</summary>
    internal static void Complain(string title, string message) => SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    internal void Present() => SDL_GL_SwapWindow(window);

    public void Dispose()
    {
        // The context belongs to the window and goes first; SDL_Quit comes last, as both calls
        // before it need the library.
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    /// <summary>The size of the game's first window: the usual one, as far as the display has room for it.</summary>
    private static (int, int) UsualSize()
    {
        const int FrameWidth = 16, FrameHeight = 48;  // nobody knows the window's frame yet; it grows with everything else
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        // Without known bounds the usual size is taken unscaled.
        if (!SDL_GetDisplayUsableBounds(display, &room)) return (DesktopOptions.UsualWidth, DesktopOptions.UsualHeight);
        var scale = Math.Max(1, SDL_GetDisplayContentScale(display));
        return (Fitting(DesktopOptions.UsualWidth, room.w, FrameWidth), Fitting(DesktopOptions.UsualHeight, room.h, FrameHeight));

        // The frame must fit in the room too. At scale 1.5, a usual 1280 would grow to 1920, but a
        // room of 1920 less a frame of 24 leaves 1896.
        int Fitting(int usual, int room, int frame) => Math.Min((int)(usual * scale), room - (int)(frame * scale));
    }
}

using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The calls that the window library does not pass on. Levels are those of the bound texture.</summary>
[KeepStatics]
internal static unsafe class OpenGL
{
    private const int Texture2D = 0x0DE1, Rgba = 0x1908, Rgba8 = 0x8058, UnsignedByte = 0x1401;

    private static readonly Lazy<nint> library = new(static () => NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32.dll" : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1"));

    internal static void MakeLevel(int level, int width, int height) =>
        ((delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)Find("glTexImage2D"))(Texture2D, level, Rgba8, width, height, 0, Rgba, UnsignedByte, null);

    internal static void FillLevel(int level, RectInt area, byte* rgba) =>
        ((delegate* unmanaged<int, int, int, int, int, int, int, int, void*, void>)Find("glTexSubImage2D"))(Texture2D, level, area.X, area.Y, area.Width, area.Height, Rgba, UnsignedByte, rgba);

    /// <summary>Has the work on what was drawn so far begin.</summary>
    internal static void Flush() => ((delegate* unmanaged<void>)Find("glFlush"))();

    private static nint Find(string name) => NativeLibrary.GetExport(library.Value, name);
}

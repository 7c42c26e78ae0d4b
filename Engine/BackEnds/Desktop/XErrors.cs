using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The library of X ends the program at the first error that it is told of, so nobody could say what is wrong with a graphics driver.</summary>
internal static unsafe class XErrors
{
    private const string Library = "libX11.so.6";

    private sealed class Handler(delegate* unmanaged[Cdecl]<nint, nint, int> before) : IDisposable
    {
        public void Dispose() => XSetErrorHandler(before);
    }

    /// <summary>Has errors ignored until the result is disposed. Whatever has failed shows by itself. None where there is no X.</summary>
    internal static IDisposable? Survive()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _)) return null;
        return new Handler(XSetErrorHandler(&Ignore));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Ignore(nint display, nint error) => 0;

    [DllImport(Library)]
    private static extern delegate* unmanaged[Cdecl]<nint, nint, int> XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);
}

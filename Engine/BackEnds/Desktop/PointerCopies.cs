using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// X tells of each press twice: for the mouse itself and for the pointer that all mice move. The library takes the second for the first as long as the
/// button is down, but a window manager that looks at clicks holds the second back, and then a tap would count twice. Only the wheel it hears from the mouse itself.
/// </summary>
internal static unsafe class PointerCopies
{
    private const int GenericEvent = 35, ButtonPress = 4, ButtonRelease = 5, WheelUp = 4, WheelRight = 7;

    [StructLayout(LayoutKind.Sequential)]
    private struct Cookie
    {
        public int Type;
        public nuint Serial;
        public int Sent;
        public nint Display;
        public int Extension, Kind;
        public uint Number;
        public DeviceEvent* Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct DeviceEvent
    {
        public int Type;
        public nuint Serial;
        public int Sent;
        public nint Display;
        public int Extension, Kind;
        public nuint Time;
        public int Device, Source, Button;
    }

    internal static void Refuse() => SDL_SetX11EventHook(&IsWanted, 0);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool IsWanted(nint _, nint happened)
    {
        var e = (Cookie*)happened;
        return e->Type != GenericEvent || e->Kind is not (ButtonPress or ButtonRelease) || e->Data->Device != e->Data->Source || e->Data->Button is >= WheelUp and <= WheelRight;
    }
}

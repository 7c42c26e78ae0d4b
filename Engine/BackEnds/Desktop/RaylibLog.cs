using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Keeps the library's own messages off the console: errors go to the log, warnings to whoever collects them at the moment.</summary>
internal sealed unsafe class RaylibLog : IDisposable
{
    // The second group: no OpenGL at all, none of this version, none with such pixels.
    private static readonly string[] noWindow = ["GLFW: Failed to initialize", "GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545"];
    private static RaylibLog? collector;
    private readonly List<string> messages = [];

    internal static void Quieten()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Take);
    }

    internal static RaylibLog Collect() => collector = new RaylibLog();

    public void Dispose() => collector = null;

    public override string ToString() => messages.Count == 0 ? "no reason was given" : string.Join("; ", messages);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Take(int level, sbyte* text, sbyte* arguments)
    {
        var message = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (level >= (int)TraceLogLevel.Error) Log.Error(message);
        else collector?.messages.Add(message);
        if (!Array.Exists(noWindow, message.StartsWith)) return;
        // The library would go on without a window and crash.
        Console.Error.WriteLine($"No window could be opened: a display with OpenGL 3.3 is needed. ({collector})");
        Environment.Exit(1);
    }
}

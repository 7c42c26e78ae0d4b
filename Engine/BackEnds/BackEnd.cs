namespace Engine;

/// <summary>What the engine runs on at present; without a window that is the headless set.</summary>
internal static class BackEnd
{
    internal static IGraphicsBackEnd Graphics { get; set; } = new HeadlessGraphics();
    internal static IWindowBackEnd Window { get; set; } = new HeadlessWindow();
    internal static ISoundBackEnd Sound { get; set; } = new HeadlessSound();
}

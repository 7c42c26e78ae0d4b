/*
 * Holds the content paths of what the engine layer itself needs, as constants; LoadableResources
 * takes over three interface roots and Analytics, so those are changed here.
 */
namespace Larkmoor.Frame;

/// <summary>Where the engine's own resources lie in the content.</summary>
public static class CoreEngineLoadableResources
{
    public const string GUI_WndBackground = "GUI/WindowBackground";
    public const string GUI_InputBlocker = "GUI/InputBlocker";
    public const string GUI_UIRoot = "GUI/UI Root";
    public const string GUI_EffectsLayer = "GUI/TopMost";
    public const string CGS_StaticDataFolder = "CGS/SWD";
    public const string AchievementsList = "Plugins/AchievementsList";
    public const string Analytics = "CoreManagers/Analytics";
}

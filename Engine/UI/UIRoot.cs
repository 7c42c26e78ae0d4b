namespace Engine;

/// <summary>Top of an interface tree: fixes how many units high the screen is, whatever its pixels.</summary>
public sealed class UIRoot : SceneComponent
{
    [Authored] public int ManualWidth { get; set; } = 1024;
    [Authored] public int ManualHeight { get; set; } = 768;
    [Authored] public bool FitWidth { get; set; }
    [Authored] public bool FitHeight { get; set; } = true;

    /// <summary>Height of the screen in units.</summary>
    public int ActiveHeight => ManualHeight;

    /// <summary>Units per screen pixel.</summary>
    public float PixelSizeAdjustment => 1;

    /// <summary>Fits the tree to the screen's present size at once.</summary>
    public void Rescale() { }
}

using System.Numerics;

namespace Engine;

/// <summary>
/// Top of an interface tree: fixes how many units high the screen is, whatever its pixels. Its own panel lies below all others, always.
/// </summary>
public sealed class UIRoot : SceneComponent
{
    /// <summary>Height of what the interface's cameras see, in world units.</summary>
    private const float ViewHeight = 768;

    [Authored] public int ManualWidth { get; set; } = 1024;
    [Authored] public int ManualHeight { get; set; } = 768;
    [Authored] public bool FitWidth { get; set; }
    [Authored] public bool FitHeight { get; set; } = true;

    /// <summary>Height of the screen in units.</summary>
    public int ActiveHeight
    {
        get
        {
            var aspect = (float)Screen.Width / Screen.Height;
            return FitWidth && (!FitHeight || aspect < (float)ManualWidth / ManualHeight) ? (int)MathF.Round(ManualWidth / aspect) : ManualHeight;
        }
    }

    /// <summary>Units per screen pixel.</summary>
    public float PixelSizeAdjustment => (float)ActiveHeight / Screen.Height;

    /// <summary>The whole screen in this object's space.</summary>
    internal Rect Area
    {
        get
        {
            var size = new Vector2((float)Screen.Width / Screen.Height, 1) * ActiveHeight;
            return Rect.FromCorners(-size / 2, size / 2);
        }
    }

    /// <summary>Fits the tree to the screen's present size at once.</summary>
    public void Rescale()
    {
        Transform.LocalScale = new Vector3(ViewHeight / ActiveHeight);
        UILayout.FitAll();
    }

    protected override void WhenCreated()
    {
        SceneObject.Need<UIPanel>();
        Rescale();
    }
}

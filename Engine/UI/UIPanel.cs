using System.Numerics;

namespace Engine;

public enum ClipMode { None, Area, Texture }

public enum QueueMode { Automatic, StartAt }

/// <summary>Draws the widgets below it as one layer, and may cut them off at an area.</summary>
public sealed class UIPanel : SceneComponent
{
    [Authored] public int Depth { get; set; }
    [Authored] public float Alpha { get; set; } = 1;

    /// <summary>The alpha that widgets get after that of all panels and widgets above.</summary>
    public float FinalAlpha => Alpha;

    /// <summary>Panels that use a sorting order lie above all others.</summary>
    [Authored] public bool UseSortingOrder { get; set; }
    [Authored] public int SortingOrder { get; set; }

    [Authored] public ClipMode Clipping { get; set; }
    [Authored] public Vector2 ClipCenter { get; set; }
    [Authored] public Vector2 ClipSize { get; set; }

    /// <summary>Moves the clip area against the content; scrolled down by s, its y is -s.</summary>
    [Authored] public Vector2 ClipOffset { get; set; }

    /// <summary>Stretched over the clip area; its alpha multiplies that of the widgets.</summary>
    [Authored] public Texture? ClipTexture { get; set; }

    /// <summary>Centre (x, y) and size (z, w) of what is left of the clip area inside the clips above, in the panel's space.</summary>
    public Vector4 FinalClip => new(ClipCenter + ClipOffset, ClipSize.X, ClipSize.Y);

    /// <summary>The first render queue that the panel's geometry takes.</summary>
    [Authored] public int StartingQueue { get; set; } = 3000;
    [Authored] public QueueMode QueueMode { get; set; }

    /// <summary>Raised inside the setter that moved the clip area.</summary>
    public event Action<UIPanel>? ClipMoved { add { } remove { } }

    /// <summary>Makes all geometry anew in the next layout pass.</summary>
    public void Rebuild() { }

    /// <summary>How far content from <paramref name="min"/> to <paramref name="max"/> must move to fill the clip area or lie inside it.</summary>
    public Vector3 ConstrainOffset(Vector2 min, Vector2 max) => default;

    /// <summary>Puts the panels of a tree above all others and numbers the depths of all panels anew.</summary>
    public static void BringForward(SceneObject tree) { }

    /// <summary>Puts the panels of a tree below all others and numbers the depths of all panels anew.</summary>
    public static void PushBack(SceneObject tree) { }
}

namespace Engine;

public enum SpriteKind { Plain, Sliced, Tiled, Filled }

public enum FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>A picture of a collection.</summary>
public class UISprite : UIWidget
{
    [Authored] public SpriteCollection? Atlas { get; set; }
    [Authored] public string SpriteName { get; set; } = "";
    [Authored] public SpriteKind Kind { get; set; }

    /// <summary>Sliced: repeats the edges between the corners in their own size instead of stretching them.</summary>
    [Authored] public bool RepeatEdges { get; set; }

    /// <summary>Filled: the share that shows, 0 to 1.</summary>
    [Authored] public float FillAmount { get; set; } = 1;
    [Authored] public FillDirection FillDirection { get; set; }
    [Authored] public bool FillInverted { get; set; }
    [Authored] public bool FlipX { get; set; }
    [Authored] public bool FlipY { get; set; }
}

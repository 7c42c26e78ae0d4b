/*
 * Tints sprites, labels and renderer materials together: the input sink's down event applies the
 * pressed colour, and either kind of release applies the normal one.
 */
namespace Larkmoor.UI;

/// <summary>Darkens things of the scene while they are pressed.</summary>
public sealed class SpriteButtonColored : MonoBehaviourEx
{
    public Color normalColor = Color.White, pressedColor = new(0.5f, 0.5f, 0.5f);
    public List<SceneSprite> targetSprites = [];
    public List<SceneText> targetLabels = [];
    public List<Renderer> targetRenderers = [];

    protected override void WhenStarted()
    {
        // Nothing here applies normalColor before the first release, so until a press the targets
        // keep the colours they came with.
        var sink = InputSinkSafe;
        sink.OnDown += OnDown;
        sink.OnUp += OnUp;
        // Without this, a press released outside would leave the targets dark.
        sink.OnUpOutside += OnUpOutside;
    }

    public void SetColor(Color color)
    {
        foreach (var sprite in targetSprites) sprite.Color = color;
        foreach (var label in targetLabels) label.Color = color;
        foreach (var renderer in targetRenderers)
            foreach (var material in renderer.Materials) material.Color = color;
    }

    public void OnDown(SceneObject sender) => SetColor(pressedColor);
    public void OnUp(SceneObject sender) => SetColor(normalColor);
    public void OnUpOutside(SceneObject sender) => SetColor(normalColor);
}

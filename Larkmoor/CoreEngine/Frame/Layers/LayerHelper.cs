namespace Larkmoor.Frame;

public static class LayerHelper
{
    private const int FirstOwn = 9;

    /// <summary>Rendering layers besides those of the screen's layers: for the halves of a split scene, its dark, and what is outlined.</summary>
    private static readonly string[] own = ["HODiffGameLeft", "HODiffGameRight", "Flashlight", "SelectionOutline"];

    internal static void NameLayers()
    {
        for (var i = 0; i < own.Length; i++) Layers.SetName(FirstOwn + i, own[i]);
    }

    /// <summary>Puts an object and everything below it, active or not, on a layer that cameras choose by.</summary>
    public static void SetLayerRecursive(SceneObject obj, int layer)
    {
        obj.Layer = layer;
        for (var i = 0; i < obj.Transform.ChildCount; i++) SetLayerRecursive(obj.Transform[i].SceneObject, layer);
    }
}

namespace Larkmoor.Frame;

public static class LayerHelper
{
    /// <summary>Puts an object and everything below it, active or not, on a layer that cameras choose by.</summary>
    public static void SetLayerRecursive(SceneObject obj, int layer)
    {
        obj.Layer = layer;
        for (var i = 0; i < obj.Transform.ChildCount; i++) SetLayerRecursive(obj.Transform[i].SceneObject, layer);
    }
}

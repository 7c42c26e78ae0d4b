namespace Larkmoor.Frame;

/// <summary>The layers of a drawn scene: their kinds, names and places.</summary>
public sealed class PSDSceneData
{
    public enum LayerType { Background = 0, Scene = 1, Item = 2, HiddenObject = 3 }

    public sealed class Layer
    {
        public LayerType type;
        public string name = "", props = "";
        public float x, y, z;
    }

    public Layer[] layers = [];

    public bool IsHiddenObjectScene() => Array.Exists(layers, layer => layer.type == LayerType.HiddenObject);
}

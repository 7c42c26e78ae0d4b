namespace Engine;

/// <summary>Names of the 32 layers that cameras and picks choose by.</summary>
public static class Layers
{
    private static readonly string[] names = ["Default", "", "Ignore Raycast", "", "", "Interface", "TopMost", "Loading", "World", .. new string[23]];

    /// <summary>The number of a layer, or -1.</summary>
    public static int Named(string name) => Array.IndexOf(names, name);
    public static string NameOf(int layer) => names[layer] ?? "";
    public static void SetName(int layer, string name) => names[layer] = name;
}

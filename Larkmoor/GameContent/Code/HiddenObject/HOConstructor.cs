namespace Larkmoor;

/// <summary>Puts a hidden-object round together.</summary>
public sealed class HOConstructor
{
    public readonly SceneAndGUIModifier sceneAndGUIModifiers = new();

    public static HOConstructor CreateClassicGame() => new();
}

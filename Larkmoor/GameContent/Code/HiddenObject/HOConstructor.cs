namespace Larkmoor;

/// <summary>How a round changes its scene and its interface; nothing is a classic one.</summary>
public sealed class SceneAndGUIModifier;

/// <summary>Puts a hidden-object round together.</summary>
public sealed class HOConstructor
{
    public readonly SceneAndGUIModifier sceneAndGUIModifiers = new();

    public static HOConstructor CreateClassicGame() => new();
}

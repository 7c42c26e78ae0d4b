namespace Engine;

/// <summary>Marks the object that hears. The game's sound has no direction, so one anywhere does.</summary>
public sealed class AudioListener : SceneComponent;

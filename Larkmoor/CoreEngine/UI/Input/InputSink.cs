namespace Larkmoor;

/// <summary>Tells what touches do to its object.</summary>
public sealed class InputSink : SceneComponent;

namespace Engine;

/// <summary>A sound that sources play. It stays compressed: whoever plays it decodes it bit by bit.</summary>
public sealed class AudioClip(string name, SoundFile file) : EngineObject
{
    public string Name => name;

    /// <summary>In seconds.</summary>
    public float Length => file.Length;

    /// <summary>Samples a second.</summary>
    public int Rate => file.Rate;
    public int Samples => file.Samples;
    internal SoundFile File => file;
}

namespace Engine;

/// <summary>A sound that sources play.</summary>
public sealed class AudioClip(string name, SoundFile file) : EngineObject
{
    private const float LongestDecoded = 5;
    private int soundId;

    public string Name => name;

    /// <summary>In seconds.</summary>
    public float Length => file.Length;

    /// <summary>Samples a second.</summary>
    public int Rate => file.Rate;
    public int Samples => file.Samples;

    /// <summary>The clip's number at the sound back end, which gets to know it when it is first played.</summary>
    internal int SoundId => soundId == 0 ? soundId = BackEnd.Sound.Load(file, stream: Length > LongestDecoded) : soundId;

    // A clip that nobody refers to any more gives back what was decoded, too.
    ~AudioClip()
    {
        if (soundId != 0) MainThread.Post(Unload);
    }

    /// <summary>Gives back what was decoded; played again, it comes back.</summary>
    internal void Unload()
    {
        if (soundId != 0) BackEnd.Sound.Unload(soundId);
        soundId = 0;
    }

    private protected override void Released()
    {
        Unload();
        GC.SuppressFinalize(this);
    }
}

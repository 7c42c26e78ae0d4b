namespace Engine;

/// <summary>Samples of a sound, 16 bits, interleaved; or an encoded file to stream from.</summary>
public sealed record SoundData(int Rate, int Channels, ReadOnlyMemory<short> Samples, ReadOnlyMemory<byte> File = default);

public record struct VoiceState(float Volume, bool Loop, bool Paused, float StartSeconds);

public interface ISoundBackEnd
{
    int Load(SoundData data, bool stream);
    void Unload(int sound);
    int Start(int sound, in VoiceState state);
    void Update(int voice, in VoiceState state);
    bool Playing(int voice);
    void Stop(int voice);
}

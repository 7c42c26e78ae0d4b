namespace Engine;

public record struct VoiceState(float Volume, bool Loop, bool Paused, float StartSeconds);

/// <summary>Plays voices. Called on the main thread only; what has ended must still be stopped, which frees it.</summary>
public interface ISoundBackEnd
{
    /// <summary>The voice's number; 0 when it cannot be heard.</summary>
    int Start(SoundFile sound, in VoiceState state);
    void Update(int voice, in VoiceState state);

    /// <summary>False once the sound is over; a paused one is not.</summary>
    bool Playing(int voice);
    void Stop(int voice);

    /// <summary>Tells how much time has passed, for voices that nobody hears.</summary>
    void Advance(float seconds);
}

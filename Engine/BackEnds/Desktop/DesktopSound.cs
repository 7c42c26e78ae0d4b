using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>
/// Plays voices through the computer's sound device. Short clips are decoded once and shared by their voices. Long ones, and any that loop or start
/// midway, are streams, which a thread of their own keeps filled, so that music plays on while a scene loads.
/// </summary>
internal sealed unsafe partial class DesktopSound : ISoundBackEnd, IDisposable
{
    private const int FillEveryMilliseconds = 20;

    private sealed class Clip(SoundFile file, bool stream)
    {
        internal readonly SoundFile File = file;
        internal readonly bool Stream = stream;
        internal Sound? Decoded;
    }

    private sealed record Voice(int Clip, Sound Sound, DesktopStream? Stream)
    {
        internal bool Paused;
    }

    private readonly Dictionary<int, Clip> clips = [];
    private readonly Dictionary<int, Voice> voices = [];
    private readonly List<DesktopStream> streams = [];  // locked while any of them is touched
    private readonly AutoResetEvent streamsChanged = new(false);
    private int lastClip, lastVoice;
    private volatile bool closed;

    private DesktopSound() => Worker.Run("Sound streams", FillStreams);

    /// <summary>Null when the computer has nothing to play sound on.</summary>
    internal static DesktopSound? Open()
    {
        QuietenDriver();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady())
        {
            Raylib.SetAudioStreamBufferSizeDefault(DesktopStream.BufferSamples);
            return new DesktopSound();
        }
        Log.Info("There is no sound device; the game stays silent.");
        return null;
    }

    public int Load(SoundFile file, bool stream)
    {
        clips[++lastClip] = new Clip(file, stream);
        return lastClip;
    }

    public void Unload(int sound)
    {
        if (!clips.Remove(sound, out var clip)) return;
        foreach (var (id, voice) in voices)
            if (voice.Clip == sound) Stop(id);
        if (clip.Decoded is { } decoded) Raylib.UnloadSound(decoded);
    }

    public int Start(int sound, in VoiceState state)
    {
        var clip = clips[sound];
        Voice voice;
        if (clip.Stream || state.Loop || state.StartSeconds > 0)
        {
            var stream = new DesktopStream(clip.File, state);
            lock (streams) streams.Add(stream);
            streamsChanged.Set();
            voice = new Voice(sound, default, stream);
        }
        else
        {
            voice = new Voice(sound, Raylib.LoadSoundAlias(clip.Decoded ??= Decode(clip.File)), null);
            Raylib.SetSoundVolume(voice.Sound, state.Volume);
            Raylib.PlaySound(voice.Sound);
        }
        voices[++lastVoice] = voice;
        if (state.Paused) Update(lastVoice, state);
        return lastVoice;
    }

    public void Update(int voice, in VoiceState state)
    {
        if (!voices.TryGetValue(voice, out var v)) return;
        if (v.Stream is { } stream)
        {
            Raylib.SetAudioStreamVolume(stream.Device, state.Volume);
            if (state.Paused && !v.Paused) Raylib.PauseAudioStream(stream.Device);
            else if (v.Paused && !state.Paused) Raylib.ResumeAudioStream(stream.Device);
        }
        else
        {
            Raylib.SetSoundVolume(v.Sound, state.Volume);
            if (state.Paused && !v.Paused) Raylib.PauseSound(v.Sound);
            else if (v.Paused && !state.Paused) Raylib.ResumeSound(v.Sound);
        }
        v.Paused = state.Paused;
    }

    public bool Playing(int voice)
    {
        if (!voices.TryGetValue(voice, out var v)) return false;
        if (v.Paused) return true;
        return v.Stream is { } stream ? !stream.Over : (bool)Raylib.IsSoundPlaying(v.Sound);
    }

    public void Stop(int voice)
    {
        if (!voices.Remove(voice, out var v)) return;
        if (v.Stream is { } stream)
        {
            lock (streams) streams.Remove(stream);
            Raylib.UnloadAudioStream(stream.Device);
            return;
        }
        Raylib.StopSound(v.Sound);
        Raylib.UnloadSoundAlias(v.Sound);
    }

    public void Advance(float seconds) { }

    public void Dispose()
    {
        closed = true;
        streamsChanged.Set();
        foreach (var id in clips.Keys.ToArray()) Unload(id);
        Raylib.CloseAudioDevice();
    }

    private static Sound Decode(SoundFile file)
    {
        var samples = new short[file.Samples * file.Channels];
        new SoundFile.Reader(file).Read(samples);
        fixed (short* data = samples)
        {
            var wave = new Wave { SampleCount = (uint)file.Samples, SampleRate = (uint)file.Rate, SampleSize = 16, Channels = (uint)file.Channels, Data = data };
            return Raylib.LoadSoundFromWave(wave);
        }
    }

    private void FillStreams()
    {
        while (!closed)
        {
            int count;
            lock (streams)
            {
                count = streams.Count;
                foreach (var stream in streams) stream.Fill();
            }
            streamsChanged.WaitOne(count > 0 ? FillEveryMilliseconds : Timeout.Infinite);
        }
    }

    /// <summary>On Linux the driver's library writes pages to the console when there is no device.</summary>
    private static void QuietenDriver()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { SetAlsaErrorHandler(&Ignore); }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetAlsaErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}

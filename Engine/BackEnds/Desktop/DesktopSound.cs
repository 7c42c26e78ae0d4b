using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Plays sound through whatever device the system plays on at the moment. Music is mixed well ahead, so that it goes on while a scene loads or the
/// program is held up; everything short is mixed at the last moment, to be heard at once. A seventh of a second is mostly enough for that, and nobody
/// notices that the music's volume follows so late. Where it is not, more is mixed ahead from then on.
/// </summary>
internal sealed unsafe partial class DesktopSound : ISoundBackEnd, IDisposable
{
    private const float LineVolume = 0.7f;  // both lines at their loudest just fit
    private const int EffectsAhead = 2048, MusicAhead = 6144, MostMusicAhead = 16384, Portion = 512, SampleBytes = Mixer.Channels * sizeof(float);
    private const int FillEveryMilliseconds = 5;
    private static readonly TimeSpan lookForDevice = TimeSpan.FromSeconds(2);

    /// <summary>A mixer and its way to the device.</summary>
    private sealed class Line
    {
        internal readonly Mixer Mixer = new(ceiling: LineVolume);
        internal readonly SDL_AudioStream* Stream;
        private readonly float[] samples = new float[Portion * Mixer.Channels];
        private readonly int mostAhead;
        private int ahead;
        private bool playing;

        internal Line(int ahead, int mostAhead)
        {
            (this.ahead, this.mostAhead) = (ahead, mostAhead);
            var format = Format;
            Stream = SDL_CreateAudioStream(&format, &format);
            SDL_SetAudioStreamGain(Stream, LineVolume);
        }

        internal void Fill()
        {
            if (playing && SDL_GetAudioStreamQueued(Stream) == 0)
            {
                // The program was held up for so long that there was a gap.
                ahead = Math.Min(ahead * 2, mostAhead);
                Mixer.BeginSoftly();
            }
            while (Mixer.Busy && SDL_GetAudioStreamQueued(Stream) < ahead * SampleBytes)
            {
                Mixer.Take(samples);
                fixed (float* data = samples) SDL_PutAudioStreamData(Stream, (nint)data, samples.Length * sizeof(float));
            }
            playing = Mixer.Busy;
        }

        /// <summary>Throws samples away where there is no device to hear them, so that sounds go on and end as usual.</summary>
        internal void Skip(int count)
        {
            for (; count > 0; count -= Portion)
                fixed (float* data = samples) SDL_GetAudioStreamData(Stream, (nint)data, Math.Min(count, Portion) * SampleBytes);
        }
    }

    private readonly Line effects = new(EffectsAhead, EffectsAhead), music = new(MusicAhead, MostMusicAhead);
    private readonly AutoResetEvent changed = new(false);
    private readonly Thread thread;
    private SDL_AudioDeviceID device;
    private volatile bool closed;

    internal DesktopSound()
    {
        QuietenDriver();
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) || !FindDevice()) Log.Info("There is no sound device; the game stays silent until there is one.");
        thread = Worker.Run("Sound", Play);
    }

    private static SDL_AudioSpec Format => new() { format = SDL_AUDIO_F32, channels = Mixer.Channels, freq = Mixer.Rate };

    // Voices of the music have negative numbers.
    public int Start(SoundFile sound, in VoiceState state)
    {
        var voice = sound.Length > Audio.LongestEffect ? -music.Mixer.Start(sound, state) : effects.Mixer.Start(sound, state);
        changed.Set();
        return voice;
    }

    public void Update(int voice, in VoiceState state)
    {
        MixerOf(voice).Update(Math.Abs(voice), state);
        changed.Set();
    }

    public bool Playing(int voice) => MixerOf(voice).Playing(Math.Abs(voice));

    public void Stop(int voice)
    {
        MixerOf(voice).Stop(Math.Abs(voice));
        changed.Set();
    }

    public void Advance(float seconds) { }

    public void Dispose()
    {
        closed = true;
        changed.Set();
        thread.Join();
        if (device != 0) SDL_CloseAudioDevice(device);
        SDL_DestroyAudioStream(effects.Stream);
        SDL_DestroyAudioStream(music.Stream);
    }

    private Mixer MixerOf(int voice) => (voice < 0 ? music : effects).Mixer;

    private void Play()
    {
        SDL_SetCurrentThreadPriority(SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);  // .NET's own priorities do nothing on Linux
        for (var (last, looked) = (Stopwatch.GetTimestamp(), Stopwatch.GetTimestamp()); !closed;)
        {
            var busy = effects.Mixer.Busy || music.Mixer.Busy;
            effects.Fill();
            music.Fill();
            changed.WaitOne(busy ? FillEveryMilliseconds : Timeout.Infinite);
            if (device != 0) continue;
            var now = Stopwatch.GetTimestamp();
            var count = (int)(Math.Min(Stopwatch.GetElapsedTime(last, now).TotalSeconds, 1) * Mixer.Rate);
            effects.Skip(count);
            music.Skip(count);
            last = now;
            if (Stopwatch.GetElapsedTime(looked, now) < lookForDevice) continue;
            FindDevice();
            looked = now;
        }
    }

    /// <summary>Opens the usual device; false when there is none. Once it is open, the library follows the player to another one.</summary>
    private bool FindDevice()
    {
        var format = Format;
        device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format);
        if (device == 0) return false;
        SDL_BindAudioStream(device, music.Stream);
        SDL_BindAudioStream(device, effects.Stream);
        return true;
    }

    /// <summary>Silences the driver's library on Linux, which writes pages to the console when there is no device.</summary>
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

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>
/// Plays sound through the computer's device. Music is mixed well ahead, so that it goes on while a scene loads or the program is held up; everything
/// short is mixed at the last moment, to be heard at once.
/// </summary>
internal sealed unsafe partial class DesktopSound : ISoundBackEnd, IDisposable
{
    private const float LongestEffect = 5, LineVolume = 0.7f;  // both lines at their loudest just fit
    private const int FillEveryMilliseconds = 5;

    /// <summary>A mixer and its way to the device, which plays one buffer while the other is filled.</summary>
    private sealed class Line
    {
        internal readonly Mixer Mixer = new(ceiling: LineVolume);
        private readonly float[] samples;
        private readonly AudioStream device;

        internal Line(int bufferSamples)
        {
            samples = new float[bufferSamples * Mixer.Channels];
            Raylib.SetAudioStreamBufferSizeDefault(bufferSamples);
            device = Raylib.LoadAudioStream(Mixer.Rate, 32, Mixer.Channels);
            Raylib.SetAudioStreamVolume(device, LineVolume);
            Raylib.PlayAudioStream(device);
        }

        internal void Fill()
        {
            while (Raylib.IsAudioStreamProcessed(device))
            {
                Mixer.Take(samples);
                fixed (float* data = samples) Raylib.UpdateAudioStream(device, data, samples.Length / Mixer.Channels);
            }
        }

        internal void Close() => Raylib.UnloadAudioStream(device);
    }

    private readonly Line effects = new(1024), music = new(4096);
    private readonly AutoResetEvent started = new(false);
    private readonly Thread thread;
    private volatile bool closed;

    private DesktopSound() => thread = Worker.Run("Sound", Play);

    /// <summary>Null when the computer has nothing to play sound on.</summary>
    internal static DesktopSound? Open()
    {
        QuietenDriver();
        Raylib.InitAudioDevice();
        if (Raylib.IsAudioDeviceReady()) return new DesktopSound();
        Log.Info("There is no sound device; the game stays silent.");
        return null;
    }

    // Voices of the music have negative numbers.
    public int Start(SoundFile sound, in VoiceState state)
    {
        var voice = sound.Length > LongestEffect ? -music.Mixer.Start(sound, state) : effects.Mixer.Start(sound, state);
        started.Set();
        return voice;
    }

    public void Update(int voice, in VoiceState state) => MixerOf(voice).Update(Math.Abs(voice), state);
    public bool Playing(int voice) => MixerOf(voice).Playing(Math.Abs(voice));
    public void Stop(int voice) => MixerOf(voice).Stop(Math.Abs(voice));
    public void Advance(float seconds) { }

    public void Dispose()
    {
        closed = true;
        started.Set();
        thread.Join();
        effects.Close();
        music.Close();
        Raylib.CloseAudioDevice();
    }

    private Mixer MixerOf(int voice) => (voice < 0 ? music : effects).Mixer;

    private void Play()
    {
        Thread.CurrentThread.Priority = ThreadPriority.Highest;
        while (!closed)
        {
            var busy = effects.Mixer.Busy || music.Mixer.Busy;
            effects.Fill();
            music.Fill();
            started.WaitOne(busy ? FillEveryMilliseconds : Timeout.Infinite);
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

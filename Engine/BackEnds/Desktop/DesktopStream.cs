/*
 * Plays one sound through a Raylib stream. The constructor opens the device at the file's rate and
 * fills it before starting playback; afterwards repeated calls of Fill decode the next samples
 * into one shared array and hand them over, until Over stops the work.
 */
using Raylib_cs;

namespace Engine;

/// <summary>A voice that is decoded while it plays. The device takes from one of two buffers while the other is filled.</summary>
internal sealed unsafe class DesktopStream
{
    /// <summary>
    /// Counted for each channel: a stereo buffer holds 16384 shorts.
    /// </summary>
    internal const int BufferSamples = 8192;
    private readonly SoundFile.Reader reader;
    private readonly short[] buffer;
    private readonly int channels;
    private readonly bool loops;
    private int emptyBuffers;

    internal DesktopStream(SoundFile file, in VoiceState state)
    {
        channels = file.Channels;
        loops = state.Loop && file.Samples > 0;
        buffer = new short[BufferSamples * channels];
        reader = new SoundFile.Reader(file) { Position = (int)(state.StartSeconds * file.Rate) };
        Device = Raylib.LoadAudioStream((uint)file.Rate, 16, (uint)channels);
        Raylib.SetAudioStreamVolume(Device, state.Volume);
        Fill();
        Raylib.PlayAudioStream(Device);
    }

    internal AudioStream Device { get; }

    /// <summary>Everything has been heard.</summary>
    internal bool Over => Volatile.Read(ref emptyBuffers) > 2;

    /// <summary>Runs on the thread for streams.</summary>
    internal void Fill()
    {
        while (!Over && Raylib.IsAudioStreamProcessed(Device))
        {
            var got = reader.Read(buffer);
            // A sound that ends within the buffer goes on from its start, as often as needed; a
            // short one may repeat several times here.
            while (loops && got < BufferSamples)
            {
                reader.Position = 0;
                var more = reader.Read(buffer.AsSpan(got * channels));
                if (more == 0) break;
                got += more;
            }
            buffer.AsSpan(got * channels).Clear();
            // Only fills without any sample count, so the last, partly filled buffer does not. The
            // third makes Over true.
            if (got == 0) Volatile.Write(ref emptyBuffers, emptyBuffers + 1);
            fixed (short* data = buffer) Raylib.UpdateAudioStream(Device, data, BufferSamples);
        }
    }
}

using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A sound as it is kept: plain samples of 16 bits (WAV) or compressed ones (QOA).</summary>
public sealed class SoundFile
{
    private readonly ReadOnlyMemory<byte> plain;

    private SoundFile(ReadOnlyMemory<byte> bytes, int rate, int channels, int samples, ReadOnlyMemory<byte> plain = default) =>
        (Bytes, Rate, Channels, Samples, this.plain) = (bytes, rate, channels, samples, plain);

    public ReadOnlyMemory<byte> Bytes { get; }
    public int Rate { get; }
    public int Channels { get; }

    /// <summary>How many there are for each channel.</summary>
    public int Samples { get; }
    public float Length => (float)Samples / Rate;

    /// <summary>Null when the bytes are no sound that can be played.</summary>
    public static SoundFile? Read(ReadOnlyMemory<byte> bytes)
    {
        var file = bytes.Span;
        var sound = file.StartsWith("RIFF"u8) ? ReadWav(bytes) : file.StartsWith("qoaf"u8) ? ReadQoa(bytes) : null;
        return sound is { Rate: > 0, Channels: 1 or 2, Samples: >= 0 } ? sound : null;
    }

    /// <summary>Compresses samples of 16 bits, those of the channels in turn.</summary>
    /// <param name="loops">Whether it will be played in a loop.</param>
    public static SoundFile FromSamples(int rate, int channels, ReadOnlySpan<short> samples, bool loops = false) =>
        new(Qoa.Encode(rate, channels, samples, loops), rate, channels, samples.Length / channels);

    private static SoundFile? ReadWav(ReadOnlyMemory<byte> bytes)
    {
        const int PlainSamples = 1;
        var file = bytes.Span;
        var (rate, channels) = (0, 0);
        for (var at = 12; at + 8 <= file.Length;)
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(file[(at + 4)..]);
            var chunk = file[(at + 8)..];
            if (size < 0) return null;
            if (file[at..].StartsWith("fmt "u8))
            {
                if (chunk.Length < 16 || BinaryPrimitives.ReadInt16LittleEndian(chunk) != PlainSamples || chunk[14] != 16) return null;
                channels = chunk[2];
                rate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
            }
            else if (file[at..].StartsWith("data"u8))
            {
                if (channels == 0) return null;
                var samples = Math.Min(size, chunk.Length) / (2 * channels);
                return new SoundFile(bytes, rate, channels, samples, bytes.Slice(at + 8, samples * 2 * channels));
            }
            if (size > chunk.Length) return null;
            at += 8 + size + size % 2;
        }
        return null;
    }

    private static SoundFile? ReadQoa(ReadOnlyMemory<byte> bytes)
    {
        var file = bytes.Span;
        if (file.Length < 16) return null;
        // The length in samples, then the first frame: one byte for the channels, three for the rate.
        var frame = BinaryPrimitives.ReadInt32BigEndian(file[8..]);
        return new SoundFile(bytes, frame & 0xFFFFFF, frame >>> 24, BinaryPrimitives.ReadInt32BigEndian(file[4..]));
    }

    /// <summary>Hands out a file's samples piece by piece. It can be used for one file after the other.</summary>
    public sealed class Reader
    {
        private SoundFile file;
        private short[] frame = [];
        private int frameNumber = -1, frameLength;

        public Reader(SoundFile file) => this.file = file;

        /// <summary>The sample that comes next.</summary>
        public int Position { get; set; }

        public void Open(SoundFile next, int position)
        {
            (file, Position, frameNumber) = (next, position, -1);
        }

        /// <summary>Fills the span, those of the channels in turn, and returns how many samples of each channel it got; fewer only at the end.</summary>
        public int Read(Span<short> into)
        {
            var (channels, wanted, got) = (file.Channels, into.Length / file.Channels, 0);
            while (got < wanted && Position < file.Samples)
            {
                var rest = Rest();
                if (rest.IsEmpty) break;
                var count = Math.Min(wanted - got, rest.Length / channels);
                rest[..(count * channels)].CopyTo(into[(got * channels)..]);
                got += count;
                Position += count;
            }
            return got;
        }

        private ReadOnlySpan<short> Rest()
        {
            var channels = file.Channels;
            if (!file.plain.IsEmpty) return MemoryMarshal.Cast<byte, short>(file.plain.Span)[(Position * channels)..];
            var number = Position / Qoa.FrameSamples;
            if (number != frameNumber)
            {
                if (frame.Length < Qoa.FrameSamples * channels) frame = new short[Qoa.FrameSamples * channels];
                (frameNumber, frameLength) = (number, Qoa.DecodeFrame(file.Bytes.Span, channels, number, frame));
            }
            var first = Position % Qoa.FrameSamples;
            return first >= frameLength ? default : frame.AsSpan(first * channels, (frameLength - first) * channels);
        }
    }
}

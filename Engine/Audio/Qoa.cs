using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// Samples of 16 bits in 3.2 bits each. A predictor guesses every sample from the four before it and learns from its errors; stored is only the
/// rounded error, 20 of them in eight bytes with the step size that suits them best. Frames can be read one without the other.
/// </summary>
internal static class Qoa
{
    internal const int FrameSamples = 256 * SliceSamples;
    private const int SliceSamples = 20, HistoryBytes = 16;
    private static readonly int[] steps = [1, 7, 21, 45, 84, 138, 211, 304, 421, 562, 731, 928, 1157, 1419, 1715, 2048];

    // The eight errors that a code can stand for, in steps; and the code for an error of -8 to 8 whole steps.
    private static readonly float[] errors = [0.75f, -0.75f, 2.5f, -2.5f, 4.5f, -4.5f, 7, -7];
    private static readonly byte[] codes = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];
    private static readonly int[] decoded = [.. steps.SelectMany(step => errors.Select(e => (int)MathF.Round(e * step, MidpointRounding.AwayFromZero)))];

    private struct Predictor()
    {
        private int h0, h1, h2, h3, w0, w1, w2 = -(1 << 13), w3 = 1 << 14;

        internal readonly int Guess => (h0 * w0 + h1 * w1 + h2 * w2 + h3 * w3) >> 13;

        internal void Learn(int sample, int error)
        {
            var delta = error >> 4;
            w0 += h0 < 0 ? -delta : delta;
            w1 += h1 < 0 ? -delta : delta;
            w2 += h2 < 0 ? -delta : delta;
            w3 += h3 < 0 ? -delta : delta;
            (h0, h1, h2, h3) = (h1, h2, h3, sample);
        }

        /// <summary>Rises steeply before the weights leave the 16 bits that the file has for them.</summary>
        internal readonly long Strain
        {
            get
            {
                var over = Math.Max((((long)w0 * w0 + (long)w1 * w1 + (long)w2 * w2 + (long)w3 * w3) >> 18) - 0x8ff, 0);
                return over * over;
            }
        }

        internal static Predictor Read(ReadOnlySpan<byte> from) => new()
        {
            h0 = Value(from, 0), h1 = Value(from, 1), h2 = Value(from, 2), h3 = Value(from, 3),
            w0 = Value(from, 4), w1 = Value(from, 5), w2 = Value(from, 6), w3 = Value(from, 7),
        };

        private static int Value(ReadOnlySpan<byte> from, int i) => BinaryPrimitives.ReadInt16BigEndian(from[(i * 2)..]);

        internal readonly void Write(Span<byte> to)
        {
            ReadOnlySpan<int> values = [h0, h1, h2, h3, w0, w1, w2, w3];
            for (var i = 0; i < values.Length; i++) BinaryPrimitives.WriteInt16BigEndian(to[(i * 2)..], (short)values[i]);
        }
    }

    /// <param name="loops">The first sample follows on the last, so that the predictor begins with what it learned there and nothing clicks.</param>
    internal static byte[] Encode(int rate, int channels, ReadOnlySpan<short> samples, bool loops)
    {
        var count = samples.Length / channels;
        var frames = (count + FrameSamples - 1) / FrameSamples;
        var slices = (count + SliceSamples - 1) / SliceSamples;
        var file = new byte[8 + frames * (8 + HistoryBytes * channels) + slices * 8 * channels];
        "qoaf"u8.CopyTo(file);
        BinaryPrimitives.WriteInt32BigEndian(file.AsSpan(4), count);

        var predictors = new Predictor[channels];
        Array.Fill(predictors, new Predictor());
        for (var s = Math.Max(0, count - FrameSamples); loops && s < count; s += SliceSamples)
            for (var c = 0; c < channels; c++) EncodeSlice(ref predictors[c], samples[(s * channels + c)..], channels, Math.Min(SliceSamples, count - s));
        var at = 8;
        for (var first = 0; first < count; first += FrameSamples)
        {
            var length = Math.Min(FrameSamples, count - first);
            var size = 8 + HistoryBytes * channels + (length + SliceSamples - 1) / SliceSamples * 8 * channels;
            var frame = file.AsSpan(at, size);
            BinaryPrimitives.WriteInt32BigEndian(frame, channels << 24 | rate);
            BinaryPrimitives.WriteUInt16BigEndian(frame[4..], (ushort)length);
            BinaryPrimitives.WriteUInt16BigEndian(frame[6..], (ushort)size);
            for (var c = 0; c < channels; c++) predictors[c].Write(frame[(8 + HistoryBytes * c)..]);
            var to = 8 + HistoryBytes * channels;
            for (var s = 0; s < length; s += SliceSamples)
            {
                for (var c = 0; c < channels; c++, to += 8)
                {
                    var slice = samples[((first + s) * channels + c)..];
                    BinaryPrimitives.WriteUInt64BigEndian(frame[to..], EncodeSlice(ref predictors[c], slice, channels, Math.Min(SliceSamples, length - s)));
                }
            }
            at += size;
        }
        return file;
    }

    /// <summary>Decodes one of the file's frames and returns how many samples of each channel it holds; fewer than there should be in a cut file.</summary>
    internal static int DecodeFrame(ReadOnlySpan<byte> file, int channels, int number, Span<short> into)
    {
        var head = 8 + HistoryBytes * channels;
        var start = 8L + (long)number * (head + FrameSamples / SliceSamples * 8 * channels);
        if (start + head > file.Length) return 0;
        var frame = file[(int)start..];
        var slices = frame[head..];
        var length = Math.Min(BinaryPrimitives.ReadUInt16BigEndian(frame[4..]), Math.Min(FrameSamples, slices.Length / (8 * channels) * SliceSamples));
        for (var c = 0; c < channels; c++)
        {
            var predictor = Predictor.Read(frame[(8 + HistoryBytes * c)..]);
            for (var first = 0; first < length; first += SliceSamples)
            {
                var bits = BinaryPrimitives.ReadUInt64BigEndian(slices[((first / SliceSamples * channels + c) * 8)..]);
                var step = (int)(bits >> 60);
                for (var i = first; i < Math.Min(first + SliceSamples, length); i++)
                {
                    bits <<= 3;
                    var error = decoded[step * 8 + (int)(bits >> 60 & 7)];
                    var sample = Math.Clamp(predictor.Guess + error, short.MinValue, short.MaxValue);
                    predictor.Learn(sample, error);
                    into[i * channels + c] = (short)sample;
                }
            }
        }
        return length;
    }

    /// <summary>Tries every step size and keeps the one that comes nearest.</summary>
    private static ulong EncodeSlice(ref Predictor predictor, ReadOnlySpan<short> samples, int stride, int length)
    {
        var (best, bestBits, bestOff) = (predictor, 0UL, long.MaxValue);
        for (var step = 0; step < steps.Length; step++)
        {
            var (trial, bits, off) = (predictor, (ulong)step, 0L);
            for (var i = 0; i < length && off < bestOff; i++)
            {
                var sample = samples[i * stride];
                var guess = trial.Guess;
                var code = codes[Math.Clamp((int)MathF.Round((float)(sample - guess) / steps[step], MidpointRounding.AwayFromZero), -8, 8) + 8];
                var error = decoded[step * 8 + code];
                var heard = Math.Clamp(guess + error, short.MinValue, short.MaxValue);
                off += (long)(sample - heard) * (sample - heard) + trial.Strain;
                trial.Learn(heard, error);
                bits = bits << 3 | code;
            }
            if (off < bestOff) (best, bestBits, bestOff) = (trial, bits << 3 * (SliceSamples - length), off);
        }
        predictor = best;
        return bestBits;
    }
}

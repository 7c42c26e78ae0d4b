/*
 * Collects the sounds from all bundles of a folder, decodes them and pastes a picture of each into
 * a grid that is saved as PNG. Picture writes the measurements and draws the waveform above the
 * spectrum, for which it runs Transform once for each column of pixels and colours the levels with
 * Shade. The pictures are made in parallel, each on its own bitmap, and put together by one
 * thread.
 */
using System.Numerics;
using Engine;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>Draws the waveform and the spectrum of every finished sound on one sheet, to see hiss, harshness and monotony.</summary>
static class SoundSheet
{
    /// <summary>
    /// Window has to be a power of two, or Transform cannot halve it down to pairs.
    /// </summary>
    const int Width = 460, WaveHeight = 46, SpectrumHeight = 120, Label = 34, Columns = 4, Window = 2048;
    const float LowestHertz = 50, HighestHertz = 16000, HighsFrom = 3000;

    /// <summary>
    /// Takes only sounds whose name contains the last argument, with upper and lower case told
    /// apart.
    /// </summary>
    public static void Draw(string bundles, string path, string only)
    {
        var sounds = new List<(string Name, SoundFile File)>();
        var face = SKTypeface.Default;
        foreach (var file in Directory.GetFiles(bundles, "*" + Bundle.Extension).Order(StringComparer.Ordinal))
        {
            using var bundle = new Bundle(file);
            if (bundle.Index.TryGetValue("Faces/Nunito", out var letters)) face = SKTypeface.FromData(SKData.CreateCopy(bundle.Read(letters)));
            foreach (var (name, entry) in bundle.Index)
                if (entry.Kind == AssetKinds.Sound && name.Contains(only, StringComparison.Ordinal) && SoundFile.Read(bundle.Read(entry)) is { } sound) sounds.Add((name, sound));
        }
        const int Height = Label + WaveHeight + SpectrumHeight + 8;
        var pictures = new SKBitmap[sounds.Count];
        Parallel.For(0, sounds.Count, i => pictures[i] = Picture(face, sounds[i].Name, SoundMaker.Decode(sounds[i].File)));
        // The number of rows is rounded up: 5 sounds in 4 columns give (5 + 3) / 4 = 2.
        using var sheet = new SKBitmap(Math.Min(Columns, sounds.Count) * (Width + 8), (sounds.Count + Columns - 1) / Columns * Height);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(0xFFFBF3E4));
        for (var i = 0; i < pictures.Length; i++) canvas.DrawBitmap(pictures[i], i % Columns * (Width + 8) + 4, i / Columns * Height + 4, SKSamplingOptions.Default);
        using var png = File.Create(path);
        sheet.Encode(png, SKEncodedImageFormat.Png, 90);
    }

    static SKBitmap Picture(SKTypeface face, string name, Mix sound)
    {
        var picture = new SKBitmap(Width, Label + WaveHeight + SpectrumHeight);
        using var canvas = new SKCanvas(picture);
        using var font = new SKFont(face, 12);
        using var ink = new SKPaint { Color = new SKColor(0xFF43264F), IsAntialias = true };
        var measured = name.StartsWith("Music/", StringComparison.Ordinal) ? $"{Loudness.OfMusic(sound):0.0} LUFS"
            : $"{Loudness.OfEffect(sound):0.0} LUFS, a tenth {Loudness.OfEffect(sound, 0.1):0.0}   without lows −{Loudness.LostWithoutLows(sound):0.0} dB";
        canvas.DrawText($"{name}   {sound.Length / (float)Mix.Rate:0.00} s", 2, 13, SKTextAlign.Left, font, ink);
        var (left, right) = (sound.Left.ToArray(), sound.Right.ToArray());
        for (var x = 0; x < Width; x++)
        {
            // Multiplied as long, because x times the length passes the range of int from some 4.7
            // million samples on.
            var (from, to) = ((int)((long)x * left.Length / Width), (int)((long)(x + 1) * left.Length / Width));
            var (low, high) = (0f, 0f);
            // Both start at zero, so a line always touches the middle; the extra pixel below keeps
            // silence visible. Only the left side is drawn.
            for (var i = from; i < to; i++) (low, high) = (Math.Min(low, left[i]), Math.Max(high, left[i]));
            canvas.DrawLine(x, Label + WaveHeight / 2 * (1 - high), x, Label + WaveHeight / 2 * (1 - low) + 1, ink);
        }
        var bins = new Complex[Window];
        var (all, highs) = (0.0, 0.0);
        for (var x = 0; x < Width; x++)
        {
            // The window is centred on the column's moment; where it reaches beyond the sound,
            // zeros are put in.
            var at = (int)((long)x * left.Length / Width) - Window / 2;
            for (var i = 0; i < Window; i++)
            {
                var inside = at + i >= 0 && at + i < left.Length;
                // The cosine lets the window fade to zero at its edges, which would otherwise
                // smear every tone over the whole spectrum.
                bins[i] = inside ? (left[at + i] + right[at + i]) * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / Window)) : 0;
            }
            Transform(bins);
            // Leaves out bin 0, the constant offset, and the upper half, which mirrors the lower
            // one for real samples.
            for (var i = 1; i < Window / 2; i++)
            {
                var energy = bins[i].Real * bins[i].Real + bins[i].Imaginary * bins[i].Imaginary;
                all += energy;
                if (i * Mix.Rate >= HighsFrom * Window) highs += energy;
            }
            for (var y = 0; y < SpectrumHeight; y++)
            {
                // Each row is the same ratio apart, as pitches are: row 0 is 16000 Hz and row 60,
                // halfway, about 894.
                var hertz = LowestHertz * MathF.Pow(HighestHertz / LowestHertz, 1 - (float)y / SpectrumHeight);
                var bin = hertz * Window / Mix.Rate;
                var level = 0.0;
                // Rows lie about 4.9 percent apart, so a span of 5 leaves no gap between them. The
                // strongest bin counts, so that a narrow tone is not averaged away.
                for (var i = (int)bin; i <= (int)(bin * 1.05f); i++) level = Math.Max(level, bins[i].Magnitude);
                // From -96 dB, the paper, to -12.
                var shade = Math.Clamp((Decibels.Of((float)level * 2 / Window) + 96) / 84, 0, 1);
                picture.SetPixel(x, Label + WaveHeight + y, Shade(shade));
            }
        }
        // Written last, because the share of the highs is known only after all columns were
        // transformed.
        canvas.DrawText($"{measured}   highs −{10 * Math.Log10(all / Math.Max(highs, 1e-12)):0.0} dB", 2, 29, SKTextAlign.Left, font, ink);
        return picture;
    }

    /// <summary>
    /// Goes from a dark violet at 0 to a light orange at 1.
    /// </summary>
    static SKColor Shade(float level) => SKColor.FromHsl(300 - 260 * level, 30 + 60 * level, 8 + 60 * level);

    /// <summary>The fast Fourier transform.</summary>
    static void Transform(Complex[] x)
    {
        // Puts the values in the order of their reversed bits, which lets the steps below work in
        // place. Here j counts up with its bits reversed: of 8 values, 1 changes places with 4.
        // Comparing i and j keeps a pair from being swapped back.
        for (int i = 1, j = 0; i < x.Length; i++)
        {
            var bit = x.Length / 2;
            for (; (j & bit) != 0; bit /= 2) j ^= bit;
            j ^= bit;
            if (i < j) (x[i], x[j]) = (x[j], x[i]);
        }
        // Joins transforms of half the size into whole ones, from pairs up to the full length.
        // Nothing is divided by the length, so Picture does that itself.
        for (var size = 2; size <= x.Length; size *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -2 * Math.PI / size);
            for (var first = 0; first < x.Length; first += size)
            {
                var by = Complex.One;
                for (var i = first; i < first + size / 2; i++, by *= turn)
                {
                    var other = x[i + size / 2] * by;
                    (x[i], x[i + size / 2]) = (x[i] + other, x[i] - other);
                }
            }
        }
    }
}

/*
 * Plans one bundle for each recipe or score file and renders its sounds in the callback given to
 * Bundle. Both Render methods play into a Mix, shape it, bring it to its loudness and trim it.
 * Check then encodes the mix and tests what comes out of decoding, so that faults made by the
 * compression count too. Decode also serves SoundSheet.
 */
using Engine;

namespace ContentBuilder;

/// <summary>Renders the recipes of <c>Content/sounds</c> to <c>Sounds/…</c> and the scores of <c>Content/music</c> to <c>Music/…</c>.</summary>
public sealed class SoundMaker : IMaker
{
    public void Plan(ContentBuild build)
    {
        foreach (var file in build.In("sounds").Where(f => f.Extension == ".recipe"))
        {
            build.Problems.Collect(() =>
            {
                var recipes = Recipe.Read(file);
                foreach (var recipe in recipes)
                    if (!build.Assets.TryAdd("Sounds/" + recipe.Name, AssetKinds.Sound)) build.Problems.Add(ProblemCode.Duplicate, recipe.Place, $"there is another sound '{recipe.Name}'");
                build.Bundle("sounds." + file.Stem, [file], "", (bundle, problems) =>
                {
                    var sounds = new SoundFile?[recipes.Count];
                    // Each sound has its own slot, so the threads need no lock. A slot stays null
                    // if its rendering failed, and the bundle is filled afterwards in the order of
                    // the recipes.
                    Parallel.For(0, sounds.Length, i => problems.Collect(() => sounds[i] = Render(recipes[i])));
                    foreach (var (recipe, sound) in recipes.Zip(sounds))
                        if (sound is not null) bundle.Add("Sounds/" + recipe.Name, AssetKinds.Sound, sound.Bytes.Span);
                });
            });
        }
        foreach (var file in build.In("music").Where(f => f.Extension == ".score"))
        {
            build.Problems.Collect(() =>
            {
                var score = Score.Read(file);
                build.Assets.Add("Music/" + file.Stem, AssetKinds.Sound);
                build.Bundle("music." + file.Stem, [file], "", (bundle, _) => bundle.Add("Music/" + file.Stem, AssetKinds.Sound, Render(score, file).Bytes.Span));
            });
        }
    }

    internal static SoundFile Render(Recipe recipe)
    {
        var mix = recipe.Play();
        if (recipe.Loop > 0) mix.Fold((int)(recipe.Loop * Mix.Rate));
        else if (recipe.Within > 0) mix.EndBy(recipe.Within);
        // Comes after folding or shortening, which change the loudness, and before trimming, whose
        // threshold is an absolute level.
        mix.Scale(Decibels.ToGain(-recipe.Level.Excess(mix)));
        // Loops are left whole, since cutting one would part the ends that have to meet.
        if (recipe.Loop == 0) mix.Trim(0.0006f, 0.02);
        return Check(recipe.Name, recipe.Place, mix, recipe.Loop > 0, sound => SoundCheck.Effect(sound, recipe.Level, recipe.Loop > 0));
    }

    internal static SoundFile Render(Score score, SourceFile file)
    {
        var mix = new Performance(score, file.Stem).Play();
        // Music measured at -29 gets 6 dB more to reach -23.
        mix.Scale(Decibels.ToGain(SoundCheck.MusicLoudness - Loudness.OfMusic(mix)));
        mix.Trim(0.0015f, 0.5);
        return Check(file.Stem, file.At(), mix, false, SoundCheck.Music);
    }

    /// <summary>Looks at what will be heard, after it was compressed.</summary>
    static SoundFile Check(string name, Place place, Mix mix, bool loops, Func<Mix, string?> fault)
    {
        var file = SoundFile.FromSamples(Mix.Rate, 2, mix.ToSamples(), loops);
        return fault(Decode(file)) is { } found ? throw new ContentException(ProblemCode.Sound, place, $"{name}: {found}") : file;
    }

    internal static Mix Decode(SoundFile file)
    {
        var samples = new short[file.Samples * 2];
        new SoundFile.Reader(file).Read(samples);
        var mix = new Mix();
        // Left and Right need their length before samples can be written to them. The samples
        // alternate between left and right, and dividing by 32768 brings them to -1 and just below
        // 1.
        mix.Extend(file.Samples);
        for (var i = 0; i < file.Samples; i++) (mix.Left[i], mix.Right[i]) = (samples[i * 2] / 32768f, samples[i * 2 + 1] / 32768f);
        return mix;
    }
}

/*
 * Turns a score into one stereo mix. Play first lays out the time of the whole piece, step by
 * step, through KeepTime; after that the list of seconds is only read, which lets the parts be
 * played in parallel. PlayPart walks the sections and hands each event to PlayNote, directly or
 * through PlayChords, and At turns beats into seconds. The finished stems are brought to their
 * loudness, summed, and given a common room.
 */
using Engine;

namespace ContentBuilder;

/// <summary>
/// Plays a score as people would: phrases of four bars swell and broaden a little towards their end, no two notes are quite alike or quite in time,
/// and each part is made as loud as the score wants it beside the others.
/// </summary>
sealed class Performance(Score score, string name)
{
    const int PhraseBars = 4, StepsPerBeat = 12;
    /// <summary>
    /// Entry i is the time of step i from the start of the piece, so there is one entry more than
    /// there are steps.
    /// </summary>
    readonly List<double> seconds = [0];  // when each step of a beat is due

    public Mix Play()
    {
        // Has to run for the whole form, in order, before any part plays, because each section
        // goes on from the last time and At reads the list from several threads.
        foreach (var section in score.Form) KeepTime(section);
        var stems = new Mix[score.Parts.Count];
        // Each part writes to its own slot and has its own Random, so the result does not depend
        // on which thread finishes first.
        Parallel.For(0, stems.Length, i => stems[i] = PlayPart(score.Parts.Values.ElementAt(i)));
        var (dry, send) = (new Mix(), new Mix());
        foreach (var (part, stem) in score.Parts.Values.Zip(stems))
        {
            // An empty stem measures as negative infinity, which would make the gain below
            // infinite.
            if (stem.Length == 0) continue;
            stem.Each(40, Filter.HighPass);
            // A stem measured at -30 LUFS with a part level of 0 gets 0 - 24 + 30 = 6 dB, about
            // twice the amplitude.
            var gain = Decibels.ToGain(part.Level - 24 - Loudness.OfMusic(stem));
            dry.Add(stem, gain);
            send.Add(stem, gain * Decibels.ToGain(part.Wet));
        }
        send.Each(180, Filter.HighPass);
        // Lengthens dry by the room's tail, so the fader after it works on the tail too.
        Room.Add(dry, send, score.Room);
        Fader.Even(dry);
        return dry;
    }

    void KeepTime(Score.Section section)
    {
        var steps = (int)(section.Bars * score.BarBeats * StepsPerBeat);
        var phrase = PhraseBars * score.BarBeats * StepsPerBeat;
        for (var i = 0; i < steps; i++)
        {
            var along = i % phrase / phrase;
            // A factor on the length of a step: about 0.993 in the middle of a phrase, a little
            // hurried, and close to 1.035 at its end.
            var broad = 1 + 0.035 * Math.Pow(along, 6) - 0.008 * Math.Sin(Math.PI * along);
            // Above 0 only in the last two bars, where it climbs towards 1; a section of one bar
            // starts at 0.5.
            var last = (i - steps + 2 * score.BarBeats * StepsPerBeat) / (2 * score.BarBeats * StepsPerBeat);
            if (last > 0) broad += section.Slowing * last;
            seconds.Add(seconds[^1] + broad * 60 / score.Tempo / StepsPerBeat);
        }
    }

    double At(double beat)
    {
        var step = beat * StepsPerBeat;
        // Leaves room for the next entry, so a beat past the end goes on at the pace of the last
        // step. At least one step must have been laid out.
        var whole = Math.Clamp((int)step, 0, seconds.Count - 2);
        return seconds[whole] + (seconds[whole + 1] - seconds[whole]) * (step - whole);
    }

    Mix PlayPart(Score.Part part)
    {
        var (mix, chance) = (new Mix(), new Random(StableHash.Of($"{name} {part.Name}")));
        var before = 0.0;
        foreach (var section in score.Form)
        {
            if (section.Lines.TryGetValue(part.Name, out var line))
            {
                // Each section voices its first chord afresh; within the section each voicing
                // follows from the one before.
                int[] voicing = [];
                foreach (var one in line.Events)
                {
                    if (one.WholeChord) PlayChords(part, section, before, one, ref voicing, mix, chance);
                    else
                    {
                        int[] pitches = [.. one.Pitches.Select(p => p + line.Up), .. one.Steps.Select(s => part.PitchOf(ChordAt(section, one.Beat), s) + line.Up)];
                        for (var i = 0; i < pitches.Length; i++) PlayNote(part, section, before, one, one.Beat, one.Length, pitches[i], i, mix, chance);
                    }
                }
            }
            // Counted even when the part has no line in this section, or its later entries would
            // come too early.
            before += section.Bars * score.BarBeats;
        }
        return mix;
    }

    /// <summary>
    /// Takes the last match, so the chords must be in order of their beats. The small margin
    /// forgives rounding.
    /// </summary>
    static Chord ChordAt(Score.Section section, double beat) => section.Chords.FindLast(c => c.Beat <= beat + 1e-6).Chord;

    /// <summary>Chords that change while they are held keep the tones that they share.</summary>
    void PlayChords(Score.Part part, Score.Section section, double before, Score.Event one, ref int[] voicing, Mix mix, Random chance)
    {
        var held = new Dictionary<int, double>();
        var end = one.Beat + one.Length;
        // Starts with the chord that already sounds and leaves out changes right at either edge,
        // which would give notes of no length.
        var changes = section.Chords.Where(c => c.Beat > one.Beat + 1e-6 && c.Beat < end - 1e-6).Prepend((one.Beat, ChordAt(section, one.Beat))).ToList();
        foreach (var (beat, chord) in changes)
        {
            voicing = chord.Voicing(voicing, part.Lowest);
            foreach (var pitch in held.Keys.Except(voicing).ToList())
            {
                PlayNote(part, section, before, one, held[pitch], beat - held[pitch], pitch, 0, mix, chance);
                held.Remove(pitch);
            }
            // TryAdd keeps the earlier beat of a tone that goes on. From 60, 64, 67 to 60, 65, 69,
            // tones 64 and 67 are played and dropped above, while 60 is still held from its first
            // beat.
            foreach (var pitch in voicing) held.TryAdd(pitch, beat);
        }
        var order = 0;
        foreach (var (pitch, since) in held.OrderBy(h => h.Key)) PlayNote(part, section, before, one, since, end - since, pitch, order++, mix, chance);
    }

    void PlayNote(Score.Part part, Score.Section section, double before, Score.Event one, double beat, double length, int pitch, int order, Mix mix, Random chance)
    {
        // Two draws less 1 lie between -1 and 1, mostly near 0, so a note strays by at most 7 ms.
        // Nothing can start before 0.
        var start = Math.Max(0, At(before + beat) + order * part.Roll + (chance.NextDouble() + chance.NextDouble() - 1) * 0.007);
        // The roll's delay is taken off again so that rolled tones end together: 0.5 s at a hold
        // of 0.9, third in a roll of 0.02, lasts 0.45 - 0.04 = 0.41 s.
        var held = Math.Max(0.03, (At(before + beat + length) - At(before + beat)) * part.Hold - order * part.Roll);
        var along = (float)(beat / (section.Bars * score.BarBeats));
        var phrase = (float)(beat / (PhraseBars * score.BarBeats) % 1);
        var strength = section.Strength.From + (section.Strength.To - section.Strength.From) * along;
        // The swell runs from 0.95 at the edges of a phrase to 1.07 in its middle; the first beat
        // of a bar and an accent add to that.
        strength *= 0.95f + 0.12f * MathF.Sin(MathF.PI * phrase) + (beat % score.BarBeats < 1e-6 ? 0.05f : 0) + (one.Accent ? 0.2f : 0);
        strength *= 0.95f + 0.1f * chance.NextSingle();
        part.Instrument.Play(new Note(start, held, pitch, Math.Clamp(strength, 0.05f, 1)), mix, part.Pan, chance);
    }
}

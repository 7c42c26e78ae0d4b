namespace ContentBuilder;

/// <summary>Noise around a pitch: cloth, paper, wings, a brush, a whoosh that rises or falls.</summary>
sealed record Air : Instrument
{
    /// <summary>How closely it keeps to the pitch.</summary>
    public float Narrow { get; init; } = 1.6f;

    public override void Play(in Note note, Mix into, float pan, Random chance)
    {
        var length = (int)((note.Length + Ring) * Mix.Rate);
        var sound = new float[length];
        var (filter, smoother) = (new Filter(), new Filter());
        smoother.Tune(6000 * Bright, 0.6f);
        var letGo = (float)note.Length * Mix.Rate;
        var fading = Ring * Mix.Rate;
        for (var i = 0; i < length; i++)
        {
            if (i % 16 == 0) filter.Tune(Note.Hertz(note.Pitch + (note.End - note.Pitch) * i / length), Narrow);
            var fall = i < letGo ? 1 : 1 - (i - letGo) / fading;
            sound[i] = smoother.Next(filter.Next(chance.NextSingle() * 2 - 1).Band).Low * fall * fall * note.Strength * 0.2f;
        }
        Beat(sound);
        FadeIn(sound, Attack);
        into.Add(sound, note.Start, pan: pan);
    }
}

namespace Larkmoor.Street;

/// <summary>Light that lies over the scene and flickers softly.</summary>
public sealed class LightSprite : SceneSprite
{
    private float phase, strength = 1;

    /// <summary>How much weaker it becomes at times, 0 to 1.</summary>
    public float Flicker = 0.2f;

    /// <summary>How lively it is.</summary>
    public float Speed = 1;

    protected override void WhenCreated() => phase = Chance.Range(0f, 100f);

    protected override void EachFrame()
    {
        // Waves that never meet again in the same way look like a flame.
        var t = phase + Clock.Time * Speed;
        var wave = MathF.Sin(t * 1.7f) * 0.5f + MathF.Sin(t * 4.3f) * 0.3f + MathF.Sin(t * 9.1f) * 0.2f;
        var next = 1 - Flicker * (0.5f + 0.5f * wave);
        if (MathF.Abs(next - strength) < 0.01f) return;
        strength = next;
        MarkAsChanged();
    }

    protected override void UpdateMaterial()
    {
        base.UpdateMaterial();
        foreach (var material in Materials) material.Shader = Shader.Find("Additive")!;
    }

    protected override void BuildMesh(Geometry g)
    {
        base.BuildMesh(g);
        foreach (ref var v in g.Vertices) v.Color = Color.WithAlpha(Color.A * strength).ToRgba32();
    }
}

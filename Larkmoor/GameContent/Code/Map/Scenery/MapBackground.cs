namespace Larkmoor.Map;

/// <summary>A part of the ground with water in it. Its shader moves what has the water's colours, by normal maps that take turns.</summary>
public sealed class MapBackground : SceneSprite
{
    /// <summary>How much of the town a normal map covers.</summary>
    private const float MapSize = 300;

    private static readonly int normalsBlend = Shader.Property("_NormalsBlend"), normalMap1 = Shader.Property("_NormalMap1"), normalMap2 = Shader.Property("_NormalMap2");

    public Texture[] DistortTextures = [];

    /// <summary>Seconds from one normal map to the next.</summary>
    public float BlendingTime = 1;

    /// <summary>Shares of a map that it drifts in a second.</summary>
    public Vector2 OffsetSpeed;

    private int dt1, dt2;
    private float blendingCurrTime;
    private Vector2 texOffset;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        foreach (var map in DistortTextures) map.Repeats = true;
    }

    /// <summary>Gives the vertices their places in the town for the waves, which then go on from one part to the next.</summary>
    protected override void BuildMesh(Geometry g)
    {
        base.BuildMesh(g);
        var corner = Transform.Position.ToVector2();
        foreach (ref var v in g.Vertices) v.Uv2 = (corner + v.Position.ToVector2()) / MapSize;
    }

    protected override void EachFrame()
    {
        if (DistortTextures.Length == 0 || Materials.Length == 0) return;
        blendingCurrTime += Clock.Delta;
        if (blendingCurrTime > BlendingTime)
        {
            blendingCurrTime %= BlendingTime;
            (dt1, dt2) = (dt2, (dt2 + 1) % DistortTextures.Length);
        }
        texOffset += OffsetSpeed * Clock.Delta;
        var water = Materials[0];
        water.Set(normalMap1, DistortTextures[dt1]);
        water.Set(normalMap2, DistortTextures[dt2]);
        water.Set(normalsBlend, blendingCurrTime / BlendingTime);
        water.SetOffset(normalMap1, texOffset);
    }
}

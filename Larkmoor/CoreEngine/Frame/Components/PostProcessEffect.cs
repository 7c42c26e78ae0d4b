namespace Larkmoor.Frame;

/// <summary>Passes what its camera drew through a material.</summary>
public sealed class PostProcessEffect : SceneComponent
{
    public Material? renderMaterial;

    protected override void ProcessPicture(RenderTarget from, RenderTarget to) => Rendering.Copy(from.AsTexture, to, renderMaterial);
}

namespace Larkmoor.MiniGames;

/// <summary>A part of a picture that can be drawn with a material of its own.</summary>
public sealed class ClippedSpriteCustom : ClippedSprite
{
    private Material? material;

    /// <summary>None for the picture's usual one.</summary>
    [NotAuthored]
    public Material? Material
    {
        get => material;
        set
        {
            material = value;
            UpdateMaterial();
        }
    }

    protected override void UpdateMaterial()
    {
        if (material is not null) SharedMaterials = [material];
        else base.UpdateMaterial();
    }
}

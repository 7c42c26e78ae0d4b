namespace Larkmoor.Avatars;

/// <summary>Destroys a texture with the widget that shows it.</summary>
public sealed class OwnedTexture : SceneComponent
{
    private Texture? texture;

    /// <summary>Without a picture the widget hides.</summary>
    public static void Show(PictureWidget widget, Texture? picture)
    {
        (widget.SceneObject.Active, widget.Texture) = (picture is not null, picture);
        if (picture is not null) widget.SceneObject.Need<OwnedTexture>().texture = picture;
    }

    protected override void WhenDestroyed() => texture?.DestroyLater();
}

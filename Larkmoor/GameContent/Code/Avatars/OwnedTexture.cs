namespace Larkmoor.Avatars;

/// <summary>Destroys a texture with the widget that shows it.</summary>
public sealed class OwnedTexture : SceneComponent
{
    private Texture? texture;

    /// <summary>Shows a picture in a widget, and hides the widget when there is none.</summary>
    public static void Show(PictureWidget widget, Texture? picture)
    {
        (widget.SceneObject.Active, widget.Texture) = (picture is not null, picture);
        if (picture is not null) widget.SceneObject.Need<OwnedTexture>().texture = picture;
    }

    protected override void WhenDestroyed() => texture?.DestroyLater();
}

namespace Larkmoor.HiddenObjectUI;

/// <summary>Holds the picture of a place for as long as a widget shows it.</summary>
public sealed class PlacePicture : SceneComponent
{
    private const string GamePlaces = "GUI/MiniGames/places/";

    private AssetLoad<Texture>? picture;

    /// <summary>Decoded in the background, so that the window opens at once. A place without a picture keeps that of the template.</summary>
    public static void Show(PictureWidget widget, string locationName)
    {
        var holder = widget.SceneObject.Need<PlacePicture>();
        holder.picture?.Release();
        var ofRoom = $"{LoadableResources.HOPreviewPictures}{Platformer.CurRetinaType}/{locationName}/Background";
        holder.picture = Assets.FromAddress<Texture>(Assets.Has(ofRoom) ? ofRoom : GamePlaces + locationName);
        holder.picture.Completed += load =>
        {
            if (load is not { Valid: true, Result: { } loaded }) Log.Warn($"There is no picture of {locationName}.");
            else if (widget.Exists && load == holder.picture) widget.Texture = loaded;
        };
    }

    /// <summary>Shows none, also if one is still on its way.</summary>
    public static void Clear(PictureWidget widget)
    {
        if (widget.Get<PlacePicture>() is { } holder)
        {
            holder.picture?.Release();
            holder.picture = null;
        }
        widget.Texture = null;
    }

    protected override void WhenDestroyed() => picture?.Release();
}

/*
 * Two components that, once started, look up an item by id in the current language, with the
 * shared table behind it, and apply it to their own object: a picture to its sprite, or a font to
 * its bitmap text. An id that leads to nothing, or to an item of another kind, leaves the object
 * as it was.
 */
namespace Larkmoor.UI;

/// <summary>Puts a picture drawn for the player's language on an object of the scene.</summary>
public class LocalizationSpriteMounter : SceneComponent
{
    [ListedName("texts")] public string LocalizationSpriteName = "";
    public bool makePixelPerfect = true;

    protected SceneSprite? sprite;

    protected override void WhenStarted() => Init();

    public virtual void Init()
    {
        sprite = SceneObject.Sprite();
        if (InstancesManager.LocalizationManager?.CurLocalization?.GetItem(LocalizationSpriteName) is not LocalizedAtlasSprite picture) return;
        // A sprite already on the object is only switched to the picture; one added here also
        // needs its camera set.
        if (sprite is not null) picture.SwitchCollectionAndSprite(sprite);
        else if ((sprite = picture.AddSpriteToObject(SceneObject)) is not null) sprite.ViewCamera = SceneObject.GetCameraThatContainsObject();
        if (makePixelPerfect) sprite?.MakePixelPerfect();
    }
}

/// <summary>Writes a sign of the scene in a style of the player's language.</summary>
public class LocalizationStyleStringMounter : SceneComponent
{
    [ListedName("texts")] public string Style = "";

    protected BitmapText? textMesh;

    protected override void WhenStarted() => Init();

    public virtual void Init()
    {
        textMesh = SceneObject.Text();
        if (textMesh is null || InstancesManager.LocalizationManager?.CurLocalization?.GetItem(Style) is not LocalizedBitmapStyle style) return;
        // The loader makes a separate font for each size, so setting the font is enough and the
        // style's size is not applied here.
        if (style.LocFont?.LoadFont() is not { } font)
        {
            Log.Error($"Cant load font {style.fontName}");
            return;
        }
        textMesh.Font = font;
        textMesh.MakePixelPerfect();
        textMesh.Commit();
    }
}

namespace Larkmoor.UI;

/// <summary>Shows a text or a picture in the player's language in the scene.</summary>
public class SceneLocalization : BaseLocalization
{
    /// <summary>The camera that shows the texts.</summary>
    public static Camera? SceneCamera;

    protected override void WhenStarted()
    {
        if (!SceneCamera.Exists) SceneCamera = SceneLayer?.GetMainCamera();
        base.WhenStarted();
    }

    protected override void OnLocalize(SceneComponent? component)
    {
        if (component is null) return;
        if ((component as SceneSprite ?? component.SceneObject.Sprite()) is { } sprite) ShowPicture(sprite);
        else if ((component as SceneText ?? component.Get<SceneText>()) is { } mesh
            && Table?.GetItem<LocalizedString>(ID) is { } found && Write(mesh, found.style as LocalizedStyle, SceneCamera)) mesh.Text = found.text;
    }

    private void ShowPicture(SceneSprite sprite)
    {
        if (Table?.GetItem<LocalizedAtlasSprite>(ID) is not { SpriteCollection: not null } picture) return;
        picture.SwitchCollectionAndSprite(sprite);
        sprite.MakePixelPerfect();
    }

    /// <summary>Gives a text its style; false when that is missing or has no font.</summary>
    internal static bool Write(SceneText mesh, LocalizedStyle? style, Camera? camera)
    {
        if (style?.LocFont?.UseFont(mesh.SceneObject) is not { } font) return false;
        (mesh.Font, mesh.Style, mesh.FontSize) = (font, style.fontStyle, style.size * 2);
        if (camera is { Exists: true, Orthographic: true }) mesh.CharacterSize = 5;
        mesh.SharedMaterials = [font.Material];
        return true;
    }
}

/// <summary>Writes a text of the scene, whose words come from elsewhere, in a style of the player's language.</summary>
public class SceneStyleTextMounter : BaseLocalization
{
    public static Camera? SceneCamera;

    /// <summary>The text has its style: now it can be measured.</summary>
    public event Action<SceneStyleTextMounter>? OnLocalized;

    public Camera? observeCamera;
    public Camera? curCamera => observeCamera.Exists ? observeCamera : SceneCamera;

    protected override SceneComponent? FindTarget() => this.Get<SceneText>();

    protected override void WhenStarted()
    {
        if (!SceneCamera.Exists) SceneCamera = SceneLayer?.GetMainCamera();
        base.WhenStarted();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        OnLocalized = null;
    }

    protected override void OnLocalize(SceneComponent? component)
    {
        if (component is not SceneText mesh) return;
        SceneLocalization.Write(mesh, Table?.GetItem<LocalizedStyle>(ID), SceneCamera);
        OnLocalized?.Invoke(this);
    }
}

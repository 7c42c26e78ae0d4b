namespace Larkmoor.UI;

/// <summary>Shows something while the player writes in this field.</summary>
public sealed class UIInputFocusActivator : SceneComponent, ISelected
{
    public SceneObject? FocusObject;

    public void OnSelect(bool isSelected) => FocusObject?.Active = isSelected;
}

/// <summary>Changes a picture while the player writes in this field.</summary>
public sealed class UIInputSpriteChanger : SceneComponent, ISelected
{
    public UISprite? Sprite;
    public string FocusedSpriteName = "", defaultSpriteName = "";

    public void OnSelect(bool isSelected)
    {
        if (Sprite is null) return;
        if (defaultSpriteName == "") defaultSpriteName = Sprite.SpriteName;
        Sprite.SpriteName = isSelected ? FocusedSpriteName : defaultSpriteName;
    }
}

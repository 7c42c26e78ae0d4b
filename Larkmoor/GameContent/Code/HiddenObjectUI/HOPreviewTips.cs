namespace Larkmoor;

/// <summary>The sign of a round's mode, which explains it.</summary>
public class HOPreviewWindowModeButton : TipQuestion
{
    /// <param name="nameOfItem">That of the sign's sprite, and the end of its text's id.</param>
    public virtual void Init(string nameOfItem)
    {
        Describe(Prefix + nameOfItem);
        if (UISprite is not { } sign) return;
        if (sign.Atlas?.SpriteNames.Contains(nameOfItem) is false) Log.Warn($"There is no sign for {nameOfItem}.");
        sign.SpriteName = nameOfItem;
    }
}

/// <summary>Explains how well a place is known.</summary>
public class HOPreviewSkillLevelDescription : HOPreviewWindowModeButton
{
    public override void Init(string id) => Describe(id);
}

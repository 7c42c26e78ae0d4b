/*
 * Fills the cells of a hidden object panel with the silhouettes of the things to find. OnShown
 * subscribes to the panel layer's three events and then asks it for the first things; from then on
 * a changed slot arrives in HandleOnChangeOnePicture, which hides the cell or hands its sprite to
 * ShowSilhouette. That method picks a sprite collection, finds the thing's name in it and shrinks
 * the shape to its cell.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Lists things by their silhouettes.</summary>
public class HOPicturePanelViewController : HOPanelViewController
{
    private const float eraseEffectTime = 0.3f, dimSeconds = 0.2f, dimAlpha = 0.3f, ScaleShare = 0.75f;

    public override void OnShown()
    {
        base.OnShown();
        PanelLayer.OnChangeOneItem += HandleOnChangeOnePicture;
        PanelLayer.OnStartChangeOneItem += HandleOnStartChangeOnePicture;
        PanelLayer.OnEndChangeOneItem += HandleOnEndChangeOnePicture;
        // Comes after the subscriptions, since the first things reach the cells through the same
        // events.
        InitPanelLayer();
    }

    public override float GetScale() => ScaleShare * base.GetScale();
    public override void ToShow(HOObject thing) => SetAlpha(thing, 1, dimSeconds);
    public override void ToShadow(HOObject thing) => SetAlpha(thing, dimAlpha, dimSeconds);

    /// <summary>
    /// The level is read only if IsMetFirst says yes, and a player who has just reached the limit
    /// gets no message.
    /// </summary>
    public override bool ShouldShowInfoMessage() =>
        IsMetFirst(SceneAndGUIModifier.GUIModifier.PictureMode) &&
        PlayerController.Instance.PlayerInfo.Level < UniversalController.Instance.HOSettings.PictureModeMaxLevelInfo;

    protected virtual void InitPanelLayer()
    {
        PanelLayer.SetFirstInformation(Controls.Count);
        controlsGrid?.Reposition();
    }

    protected virtual void HandleOnStartChangeOnePicture(int slot) { }
    protected virtual void HandleOnEndChangeOnePicture(int slot) => StartEraseEffect(slot, eraseEffectTime);

    protected virtual void HandleOnChangeOnePicture(int slot, HOObject? thing)
    {
        if (thing is null) HideCell(slot);
        else if (FindControlByIndex(slot) is UISprite shape) ShowSilhouette(shape, thing);
    }

    private static void ShowSilhouette(UISprite shape, HOObject thing)
    {
        // A group's own preloader has precedence. If it is null, the shared one isn't tried: the
        // thing's ordinary sprite serves instead.
        var preloader = thing.Group.Exists ? thing.Group.silhuettesPreloader : HOSilhuettesPreloader.Instance;
        if (preloader?.SpriteCollection is not { } collection || CalculateName(thing, collection) is not { } name)
        {
            // The thing itself is no secret worth a round that cannot be won.
            Log.Warn($"{thing.SceneObject.Name} has no silhouette");
            (collection, name) = (thing.VisualObject?.Sprite?.Collection!, thing.VisualObject?.Sprite?.SpriteName ?? "");
        }
        (shape.Atlas, shape.SpriteName) = (collection, name);
        // Back to the sprite's own size, as the cell may still have the shrunken size of the thing
        // before.
        shape.MakePixelPerfect();
        var cell = shape.Transform.Parent!.SceneObject.UIWidget()!;
        // A shape of 200 × 100 in a cell of 100 × 80 gets min(0.5, 0.8) × 0.84 = 0.42 and becomes
        // 84 × 42. A small shape gets 1 or more and isn't enlarged.
        var shrink = MathF.Min((float)cell.Width / Math.Max(shape.Width, 1), (float)cell.Height / Math.Max(shape.Height, 1)) * CellShare;
        if (shrink < 1) (shape.Width, shape.Height) = ((int)MathF.Round(shape.Width * shrink), (int)MathF.Round(shape.Height * shrink));
    }

    /// <summary>How much of its cell a shape may take.</summary>
    private const float CellShare = 0.84f;

    /// <summary>Variants of a thing, told apart by numbers, share one silhouette.</summary>
    private static string? CalculateName(HOObject thing, SpriteCollection collection)
    {
        if (!thing.VisualObject.Exists) return null;
        var name = thing.VisualObject.SceneObject.Name;
        // The exact name wins; only when it is missing does "cup2" become "cup".
        if (collection.Find(name) < 0) name = name.RemoveNumeralAtTheEndOfString();
        return collection.Find(name) < 0 ? null : name;
    }
}

/// <summary>One silhouette at a time.</summary>
public sealed class HOPictureOneWordPanelViewController : HOPicturePanelViewController
{
    public override bool ShouldShowInfoMessage() => IsMetFirst(SceneAndGUIModifier.GUIModifier.PictureOneWord);
}

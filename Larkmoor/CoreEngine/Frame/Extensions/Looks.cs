/*
 * Recolours and fades the sprites and texts of scene objects, and snaps whole trees of them to
 * pixels. The calls on a scene object look up its component first and quietly do nothing when it
 * is missing. Those that set a colour hand back the component, or null, while the alpha ones hand
 * back the object itself so that calls can be chained. Both text paths, Coloured and SetAlpha, end
 * in Commit, and a new way of changing a text's colours should do the same.
 */
namespace Larkmoor.Frame;

/// <content>Colours of sprites and texts in scenes.</content>
public static partial class Extensions
{
    public static SceneSprite? Sprite(this SceneObject obj) => obj.Get<SceneSprite>();
    public static BitmapText? Text(this SceneObject obj) => obj.Get<BitmapText>();

    public static SceneSprite? WhiteSprite(this SceneObject obj) => Coloured(obj.Sprite(), Color.White);
    public static SceneSprite? BlackSprite(this SceneObject obj) => Coloured(obj.Sprite(), Color.Black);
    public static SceneSprite? ClearSprite(this SceneObject obj) => Coloured(obj.Sprite(), Color.Clear);
    /// <summary>
    /// Replaces any tint as well: a red sprite becomes white with alpha 0, so raising its alpha
    /// later does not bring the red back.
    /// </summary>
    public static SceneSprite? TransparentSprite(this SceneObject obj) => Coloured(obj.Sprite(), Color.White.A(0));

    public static void SetSpriteAlpha(this SceneObject obj, float alpha) => obj.Sprite()?.SetAlpha(alpha);
    /// <summary>
    /// 0 also stands for an object without a sprite, so the result alone does not tell that from a
    /// sprite faded out completely.
    /// </summary>
    public static float GetSpriteAlpha(this SceneObject obj) => obj.Sprite()?.Color.A ?? 0;

    public static void SetAlpha(this SceneSprite sprite, float alpha) => sprite.Color = sprite.Color.A(alpha);

    /// <summary>
    /// Fades both colours together and leaves their hues alone, so a text of two colours keeps its
    /// gradient.
    /// </summary>
    public static void SetAlpha(this BitmapText textMesh, float alpha)
    {
        (textMesh.Color, textMesh.Color2) = (textMesh.Color.A(alpha), textMesh.Color2.A(alpha));
        textMesh.Commit();
    }

    /// <param name="includeChildren">Also all active sprites below.</param>
    public static void SetAlpha(this SceneSprite root, float alpha, bool includeChildren)
    {
        root.SetAlpha(alpha);
        if (!includeChildren) return;
        using var sprites = Pooled<SceneSprite>.Take();
        root.AllBelow(sprites.List);
        // Each sprite gets the same value, not a share of its own: with 0.5 given, one at 0.2
        // rises to 0.5.
        foreach (var sprite in sprites.List) sprite.SetAlpha(alpha);
    }

    /// <summary>Whitens the upper colour only.</summary>
    public static BitmapText? WhiteText(this SceneObject obj) => Coloured(obj.Text(), Color.White);
    public static BitmapText? TransparentText(this SceneObject obj) => Coloured(obj.Text(), Color.White.A(0));

    // None of these touches the colour itself, whatever the names of the last two say.
    public static SceneObject OneAlpha(this SceneObject obj) => WithAlpha(obj, 1);
    public static SceneObject ZeroAlpha(this SceneObject obj) => WithAlpha(obj, 0);
    public static SceneObject White(this SceneObject obj) => obj.OneAlpha();
    public static SceneObject Transparent(this SceneObject obj) => obj.ZeroAlpha();

    public static BitmapText OneAlpha(this BitmapText textMesh) => WithAlpha(textMesh, 1);
    public static BitmapText ZeroAlpha(this BitmapText textMesh) => WithAlpha(textMesh, 0);

    /// <summary>The colour with another alpha.</summary>
    public static Color A(this Color color, float newAlpha) => color with { A = newAlpha };

    /// <summary>Puts the sprites, or else the texts, of a whole tree at their natural size on whole pixels.</summary>
    public static void MakePixelPerfect(this SceneObject? obj)
    {
        if (!obj.Exists) return;
        if (obj.Sprite() is { } sprite) sprite.MakePixelPerfect();
        else obj.Text()?.MakePixelPerfect();
        // Goes down by index whatever the object itself carries, so bare grouping objects do not
        // stop it and inactive children are included.
        for (var i = 0; i < obj.Transform.ChildCount; i++) obj.Transform[i].SceneObject.MakePixelPerfect();
    }

    private static SceneSprite? Coloured(SceneSprite? sprite, Color color)
    {
        sprite?.Color = color;
        return sprite;
    }

    private static BitmapText? Coloured(BitmapText? text, Color color)
    {
        text?.Color = color;
        text?.Commit();
        return text;
    }

    /// <summary>
    /// The sprite wins: on an object with both, the text keeps its alpha. Children are not touched.
    /// </summary>
    private static SceneObject WithAlpha(SceneObject obj, float alpha)
    {
        if (obj.Sprite() is { } sprite) sprite.SetAlpha(alpha);
        else obj.Text()?.SetAlpha(alpha);
        return obj;
    }

    private static BitmapText WithAlpha(BitmapText text, float alpha)
    {
        text.SetAlpha(alpha);
        return text;
    }
}

namespace Larkmoor.Frame;

/// <content>Widgets of the interface and the game's components on them.</content>
public static partial class Extensions
{
    private static readonly Color shadowColor = new(82 / 255f, 82 / 255f, 82 / 255f, 192 / 255f);

    public static UIWidget? UIWidget(this SceneObject obj) => obj.Get<UIWidget>();
    public static UISprite? UISprite(this SceneObject obj) => obj.Get<UISprite>();
    public static UILabel? UILabel(this SceneObject obj) => obj.Get<UILabel>();
    public static UIRoot? UIRoot(this SceneObject obj) => obj.Get<UIRoot>();

    /// <summary>On the object or the nearest one above.</summary>
    public static UIPanel? UIPanel(this SceneObject obj) => obj.GetUpwards<UIPanel>();

    /// <summary>The window that the object belongs to.</summary>
    public static ViewController? ViewController(this SceneObject obj) => obj.GetUpwards<ViewController>();
    public static GUILocalization? GUILocalization(this SceneObject obj) => obj.Get<GUILocalization>();
    public static InputSink? InputSink(this SceneObject obj) => obj.Get<InputSink>();
    public static InputSink AddInputSinkIfNeeded(this SceneObject obj) => obj.Need<InputSink>();

    /// <summary>Has all widgets below look for their panels again, the deepest first.</summary>
    public static void UpdateChildWidgetsParents(this Transform transform)
    {
        for (var i = 0; i < transform.ChildCount; i++)
        {
            transform[i].UpdateChildWidgetsParents();
            transform[i].SceneObject.UIWidget()?.ParentHasChanged();
        }
    }

    public static void ParentHasChangedWithChilds(this UIWidget widget)
    {
        widget.Transform.UpdateChildWidgetsParents();
        widget.ParentHasChanged();
    }

    public static void ResetAndUpdateAnchors(this SceneObject obj)
    {
        using var widgets = Pooled<UIWidget>.Take();
        obj.AllBelow(widgets.List, inactive: true);
        foreach (var widget in widgets.List) widget.ResetAndUpdateAnchors();
    }

    /// <summary>Shrinks a sprite to fit into a square, in its own proportions. A small one stays as it is.</summary>
    public static void SetQuadSize(this UISprite sprite, float sideSize)
    {
        float w = sprite.Width, h = sprite.Height;
        if (sideSize >= w && sideSize >= h) return;
        var (width, height) = w > h ? (sideSize, h / w * sideSize) : (sideSize / (h / w), sideSize);
        (sprite.Width, sprite.Height) = ((int)width, (int)height);
    }

    /// <summary>Lays a dark copy of a sprite's picture behind it.</summary>
    public static UISprite CreateShadow(this UISprite sprite, Vector3 direction)
    {
        var shadow = new SceneObject("Shadow", sprite.SceneObject) { Layer = sprite.SceneObject.Layer }.Add<UISprite>();
        (shadow.Atlas, shadow.SpriteName) = (sprite.Atlas, sprite.SpriteName);
        (shadow.FlipX, shadow.FlipY) = (sprite.FlipX, sprite.FlipY);
        shadow.MakePixelPerfect();
        (shadow.Depth, shadow.Color) = (sprite.Depth - 1, shadowColor);
        shadow.Transform.LocalPosition = direction;
        return shadow;
    }
}

/*
 * Shows and hides a bobbing pointer by tweens on its position and opacity. All arrows share one
 * static list, through which Show first hides whatever is showing and then enters itself. A fading
 * Hide leaves the list when the fade ends, and destruction removes the arrow as well.
 */
namespace Larkmoor.Map;

/// <summary>A pointer that bobs. One is shown at a time.</summary>
public sealed class MapArrow : MonoBehaviourEx
{
    private const float FadeSeconds = 0.5f, BobSeconds = 1;
    private static readonly List<MapArrow> arrows = [];

    /// <summary>How far it bobs.</summary>
    public Vector3 diffPos;

    private Vector3 orgPos;

    public bool IsShowArrow { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        orgPos = Transform.LocalPosition;
    }

    /// <param name="alpha">Fades in.</param>
    public void Show(bool alpha)
    {
        HideAll();
        if (!arrows.Contains(this)) arrows.Add(this);
        IsShowArrow = true;
        SceneObject.Active = true;
        // HideAll may just have begun to fade out this very arrow. That fade has to be cancelled,
        // or its end would switch the arrow off again.
        Tweens.Cancel(SceneObject);
        Transform.LocalPosition = orgPos;
        FadeFrom(alpha ? 0 : 1, 1, alpha);
        Tweens.MoveLocal(SceneObject, orgPos + diffPos, BobSeconds).Ease(Easing.InOutSine).PingPong(Tween.Endless);
    }

    private Tween? FadeFrom(float from, float to, bool fades)
    {
        if (Sprite is { } sprite)
        {
            sprite.Color = Color.White.A(from);
            return fades ? Tweens.Alpha(sprite, to, FadeSeconds) : null;
        }
        if (UIWidget is { } widget)
        {
            widget.Alpha = from;
            return fades ? Tweens.Alpha(widget, to, FadeSeconds) : null;
        }
        return null;
    }

    public void Hide(bool immediate)
    {
        if (!IsShowArrow) return;
        // Cleared before the fade ends, so another Hide in the meantime returns early and starts
        // no second fade.
        IsShowArrow = false;
        if (immediate)
        {
            Tweens.Cancel(SceneObject);
            Transform.LocalPosition = orgPos;
            SceneObject.Active = false;
        }
        else FadeFrom(Sprite?.Color.A ?? UIWidget?.Alpha ?? 1, 0, true)?.OnDone(() =>
        {
            Tweens.Cancel(SceneObject);
            SceneObject.Active = false;
            arrows.Remove(this);
        });
    }

    public static void HideAll()
    {
        // Loops over a copy, because a finished hide removes its arrow from the list.
        foreach (var arrow in arrows.ToArray())
            if (arrow.Exists) arrow.Hide(false);
    }

    protected override void WhenDestroyed()
    {
        arrows.Remove(this);
        base.WhenDestroyed();
    }
}

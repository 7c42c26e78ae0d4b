namespace Larkmoor.Frame;

/// <summary>
/// Fades, sizes and shakes for everything that the game animates. Each call gives the tween, for easing, delay and end, or none when there is
/// nothing to animate.
/// </summary>
public static class Tweeners
{
    private const float ShakeLeg = 0.1f, ShakeReach = 8;

    public static Tween? TweenSpriteAlpha(SceneSprite? sprite, float from, float to, float time)
    {
        if (!sprite.Exists) return null;
        sprite.SetAlpha(from);
        return Tweens.Alpha(sprite, to, time);
    }

    /// <param name="includeChildren">Gives all active sprites below the same alpha; with no time to take, at once and without a tween.</param>
    public static Tween? TweenSpriteAlpha(SceneSprite? sprite, float from, float to, float time, bool includeChildren)
    {
        if (!sprite.Exists || !includeChildren) return TweenSpriteAlpha(sprite, from, to, time);
        var sprites = new List<SceneSprite>();
        sprite.AllBelow(sprites);
        if (!sprites.Contains(sprite)) sprites.Add(sprite);
        SetAll(time == 0 ? to : from);
        return time == 0 ? null : Tweens.Value(sprite.SceneObject, from, to, time, SetAll);

        void SetAll(float alpha)
        {
            foreach (var each in sprites)
                if (each.Exists) each.SetAlpha(alpha);
        }
    }

    public static Tween? TweenSpriteAlpha(SceneSprite? sprite, float to, float time) => TweenSpriteAlpha(sprite, AlphaOf(sprite), to, time);
    public static Tween? TweenSpriteAlpha(SceneSprite? sprite, float to, float time, bool includeChildren) =>
        TweenSpriteAlpha(sprite, AlphaOf(sprite), to, time, includeChildren);
    public static Tween? TweenSpriteAlpha(SceneObject obj, float to, float time) => TweenSpriteAlpha(obj.Sprite(), to, time);

    /// <param name="includeChildren">An object without a sprite takes the first one below.</param>
    public static Tween? TweenSpriteAlpha(SceneObject obj, float to, float time, bool includeChildren) =>
        TweenSpriteAlpha(obj.Sprite() ?? (includeChildren ? obj.GetBelow<SceneSprite>() : null), to, time, includeChildren);

    /// <summary>Changes the sprite's own scale, not that of its object.</summary>
    public static Tween? TweenSpriteScale(SceneSprite? sprite, Vector3 from, Vector3 to, float time) =>
        sprite.Exists ? Tweens.Value(sprite.SceneObject, from, to, time, scale => sprite.Scale = scale) : null;
    public static Tween? TweenSpriteScale(SceneSprite? sprite, Vector3 to, float time) => TweenSpriteScale(sprite, sprite?.Scale ?? default, to, time);

    public static Tween TweenUIPanelAlpha(UIPanel panel, float from, float to, float time)
    {
        panel.Alpha = from;
        return Tweens.Alpha(panel, to, time);
    }

    public static Tween TweenUIPanelAlpha(UIPanel panel, float to, float time) => TweenUIPanelAlpha(panel, panel.Alpha, to, time);

    public static Tween TweenUIWidgetAlpha(UIWidget widget, float from, float to, float time)
    {
        widget.Alpha = from;
        return Tweens.Alpha(widget, to, time);
    }

    public static Tween TweenUIWidgetAlpha(UIWidget widget, float to, float time) => TweenUIWidgetAlpha(widget, widget.Alpha, to, time);

    /// <summary>Ends whatever else moves the widget's object.</summary>
    public static Tween TweenUIWidgetAlphaWithCancelation(UIWidget widget, float from, float to, float time)
    {
        Tweens.Cancel(widget.SceneObject);
        return TweenUIWidgetAlpha(widget, from, to, time);
    }

    public static Tween TweenUIWidgetAlphaWithCancelation(UIWidget widget, float to, float time) =>
        TweenUIWidgetAlphaWithCancelation(widget, widget.Alpha, to, time);

    public static Tween TweenUISpriteSize(UISprite sprite, Vector2 from, Vector2 to, float time) =>
        Tweens.Value(sprite.SceneObject, from, to, time, size => (sprite.Width, sprite.Height) = ((int)size.X, (int)size.Y));
    public static Tween TweenUISpriteSize(UISprite sprite, Vector2 to, float time) => TweenUISpriteSize(sprite, sprite.LocalSize, to, time);

    public static Tween TweenSkeletonAlpha(Skeleton skeleton, SceneObject obj, float from, float to, float time) =>
        Tweens.Value(obj, from, to, time, alpha => skeleton.Color = skeleton.Color.A(alpha));
    public static Tween TweenSkeletonAlpha(Skeleton skeleton, SceneObject obj, float to, float time) =>
        TweenSkeletonAlpha(skeleton, obj, skeleton.Color.A, to, time);
    public static Tween TweenSkeletonAlpha(SkeletonFigure renderer, float from, float to, float time) =>
        TweenSkeletonAlpha(renderer.Skeleton, renderer.SceneObject, from, to, time);
    public static Tween TweenSkeletonAlpha(SkeletonFigure renderer, float to, float time) =>
        TweenSkeletonAlpha(renderer.Skeleton, renderer.SceneObject, to, time);

    public static Tween TweenSkeletonColor(Skeleton skeleton, SceneObject obj, Color to, float time) =>
        Tweens.Value(obj, skeleton.Color, to, time, color => skeleton.Color = color);
    public static Tween TweenSkeletonColor(SkeletonFigure renderer, Color to, float time) =>
        TweenSkeletonColor(renderer.Skeleton, renderer.SceneObject, to, time);

    /// <summary>A fading sound goes on to its end when a scene does, and all other tweens with it.</summary>
    public static Tween TweenVolume(AudioSource audio, float toVolume, float time) =>
        Tweens.Value(audio.SceneObject, audio.Volume, toVolume, time, volume => audio.Volume = volume).SurviveClear();

    /// <summary>Swings a camera about its place, which it has again at the end.</summary>
    public static void Shake(Camera camera, float time, float strength)
    {
        var (place, rest, reach) = (camera.Transform, camera.Transform.LocalPosition, ShakeReach * strength);
        var legs = (int)MathF.Round(time / ShakeLeg * 3);
        Swing(reach);
        Swing(-reach);

        void Swing(float x) => Tweens.Value(camera.SceneObject, rest, rest + new Vector3(x, reach, 0), ShakeLeg, p => place.LocalPosition = p)
            .Ease(Easing.Shake).Repeat(legs);
    }

    /// <summary>Grows and shrinks an object until the tween with the returned id is cancelled.</summary>
    public static int PulseOn(SceneObject obj, float maxScale, float time) => Tweens.Scale(obj, new Vector3(maxScale), time).PingPong(Tween.Endless).Id;

    /// <summary>Holds the tweens of an object and of all active ones below it.</summary>
    public static void PauseTweens(SceneObject obj) => WithActiveBelow(obj, Tweens.Pause);
    public static void ResumeTweens(SceneObject obj) => WithActiveBelow(obj, Tweens.Resume);

    private static void WithActiveBelow(SceneObject obj, Action<SceneObject> act)
    {
        act(obj);
        for (var i = 0; i < obj.Transform.ChildCount; i++)
            if (obj.Transform[i].SceneObject is { ActiveInScene: true } child) WithActiveBelow(child, act);
    }

    private static float AlphaOf(SceneSprite? sprite) => sprite?.Color.A ?? 0;
}

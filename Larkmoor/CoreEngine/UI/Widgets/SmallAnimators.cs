namespace Larkmoor.UI;

/// <summary>Lets an animation clip change a widget's alpha.</summary>
public sealed class UIWidgetAlphaAnimator : MonoBehaviourEx
{
    public float alpha = 1;

    private UIWidget? widget;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        widget = UIWidget;
    }

    protected override void EachFrameLate()
    {
        if (widget is not null && widget.Alpha != alpha) widget.Alpha = alpha;
    }
}

/// <summary>Shows numbered sprites one after the other, there and back.</summary>
public sealed class PingPongSpriteAnimation : MonoBehaviourEx
{
    public UISprite? sprite;

    /// <summary>The sprites' name before the number; that of the first one shown unless authored.</summary>
    public string prefix = "";
    public int numSprites;

    /// <summary>Seconds that each is shown.</summary>
    public float delay = 1 / 30f;

    private int curSprite, up = 1;
    private float curTime;

    protected override void WhenStarted()
    {
        sprite ??= UISprite;
        if (prefix == "" && sprite is { SpriteName.Length: > 0 }) prefix = sprite.SpriteName[..^1];
        curTime = Clock.Time;
    }

    protected override void EachFrame()
    {
        if (numSprites < 2 || Clock.Time - curTime < delay) return;
        curTime = Clock.Time;
        curSprite += up;
        if (curSprite < 0 || curSprite == numSprites)
        {
            curSprite -= 2 * up;
            up = -up;
        }
        sprite?.SpriteName = $"{prefix}{curSprite}";
    }
}

/// <summary>Has its panel drawn anew in each frame, for materials that show what lies behind them.</summary>
public sealed class UIBlur : MonoBehaviourEx
{
    protected override void EachFrame() => UIPanel?.Rebuild();
}

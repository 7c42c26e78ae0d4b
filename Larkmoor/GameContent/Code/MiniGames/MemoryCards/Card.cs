namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>A card of the duel. It turns by itself; what that means is the board's affair.</summary>
public sealed class Card : MonoBehaviourEx
{
    public enum StateType { ShowAnimation = 0, Closed = 1, OpenAnimation = 2, Open = 3, CloseAnimation = 4, Matched = 5, HideAnimation = 6 }

    /// <summary>Seconds for half a turn, and before a card that does not match turns back.</summary>
    public const float ScaleTime = 0.125f, CloseDelay = 0.5f;

    private const float DelayStep = 0.05f, FallHeight = 1000, FallSeconds = 0.25f, SettleSeconds = 1, Overshoot = 25, HideSeconds = 0.5f, HighlightSeconds = 0.25f;
    private const float MatchScale = 1.2f, MatchOutSeconds = 0.25f, MatchBackSeconds = 0.5f, ShineAlpha = 0.6f, ShineSeconds = 2;

    /// <summary>The frame in which a card was last heard to turn: several that turn together make one sound.</summary>
    private static int lastTurnHeard = -1;

    public event Action<Card>? OnClick, OnOpen;

    public SceneSprite? frontSprite, backSprite, shineSprite;

    /// <summary>Behind a card that the player or a tool has turned.</summary>
    public SceneSprite? activeSprite;
    public ParticleSystem? matchEffect;

    private Board? board;
    private StateType state;
    private int activeSpriteTweenId = -1;
    private bool isActiveSpriteShown, tellsOpen;

    public StateType State => state;

    /// <summary>The number of its face.</summary>
    public int Id { get; private set; }

    /// <summary>Turned by the tool that opens a pair.</summary>
    public bool IsHinted { get; private set; }

    /// <summary>Its place on the board; cards that lie further down have a smaller y.</summary>
    public (int X, int Y) Place { get; set; }

    /// <summary>Closed, or about to be.</summary>
    public bool IsClosing => state is StateType.Closed or StateType.CloseAnimation;

    /// <summary>When the card appears or goes: row by row, each from the other side.</summary>
    private float Delay => ((Place.Y % 2 != 0 ? board!.CountX - Place.X : Place.X) + Place.Y * board!.CountX) * DelayStep;

    public void Init(Board owner, int id)
    {
        board = owner;
        SetId(id);
    }

    public void SetId(int id)
    {
        Id = id;
        frontSprite!.SpriteName = id.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>Exchanges the faces of two cards.</summary>
    public void Swap(Card other)
    {
        var id = Id;
        SetId(other.Id);
        other.SetId(id);
    }

    protected override void WhenStarted()
    {
        InputSinkSafe.OnUp += Tap;
        ShowSide(front: false);
    }

    private void Tap(SceneObject sender)
    {
        if (state != StateType.Closed || board is not { State: Board.StateType.Idle or Board.StateType.Select }) return;
        Guard.Each(OnClick, this);
        OpenAnimation(showActiveSprite: true, completeEvent: true);
    }

    /// <summary>Falls into its place; tells how long that takes.</summary>
    public float ShowAnimation()
    {
        state = StateType.ShowAnimation;
        var (place, duration) = (Transform.LocalPosition, Delay + FallSeconds + SettleSeconds);
        Transform.LocalPosition = place with { Y = place.Y + FallHeight };
        Boost(duration);
        Tweens.MoveLocal(SceneObject, Axis.Y, place.Y - Overshoot, FallSeconds).Ease(Easing.OutCubic).DelaySeconds(Delay).OnDone(() =>
            Tweens.MoveLocal(SceneObject, Axis.Y, place.Y, SettleSeconds).Ease(Easing.OutElastic).OnDone(() => state = StateType.Closed));
        return duration;
    }

    /// <summary>Shrinks away; tells how long that takes.</summary>
    public float HideAnimation()
    {
        state = StateType.HideAnimation;
        Tweens.Cancel(SceneObject);
        Boost(Delay + HideSeconds);
        Tweens.Scale(SceneObject, new Vector3(0, 0, 1), HideSeconds).Ease(Easing.InBack).DelaySeconds(Delay);
        return Delay + HideSeconds;
    }

    /// <summary>Turns its face up. One that is turning already only learns whether it is to be told.</summary>
    public void OpenAnimation(bool showActiveSprite, bool completeEvent)
    {
        tellsOpen = completeEvent;
        if (showActiveSprite) ShowHighlight(true);
        if (state is StateType.OpenAnimation or StateType.Open) return;
        state = StateType.OpenAnimation;
        Turn(front: true, () =>
        {
            state = StateType.Open;
            if (tellsOpen) Guard.Each(OnOpen, this);
        });
    }

    public void OpenCardHint()
    {
        IsHinted = true;
        OpenAnimation(showActiveSprite: true, completeEvent: true);
    }

    public void CloseAnimation()
    {
        state = StateType.CloseAnimation;
        IsHinted = false;
        ShowHighlight(false);
        Turn(front: false, () => state = StateType.Closed);
    }

    /// <summary>Turns an open card back, at once or after a look at it.</summary>
    public void Close(bool immediate)
    {
        if (state != StateType.Open) return;
        state = StateType.CloseAnimation;
        if (immediate) CloseAnimation();
        else Tweens.AfterSeconds(SceneObject, CloseDelay, CloseAnimation);
    }

    public void Match()
    {
        if (state != StateType.Open) return;
        state = StateType.Matched;
        matchEffect?.Play();
        ShowHighlight(false);
        Boost(MatchOutSeconds + ShineSeconds);
        Tweens.Scale(SceneObject, new Vector3(MatchScale, MatchScale, 1), MatchOutSeconds).Ease(Easing.OutQuad).OnDone(() =>
            Tweens.Scale(SceneObject, Vector3.One, MatchBackSeconds).Ease(Easing.OutBack));
        if (shineSprite is not { } shine) return;
        shine.SceneObject.Active = true;
        shine.Color = shine.Color.A(0);
        Tweens.Alpha(shine, ShineAlpha, MatchOutSeconds).Ease(Easing.OutQuad).OnDone(() =>
            Tweens.Alpha(shine, 0, ShineSeconds).Ease(Easing.OutExpo).OnDone(() => shine.SceneObject.Active = false));
    }

    private void Turn(bool front, Action done)
    {
        Tweens.Cancel(SceneObject);
        Boost(2 * ScaleTime);
        if (lastTurnHeard != Clock.Frame) InstancesManager.AudioManager?.PlaySoundInGroup("Effects", front ? "TurnOver" : "TurnOverBack");
        lastTurnHeard = Clock.Frame;
        Tweens.Scale(SceneObject, Axis.X, 0, ScaleTime).Ease(Easing.OutSine).OnDone(() =>
        {
            ShowSide(front);
            Tweens.Scale(SceneObject, Axis.X, 1, ScaleTime).Ease(Easing.InSine).OnDone(done);
        });
    }

    private void ShowSide(bool front) => (frontSprite!.SceneObject.Active, backSprite!.SceneObject.Active) = (front, !front);

    private void ShowHighlight(bool on)
    {
        if (activeSprite is not { } sprite || on == isActiveSpriteShown) return;
        isActiveSpriteShown = on;
        if (on && !sprite.SceneObject.Active)
        {
            sprite.SceneObject.Active = true;
            sprite.Color = sprite.Color.A(0);
        }
        StopAndPlayTween(ref activeSpriteTweenId, false, () => Tweens.Alpha(sprite, on ? 1 : 0, HighlightSeconds).OnDone(() => sprite.SceneObject.Active = on));
    }

    private static void Boost(float seconds) => InstancesManager.BatteryManager.AcquireResources(seconds);

    protected override void WhenDestroyed()
    {
        Tweens.Cancel(SceneObject);
        OnClick = OnOpen = null;
        base.WhenDestroyed();
    }
}

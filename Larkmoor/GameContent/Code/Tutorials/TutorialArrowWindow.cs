using Larkmoor.Options;

namespace Larkmoor.Tutorials;

/// <summary>An arrow that bobs beside a thing and follows it. Four walls around the thing can keep clicks from everything else; the first one on them darkens all but the thing.</summary>
public sealed class TutorialArrowWindow : LMViewController
{
    public sealed record ArrowInfoContainer(SceneObject gobject, TutorialArrow.TypeOfDirection direction, float tweenTime, float tweenDistanceInPix, bool nonBlocking, bool useDarkHole, float holeSizeCoeff);

    private const float Dark = 0.55f, DarkSeconds = 0.25f, Margin = 18, Smallest = 64, ClosingSeconds = 0.375f, Widest = 6;

    public UIWidget? Arrow, BlockedWidget;

    /// <summary>The light around the thing, with the darkness beside it.</summary>
    public UISprite? Hole;
    public SceneObject? Blocking;

    [NotAuthored] public ArrowInfoContainer? ArrowProxy;

    private bool isDark;
    private float born, darkSince;

    public override bool IsRemark => true;

    public override void Init()
    {
        base.Init();
        born = Clock.RealTime;
        isDark = false;
        Arrow!.SceneObject.Active = ArrowProxy!.direction != TutorialArrow.TypeOfDirection.Invisible;
        Blocking!.Active = !ArrowProxy.nonBlocking;
        Hole!.Alpha = 0;
        Place();
    }

    protected override void EachFrameLate()
    {
        base.EachFrameLate();
        Place();
    }

    private void Place()
    {
        if (ArrowProxy is not { } proxy || FreeSpace.AreaOf(proxy.gobject) is not { } thing) return;
        var (center, size) = (thing.Center.ToVector3(), thing.Size);
        var room = Vector2.Max(size * proxy.holeSizeCoeff, size + new Vector2(2 * Margin));
        if (!proxy.nonBlocking)
        {
            if (isDark) room *= 1 + Widest * MathF.Pow(Math.Max(1 - (Clock.RealTime - darkSince) / ClosingSeconds, 0), 3);
            BlockedWidget!.Transform.LocalPosition = center;
            (BlockedWidget.Width, BlockedWidget.Height) = ((int)Math.Max(room.X, Smallest), (int)Math.Max(room.Y, Smallest));
        }
        var (way, angle) = proxy.direction switch
        {
            TutorialArrow.TypeOfDirection.ToLeft => (new Vector3(-1, 0, 0), 180f),
            TutorialArrow.TypeOfDirection.ToBottom => (new Vector3(0, -1, 0), -90f),
            TutorialArrow.TypeOfDirection.ToTop => (new Vector3(0, 1, 0), 90f),
            _ => (new Vector3(1, 0, 0), 0f),
        };
        var reach = (Math.Abs(way.X) * size.X + Math.Abs(way.Y) * size.Y) / 2;
        var bounce = proxy.tweenDistanceInPix * (1 - MathF.Cos((Clock.RealTime - born) * MathF.PI / proxy.tweenTime)) / 2;
        Arrow!.Transform.LocalPosition = center - way * (reach + Arrow.Width / 2f + bounce);
        Arrow.Transform.LocalAngles = new Vector3(0, 0, angle);
    }

    /// <summary>Darkens everything but the thing after a click beside it.</summary>
    public void OnClick()
    {
        if (isDark || !ArrowProxy!.useDarkHole) return;
        (isDark, darkSince) = (true, Clock.RealTime);
        Tweens.Alpha(Hole!, Dark, DarkSeconds).Unscaled();
    }

    /// <summary>The lesson stays: who does not leave goes on with it.</summary>
    public override void OnBackButton() => QuitGameWindowStarter.CreateWindow();
}

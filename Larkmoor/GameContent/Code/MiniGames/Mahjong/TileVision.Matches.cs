/*
 * Plays the removal of tiles as a chain of tweens and timers. ShowMatchAnimation sends two tiles
 * through Fly and Land to MatchAnimEnd, while ShowBombMatchAnimation gets there at once through
 * Burst. Both acquire battery resources and raise a static counter; the tile whose isLeftInAnim is
 * set undoes both and raises OnMatchEnd once the counter is back at zero. One tile of each removal
 * must therefore end with that flag set. ShineEffect stands apart: it points a tile out and
 * touches neither counter nor flag.
 */
namespace Larkmoor.MiniGames.Mahjong;

/// <content>How tiles leave the board: two meet and are squeezed into a flash, or they are blown away.</content>
public sealed partial class TileVision
{
    private const float timeUp = 0.2f, timeFly = 0.7f, timePunch = 0.1f, timeSqueeze = 0.7f, flyKoef = 0.9f;
    /// <summary>
    /// FlashAfter and the values named Ends are seconds after landing, and their order matters: the
    /// flash goes at 1.5833, the right tile at 1.65 and the left one last at 1.6667, so that both
    /// are hidden when the end is told.
    /// </summary>
    private const float matchHeight = -7, FlashHeight = -10, FlashAfter = 1 / 6f, TrailEnds = 0.8333f, FlashEnds = 1.5833f, LeftEnds = 1.6667f, RightEnds = 1.65f;
    private const float Punch = 15.25f, LeftSqueeze = 61, RightSqueeze = 66, BombSeconds = 1;

    private static int curMatchAnimNum;

    /// <summary>The last of all running animations has ended.</summary>
    public static event Action? OnMatchEnd;
    public static bool IsMatchAnim => curMatchAnimNum > 0;

    /// <summary>Whether this is the left one of two tiles that leave the board, which also tells the end of that.</summary>
    private bool isLeftInAnim = true;

    /// <summary>A scene that is left takes its running animations along.</summary>
    public static void Reset() => (curMatchAnimNum, OnMatchEnd) = (0, null);

    /// <summary>
    /// Returns at once; the tweens go on for 0.2 + 0.7 + 1.6667, about 2.57 seconds.
    /// </summary>
    public static void ShowMatchAnimation(TileVision a, TileVision b)
    {
        InstancesManager.BatteryManager.AcquireResources();
        curMatchAnimNum++;
        var center = (a.Transform.LocalPosition + b.Transform.LocalPosition) / 2;
        // X decides, and Y only between equal X: of tiles at (4, 2) and (4, 6) the first counts as
        // the left one.
        var (left, right) = (a.tile.X, a.tile.Y).CompareTo((b.tile.X, b.tile.Y)) <= 0 ? (a, b) : (b, a);
        left.Fly(center, isLeft: true);
        right.Fly(center, isLeft: false);
    }

    private void Fly(Vector3 center, bool isLeft)
    {
        isLeftInAnim = isLeft;
        Collider!.Enabled = false;
        var (e, z) = isLeft ? (-1, matchHeight + 1) : (1, matchHeight);
        // A ShineEffect still under way moves the same object and would put it back in its place
        // at the end.
        Tweens.Cancel(SceneObject);
        Transform.LocalPosition = Transform.LocalPosition with { Z = z };
        Tweens.MoveLocal(SceneObject, Transform.LocalPosition + Snap, timeUp).Ease(Easing.OutBack).OnDone(() =>
        {
            ShowTrail();
            var p = Transform.LocalPosition;
            var q = p with { X = p.X + flyKoef * BodyWidth * e };
            // Both swing outwards before they come in. The course ends 0.5 * 61 = 30.5 from the
            // centre on either side, so the two bodies meet edge to edge.
            Tweens.Along(SceneObject, Course.Bezier(p, p, q, q,
                q with { X = q.X + 5 * BodyWidth * e }, Beside(2.4f), Beside(1.4f), Beside(1.4f), Beside(0.5f), Beside(0.5f)), timeFly, local: true).Ease(Easing.InCubic).OnDone(Land);

            Vector3 Beside(float bodies) => new(center.X + bodies * BodyWidth * e, center.Y, z);
        });
    }

    private void Land()
    {
        if (isLeftInAnim)
        {
            MahjongGame.Play("mahjong_match");
            After(FlashAfter, ShowEffect);
            After(FlashEnds, HideEffect);
        }
        After(TrailEnds, HideTrail);
        After(isLeftInAnim ? LeftEnds : RightEnds, MatchAnimEnd);
        var (x, e) = (Transform.LocalPosition.X, isLeftInAnim ? -1 : 1);
        // A knock outwards and back takes 0.2 seconds and the squeeze 0.7, so nothing is left to
        // see 0.9 seconds after landing, well before MatchAnimEnd.
        Tweens.MoveLocal(SceneObject, Axis.X, x + Punch * e, timePunch).Ease(Easing.OutQuad).OnDone(() => Tweens.MoveLocal(SceneObject, Axis.X, x, timePunch).Ease(Easing.OutQuad).OnDone(() =>
        {
            Tweens.Value<float>(SceneObject, isLeftInAnim ? 1 : 0, isLeftInAnim ? 0 : 1, timeSqueeze, isLeftInAnim ? SqueezeRight : SqueezeLeft).Ease(Easing.InCubic);
            // The left tile moves by one BodyWidth while its face is clipped from full width to
            // none, with the same time and easing, so the cut stays where the tiles met.
            Tweens.MoveLocal(SceneObject, Axis.X, x + (isLeftInAnim ? LeftSqueeze : -RightSqueeze), timeSqueeze).Ease(Easing.InCubic).OnDone(FullSqueeze);
        }));

        void After(float seconds, Action act) => Tweens.AfterSeconds(SceneObject, seconds, act);
    }

    public void MatchAnimEnd()
    {
        if (isLeftInAnim) curMatchAnimNum--;
        Collider!.Enabled = true;
        Hide();
        if (!isLeftInAnim) return;
        InstancesManager.BatteryManager.ReleaseResources();
        // Matches may overlap: with two under way, the first to end leaves the counter at 1 and
        // tells nobody.
        if (curMatchAnimNum <= 0) Guard.Each(OnMatchEnd);
    }

    public void Hide() => SceneObject.Active = false;

    /// <param name="b">None when a single tile goes.</param>
    public static void ShowBombMatchAnimation(TileVision a, TileVision? b)
    {
        InstancesManager.BatteryManager.AcquireResources();
        curMatchAnimNum++;
        MahjongGame.Play("booster_bomb_mahjong");
        // A single tile must tell the end itself. Of two, a is hidden silently and b, whose flag
        // starts out true, tells it afterwards.
        a.isLeftInAnim = b is null;
        a.Burst();
        b?.Burst();
    }

    private void Burst()
    {
        Collider!.Enabled = false;
        // The cloud hangs beside the tile and carries its own timer, since the tile is hidden
        // before this method returns.
        var cloud = Take(MahjongController.Instance!.Activator!.bombParticlesPrefab!, Transform.Parent!, Transform.LocalPosition with { Z = FlashHeight });
        Tweens.AfterSeconds(cloud.SceneObject, BombSeconds, cloud.Push);
        MatchAnimEnd();
    }

    public void ShowEffect() => tileEffect = Take(TileEffectPrefab!, Transform.Parent!, Transform.LocalPosition with { Z = FlashHeight });
    public void HideEffect() => Return(ref tileEffect);

    public void ShowTrail()
    {
        // Unlike the flash, the trail is a child of the tile and flies along with it.
        tileTrail = Take(TileTrailPrefab!, Transform, new Vector3(isLeftInAnim ? 28 : -37, 5, 1));
        Tweens.MoveLocal(tileTrail.SceneObject, new Vector3(0, 5, 1), timeFly / 2);
    }

    public void HideTrail() => Return(ref tileTrail);

    /// <summary>
    /// Clearing the field through the reference makes a second call harmless to the pool: it finds
    /// null and pushes nothing.
    /// </summary>
    private static void Return(ref TileEffect? effect)
    {
        effect?.Push();
        effect = null;
    }

    // What is cut off lies within the body; above, below and on the other side the picture keeps its rim.
    public void SqueezeLeft(float v)
    {
        // For the right tile v runs from 0 to 1, so the body's cut moves from 0.08 to 0.78 while
        // the face goes entirely.
        BodySprite!.Clip = ShadowSprite!.Clip = From(v * 0.7f + 0.08f);
        SqueezeFrontLeft(v);
    }

    public void SqueezeRight(float v)
    {
        BodySprite!.Clip = ShadowSprite!.Clip = UpTo(v * 0.77f + 0.08f);
        SqueezeFrontRight(v);
    }

    public void SqueezeFrontLeft(float v) => FrontSprite!.Clip = From(v);
    public void SqueezeFrontRight(float v) => FrontSprite!.Clip = UpTo(v);
    /// <summary>
    /// UpTo(-1) has a width of zero, which also removes the strip of body and the rim that the
    /// squeeze leaves.
    /// </summary>
    public void FullSqueeze() => BodySprite!.Clip = FrontSprite!.Clip = ShadowSprite!.Clip = UpTo(-1);

    private static Rect From(float x) => new(x, -1, 3, 3);
    private static Rect UpTo(float x) => new(-1, -1, x + 1, 3);

    /// <summary>Points the tile out: it rises under a turning shine.</summary>
    public void ShineEffect()
    {
        Shine(0, 1);
        Shine(-0.01f, -1);
        var place = Transform.LocalPosition;
        // The tile keeps this nearer z until it is home again; only the last step restores its own
        // depth.
        Transform.LocalPosition = place with { Z = matchHeight };
        Tweens.MoveLocal(SceneObject, Transform.LocalPosition + Snap, 0.5f).Ease(Easing.OutBack).OnDone(() =>
            Tweens.MoveLocal(SceneObject, place with { Z = matchHeight }, 0.25f).DelaySeconds(0.6f).OnDone(() => Transform.LocalPosition = place));
    }

    private void Shine(float nearer, float turn)
    {
        var copy = SceneObject.Copy(shineEffect!.SceneObject, SceneObject);
        copy.Active = true;
        copy.SetSceneLayerRecursively();
        (copy.Transform.LocalPosition, copy.Transform.LocalScale) = (new Vector3(0, 0, 1 + nearer), new Vector3(0, 0, 1));
        Tweens.Rotate(copy, Vector3.UnitZ * turn, 66, 1.1f).OnDone(() => copy.DestroyLater());
        Tweens.Scale(copy, Vector3.One, 0.5f);
        // Shrinking starts at 0.6 and ends at 1.1 seconds, just when the turn is over and the copy
        // is destroyed.
        Tweens.Scale(copy, new Vector3(0, 0, 1), 0.5f).DelaySeconds(0.6f);
    }
}

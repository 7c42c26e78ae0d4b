namespace Larkmoor;

/// <summary>A townsperson who walks up and down the street, stops to look around or to wave, and comes back in other clothes.</summary>
public sealed class Stroller : SceneComponent
{
    private const float StepSpeed = 92 / 0.96f;  // what the feet cover in one stride

    private static readonly string[] clothes = ["florist", "lamplighter"];

    private SkeletonFigure figure = null!;
    private float goal, rest;

    /// <summary>Out of sight to either side.</summary>
    public float End = 1080;

    protected override void WhenStarted()
    {
        figure = this.Get<SkeletonFigure>()!;
        GoTo(End);
    }

    protected override void EachFrame()
    {
        if (rest > 0)
        {
            rest -= Clock.Delta;
            if (rest <= 0) GoTo(MathF.Abs(goal) < End && Chance.Range(0, 3) > 0 ? MathF.CopySign(End, figure.Skeleton.ScaleX) : Chance.Range(-400, 400));
            return;
        }
        var place = Transform.LocalPosition;
        var way = StepSpeed * Transform.LocalScale.Y * Clock.Delta;
        var left = goal - place.X;
        Transform.LocalPosition = place with { X = MathF.Abs(left) <= way ? goal : place.X + MathF.CopySign(way, left) };
        if (MathF.Abs(left) <= way) Stop();
    }

    private void GoTo(float x)
    {
        goal = x;
        figure.Skeleton.ScaleX = x < Transform.LocalPosition.X ? -1 : 1;
        figure.State.SetAnimation(0, "walk", loop: true);
    }

    private void Stop()
    {
        rest = Chance.Range(2.5f, 6f);
        if (MathF.Abs(goal) >= End)
        {
            figure.Skeleton.SetSkin(clothes[Chance.Range(0, clothes.Length)]);
            return;
        }
        var waves = Chance.Range(0, 2) == 0;
        if (waves) figure.State.SetAnimation(0, "wave", loop: false);
        if (waves) figure.State.AddAnimation(0, "idle", loop: true);
        else figure.State.SetAnimation(0, "idle", loop: true);
    }
}

namespace Larkmoor.Street;

/// <summary>A townsperson who walks up and down the street and stops to look around or to wave.</summary>
public sealed class Stroller : SceneComponent
{
    private const float StepSpeed = 92 / 0.96f;  // what the feet cover in one stride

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
            if (rest <= 0) GoTo(NextGoal());
            return;
        }
        var place = Transform.LocalPosition;
        var way = StepSpeed * Transform.LocalScale.Y * Clock.Delta;
        var left = goal - place.X;
        Transform.LocalPosition = place with { X = MathF.Abs(left) <= way ? goal : place.X + MathF.CopySign(way, left) };
        if (MathF.Abs(left) <= way) Stop();
    }

    /// <summary>Chooses where to walk next: mostly out of sight, else to a place beside the middle, where a button may stand.</summary>
    private float NextGoal()
    {
        if (MathF.Abs(goal) < End && Chance.Range(0, 3) > 0) return MathF.CopySign(End, figure.Skeleton.ScaleX);
        return Chance.Range(230f, 430f) * (Chance.Range(0, 2) * 2 - 1);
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
        if (MathF.Abs(goal) >= End) return;
        var waves = Chance.Range(0, 2) == 0;
        if (waves) figure.State.SetAnimation(0, "wave", loop: false);
        if (waves) figure.State.AddAnimation(0, "idle", loop: true);
        else figure.State.SetAnimation(0, "idle", loop: true);
    }
}

namespace Larkmoor.Map;

/// <summary>The train. Its animation tells when it steams, and its steam rises from the chimney.</summary>
public sealed class RailWayMover : MonoBehaviourEx
{
    /// <summary>Steam of a train under way, and of one that rests.</summary>
    public ParticleSystem? smoke1, smoke2;

    private Bone? chimney;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        var figure = this.Get<SkeletonFigure>()!;
        chimney = figure.Skeleton.FindBone("chimney");
        figure.State.EventRaised += (_, name) =>
        {
            switch (name)
            {
                case "SmokeParticle1_start": smoke1?.Play(); break;
                case "SmokeParticle1_end": smoke1?.Stop(); break;
                case "SmokeParticle2_start": smoke2?.Play(); break;
                case "SmokeParticle2_end": smoke2?.Stop(); break;
            }
        };
        figure.UpdateComplete += _ => Follow(smoke1);
        figure.UpdateComplete += _ => Follow(smoke2);
    }

    private void Follow(ParticleSystem? smoke)
    {
        if (smoke.Exists && chimney is not null) smoke.Transform.LocalPosition = new Vector3(chimney.Place, smoke.Transform.LocalPosition.Z);
    }
}

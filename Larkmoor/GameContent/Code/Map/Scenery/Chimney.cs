namespace Larkmoor.Map;

/// <summary>Smokes only while its house is in view: on a large map most of them rest.</summary>
public sealed class Chimney : SceneComponent
{
    public ParticleSystem? smoke;

    protected override void WhenCreated()
    {
        smoke!.SceneObject.Active = false;
        this.Get<VisibilityTrigger>()!.OnVisible += (_, visible) => smoke.SceneObject.Active = visible;
    }
}

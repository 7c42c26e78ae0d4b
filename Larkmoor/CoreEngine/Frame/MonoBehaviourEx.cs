namespace Larkmoor;

/// <summary>Base of the game's scene components.</summary>
public abstract class MonoBehaviourEx : SceneComponent
{
    protected override void WhenCreated() { }
    protected override void WhenDestroyed() { }
}

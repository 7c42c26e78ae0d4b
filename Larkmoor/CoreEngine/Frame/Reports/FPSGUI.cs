namespace Larkmoor.Frame;

/// <summary>The place of a frame-rate display in scenes. The game shows none, so its object goes at once.</summary>
public sealed class FPSGUI : MonoBehaviourEx
{
    protected override void WhenCreated()
    {
        base.WhenCreated();
        SceneObject.DestroyNow();
    }
}

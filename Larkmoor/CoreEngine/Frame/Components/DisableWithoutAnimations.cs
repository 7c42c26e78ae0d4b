namespace Larkmoor.Frame;

/// <summary>
/// Hides an object while chosen children keep running. They wait far outside all views, and what they moved meanwhile they have moved when the
/// object is back.
/// </summary>
public sealed class DisableWithoutAnimations : MonoBehaviourEx
{
    private static readonly Vector3 HideTarget = new(10000);

    public SceneObject[] ignoreList = [];

    private readonly List<(SceneObject Item, Vector3 Shift, Transform? PrevParent)> parked = [];
    private readonly List<ParticleSystem> activeParticles = [];
    private int numHide;

    /// <summary>Hides nest: as many calls of <see cref="Show"/> bring the object back.</summary>
    public void Hide()
    {
        if (numHide++ != 0) return;
        activeParticles.Clear();
        this.AllBelow(activeParticles);
        activeParticles.RemoveAll(p => !p.Playing || p.PlayOnActivation);  // those play again by themselves
        parked.Clear();
        foreach (var item in ignoreList)
        {
            if (!item.Exists) continue;
            var place = item.Transform;
            parked.Add((item, HideTarget - place.Position, place.Parent));
            place.SetParent(null, keepWorld: true);
            place.Position = HideTarget;
        }
        SceneObject.Active = false;
    }

    public void Show()
    {
        if (numHide-- != 1) return;
        SceneObject.Active = true;
        foreach (var (item, shift, parent) in parked)
        {
            if (!item.Exists) continue;
            item.Transform.Position -= shift;
            if (parent is null || parent.SceneObject.Exists) item.Transform.SetParent(parent, keepWorld: true);
        }
        parked.Clear();
        foreach (var particles in activeParticles)
            if (particles.Exists && !particles.Playing) particles.Play(children: false);
        activeParticles.Clear();
    }

    /// <summary>Keeps a system from playing again with the next <see cref="Show"/>.</summary>
    public void IgnoreParticles(ParticleSystem particleSystem) => activeParticles.Remove(particleSystem);
}

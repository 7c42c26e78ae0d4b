/*
 * Sets the keeper's animation and particles by the number of crafts in progress, once at the start
 * and again whenever a craft starts or is done. The events only trigger Show, which reads the
 * count itself.
 */
using Larkmoor.Models;
using Larkmoor.UI;

namespace Larkmoor.Economy;

/// <summary>The workshop's keeper works as long as anything is being made.</summary>
public sealed class ShamanAnimationController : MonoBehaviourEx
{
    public UISkeletonWidget? skeleton;

    /// <summary>Run meanwhile.</summary>
    public List<ParticleSystem> particles = [];

    protected override void WhenStarted()
    {
        CraftController.Instance.OnCraftStarted += OnCraftStarted;
        CraftController.Instance.OnCraftDone += OnCraftDone;
        // Something may be in the making already; the keeper then goes straight to the loop,
        // without the opening movement.
        Show(begins: false);
    }

    private void OnCraftStarted(CraftModel started) => Show(begins: true);
    private void OnCraftDone(CraftModel done) => Show(begins: false);

    private void Show(bool begins)
    {
        // Relies on the count being up to date when the events come: with one of two crafts done
        // it is 1, and the keeper works on.
        var works = CraftController.Instance.CraftInProgressCount > 0;
        foreach (var effect in particles)
            if (works) effect.Play();
            else effect.Stop();
        if (skeleton?.AnimationState is not { } state) return;
        if (!works) state.SetAnimation(0, "idle", true);
        else if (!begins) state.SetAnimation(0, "craft", true);
        else
        {
            state.SetAnimation(0, "craftbeginning", false);
            // Queued behind the opening movement, which plays once; setting it directly would cut
            // that off.
            state.AddAnimation(0, "craft", true);
        }
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (!CraftController.IsExists) return;
        CraftController.Instance.OnCraftStarted -= OnCraftStarted;
        CraftController.Instance.OnCraftDone -= OnCraftDone;
    }
}

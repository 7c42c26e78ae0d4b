/*
 * Fades in a panel with a completed album's name and rewards, and fades it out at the first touch
 * after a short pause. Show may be called while an earlier praise is still up, so it begins by
 * removing the old listener, cells and tween. The touch event is static and outlives this object,
 * which is why the listener is also removed on dismissal and destruction.
 */
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Lies over the albums when one has become full, until the player has seen it and clicks anywhere.</summary>
public sealed class AlbumPraise : MonoBehaviourEx
{
    private const float FadeSeconds = 0.25f;

    public UILabel? title;
    public Table? table;
    public ItemsListTemplate? template;

    private readonly List<SceneObject> shown = [];

    /// <summary>The second click of a double one does not end it.</summary>
    private float answersFrom;

    public void Show(CollectionModel album)
    {
        // Detaching before attaching again below keeps a single subscription, however often Show
        // is called.
        StopListening();
        foreach (var old in shown) old.DestroyNow();
        shown.Clear();
        // A fade-out still running would lower the alpha again and switch the object off under the
        // new praise.
        Tweens.Cancel(SceneObject);
        title!.Text = LocalizationManager.GetLocalizedStringUseID(album.GetFullPath());
        template!.SceneObject.Active = false;
        // The album's main reward comes first, then the extras; those without a model are left
        // out.
        foreach (var reward in album.ExtraRewards.Prepend(album.ItemReward))
        {
            if (CurrentGameState.Instance.GetModel<ItemModel>(reward.ItemName) is not { } item) continue;
            var cell = SceneObject.Copy(template.SceneObject, table!.SceneObject);
            cell.Active = true;
            cell.Get<ItemsListTemplate>()!.Init(null, item, reward.Count, false, ViewController, null, true, item.Type == ItemModel.ItemType.Resources, false);
            shown.Add(cell);
        }
        SceneObject.Active = true;
        table!.Reposition();
        var panel = this.Get<UIPanel>()!;
        // Set before the tween, so that the panel does not flash at full strength.
        panel.Alpha = 0;
        Tweens.Value(SceneObject, 0f, 1f, FadeSeconds, alpha => panel.Alpha = alpha);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "award_star");
        // Touches count from 0.8 seconds after this moment; earlier ones are ignored and leave the
        // listener in place.
        answersFrom = Clock.RealTime + BoughtWindowViewController.Startled;
        InputManager.OnTouchStarted += OnTouchStarted;
    }

    private void OnTouchStarted(int fingerID, Vector2 position, SceneObject? startedObject)
    {
        if (Clock.RealTime < answersFrom) return;
        // Removed before the fade, so that further touches do not start it again.
        StopListening();
        Tweens.Cancel(SceneObject);
        var panel = this.Get<UIPanel>()!;
        Tweens.Value(SceneObject, panel.Alpha, 0f, FadeSeconds, alpha => panel.Alpha = alpha).OnDone(() => SceneObject.Active = false);
    }

    private void StopListening() => InputManager.OnTouchStarted -= OnTouchStarted;

    protected override void WhenDestroyed()
    {
        StopListening();
        base.WhenDestroyed();
    }
}

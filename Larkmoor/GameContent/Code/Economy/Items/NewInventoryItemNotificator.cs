/*
 * Shows a marker sprite at once and fades it out after a delay; the subclass drives it from the
 * inventory watcher's two events, which it hears from WhenStarted to WhenDestroyed. Hide clears
 * Shown immediately, but the object stays active until the fade ends, and Show can still take it
 * back.
 */
namespace Larkmoor.Economy;

/// <summary>Marks where something new can be seen.</summary>
public class NewInventoryItemNotificator : MonoBehaviourEx
{
    private const float FadeSeconds = 1;

    public UISprite? sprite;

    private bool hiding;

    public bool Shown { get; private set; }

    public void Show()
    {
        Tweens.Cancel(SceneObject);
        hiding = false;
        Shown = SceneObject.Active = true;
        sprite!.Alpha = 1;
    }

    public void Hide()
    {
        // Goes by Active, not Shown, since the subclass's start activates the object without
        // setting Shown. While hiding is set, another call must not begin a second fade.
        if (hiding || !SceneObject.Active) return;
        (hiding, Shown) = (true, false);
        Tweens.Alpha(sprite!, 0, FadeSeconds).DelaySeconds(FadeSeconds).OnDone(() => SceneObject.Active = hiding = false);
    }

    public void HideImmediate()
    {
        Tweens.Cancel(SceneObject);
        SceneObject.Active = Shown = hiding = false;
    }
}

/// <summary>On the way to the inventory: there while something in it is new.</summary>
public sealed class InventoryButtonNewItemNotificator : NewInventoryItemNotificator
{
    private static InventoryWatcher Watcher => PlayerController.Instance.inventoryWatcher;

    protected override void WhenStarted()
    {
        Watcher.OnNewItemsListUpdate += OnListUpdate;
        Watcher.OnNoMoreNewItems += Hide;
        SceneObject.Active = Watcher.HasNewItems;
    }

    private void OnListUpdate()
    {
        if (Watcher.HasNewItems) Show();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (!PlayerController.IsExists) return;
        Watcher.OnNewItemsListUpdate -= OnListUpdate;
        Watcher.OnNoMoreNewItems -= Hide;
    }
}

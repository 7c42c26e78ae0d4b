/*
 * Keeps one item's picture and held count on screen and animates each arrival of it. Init finds
 * the model by ItemName, fills the picture, count and launcher, then listens to the inventory's
 * added and removed events. Both handlers ignore other items, and WhenDestroyed ends the
 * listening.
 */
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>An item and how many of it the player has. What comes in is seen, and a tap opens its card.</summary>
public sealed class InventoryItemPad : MonoBehaviourEx
{
    private const float GrowSeconds = 0.5f, FadeSeconds = 0.3f, Grown = 2.25f;

    public string ItemName = "";
    public UISprite? itemSprite;
    public UILabel? countLabel;
    public InventoryWindowLauncher? inventoryWindowLauncher;

    /// <summary>Particles for what comes in.</summary>
    public SceneObject? effect;
    public UIPanel? effectPanel;

    private static InventoryModel Inventory => PlayerController.Instance.Inventory;

    protected override void WhenStarted() => Init();

    /// <summary>Shows the named item; to be called again after another one was named.</summary>
    public void Init()
    {
        // Without a model of that name nothing changes: picture, count and event handlers stay as
        // they were.
        if (CurrentGameState.Instance.GetModel<ItemModel>(ItemName) is not { } model) return;
        (itemSprite!.Atlas, itemSprite.SpriteName) = (model.Atlas, model.SpriteName);
        if (effect is null) effectPanel?.SceneObject.Active = false;
        ShowCount();
        inventoryWindowLauncher?.Init(model, ViewController, null, 0, false);
        // Unsubscribing first keeps a repeated Init from handling each arrival twice; removing a
        // handler that isn't there does nothing.
        Leave();
        Inventory.OnInventoryItemAdded += OnItemAdded;
        Inventory.OnInventoryItemRemoved += OnItemRemoved;
    }

    private void ShowCount() => countLabel!.Text = PlayerController.Instance.CountOf(ItemName).ToText();

    private void OnItemRemoved(InventoryModel.Item item, int count)
    {
        if (item.ItemName == ItemName) ShowCount();
    }

    private void OnItemAdded(InventoryModel.Item item, int count, bool fromShop)
    {
        if (item.ItemName != ItemName) return;
        // The copy hangs under the effect panel while that is active in the scene, otherwise under
        // the item's own picture, one depth above it.
        var copy = new SceneObject("Arrival", effectPanel is { SceneObject.ActiveInScene: true } ? effectPanel.SceneObject : itemSprite!.SceneObject).Add<UISprite>();
        (copy.Atlas, copy.SpriteName, copy.Width, copy.Height, copy.Depth) = (itemSprite!.Atlas, itemSprite.SpriteName, itemSprite.Width, itemSprite.Height, itemSprite.Depth + 1);
        Tweens.Scale(copy.SceneObject, new Vector3(Grown, Grown, 1), GrowSeconds);
        // The fade waits 0.5 - 0.3 = 0.2 seconds, so it ends together with the growth, and its end
        // destroys the copy.
        Tweens.Alpha(copy, 0, FadeSeconds).DelaySeconds(GrowSeconds - FadeSeconds).OnDone(copy.SceneObject.DestroyNow);
        if (effect is not null && effectPanel is not null) Burst(effect, effectPanel);
        ShowCount();
    }

    private static void Burst(SceneObject effect, UIPanel panel)
    {
        var burst = SceneObject.Copy(effect, panel.SceneObject);
        var queue = burst.Need<SetRenderQueue>();
        (queue.setQueueFromPanel, queue.monitorQueueFromPanel) = (true, true);
        burst.Need<ParticlesMonitor>().enabledOnStart = true;
        burst.Active = true;
    }

    private void Leave()
    {
        Inventory.OnInventoryItemAdded -= OnItemAdded;
        Inventory.OnInventoryItemRemoved -= OnItemRemoved;
    }

    protected override void WhenDestroyed()
    {
        // Leave reaches the inventory through the PlayerController instance, so it is skipped once
        // that no longer exists.
        if (PlayerController.IsExists) Leave();
        base.WhenDestroyed();
    }
}

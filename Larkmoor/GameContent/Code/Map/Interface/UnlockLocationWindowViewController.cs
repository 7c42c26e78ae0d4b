/*
 * Runs the panel with a locked place's items inside the preview window that hosts it. Model has to
 * be set before Init, which builds the item panels through Unlocking.Ask. OnBuyAllClick hands
 * everything in; if that succeeds, the first item flies off and SpringOpen starts the timed steps
 * that end with the host's Unlock. SpringOpen can also be called by itself, when there is nothing
 * to hand in.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;
using Larkmoor.UI;

namespace Larkmoor.Map;

/// <summary>Covers the preview of a place that still asks for items. With all of them the key flies into the lock, which springs open.</summary>
public sealed class UnlockLocationWindowViewController : MonoBehaviourEx
{
    /// <summary>
    /// Counted from SpringOpen: the key lands at 0.5 seconds and the clips start, the host unlocks
    /// at 2.5, and the clips stop at 3, so they run for 2.5 seconds.
    /// </summary>
    private const float FlySeconds = 0.5f, FadeSeconds = 0.75f, OpenAfter = 2.5f, RestAfter = 3;

    public ControlPrefabLinker? requirementsLink;
    public Button? buyButton;

    /// <summary>Says why it is locked.</summary>
    public GUILocalization? reason;

    /// <summary>The first item flies here.</summary>
    public SceneObject? lockPicture;

    /// <summary>At rest until the lock opens.</summary>
    public List<ClipPlayer> animators = [];
    public SceneObject? tokenParticles;

    [NotAuthored] public LocationModel? Model;
    [NotAuthored] public LocationData? Data;

    private HOPreviewWindowController? hostView;
    /// <summary>
    /// Stays true once set, so the opening is scheduled only once.
    /// </summary>
    private bool opens;

    public RequirementNPCWindowItemsPanel? requirementsPanel { get; private set; }

    public void Init(HOPreviewWindowController parent)
    {
        hostView = parent;
        reason!.ID = LocationsLocker.LocksNow(Model!) ? "ID_Text_Unlock_Text" : "ID_Text_Unlock_Bring";
        reason.OnLocalize();
        requirementsPanel = Unlocking.Ask(requirementsLink!, Model!, parent);
        requirementsPanel.OnFindWasClicked += panel =>
        {
            // The preview closes only if the clicked panel leads to its item; otherwise it stays
            // open.
            if (panel.LeadsToItem) parent.Close();
        };
        buyButton!.Enabled = true;
        requirementsPanel.HandOver = buyButton;
    }

    /// <summary>
    /// An empty list counts as found.
    /// </summary>
    public bool IsAllItemsFound() => requirementsPanel!.ItemPanels.TrueForAll(static panel => panel.IsEnough);

    public void BuyItem(ItemModel item)
    {
        // Refreshes all the panels, whichever item was bought, but only while this view is active
        // in the scene.
        if (SceneObject.ActiveInScene) requirementsPanel?.UpdatePanels();
    }

    /// <summary>Hands the items in.</summary>
    public void OnBuyAllClick()
    {
        // Also false after a successful hand-in, so a second click does not send the key off
        // again.
        if (!Unlocking.TryHandIn(requirementsPanel!, Model!)) return;
        // Only this kind of panel has the parts that fly and fade. With another kind the lock
        // opens without a flight.
        if (requirementsPanel!.ItemPanels[0] is NPCNeededItemPanel key) FlyIntoLock(key);
        SpringOpen();
    }

    /// <summary>The place asks for nothing any more.</summary>
    public void SpringOpen()
    {
        if (opens) return;
        opens = true;
        buyButton!.Enabled = false;
        tokenParticles?.Active = true;
        Tweens.AfterSeconds(SceneObject, FlySeconds, () => animators.ForEach(static animator => animator.Enabled = true));
        Tweens.AfterSeconds(SceneObject, OpenAfter, () => hostView!.Unlock());
        Tweens.AfterSeconds(SceneObject, RestAfter, () => animators.ForEach(static animator => animator.Enabled = false));
    }

    private void FlyIntoLock(NPCNeededItemPanel key)
    {
        var item = key.ItemSprite!;
        // The picture begins to fade on arrival and is gone after a second in all, while the
        // background and the counts fade from the start.
        Tweens.Move(item.SceneObject, lockPicture!.Transform.Position, FlySeconds).Ease(Easing.InOutSine).OnDone(() => Tweens.Alpha(item, 0, FlySeconds));
        Tweens.Alpha(key.EnableSubstrate!, 0, FadeSeconds);
        foreach (var count in (UILabel?[])[key.FullCount, key.NotFullCount])
            if (count is not null) Tweens.Alpha(count, 0, FadeSeconds);
    }
}

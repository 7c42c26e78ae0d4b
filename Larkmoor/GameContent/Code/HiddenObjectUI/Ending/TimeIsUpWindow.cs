/*
 * Offers the player more time when the clock of a round has run out, by using a held item or
 * buying one. The starter hands over the rewards at stake, which Init reads once to fill the list,
 * so they must be set before it runs. From then on the player's count of the item decides which
 * button shows. The window ends either by giving up, which closes the game as failed, or through
 * OnAmuletUsed, whose subscriber grants the time. The flag used keeps the two from both happening.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <param name="rewards">What a lost round would cost.</param>
public sealed class TimeIsUpWindowStarter(List<InventoryModel.Item> rewards) : WindowStarter<TimeIsUpViewController>("TimeIsUp", "TimeIsUpWindow")
{
    protected override void SetUp(TimeIsUpViewController view) => view.Rewards = rewards;
}

/// <summary>The time has run out: shows what is at stake, and offers more time. Whoever closes the window has lost the round.</summary>
public sealed class TimeIsUpViewController : SellingViewController
{
    private const float PopScale = 1.25f, PopSeconds = 0.15f, GrowSeconds = 0.5f;
    private const int PlusFontRise = 50, RoomOfStake = 56;

    /// <summary>The player takes more time, or has just bought it.</summary>
    public event Action? OnAmuletUsed;

    public UILabel? inventoryCount, itemName, itemDescription;
    public UISprite? PreviewObject;
    public BuyButton? buyButton;
    public ButtonUse? useButton;
    public ItemsList? itemsList;

    /// <summary>Rings; gone before the window.</summary>
    public SceneObject? clock;

    /// <summary>The words above the rewards.</summary>
    public SceneObject? stake;

    [NotAuthored] public List<InventoryModel.Item> Rewards = [];

    private ItemModel? model;
    /// <summary>
    /// True from the moment a choice is made; only a use that leaves the window visible sets it
    /// back.
    /// </summary>
    private bool used;

    private static PlayerController Player => PlayerController.Instance;

    public int GetInventoryCount() => Player.CountOf(TimeHint.Path);

    public override void Init()
    {
        base.Init();
        model = CurrentGameState.Instance.GetModel<ItemModel>(TimeHint.Path)!;
        itemName!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID(), true);
        itemDescription!.Text = LocalizationManager.GetLocalizedString(model.DescriptionID, true);
        (PreviewObject!.Atlas, PreviewObject.SpriteName) = (model.Atlas, model.SpriteName);
        itemsList!.Init(null, this, Rewards, true, false, true);
        if (Rewards.Count == 0)
        {
            stake?.Active = false;
            // Moves the clock down from wherever it stands, so running Init twice would shift it
            // by 112 instead of 56.
            clock?.Transform.LocalPosition -= new Vector3(0, RoomOfStake, 0);
        }
        var single = new InventoryModel.Item(model, 1);
        buyButton!.Init(single);
        buyButton.OnBuyClicked += _ => Buy();
        useButton!.Init(single, true);
        useButton.OnUsed += _ => Use();
        UpdateInventoryCount();
        Player.OnHeldChanged += OnHeldChanged;
    }

    private void OnHeldChanged(string path)
    {
        // Once a choice is made, a change in the count must not swap the buttons or replay the
        // pop.
        if (path == TimeHint.Path && !used) UpdateInventoryCount();
    }

    public void UpdateInventoryCount()
    {
        // Exactly one button shows: at 0 the buy button, from 1 up the use button.
        var count = GetInventoryCount();
        (buyButton!.SceneObject.Active, useButton!.SceneObject.Active) = (count == 0, count > 0);
        inventoryCount!.Text = $"{LocalizationManager.GetLocalizedString("ID_Text_InventoryCountOrgString", true)} {count.ToText()}";
        Tweens.Scale(inventoryCount.SceneObject, new Vector3(PopScale, PopScale, 1), PopSeconds).Ease(Easing.OutBack)
            .OnDone(() => Tweens.Scale(inventoryCount.SceneObject, Vector3.One, PopSeconds));
    }

    /// <summary>Gives the round up, by the back key as by the cross.</summary>
    public override void OnBackButton()
    {
        if (used) return;
        used = true;
        Close();
        UniversalController.Instance.CloseGameFromFail(true);
    }

    public override void HideAnimation()
    {
        clock?.Active = false;
        base.HideAnimation();
    }

    protected override void WhenDestroyed()
    {
        OnAmuletUsed = null;
        // The subscription would otherwise keep this window reachable from the player, who may
        // already be gone at teardown.
        if (PlayerController.IsExists) Player.OnHeldChanged -= OnHeldChanged;
        base.WhenDestroyed();
    }

    private void Use()
    {
        if (used) return;
        // Set before the event, so that a count change raised by its subscribers is ignored and a
        // second click does nothing.
        used = true;
        OnAmuletUsed?.Invoke();
        // A window still visible after the event means the use did not go through, so the choice
        // opens again.
        if (!IsVisible) return;
        used = false;  // there was none to take
        UpdateInventoryCount();
    }

    /// <summary>Buys more time, which is used at once.</summary>
    private void Buy()
    {
        if (used) return;
        Player.BuyItem(buyButton!.Offer, success =>
        {
            if (!success) return;
            ShowPurchase();
            // The bought item raises the count, which may have brought up the use button; both
            // stay hidden unless Use fails and refreshes them.
            buyButton!.SceneObject.Active = useButton!.SceneObject.Active = false;
            Use();
        }, this, 1);
    }

    private void ShowPurchase()
    {
        // Animates a copy, which doubles in size while it fades for half a second, so the picture
        // itself stays unchanged.
        var copy = SceneObject.Copy(PreviewObject!.SceneObject, PreviewObject.Transform.Parent!.SceneObject);
        Tweens.Scale(copy, copy.Transform.LocalScale * 2, GrowSeconds);
        Tweens.Alpha(copy.UISprite()!, 0, GrowSeconds).OnDone(() => copy.DestroyLater());
        var plus = SceneObject.Copy(itemName!.SceneObject, PreviewObject.Transform.Parent.SceneObject);
        plus.Transform.LocalPosition = PreviewObject.Transform.LocalPosition + new Vector3(0, PlusFontRise, 0);
        RisingLabel.Play(plus.UILabel()!, "+1");
    }
}

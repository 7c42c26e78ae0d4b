/*
 * Shows a monster before a fight with its rewards, needed items and energy price, and starts the
 * battle on request. The starter hands model and state to the view, and Init needs both to fill
 * the window and to work out neededEnergy, which the check, the pad's animation and the payment
 * then share. A click on the attack button goes through the road, item and energy checks in that
 * order. Attack follows, after the energy pad's animation if there is a pad, and payment comes
 * only once the battle has started.
 */
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.Map;

public sealed class NPCWindowStarter(NPCModel monster, NPCData.NPCState state) : WindowStarter<NPCWindowView>("Map", "NPCWindow")
{
    public NPCModel NPC => monster;
    public NPCData.NPCState NPCState => state;

    protected override void SetUp(NPCWindowView view) => (view.NPC, view.NPCState) = (monster, state);
}

/// <summary>A monster says its piece: what it cannot stand, what it leaves behind, and what a fight costs.</summary>
public sealed class NPCWindowView : LMViewController, IItemInfoBuy, IItemInfoFind
{
    private static NPCWindowView? instance;

    /// <summary>The fight has begun.</summary>
    public event Action? OnAttack;

    public ControlPrefabLinker? requirementsLinker;
    public ItemsList? itemsListLink;

    /// <summary>Where the breathing portrait stands once it is there.</summary>
    public Transform? animationLink;
    public SceneObject? loading;
    public UILabel? title, CaptionLabel, XPAmount, xpBonus, CoinsAmount, coinsBonus, EnergyAmount, energyBonus;
    public Button? attackManualButton;

    /// <summary>The sign of a road to which the monster belongs.</summary>
    public UISprite? road;

    [NotAuthored] public NPCModel? NPC;
    [NotAuthored] public NPCData.NPCState? NPCState;

    private int neededEnergy;
    private bool isGone;
    private EnergyPadViewController? energyPad;
    internal ARequirementItemsPanel? requirementItems;
    private AssetLoad<SceneObject>? portrait;

    public static NPCWindowView? Instance => instance;

    /// <summary>What the fight costs this player now.</summary>
    public int NeededEnergy => neededEnergy;

    public override void Init()
    {
        base.Init();
        instance = this;
        if (NPC is not { } monster) return;
        ShowNeeded(monster);
        itemsListLink?.Init(monster, this, monster.GetAllRewards(NPCState), true, false, true);
        LoadPortrait(monster);
        title?.Text = LocalizationManager.GetLocalizedStringUseID(monster.GetFullPath());
        CaptionLabel!.Text = $"{LocalizationManager.GetLocalizedString(monster.HelloTextID, true)}\n" +
            LocalizationManager.Fill("ID_Text_Map_LockLevel", monster.GetLevel());
        XPAmount!.Text = Rounded(monster.ExperienceReward * GlobalModifiers.MonsterXPReward).ToText();
        CoinsAmount!.Text = Rounded(monster.CoinsReward * GlobalModifiers.MonsterCoinsReward).ToText();
        xpBonus!.Text = HOPreviewWindowController.Bonus(GlobalModifiers.MonsterXPReward);
        coinsBonus!.Text = HOPreviewWindowController.Bonus(GlobalModifiers.MonsterCoinsReward);
        // The price is rounded and then kept from falling below zero: 15 energy at a modifier of
        // 0.5 gives 7.5 and so 8, while a negative product gives 0.
        neededEnergy = Math.Max(Rounded(monster.NeededEnergy * GlobalModifiers.EnergyPrice), 0);
        EnergyAmount!.Text = $"- {neededEnergy.ToText()}";
        energyBonus!.Text = HOPreviewWindowController.Bonus(GlobalModifiers.EnergyPrice);
        // The pad is a window of its own, so Show and OnHidden have to show and close it along
        // with this one.
        energyPad = InstancesManager.WindowsManager.CreateWindow<EnergyPadViewController>(this, new EnergyPadWindowStarter(true))?.View;
        var onRoad = RoadCampaignOrchestra.IsRoadMode(NPCState);
        road?.SceneObject.Active = onRoad;
        // Without a current campaign the sign keeps the sprite it already has.
        if (onRoad && RoadCampaignOrchestra.Instance.currentCampaign is { RoadSettings: var settings }) (road!.Atlas, road.SpriteName) = (settings.PadAtlas, settings.PadSpriteName);
    }

    /// <summary>
    /// Halves go to the even neighbour: a reward of 10 at a modifier of 1.25 makes 12.5 and shows
    /// 12, while 13.5 would show 14.
    /// </summary>
    private static int Rounded(float amount) => (int)MathF.Round(amount);

    private void ShowNeeded(NPCModel monster)
    {
        // Link has to come first, because the panel is taken from the linker's LoadedControl.
        requirementsLinker!.Link();
        requirementItems = requirementsLinker.LoadedControl!.Get<ARequirementItemsPanel>()!;
        requirementItems.Transform.LocalPosition = Vector3.Zero;
        requirementItems.Init(new NPCRequirementItemsPanelProxy
        {
            Items = monster.ItemsNeeded,
            ItemsSearchMethod = MapController.SearchMethod.Locations,
            SourceController = this,
            TargetModel = monster,
        });
        requirementItems.HandOver = attackManualButton;
        requirementItems.OnFindWasClicked += panel =>
        {
            // The window makes way only when the clicked panel leads to its item; otherwise it
            // stays open.
            if (panel.LeadsToItem) Close();
        };
    }

    private void LoadPortrait(NPCModel monster)
    {
        loading?.Active = true;
        portrait = Assets.FromAddress<SceneObject>(monster.AssetNameGUI);
        // The loading sign goes whether or not the load succeeds. A failed one is only logged, and
        // the window stays usable without a portrait.
        portrait.Completed += load =>
        {
            loading?.Active = false;
            if (load is { Valid: true, Result: { } template }) SceneObject.Copy(template, animationLink!.SceneObject).SetSceneLayerRecursively();
            else Log.Warn($"{monster.AssetNameGUI} is missing.");
        };
    }

    /// <summary>The monster may go while the player still thinks about it.</summary>
    protected override void EachFrame()
    {
        // Only a state whose IsAlive is false gets past this; a null state counts like a living
        // monster. isGone keeps the closing from being repeated in later frames.
        if (isGone || NPCState is not { IsAlive: false }) return;
        isGone = true;
        CloseWithOpened();
    }

    public override void Show()
    {
        base.Show();
        if (realShow && energyPad.Exists) energyPad.Show();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        if (energyPad.Exists) energyPad.Close();
    }

    public void OnAttackManualButtonClick()
    {
        if (RoadCampaignOrchestra.IsRoadMode(NPCState) && !RoadCampaignOrchestra.TryToEnterLevel(this)) return;
        // Items are checked before energy, so a player who lacks both sees the missing item move
        // and not the low power window.
        if (!IsReqItemsFound())
        {
            AnimateRequirementItems();
            return;
        }
        if (!IsEnoughEnergy())
        {
            InstancesManager.WindowsManager.CreateWindow(this, new LowPowerStarter())?.View?.Show();
            return;
        }
        // Blocks a second click while the pad's animation runs, which would start another attack.
        // Attack enables the button again if the battle does not begin.
        attackManualButton!.Enabled = false;
        if (energyPad.Exists) energyPad.ShowBattleEnergyConsuming(neededEnergy, Attack);
        else Attack();
    }

    /// <summary>
    /// A monster that needs no items passes, since TrueForAll is true for an empty list.
    /// </summary>
    public bool IsReqItemsFound() => requirementItems!.ItemPanels.TrueForAll(static panel => panel.IsEnough);
    public bool IsEnoughEnergy() => PlayerController.Instance.PlayerInfo.Energy >= neededEnergy;
    /// <summary>
    /// Only the first panel that falls short is animated, even if several do.
    /// </summary>
    private void AnimateRequirementItems() => requirementItems!.ItemPanels.Find(static panel => !panel.IsEnough)?.AnimateRequirementItem();

    /// <summary>Begins the fight, unless the player has closed the window, and takes its price only if it does begin.</summary>
    private void Attack()
    {
        // The pad calls this when its animation is over, and the window may have been closed by
        // then. Leaving here means no battle and no payment.
        if (!this.Exists || !IsVisible) return;
        Guard.Each(OnAttack);
        var needed = requirementItems!.ItemPanels.ConvertAll(static panel => new InventoryModel.Item(panel.Item!, panel.NeedCount));  // as they were shown
        // Starting comes before paying, so a refusal leaves the player's energy and items as they
        // were.
        if (MapController.Instance.StartMonsterBattle(NPCState!))
        {
            MapController.Instance.PayForBattle(neededEnergy, needed);
            return;
        }
        Log.Error($"The battle with {NPC!.Name} did not begin.");
        attackManualButton!.Enabled = true;
        MessageBox.ShowMessageBox(this, "ID_Text_PreviewWindow_NotOpened");
    }

    public void FindItem(ItemModel item) => Close();
    /// <summary>
    /// A purchase keeps the window open, unlike a search, so the panels are refreshed to count the
    /// new item.
    /// </summary>
    public void BuyItem(ItemModel item) => requirementItems?.UpdatePanels();
    public void OnCloseButtonClick() => Close();

    protected override void WhenDestroyed()
    {
        OnAttack = null;
        portrait?.Release();
        // A newer window may have put itself here in its Init before this one is destroyed, and
        // its entry must survive.
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }
}

using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>What a wonder's next stage needs. With everything in hand the only way out is to build it.</summary>
public sealed class UpgradeMiracleViewController : LMViewController, IItemInfoBuy, IItemInfoFind, IItemInfoToCollection
{
    /// <summary>With more to get there is no room for the picture, and where the needs begin below it.</summary>
    private const int FewNeeds = 2, BelowPicture = -62;

    public event Action? OnUpgrade;

    public UILabel? message;

    /// <summary>The building on its halo.</summary>
    public SceneObject? picture;
    public UISprite? icon;
    public List<MiracleRequiredItem> neededItems = [];
    public SceneObject? upgradeButton, closeButton, itemsGrid;

    [NotAuthored] public MiracleOfTheWorldModel? model;

    /// <summary>What has just arrived.</summary>
    [NotAuthored] public ItemModel? UpgradeItem;

    private bool allCompleted;

    public override void Init()
    {
        base.Init();
        var next = model!.UpgradeLevels[model.Data!.CurrentLevel + 1];
        message?.Text = LocalizationManager.GetLocalizedString(next.DescriptionID);
        var rows = ShowNeeded(UpgradeItem);
        picture!.Active = rows.Count <= FewNeeds;
        if (picture.Active)
        {
            MiraclePicture.Show(icon!, model);
            var needs = itemsGrid!.Transform.Parent!;
            needs.LocalPosition = needs.LocalPosition with { Y = BelowPicture };
        }
        allCompleted = rows.TrueForAll(static row => row.IsCompleted);
        closeButton!.Active = CloseByTapOnBackground = !allCompleted;
        if (allCompleted || !rows.Exists(static row => row.CanBeFound)) itemsGrid!.Transform.LocalPosition = itemsGrid.Transform.LocalPosition with { Y = 0 };
    }

    private List<MiracleRequiredItem> ShowNeeded(ItemModel? arrived)
    {
        var rows = MiracleRequiredItem.Fill(neededItems, this, model!.UpgradeLevels[model.Data!.CurrentLevel + 1].ItemsNeeded, arrived);
        upgradeButton!.Active = rows.TrueForAll(static row => row.IsCompleted);
        return rows;
    }

    public override void OnBackButton()
    {
        if (!allCompleted) base.OnBackButton();
    }

    public void OnUpgradeClicked()
    {
        Close();
        var heard = OnUpgrade;
        OnUpgrade = null;
        Guard.Each(heard);
    }

    public void FindItem(ItemModel item) => CloseAllChain();

    public void BuyItem(ItemModel item) => ShowNeeded(null);

    public void FindItemInCollection(ItemModel item) { }
}

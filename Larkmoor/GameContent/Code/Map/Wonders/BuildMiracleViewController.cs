/*
 * Shows what a wonder is built of, and leads on to building it or to another wonder that can be
 * completed. The starter hands over the model, which Init needs for the texts, the picture and the
 * rows. Init also decides, once per opening, whether the build button or the hint to another
 * wonder appears. Later additions to the inventory refill the rows through OnItemAdded but leave
 * that decision alone.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

public sealed class BuildMiracleWindowStarter(MiracleOfTheWorldModel model) : WindowStarter<BuildMiracleViewController>("Miracles", "BuildMiracleWindow")
{
    protected override void SetUp(BuildMiracleViewController view) => view.model = model;
}

/// <summary>What a wonder will be, and what it is built of.</summary>
public sealed class BuildMiracleViewController : LMViewController, IItemInfoFind, IItemInfoBuy, IItemInfoToCollection
{
    public event Action<BuildMiracleViewController>? OnBuild;

    public UILabel? miracleName, message;
    public UISprite? icon;

    /// <summary>Holds the rows. Without the button below them they stand lower.</summary>
    public SceneObject? itemsGrid;
    public List<MiracleRequiredItem> neededItems = [];
    public SceneObject? buildButton, findAnotherMiracleButton;

    /// <summary>The last thing came while the window was open.</summary>
    public SceneObject? comeBackLabel;

    /// <summary>Names a wonder that can be built sooner.</summary>
    public UILabel? notReadyForBuildLabel;

    [NotAuthored] public MiracleOfTheWorldModel? model;

    /// <summary>
    /// Null unless Init found another wonder to point to; while it is set, the rows are hidden and
    /// comeBackLabel stays off.
    /// </summary>
    private MiracleOfTheWorldModel? previousMiracle;

    private static InventoryModel Inventory => PlayerController.Instance.Inventory;

    public override void Init()
    {
        base.Init();
        miracleName!.Text = LocalizationManager.GetLocalizedString(model!.NameID);
        message!.Text = LocalizationManager.GetLocalizedString(model.BuildDescriptionID);
        MiraclePicture.Show(icon!, model);
        var rows = FillRows();
        Inventory.OnInventoryItemAdded += OnItemAdded;
        var complete = rows.TrueForAll(static row => row.IsCompleted);
        buildButton!.Active = complete;
        comeBackLabel!.Active = false;
        // The rows keep their authored height only while something is missing and at least one row
        // can be found.
        if (complete || !rows.Exists(static row => row.CanBeFound)) itemsGrid!.Transform.LocalPosition = itemsGrid.Transform.LocalPosition with { Y = 0 };
        // Another wonder is sought only if some row is neither complete nor findable. With items
        // that are missing but can all be found, the player stays with this one.
        if (rows.Exists(static row => !row.IsCompleted && !row.CanBeFound)) previousMiracle = FindAnother();
        findAnotherMiracleButton!.Active = notReadyForBuildLabel!.SceneObject.Active = previousMiracle is not null;
        if (previousMiracle is { } sooner)
        {
            itemsGrid!.Active = false;
            notReadyForBuildLabel.Text = LocalizationManager.Fill("ID_Text_Miracles_UnavailableForBuild", LocalizationManager.GetLocalizedString(sooner.NameID));
        }
        OnActualSizeInit += TellLevel;
    }

    private List<MiracleRequiredItem> FillRows() => MiracleRequiredItem.Fill(neededItems, this, model!.ItemsNeeded);
    /// <summary>
    /// FillRows stands first in the condition, so the rows are refreshed whatever the rest says.
    /// The build button keeps its state from Init; when the last item arrives, the label appears in
    /// its place.
    /// </summary>
    private void OnItemAdded(InventoryModel.Item item, int added, bool fromShop) =>
        comeBackLabel!.Active = FillRows().TrueForAll(static row => row.IsCompleted) && !buildButton!.Active && previousMiracle is null;

    /// <summary>Tells players below the wonders' level when they can build. The window stays, to be looked at.</summary>
    private void TellLevel(ViewController window)
    {
        // Leaves the event at once, so the message comes no more than once for each Init.
        OnActualSizeInit -= TellLevel;
        var level = GameController.Instance.GameSettings!.MiraclesMinLevel;
        if (PlayerController.Instance.PlayerInfo.Level >= level) return;
        MessageBox.ShowMessageBox(this, new MessageBoxViewController.MessageBoxInformation("ID_Text_BuildMiracleWindow_LowLevel", static bag => bag.MessageBox.Close(),
            "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First) { Words = [level], IgnoreTimeScale = true });
    }

    /// <summary>The first whose every item is there or can be found.</summary>
    private static MiracleOfTheWorldModel? FindAnother() => MapController.Instance.Miracles.FirstOrDefault(static wonder => !wonder.WasBuild
        && wonder.ItemsNeeded.TrueForAll(static item => Inventory.IsEnough(item) || MapController.FindLocationContainingItem(item.ItemName, false, true) is not null));

    public void OnFindAnotherMiracleClick()
    {
        if (previousMiracle is not { } sooner)
        {
            Log.Error("NO miracles for build");
            return;
        }
        Close();
        MapController.Instance.ShowMiracle(sooner);
    }

    public void OnBuildClicked()
    {
        // Listeners are told while the window is still open, then dropped, so a second click
        // reports nothing.
        Guard.Each(OnBuild, this);
        OnBuild = null;
        Close();
    }

    /// <summary>
    /// The interfaces of this class require these three methods; calling them has no effect in this
    /// window.
    /// </summary>
    public void FindItem(ItemModel item) { }
    public void BuyItem(ItemModel item) { }
    public void FindItemInCollection(ItemModel item) { }

    protected override void WhenDestroyed()
    {
        OnBuild = null;
        // The inventory belongs to the player and can outlive the window, so it would go on
        // calling a destroyed view. Whether the player exists is asked first because Inventory
        // reaches through PlayerController.Instance.
        if (PlayerController.IsExists) Inventory.OnInventoryItemAdded -= OnItemAdded;
        base.WhenDestroyed();
    }
}

/// <summary>The finished building in a window: as it stands in the town.</summary>
internal static class MiraclePicture
{
    private const float Width = 340, Height = 290;

    public static void Show(UISprite icon, MiracleOfTheWorldModel model)
    {
        (icon.Atlas, icon.SpriteName) = MapController.Instance.GetMiracle(model)?.vision?.Sprite() is { Collection: { } town } building ? (town, building.SpriteName) : (model.SpriteCollection, model.SpriteName);
        // Gives the icon the sprite's own size, from which the scale below is worked out.
        icon.MakePixelPerfect();
        // Shrinks to fit but never enlarges, and keeps the proportions: 680 by 400 gives the
        // smaller of 0.5 and 0.725, so 340 by 200. The lower bound of 1 prevents division by zero.
        var share = MathF.Min(1, MathF.Min(Width / Math.Max(icon.Width, 1), Height / Math.Max(icon.Height, 1)));
        (icon.Width, icon.Height) = ((int)(icon.Width * share), (int)(icon.Height * share));
    }
}

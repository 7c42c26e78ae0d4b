using Engine;
using Larkmoor.Events;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The snowman has been caught often enough for a chest, and not often enough for the next.</summary>
internal sealed class Chests : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 9, Crystals = 40, Date = new(2026, 12, 22, 9, 0, 0, DateTimeKind.Utc), HasSeasons = true };

    protected override void Play()
    {
        See("the snowman's pad");
        PlayerController.Instance.Inventory.AddInventoryItem(SnowballCampaignController.Instance.campaignModel!.Item.ItemName, 9, false);
        SnowballCampaignController.Instance.CreateWindow(false);
        var chests = See<CampaignViewController>("five chests");
        Player.Click("the first chest", () => ButtonOf(chests, 0), static () => Sight.Front is BoughtWindowViewController);
        See<BoughtWindowViewController>("what was in it");
        Close<BoughtWindowViewController>();
        Player.Click("another one", () => ButtonOf(chests, 1), static () => Sight.Front is CampaignBuyViewController);
        See<CampaignBuyViewController>("a few are missing");
        Press<CampaignBuyViewController>(nameof(CampaignBuyViewController.OnFindClick));
        See("where the snowman hides");
    }

    /// <summary>None while the window is still coming back.</summary>
    private static SceneObject? ButtonOf(CampaignViewController window, int chest) =>
        Sight.AllIn<Button>(window).FindAll(static button => button.Clicks.Any(static click => click.Method.Name == nameof(CampaignChestLine.OnOpenClick)))
            .ElementAtOrDefault(chest)?.SceneObject;
}

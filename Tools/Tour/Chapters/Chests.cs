/*
 * Play opens the campaign window twice and clicks on the first chest that can still be opened. The
 * same click has to end differently: the first time in the window with the contents, the second
 * time in the offer to get what is missing, because the first chest has used up too much.
 */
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
        // Nine must pay for the first chest and leave too few for the second; another number could
        // break either half.
        PlayerController.Instance.Inventory.AddInventoryItem(SnowballCampaignController.Instance.campaignModel!.Item.ItemName, 9, false);
        SnowballCampaignController.Instance.CreateWindow(false);
        See<CampaignViewController>("five chests");
        Player.Click("the first chest", First, static () => Sight.Front is BoughtWindowViewController);
        See<BoughtWindowViewController>("what was in it");
        Close<BoughtWindowViewController>();
        Until("the town", static () => Sight.Front is null && Sight.Calm);
        SnowballCampaignController.Instance.CreateWindow(false);
        See<CampaignViewController>("four are left");
        Player.Click("the next one", First, static () => Sight.Front is CampaignBuyViewController);
        See<CampaignBuyViewController>("a few are missing");
        Press<CampaignBuyViewController>(nameof(CampaignBuyViewController.OnFindClick));
        See("where the snowman hides");
    }

    /// <summary>
    /// Looked up at the time of the click, by the method that the button calls, so after one chest
    /// is opened it yields the next; null when there is none.
    /// </summary>
    private static SceneObject? First() => Sight.AllIn<Button>(Sight.Window<CampaignViewController>()!).Find(static button => button.Clicks.Any(static click => click.Method.Name == nameof(CampaignChestLine.OnOpenClick)))?.SceneObject;
}

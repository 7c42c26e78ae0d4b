/*
 * Shows the items that a board pays for one place and lets the player claim those of the own row.
 * Init picks the prize, fills the icons and compares the place with the one stored in
 * Settings.Data; OnGetButtonClick then relies on the board name and rewards that Init kept.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>The prize of one of the first three places. The player takes it once for each place that was reached or kept.</summary>
public sealed class LeaderboardPresent : MonoBehaviourEx
{
    public List<UISprite> presents = [];
    public List<UILabel> counts = [];
    public SceneObject? getButton;

    private List<InventoryModel.Item> rewards = [];
    private string leaderboardName = "";

    private static LeaderboardSettingsModel Settings => CurrentGameState.Instance.GetModel<LeaderboardSettingsModel>(LeaderboardSettingsModel.Path)!;

    /// <param name="pos">From 0.</param>
    public void Init(string board, int pos, bool playerPos)
    {
        var prizes = board switch
        {
            "Experience" => Settings.RewardsForExp,
            "Monsters" => Settings.RewardsForMonsters,
            "Collections" => Settings.RewardsForCollections,
            _ => Settings.RewardsForRating,
        };
        // A place beyond the prizes hides the object and returns before the stored place is
        // touched, so a claim made earlier stays on record.
        SceneObject.Active = pos < prizes.Length;
        if (!SceneObject.Active) return;
        (leaderboardName, rewards) = (board, prizes[pos]);
        for (var i = 0; i < presents.Count; i++)
        {
            var item = i < rewards.Count ? rewards[i].Model ?? CurrentGameState.Instance.GetModel<ItemModel>(rewards[i].ItemName) : null;
            presents[i].Transform.Parent!.SceneObject.Active = item is not null;
            if (item is null) continue;
            (presents[i].Atlas, presents[i].SpriteName) = (item.Atlas, item.SpriteName);
            counts[i].Text = rewards[i].Count > 1 ? rewards[i].Count.ToText() : "";
        }
        getButton!.Active = false;
        if (!playerPos) return;
        var (before, received) = Settings.Data[board];
        // The mark counts only for the place it was set at: a prize taken at 2 is open again once
        // the player stands at 0.
        received &= pos == before;
        Settings.Data[board] = (pos, received);
        // A smaller number is a better place: a rise from 2 to 0 shows the button, a fall from 0
        // to 2 does not in this call.
        getButton.Active = !received && rewards.Count > 0 && before >= pos;
    }

    /// <summary>Gives the prize, once. The items and the mark that they were given go into the same save.</summary>
    public void OnGetButtonClick()
    {
        var (place, received) = Settings.Data[leaderboardName];
        getButton!.Active = false;
        if (received) return;
        Settings.Data[leaderboardName] = (place, true);
        InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.Achieve, noDrop: true, onlyShow: false))?.View?.Show();
    }

    public void DeInit() => SceneObject.Active = false;
}

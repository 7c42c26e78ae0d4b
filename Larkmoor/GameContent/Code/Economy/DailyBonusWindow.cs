namespace Larkmoor;

/// <param name="fromStart">The town greets with it.</param>
public sealed class DailyBonusWindowStarter(bool fromStart) : IWindowStarter
{
    private const int Week = 7;

    public bool FromStart => fromStart;

    /// <summary>The days since the first one; that has no present yet.</summary>
    private static int Day => GameController.Instance.GameStats.GetDaysSinceFirstStart() - 1;

    /// <summary>None when the player has today's present already.</summary>
    public static InventoryModel.Item? Present => Day > 0 && !PlayerController.Instance.PlayerInfo.DailyBonusGot.Contains(Day)
        ? GameController.Instance.DailyBonuses?.GetDaysList((Day - 1) / Week, Week).ElementAtOrDefault((Day - 1) % Week)?.Item : null;

    public string GetGroup() => "Bonus";
    public string GetName() => "DailyBonusWindow";

    /// <summary>The present is the player's from now on, and flies when the window closes.</summary>
    public void SetupModels(ViewController view)
    {
        var window = (BoughtWindowViewController)view;
        (window.Items, window.ResourceOrigin, window.NoDrop) = (Present is { } present ? [present] : [], ResourceAnalytics.ItemType.DailyBonus, false);
        PlayerController.Instance.PlayerInfo.DailyBonusGot.Add(Day);
    }
}

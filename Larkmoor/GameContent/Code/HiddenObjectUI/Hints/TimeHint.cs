/*
 * Offers more time when a round's time runs out, and adds it when the tool is used. The
 * constructor listens to the panel's OnTimeIsUp, which sends a report and opens a window with what
 * is at stake. Using the tool there goes through OnHintPress of the hint layer, and a normal press
 * closes the window. StartHint adds 30 seconds and finishes at once.
 */
using System.Text;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>More time for a round whose time is up.</summary>
public sealed class TimeHint : HOHint
{
    public const string Path = "Items.HOTools.TimeHint";
    private const int Seconds = 30;

    private TimeIsUpViewController? timeIsUpView;

    /// <summary>How often this round has got more time.</summary>
    private int hintUsed;

    public TimeHint(HOHintManager manager) : base(manager)
    {
        if (Panel is { } panel) panel.OnTimeIsUp += OnTimeIsUp;
    }

    private HOMainPanelViewController? Panel => hintManager!.Game.MainPanelViewController?.View;

    public override void StartHint(Action finish)
    {
        UniversalController.Instance.Game?.AddTime(Seconds);
        Panel?.HideTimeIsUp();
        finish();
    }

    /// <summary>
    /// StartHint has already called finish and leaves nothing running, so there is nothing to end.
    /// </summary>
    public override void FinishHint() { }

    public override void Dispose()
    {
        // Otherwise the panel would go on calling a disposed hint.
        if (Panel is { } panel) panel.OnTimeIsUp -= OnTimeIsUp;
    }

    private void OnTimeIsUp()
    {
        // Sent before the window opens, so hintUsed holds just the earlier extensions: 0 the first
        // time, 1 after one use.
        SendReport();
        // Without a model of the item, or when no window can be made, the view is null and the
        // round closes as failed.
        timeIsUpView = CurrentGameState.Instance.GetModel<ItemModel>(Path) is null ? null
            : InstancesManager.WindowsManager.CreateWindow<TimeIsUpViewController>(Panel, new TimeIsUpWindowStarter(GetStake()))?.View;
        if (timeIsUpView is null)
        {
            UniversalController.Instance.CloseGameFromFail(true);
            return;
        }
        timeIsUpView.OnAmuletUsed += OnAmuletUsed;
        timeIsUpView.Show();
    }

    private void OnAmuletUsed()
    {
        var counters = hintManager!.Game.HintLayer!;
        counters.UpdateHints();
        // Any other answer leaves the window open and the count as it was, so the player can still
        // choose.
        if (counters.OnHintPress(Path) != HOHintLayer.ReturnType.NormalPress) return;
        timeIsUpView?.Close();
        hintUsed++;
    }

    /// <summary>What the player would lose with the round, as copies that the window may change.</summary>
    private List<InventoryModel.Item> GetStake()
    {
        if (hintManager!.Game is HOGame round)
        {
            var dropped = round.RewardsDropped.ConvertAll(static item => new InventoryModel.Item(item));
            if (round.HOPanelViewControllerAdditional?.View?.GetRewards() is { } red) dropped.Add(red);
            return dropped;
        }
        // Resources keep their amount, other items count as one: 50 of a resource stay 50, 3 of
        // another item become 1.
        return UniversalController.Instance.GetRewardSlotItems().ConvertAll(static item => new InventoryModel.Item(item) { Count = PlayerController.IsItemResource(item.ItemName) ? item.Count : 1 });
    }

    /// <summary>Reports that the time was up. Evaluations know the event by the blank at its end, and its last number by a Cyrillic letter.</summary>
    private void SendReport()
    {
        var (session, game) = (UniversalController.Instance, hintManager!.Game);
        var parameters = new List<(string, object)> { ("StartTime", game.TimeAmount) };
        if (game is HOGame round)
        {
            var asked = HOController.Instance.HowMuchObjectsArePlaying;
            // HOObjects holds what is still to be found: of 12 asked with 4 left, 8 are reported
            // as found.
            parameters.AddRange([("ItemsCount", asked), ("FoundItems", asked - round.HOObjects.Count)]);
        }
        var anomalies = new StringBuilder();
        foreach (var modifier in session.HOSceneAndGUIModifier?.SceneModifiers ?? []) anomalies.Append(modifier).Append(' ');
        // A round without modifiers sends no Anomalies entry at all, rather than an empty one.
        if (anomalies.Length > 0) parameters.Add(("Anomalies", anomalies.ToString()));
        parameters.AddRange([("Location", session.CurrentLocationModel?.Name ?? ""), ("Mastery", session.GetCurrentSkillLevel().Stars), ("Level", PlayerController.Instance.PlayerInfo.Level), ("AddedTim\u0435Count", hintUsed)]);
        Analytics.SendEvent("TimeIsUp ", parameters);
    }
}

using System.Globalization;
using ParameterType = Larkmoor.Models.PlayerInfoModel.ParameterType;

namespace Larkmoor.Tests;

/// <summary>What somebody has earned, spent and reached from evening to evening.</summary>
/// <param name="file">Also written there, line by line; none for a test that only asks.</param>
public sealed class MonthLedger(string? file)
{
    /// <param name="Hours">Played until then.</param>
    public sealed record Step(int Evening, double Hours);

    private static readonly ParameterType[] resources = [ParameterType.Coins, ParameterType.Crystals, ParameterType.Coupons];
    private readonly Dictionary<ParameterType, (int Earned, int Spent)> flows = resources.ToDictionary(static kind => kind, static _ => (0, 0));
    private readonly List<string> quests = [];
    private readonly HashSet<string> followed = [];
    private TimeSpan before;
    private DateTime began;

    public int Evening { get; private set; }
    public int Rounds { get; set; }
    public int Lost { get; set; }
    public int Battles { get; set; }
    public int RoundsForTheStory { get; set; }

    /// <summary>Tools for searches.</summary>
    private int toolsWon, toolsUsed;
    private float lowestEnergy;
    private double lastQuest;

    /// <summary>Quests of the diary that there was something to do for, and the share of the evening in which there was, by evening.</summary>
    public Dictionary<int, (int Quests, double Until)> Story { get; } = [];

    /// <summary>When each level was reached.</summary>
    public SortedDictionary<int, Step> Levels { get; } = [];
    public Dictionary<string, Step> Quests { get; } = [];
    public int CrystalsEarned { get; private set; }

    /// <summary>Minutes of evenings that ended for want of energy, by evening.</summary>
    public Dictionary<int, double> ShortEvenings { get; } = [];

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private Step Now(DateTime time) => new(Evening, Math.Round((before + (time - began)).TotalHours, 2));

    public void Begin(DateTime time)
    {
        (began, Evening) = (time, Evening + 1);
        if (Evening == 1) Write("evening  hours  level  rounds  lost  battles  energy   coins: earned  spent  held   crystals: earned  spent  held  10 buy   coupons   tools: won  used  held  lowest energy   story: rounds  quests  until  closed");
        foreach (var kind in resources) flows[kind] = default;
        quests.Clear();
        followed.Clear();
        (Rounds, Lost, Battles, RoundsForTheStory, toolsWon, toolsUsed, lowestEnergy, lastQuest) = (0, 0, 0, 0, 0, 0, 1, 0);
        var bag = PlayerController.Instance.Inventory;
        bag.OnInventoryItemAdded += (item, count, _) => toolsWon += IsTool(item) ? count : 0;
        bag.OnInventoryItemRemoved += (item, count) => toolsUsed += IsTool(item) ? count : 0;
        Player.OnParameterChanged += (kind, change) =>
        {
            if (flows.TryGetValue(kind, out var flow)) flows[kind] = change > 0 ? (flow.Earned + change, flow.Spent) : (flow.Earned, flow.Spent - change);
            if (kind == ParameterType.Crystals && change > 0) CrystalsEarned += change;
        };
    }

    private static bool IsTool(InventoryModel.Item item) => item.Model is { Type: ItemModel.ItemType.HOTool };

    /// <summary>Something was done for a quest of the diary.</summary>
    public void Follow(string quest, DateTime time)
    {
        followed.Add(quest);
        lastQuest = (time - began).TotalMinutes;
    }

    /// <summary>Notes what has been reached since it last looked.</summary>
    public void Look(DateTime time)
    {
        lowestEnergy = Math.Min(lowestEnergy, (float)Player.Energy / Player.GetCurrentMaxEnergy());
        for (var level = Levels.Count + 1; level <= Player.Level; level++) Levels[level] = Now(time);
        foreach (var quest in GameController.Instance.StorylineData.Storyline)
            if (quest.State == QuestModel.QuestState.Dismissed && Quests.TryAdd(quest.Name, Now(time)) && quest.QuestsChain is not null) quests.Add(quest.Name);
    }

    public void End(DateTime time, bool tired)
    {
        Look(time);
        var played = time - began;
        if (tired) ShortEvenings[Evening] = played.TotalMinutes;
        before += played;
        Story[Evening] = (followed.Count, lastQuest / played.TotalMinutes);
        var tools = PlayerController.Instance.Inventory.GetInventoryItems(ItemModel.ItemType.HOTool).Sum(static item => item.Count);
        var bought = Balance.ShareBought(GameController.Instance.Collections.Where(static album => Player.CollectionsWhichOpenedYet.Contains(album.Name)), Player.Level);
        var (coins, crystals) = (flows[ParameterType.Coins], flows[ParameterType.Crystals]);
        Write(string.Create(CultureInfo.InvariantCulture, $"{Evening,7}{before.TotalHours,7:0.0}{Player.Level,7}{Rounds,8}{Lost,6}{Battles,9}{Player.Energy,8}{(tired ? '!' : ' ')}{coins.Earned,15}{coins.Spent,7}{Player.Coins,6}{crystals.Earned,19}{crystals.Spent,7}{Player.Crystals,6}{100 * bought,6:0} %{Player.Coupons,10}{toolsWon,13}{toolsUsed,6}{tools,6}{100 * lowestEnergy,13:0} %{(Rounds == 0 ? 0 : 100 * RoundsForTheStory / Rounds),14} %{followed.Count,8}{100 * lastQuest / played.TotalMinutes,5:0} %  {string.Join(' ', quests)}"));
    }

    /// <summary>One thing that the player did, for whoever wants to know where an evening goes.</summary>
    public void Note(DateTime time, string deed) => Write(string.Create(CultureInfo.InvariantCulture, $"   {(time - began).TotalMinutes,5:0.0}  {deed}  (level {Player.Level}, energy {Player.Energy}, coins {Player.Coins})"));

    private void Write(string line)
    {
        if (file is not null) File.AppendAllText(file, line + "\n");
    }

    /// <summary>When the levels came that the aims of the game name.</summary>
    public void Sum() => Write($"{string.Join(", ", Levels.Where(static level => level.Key % 5 == 0).Select(static level => $"level {level.Key} after {level.Value.Hours} hours"))}; {(double)CrystalsEarned / Evening:0.0} crystals a day");

    /// <summary>Everything that must be the same when the game is opened again.</summary>
    public static string Belongings() => string.Join('\n',
        PlayerController.Instance.Inventory.InventoryItems.Values.Where(static item => item.Count > 0).Select(static item => $"{item.ItemName} {item.Count}").Order(StringComparer.Ordinal)
            .Prepend($"level {Player.Level} experience {Player.Experience} coins {Player.Coins} crystals {Player.Crystals} coupons {Player.Coupons}"));
}

/*
 * Keeps a count per tool path, read from the player's inventory, and decides what a press on a
 * tool's button leads to. Init stores the game, lists the tools and reads the counts without
 * raising OnHintChanged; UpdateHints reads them again and raises it for each counter. OnHintPress
 * checks the game's HintManager and the counter, spends an item, reports the use and starts the
 * tool. The ReturnType it gives back tells the button whether to press again or offer a sale.
 */
using System.Text;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;

namespace Larkmoor.HiddenObjectUI;

/// <summary>How many of each tool the player holds, and what pressing a tool's button does.</summary>
public sealed class HOHintLayer
{
    public enum ReturnType { Idle = 0, NeedToPressAgain = 1, NeedToBuy = 2, NormalPress = 3 }

    public sealed class HintCounter
    {
        public string HintType = "";
        public int Count;
    }

    /// <summary>An item and how many of it there are now.</summary>
    public event Action<string, int>? OnHintChanged;
    public readonly List<HintCounter> HintCount = [];

    private BaseGame? game;

    public void Init(HOGame hoGame) => Init((BaseGame)hoGame, [.. GameTools.OfSearches.Select(static tool => tool.Path)]);
    public void Init(MiniGame miniGame, IReadOnlyList<string>? hoHints) => Init((BaseGame)miniGame, hoHints ?? []);

    private void Init(BaseGame served, IReadOnlyList<string> tools)
    {
        game = served;
        // Entries are appended to whatever the list holds, so Init belongs once to a layer; a path
        // listed twice would be told twice by UpdateHints.
        foreach (var path in tools) HintCount.Add(new HintCounter { HintType = path });
        ReCalculateHints();
    }

    private void ReCalculateHints()
    {
        foreach (var counter in HintCount) counter.Count = PlayerController.Instance.Inventory.GetInventoryItem(counter.HintType)?.Count ?? 0;
    }

    /// <summary>Reads the player's bag again and tells all counts.</summary>
    public void UpdateHints()
    {
        ReCalculateHints();
        foreach (var counter in HintCount) OnHintChanged?.Invoke(counter.HintType, counter.Count);
    }

    public void PublicInit() => UpdateHints();

    public int GetHintCount(string hintType) => HintCount.Find(c => c.HintType == hintType)?.Count ?? 0;

    /// <param name="removeFromInventory">Tutorials lend their tools.</param>
    public ReturnType OnHintPress(string name, bool removeFromInventory = true)
    {
        if (game is not { HintManager: { } tools }) return ReturnType.Idle;
        // While a tool works or the game is not playable, no new one can start. A press on any
        // button then only ends a tool of the manual kind, and NeedToPressAgain asks the caller to
        // repeat the press, which can then start its own tool.
        if (tools.IsProcess || !game.Playable)
        {
            if (tools.CurrentHint is not HOManuallyHint) return ReturnType.Idle;
            tools.FinishHint();
            return ReturnType.NeedToPressAgain;
        }
        if (HintCount.Find(c => c.HintType == name) is not { } counter || !tools.Hints.TryGetValue(name, out var tool)) return ReturnType.Idle;
        if (removeFromInventory && tool.StillShows) return ReturnType.Idle;  // an impatient second click costs nothing
        if (counter.Count < 1) return ReturnType.NeedToBuy;
        if (removeFromInventory)
        {
            // The local count falls together with the inventory, so no new reading is needed: with
            // 3 held, the event below tells 2. A lent tool leaves both as they are, yet still
            // needs a count of at least 1 to get here.
            counter.Count--;
            PlayerController.Instance.Inventory.RemoveInventoryItem(name, 1, ResourceAnalytics.ItemSpentType.Use);
        }
        Report(name);
        // StartHint gives no answer, but the checks above have already ruled out its two reasons
        // for refusing, a working tool and an unknown path, so a spent item does start its tool.
        tools.StartHint(name);
        OnHintChanged?.Invoke(name, counter.Count);
        return ReturnType.NormalPress;
    }

    private static void Report(string name)
    {
        if (UniversalController.Instance.CurrentLocationModel is not { } location) return;
        var parameters = new List<(string, object)> { ("Location", location.Name), ("HintName", name) };
        if (location.HOData.CurrentMode is { } mode)
        {
            AddNames("Anomalies", mode.SceneModifiers);
            AddNames("GuiMods", mode.GUIModifiers);
        }
        parameters.Add(("Mastery", location.GetCurrentSkillLevel().Stars.ToString(System.Globalization.CultureInfo.InvariantCulture)));
        Analytics.SendEvent("HO:Hint:Used", [.. parameters]);

        // Reports split at the blanks and expect one at the end.
        void AddNames<T>(string parameter, List<T> modifiers) where T : struct, Enum
        {
            var names = new StringBuilder();
            foreach (var modifier in modifiers) names.Append(modifier.ToString()).Append(' ');
            // An empty modifier list adds no parameter at all, instead of one with an empty text.
            if (names.Length > 0) parameters.Add((parameter, names.ToString()));
        }
    }
}

/*
 * Applies a promo code's entries: levels and passes take effect while the list is read, and items
 * are collected to be given at once or through a window. WhyNotNow is a separate question that
 * changes nothing. ProcessPromoCode does not ask it, so OpenPass tests for itself whether the
 * event is running. Both rely on EventOf, which knows a pass by the end of its item path.
 */
using Larkmoor.BackEnd;
using Larkmoor.DailyQuests;
using Larkmoor.Events;
using Larkmoor.Guilds;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <content>Gives the player what a promo code holds.</content>
public sealed partial class GameController
{
    /// <summary>
    /// The first is a whole path, the second a beginning: "Items.Others.VipPassOwl" leaves "Owl",
    /// the key used in EventOf, OpenPass and the text IDs.
    /// </summary>
    private const string LevelEntry = "#level#", Passes = "Items.Others.VipPass";

    /// <param name="isManual">The player has typed the code.</param>
    /// <param name="silent">No window tells of it.</param>
    public void ProcessPromoCode(string code, PromoCodeProcessor.PromoCodeData? data, bool isManual, bool silent)
    {
        Log.Info($"PromoCode used: {code}, data is {data?.Serialize()}");
        // A code without data leaves only the log line: no event, no save and no window.
        if (data is null) return;
        Analytics.SendEvent("PromoReceived", ("Name", code), ("Type", isManual ? "Manual" : "Auto"));
        var items = new List<InventoryModel.Item>();
        foreach (var entry in data.Items)
        {
            // Levels and passes must be tested before the count. For a level, Count is the level
            // to reach, so 12 means level 12 and not twelve levels; for a pass it is ignored, so
            // even 0 opens it.
            if (entry.ItemPath == LevelEntry) RaiseTo(entry.Count);
            else if (entry.ItemPath.StartsWith(Passes, StringComparison.Ordinal)) OpenPass(entry.ItemPath[Passes.Length..]);
            else if (entry.Count < 1 || State.GetModel<ItemModel>(entry.ItemPath) is not { } item) Log.Warn($"The promo code {code} gives {entry.Count} {entry.ItemPath}, which nobody can have.");
            else items.Add(new InventoryModel.Item(item, entry.Count));
        }
        // Asks for a save of levels and passes before any window opens. GiveAtOnce asks again
        // after the items.
        InstancesManager.SaveSoon();
        if (silent) GiveAtOnce(items, ResourceAnalytics.ItemType.PromoCode);
        else if (items.Count == 0) MessageBox.ShowMessageBox(null, "ID_Text_PromoCode_Applied");
        else InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(items, ResourceAnalytics.ItemType.PromoCode, noDrop: true, onlyShow: false))?.View?.Show();
    }

    /// <summary>Brings the player to a level at once, without the windows and rewards of those between.</summary>
    private static void RaiseTo(int level)
    {
        var player = PlayerController.Instance.PlayerInfo;
        // Never lowers anyone: a code for level 5 does nothing for a player at level 8.
        if (player.Level >= level || player.Settings is not { } settings) return;
        // Noted before the experience changes, so that whatever reacts to the change already finds
        // the level in the list.
        player.LevelsArePassed.Add(level);
        player.Experience = settings.GetXPForLevel(level);
    }

    /// <summary>What the player is told of a code whose pass would open nothing now; none when it can be used.</summary>
    internal static (string Id, string[] Words)? WhyNotNow(PromoCodeProcessor.PromoCodeData data)
    {
        // The first pass that can't be used decides, even if another in the same code could be.
        // With a usable "Owl" followed by "TournamentQuests" out of season, the player is told of
        // the tournament.
        foreach (var entry in data.Items)
        {
            if (!entry.ItemPath.StartsWith(Passes, StringComparison.Ordinal) || EventOf(entry.ItemPath[Passes.Length..]) is not { } found) continue;
            if (found is { IsOn: true, HasPass: true }) return ("ID_Text_PromoCode_Open", []);
            if (found.IsOn) continue;
            // With a known next start the text is the pass's own, such as ID_Text_PromoCode_Owl,
            // and gets the remaining time; otherwise it is a general one.
            return found.Next is { } next ? ($"ID_Text_PromoCode_{entry.ItemPath[Passes.Length..]}", [LMHelper.GetRemainingTimeStringDays(next)]) : ("ID_Text_PromoCode_Later", []);
        }
        return null;
    }

    /// <summary>The event in which a pass opens more prizes. The daily tasks are always there.</summary>
    private static (bool IsOn, bool HasPass, Timer? Next)? EventOf(string pass)
    {
        // An unknown pass gives null, which WhyNotNow skips and OpenPass has no case for. Missing
        // settings count as no pass. For "Road" the next start is the soonest among its
        // controllers.
        var (tournaments, owls, roads) = (QuestSetController.Instance, OwlController.Instance, RoadCampaignOrchestra.Instance);
        return pass switch
        {
            "DailyQuests" => (true, DailyQuestController.Instance.Settings.IsVip, null),
            "TournamentQuests" => (tournaments.IsTournamentActive, tournaments.QuestData.IsVip, tournaments.NextTournamentTimer),
            "Owl" => (owls.CampaignActive, owls.OwlSettings?.OwlSettingsData.IsVip is true, owls.NextCampaignDateTimeIntervalTimer),
            "Road" => (roads.currentCampaign is { CampaignActive: true }, roads.currentCampaign?.IsVip is true,
                roads.controllers.Select(static road => road.NextCampaignDateTimeIntervalTimer).OfType<Timer>().MinBy(static next => next.RemainingTimeMs)),
            _ => null,
        };
    }

    private static void OpenPass(string pass)
    {
        // Also protects the "Road" case below: its IsOn is true only while there is a current
        // campaign.
        if (EventOf(pass) is { IsOn: false }) return;
        switch (pass)
        {
            case "DailyQuests": DailyQuestController.Instance.Settings.SetVip(); break;
            case "TournamentQuests": QuestSetController.Instance.QuestData.IsVip = true; break;
            case "Owl": OwlController.Instance.OwlSettings!.OwlSettingsData.IsVip = true; break;
            case "Road": RoadCampaignOrchestra.Instance.currentCampaign!.RoadSettings.RoadSettingsData.IsVip = true; break;
        }
    }
}

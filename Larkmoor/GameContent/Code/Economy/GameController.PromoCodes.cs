using Larkmoor.BackEnd;
using Larkmoor.DailyQuests;
using Larkmoor.Events;
using Larkmoor.Guilds;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <content>Gives the player what a promo code holds.</content>
public sealed partial class GameController
{
    private const string LevelEntry = "#level#", Passes = "Items.Others.VipPass";

    /// <param name="isManual">The player has typed the code.</param>
    /// <param name="silent">No window tells of it.</param>
    public void ProcessPromoCode(string code, PromoCodeProcessor.PromoCodeData? data, bool isManual, bool silent)
    {
        Log.Info($"PromoCode used: {code}, data is {data?.Serialize()}");
        if (data is null) return;
        Analytics.SendEvent("PromoReceived", ("Name", code), ("Type", isManual ? "Manual" : "Auto"));
        var items = new List<InventoryModel.Item>();
        foreach (var entry in data.Items)
        {
            if (entry.ItemPath == LevelEntry) RaiseTo(entry.Count);
            else if (entry.ItemPath.StartsWith(Passes, StringComparison.Ordinal)) OpenPass(entry.ItemPath[Passes.Length..]);
            else if (entry.Count < 1 || State.GetModel<ItemModel>(entry.ItemPath) is not { } item) Log.Warn($"The promo code {code} gives {entry.Count} {entry.ItemPath}, which nobody can have.");
            else items.Add(new InventoryModel.Item(item, entry.Count));
        }
        InstancesManager.SaveSoon();
        if (silent) GiveAtOnce(items, ResourceAnalytics.ItemType.PromoCode);
        else if (items.Count == 0) MessageBox.ShowMessageBox(null, "ID_Text_PromoCode_Applied");
        else InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(items, ResourceAnalytics.ItemType.PromoCode, noDrop: true, onlyShow: false))?.View?.Show();
    }

    /// <summary>Brings the player to a level at once, without the windows and rewards of those between.</summary>
    private static void RaiseTo(int level)
    {
        var player = PlayerController.Instance.PlayerInfo;
        if (player.Level >= level || player.Settings is not { } settings) return;
        player.LevelsArePassed.Add(level);
        player.Experience = settings.GetXPForLevel(level);
    }

    private static void OpenPass(string pass)
    {
        switch (pass)
        {
            case "DailyQuests": DailyQuestController.Instance.Settings.SetVip(); break;
            case "TournamentQuests" when QuestSetController.IsExists: QuestSetController.Instance.QuestData.IsVip = true; break;
            case "Owl" when CurrentGameState.Instance.GetAllModelsInGroup<OwlSettingsModel>("Campaigns").FirstOrDefault() is { } tower: tower.OwlSettingsData.IsVip = true; break;
            case "Road" when RoadCampaignOrchestra.Instance.currentCampaign is { CampaignActive: true } road: road.RoadSettings.RoadSettingsData.IsVip = true; break;
        }
    }
}

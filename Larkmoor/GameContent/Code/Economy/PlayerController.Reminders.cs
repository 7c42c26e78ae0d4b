/*
 * Plans the notifications that come while the game is in the background. OnPause(true) calls
 * SetupNotifications(), which drops the earlier plan, goes through the running countdowns and
 * turns them into delays in seconds from now. SendNotification() then looks up the settings of
 * each push and decides what becomes of one that falls at night. The number of reminders moved so
 * far is passed in and returned from call to call, so the moved ones get rising numbers in the
 * order in which they are planned here.
 */
using Larkmoor.BackEnd;
using Larkmoor.DailyQuests;
using Larkmoor.Events;
using Larkmoor.Guilds;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <content>What calls the player back while the game is minimised.</content>
public sealed partial class PlayerController
{
    private const int TenMinutes = 600, Hour = 3600, Day = 24 * Hour;
    /// <summary>
    /// Colour parts run from 0 to 1, so 128 of 255 becomes about 0.5.
    /// </summary>
    private static readonly Color grey = new(128 / 255f, 128 / 255f, 128 / 255f);

    /// <summary>Schedules all reminders. Those that would come at night follow one another in the morning.</summary>
    public void SetupNotifications()
    {
        var enabled = OptionsData.Instance.NotificationEnabled;
        Log.Info($"SetupNotifications: {enabled}");
        if (!enabled || PushSettings is null || InstancesManager.PushManager is not { } manager) return;
        manager.CancelAllNotifications();
        foreach (var channel in NotificationChannel.All)
            manager.CreateNotificationChannel(channel.Id, LocalizationManager.GetLocalizedString(channel.NameId), LocalizationManager.GetLocalizedString(channel.DescriptionId), 0, true, true);

        // Shared by the whole plan: the amulet loop and the local Remind() both pass it on and
        // store what comes back. A call that did not store it would give two moved reminders the
        // same number.
        var nights = 0;
        if (!PlayerInfo.EnergyTimerPermanentlyDisabled && !PlayerInfo.IsMaxEnergy && EnergyTimer is not null) Remind(SecondsUntilEnergy(PlayerInfo.GetCurrentMaxEnergy()), "EnergyFull");
        // Counts to the next full day since that start. After 100000 seconds the remainder is
        // 13600, which leaves 72800; at exactly one day it is a whole day again, not zero.
        if (GameController.Instance.GameStats is { PreviousStartupTime: not 0 } stats) Remind(Day - Moments.Since(ref stats.PreviousStartupTime) / 1000 % Day, "DailyBonus");
        foreach (var amulet in Modifiers.modifiers)
        {
            if (amulet.Model is not { } model || amulet.LifeTimer is not { } life) continue;
            var name = LocalizationManager.GetLocalizedStringUseID(model.GetFullPath());
            // A warning whose moment has passed is left out, which also keeps the delay above
            // zero. With 1800 seconds left there is just the ten-minute one, after 1200; with 4000
            // left they come after 3400 and 400.
            foreach (var (id, before) in ((string, int)[])[("AmuletEndsIn10Min", TenMinutes), ("AmuletEndsIn1H", Hour)])
                if (life.RemainingTimeSec > before) nights = SendNotification(NotificationChannel.Amulets, life.RemainingTimeSec - before, id, nights, text => string.Format(text, name));
        }
        foreach (var wonder in CurrentGameState.Instance.GetAllModelsInGroup<MiracleOfTheWorldModel>("Miracles"))
            if (wonder.GetLinkedTimer(wonder.ProductionTimerName) is { } production)
                Remind(production.RemainingTimeSec, "MiracleRewardReady", text => string.Format(text, LocalizationManager.GetLocalizedStringUseID(wonder.GetFullPath())));
        foreach (var path in GameController.Instance.QuestMonstersHistory)
        {
            // Monsters that are gone or have no summon timer are passed over, so the first in the
            // history with a timer gives the reminder.
            if (CurrentGameState.Instance.GetModel<NPCModel>(path) is not { } monster || monster.GetLinkedTimer(monster.SummonTimerName) is not { } summon) continue;
            Remind(summon.RemainingTimeSec, "MonsterSummon");
            break;  // one knock is enough
        }
        // The difference is in milliseconds and negative once the reset has passed. A reset six
        // hours ago gives -21600 + 86400, so 64800 seconds remain.
        if (DailyQuestController.IsExist) Remind((DailyQuestController.Instance.PrevResetTime - TimeService.CurSystemTime) / 1000 + Day, "DailyQuests");
        if (QuestSetController.IsExists)
        {
            RemindAtEnd(QuestSetController.Instance.CurrentTournamentTimer, "TournamentEnd");
            RemindAtEnd(QuestSetController.Instance.NextTournamentTimer, "TournamentStart");
        }
        if (SquirrelCampaignController.Instance is { CampaignActive: false } squirrels) RemindAtEnd(squirrels.NextCampaignDateTimeIntervalTimer, "SquirrelStart");
        if (OwlController.Instance is { CampaignActive: false } owls) RemindAtEnd(owls.NextCampaignDateTimeIntervalTimer, "OwlStart");
        foreach (var road in RoadCampaignOrchestra.Instance.controllers)
            if (!road.CampaignActive) RemindAtEnd(road.NextCampaignDateTimeIntervalTimer, road.RoadSettings.PushID);

        void RemindAtEnd(Timer? timer, string id)
        {
            if (timer is not null) Remind(timer.RemainingTimeSec, id);
        }
        void Remind(double seconds, string id, Func<string, string>? processMessage = null) => nights = SendNotification(NotificationChannel.Reminders, seconds, id, nights, processMessage);
    }

    /// <summary>Schedules one reminder.</summary>
    /// <param name="nightCount">How many were moved out of the night before.</param>
    /// <param name="processMessage">Completes the text.</param>
    /// <returns>How many there are now.</returns>
    public int SendNotification(string channel, double seconds, string pushID, int nightCount, Func<string, string>? processMessage = null)
    {
        if (PushSettings?.GetPush(pushID) is not { } push)
        {
            Log.Error($"No such push id: {pushID}");
            return nightCount;
        }
        // The offset counts in hours: an offset of 2 on top of 600 seconds makes 7800. The night
        // is judged by this sum, not by the bare countdown.
        var delay = push.Offset * Hour + seconds;
        if (PushSettings.IsNight(delay))
        {
            if (push.NightCorrectMode == PushSettingsModel.NightCorrectMode.Ignore) return nightCount;
            // Correct() gets the number before it grows: 0 for the first moved reminder, 1 for the
            // second. In a mode other than these two the reminder keeps its night time and the
            // number stays.
            if (push.NightCorrectMode == PushSettingsModel.NightCorrectMode.Correct) delay = PushSettings.Correct(delay, nightCount++);
        }
        var text = LocalizationManager.GetLocalizedString(push.MessageID, true);
        InstancesManager.PushManager?.SendNotification(channel, channel, delay, InstancesManager.Settings.productName, processMessage?.Invoke(text) ?? text, grey, "app_icon");
        return nightCount;
    }
}

/*
 * Runs the check that matches the saved tournament with the host's calendar. CheckQuestSet waits
 * for the services and asks for the dates; OnDatesReceived settles what an older tournament left
 * behind and has the player's record read, after which InitQuestsSet keeps, swaps or drops the
 * current set and FillQuests fills the task list. OnQuestSetChanged then hears true, whereas a
 * failed step goes through Fail, which tells false and tries again later. Two timers, for the next
 * start and the current end, lead back into CheckQuestSet.
 */
using Larkmoor.BackEnd;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <content>Asks when there are tournaments, begins them and ends them.</content>
public sealed partial class QuestSetController
{
    private const float TryAgainSeconds = 10;

    /// <summary>
    /// Holds the last calendar that could be read. An empty or unreadable answer leaves it in
    /// place, so a check can still go on with the earlier dates.
    /// </summary>
    private List<ServerDateContainer> dateContainers = [];
    private Routine? timeServiceWaiter;

    public Timer? NextTournamentTimer { get; private set; }
    public Timer? CurrentTournamentTimer { get; private set; }
    /// <summary>
    /// Rests on the end timer and not on the saved set, so after loading it stays false until a
    /// check has reached WaitForTournamentEnd.
    /// </summary>
    public bool IsTournamentActive => CurrentTournamentTimer is not null;
    public bool Inited { get; private set; }
    /// <summary>
    /// Lets one check run at a time. Fail and InitQuestsSet clear it, so a new way out of a check
    /// must pass through one of them, or later calls would only answer false.
    /// </summary>
    public bool CheckInProgress { get; private set; }

    private static long Now => TimeService.CurSystemTimeUTC;

    /// <summary>Asks the host how things stand, once everything is there that it takes.</summary>
    public void CheckQuestSet()
    {
        Log.Info("Try to check quest set");
        if (CheckInProgress) Guard.Each(OnQuestSetChanged, false);
        else if (!Extensions.CheckInternet()) Fail();
        else
        {
            CheckInProgress = true;
            timeServiceWaiter = InstancesManager.ExecuteCoroutine(WaitForServices());
        }
    }

    private IEnumerator<Wait> WaitForServices()
    {
        while (!PlayfabController.Instance.Logged || !GuildsController.Instance.Inited || !TimeService.Initialized) yield return Wait.NextFrame;
        Log.Info("Checking quest set");
        // Says that the services are ready; the dates are only asked for after this.
        Inited = true;
        timeServiceWaiter = null;
        AzureManager.Instance.GetTournamentDates(OnDatesReceived);
    }

    private void Fail()
    {
        CheckInProgress = false;
        Guard.Each(OnQuestSetChanged, false);
        InstancesManager.ExecuteMethodDelayed(TryAgainSeconds, () =>
        {
            if (!disposed) CheckQuestSet();
        });
    }

    private void OnDatesReceived(string? text)
    {
        if (disposed) return;
        if (!string.IsNullOrEmpty(text))
        {
            try
            {
                // Zip pairs starts and ends by position and stops at the shorter list: three
                // starts with two ends give two intervals.
                dateContainers = Stored.Outside.Read<List<QuestSetRootNode.EndDateContainer>>(text)!.ConvertAll(static c => new ServerDateContainer
                {
                    Name = c.Name, Dates = [.. c.Starts.Zip(c.Ends, static (start, end) => new QuestSet.DateTimeInterval { Start = start, End = end })],
                });
            }
            catch (JsonException e)
            {
                Log.Info($"Failed to deserialize tournament dates: {e.Message}");
            }
        }
        if (dateContainers.Count == 0)
        {
            Log.Info("No dates on server");
            Fail();
            return;
        }
        // What belongs to another tournament is no longer of use.
        if (RunningInterval() is not { } running || running.Interval.Start != questSetData.Start)
        {
            // Has to come before the clearing, because PayLadder counts the unsent cups towards
            // the steps reached. It is also reached when no interval runs; a second call pays
            // nothing, as the first sets History to null.
            PayLadder();
            questSetData.UnsentHistories.Clear();
            questSetData.Unsent.Clear();
        }
        else if (questSetData.Accounts.LastOrDefault(Server.playFabID) != Server.playFabID) PayLadder();  // the tournament may end before the player comes back to it
        GetPersonalCups();
    }

    private IEnumerable<(ServerDateContainer Container, QuestSet.DateTimeInterval Interval)> Intervals =>
        dateContainers.SelectMany(static container => container.Dates.Select(interval => (container, interval)));

    private (ServerDateContainer Container, QuestSet.DateTimeInterval Interval)? RunningInterval()
    {
        foreach (var found in Intervals)
            if (found.Interval.IsInside(Now)) return found;
        return null;
    }

    private void InitQuestsSet()
    {
        CheckInProgress = false;
        var (old, running) = (CurrentQuestSet, RunningInterval());
        // The start must match as well as the name, so the same set held again at a later date
        // counts as a new tournament.
        var goesOn = old is not null && running is { } found && found.Container.Name == old.Name && found.Interval.Start == questSetData.Start;
        if (!goesOn)
        {
            // The old prizes move into the save before the set is replaced, since
            // ShowTournamentWindows offers the end window from there.
            if (old is not null)
            {
                (questSetData.GuildRewards, questSetData.TournamentEndMessagePosted) = (old.GuildRewards, false);
                Log.Info($"Current quest set {old.Name} is not active");
            }
            // A name that no set bears gives null, which is then handled like a time without a
            // tournament.
            CurrentQuestSet = running is { } next ? questSets.Find(set => set.Name == next.Container.Name) : null;
            questSetData.CurrentQuestSet = CurrentQuestSet?.GetFullPath() ?? "";
            questSetData.Start = CurrentQuestSet is null ? 0 : running!.Value.Interval.Start;
            Log.Info($"New quest set: {questSetData.CurrentQuestSet}");
            NextTournamentTimer?.Stop(false);
            NextTournamentTimer = null;
            if (CurrentQuestSet is null)
            {
                StopTournament();
                WaitForNextTournament();
                Guard.Each(OnQuestSetChanged, true);
                return;
            }
            foreach (var task in Quests) task.Task.Stop();
            Quests.Clear();
            Log.Info("New tournament started. Resetting data.");
            questSetData.Reset();
            needToShowTournamentStart = true;
            GuildsController.Instance.AddMessage(new TournamentStartGuildMessage { Date = TimeService.DateTimeFromMillisecondsUTC(questSetData.Start) }, withoutPopup: true);
        }
        // The save shares this object, so later entries show up in both. A History that is not
        // null is also what allows PayLadder to pay.
        questSetData.History = questHistory;
        // Removing and adding again moves the account to the end: with A logged in, [A, B] becomes
        // [B, A]. PayLadder takes the last account as the one whose cups count.
        questSetData.Accounts.Remove(Server.playFabID);
        questSetData.Accounts.Add(Server.playFabID);
        WaitForTournamentEnd(running!.Value.Interval);
        FillQuests();
    }

    private void FillQuests()
    {
        var before = curMaxTaskInstanceID;
        // Keeps the next number above those in the list: with 5 from the host and tasks 5 and 7
        // listed, it becomes 8. An empty list counts as 0.
        curMaxTaskInstanceID = Math.Max(curMaxTaskInstanceID, Quests.Select(static task => task.InstanceID + 1).DefaultIfEmpty().Max());
        allQuests.Clear();
        for (var i = 0; i < CurrentQuestSet!.QuestNames.Count; i++)
        {
            // The id is the index in QuestNames, so a missing task leaves a gap and the others
            // keep their ids.
            if (allQuestModels.Find(task => task.GetFullPath() == CurrentQuestSet.QuestNames[i]) is { } model) allQuests.Add(new QuestUniqueTask(i, model));
            else Log.Error($"{CurrentQuestSet.Name} has a task {CurrentQuestSet.QuestNames[i]}, which does not exist.");
        }
        // Goes backwards so that RemoveAt does not shift entries still to be checked.
        for (var i = Quests.Count - 1; i >= 0; i--)
        {
            var task = Quests[i];
            var stays = i < CurrentQuestSet.MaxQuests && allQuests.Exists(known => known.TaskPath == task.TaskPath) && !questHistory.CompletedTasks.Contains(task.InstanceID) &&
                !(task.Task.IsRewardReceived() && task.Task.IsDone());
            if (stays) task.Task.Continue();
            else
            {
                task.Task.Stop();
                Quests.RemoveAt(i);
            }
        }
        foreach (var task in allQuests)
        {
            if (Quests.Count >= CurrentQuestSet.MaxQuests) break;
            if (!task.Task.Available || IsListed(task.TaskPath)) continue;
            task.Task.Start();
            Quests.Add(Draw(task));
        }
        InstancesManager.SaveSoon();
        // Differs after a raise above or after a draw, as Draw uses up a number. Complete also
        // runs when sending fails, so listeners are not left waiting.
        if (curMaxTaskInstanceID != before) SendMaxTaskInstanceID(Complete);
        else Complete();

        void Complete()
        {
            if (disposed) return;
            Log.Info("QuestSet initialized");
            Guard.Each(OnQuestSetChanged, true);
        }
    }

    private void WaitForNextTournament()
    {
        // Without a later start Min yields 0, the pattern fails and no timer is set. With starts
        // 100, 300 and 500 at time 200, next is 300.
        if (Intervals.Select(static found => found.Interval.Start).Where(static start => start > Now).DefaultIfEmpty().Min() is not (> 0 and var next)) return;
        NextTournamentTimer = new Timer(nameof(NextTournamentTimer), next - Now) { DontSave = true };
        NextTournamentTimer.OnTimerFinished += _ =>
        {
            NextTournamentTimer = null;
            CheckQuestSet();
        };
        NextTournamentTimer.Start();
    }

    private void WaitForTournamentEnd(QuestSet.DateTimeInterval interval)
    {
        // A tournament that goes on gets here at each check, and its former timer would otherwise
        // keep running beside the new one.
        StopTournament();
        CurrentTournamentTimer = new Timer(nameof(CurrentTournamentTimer), interval.End - Now) { DontSave = true };
        CurrentTournamentTimer.OnTimerFinished += _ =>
        {
            // Cleared first, so IsTournamentActive is already false when the check begins.
            CurrentTournamentTimer = null;
            CheckQuestSet();
        };
        CurrentTournamentTimer.Start();
    }

    private void StopTournament()
    {
        CurrentTournamentTimer?.Stop(false);
        CurrentTournamentTimer = null;
    }

    /// <summary>The prizes by place of the tournament that ended last before a moment.</summary>
    public List<List<InventoryModel.Item>> GetPreviousQuestSetRewards(long time)
    {
        if (dateContainers.Count == 0)
        {
            Log.Info("questSetData.DateContainers.Count = 0 in GetPreviousQuestSetRewards");
            return [];
        }
        // The end must lie strictly before the given time; if none does, the first container is
        // used.
        var ended = Intervals.Where(found => found.Interval.End < time).OrderByDescending(static found => found.Interval.End).Select(static found => found.Container).FirstOrDefault(dateContainers[0]);
        return questSets.Find(set => set.Name == ended.Name)?.GuildRewards ?? [];
    }

    public List<InventoryModel.Item> GetPreviousQuestSetRewards(long time, int num) => GetPreviousQuestSetRewards(time) is var rewards && num >= 0 && num < rewards.Count ? rewards[num] : [];

    /// <summary>
    /// Filters by start, so a running tournament counts too.
    /// </summary>
    private IEnumerable<(ServerDateContainer Container, QuestSet.DateTimeInterval Interval)> Started => Intervals.Where(static found => found.Interval.Start < Now).OrderByDescending(static found => found.Interval.End);

    public DateTime GetLastTournamentEnd() => TimeService.DateTimeFromMillisecondsUTC(Started.Select(static found => found.Interval.End).FirstOrDefault());
    public QuestSet? GetLastEndedTournament() => Started.Select(static found => found.Container.Name).FirstOrDefault() is { } name ? questSets.Find(set => set.Name == name) : null;

    public void OnTournamentEndMessagePosted() => questSetData.TournamentEndMessagePosted = true;
    public void RevertTournamentEndMessageState() => questSetData.TournamentEndMessagePosted = false;

    /// <summary>Notes that nothing is due any more for the last tournament.</summary>
    public void OnRewardAcquired()
    {
        questSetData.Accounts.Remove(Server.playFabID);
        // Prizes stay while another account in the save still has to fetch its own. They must go
        // with the last one, because TookPart takes an empty list as having taken part.
        if (questSetData.Accounts.Count == 0) questSetData.GuildRewards = null;
        InstancesManager.SaveSoon();
    }
}

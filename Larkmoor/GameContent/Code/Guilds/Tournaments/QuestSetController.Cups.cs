using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Services;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <content>
/// Cups and history, which the host keeps. What it has not confirmed waits in the save, and is sent until it is or the tournament ends. Nobody waits for that.
/// It goes only to the account that it belongs to: while a shared host is silent, players go on alone.
/// </content>
public sealed partial class QuestSetController
{
    private static PlayfabController Server => PlayfabController.Instance;

    /// <summary>They hear whether all that waited has arrived.</summary>
    private readonly List<Action<bool>> listeners = [];
    private bool isSending, triesAgain;
    private int failures;

    /// <summary>How often the player has earned or taken something in this run.</summary>
    private int changes;

    /// <summary>What of the history the host has not confirmed; none when it knows all.</summary>
    private string? UnsentHistory
    {
        get => questSetData.UnsentHistories.GetValueOrDefault(Server.playFabID);
        set
        {
            if (value is null) questSetData.UnsentHistories.Remove(Server.playFabID);
            else questSetData.UnsentHistories[Server.playFabID] = value;
        }
    }

    /// <summary>For developers.</summary>
    public void AddCheatCups() => AddCups(150, "Cheat", null);

    private void AddCups(int cups, string source, Action<bool>? onComplete)
    {
        changes++;
        questSetData.Unsent.Add(new Booking(Guid.NewGuid().ToString("N"), cups, source, Server.playFabID));
        InstancesManager.SaveSoon();
        Log.Info($"Add cups: {cups}");
        SendUnsent(onComplete);
    }

    /// <summary>Tells the host what was taken, once the save holds it: what the host knows as taken is never given again.</summary>
    public void SendChanges()
    {
        changes++;
        UnsentHistory = SerializeHistory();
        InstancesManager.Save(false);
        SendUnsent(null);
    }

    /// <summary>Sends what waits, one after the other: of two histories the later has to arrive last.</summary>
    private void SendUnsent(Action<bool>? onComplete)
    {
        if (onComplete is not null) listeners.Add(onComplete);
        if (isSending) return;
        isSending = true;
        SendNext();
    }

    private void SendNext()
    {
        if (!Server.Logged) EndSending(false);
        else if (questSetData.Unsent.Find(static booking => booking.IsOf(Server.playFabID)) is { } next) Send(next);
        else if (UnsentHistory is { } history) SendHistory(history);
        else EndSending(true);
    }

    private void EndSending(bool sent)
    {
        isSending = false;
        failures = sent ? 0 : failures + 1;
        if (!sent) TryAgain();
        var told = listeners.ToArray();
        listeners.Clear();
        foreach (var listener in told) listener(sent);
    }

    /// <summary>Sends what is waiting again after a while, unless the tournament has ended by then.</summary>
    private void TryAgain()
    {
        if (triesAgain) return;
        triesAgain = true;
        InstancesManager.ExecuteMethodDelayed(failures == 1 ? Randomizer.GetRandValue(1f, 5f) : TryAgainSeconds, () =>
        {
            triesAgain = false;
            if (!disposed && IsTournamentActive) SendUnsent(null);
        });
    }

    private void Send(Booking booking)
    {
        var data = new PersonalRatingData { Rating = booking.Cups, Data = UnsentHistory, MaxTaskInstanceID = curMaxTaskInstanceID, Booking = booking.Name };
        ServiceClient.Ask(new AddPersonalGuildRatingWithData(data), response =>
        {
            if (disposed) return;
            questSetData.Unsent.Remove(booking);
            if (UnsentHistory == data.Data) UnsentHistory = null;
            if (response.GuildRating != -1) GuildsController.Instance.CurrentGuildRating = response.GuildRating;
            if (response.PersonalRating != -1) PersonalCups = response.PersonalRating;
            Analytics.SendEvent("GuildTasks:CupsIncome", ("count", booking.Cups), ("total", response.PersonalRating), ("source", booking.Source));
            GameController.Instance.Notify(booking.Cups, GameController.EventType.TournamentPointsChanged);
            InstancesManager.SaveSoon();
            SendNext();
        }, error =>
        {
            if (disposed) return;
            Log.Info($"Failed to add personal rating: {error.Report}");
            if (IsForGood(error))
            {
                questSetData.Unsent.Remove(booking);
                SendNext();
                return;
            }
            Analytics.SendEvent("GuildTasks:CupsIncomeFailed");
            EndSending(false);
        });
    }

    private void SendHistory(string history) => ServiceClient.Ask(new SetPersonalGuildRatingData(history), _ =>
    {
        if (disposed) return;
        if (UnsentHistory == history) UnsentHistory = null;
        SendNext();
    }, error =>
    {
        if (disposed) return;
        Log.Info($"Failed to send tournament data: {error.Report}");
        if (IsForGood(error))
        {
            UnsentHistory = null;
            SendNext();
        }
        else EndSending(false);
    });

    /// <summary>The host will never take it, however often it is sent.</summary>
    private static bool IsForGood(BackEndError error) => error.Code is BackEndCode.FunctionFailed or BackEndCode.NotAllowed or BackEndCode.InvalidRequest;

    public void SendMaxTaskInstanceID() => SendMaxTaskInstanceID(static () => { });

    private void SendMaxTaskInstanceID(Action onComplete)
    {
        if (!Server.Logged || curMaxTaskInstanceID == 0) onComplete();
        else
        {
            ServiceClient.Ask(new SetPersonalGuildRatingMTIID(curMaxTaskInstanceID), _ => onComplete(), error =>
            {
                Log.Info($"Failed to send max task instance id: {error.Report}");
                onComplete();
            });
        }
    }

    /// <summary>Any player's record; none when it cannot be had.</summary>
    /// <returns>Closes the request; none without a login.</returns>
    public object? GetCups(string playerID, Action<PersonalRatingData?> onComplete)
    {
        if (!Server.Logged) return null;
        var handle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(new GetPlayerGuildRating(playerID), Answer, error =>
        {
            Log.Info($"Failed to get player rating data:{error.Report}");
            Answer(null);
        });
        return handle;

        void Answer(PersonalRatingData? data)
        {
            if (!GlobalHandles.IsHandleActive(handle)) return;
            GlobalHandles.CloseHandle(handle);
            onComplete(data);
        }
    }

    /// <summary>Reads the player's record, once the host knows all that belongs into it.</summary>
    private void GetPersonalCups() => SendUnsent(sent =>
    {
        if (disposed) return;
        var before = changes;
        if (!sent || !Server.Logged)
        {
            Fail();
            return;
        }
        GetCups(Server.playFabID, data =>
        {
            if (disposed) return;
            if (changes != before) GetPersonalCups();  // the answer does not know of it yet
            else if (data is null || ReadHistory(data.Data) is not { } history) Fail();
            else
            {
                (questHistory, curMaxTaskInstanceID) = (history, data.MaxTaskInstanceID);
                PersonalCups = data.Rating;
                InitQuestsSet();
            }
        });
    });

    private string SerializeHistory() => Zip.CompressToString(Serialization.Serialize(questHistory));

    /// <summary>Compressed or plain; none when it cannot be read.</summary>
    private static QuestSetHistoryData? ReadHistory(string? text)
    {
        if (string.IsNullOrEmpty(text)) return new();
        try
        {
            return Stored.Outside.Read<QuestSetHistoryData>(text.StartsWith('{') ? text : Zip.Decompress(text)) ?? new();
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidDataException)
        {
            Log.Info($"Failed to deserialize tasks history from zip: {e.Message}");
            return null;
        }
    }
}

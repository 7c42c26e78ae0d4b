using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Services;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <content>Cups and history, which the host keeps. What it has not confirmed waits in the save, and is sent until it is or the tournament ends.</content>
public sealed partial class QuestSetController
{
    private static PlayfabController Server => PlayfabController.Instance;

    /// <summary>Something waits for the host to come back.</summary>
    private bool triesAgain;

    /// <summary>For developers.</summary>
    public void AddCheatCups() => AddCups(150, "Cheat", null);

    private void AddCups(int cups, string source, Action<bool>? onComplete)
    {
        var booking = new Booking(Guid.NewGuid().ToString("N"), cups, source);
        questSetData.Unsent.Add(booking);
        InstancesManager.SaveSoon();
        Log.Info($"Add cups: {cups}");
        if (Server.Logged) Send(booking, retry: true, Tell);
        else Tell(false);

        void Tell(bool booked)
        {
            onComplete?.Invoke(booked);
            if (!booked) TryAgain();
            else if (triesAgain) SendUnsent(static _ => { });  // the host is back
        }
    }

    /// <summary>Sends what is waiting again after a while, unless the tournament has ended by then.</summary>
    private void TryAgain()
    {
        if (triesAgain) return;
        triesAgain = true;
        InstancesManager.ExecuteMethodDelayed(TryAgainSeconds, () =>
        {
            triesAgain = false;
            if (disposed || !IsTournamentActive) return;
            if (!Server.Logged) TryAgain();
            else SendUnsent(sent =>
            {
                if (!sent) TryAgain();
            });
        });
    }

    /// <param name="retry">Whether a failed call is made once more, some seconds later.</param>
    private void Send(Booking booking, bool retry, Action<bool>? onComplete)
    {
        var data = new PersonalRatingData { Rating = booking.Cups, Data = questSetData.UnsentHistory, MaxTaskInstanceID = curMaxTaskInstanceID, Booking = booking.Name };
        var before = PersonalCups;
        ServiceClient.Ask(new AddPersonalGuildRatingWithData(data), response =>
        {
            if (disposed) return;
            var isNews = questSetData.Unsent.Remove(booking);  // it may have been sent twice
            if (questSetData.UnsentHistory == data.Data) questSetData.UnsentHistory = null;
            if (response.GuildRating != -1) GuildsController.Instance.CurrentGuildRating = response.GuildRating;
            // Answers can cross each other; of two, the greater is the later.
            if (response.PersonalRating != -1) PersonalCups = PersonalCups == before ? response.PersonalRating : Math.Max(PersonalCups, response.PersonalRating);
            if (isNews)
            {
                Analytics.SendEvent("GuildTasks:CupsIncome", ("count", booking.Cups), ("total", response.PersonalRating), ("source", booking.Source));
                GameController.Instance.Notify(booking.Cups, GameController.EventType.TournamentPointsChanged);
            }
            InstancesManager.SaveSoon();
            onComplete?.Invoke(true);
        }, error =>
        {
            if (disposed) return;
            Log.Info($"Failed to add personal rating: {error.Report}");
            if (error.Code is BackEndCode.FunctionFailed or BackEndCode.NotAllowed or BackEndCode.InvalidRequest)
            {
                questSetData.Unsent.Remove(booking);  // it will never be taken
                onComplete?.Invoke(false);
                return;
            }
            Analytics.SendEvent("GuildTasks:CupsIncomeFailed");
            if (!retry) onComplete?.Invoke(false);
            else
            {
                InstancesManager.ExecuteMethodDelayed(Randomizer.GetRandValue(1f, 5f), () =>
                {
                    if (!disposed) Send(booking, retry: false, onComplete);
                });
            }
        });
    }

    private void SendUnsent(Action<bool> onComplete)
    {
        if (questSetData.Unsent.FirstOrDefault() is { } booking)
        {
            Send(booking, retry: false, _ =>
            {
                if (questSetData.Unsent.Contains(booking)) onComplete(false);
                else SendUnsent(onComplete);
            });
        }
        else if (questSetData.UnsentHistory is { } history) SendHistory(history, onComplete);
        else onComplete(true);
    }

    /// <summary>Tells the host what was taken, once the save holds it: what the host knows as taken is never given again.</summary>
    public void SendChanges()
    {
        questSetData.UnsentHistory = SerializeHistory();
        InstancesManager.Save(false);
        if (!Server.Logged)
        {
            TryAgain();
            return;
        }
        InputHelper.ShowActivityView(this);
        SendHistory(questSetData.UnsentHistory, sent =>
        {
            InputHelper.HideActivityView(this);
            if (!sent) TryAgain();
        });
    }

    private void SendHistory(string history, Action<bool> onComplete) => ServiceClient.Ask(new SetPersonalGuildRatingData(history), _ =>
    {
        if (questSetData.UnsentHistory == history) questSetData.UnsentHistory = null;
        onComplete(true);
    }, error =>
    {
        Log.Info($"Failed to send tournament data: {error.Report}");
        onComplete(false);
    });

    public void SendMaxTaskInstanceID()
    {
        InputHelper.ShowActivityView(this);
        SendMaxTaskInstanceID(() => InputHelper.HideActivityView(this));
    }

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

    private void GetPersonalCups() => GetCups(Server.playFabID, data =>
    {
        if (disposed) return;
        if (data is null || ReadHistory(data.Data) is not { } history)
        {
            Fail();
            return;
        }
        (questHistory, curMaxTaskInstanceID) = (history, data.MaxTaskInstanceID);
        PersonalCups = data.Rating;
        InitQuestsSet();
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

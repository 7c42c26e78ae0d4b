/*
 * Keeps the player's inbox. CheckMessages gets containers from the host, opens the new ones,
 * groups friend requests, saves, has the host forget them and goes on to CheckNews, which loads
 * the latest news into the same list. Both insert through AddMessage, which puts the newer before
 * the older. The saved ids in Received keep a container that is sent twice from being opened
 * twice, and Player.LastNewsTicks marks how far the news has been read.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Newtonsoft.Json;

[assembly: TypeTag("GuildMessages", typeof(List<Larkmoor.Guilds.GuildMessage>))]

namespace Larkmoor.Guilds;

/// <content>The inbox: what the host, the news and the tournaments have to say, newest first.</content>
public sealed partial class GuildsController
{
    private const int LatestNews = 4;

    private List<GuildMessage>? guildMessages;

    public List<GuildMessage> GuildMessages => guildMessages ??= CurrentGameState.Instance.GenericDataStorage.GetSafeData("GuildMessages", static () => new List<GuildMessage>());

    /// <summary>Brings what is new. The host forgets a message only when it has been saved here.</summary>
    public void CheckMessages(Action? onSuccess, Action<string>? onFail)
    {
        if (!Server.Logged)
        {
            onFail?.Invoke("Not logged");
            return;
        }
        Call(new CheckMessagesAzure(), messages =>
        {
            var received = Received;
            // The filter is evaluated during the loop, so it also sees ids added a moment ago: a
            // container that stands twice in one answer is opened once. A ToList here would lose
            // that.
            foreach (var container in messages.Where(container => !received.Contains(container.ID.ToString(CultureInfo.InvariantCulture))))
            {
                if (Open(container) is { } message) AddMessage(message, withoutPopup: false);
                // Noted even when Open gave nothing, so a corrupted letter is not tried again and
                // a silent gift is not processed again.
                received.Add(container.ID.ToString(CultureInfo.InvariantCulture));
            }
            GroupFriendRequests();
            Guard.Each(OnMessagesChanged);
            // Sends the ids of the whole answer, old ones too, so a request to forget that failed
            // before is repeated.
            Forget(messages.ConvertAll(static container => container.ID));
            CheckNews(onSuccess, onFail);
        }, onFail);
    }

    /// <summary>The ids of what the host has not yet forgotten: it may send them again. Another host gives its letters the same ones.</summary>
    private static List<string> Received => CurrentGameState.Instance.GenericDataStorage.GetSafeData("ReceivedMessages" + Server.playFabID, static () => new List<string>());

    private static void Forget(List<long> ids)
    {
        if (ids.Count == 0) return;
        InstancesManager.Save(false);
        // The ids leave Received only when the host has confirmed; after a failure they stay and
        // still hold back the same letters.
        ServiceClient.Ask(new ForgetMessages(ids), _ => Received.RemoveAll(id => ids.Exists(forgotten => id == forgotten.ToString(CultureInfo.InvariantCulture))));
    }

    /// <summary>
    /// Null means that there is nothing to show: an unknown type, unreadable text or a silent gift.
    /// </summary>
    private static GuildMessage? Open(GuildMessageContainer container)
    {
        try
        {
            switch (container.MessageType)
            {
                case nameof(InviteGuildMessage): return Stored.Outside.Read<InviteGuildMessage>(container.GuildMessageString);
                case nameof(KickGuildMessage): return Stored.Outside.Read<KickGuildMessage>(container.GuildMessageString);
                case nameof(JoinRequestGuildMessage): return Stored.Outside.Read<JoinRequestGuildMessage>(container.GuildMessageString);
                case nameof(FriendRequestMessage): return Stored.Outside.Read<FriendRequestMessage>(container.GuildMessageString);
                case nameof(PromocodeGuildMessage):
                    var gift = Stored.Outside.Read<PromocodeGuildMessage>(container.GuildMessageString);
                    // A silent gift is processed on the spot and leaves no letter; any other goes
                    // to the inbox with its code unprocessed.
                    if (gift is not { Silent: true }) return gift;
                    new PromoCodeProcessor().ProcessPromoCode(gift.Promocode, static (code, data) => GameController.Instance.ProcessPromoCode(code, data, isManual: false, silent: true));
                    return null;
                case nameof(LeaderboardTopMessage):
                    if (Stored.Outside.Read<LeaderboardTopMessage>(container.GuildMessageString) is not { } won) return null;
                    // "Harbour_Leaderboard_Daily" becomes "Harbour", the key for the location's
                    // model below. A name without "_Daily" is reported as weekly.
                    var location = won.LeaderboardName.Replace("_Leaderboard", "").Replace("_Daily", "").Replace("_Weekly", "");
                    Analytics.SendEvent("TopLocationReward", ("Type", won.LeaderboardName.Contains("_Daily", StringComparison.Ordinal) ? "Daily" : "Weekly"), ("Location", location),
                        ("Score", CurrentGameState.Instance.GetModel<LocationModel>("Locations." + location)?.HOData.Points ?? 0));
                    return won;
                default: return null;
            }
        }
        catch (JsonException e)
        {
            Log.Info($"Corrupted message: {container.GuildMessageString}");
            Log.Info($"Failed to deserialize message{e.Message}");
            return null;
        }
    }

    /// <summary>The messages for the player to read: from now on none is unseen. Those that are too old are dropped.</summary>
    public List<GuildMessage> GetMessages()
    {
        HasUnseenMessages = false;
        var lifetime = GameController.Instance.GameSettings!.MessagesLifetime;
        GuildMessages.RemoveAll(message => !message.IsAlive(lifetime));
        return GuildMessages;
    }

    public void AddMessage(GuildMessage message, bool withoutPopup)
    {
        if (!withoutPopup) HasUnseenMessages = true;
        // Looks for the first strictly older message, so one of equal date goes behind those
        // already there: with days 9, 7, 5 a new 7 lands at index 2. With none older it goes to
        // the end.
        var older = GuildMessages.FindIndex(other => other.Date < message.Date);
        GuildMessages.Insert(older < 0 ? GuildMessages.Count : older, message);
    }

    public void RemoveMessage(GuildMessage message) => GuildMessages.Remove(message);

    /// <summary>Several who ask to be friends, one after another, become one line.</summary>
    public void GroupFriendRequests()
    {
        try
        {
            for (var i = 0; i < GuildMessages.Count; i++)
            {
                // Only neighbours are joined; a letter of another kind between two requests keeps
                // them apart.
                var run = GuildMessages.Skip(i).TakeWhile(static message => message is FriendRequestMessage).Cast<FriendRequestMessage>().ToList();
                if (run.Count < 2) continue;
                // A grouped line keeps its number in DisplayName: a line of "3" and two single
                // requests make 5. The sum is taken before anything is removed, so a number that
                // can't be read leaves this run as it was.
                var count = run.Sum(static request => request.Grouped ? int.Parse(request.DisplayName, CultureInfo.InvariantCulture) : 1);
                GuildMessages.RemoveRange(i, run.Count);
                // Takes the date of the first and so newest of the run, which keeps the inbox in
                // order.
                GuildMessages.Insert(i, new FriendRequestMessage { Grouped = true, DisplayName = count.ToString(CultureInfo.InvariantCulture), Date = run[0].Date });
            }
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            Log.Error($"Failed to group invite requests {e.Message}");
        }
    }

    /// <summary>Brings the latest news that the player has not had.</summary>
    public void CheckNews(Action? onSuccess, Action<string>? onFail)
    {
        if (!Extensions.CheckInternet())
        {
            onFail?.Invoke("No internet");
            return;
        }
        AzureManager.Instance.GetNewsIndex(index =>
        {
            if (disposed) return;
            // Cuts to the last four first and then drops those already read, so older unread news
            // is passed over.
            var fresh = index.TakeLast(LatestNews).Where(stamp => stamp > Player.LastNewsTicks).ToList();
            if (fresh.Count == 0)
            {
                onSuccess?.Invoke();
                return;
            }
            // Shared by all the callbacks below: waiting counts the texts still to come, and
            // failed lets onFail run only once.
            var (waiting, failed) = (fresh.Count, false);
            foreach (var stamp in fresh)
            {
                AzureManager.Instance.LoadNews(stamp, text =>
                {
                    // After one failure the texts that still come are ignored, so LastNewsTicks
                    // does not move and onSuccess is not called.
                    if (failed || disposed) return;
                    try
                    {
                        if (Stored.Outside.Read<NewsGuildMessage>(text) is { } news)
                        {
                            news.Date = new DateTime(stamp, DateTimeKind.Utc);
                            AddMessage(news, withoutPopup: false);
                            Guard.Each(OnMessagesChanged);
                        }
                    }
                    catch (JsonException e)
                    {
                        Log.Error($"Failed to deserialize news: {e.Message}");  // it will not get better: it counts as read
                    }
                    if (--waiting > 0) return;
                    // Moved only when the last text has been dealt with. The index can't be empty
                    // here, since fresh was taken from it.
                    Player.LastNewsTicks = index[^1];
                    onSuccess?.Invoke();
                }, () =>
                {
                    if (failed) return;
                    failed = true;
                    onFail?.Invoke("Load news error");
                });
            }
        }, () => onFail?.Invoke("Check azure news fail"));
    }
}

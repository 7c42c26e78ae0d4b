using System.Globalization;
using System.Web;
using Larkmoor.Avatars;
using Larkmoor.Services;
using Newtonsoft.Json;
using HttpStatusCode = System.Net.HttpStatusCode;

namespace Larkmoor.BackEnd;

/// <summary>
/// The game's only way to what lies in the cloud as whole files: saves, avatars, promo codes, news. Each callback comes once, in a later frame;
/// nothing is tried again here.
/// </summary>
public sealed partial class AzureManager : MonoBehaviourEx
{
    private const string saveBlobName = "game.sav", avatarContainerName = "avatars", promoCodeContainerName = "promocodes", newsContainerName = "news",
        newsListName = "index", dataContainerName = "data", tournamentDatesName = "tournament_dates.txt";
    private const string PlainText = "text/plain; charset=UTF-8";

    private static AzureManager? instance;

    /// <summary>Lives from the first use until the program ends.</summary>
    public static AzureManager Instance
    {
        get
        {
            if (instance.Exists) return instance;
            var own = new SceneObject("AzureManager");
            own.SurviveSceneLoads();
            return instance = own.Add<AzureManager>();
        }
    }

    private static string playerContainerName => PlayfabController.Instance.playFabID.ToLowerInvariant();

    /// <summary>Forgets which player's containers are open; the next game may be another's.</summary>
    public static void Dispose()
    {
        if (instance.Exists) instance.InternalDispose();
    }

    public void Init() => InternalDispose();

    /// <summary>Uploads the save file as it is on the disk.</summary>
    /// <param name="version">The numbers that are kept beside it.</param>
    public void SendSave(Action<bool> onComplete, Dictionary<string, string>? version = null)
    {
        if (!containerCreated) access = null;  // opening the storage makes the player's container
        var container = playerContainerName;  // by the time that the storage opens, another player may have logged in
        StartRoutine(WithAccess(opened =>
        {
            if (!(containerCreated = opened) || InstancesManager.PlayersManager.GetSaveData() is not { } save)
            {
                onComplete(false);
                return;
            }
            Ask(container, saveBlobName, Put(save, "application/zip", version), reply =>
            {
                onComplete(reply.Status == HttpStatusCode.Created);
                InstancesManager.UnloadResources();
            });
        }));
    }

    /// <summary>Puts the cloud's save in the place of the device's, and tells its size. An empty one changes nothing.</summary>
    /// <param name="accept">Looks at it before; false leaves the device's where it is.</param>
    public void GetSave(Action<bool, int> onComplete, Predicate<byte[]>? accept = null) => GetSaveData(data =>
    {
        if (data is null) onComplete(false, 0);
        else onComplete(data.Length == 0 || accept?.Invoke(data) is not false && InstancesManager.PlayersManager.ReplaceSaveFromData(data), data.Length);
    });

    /// <summary>The cloud's save; none when it cannot be had.</summary>
    public void GetSaveData(Action<byte[]?> onComplete) => Ask(playerContainerName, saveBlobName, Get, reply =>
    {
        var found = reply.Status == HttpStatusCode.OK;
        Log.Info(found ? "Save retrieved from azure" : $"Save failed to retrieve from azure: {reply.Error}({reply.Status})");
        onComplete(found ? reply.Body : null);
    });

    /// <summary>The numbers that are kept beside the cloud's save.</summary>
    public void GetSaveVersion(Action<HttpStatusCode, Dictionary<string, string>?> onComplete) =>
        Ask(playerContainerName, saveBlobName, GetProperties, reply => onComplete(reply.Status, reply.Metadata));

    public void SendSaveVersion(Dictionary<string, string> version, Action<bool> onComplete) =>
        Ask(playerContainerName, saveBlobName, SetMetadata(version), reply => onComplete(reply.Status == HttpStatusCode.OK));

    /// <summary>Has the store keep the save as it is now, whatever replaces it.</summary>
    public void CreateSaveSnapshot(Action<bool> onComplete) =>
        Ask(playerContainerName, saveBlobName, Snapshot, reply => onComplete(reply.Status == HttpStatusCode.Created));

    public void GetSaveModifiedTime(Action<bool, DateTime>? onComplete)
    {
        if (onComplete is null) return;
        Ask(playerContainerName, saveBlobName, GetProperties, reply =>
        {
            var known = DateTime.TryParseExact(reply.Modified, TimeService.DefaultCulture.DateTimeFormat.RFC1123Pattern, TimeService.DefaultCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date);
            if (!known && reply.Modified is not null) Log.Info($"Failed to parse save last modified date:{reply.Modified}");
            onComplete(known, date);
        });
    }

    /// <summary>A player's picture; none when there is none.</summary>
    public void GetAvatarFromHash(string hash, Action<Texture?> onComplete) => Ask(avatarContainerName, hash + ".jpg", Get, reply =>
        onComplete(reply.Status == HttpStatusCode.OK ? AvatarsController.Decode(reply.Body) : null));

    /// <summary>Uploads a picture unless it is there already, under the name that follows from it. The host takes it from who has published that name.</summary>
    public void SendAvatar(byte[] file, Action<bool>? onComplete)
    {
        var name = Pictures.NameOf(file) + ".jpg";
        Ask(avatarContainerName, name, GetProperties, found =>
        {
            if (found.Status == HttpStatusCode.OK) onComplete?.Invoke(true);
            else Ask(avatarContainerName, name, Put(file, "image/jpeg"), reply => onComplete?.Invoke(reply.Status == HttpStatusCode.Created));
        });
    }

    public void SendPromoCode(string code, PromoCodeProcessor.PromoCodeData record, Action<bool> onComplete) =>
        Ask(promoCodeContainerName, code + ".txt", Put(record.Serialize(), PlainText), reply => onComplete(reply.Status == HttpStatusCode.Created));

    /// <summary>A code's metadata and text; none of them when there is no such code.</summary>
    public void GetPromoCode(string code, Action<Dictionary<string, string>?, string?>? onComplete)
    {
        if (onComplete is null) return;
        Ask(promoCodeContainerName, code + ".txt", Get, reply =>
        {
            if (reply.Status != HttpStatusCode.OK) onComplete(null, null);
            else Ask(promoCodeContainerName, code + ".txt", GetProperties, properties => onComplete(properties.Metadata, reply.Text));
        });
    }

    /// <summary>Changes what is noted of a promo code. The back end does it, since players may only use codes up.</summary>
    public void UpdatePromoCode(string code, Dictionary<string, string> data, Action<bool> onComplete) =>
        ServiceClient.Ask(new UpdatePromoCode(code, data), _ => onComplete(true), _ => onComplete(false));

    public void DeletePromoCode(string code) => ServiceClient.Ask(new DeletePromoCode(code));

    /// <summary>Asks for the times at which news appeared, in ticks.</summary>
    public void GetNewsIndex(Action<List<long>> onComplete, Action? onError) => Ask(newsContainerName, newsListName, Get, reply =>
    {
        var (index, error) = ((List<long>?)null, reply.Error);
        try
        {
            if (reply.Status == HttpStatusCode.OK) index = Stored.Outside.Read<List<long>>(reply.Text);
        }
        catch (JsonException e)
        {
            error = e.Message;
        }
        if (index is not null)
        {
            onComplete(index);
            return;
        }
        Log.Info($"Error in GetNewsIndex: {error}");
        onError?.Invoke();
    });

    public void LoadNews(long ticks, Action<string> onComplete, Action? onError) => Ask(newsContainerName, Number(ticks), Get, reply =>
    {
        if (reply.Status == HttpStatusCode.OK)
        {
            onComplete(reply.Text);
            return;
        }
        Log.Info($"Error load news {reply.Error}");
        onError?.Invoke();
    });

    /// <summary>Publishes news, and gives the index that will then hold.</summary>
    public NewsIndex AddNews(NewsIndex oldIndex, string text, DateTime date, Action? onComplete)
    {
        var index = new NewsIndex { News = [.. oldIndex.News, new NewsItem { Tics = date.Ticks, NewsJson = text }] };
        Ask(newsContainerName, Number(date.Ticks), Put(text, PlainText), added =>
        {
            if (added.Status != HttpStatusCode.Created)
            {
                Log.Error("News did not created");
                return;
            }
            Log.Info("News file added");
            Ask(newsContainerName, newsListName, Put(Serialization.Serialize(index.News.Select(static n => n.Tics).ToList()), PlainText), reply =>
            {
                if (reply.Status != HttpStatusCode.Created)
                {
                    Log.Error("News index upload error");
                    return;
                }
                Log.Info("News index updated");
                onComplete?.Invoke();
            });
        });
        return index;
    }

    /// <summary>The calendar of tournaments; none when it cannot be had.</summary>
    public void GetTournamentDates(Action<string?> onComplete)
    {
        StartRoutine(TimeService.WhenSet(() => Ask(dataContainerName, tournamentDatesName, Get, reply =>
        {
            if (reply.Status == HttpStatusCode.OK)
            {
                onComplete(reply.Text);
                return;
            }
            Log.Info($"Failed to load tournament dates:{reply.Error}, code: {reply.Status}. Trying fallback.");
            StartRoutine(TimeService.WhenSet(() => Function("GetTournamentDates").Completed += request =>
            {
                if (request.Error != WebError.None) Log.Info($"Failed to get tournament dates from function: {request.ErrorText}");
                onComplete(request.Error == WebError.None ? request.Text : null);
            }));
        })));
    }

    /// <summary>A text in the device's language; empty when it cannot be had.</summary>
    public static void Translate(string text, Action<string> onComplete) =>
        Function("TranslateText", $"&text={HttpUtility.UrlEncode(text)}&loc={AndroidNativeAPI.getCurrentLanguage()}").Completed +=
            request => Guard.Run(() => onComplete(request.Error == WebError.None ? request.Text : ""));

    /// <summary>Calls one of the game's functions that need no login.</summary>
    public static WebRequest Function(string name, string query = "")
    {
        var addresses = ServiceClient.Addresses;
        return WebRequest.Get($"{addresses.FunctionsAddress}/api/{name}?code={Uri.EscapeDataString(name == "GetTournamentDates" ? addresses.TournamentsCode : addresses.FunctionsCode)}{query}");
    }

    private static string Number(long value) => value.ToString(CultureInfo.InvariantCulture);
}

public sealed class NewsIndex
{
    public List<NewsItem> News = [];
}

public sealed class NewsItem
{
    /// <summary>When the news appeared, in ticks.</summary>
    public long Tics;
    public string NewsJson = "";
}

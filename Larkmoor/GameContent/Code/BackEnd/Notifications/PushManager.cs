using Larkmoor.Services;
using Newtonsoft.Json.Linq;

namespace Larkmoor.BackEnd;

/// <summary>
/// Notices that call the player back while the window is minimised: those that the game schedules, and those that friends send. The latter wait at the
/// services, where a minimised game fetches them.
/// </summary>
public sealed class PushManager : SceneComponent, ICoreManager
{
    private const double FetchSeconds = 20;
    private const float RetrySeconds = 30;
    private const string SmallIcon = "notify_icon_small", LargeIcon = "app_icon";
    private static readonly Color green = new(0, 1, 0);

    /// <summary>What the game is called at the push service.</summary>
    public string appID = "";

    private readonly HashSet<string> channels = [];

    /// <summary>The notices that were shown since the window was minimised.</summary>
    private readonly List<Push> shown = [];
    private bool initialized, localRegistered, remoteRegistered;
    private string userId = "";
    private DateTime nextFetch;
    private WebRequest? fetching;

    /// <summary>The service knows this device; once.</summary>
    public static event Action? OnRegistered;

    /// <summary>The player came back after a friend's notice; what belongs to it.</summary>
    public static event Action<Dictionary<string, object>>? OnNotificationDataReceived;

    public bool Initialized => initialized && localRegistered && remoteRegistered;

    /// <summary>The service's name for this device; empty until it is known there.</summary>
    public string UserID => userId;

    private static bool MayNotify => InstancesManager.Settings.useNotifications;

    public bool Init()
    {
        if (initialized) return true;
        Device.Paused += OnPaused;
        Device.Asleep += Fetch;
        OptionsData.NotificationsSwitched += Switch;
        localRegistered = true;  // a desktop asks nobody
        Log.Info("Local notifications authorization finished: Allowed");
        StartRoutine(Register());
        return initialized = true;
    }

    /// <summary>Makes friends' notices for this player come to this device.</summary>
    public void SetExternalID(string id)
    {
        if (remoteRegistered) ServiceClient.Ask(new SetPushOwner(userId, id), _ => Switch(OptionsData.Instance.NotificationEnabled));
    }

    public void BlockRemoteNotifications() => Switch(false);
    public void UnBlockRemoteNotifications() => Switch(true);

    public void SendRemoteNotification(string channelID, string targetUserID, string title, string text, bool useBigPicture, bool useBackground, Color titleColor, Color textColor,
        Action<string>? onComplete = null, Action<string>? onFail = null) =>
        SendRemoteNotification(channelID, [targetUserID], title, text, useBigPicture, useBackground, titleColor, textColor, onComplete, onFail);

    /// <summary>Sends a notice to other players, by their ids. The service delivers it to friends only.</summary>
    public void SendRemoteNotification(string channelID, List<string> targetUserIDs, string? title, string? text, bool useBigPicture, bool useBackground, Color titleColor, Color textColor,
        Action<string>? onComplete = null, Action<string>? onFail = null)
    {
        if (!MayNotify || !remoteRegistered) return;
        var push = new JObject
        {
            ["existing_android_channel_id"] = channelID,
            ["contents"] = new JObject { ["en"] = text ?? "" },
            ["headings"] = new JObject { ["en"] = title ?? "" },
            ["small_icon"] = SmallIcon,
            ["large_icon"] = LargeIcon,
            ["android_sound"] = "notification",
        };
        if (useBackground)
        {
            push["android_background_layout"] = new JObject { ["image"] = "notification_background", ["headings_color"] = Hex(titleColor), ["contents_color"] = Hex(textColor) };
        }
        else if (useBigPicture) push["big_picture"] = "big_picture";
        push["include_external_user_ids"] = new JArray(targetUserIDs);
        push["app_id"] = appID;
        var services = ServiceClient.Addresses;
        ServiceClient.PostForm($"{services.FunctionsAddress}/api/SendPush?code={Uri.EscapeDataString(services.FunctionsCode)}", push.ToString(Newtonsoft.Json.Formatting.None)).Completed += request =>
        {
            if (request.Error != WebError.None)
            {
                Log.Info($"Push send failure: {request.ErrorText}");
                onFail?.Invoke(request.ErrorText);
                return;
            }
            Log.Info("Push sent");
            onComplete?.Invoke("");
        };

        static string Hex(Color color) => $"FF{Byte(color.R):X2}{Byte(color.G):X2}{Byte(color.B):X2}";
        static int Byte(float part) => (int)MathF.Round(Math.Clamp(part, 0, 1) * 255);
    }

    /// <remarks>A desktop has one look and sound for all notices, so only the id counts here.</remarks>
    public void CreateNotificationChannel(string id, string name, string description, int importance, bool lights, bool vibrate) => channels.Add(id);
    public void DeleteNotificationChannel(string id) => channels.Remove(id);

    public void SendNotification(string channel, string group, double delay, string title, string message) => SendNotification(channel, group, delay, title, message, green, LargeIcon);

    /// <summary>Schedules a notice. It is dropped when its channel is switched off or unknown.</summary>
    /// <param name="delay">Seconds from now.</param>
    public void SendNotification(string channel, string group, double delay, string title, string message, Color color, string bigIcon)
    {
        if (!MayNotify || delay <= 0 || !localRegistered || !channels.Contains(channel) || !NotificationChannel.Allows(channel)) return;
        Notices.Schedule(delay, new Notice(title, message));
    }

    public void CancelAllNotifications()
    {
        if (localRegistered) Notices.CancelAll();
    }

    protected override void WhenDestroyed()
    {
        Device.Paused -= OnPaused;
        Device.Asleep -= Fetch;
        OptionsData.NotificationsSwitched -= Switch;
    }

    private void Switch(bool on)
    {
        if (remoteRegistered) ServiceClient.Ask(new SwitchPushes(on));
    }

    private IEnumerator<Wait> Register()
    {
        while (!remoteRegistered)
        {
            while (!PlayfabController.IsExists || !PlayfabController.Instance.Logged) yield return Wait.NextFrame;
            var asked = true;
            ServiceClient.Ask(new RegisterForPushes(OptionsData.Instance.NotificationEnabled), device =>
            {
                (userId, remoteRegistered, asked) = (device.Id, true, false);
            }, _ => asked = false);
            while (asked) yield return Wait.NextFrame;
            if (!remoteRegistered) yield return Wait.RealSeconds(RetrySeconds);
        }
        // The token lets whoever reads it fetch the player's notices.
        Log.Info($"Remote notifications: subscribed, with a token: {userId.Length > 0}");
        Guard.Each(OnRegistered);
    }

    private void OnPaused(bool pause)
    {
        nextFetch = Device.UtcNow.AddSeconds(FetchSeconds);
        if (pause || shown.Count == 0) return;
        var last = shown[^1];
        shown.Clear();
        Log.Info("OnNotificationOpened");
        var data = new Dictionary<string, object> { ["channel"] = last.Channel, ["sender"] = last.Sender };
        foreach (var (key, value) in data) Log.Info($"Push data: {key} {value}");
        Guard.Each(OnNotificationDataReceived, data);
    }

    /// <summary>Asks for friends' notices now and then while the window is minimised and no frame runs.</summary>
    private void Fetch()
    {
        fetching?.TakeAnswer();
        if (Device.UtcNow < nextFetch || !remoteRegistered || fetching is not null || !OptionsData.Instance.NotificationEnabled) return;
        nextFetch = Device.UtcNow.AddSeconds(FetchSeconds);
        fetching = ServiceClient.Ask(new FetchPushes(), waiting =>
        {
            fetching = null;
            foreach (var push in waiting.Pushes)
            {
                if (!NotificationChannel.Allows(push.Channel)) continue;
                Notices.Show(new Notice(push.Title, push.Text));
                shown.Add(push);
            }
        }, _ => fetching = null);
    }
}

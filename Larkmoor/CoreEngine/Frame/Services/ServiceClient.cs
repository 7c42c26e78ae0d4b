using Larkmoor.Services;
using Newtonsoft.Json;

namespace Larkmoor.Frame;

/// <summary>
/// The game's way to its online services, always over the web. When no settings file names a host, the game brings its own, which keeps its data
/// beside the player's.
/// </summary>
public static class ServiceClient
{
    private const float RefusalPause = 2;

    private static Task<GameSettings>? finding;
    private static ServicesHost? own;
    private static string? unreadableFile;
    private static string sharedHost = "";
    private static string? accountsOf;

    // Of the account that is logged in.
    private static string? session;
    private static string player = "";
    private static float? refusedAt;

    /// <summary>
    /// The session of whoever is logged in has ended. It is not told again at once: a login that fails leads to calls, which are refused, too, and would
    /// lead to the next one.
    /// </summary>
    public static event Action? SessionRefused;

    /// <summary>How many sessions there have been; a higher number tells that the player has logged in again.</summary>
    public static int Sessions { get; private set; }

    /// <summary>Where everything is.</summary>
    public static GameSettings Addresses
    {
        get
        {
            Prepare();
            return finding!.GetAwaiter().GetResult();
        }
        internal set => finding = value is null ? null : Task.FromResult(value);
    }

    /// <summary>The settings file that names the host which several games share; none while the game has its own.</summary>
    public static string? SharedHostFile
    {
        get
        {
            _ = Addresses;
            return sharedHost.Length > 0 ? SettingsFile : null;
        }
    }

    /// <summary>The name of a preference that belongs to an account. Each host has its own accounts, so each has names of its own.</summary>
    public static string KeyOfHost(string key)
    {
        var host = Addresses;
        return key + (sharedHost.Length == 0 ? "" : accountsOf ??= Recognise(host));
    }

    /// <summary>
    /// The name under which this game knows a shared host: the address at which they first met, since it may move. Its code tells that it is the same, and
    /// that another one, which has come to such an address since, is not.
    /// </summary>
    private static string Recognise(GameSettings host)
    {
        if (host.FunctionsCode.Length == 0) return sharedHost;
        var code = Convert.ToHexString(Passwords.HashOfSecret(host.FunctionsCode));
        var (known, taken) = ($"Host_{code}", $"Host{sharedHost}");
        if (Preferences.Get(known, "") is { Length: > 0 } name) return name;
        name = Preferences.Has(taken) ? $"@{code}" : sharedHost;
        Preferences.Set(known, name);
        Preferences.Set(taken, 1);
        return name;
    }

    /// <summary>The settings file for which they cannot be found; none when all is well. Each time it is read anew, as somebody may have mended it.</summary>
    public static string? FindUnreadableFile()
    {
        if (unreadableFile is not null) finding = null;
        _ = Addresses;
        return unreadableFile;
    }

    /// <summary>A later version of the game has written what the game's own services keep, and they leave it alone.</summary>
    internal static bool HasDataOfLaterVersion => own?.Started.Exception?.InnerException is NotSupportedException;

    /// <summary>Begins to find the services, so that whoever needs them first hardly waits.</summary>
    internal static void Prepare() => finding ??= Task.Run(Find);

    /// <summary>
    /// Calls the back end. One of the two actions hears of the end, in a later frame. A login is what all calls after it are made with.
    /// </summary>
    public static WebRequest Ask<TAnswer>(Call<TAnswer> call, Action<TAnswer>? onAnswer = null, Action<BackEndError>? onError = null) where TAnswer : class
    {
        var asked = WebRequest.PostJson($"{Addresses.ServicesAddress}/service/{call.GetType().Name}", Wire.Write(call), session);
        asked.Completed += request =>
        {
            var (answer, error) = Read<TAnswer>(request);
            if (answer is null)
            {
                if (error!.Code == BackEndCode.NotLoggedIn) TellOfRefusal();
                onError?.Invoke(error);
                return;
            }
            if (answer is Login login) (session, player, Sessions) = (login.Session, login.PlayerId, Sessions + 1);
            onAnswer?.Invoke(answer);
        };
        return asked;
    }

    /// <summary>Runs a function of the game's own. What went wrong inside it is an error, too.</summary>
    public static WebRequest Ask<TAnswer>(Function<TAnswer> function, Action<TAnswer>? onAnswer = null, Action<BackEndError>? onError = null)
    {
        var (name, parameter) = (function.GetType().Name, function.WriteParameter());
        if (function is IScript) return Ask(new RunScript(name, parameter), result => Read(result.Value), onError);
        return Ask(new RunFunction(name, player, parameter), result =>
        {
            if (result.Error is null) Read(result.Value);
            else onError?.Invoke(new BackEndError(BackEndCode.FunctionFailed, result.Error.Message));
        }, onError);

        void Read(string? value)
        {
            TAnswer answer;
            try
            {
                answer = function.ReadAnswer(value);
            }
            catch (System.Text.Json.JsonException e)
            {
                Log.Warn($"The answer of {name} cannot be read: {e.Message}");
                onError?.Invoke(new BackEndError(BackEndCode.NoAnswer, e.Message));
                return;
            }
            onAnswer?.Invoke(answer);
        }
    }

    /// <summary>Posts a form of one field, for those services that speak no JSON; they learn who asks.</summary>
    public static WebRequest PostForm(string address, string field, string value) => WebRequest.PostForm(address, session, (field, value));

    /// <summary>Posts one text as the whole form.</summary>
    public static WebRequest PostForm(string address, string text) => WebRequest.PostForm(address, text, session);
    public static WebRequest Get(string address) => WebRequest.Get(address, session);
    internal static string? Session => session;
    private static string SettingsFile => Path.Combine(App.PersistentFolder, ServiceSettings.OwnFile);

    private static void TellOfRefusal()
    {
        if (Clock.RealTime - refusedAt < RefusalPause) return;
        refusedAt = Clock.RealTime;
        SessionRefused?.Invoke();
    }

    private static (T?, BackEndError?) Read<T>(WebRequest request) where T : class
    {
        try
        {
            return request.Error switch
            {
                WebError.None => Wire.Read<T>(request.Bytes) is { } answer ? (answer, null) : (null, new BackEndError(BackEndCode.NoAnswer, $"{typeof(T).Name}Result is null")),
                WebError.Status when request.Status == 400 && Wire.Read<BackEndError>(request.Bytes) is { } error => (null, error),
                _ => (null, new BackEndError(BackEndCode.NoAnswer, request.ErrorText)),
            };
        }
        catch (System.Text.Json.JsonException)
        {
            return (null, new BackEndError(BackEndCode.NoAnswer, "The answer cannot be read."));
        }
    }

    private static GameSettings? Read(string file, string text)
    {
        try
        {
            return Stored.Outside.Read<GameSettings>(text);
        }
        catch (JsonException e)
        {
            throw new UnreadableSettingsException(file, e);
        }
    }

    private static GameSettings Find()
    {
        var none = new GameSettings();
        unreadableFile = null;
        try
        {
            var file = SettingsFile;
            var text = File.Exists(file) ? File.ReadAllText(file) : "{}";
            var named = Read(file, text) ?? none;
            (sharedHost, accountsOf) = (named.ServicesAddress.Length > 0 ? $"@{named.ServicesAddress}" : "", null);
            if (sharedHost.Length > 0) return named;
            own = ServicesHost.Start(new ServicesOptions
            {
                Folder = Directory.CreateDirectory(Path.Combine(App.PersistentFolder, "Services")).FullName,
                BundlesFolder = Path.Combine(App.DataFolder, "..", "downloads"),
                MailFolder = Outbox.Folder,
                OnMail = static path => MainThread.Post(() => Outbox.ShowArrived(path)),
            });
            own.Clock = static () => Device.UtcNow;
            own.Started.ContinueWith(static end => Log.Error($"The game's own services cannot be used: {end.Exception!.InnerException!.Message}"), TaskContinuationOptions.OnlyOnFaulted);
            JsonConvert.PopulateObject(text, own.Games, Stored.Outside.Settings);
            return own.Games;
        }
        catch (Exception e)
        {
            unreadableFile = (e as UnreadableSettingsException)?.Path;
            ThreadLog.Error($"The online services cannot be found: {e.Message}", e);
            return none;  // every call fails, and the player is told
        }
    }
}

using System.Globalization;
using System.Net;
using System.Text.Json;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Larkmoor.Services;

public sealed record ServicesOptions
{
    /// <summary>Where the database and the settings lie.</summary>
    public required string Folder { get; init; }

    /// <summary>The address at which the host listens; with port 0 a free one is taken.</summary>
    public IPEndPoint Address { get; init; } = new(IPAddress.Loopback, 0);

    /// <summary>How games reach this host, when that is not the address above.</summary>
    public string? PublicName { get; init; }

    /// <summary>What is served under "bundles": a folder for each version, in it one for each platform.</summary>
    public string? BundlesFolder { get; init; }
    public string? MailFolder { get; init; }

    /// <summary>Whether one network address gets only so many new accounts, chat lines and reports. For hosts whose players have different ones.</summary>
    public bool LimitsAddresses { get; init; }

    /// <summary>How often the chat shows its listeners that it is still there.</summary>
    public TimeSpan ChatPings { get; init; } = TimeSpan.FromSeconds(15);

    /// <summary>Hears of each mail's file, on any thread.</summary>
    public Action<string>? OnMail { get; init; }
}

/// <summary>All online services of the game in one place: accounts, records, saves, functions, bundles and the store's page.</summary>
public sealed class ServicesHost : IAsyncDisposable
{
    private readonly ServicesOptions options;
    private readonly HostSettings settings;
    private readonly WebServer server;
    private readonly Task started;
    private readonly Dictionary<string, Func<IQueryCollection, string?>> functions = [];
    private Database? database;
    private BackEnd backEnd = null!;
    private BlobStore blobs = null!;
    private DeveloperPage developers = null!;
    private ChatFunctions chatFunctions = null!;

    /// <summary>The chat's connections, made when the first player wants to talk.</summary>
    private readonly Lazy<RequestDelegate> chat;
    private readonly CancellationTokenSource ending = new();

    private ServicesHost(ServicesOptions options)
    {
        this.options = options;
        settings = HostSettings.Load(Path.Combine(options.Folder, "host.json"));
        server = new WebServer(options.Address, Answer);
        var address = $"http://{options.PublicName ?? options.Address.Address.ToString()}:{server.Port}";
        Games = new GameSettings
        {
            ServicesAddress = address,
            TitleId = settings.TitleId,
            RecoveryMailTemplate = settings.RecoveryMailTemplate,
            FunctionsAddress = address,
            FunctionsCode = settings.FunctionsCode,
            TournamentsCode = settings.TournamentsCode,
            InvitesAddress = $"{address}/i/",
            ChatAddress = $"{address}/chat",
            ChatId = settings.ChatId,
            ChatCodes = settings.ChatCodes,
            Translates = settings.TranslatorAddress.Length > 0,
            BundlesAddress = $"{address}/bundles/",
            StorePage = $"{address}/store",
            DeveloperPage = $"{address}/developer?code={Uri.EscapeDataString(settings.DeveloperCode)}",
        };
        chat = new(() => ChatHub.Build(backEnd.Chat, backEnd.Accounts, options.ChatPings, ending.Token));
        started = Task.Run(Begin);
    }

    /// <summary>Takes calls at once and answers them as soon as everything is open, which does not keep the caller.</summary>
    public static ServicesHost Start(ServicesOptions options) => new(options);

    /// <summary>Ends when calls are answered; fails when that will never be.</summary>
    public Task Started => started;

    /// <summary>What games have to know.</summary>
    public GameSettings Games { get; }
    public ServiceFaults Faults { get; } = new();

    /// <summary>The time that all services go by.</summary>
    public Func<DateTime> Clock { get; set; } = static () => DateTime.UtcNow;

    /// <summary>The number of the newest version in the store; 0 when none was published.</summary>
    public int NewestVersion { get; set; }

    /// <summary>Texts that every player may read.</summary>
    public Dictionary<string, string> TitleData => settings.TitleData;

    /// <summary>Player ids of those who may ban others from the chat and publish news and promo codes.</summary>
    public List<string> Moderators => settings.Moderators;
    public BackEnd BackEnd => backEnd;
    public Database Database => database!;

    public async ValueTask DisposeAsync()
    {
        await started.ContinueWith(static _ => { }, TaskScheduler.Default);
        await ending.CancelAsync();
        await server.DisposeAsync();
        database?.Dispose();
    }

    private async Task Begin()
    {
        DateTime Now() => Clock();
        try
        {
            database = Database.Open(Path.Combine(options.Folder, "services.db"));
        }
        catch
        {
            await server.Start();  // so that games hear at once that nothing can be had here
            throw;
        }
        var signature = new BlobSignature(settings.BlobAccount, settings.BlobKey);
        var isOther = settings.BlobAddress.Length > 0;
        IBlobAccount account = isOther ? new OtherBlobs(settings.BlobAddress, signature, Now) : new OwnBlobs(database, Now);
        backEnd = new BackEnd(database, settings, account, Now, options.OnMail ?? (static _ => { }), options.MailFolder ?? Path.Combine(options.Folder, "Mails"), options.LimitsAddresses);
        backEnd.Accounts.PasswordPage = $"{Games.ServicesAddress}/password";
        blobs = new BlobStore(database, signature, Now);
        var news = new News(account, Now);
        _ = new StorageAccess(backEnd, database, account, signature, isOther ? settings.BlobAddress : $"{Games.ServicesAddress}/blobs", news, Now);
        developers = new DeveloperPage(this, settings, account, news);
        chatFunctions = new ChatFunctions(backEnd.Chat, backEnd.Accounts, settings);
        functions["GetMaxGuildFillness"] = static _ => $"{GuildRegister.Places}";
        functions["GetTournamentDates"] = _ => backEnd.Calendar.Text;
        functions["GetTime"] = _ => Now().Ticks.ToString(CultureInfo.InvariantCulture);
        await server.Start();
    }

    private async Task Answer(HttpContext context)
    {
        try
        {
            if (await Faults.Strike(context)) return;
            if (database is null)
            {
                await Status(context, 503);
                return;
            }
            // Addresses are put together of parts that may each bring a slash.
            var path = string.Join('/', (context.Request.Path.Value ?? "").Split('/', StringSplitOptions.RemoveEmptyEntries));
            var (first, rest) = path.Split('/', 2) is [var head, var tail] ? (head, tail) : (path, "");
            await (first switch
            {
                "service" => Call(context, rest),
                "api" => Function(context, rest),
                "i" => InviteCode(context),
                "chat" => chat.Value(context),
                "blobs" => blobs.Answer(context, EscapedPath(context)),
                "bundles" => SendBundle(context, rest),
                "store" => Store(context, rest),
                "password" => PasswordPage.Answer(context, backEnd.Accounts),
                "developer" => developers.Answer(context),
                _ => Status(context, 404),
            });
        }
        catch (Exception e) when (e is OperationCanceledException or BadHttpRequestException or IOException)
        {
            if (!context.Response.HasStarted) context.Response.StatusCode = e is BadHttpRequestException bad ? bad.StatusCode : 500;
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"{context.Request.Path}: {e}");
            if (!context.Response.HasStarted) context.Response.StatusCode = 500;
        }
    }

    private async Task Call(HttpContext context, string name)
    {
        try
        {
            using var call = await JsonDocument.ParseAsync(context.Request.Body, cancellationToken: context.RequestAborted);
            await WriteJson(context, await backEnd.Answer(name, SessionOf(context), context.From(), call.RootElement));
        }
        catch (Exception e) when (e is RefusedException or JsonException)
        {
            await Refuse(context, e);
        }
    }

    private async Task InviteCode(HttpContext context)
    {
        try
        {
            await backEnd.Friends.Codes.Answer(context, backEnd.Accounts.CallerOf(SessionOf(context), context.From()));
        }
        catch (RefusedException e)
        {
            await Refuse(context, e);
        }
    }

    private static string? SessionOf(HttpContext context) => context.Request.Headers.Authorization.ToString() is ['B', 'e', 'a', 'r', 'e', 'r', ' ', .. var token] ? token : null;

    private static Task Refuse(HttpContext context, Exception e)
    {
        context.Response.StatusCode = 400;
        return WriteJson(context, new BackEndError((e as RefusedException)?.Code ?? BackEndCode.InvalidRequest, e.Message));
    }

    private async Task Function(HttpContext context, string name)
    {
        try
        {
            if (await chatFunctions.Answer(context, name, SessionOf(context)) || await backEnd.Reports.Answer(context, name)) return;
            if (context.Request.Query["code"] != (name == "GetTournamentDates" ? settings.TournamentsCode : settings.FunctionsCode)) await Status(context, 401);
            else if (name == Pushes.FunctionName) await backEnd.Pushes.Answer(context, SessionOf(context));
            else if (functions.TryGetValue(name, out var function) && function(context.Request.Query) is { } answer) await context.Response.WriteAsync(answer);
            else await Status(context, 404);
        }
        catch (RefusedException e)
        {
            await Refuse(context, e);
        }
    }

    private Task SendBundle(HttpContext context, string path)
    {
        if (options.BundlesFolder is null || path.AsSpan().ContainsAny(':', '\\')) return Status(context, 404);  // no bundle's name has them, and on some systems they lead elsewhere
        var (folder, file) = (Path.GetFullPath(options.BundlesFolder), new FileInfo(Path.Combine(options.BundlesFolder, path)));
        if (!file.FullName.StartsWith(Path.TrimEndingDirectorySeparator(folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal) || !file.Exists) return Status(context, 404);
        context.Response.ContentLength = file.Length;
        return context.Response.SendFileAsync(file.FullName, context.RequestAborted);
    }

    private Task Store(HttpContext context, string path)
    {
        if (path == "version") return context.Response.WriteAsync(NewestVersion.ToString(CultureInfo.InvariantCulture));
        return Pages.Write(context, "Larkmoor", NewestVersion == 0 ? "<p>You have the newest version.</p>" : $"<p>The newest version is number {NewestVersion}.</p>");
    }

    private static string EscapedPath(HttpContext context)
    {
        // The server has resolved the path already; what was asked for tells whether a name tried to lead elsewhere.
        var asked = context.Features.Get<IHttpRequestFeature>()!.RawTarget;
        return asked.Split('?')[0].TrimStart('/') is ['b', 'l', 'o', 'b', 's', '/', .. var path] ? path : "..";
    }

    private static Task WriteJson(HttpContext context, object value)
    {
        context.Response.ContentType = "application/json";
        var text = Wire.Write(value);
        context.Response.ContentLength = text.Length;
        return context.Response.Body.WriteAsync(text, context.RequestAborted).AsTask();
    }

    private static Task Status(HttpContext context, int status)
    {
        context.Response.StatusCode = status;
        return Task.CompletedTask;
    }
}

using System.Globalization;
using System.Net.Http.Headers;
using System.Text;
using System.Web;

namespace Engine;

public enum WebError { None, Connection, Status, Processing }

/// <summary>
/// A request that starts at once and whose answer comes on the main thread, at the earliest in the next frame. Whatever goes wrong ends up in
/// <see cref="Error"/>; nothing throws. A server in development can ask for an answer to be held back for some seconds of the game's time, with
/// the header "Held-Back".
/// </summary>
public sealed class WebRequest : Operation
{
    private const int PatienceSeconds = 30;
    private const string Silence = "no answer", HeldBack = "Held-Back";
    private static readonly Dictionary<string, Func<WebCall, WebAnswer?>> served = new(StringComparer.OrdinalIgnoreCase);
    private static readonly List<WebRequest> active = [];

    private readonly string method;
    private readonly Uri? address;
    private readonly string? path;
    private readonly byte[] body;
    private readonly string? bodyKind;
    private readonly string? session;
    private readonly bool chosenToFail;
    private readonly int startedIn = Clock.Frame;
    private readonly float startedAt = Clock.RealTime;
    private readonly CancellationTokenSource stop = new();
    private volatile Outcome? outcome;
    private long bytesSoFar, length;
    private float heldBack;
    private string? text;
    private bool asked;
    private Task? transfer;

    /// <summary>What a transfer came to, handed from its thread to the main one.</summary>
    private sealed record Outcome(int Status, byte[] Bytes, WebError Error = WebError.None, string ErrorText = "");

    [KeepStatics]
    private static class Connections
    {
        internal static readonly HttpClient Client = new(new SocketsHttpHandler { UseCookies = false, PooledConnectionLifetime = TimeSpan.FromMinutes(5) })
        {
            Timeout = Timeout.InfiniteTimeSpan,  // only silence ends a transfer, not its length
        };
    }

    private WebRequest(string method, string url, string? path = null, byte[]? body = null, string? bodyKind = null, string? session = null)
    {
        this.method = method;
        this.session = session;
        this.path = path;
        this.body = body ?? [];
        this.bodyKind = bodyKind;
        address = Uri.TryCreate(url, UriKind.Absolute, out var parsed) && parsed.Scheme is "http" or "https" ? parsed : null;
        chosenToFail = Faults.Current.Takes(url);
        active.Add(this);
        if (address is null) outcome = Lost("this is no web address");
        else if (!chosenToFail && !Faults.Current.Offline && !served.ContainsKey(address.Host)) transfer = Task.Run(Transfer);
    }

    /// <param name="session">Tells the other side who asks, where it wants to know.</param>
    public static WebRequest Get(string url, string? session = null) => new("GET", url, session: session);

    /// <summary>Writes the answer to a file that appears only when it is complete.</summary>
    public static WebRequest ToFile(string url, string path) => new("GET", url, Path.GetFullPath(path));

    /// <param name="session">Tells the other side who asks, where it wants to know.</param>
    public static WebRequest PostJson(string url, byte[] json, string? session = null) => new("POST", url, null, json, "application/json", session);
    public static WebRequest PostJson(string url, string json) => PostJson(url, Encoding.UTF8.GetBytes(json));

    /// <summary>Sends one text as the whole form.</summary>
    public static WebRequest PostForm(string url, string text, string? session = null) =>
        new("POST", url, null, Encoding.ASCII.GetBytes(HttpUtility.UrlEncode(text)), "application/x-www-form-urlencoded", session);

    public static WebRequest PostForm(string url, params IEnumerable<(string Name, string Value)> fields) => PostForm(url, null, fields);

    /// <param name="session">As with <see cref="PostJson(string, byte[], string?)"/>.</param>
    public static WebRequest PostForm(string url, string? session, params IEnumerable<(string Name, string Value)> fields) => new("POST", url, null,
        Encoding.ASCII.GetBytes(string.Join('&', fields.Select(f => $"{HttpUtility.UrlEncode(f.Name)}={HttpUtility.UrlEncode(f.Value)}"))),
        "application/x-www-form-urlencoded", session);

    /// <summary>
    /// Answers every request to a host inside the program instead of over the network. The handler runs on the main thread; null keeps the caller
    /// waiting until it gives up.
    /// </summary>
    public static void Serve(string host, Func<WebCall, WebAnswer?> handler) => served[host] = handler;

    /// <summary>The answer's status, 0 when there was none.</summary>
    public int Status { get; private set; }
    public byte[] Bytes { get; private set; } = [];
    public string Text => text ??= Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');
    public long BytesSoFar => Volatile.Read(ref bytesSoFar);
    public override float Progress => Done ? 1 : Volatile.Read(ref length) is > 0 and var all ? Math.Min(BytesSoFar / (float)all, 1) : 0;
    public WebError Error { get; private set; }

    /// <summary>Says what went wrong; never holds the address's query, which may carry keys.</summary>
    public string ErrorText { get; private set; } = "";

    /// <summary>Raised once, unless the request was aborted.</summary>
    public event Action<WebRequest>? Completed;

    /// <summary>Ends the request without raising <see cref="Completed"/>; a half-written file goes.</summary>
    public void Abort()
    {
        if (!Done) End(Lost("aborted"));
    }

    /// <summary>For <see cref="Device.Asleep"/>, when no frame delivers answers: completes the request if its answer is there.</summary>
    public void TakeAnswer()
    {
        if (!Done && Arrived() is { } outcome) Complete(outcome);
    }

    internal static void AbortAll()
    {
        foreach (var request in active) request.Abort();
    }

    /// <summary>Whoever holds a connection of another kind lets arrive here what is under way; raised only in games whose time is not the real one.</summary>
    public static event Action? Awaited;

    /// <summary>Lets everything that is under way arrive, for games whose time is not the real one.</summary>
    internal static void AwaitAll()
    {
        Awaited?.Invoke();
        foreach (var request in active) request.transfer?.Wait();
    }

    /// <summary>Completes what has been answered, in the order in which it was asked.</summary>
    internal static void Deliver()
    {
        var count = active.Count;
        for (var i = 0; i < count; i++)
        {
            var request = active[i];
            if (request.Done || request.startedIn >= Clock.Frame || request.Arrived() is not { } outcome) continue;
            request.Complete(outcome);
        }
        active.RemoveAll(static r => r.Done);
    }

    private Outcome? Arrived()
    {
        if (Faults.Current.Offline) return Lost("no network");
        if (Clock.RealTime < startedAt + Faults.Current.DelaySeconds) return null;
        if (chosenToFail) return Lost("connection refused");
        if (outcome is not null && Clock.RealTime < startedAt + heldBack) return Clock.RealTime >= startedAt + PatienceSeconds ? Lost(Silence) : null;
        return outcome ?? (served.TryGetValue(address!.Host, out var handler) ? Ask(handler) : null);
    }

    private Outcome? Ask(Func<WebCall, WebAnswer?> handler)
    {
        if (asked) return Clock.RealTime >= startedAt + PatienceSeconds ? Lost(Silence) : null;
        asked = true;
        try
        {
            return handler(new WebCall(method, address!, body)) is { } answer
                ? Receive(answer.Status, new MemoryStream(answer.Body), answer.Body.Length).GetAwaiter().GetResult() : null;
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return new Outcome(500, [], WebError.Status, "HTTP 500");
        }
    }

    private void Complete(Outcome result)
    {
        if (path is not null && result.Error == WebError.None)
        {
            try { Files.Move(PartPath, path); }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { result = Unprocessed(result.Status, e); }
        }
        End(result);
        Guard.Each(Completed, this);
    }

    private void End(Outcome result)
    {
        stop.Cancel();
        if (path is not null && result.Error != WebError.None) Files.Remove(PartPath);
        (Status, Bytes, Error, ErrorText) = (result.Status, result.Bytes, result.Error, result.ErrorText);
        Done = true;
    }

    private string PartPath => path + ".part";

    private static Outcome Lost(string why) => new(0, [], WebError.Connection, why);
    private static Outcome Unprocessed(int status, Exception e) => new(status, [], WebError.Processing, e.Message);

    /// <summary>Runs on worker threads.</summary>
    private async Task Transfer()
    {
        try
        {
            Wait();
            using var message = new HttpRequestMessage(new HttpMethod(method), address);
            if (bodyKind is not null) message.Content = new ByteArrayContent(body) { Headers = { ContentType = new MediaTypeHeaderValue(bodyKind) } };
            if (session is not null) message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session);
            using var answer = await Connections.Client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, stop.Token);
            if (answer.Headers.TryGetValues(HeldBack, out var seconds)) heldBack = float.Parse(seconds.First(), CultureInfo.InvariantCulture);
            using var from = await answer.Content.ReadAsStreamAsync(stop.Token);
            outcome = await Receive((int)answer.StatusCode, from, answer.Content.Headers.ContentLength ?? 0);
        }
        catch (Exception e)
        {
            // An ended request has removed its file already, unless this thread was about to make it.
            if (path is not null) Files.Remove(PartPath);
            outcome = Lost(e is OperationCanceledException ? Silence : e.Message);
        }
    }

    private async Task<Outcome> Receive(int status, Stream from, long expected)
    {
        Volatile.Write(ref length, expected);
        var failed = status is < 200 or > 299;
        using var kept = new MemoryStream();
        FileStream? file = null;
        try
        {
            var buffer = new byte[1 << 16];
            int read;
            do
            {
                read = await from.ReadAsync(buffer, stop.Token);
                Wait();
                try
                {
                    if (path is null || failed) kept.Write(buffer, 0, read);
                    else
                    {
                        file ??= OpenPart();
                        Faults.Current.BeforeWriting(path);
                        file.Write(buffer, 0, read);
                    }
                }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException)
                {
                    return Unprocessed(status, e);
                }
                Volatile.Write(ref bytesSoFar, bytesSoFar + read);
            }
            while (read > 0);
            stop.Token.ThrowIfCancellationRequested();
        }
        finally
        {
            file?.Dispose();
        }
        return failed ? new Outcome(status, kept.ToArray(), WebError.Status, $"HTTP {status}") : new Outcome(status, kept.ToArray());
    }

    /// <summary>Gives the other side its time anew.</summary>
    private void Wait() => stop.CancelAfter(TimeSpan.FromSeconds(PatienceSeconds));

    private FileStream OpenPart()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return new FileStream(PartPath, FileMode.Create, FileAccess.Write, FileShare.Delete, bufferSize: 0);
    }
}

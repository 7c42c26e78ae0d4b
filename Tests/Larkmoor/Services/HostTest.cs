/*
 * Gives derived tests a services host in a temporary folder, with a clock that they set through
 * Now. Start runs in the constructor, and DisposeAsync takes everything down again. Tests act
 * either through players from Join or through plain HTTP: Ask, Say and Put all shape their request
 * and pass it to Send, which returns the status and text without throwing at a refusal.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A host of its own, and requests of people who play there or only say so. No game takes part.</summary>
public abstract class HostTest : IAsyncDisposable
{
    /// <summary>
    /// By default the handler refuses header values outside ASCII; with UTF-8 a session or a note
    /// may hold any letters.
    /// </summary>
    private readonly HttpClient client = new(new SocketsHttpHandler { RequestHeaderEncodingSelector = static (_, _) => Encoding.UTF8 });
    private readonly List<OtherPlayer> players = [];

    /// <summary>
    /// Runs before the constructor of a derived class, but after its field initializers. An
    /// override of Options may therefore use the latter, and nothing that the derived constructor
    /// sets.
    /// </summary>
    protected HostTest() => Host = Start();

    protected string Folder { get; } = Directory.CreateTempSubdirectory("neighbours-").FullName;
    /// <summary>
    /// A test may put another host here. DisposeAsync stops only the one that stands here at the
    /// end, so the test has to stop the earlier one.
    /// </summary>
    protected ServicesHost Host { get; set; }
    protected DateTime Now { get; set; } = new(2031, 6, 5, 12, 0, 0, DateTimeKind.Utc);  // a Thursday: there is a tournament
    protected string Address => Host.Games.ServicesAddress;
    protected IEnumerable<OtherPlayer> Players => players;

    protected virtual ServicesOptions Options => new() { Folder = Folder, BundlesFolder = Path.Combine(Folder, "bundles") };

    protected ServicesHost Start()
    {
        var started = ServicesHost.Start(Options);
        // Reads Now at each call, so a test moves the host's time by setting the property, without
        // a restart.
        started.Clock = () => Now;
        // Blocks, because a constructor cannot await; a failed start is thrown here and not at the
        // first request.
        started.Started.Wait();
        return started;
    }

    protected OtherPlayer Join(string name = "")
    {
        var player = OtherPlayer.Join(Address, name, 7);
        players.Add(player);
        return player;
    }

    protected List<OtherPlayer> Crowd(int size) => [.. Enumerable.Range(0, size).Select(_ => Join())];

    /// <summary>Logs in as the player of a device, a new one at the first time.</summary>
    protected async Task<Login> LogIn(string device = "nobody-in-particular") => (await Ask(new LoginWithDevice(device, "", ""))).Answer!;

    protected async Task<(HttpStatusCode Status, string Text)> Send(HttpMethod method, string path, HttpContent? content = null, string? session = null, HttpClient? from = null)
    {
        // Sends the path exactly as written. Otherwise Uri would tidy it, and "/a/../b" would
        // reach the host as "/b".
        var address = new Uri(Address + path, new UriCreationOptions { DangerousDisablePathAndQueryCanonicalization = true });
        using var request = new HttpRequestMessage(method, address) { Content = content };
        if (session is not null) request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session);
        using var answer = await (from ?? client).SendAsync(request, TestContext.Current.CancellationToken);
        return (answer.StatusCode, await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
    }

    /// <summary>Posts a line to the chat, whatever it is.</summary>
    protected async Task<HttpStatusCode> Say(string line, string session, HttpClient? from = null) =>
        (await Send(HttpMethod.Post, $"/api/OnChatMessagePublished?code={Uri.EscapeDataString(Host.Games.ChatCodes["OnChatMessagePublished"])}", new StringContent(Uri.EscapeDataString(line)), session, from)).Status;

    /// <summary>Makes a call; the code tells why it was refused.</summary>
    protected async Task<(TAnswer? Answer, BackEndCode Code)> Ask<TAnswer>(Call<TAnswer> call, HttpClient? from = null, string? session = null) where TAnswer : class
    {
        // The name of the call's type is the last part of the path, so renaming such a type
        // changes the address too.
        var (status, text) = await Send(HttpMethod.Post, $"/service/{call.GetType().Name}", new ByteArrayContent(Wire.Write(call)), session, from);
        // Only 200 brings an answer; the body of any other status is read as a BackEndError, whose
        // code is returned with a null answer.
        return status == HttpStatusCode.OK ? (Wire.Read<TAnswer>(Encoding.UTF8.GetBytes(text)), BackEndCode.None) : (null, Wire.Read<BackEndError>(Encoding.UTF8.GetBytes(text))!.Code);
    }

    protected async Task<HttpStatusCode> Put(Storage storage, string container, string name, byte[] file, string? note = null)
    {
        // Blob storage wants the kind of blob named in this header when a file is put.
        var content = new ByteArrayContent(file) { Headers = { { "x-ms-blob-type", "BlockBlob" } } };
        if (note is not null) content.Headers.Add("x-ms-meta-note", note);
        return (await Send(HttpMethod.Put, PathOf(storage, container, name), content)).Status;
    }

    /// <summary>
    /// Drops scheme and host from the storage address, since Send puts Address in front. The name
    /// goes in unescaped, so the caller decides how it is written.
    /// </summary>
    protected static string PathOf(Storage storage, string container, string name) => $"{new Uri(storage.Address).AbsolutePath}/{container}/{name}?{storage.Signatures[container]}";

    /// <summary>Somebody at another computer.</summary>
    protected static HttpClient Elsewhere()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "This computer has one address of its own.");
        return new(new SocketsHttpHandler
        {
            ConnectCallback = static async (context, cancel) =>
            {
                var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
                socket.Bind(new IPEndPoint(new IPAddress([127, 0, 0, 2]), 0));
                await socket.ConnectAsync(context.DnsEndPoint, cancel);
                return new NetworkStream(socket, ownsSocket: true);
            },
        });
    }

    public async ValueTask DisposeAsync()
    {
        // Players go before the host they are connected to, and the folder goes last, when the
        // host no longer holds files in it.
        foreach (var player in players) player.Dispose();
        client.Dispose();
        await Host.DisposeAsync();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}

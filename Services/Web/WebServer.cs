using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Larkmoor.Services;

/// <summary>
/// The web server alone, without the generic host around it: that would take the program's signals to end, which the game needs for its last save.
/// </summary>
internal sealed class WebServer : IHttpApplication<HttpContext>, IServiceProvider, IAsyncDisposable
{
    private const int LongestRequest = 1 << 20;

    private readonly Func<HttpContext, Task> answer;
    private readonly Socket socket;
    private readonly KestrelServer server;

    /// <summary>Connections are taken from now on and answered once <see cref="Start"/> has run.</summary>
    public WebServer(IPEndPoint at, Func<HttpContext, Task> answer)
    {
        this.answer = answer;
        socket = new Socket(at.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(at);
        socket.Listen();
        Port = ((IPEndPoint)socket.LocalEndPoint!).Port;
        var options = new KestrelServerOptions { ApplicationServices = this, AddServerHeader = false };
        options.Listen(new IPEndPoint(at.Address, Port), static o => o.Protocols = HttpProtocols.Http1);
        options.Limits.MaxRequestBodySize = LongestRequest;
        server = new KestrelServer(Options.Create(options),
            new SocketTransportFactory(Options.Create(new SocketTransportOptions { CreateBoundListenSocket = _ => socket }), NullLoggerFactory.Instance), NullLoggerFactory.Instance);
    }

    public int Port { get; }

    /// <summary>How many bytes a request may bring, counted as they come, whatever it says of its length. It has to be set before any is read.</summary>
    public static void Limit(HttpRequest request, long bytes) => request.HttpContext.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = bytes;

    public Task Start() => server.StartAsync(this, CancellationToken.None);

    public async ValueTask DisposeAsync()
    {
        await server.StopAsync(new CancellationTokenSource(TimeSpan.FromSeconds(1)).Token);
        server.Dispose();
        socket.Dispose();
    }

    HttpContext IHttpApplication<HttpContext>.CreateContext(IFeatureCollection features) => new DefaultHttpContext(features);
    Task IHttpApplication<HttpContext>.ProcessRequestAsync(HttpContext context) => answer(context);
    void IHttpApplication<HttpContext>.DisposeContext(HttpContext context, Exception? exception) { }
    object? IServiceProvider.GetService(Type serviceType) => null;
}

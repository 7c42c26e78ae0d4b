using System.Diagnostics;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.SignalR;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Larkmoor.Services;

/// <summary>The standing connection over which players hear each other at once.</summary>
public sealed class ChatHub(ChatRooms rooms, Accounts accounts) : Hub
{
    public override async Task OnConnectedAsync()
    {
        var context = Context.GetHttpContext()!;
        var request = context.Request;
        var session = request.Headers.Authorization.ToString() is ['B', 'e', 'a', 'r', 'e', 'r', ' ', .. var token] ? token : request.Query["access_token"].ToString();
        try
        {
            var caller = accounts.CallerOf(session, context.From());
            Context.Items[nameof(Caller)] = caller;
            var client = Clients.Caller;
            rooms.Join(Context.ConnectionId, caller, (channel, message, number) => client.SendAsync("Said", channel, message, number));
            await base.OnConnectedAsync();
        }
        catch (RefusedException)
        {
            Context.Abort();
        }
    }

    public override Task OnDisconnectedAsync(Exception? exception)
    {
        rooms.Leave(Context.ConnectionId);
        return base.OnDisconnectedAsync(exception);
    }

    /// <summary>The newest number of each room; -1 where the player may not listen.</summary>
    public List<int> Subscribe(List<string> channels) => rooms.Subscribe(Context.ConnectionId, channels);

    public void Publish(string message)
    {
        try
        {
            var caller = (Caller)Context.Items[nameof(Caller)]!;
            rooms.Say(accounts.CallerAsNow(caller.Id, caller.From), message);
        }
        catch (Exception e) when (e is RefusedException or JsonException)
        {
            throw new HubException(e.Message);
        }
    }

    /// <summary>Answers once all that was said before has gone out to the caller.</summary>
    public void Settle() { }

    /// <summary>What the hub needs around it, since no generic host runs here.</summary>
    /// <param name="pings">How often the host speaks up where nothing is said. Whoever has been silent for twice as long is gone.</param>
    /// <param name="ending">The host ends, and its connections with it.</param>
    internal static RequestDelegate Build(ChatRooms rooms, Accounts accounts, TimeSpan pings, CancellationToken ending)
    {
        var diagnostics = new DiagnosticListener("Larkmoor.Services");
        var services = new ServiceCollection();
        services.AddLogging().AddMetrics().AddRouting().AddSignalR(options =>
        {
            options.MaximumReceiveMessageSize = 16 * 1024;
            (options.KeepAliveInterval, options.ClientTimeoutInterval) = (pings, 2 * pings);
        });
        services.AddSingleton(rooms).AddSingleton(accounts).AddSingleton(diagnostics).AddSingleton<DiagnosticSource>(diagnostics).AddSingleton<IHostApplicationLifetime>(new Lifetime(ending));
        var provider = services.BuildServiceProvider();
        var app = new ApplicationBuilder(provider);
        app.UseWebSockets();
        app.UseRouting();
        app.UseEndpoints(static endpoints => endpoints.MapHub<ChatHub>("/chat"));
        var answer = app.Build();
        return async context =>
        {
            await using var scope = provider.CreateAsyncScope();
            context.RequestServices = scope.ServiceProvider;
            await answer(context);
        };
    }

    /// <summary>The library pings, and looks for dead connections, from when the program has started until it stops.</summary>
    private sealed class Lifetime(CancellationToken ending) : IHostApplicationLifetime
    {
        public CancellationToken ApplicationStarted { get; } = new(canceled: true);
        public CancellationToken ApplicationStopping => ending;
        public CancellationToken ApplicationStopped => CancellationToken.None;
        public void StopApplication() { }
    }
}

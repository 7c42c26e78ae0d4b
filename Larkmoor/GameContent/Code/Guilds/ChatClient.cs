using System.Collections.Concurrent;
using Microsoft.AspNetCore.SignalR.Client;

namespace Larkmoor.Guilds;

/// <summary>Hears of the chat's connection, in the frame's own time.</summary>
public interface IChatListener
{
    void OnConnected();
    void OnDisconnected();

    /// <param name="results">The newest number of each channel; -1 where the player may not listen.</param>
    void OnSubscribed(string[] channels, int[] results);
    void OnGetMessages(string channelName, (string Text, int Number)[] messages);
}

/// <summary>
/// The standing connection to the host's chat. It is made and served by workers; whatever comes waits for <see cref="Service"/>, which the listener calls in
/// each frame.
/// </summary>
public sealed class ChatClient(IChatListener listener) : IDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    private readonly ConcurrentQueue<Action> arrived = [];
    private HubConnection? connection;
    private Task work = Task.CompletedTask;
    private int attempt;

    /// <summary>Tells later whether it went well. What an earlier connection still has to say is not heard.</summary>
    public void Connect(string applicationId, string applicationVersion, string userId)
    {
        var mine = Interlocked.Increment(ref attempt);
        var (address, session) = (ServiceClient.Addresses.ChatAddress, ServiceClient.Session);
        WebRequest.Awaited -= Settle;
        WebRequest.Awaited += Settle;
        work = Task.Run(async () =>
        {
            HubConnection? made = null;
            try
            {
                made = new HubConnectionBuilder().WithUrl($"{address}?app={Uri.EscapeDataString(applicationId)}&version={applicationVersion}&user={Uri.EscapeDataString(userId)}", options =>
                {
                    options.AccessTokenProvider = () => Task.FromResult(session);
                    options.SkipNegotiation = true;
                    options.Transports = Microsoft.AspNetCore.Http.Connections.HttpTransportType.WebSockets;
                }).Build();
                made.On<string, string, int>("Said", (channel, text, number) => Tell(mine, () => listener.OnGetMessages(channel, [(text, number)])));
                made.Closed += _ =>
                {
                    Tell(mine, listener.OnDisconnected);
                    return Task.CompletedTask;
                };
                using var enough = new CancellationTokenSource(patience);
                await made.StartAsync(enough.Token);
                if (mine != attempt) await made.DisposeAsync();
                else
                {
                    connection = made;
                    Tell(mine, listener.OnConnected);
                }
            }
            catch (Exception e)
            {
                ThreadLog.Info($"The chat cannot be reached: {e.Message}");
                if (made is not null) await made.DisposeAsync();
                Tell(mine, listener.OnDisconnected);
            }
        });
    }

    /// <summary>Ends the connection without keeping anybody.</summary>
    public void Disconnect()
    {
        var mine = Interlocked.Increment(ref attempt);
        var old = Interlocked.Exchange(ref connection, null);
        if (old is not null) work = Task.Run(() => old.DisposeAsync().AsTask());
        Tell(mine, listener.OnDisconnected);
    }

    public void Subscribe(string[] channels) => Send(async hub =>
    {
        var results = await hub.InvokeAsync<int[]>("Subscribe", channels);
        return () => listener.OnSubscribed(channels, results);
    }, () => listener.OnSubscribed(channels, [.. channels.Select(static _ => -1)]));

    /// <param name="refused">Comes even when the connection has ended meanwhile.</param>
    public void Publish(string message, Action refused) => Send(async hub =>
    {
        try
        {
            await hub.InvokeAsync("Publish", message);
        }
        catch
        {
            arrived.Enqueue(refused);
            throw;
        }
        return static () => { };
    }, static () => { });

    /// <summary>Hands out what has come since the last frame.</summary>
    public void Service()
    {
        if (Faults.Current.Offline && connection is not null) Disconnect();
        for (var left = arrived.Count; left > 0 && arrived.TryDequeue(out var tell); left--) tell();
    }

    public void Dispose()
    {
        WebRequest.Awaited -= Settle;
        Interlocked.Increment(ref attempt);
        arrived.Clear();
        if (Interlocked.Exchange(ref connection, null) is { } old) work = Task.Run(() => old.DisposeAsync().AsTask());
    }

    private void Tell(int from, Action tell) => arrived.Enqueue(() =>
    {
        if (from == attempt) tell();
    });

    private void Send(Func<HubConnection, Task<Action>> send, Action otherwise)
    {
        if (connection is not { } hub) return;
        var mine = attempt;
        var before = work;
        work = Task.Run(async () =>
        {
            await before;  // in the order in which they were said
            try
            {
                Tell(mine, await send(hub));
            }
            catch (Exception e)
            {
                ThreadLog.Info($"The chat: {e.Message}");
                Tell(mine, otherwise);
            }
        });
    }

    /// <summary>For games whose time is not the real one: lets everything that is under way arrive.</summary>
    private void Settle()
    {
        work.Wait();
        if (connection is not { State: HubConnectionState.Connected } hub) return;
        try
        {
            hub.InvokeAsync("Settle").Wait(patience);
        }
        catch (AggregateException) { }  // it has just ended, and says so itself
    }
}

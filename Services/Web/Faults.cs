using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

public enum FaultKind
{
    /// <summary>The answer is held back.</summary>
    Delay,
    Refuse,

    /// <summary>The connection breaks instead of an answer.</summary>
    Drop,

    /// <summary>The call is carried out, and the connection breaks before anybody hears of it.</summary>
    Lose,

    /// <summary>The answer is no answer to this.</summary>
    Wrong,
}

/// <summary>What is to go wrong with the calls whose address contains a text.</summary>
public sealed record Fault(string Target, FaultKind Kind, float Seconds = 0);

/// <summary>Switches that let every single call fail, for developers and tests.</summary>
public sealed class ServiceFaults
{
    /// <summary>
    /// The answer's header that tells the game how many seconds to hold it back. The game counts them on its own clock, so that a game stepped by
    /// hand needs no real time for them.
    /// </summary>
    public const string HeldBack = "Held-Back";
    public const float Forever = 3600;

    private volatile Fault[] active = [];

    public IReadOnlyList<Fault> Active => active;

    /// <summary>Lasts until it is taken back; replaces what the same target was to suffer.</summary>
    public void Set(string target, FaultKind kind, float seconds = 0) => active = [.. active.Where(f => f.Target != target), new Fault(target, kind, seconds)];
    public void Clear(string target) => active = [.. active.Where(f => f.Target != target)];
    public void Clear() => active = [];

    /// <summary>True when the call has got what it was to suffer instead of its answer.</summary>
    internal async Task<bool> Strike(HttpContext context)
    {
        if (active.Length == 0) return false;
        var address = context.Request.Path.Value + context.Request.QueryString;
        switch (active.FirstOrDefault(f => address.Contains(f.Target, StringComparison.Ordinal)))
        {
            case { Kind: FaultKind.Delay } fault:
                context.Response.Headers[HeldBack] = fault.Seconds.ToString(System.Globalization.CultureInfo.InvariantCulture);
                return false;
            case { Kind: FaultKind.Refuse }:
                context.Response.StatusCode = 503;
                return true;
            case { Kind: FaultKind.Drop }:
                context.Abort();
                return true;
            case { Kind: FaultKind.Lose }:
                context.Response.OnStarting(static response =>
                {
                    ((HttpContext)response).Abort();
                    return Task.CompletedTask;
                }, context);
                return false;
            case { Kind: FaultKind.Wrong }:
                await context.Response.WriteAsync("<html>Please log in to this network.</html>");
                return true;
            default:
                return false;
        }
    }
}

using System.Net;
using System.Net.Sockets;

namespace Engine;

/// <summary>
/// Sends what goes out into the world through the system's proxy, and nothing else: that proxy knows neither this computer's own services nor those of
/// another one in the same house.
/// </summary>
internal sealed class ProxyBeyondHome(IWebProxy system) : IWebProxy
{
    /// <summary>Counts for everything in this program that goes into the web, so it comes before the first of it.</summary>
    internal static void Install() => HttpClient.DefaultProxy = new ProxyBeyondHome(HttpClient.DefaultProxy);

    public ICredentials? Credentials { get => system.Credentials; set => system.Credentials = value; }

    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : system.GetProxy(destination);

    public bool IsBypassed(Uri host) => IsNear(host) || system.IsBypassed(host);

    private static bool IsNear(Uri host)
    {
        if (host.IsLoopback) return true;
        if (!IPAddress.TryParse(host.IdnHost, out var address)) return !host.Host.Contains('.') || host.Host.EndsWith(".local", StringComparison.OrdinalIgnoreCase);
        if (address.IsIPv4MappedToIPv6) address = address.MapToIPv4();
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? address.IsIPv6LinkLocal || address.IsIPv6UniqueLocal
            : address.GetAddressBytes() is [10, ..] or [172, >= 16 and < 32, ..] or [192, 168, ..] or [169, 254, ..] or [127, ..];
    }
}

using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Engine;

/// <summary>
/// Sends what goes out into the world through the system's proxy, and nothing else: that proxy knows neither this computer's own services nor those of
/// another one in the same house.
/// </summary>
internal sealed class ProxyBeyondHome(IWebProxy system) : IWebProxy
{
    /// <summary>Addresses of this computer, each with the bits that its neighbours share.</summary>
    private static (byte[] Address, int Shared)[]? own;

    static ProxyBeyondHome() => NetworkChange.NetworkAddressChanged += static (_, _) => own = null;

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
        var bytes = address.GetAddressBytes();
        return (address.AddressFamily == AddressFamily.InterNetworkV6 ? address.IsIPv6LinkLocal || address.IsIPv6UniqueLocal
            : bytes is [10, ..] or [172, >= 16 and < 32, ..] or [192, 168, ..] or [169, 254, ..] or [127, ..]) || IsNeighbour(bytes);
    }

    /// <summary>Whether an address lies in one of this computer's own networks. Some of them, at home or at work, have no private addresses.</summary>
    private static bool IsNeighbour(byte[] host)
    {
        try
        {
            own ??= [.. NetworkInterface.GetAllNetworkInterfaces().SelectMany(static card => card.GetIPProperties().UnicastAddresses)
                .Select(static mine => (mine.Address.GetAddressBytes(), mine.PrefixLength)).Where(static mine => mine.PrefixLength > 0)];
        }
        catch (NetworkInformationException) { own = []; }
        return own.Any(mine => mine.Address.Length == host.Length && Enumerable.Range(0, mine.Shared).All(bit => ((mine.Address[bit / 8] ^ host[bit / 8]) & 0x80 >> bit % 8) == 0));
    }
}

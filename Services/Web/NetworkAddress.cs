using System.Net;
using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

/// <summary>Where somebody calls from: what accounts cannot be made for. A whole family may share one.</summary>
internal static class NetworkAddress
{
    /// <summary>Of the longer addresses a household has as many as it likes, all with the same first half.</summary>
    internal static string From(this HttpContext context) => context.Connection.RemoteIpAddress is not { } address ? ""
        : address.IsIPv4MappedToIPv6 ? $"{address.MapToIPv4()}"
        : address.GetAddressBytes() is { Length: 16 } parts && !address.IsIPv6LinkLocal ? $"{new IPAddress([.. parts[..8], .. new byte[8]])}" : $"{address}";
}

using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Web;
using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

/// <summary>
/// Signed queries that open a blob container, or the whole account, for a while: the storage service's own form, so that an emulator and a real
/// account take them, too.
/// </summary>
public sealed class BlobSignature(string account, string key)
{
    public const string Version = "2021-08-06";
    private const string TimeForm = "yyyy-MM-dd'T'HH:mm:ss'Z'";

    /// <param name="permissions">Letters in the order "racwdl".</param>
    public string ForContainer(string container, string permissions, DateTime until)
    {
        var end = until.ToString(TimeForm, CultureInfo.InvariantCulture);
        return Query(("sp", permissions), ("se", end), ("sv", Version), ("sr", "c"), ("sig", Sign(ContainerText(container, permissions, "", end, Version))));
    }

    /// <summary>Opens every container, and allows to make and delete them.</summary>
    public string ForAccount(DateTime until)
    {
        var end = until.ToString(TimeForm, CultureInfo.InvariantCulture);
        return Query(("ss", "b"), ("srt", "sco"), ("sp", AllPermissions), ("se", end), ("sv", Version), ("sig", Sign(AccountText(AllPermissions, "", end, Version))));
    }

    /// <summary>Whether a query allows something; it takes any one of the letters.</summary>
    public bool Allows(IQueryCollection query, string container, string anyOf, DateTime now)
    {
        string permissions = query["sp"].ToString(), start = query["st"].ToString(), end = query["se"].ToString(), version = query["sv"].ToString();
        if (!DateTime.TryParse(end, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var until) || until < now || permissions.IndexOfAny(anyOf.ToCharArray()) < 0) return false;
        var text = query["sr"] == "c" ? ContainerText(container, permissions, start, end, version)
            : query["ss"] == "b" && query["srt"] == "sco" ? AccountText(permissions, start, end, version) : null;
        return text is not null && CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(Sign(text)), Encoding.ASCII.GetBytes(query["sig"].ToString()));
    }

    private const string AllPermissions = "rwdlac";

    private string ContainerText(string container, string permissions, string start, string end, string version) =>
        string.Join('\n', permissions, start, end, $"/blob/{account}/{container}", "", "", "", version, "c", "", "", "", "", "", "", "");

    private string AccountText(string permissions, string start, string end, string version) =>
        string.Join('\n', account, permissions, "b", "sco", start, end, "", "", version, "", "");

    private string Sign(string text) => Convert.ToBase64String(HMACSHA256.HashData(Convert.FromBase64String(key), Encoding.UTF8.GetBytes(text)));
    private static string Query(params IEnumerable<(string Name, string Value)> parts) => string.Join('&', parts.Select(p => $"{p.Name}={HttpUtility.UrlEncode(p.Value)}"));
}

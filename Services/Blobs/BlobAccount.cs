/*
 * Gives the host one way to reach blobs, whether they lie in its own database or on another
 * server. OwnBlobs runs each operation as SQL at once and hands back a finished task. OtherBlobs
 * sends a signed web request through Send, and most methods then let Check decide which statuses
 * are acceptable. In both, a missing blob reads as null, while a server that cannot be reached or
 * answers unexpectedly ends in a RefusedException.
 */
using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>The account that holds the blobs, for what the host itself does there. Players reach it over the web.</summary>
internal interface IBlobAccount
{
    /// <summary>Makes a container unless it is there.</summary>
    Task Make(string container);

    /// <summary>Deletes a container with all that is in it, if there is one.</summary>
    Task Delete(string container);

    /// <summary>None when there is no such blob.</summary>
    Task<Dictionary<string, string>?> ReadMetadata(string container, string blob);
    /// <summary>
    /// Replaces all the metadata instead of merging it. False means that nothing was changed; from
    /// OtherBlobs it can stand for any unsuccessful status.
    /// </summary>
    Task<bool> SetMetadata(string container, string blob, Dictionary<string, string> metadata);

    /// <summary>None when there is no such blob.</summary>
    Task<string?> ReadText(string container, string blob);

    /// <summary>Replaces what is there.</summary>
    Task Put(string container, string blob, string text, Dictionary<string, string> metadata);
    Task<bool> Delete(string container, string blob);
}

/// <summary>The host's own store, reached without the web: a host that calls itself would wait for a thread that its callers hold.</summary>
internal sealed class OwnBlobs(Database database, Func<DateTime> clock) : IBlobAccount
{
    /// <summary>
    /// Picks the blob itself and not its snapshots, which lie in the same table under a snapshot
    /// name. A query that uses this must pass container and blob as its first two parameters.
    /// </summary>
    private const string Blob = "container = $1 AND name = $2 AND snapshot = ''";

    public Task Make(string container) => Done(database.Run("INSERT OR IGNORE INTO containers (name) VALUES ($1)", container));
    public Task Delete(string container) => Done(database.Run("DELETE FROM containers WHERE name = $1", container));

    /// <summary>
    /// The JSON does not keep a comparer, so the dictionary is copied into one that ignores case.
    /// Names are then found as in OtherBlobs, where they come from headers.
    /// </summary>
    public Task<Dictionary<string, string>?> ReadMetadata(string container, string blob) =>
        Task.FromResult(database.Value($"SELECT metadata FROM blobs WHERE {Blob}", container, blob) is string text
            ? new Dictionary<string, string>(JsonSerializer.Deserialize<Dictionary<string, string>>(text)!, StringComparer.OrdinalIgnoreCase) : null);

    /// <summary>
    /// The new time also changes the ETag, and it ends a download of this blob that BlobStore is
    /// still sending in pieces.
    /// </summary>
    public Task<bool> SetMetadata(string container, string blob, Dictionary<string, string> metadata) =>
        Done(database.Run($"UPDATE blobs SET metadata = $3, modified = $4 WHERE {Blob}", container, blob, JsonSerializer.Serialize(metadata), clock().Ticks));

    public Task<string?> ReadText(string container, string blob) =>
        Task.FromResult(database.Value($"SELECT content FROM blobs WHERE {Blob}", container, blob) is byte[] content ? System.Text.Encoding.UTF8.GetString(content) : null);

    /// <summary>
    /// A conflict updates the row in place, so its rowid can stay the same; the changed time is
    /// what tells a reader in BlobStore that the content is another.
    /// </summary>
    public Task Put(string container, string blob, string text, Dictionary<string, string> metadata) =>
        Done(database.Run("INSERT INTO blobs (container, name, snapshot, type, metadata, modified, content) VALUES ($1, $2, '', 'text/plain', $3, $4, $5) "
            + "ON CONFLICT DO UPDATE SET type = 'text/plain', metadata = $3, modified = $4, content = $5",
            container, blob, JsonSerializer.Serialize(metadata), clock().Ticks, System.Text.Encoding.UTF8.GetBytes(text)));

    /// <summary>
    /// Without a condition on the snapshot this removes the blob's snapshots, too.
    /// </summary>
    public Task<bool> Delete(string container, string blob) => Done(database.Run("DELETE FROM blobs WHERE container = $1 AND name = $2", container, blob));

    private static Task<bool> Done(int rows) => Task.FromResult(rows > 0);
}

/// <summary>Another server's account.</summary>
internal sealed class OtherBlobs(string address, BlobSignature signature, Func<DateTime> clock) : IBlobAccount
{
    private const string MetadataPrefix = "x-ms-meta-";
    /// <summary>
    /// Counted from each request and well above the client's timeout of 30 seconds, so a signature
    /// outlasts its request and leaves some room for clocks that differ.
    /// </summary>
    private static readonly TimeSpan opening = TimeSpan.FromMinutes(5);

    private readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(30) };

    public async Task Make(string container)
    {
        using var answer = await Send(HttpMethod.Put, container, "restype=container&");
        // 409 means that the container is there already, which is as good as having made it.
        Check(answer, 201, 409);
    }

    public async Task Delete(string container)
    {
        using var answer = await Send(HttpMethod.Delete, container, "restype=container&");
        // 404 means that there was nothing to delete.
        Check(answer, 202, 404);
    }

    public async Task<Dictionary<string, string>?> ReadMetadata(string container, string blob)
    {
        // HEAD brings the metadata as headers without the content. The blob's name is escaped so
        // that it stays a single part of the path.
        using var answer = await Send(HttpMethod.Head, $"{container}/{Uri.EscapeDataString(blob)}");
        Check(answer, 200, 404);
        // Check has let only 200 and 404 pass, so no success means no blob. The prefix is cut off:
        // "x-ms-meta-level" becomes "level".
        return !answer.IsSuccessStatusCode ? null : answer.Headers.Where(static h => h.Key.StartsWith(MetadataPrefix, StringComparison.OrdinalIgnoreCase))
            .ToDictionary(static h => h.Key[MetadataPrefix.Length..], static h => h.Value.First(), StringComparer.OrdinalIgnoreCase);
    }

    public async Task<bool> SetMetadata(string container, string blob, Dictionary<string, string> metadata)
    {
        using var answer = await Send(HttpMethod.Put, $"{container}/{Uri.EscapeDataString(blob)}", "comp=metadata&", metadata);
        // There is no Check here, so a refusal by the server gives false; only a server that does
        // not answer throws.
        return answer.IsSuccessStatusCode;
    }

    public async Task<string?> ReadText(string container, string blob)
    {
        using var answer = await Send(HttpMethod.Get, $"{container}/{Uri.EscapeDataString(blob)}");
        Check(answer, 200, 404);
        return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : null;
    }

    public async Task Put(string container, string blob, string text, Dictionary<string, string> metadata)
    {
        using var answer = await Send(HttpMethod.Put, $"{container}/{Uri.EscapeDataString(blob)}", "", metadata, text);
        Check(answer, 201);
    }

    public async Task<bool> Delete(string container, string blob)
    {
        using var answer = await Send(HttpMethod.Delete, $"{container}/{Uri.EscapeDataString(blob)}");
        return answer.IsSuccessStatusCode;
    }

    /// <summary>
    /// The signature is appended directly to the query, which must therefore be empty or end in
    /// "&amp;". A null text sends no body, while an empty one still makes a blob. The caller
    /// disposes the answer.
    /// </summary>
    private async Task<HttpResponseMessage> Send(HttpMethod method, string path, string query = "", Dictionary<string, string>? metadata = null, string? text = null)
    {
        using var request = new HttpRequestMessage(method, $"{address}/{path}?{query}{signature.ForAccount(clock() + opening)}") { Headers = { { "x-ms-version", BlobSignature.Version } } };
        // A name that cannot stand in a header, such as one with a space, is refused before
        // anything is sent.
        foreach (var (name, value) in metadata ?? [])
            if (!request.Headers.TryAddWithoutValidation(MetadataPrefix + name, value)) throw new RefusedException(BackEndCode.InvalidRequest, $"'{name}' is no name.");
        if (text is not null)
        {
            request.Content = new StringContent(text);
            request.Headers.Add("x-ms-blob-type", "BlockBlob");
        }
        try
        {
            // Awaited here and not just returned: otherwise the catch would miss a failure, and
            // the request would be disposed while still under way. A timeout arrives as
            // TaskCanceledException.
            return await client.SendAsync(request);
        }
        catch (Exception e) when (e is HttpRequestException or TaskCanceledException)
        {
            throw new RefusedException(BackEndCode.Unavailable, "The blob store does not answer.");  // the message may tell the signature
        }
    }

    private static void Check(HttpResponseMessage answer, params ReadOnlySpan<int> expected)
    {
        if (!expected.Contains((int)answer.StatusCode)) throw new RefusedException(BackEndCode.Unavailable, $"The blob store refuses: {(int)answer.StatusCode}.");
    }
}

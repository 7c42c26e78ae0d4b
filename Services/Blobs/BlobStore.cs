/*
 * Answers web requests for blobs out of the database. Answer splits the path, picks an action
 * together with the permission letters that would allow it, and runs it only if the query's
 * signature grants one of them. Actions set status and headers through Confirm or Refuse, whose
 * result tells success from refusal. Put and Snapshot make their checks and changes within one
 * database.Together, whereas downloads go out piece by piece over a connection of their own. A
 * blob and its snapshots share a table and differ in the snapshot column.
 */
using System.Globalization;
using System.Text.Json;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;

namespace Larkmoor.Services;

/// <summary>Named blobs in named containers, behind the part of the storage service's web interface that the game uses.</summary>
public sealed class BlobStore(Database database, BlobSignature signature, Func<DateTime> clock)
{
    /// <summary>
    /// 32 &lt;&lt; 20 is 32 MiB and 256 &lt;&lt; 10 is 256 KiB.
    /// </summary>
    private const int LargestBlob = 32 << 20, LargestAvatar = 256 << 10;

    /// <summary>What one player keeps; the game itself needs a few files and a few megabytes.</summary>
    private const int LargestStore = 64 << 20, MostFiles = 50;
    /// <summary>
    /// Piece bounds the buffer of a download, and Large is the size above which an upload needs a
    /// place. They are equal but do not depend on each other.
    /// </summary>
    private const int Piece = 4 << 20, Large = 4 << 20;
    private const string MetadataPrefix = "x-ms-meta-";

    /// <summary>For those who send something large.</summary>
    private readonly Places places = new(all: 8, each: 2);

    /// <param name="path">Container and blob, still escaped.</param>
    public async Task Answer(HttpContext context, string path)
    {
        var (request, response) = (context.Request, context.Response);
        response.Headers["x-ms-version"] = BlobSignature.Version;
        response.Headers["x-ms-request-id"] = context.TraceIdentifier;
        response.Headers["X-Content-Type-Options"] = "nosniff";
        // Split before unescaping, so that an escaped slash makes no further part; it ends up
        // inside a name, where IsName refuses it.
        var parts = path.Split('/').Select(Uri.UnescapeDataString).ToArray();
        // "a" and "a/b" pass; "a/b/c" has too many parts, and "a/" has an empty second one.
        if (parts is not ([_] or [_, _]) || !parts.All(IsName))
        {
            Refuse(response, 400, "InvalidUri");
            return;
        }
        // The cases below are tried in order. The one for text that cannot go out must stay ahead
        // of those that store metadata, or such text would be kept. A snapshot of an avatar
        // matches none and falls through to the unsupported ones. Of the letters any one is
        // enough: "cw" asks for creating or writing.
        var (container, blob) = (parts[0], parts.ElementAtOrDefault(1));
        (string Rights, Func<Task> Action) asked = (request.Method, blob is not null, request.Query["comp"].ToString()) switch
        {
            ("PUT", false, "") when request.Query["restype"] == "container" => ("c", () => Create(response, container)),
            ("GET", true, "") => ("r", () => Read(response, container, blob!, content: true)),
            ("HEAD", true, "") or ("GET" or "HEAD", true, "metadata") => ("r", () => Read(response, container, blob!, content: false)),
            ("PUT", true, "" or "metadata") when !CanGoOut(request) => ("cw", () => Done(Refuse(response, 400, "InvalidMetadata"))),
            ("PUT", true, "metadata") => ("w", () => SetMetadata(request, response, container, blob!)),
            ("PUT", true, "snapshot") when container != StorageAccess.Avatars => ("cw", () => Snapshot(request, response, container, blob!)),
            ("PUT", true, "") => ("cw", () => Put(request, response, container, blob!)),
            ("DELETE", true, "") => ("d", () => Delete(response, container, blob!)),
            _ => ("rcwd", () => Done(Refuse(response, 400, "UnsupportedOperation"))),
        };
        // The actions are only prepared above, so nothing reads or changes the blobs before the
        // signature has been checked. Even an unsupported operation is named as such just to those
        // who hold some right.
        if (signature.Allows(request.Query, container, asked.Rights, clock())) await asked.Action();
        else Refuse(response, 403, "AuthenticationFailed");
    }

    /// <summary>
    /// The insert changes no row when the container exists, and the 409 that follows is what
    /// OtherBlobs.Make accepts.
    /// </summary>
    private Task Create(HttpResponse response, string container) =>
        Done(database.Run("INSERT OR IGNORE INTO containers (name) VALUES ($1)", container) == 1
            ? Confirm(response, 201, clock()) : Refuse(response, 409, "ContainerAlreadyExists"));

    private async Task Put(HttpRequest request, HttpResponse response, string container, string blob)
    {
        var isAvatar = container == StorageAccess.Avatars;
        // The limit must be set before the body is read below.
        WebServer.Limit(request, isAvatar ? LargestAvatar : LargestBlob);
        // What is larger than a game's files needs one of a few places: all of it is held in memory until it has come.
        var isLarge = request.ContentLength is null or > Large;
        // Without a Content-Length the size is unknown and counts as large; exactly 4 MiB does
        // not. The place is held until the method ends.
        using var place = isLarge ? places.Take(request.HttpContext.From()) : null;
        if (isLarge && place is null)
        {
            Refuse(response, 503, "ServerBusy");
            return;
        }
        using var content = new MemoryStream();
        // The whole body is read before the database is involved, so a slow sender does not hold
        // up others there.
        await request.Body.CopyToAsync(content, request.HttpContext.RequestAborted);
        // An avatar must begin with the bytes of a JPEG and bear the name that Pictures derives
        // from its content, so other content cannot be put under that name.
        if (isAvatar && !(content.ToArray() is [0xFF, 0xD8, 0xFF, ..] picture && blob == $"{Pictures.NameOf(picture)}.jpg"))
        {
            Refuse(response, 400, "InvalidInput");
            return;
        }
        // Avatars go by a fixed type, whatever the sender claims. For others the storage service's
        // own header comes before the general one.
        var type = isAvatar ? "image/jpeg" : request.Headers["x-ms-blob-content-type"].ToString() is { Length: > 0 } given ? given : request.ContentType ?? "application/octet-stream";
        // Taken once, so that the stored time and the Last-Modified and ETag of the answer agree.
        var now = clock();
        database.Together(() =>
        {
            if (database.Value("SELECT 1 FROM containers WHERE name = $1", container) is null) return Refuse(response, 404, "ContainerNotFound");
            // A player's record must name the picture before it is uploaded, so the record has to
            // be written first.
            if (isAvatar && database.Value("SELECT 1 FROM records WHERE key = 'avatar' AND value = $1", Path.GetFileNameWithoutExtension(blob)) is null) return Refuse(response, 409, "NobodyHasThisFace");
            // The blob about to be replaced is left out of the count. With 50 files a player can
            // still replace one, as 49 others remain, but cannot add another. Snapshots count as
            // files, too.
            if (!HasRoom(container, blob, "", content.Length)) return Refuse(response, 413, "RequestBodyTooLarge");
            if (!database.HasDiskFor(content.Length, LengthOf(container, blob))) return Refuse(response, 507, "InsufficientStorage");
            // Who may only add must not change what is there.
            var mayReplace = request.Query["sp"].ToString().Contains('w') && request.Headers.IfNoneMatch != "*";
            // The letters in "sp" are part of the signed text that Allows has checked, so they can
            // be relied on here. With "c" alone an existing blob leaves no row changed, which
            // gives 409; with "cw" it is replaced unless If-None-Match is "*".
            var changed = database.Run("INSERT INTO blobs (container, name, snapshot, type, metadata, modified, content) VALUES ($1, $2, '', $3, $4, $5, $6) ON CONFLICT "
                + (mayReplace ? "DO UPDATE SET type = $3, metadata = $4, modified = $5, content = $6" : "DO NOTHING"),
                container, blob, type, MetadataOf(request), now.Ticks, content.ToArray());
            return changed == 1 ? Confirm(response, 201, now) : Refuse(response, 409, "BlobAlreadyExists");
        });
    }

    private async Task Read(HttpResponse response, string container, string blob, bool content)
    {
        // Only the length is asked for, not the content, which Send fetches later by rowid.
        var found = database.Rows("SELECT type, metadata, modified, length(content), rowid FROM blobs WHERE container = $1 AND name = $2 AND snapshot = ''",
            static r => (Type: r.GetString(0), Metadata: r.GetString(1), Modified: r.GetInt64(2), Length: r.GetInt64(3), Id: r.GetInt64(4)), container, blob);
        if (found is not [var row])
        {
            Refuse(response, 404, "BlobNotFound");
            return;
        }
        Confirm(response, 200, new DateTime(row.Modified));
        response.ContentType = row.Type;
        response.Headers["x-ms-blob-type"] = "BlockBlob";
        // Metadata can also arrive through OwnBlobs, which stores it without this check, so each
        // value is tested again and left out if it cannot stand in a header.
        foreach (var (name, value) in JsonSerializer.Deserialize<Dictionary<string, string>>(row.Metadata)!)
            if (CanGoOut(value)) response.Headers[MetadataPrefix + name] = value;
        // HEAD tells the length of the content although none follows. A GET for metadata must say
        // 0, or its caller would wait for a body.
        response.ContentLength = content || response.HttpContext.Request.Method == "HEAD" ? row.Length : 0;
        if (content) await Send(response, row.Id, row.Modified, row.Length);
    }

    /// <summary>Sends a file in pieces, so that many who take it slowly hold neither memory nor the database.</summary>
    private async Task Send(HttpResponse response, long id, long modified, long length)
    {
        using var connection = database.OpenToRead();
        var piece = new byte[Math.Min(length, Piece)];
        // For 10 MiB the parts are 4, 4 and 2 MiB. An empty blob has an empty buffer, but the loop
        // then does not run at all.
        for (var sent = 0L; sent < length; sent += piece.Length)
        {
            var part = piece.AsMemory(0, (int)Math.Min(length - sent, piece.Length));
            if (!Read(connection, id, modified, sent, part.Span))
            {
                // Status and length may have gone out already, so a broken connection is what is
                // left to tell the receiver.
                response.HttpContext.Abort();  // there is another one by now, and half of each is neither
                return;
            }
            await response.Body.WriteAsync(part, response.HttpContext.RequestAborted);
        }
    }

    private static bool Read(SqliteConnection connection, long id, long modified, long from, Span<byte> into)
    {
        // The transaction makes the check and the read see the same state. It ends with each
        // piece, so nothing is held while the receiver takes it; deferred, it does not ask for the
        // right to write.
        using var together = connection.BeginTransaction(deferred: true);
        using var command = connection.CreateCommand();
        command.CommandText = "SELECT 1 FROM blobs WHERE rowid = $1 AND modified = $2";
        command.Parameters.AddWithValue("$1", id);
        command.Parameters.AddWithValue("$2", modified);
        // The row is gone or its time has changed, so pieces sent before belong to other content.
        if (command.ExecuteScalar() is null) return false;
        using var content = new SqliteBlob(connection, "blobs", "content", id, readOnly: true) { Position = from };
        content.ReadExactly(into);
        return true;
    }

    /// <summary>
    /// Replaces all the metadata of the blob but not that of its snapshots. The new time changes
    /// the ETag and stops downloads under way.
    /// </summary>
    private Task SetMetadata(HttpRequest request, HttpResponse response, string container, string blob)
    {
        var now = clock();
        return Done(database.Run("UPDATE blobs SET metadata = $1, modified = $2 WHERE container = $3 AND name = $4 AND snapshot = ''",
            MetadataOf(request), now.Ticks, container, blob) == 1 ? Confirm(response, 200, now) : Refuse(response, 404, "BlobNotFound"));
    }

    private Task Snapshot(HttpRequest request, HttpResponse response, string container, string blob)
    {
        // Of every save a few older states are enough.
        const int Kept = 5;
        var now = clock();
        // All parts have a fixed width, so sorting these names as text sorts them by time, which
        // the deletion of older ones below relies on.
        var name = now.ToString("yyyy-MM-dd'T'HH:mm:ss.fffffff'Z'", CultureInfo.InvariantCulture);
        return Done(database.Together(() =>
        {
            // A missing blob has length 0 here; the insert below then copies nothing and answers
            // 404.
            var length = LengthOf(container, blob);
            // The name is the new snapshot's, so the blob itself counts. Older snapshots are
            // dropped only afterwards, so the new one must fit beside them.
            if (!HasRoom(container, blob, name, length)) return Refuse(response, 413, "RequestBodyTooLarge");
            if (!database.HasDiskFor(length)) return Refuse(response, 507, "InsufficientStorage");
            // The copy keeps the blob's own time of change; when it was taken is told by its name.
            // A second one with the same name replaces the first.
            if (database.Run("INSERT OR REPLACE INTO blobs (container, name, snapshot, type, metadata, modified, content) "
                + "SELECT container, name, $1, type, metadata, modified, content FROM blobs WHERE container = $2 AND name = $3 AND snapshot = ''", name, container, blob) == 0)
                return Refuse(response, 404, "BlobNotFound");
            // A sixth snapshot pushes out the oldest. The first condition on the snapshot keeps
            // the blob itself from being deleted.
            database.Run("DELETE FROM blobs WHERE container = $1 AND name = $2 AND snapshot <> '' AND snapshot NOT IN "
                + $"(SELECT snapshot FROM blobs WHERE container = $1 AND name = $2 AND snapshot <> '' ORDER BY snapshot DESC LIMIT {Kept})", container, blob);
            response.Headers["x-ms-snapshot"] = name;
            return Confirm(response, 201, now);
        }));
    }

    /// <summary>
    /// Takes the snapshots along, as no condition leaves them out.
    /// </summary>
    private Task Delete(HttpResponse response, string container, string blob) =>
        Done(database.Run("DELETE FROM blobs WHERE container = $1 AND name = $2", container, blob) > 0
            ? Confirm(response, 202, clock()) : Refuse(response, 404, "BlobNotFound"));

    /// <summary>
    /// Without such a blob there is no value, and the length counts as 0.
    /// </summary>
    private long LengthOf(string container, string blob) => database.Value("SELECT length(content) FROM blobs WHERE container = $1 AND name = $2 AND snapshot = ''", container, blob) as long? ?? 0;

    /// <summary>Whether a player's own container can take more. Shared ones have no limit here: others see to what lies in them.</summary>
    private bool HasRoom(string container, string blob, string snapshot, long bytes) => StorageAccess.IsShared(container)
        || database.Rows("SELECT count(*), coalesce(sum(length(content)), 0) FROM blobs WHERE container = $1 AND NOT (name = $2 AND snapshot = $3)",
            row => row.GetInt64(0) < MostFiles && row.GetInt64(1) + bytes <= LargestStore, container, blob, snapshot)[0];

    /// <summary>Whether this can name a blob or container; nothing that could lead out of its place can.</summary>
    private static bool IsName(string name) => name is not ("" or "." or "..") && name.Length <= 200 && name.AsSpan().IndexOfAny('/', '\\') < 0;

    /// <summary>Whether what is noted of a blob can be told again. If it could not, nobody would get the blob either.</summary>
    internal static bool CanGoOut(string text) => !text.AsSpan().ContainsAnyExceptInRange(' ', '~');

    /// <summary>
    /// These headers are checked together because the content type and the metadata are sent back
    /// as headers later. A missing content type passes as an empty text.
    /// </summary>
    private static bool CanGoOut(HttpRequest request) => CanGoOut(request.ContentType ?? "")
        && request.Headers.Where(static h => h.Key.StartsWith("x-ms-", StringComparison.OrdinalIgnoreCase)).All(static h => CanGoOut(h.Value.ToString()));

    /// <summary>
    /// "x-ms-meta-Level: 3" is stored as "Level" with the value "3", and Read puts the prefix back.
    /// </summary>
    private static string MetadataOf(HttpRequest request) => JsonSerializer.Serialize(request.Headers
        .Where(h => h.Key.StartsWith(MetadataPrefix, StringComparison.OrdinalIgnoreCase)).ToDictionary(h => h.Key[MetadataPrefix.Length..], h => h.Value.ToString()));

    /// <summary>
    /// The time must be UTC, since the "R" format writes GMT without converting. The ETag is made
    /// from the ticks in hexadecimal, so 255 would give "0xFF", and it changes whenever the time
    /// does.
    /// </summary>
    private static bool Confirm(HttpResponse response, int status, DateTime modified)
    {
        response.StatusCode = status;
        response.Headers.LastModified = modified.ToString("R", CultureInfo.InvariantCulture);
        response.Headers.ETag = $"\"0x{modified.Ticks:X}\"";
        return true;
    }

    /// <summary>
    /// Sets the status and the code but writes no body. False lets it stand as the result of a
    /// failed check.
    /// </summary>
    private static bool Refuse(HttpResponse response, int status, string code)
    {
        response.StatusCode = status;
        response.Headers["x-ms-error-code"] = code;
        return false;
    }

    /// <summary>
    /// The work is done by the time this is called, as its argument is evaluated first; it merely
    /// turns the result into a finished task for the table in Answer.
    /// </summary>
    private static Task Done(bool _) => Task.CompletedTask;
}

/*
 * Carries requests to the blob store from the game's thread to a worker and brings each reply back
 * in a later frame. Ask runs WithAccess, which reuses or renews the signatures in the shared
 * access field, then has Send run Exchange on a worker. The request itself is a delegate from Get,
 * GetProperties, Put, SetMetadata or Snapshot; the reading ones fill the Reply that Read then
 * completes. Failures come back as replies whose status callers must check, with 0 where the store
 * gave no answer.
 */
using System.Text;
using Azure;
using Azure.Core.Pipeline;
using Azure.Storage.Blobs;
using Azure.Storage.Blobs.Models;
using Larkmoor.Services;
using HttpStatusCode = System.Net.HttpStatusCode;

namespace Larkmoor.BackEnd;

/// <content>One request after the other, each on a thread of its own.</content>
public sealed partial class AzureManager
{
    private const float PatienceSeconds = 30;

    /// <summary>What came back. Without an answer the status is 0.</summary>
    private sealed record Reply(HttpStatusCode Status, string Error = "")
    {
        public byte[] Body = [];
        public Dictionary<string, string>? Metadata;
        public string? Modified;
        /// <summary>
        /// Seconds, counted from the start of the request, before which Send does not deliver the
        /// reply.
        /// </summary>
        public float HeldBack;

        /// <summary>
        /// GetString keeps a leading byte order mark, which would otherwise become the first
        /// character of the text that callers parse.
        /// </summary>
        public string Text => Encoding.UTF8.GetString(Body).TrimStart('\uFEFF');
    }

    /// <summary>What the player may open at present.</summary>
    private Storage? access;
    /// <summary>
    /// On the scale of Clock.RealTime: storage opened at 100 for 3600 seconds is renewed once the
    /// clock is past 3700.
    /// </summary>
    private float accessEnds;

    /// <summary>The player's container is known to exist.</summary>
    private bool containerCreated;

    private void InternalDispose() => (containerCreated, access) = (false, null);

    private static Response Get(BlobClient blob, Reply reply)
    {
        var answer = blob.DownloadContent();
        reply.Body = answer.Value.Content.ToArray();
        return answer.GetRawResponse();
    }

    private static Response GetProperties(BlobClient blob, Reply reply)
    {
        var answer = blob.GetProperties();
        // Copied so that keys are found whatever their case.
        reply.Metadata = new Dictionary<string, string>(answer.Value.Metadata, StringComparer.OrdinalIgnoreCase);
        return answer.GetRawResponse();
    }

    private static Func<BlobClient, Reply, Response> Put(string text, string kind) => Put(Encoding.UTF8.GetBytes(text), kind);
    /// <summary>
    /// Without conditions the upload replaces a blob of that name together with its metadata; null
    /// metadata leaves it with none.
    /// </summary>
    private static Func<BlobClient, Reply, Response> Put(byte[] content, string kind, Dictionary<string, string>? metadata = null) => (blob, _) =>
        blob.Upload(new BinaryData(content), new BlobUploadOptions { HttpHeaders = new BlobHttpHeaders { ContentType = kind }, Metadata = metadata }).GetRawResponse();

    private static Func<BlobClient, Reply, Response> SetMetadata(Dictionary<string, string> metadata) => (blob, _) => blob.SetMetadata(metadata).GetRawResponse();
    private static Response Snapshot(BlobClient blob, Reply reply) => blob.CreateSnapshot().GetRawResponse();

    private void Ask(string container, string name, Func<BlobClient, Reply, Response> request, Action<Reply> onReply, bool again = false) => StartRoutine(WithAccess(opened =>
    {
        if (!opened || !access!.Signatures.TryGetValue(container, out var signature)) onReply(new Reply(0, "The blob store is not open to this player."));
        else
        {
            StartRoutine(Send($"{access.Address}/{container}/{Uri.EscapeDataString(name)}", signature, request, reply =>
            {
                // A first 403 drops the signatures and asks once more with new ones; a second goes
                // to the caller, so the request is sent twice at most.
                if (reply.Status != HttpStatusCode.Forbidden || again)
                {
                    onReply(reply);
                    return;
                }
                access = null;  // the computer slept, and this program's seconds with it; or the player's rights have changed
                Ask(container, name, request, onReply, again: true);
            }));
        }
    }));

    private IEnumerator<Wait> WithAccess(Action<bool> goOn)
    {
        // Waiting even when access is still valid keeps the callback from running inside the
        // caller's own call.
        yield return Wait.NextFrame;
        if (access is null || Clock.RealTime > accessEnds)
        {
            var answered = false;
            // Cleared first, so that a failed opening ends in goOn(false) and not with expired
            // signatures.
            access = null;
            ServiceClient.Ask(new OpenStorage(), storage =>
            {
                (access, accessEnds, answered) = (storage, Clock.RealTime + storage.Seconds, true);
            }, error =>
            {
                Log.Info($"The blob store does not open: {error.Report}");
                answered = true;
            });
            while (!answered) yield return Wait.NextFrame;
        }
        goOn(access is not null);
    }

    private static IEnumerator<Wait> Send(string address, string signature, Func<BlobClient, Reply, Response> request, Action<Reply> onReply)
    {
        var (reply, started) = (new Reply(0, "no network"), Clock.RealTime);
        if (!Faults.Current.Refuses(address)) yield return Wait.For(Worker.Do("Blob store", () => reply = Exchange(new Uri($"{address}?{signature}"), request)));
        // The time already spent counts: held for 5 seconds after an exchange of 2, the reply
        // waits 3 more. Held for 40, it is given up at 30 as "no answer", though the store may
        // have carried out the request.
        var held = reply.HeldBack + Faults.Current.DelaySeconds;
        while (Clock.RealTime < started + Math.Min(held, PatienceSeconds)) yield return Wait.NextFrame;
        onReply(held < PatienceSeconds ? reply : new Reply(0, "no answer"));
    }

    /// <summary>Runs on a worker thread.</summary>
    private static Reply Exchange(Uri address, Func<BlobClient, Reply, Response> request)
    {
        var reply = new Reply(0);
        try
        {
            return Read(request(new BlobClient(address, Client.Options), reply), reply);
        }
        catch (RequestFailedException e) when (e.GetRawResponse() is { } answer)
        {
            // The client throws for error statuses such as 404, yet these are answers too, so
            // their status is kept for the caller.
            return Read(answer, reply) with { Error = e.ErrorCode ?? answer.ReasonPhrase };
        }
        catch (Exception e)
        {
            return reply with { Error = e.Message.Split('\n')[0] };  // whatever follows may tell the signature
        }
    }

    private static Reply Read(Response answer, Reply reply)
    {
        // Networks that want a login of their own answer anything, too.
        if (!answer.Headers.Contains("x-ms-request-id")) return new Reply(0, "This was not the blob store.");
        reply.Modified = answer.Headers.TryGetValue("Last-Modified", out var date) ? date : null;
        reply.HeldBack = answer.Headers.TryGetValue(ServiceFaults.HeldBack, out var seconds) ? float.Parse(seconds, System.Globalization.CultureInfo.InvariantCulture) : 0;
        // The copy keeps the body and metadata that the request has filled in.
        return reply with { Status = (HttpStatusCode)answer.Status };
    }

    [KeepStatics]
    private static class Client
    {
        /// <summary>The client's options: it tries once only, since this class repeats and counts the tries itself.</summary>
        internal static readonly BlobClientOptions Options = new(BlobClientOptions.ServiceVersion.V2021_08_06)
        {
            Retry = { MaxRetries = 0, NetworkTimeout = TimeSpan.FromSeconds(PatienceSeconds) },
            Transport = new HttpClientTransport(new SocketsHttpHandler { UseCookies = false, AllowAutoRedirect = false }),  // its own one takes any proxy that the environment names
            Diagnostics = { IsLoggingEnabled = false, IsTelemetryEnabled = false, IsDistributedTracingEnabled = false },
        };
    }
}

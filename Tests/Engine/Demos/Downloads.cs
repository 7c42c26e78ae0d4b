/*
 * Runs a small HTTP server on the loopback address and shows three downloads from it as bars that
 * grow and change colour. Build gets the address from Serve and gives each Bar its own request,
 * which the bar then polls every frame. The server sends the same bytes whatever path is asked
 * for, so the outcomes differ by AbortAt and by what goes wrong on the receiving side.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;

namespace Engine.Demos;

/// <summary>
/// Three downloads from a slow server. The first completes (green), the second is aborted halfway (grey), the third meets whatever
/// <c>--faults fail=c.bin</c> or <c>--faults disk-full</c> lets go wrong (red).
/// </summary>
public sealed class Downloads : Demo
{
    /// <summary>
    /// 50 pieces of 20,000 bytes make 1,000,000 bytes, and 50 pauses of 60 ms make a download last
    /// at least 3 seconds.
    /// </summary>
    private const int Pieces = 50, PieceBytes = 20_000, PieceMilliseconds = 60;

    public override void Build()
    {
        new SceneObject("camera").Add<Camera>().Background = new Color(0.2f, 0.1f, 0.3f);
        var address = Serve();
        for (var i = 0; i < 3; i++)
        {
            var item = new SceneObject($"download {i}");
            item.Transform.LocalPosition = new Vector3(0, 120 - 120 * i, 0);
            var file = (char)('a' + i) + ".bin";
            item.Add<Bar>().Request = WebRequest.ToFile(address + file, Path.Combine(App.PersistentFolder, "Downloads", file));
        }
        Scenes.Find("download 1")!.Get<Bar>()!.AbortAt = 0.5f;
    }

    private static string Serve()
    {
        // The prefix below needs a definite port. Port 0 makes the system pick a free one, which
        // is released before the server takes it.
        int port;
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            port = ((IPEndPoint)free.LocalEndpoint).Port;
        }
        var server = new HttpListener { Prefixes = { $"http://127.0.0.1:{port}/" } };
        server.Start();
        // Answer is not awaited, so the loop takes the next request while earlier ones still
        // trickle.
        Worker.Run("Slow server", () =>
        {
            while (true) _ = Answer(server.GetContext().Response);
        });
        return $"http://127.0.0.1:{port}/";
    }

    private static async Task Answer(HttpListenerResponse answer)
    {
        answer.ContentLength64 = Pieces * PieceBytes;
        for (var i = 0; i < Pieces; i++)
        {
            await answer.OutputStream.WriteAsync(new byte[PieceBytes]);
            await Task.Delay(PieceMilliseconds);
        }
        answer.Close();
    }

    private sealed class Bar : SceneComponent
    {
        internal WebRequest Request = null!;
        /// <summary>
        /// Progress ends at 1, so 2 means that the bar does not abort.
        /// </summary>
        internal float AbortAt = 2;
        private float reached;

        protected override void EachFrame()
        {
            // After an error reached keeps its last value, so the bar stays as long as it got and
            // an aborted one stays grey.
            if (!Request.Done) reached = Request.Progress;
            else if (Request.Error == WebError.None) reached = 1;
            var aborted = reached >= AbortAt;
            if (aborted) Request.Abort();
            var color = !Request.Done ? new Color(1, 0.78f, 0.24f) : Request.Error == WebError.None ? new Color(0.46f, 0.7f, 0.34f)
                : aborted ? new Color(0.5f, 0.5f, 0.5f) : new Color(0.85f, 0.25f, 0.25f);
            (this.Get<Block>() ?? SceneObject.Add<Block>()).Set(new Vector2(4 + 400 * reached, 30), color);
        }
    }
}

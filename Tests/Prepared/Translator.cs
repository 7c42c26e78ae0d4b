/*
 * Answers HTTP requests on a free loopback port with their query's text in upper case, one after
 * another. The constructor picks the port and starts the loop, which ends when Dispose closes the
 * listener.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Larkmoor.Prepared;

/// <summary>A translating service whose only language is loud. A host asks it when its settings name the address.</summary>
public sealed class Translator : IDisposable
{
    private readonly HttpListener listener = new();

    public Translator()
    {
        // Port 0 has the system choose a free port. The probe must be disposed before the listener
        // can take that number.
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/";
        }
        listener.Prefixes.Add(Address);
        listener.Start();
        // Not awaited, since the loop ends only with the listener.
        _ = Serve();
    }

    public string Address { get; }

    private async Task Serve()
    {
        try
        {
            while (true)
            {
                var call = await listener.GetContextAsync();
                await call.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes((call.Request.QueryString["text"] ?? "").ToUpperInvariant()));
                call.Response.Close();
            }
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException) { }  // it was closed
    }

    public void Dispose() => listener.Close();
}

using System.Net;
using Engine;
using Larkmoor.Services;
using Newtonsoft.Json;

namespace Tour;

/// <summary>
/// In a chapter time goes by in frames, not by the clock on the wall: a fast machine plays it faster than life, and a busy one as well as any.
/// The device and the game's services, which belong to the chapter, live in the same time.
/// </summary>
internal sealed class ChapterTime
{
    private const float FrameSeconds = 1 / 20f;

    private readonly Order order;
    private DateTime start;

    internal ChapterTime(DateTime start, Order order, Player player, bool hasTranslator)
    {
        (this.start, this.order) = (start, order);
        player.FrameSeconds = FrameSeconds;
        Engine.BackEnd.Graphics = new Glances(Engine.BackEnd.Graphics);
        Device.HostTime = () => this.start + player.Played;
        if (order.Host is not null)
        {
            ServiceClient.Addresses = JsonConvert.DeserializeObject<GameSettings>(File.ReadAllText(order.Host))!;
            return;
        }
        if (hasTranslator) new HostSettings { TranslatorAddress = new Translator().Address }.Save(Path.Combine(Folder, "host.json"));
        StartServices();
        ServiceClient.Addresses = Services.Games;
    }

    internal ServicesHost Services { get; private set; } = null!;

    private string Folder => Directory.CreateDirectory(Path.Combine(order.DataFolder, "Services")).FullName;

    /// <summary>Starts the online services; if they ran before, at the same address, where the game looks for them.</summary>
    internal void StartServices()
    {
        Services = ServicesHost.Start(new ServicesOptions
        {
            Folder = Folder,
            Address = new IPEndPoint(IPAddress.Loopback, Services is null ? 0 : new Uri(Services.Games.ServicesAddress).Port),
            BundlesFolder = Path.Combine(App.DataFolder, "..", "downloads"),
        });
        Services.Clock = static () => Device.UtcNow;
        Services.Started.Wait();
    }

    internal void EndServices() => Services.DisposeAsync().AsTask().Wait();

    internal void PutForward(TimeSpan duration) => start += duration;
}

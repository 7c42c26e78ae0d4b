using Engine;
using Larkmoor.Services;

namespace Tour;

/// <summary>
/// In a chapter time goes by in frames, not by the clock on the wall: a fast machine plays it faster than life, and a busy one as well as any.
/// The device and the game's services, which belong to the chapter, live in the same time.
/// </summary>
internal sealed class ChapterTime
{
    private const float FrameSeconds = 1 / 20f;

    private DateTime start;

    internal ChapterTime(DateTime start, Order order, Player player)
    {
        this.start = start;
        player.FrameSeconds = FrameSeconds;
        Engine.BackEnd.Graphics = new Glances(Engine.BackEnd.Graphics);
        Device.HostTime = () => this.start + player.Played;
        Services = ServicesHost.Start(new ServicesOptions
        {
            Folder = Directory.CreateDirectory(Path.Combine(order.DataFolder, "Services")).FullName,
            BundlesFolder = Path.Combine(App.DataFolder, "..", "downloads"),
        });
        Services.Clock = static () => Device.UtcNow;
        Services.Started.Wait();
        ServiceClient.Addresses = Services.Games;
    }

    internal ServicesHost Services { get; }

    internal void PutForward(TimeSpan duration) => start += duration;
}

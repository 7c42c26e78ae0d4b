using System.Numerics;
using System.Text.Json;
using Engine;
using Larkmoor.Services;

namespace Tour;

/// <summary>
/// Treats each screen badly: the window is minimised and restored, and gets another size, in which the game goes on. The services run apart from the
/// game, and answer only while it asks the player to try again.
/// </summary>
internal sealed class Rough : IDisposable
{
    private const string AllCalls = "";

    /// <summary>Shares of the first size: narrow, wide, small, taller and flatter than the game's picture can be, and as it was.</summary>
    private static readonly (float Width, float Height)[] shapes = [(0.75f, 1), (1, 0.75f), (0.6f, 0.6f), (0.6f, 0.95f), (1, 0.6f), (1, 1)];

    private readonly Player player;
    private readonly ServicesHost services;
    private readonly DesktopWindow window = (DesktopWindow)Engine.BackEnd.Window;
    private readonly Vector2 first;
    private int turn;
    private bool synced;

    internal Rough(Player player, string dataFolder)
    {
        this.player = player;
        first = window.Size;
        services = ServicesHost.Start(new ServicesOptions
        {
            Folder = Directory.CreateDirectory(Path.Combine(dataFolder, "Host")).FullName,
            BundlesFolder = Path.Combine(App.DataFolder, "..", "downloads"),
        });
        services.Started.Wait();
        PlayersManager.OnSaveWasSynced += result => synced = result;
        File.WriteAllText(Path.Combine(dataFolder, "services.json"), JsonSerializer.Serialize(services.Games));
    }

    internal void Shake(string screen)
    {
        player.Until($"a calm {screen}", static () => Sight.Calm && Sight.Front is not ActivityView);
        var (front, failure) = (Sight.Front, turn % 3);
        SwitchOff(failure);
        window.Minimised = true;
        player.Until("the window to be minimised, which takes a window manager", () => window.Minimised);
        player.Wait(0.5f);
        window.Minimised = false;
        player.Until("the window to come back", () => !window.Minimised);

        var complaint = player.Await<MessageBoxViewController>(but: front);
        if (turn == 0) player.Look($"{screen} without services");
        SwitchOn();
        synced = false;
        player.Press("trying again", () => complaint.ButtonLeft.SceneObject.ActiveInScene ? complaint.ButtonLeft : complaint.ButtonCenter);
        player.Until("the services", () => synced && Sight.Calm && (Sight.Front == front || Sight.Front is HOPauseTapWindowController));
        if (Sight.Front is HOPauseTapWindowController pause && pause != front) player.Press(pause, nameof(pause.Close));
        player.Until($"{screen} as it was", () => Sight.Calm && Sight.Front == front);

        var shape = shapes[turn++ % shapes.Length];
        var (width, height) = (Math.Max((int)(first.X * shape.Width), DesktopWindow.SmallestWidth), Math.Max((int)(first.Y * shape.Height), DesktopWindow.SmallestHeight));
        window.SetSize(width, height);
        player.Until($"a window of {width}x{height}", () => window.Size == new Vector2(width, height));
        player.Wait(0.1f);  // the game hears of it with its next frame
        player.Look($"{screen}, {width}x{height}");
        // Until the next screen, too. The way into the town is the one that cannot be gone without them.
        if (Sight.InTown || Sight.Round is not null) services.Faults.Set(AllCalls, FaultKind.Drop);
    }

    private void SwitchOff(int how)
    {
        if (how == 0) Faults.Current.Offline = true;
        else services.Faults.Set(AllCalls, how == 1 ? FaultKind.Drop : FaultKind.Refuse);
    }

    private void SwitchOn()
    {
        Faults.Current.Offline = false;
        services.Faults.Clear();
    }

    public void Dispose() => services.DisposeAsync().AsTask().Wait();
}

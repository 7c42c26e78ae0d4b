using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>One host of online services for all tests; each test plays there as a new player.</summary>
[KeepStatics]
internal static class SharedServices
{
    internal static readonly string Folder = Directory.CreateTempSubdirectory("larkmoor-services-").FullName;
    private static readonly ServicesHost host = Start();

    /// <summary>The host, with nothing left of the test before, on the game's time.</summary>
    internal static ServicesHost For(Host game)
    {
        host.Faults.Clear();
        host.NewestVersion = 0;
        host.Clock = () => game.DeviceTime;
        return host;
    }

    private static ServicesHost Start()
    {
        AppDomain.CurrentDomain.ProcessExit += static (_, _) =>
        {
            host.DisposeAsync().AsTask().Wait();
            Directory.Delete(Folder, recursive: true);
        };
        return ServicesHost.Start(new ServicesOptions { Folder = Folder });
    }
}

using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>One host of online services for all tests; each test plays there as a new player.</summary>
[KeepStatics]
internal static class SharedServices
{
    internal static readonly string Folder = Directory.CreateTempSubdirectory("larkmoor-services-").FullName;
    /// <summary>Address, account and key of an emulator that takes the place of the host's own blob store. It goes by the real time.</summary>
    private static readonly string[]? otherStore = Environment.GetEnvironmentVariable("BLOB_STORE")?.Split(' ');
    internal static readonly string Settings = Path.Combine(Folder, "host.json");
    private static readonly ServicesHost host = Start();

    /// <summary>The host, with nothing left of the test before, on the game's time.</summary>
    internal static ServicesHost For(Host game)
    {
        host.Faults.Clear();
        host.NewestVersion = 0;
        host.TitleData.Clear();
        host.Clock = otherStore is null ? () => game.DeviceTime : static () => DateTime.UtcNow;
        return host;
    }

    private static ServicesHost Start()
    {
        if (otherStore is [var address, var account, var key])
            new HostSettings { BlobAddress = address, BlobAccount = account, BlobKey = key }.Save(Settings);
        AppDomain.CurrentDomain.ProcessExit += static (_, _) =>
        {
            host.DisposeAsync().AsTask().Wait();
            Directory.Delete(Folder, recursive: true);
        };
        return ServicesHost.Start(new ServicesOptions { Folder = Folder });
    }
}

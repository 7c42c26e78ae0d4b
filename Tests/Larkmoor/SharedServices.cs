using System.Security.Cryptography;
using Larkmoor.Services;
using static Larkmoor.Frame.AssetBundlesProvider.BunnyCDNFilesProvider;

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
        host.Moderators.Clear();
        if (host.Started.IsCompletedSuccessfully) host.Database.Run("UPDATE accounts SET folded = NULL");  // names are free again
        host.Clock = otherStore is null ? () => game.DeviceTime : static () => DateTime.UtcNow;
        Publish(App.Version, ("small.dat", [1, 2, 3]));
        return host;
    }

    /// <summary>Lets games fetch these bundles and no others.</summary>
    internal static void Publish(string version, params IEnumerable<(string Name, byte[] Content)> files)
    {
        var catalog = new Catalog { Version = version };
        foreach (var (name, content) in files)
        {
            catalog.Files.Add(new CatalogFile { Name = name, Size = content.Length, Hash = Convert.ToHexStringLower(MD5.HashData(content)) });
            if (name == Path.GetFileName(name)) File.WriteAllBytes(Path.Combine(Published, name), content);
        }
        PublishCatalog(Serialization.Serialize(catalog));
    }

    internal static void PublishCatalog(string text) => File.WriteAllBytes(Path.Combine(Published, "catalog.bin"), Zip.Compress(text));

    private static string Published => Directory.CreateDirectory(Path.Combine(Folder, "Bundles", App.Version, "Android")).FullName;

    private static ServicesHost Start()
    {
        if (otherStore is [var address, var account, var key])
            new HostSettings { BlobAddress = address, BlobAccount = account, BlobKey = key }.Save(Settings);
        AppDomain.CurrentDomain.ProcessExit += static (_, _) =>
        {
            host.DisposeAsync().AsTask().Wait();
            Directory.Delete(Folder, recursive: true);
        };
        return ServicesHost.Start(new ServicesOptions { Folder = Folder, BundlesFolder = Path.Combine(Folder, "Bundles") });
    }
}

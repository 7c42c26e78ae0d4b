using System.Net;
using System.Text.Json;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A computer plays with one host and with another, or alone, and the host itself moves.</summary>
public sealed class OtherHostTests : ComputersTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("shared-host-").FullName;
    private ServicesHost shared;

    public OtherHostTests() => shared = StartHost();

    protected override bool SharesHost => false;

    private ServicesHost StartHost(string name = "ours", int port = 0)
    {
        var host = ServicesHost.Start(new ServicesOptions { Folder = Directory.CreateDirectory(Path.Combine(folder, name)).FullName, Address = new(IPAddress.Loopback, port), BundlesFolder = Path.Combine(SharedServices.Folder, "Bundles") });
        host.Clock = () => Host.DeviceTime;
        host.Started.Wait();
        return host;
    }

    private void EndHost() => shared.DisposeAsync().AsTask().Wait();

    private string SettingsOf(int computer) => Path.Combine(Directory.CreateDirectory(Path.Combine(App.PersistentFolder, "..", $"{computer}")).FullName, "services.json");

    private Game StartWithFriends(int computer)
    {
        GoToFriends(computer);
        return Arrive();
    }

    private void GoToFriends(int computer)
    {
        if (!Host.Ended) CloseGame();
        File.WriteAllText(SettingsOf(computer), JsonSerializer.Serialize(shared.Games));
        Computer = computer;
        Restart();
    }

    private void StartAlone(int computer)
    {
        if (!Host.Ended) CloseGame();
        File.Delete(SettingsOf(computer));
        Computer = computer;
        Restart();
    }

    [Fact]
    public void WhoPlaysAloneStaysSignedInWithFriends()
    {
        Rest();
        StartWithFriends(1);
        LinkGameAccount();
        StartAlone(1);
        Arrive();
        StartWithFriends(1);
        Assert.True(Facade.IsGoogleLinked);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AHostThatMovesIsTheSame(bool isRegistered)
    {
        Rest();
        StartWithFriends(1);
        if (isRegistered) Register();
        var played = Play(50);
        EndHost();
        shared = StartHost();
        Assert.Equal(played, StartWithFriends(1));
        Assert.Equal(isRegistered, Facade.IsPlayfabLinked);
    }

    /// <summary>Where somebody is on a visit, the network may give the same addresses as at home.</summary>
    [Fact]
    public void AnotherHostAtTheSameAddressIsNotTheSame()
    {
        Rest();
        StartWithFriends(1);
        Register();
        var played = Play(50);
        var port = new Uri(shared.Games.ServicesAddress).Port;
        EndHost();
        shared = StartHost("theirs", port);
        Assert.NotEqual(played.Account, StartWithFriends(1).Account);
        CloseGame();
        EndHost();
        shared = StartHost(port: port);
        Assert.Equal(played, StartWithFriends(1));
        Assert.True(Facade.IsPlayfabLinked);
    }

    public override void Dispose()
    {
        base.Dispose();
        EndHost();
        Directory.Delete(folder, recursive: true);
    }
}

using System.IO.Compression;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>
/// A version that let both logins run, of which each led away from the other's game, has brought a computer into a start without an end. Host and notes are
/// as it has left them: the computer had linked its game account, and then somebody logged in by another game's address.
/// </summary>
public sealed class EndlessStartTests : ComputersTest
{
    private const string Notes = """
        {
          "deviceID": "6ec116b38ce14533aca21d2c45fae396",
          "SST": "63903200414349",
          "SST_Record": "level=1 xp=1 coins=1020 crystals=10 coupons=0 inventory=-1469588595",
          "SST_PID": "1AD2C4BEC44A1258",
          "GameServicesAccount": "15fc7f36@players.localhost",
          "PF_GooglePlayLogin": 1,
          "PF_PlayfabLogin_CredsSaved": 1,
          "PF_PlayfabLogin_l": "ada@35b7dcbe30b1427f90897f1767dc486e.org",
          "PF_PlayfabLogin": 1
        }
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("earlier-host-").FullName;

    protected override bool SharesHost => false;

    [Fact]
    public async Task TheStartComesToItsEndAndTheOwnGameIsThere()
    {
        using (var kept = new StreamReader(GetType().Assembly.GetManifestResourceStream("endless-start.db")!))
        using (var packed = new ZLibStream(new MemoryStream(Convert.FromBase64String(kept.ReadToEnd())), CompressionMode.Decompress))
        using (var file = File.Create(Path.Combine(folder, "services.db")))
            packed.CopyTo(file);
        await using var host = StartHost(folder);

        Computer = 2;
        var files = Directory.CreateDirectory(Path.Combine(App.PersistentFolder, "..", "2")).FullName;
        File.WriteAllText(Path.Combine(files, "preferences.json"), Notes);
        File.WriteAllText(Path.Combine(files, "game-accounts"), "52AXS-PVRYZ-9JFD3-PVBWK-0G39A");
        File.WriteAllText(Path.Combine(files, "login-token"), "7ADE0E9E09C728DFFAE103098A19885EC2ABC37F2462D542FF59A07C66978184");
        Directory.CreateDirectory(Path.Combine(files, "Saves"));
        File.WriteAllBytes(Path.Combine(files, "Saves", "game.sav"), (byte[])host.Database.Value("SELECT content FROM blobs WHERE container = '1ad2c4bec44a1258'")!);
        Host.DeviceTime += TimeSpan.FromDays(1);
        Open();
        var (own, other) = (new Game("1AD2C4BEC44A1258", 1020), new Game("9C0AD703000FC977", 1050));
        Assert.Equal(other, Arrive());
        Open();
        Assert.Equal(other, Arrive());
        LogOut();
        Assert.Equal(own, Arrive());
        Open();
        Assert.Equal(own, Arrive());

        void Open()
        {
            Restart();
            ServiceClient.Addresses = host.Games;
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}

/*
 * Starts the game against a shared host that is silent, gone or of another version, and over data
 * that a later version has written. ShareHost comes before the start, and again after Restart
 * where the host is still to be shared. WaitFor steps until a given message is shown, and the
 * buttons then answer it. Analytics counts tell whether the download and the load happened once,
 * however many attempts came before.
 */
using Larkmoor.Services;
using Microsoft.Data.Sqlite;

namespace Larkmoor.Tests.StartUp;

/// <summary>A game that shares a host which is off or of another version, or whose own data a later version has written.</summary>
public sealed class OtherVersionTests : GameTest
{
    private const int Long = 1_000_000;
    private const string Silent = "ID_Text_Message_SharedHostSilent", Other = "ID_Text_Message_SharedHostOtherVersion", Newer = "ID_Text_Message_NewerVersionNeeded";

    /// <summary>
    /// The catalogue on the host's side, in a folder named after the version. Without it the host
    /// answers but has nothing for this version.
    /// </summary>
    private static string Catalog => Path.Combine(SharedServices.Folder, "Bundles", App.Version, "Android", "catalog.bin");
    private static int CountOf(string name) => Analytics.Events.Count(e => e.Name == name);

    private void WaitFor(string message) => Assert.True(Host.StepUntil(() => Message == message, Long), $"{message} was awaited, {Message} is there.");

    [Theory]
    [InlineData(Silent)]
    [InlineData(Other)]
    public void AtTheFirstStartTheHostIsAskedAgainUntilItAnswers(string message)
    {
        ShareHost();
        if (message == Silent) Services.Faults.Set("/bundles/", FaultKind.Drop);
        else File.Delete(Catalog);
        // The message must come back after each of two presses while nothing has changed. The host
        // is put right before the third press, which then leads through the load.
        for (var i = 0; i < 2; i++)
        {
            WaitFor(message);
            Assert.Contains("services.json", WindowOf<MessageBoxViewController>()!.MessageInfo.messageText);
            PressLeft();
        }
        WaitFor(message);
        Services.Faults.Clear();
        SharedServices.Publish(App.Version, ("small.dat", [1, 2, 3]));
        PressLeft();
        Load();
        // The failed attempts must leave no second download or load behind.
        Assert.Equal((1, 1), (CountOf("BundlesDownloadFinished"), CountOf("StartUp:LoadGame")));
    }

    /// <summary>The bundles come again by themselves, and whoever is told so is not told twice of the same attempt.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AHostThatGoesAwayDuringTheDownloadIsWaitedFor(bool pressed)
    {
        ShareHost();
        // The catalogue still arrives, so the host is lost in the middle of the download and not
        // at the beginning.
        Services.Faults.Set("small.dat", FaultKind.Drop);
        WaitFor(Silent);
        if (pressed)
        {
            PressLeft();
            Host.Step(60);
            // After the press the message stays away for 60 steps and then returns for the new
            // attempt. Without a press nothing is answered, and the download has to go on by
            // itself.
            Assert.Null(Message);
            WaitFor(Silent);
        }
        Services.Faults.Clear();
        if (pressed) PressLeft();
        Load();
        Assert.Equal((null, 1, 1), (Message, CountOf("BundlesDownloadFinished"), CountOf("StartUp:LoadGame")));
    }

    /// <summary>Whether nobody answers, or somebody else does.</summary>
    [Theory]
    [InlineData(FaultKind.Drop)]
    [InlineData(FaultKind.Wrong)]
    [InlineData(FaultKind.Delay)]
    public void WithoutACatalogueTheGameSoonGoesOnWithWhatIsThere(FaultKind fault)
    {
        ShareHost();
        Load();
        Restart();
        ShareHost();
        Services.Faults.Set("catalog.bin", fault, ServiceFaults.Forever);
        // 300 steps are allowed, about five seconds, although the fault lasts for ever: with its
        // bundles in place, the game must not wait for the catalogue.
        Assert.True(Host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 60 * 5));
        Assert.Equal(0, CountOf("StartUp:Error"));
        TakeErrors();
    }

    /// <summary>Also to a game that lacks nothing: its friends have updated theirs, say.</summary>
    [Fact]
    public void AHostThatHasBecomeAnotherVersionSaysSo()
    {
        ShareHost();
        Load();
        Restart();
        ShareHost();
        // The bundles are complete from the first run, so the message can come from the missing
        // catalogue alone.
        File.Delete(Catalog);
        WaitFor(Other);
    }

    /// <summary>Nothing that a later version has written is touched.</summary>
    [Theory]
    [InlineData("Services/services.db")]
    [InlineData("Saves/game.sav")]
    [InlineData("Saves/game.sav.bak")]
    public void DataOfALaterVersionAskForIt(string name)
    {
        // A complete run comes first, so that a real save exists; it is altered after Restart and
        // before the new run loads.
        Load();
        InstancesManager.Save(false);
        CloseGame();
        Restart();
        var file = Path.Combine(App.PersistentFolder, name);
        if (name.EndsWith(".db"))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            // Without pooling the connection lets go of the file when it is disposed, so the file
            // can be read and opened again afterwards.
            using (var database = new SqliteConnection($"Data Source={file};Pooling=False"))
            {
                database.Open();
                using var command = database.CreateCommand();
                command.CommandText = "PRAGMA user_version = 1000";
                command.ExecuteNonQuery();
            }
            ServiceClient.Addresses = null!;
        }
        else
        {
            var save = Zip.Decompress(File.ReadAllBytes(PlayersManager.SavePath));
            // Renaming a key makes the save hold something this game does not know, which stands
            // for the work of a later version.
            File.WriteAllBytes(file, Zip.Compress(save.Replace("\"Versions\"", "\"FlyingCarpets\"")));
            // For the backup, the main save is made unreadable, so that the game has to turn to
            // the backup.
            if (file != PlayersManager.SavePath) File.WriteAllText(PlayersManager.SavePath, "spoilt");
        }
        // Taken after the alterations, so the comparison at the end shows just what the start and
        // the end of the program did.
        var before = Contents();
        WaitFor(Newer);
        PressButton();
        Host.Step(2);
        Assert.True(Host.Ended);
        Assert.Equal(before, Contents());
        TakeErrors();

        // Maps each path to its bytes in hex, so that an added, missing or changed file makes the
        // comparison fail. JSON files are left out.
        Dictionary<string, string> Contents() => Directory.GetFiles(Path.GetDirectoryName(file)!).Where(static path => !path.EndsWith(".json")).ToDictionary(static path => path, static path => Convert.ToHexString(File.ReadAllBytes(path)));
    }
}

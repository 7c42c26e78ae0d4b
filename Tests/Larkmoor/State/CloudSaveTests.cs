/*
 * Plays one game against a cloud copy and checks which of the two wins, what the player is asked
 * and what happens when requests fail. PlayElsewhere sets up most conflicts: it leaves 50 coins
 * here, 700 in the cloud and notes that know only the first upload. Tests then call Sync or
 * Restart, answer the notice or the choice, and compare the loaded game with the cloud record.
 * Progress is also read from the analytics events, counted from the last Forget.
 * InstancesManager.Save(true) uploads, while Save(false) stays on this device.
 */
using System.Net;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The save and its copy in the cloud, whichever of the two is further on and whatever fails on the way.</summary>
public sealed class CloudSaveTests : GameTest
{
    private const int Long = 1_000_000;

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static PlayersManager Saves => InstancesManager.PlayersManager;
    private static ReplaceSaveFromServerWithVersionsViewController? Choice => ReplaceSaveFromServerWithVersionsViewController.instance;

    /// <summary>
    /// Number of synchronisation events already reported at the last Forget; while it is 0, Events
    /// holds them from the beginning.
    /// </summary>
    private int before;

    /// <summary>What synchronisations have reported since <see cref="Forget"/>.</summary>
    private List<string> Events => [.. All().Skip(before)];

    private void Forget() => before = All().Count();
    private static IEnumerable<string> All() => Analytics.Events.Select(static e => e.Name).Where(static name => name.StartsWith("Sync:", StringComparison.Ordinal));

    /// <summary>Synchronises a game with 50 coins, which is then here while the cloud holds one with 700, as if another device had gone on with it.</summary>
    private void PlayElsewhere(int experienceHere = 20)
    {
        Load();
        Upload(50, experienceHere);
        string[] notes = ["SST", "SST_PID", "SST_Record"];
        // These are the device's notes after the first upload. A missing one is read as an empty
        // text.
        List<string> known = [.. notes.Select(static note => Preferences.Get(note, ""))];
        Upload(700, 20);
        (Player.Coins, Player.Experience) = (50, experienceHere);
        // Puts the 50 coins back on the disk without uploading them, so the cloud keeps 700.
        InstancesManager.Save(false);
        // With the notes of the second upload the device would take the 700 coins for its own.
        // Restoring the earlier ones makes the cloud look further on.
        foreach (var (note, value) in notes.Zip(known)) Preferences.Set(note, value);
        Preferences.Save();

        void Upload(int coins, int experience)
        {
            (Player.Coins, Player.Experience) = (coins, experience);
            Host.Step();  // the cloud tells saves apart by their time
            InstancesManager.Save(true);
            StepUntilSynced();
        }
    }

    private void Sync()
    {
        Saves.Sync();
        // A synchronisation can stop at a question that only the test can answer, so the wait ends
        // there too.
        Assert.True(Host.StepUntil(() => !Saves.SyncInProgress || LarkmoorSyncAlgorithm.AsksPlayer, Long));
    }

    private void StepUntilSynced() => Assert.True(Host.StepUntil(() => !Saves.SyncInProgress, Long));

    private void LoadAgain()
    {
        // The game must have gone back to loading by itself; otherwise Load would hide that no
        // reload took place.
        Assert.True(LarkmoorGameSettings.Loading);
        Load();
    }

    /// <summary>
    /// Turns the callback into a return value by stepping until it has run. A missing record
    /// becomes an empty dictionary, so callers need not test for null.
    /// </summary>
    private (HttpStatusCode Status, Dictionary<string, string> Record) CloudRecord()
    {
        (HttpStatusCode, Dictionary<string, string>)? found = null;
        AzureManager.Instance.GetSaveVersion((status, record) => found = (status, record ?? []));
        Assert.True(Host.StepUntil(() => found is not null, Long));
        return found!.Value;
    }

    private void ChangeCloudRecord(Action<Dictionary<string, string>> change)
    {
        var (record, done) = (CloudRecord().Record, false);
        change(record);
        AzureManager.Instance.SendSaveVersion(record, Assert.True);
        // The send is only checked for success; this later read is what the test waits for before
        // it goes on.
        AzureManager.Instance.GetSaveVersion((_, _) => done = true);
        Assert.True(Host.StepUntil(() => done, Long));
    }

    [Fact]
    public void ANewPlayersGameGoesUpAndIsThenTheSame()
    {
        Load();
        var (status, record) = CloudRecord();
        // The time in the cloud must equal the one noted here, because that is how the next
        // synchronisation recognises its own upload.
        Assert.Equal((HttpStatusCode.OK, "9", LarkmoorSyncAlgorithm.GetServerSaveTime()), (status, record["format"], record["time"]));
        Forget();
        Sync();
        Assert.Equal(["Sync:GotVersionV2", "Sync:AllEqual"], Events);
    }

    [Fact]
    public void WhatWasPlayedElsewhereComesAfterANotice()
    {
        PlayElsewhere();
        Player.Energy -= 5;  // which comes back by itself, and is no game that could be lost
        Sync();
        Assert.Equal("ID_Text_Sync_NewVersionDetected", Message);
        // The notice comes before anything is replaced; the 700 coins arrive after the button and
        // the reload.
        Assert.Equal(50, Player.Coins);
        PressButton();
        Assert.True(Host.StepUntil(() => LarkmoorGameSettings.Loading, Long));
        LoadAgain();
        Assert.Equal(700, Player.Coins);
        Forget();
        Sync();
        // Taking the cloud's save must also update the notes, or the same download would be
        // offered again.
        Assert.Equal("Sync:AllEqual", Events[^1]);
    }

    /// <summary>
    /// The question can come up in the running game or while loading, and is answered both ways.
    /// The device holds 50 + 180 = 230 coins against 700 in the cloud.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void WhatWasPlayedOnBothSidesIsThePlayersChoice(bool loading, bool takesServer)
    {
        PlayElsewhere();
        Player.Coins += 180;
        InstancesManager.Save(false);
        if (loading) Restart();
        else Sync();
        Assert.True(Host.StepUntil(static () => Choice.Exists, Long));
        Host.Step(60);
        Host.Tap((takesServer ? Choice!.serverSource : Choice!.deviceSource).GetBelow<Button>()!.SceneObject);
        PressLeft();
        StepUntilSynced();
        Load();
        Host.Step(60);
        Assert.Equal((takesServer ? 700 : 230, false), (Player.Coins, Choice.Exists));
        // Both sides must agree afterwards, so keeping the device's game also has to upload it.
        Assert.Equal($"{Player.Coins}", CloudRecord().Record["coins"]);
    }

    [Fact]
    public void ASecondReturnLeavesTheNoticeUsable()
    {
        PlayElsewhere();
        Sync();
        // Leaving and returning while the notice is open must neither block input nor replace the
        // notice, and its button must still start the download.
        Host.Minimise();
        Host.Step();
        Host.Restore();
        Host.Step(300);
        Assert.Equal((InputHelper.StateOfInput.ON, "ID_Text_Sync_NewVersionDetected"), (InputHelper.State, Message));
        PressButton();
        Assert.True(Host.StepUntil(() => LarkmoorGameSettings.Loading, Long));
        LoadAgain();
        Assert.Equal(700, Player.Coins);
    }

    /// <summary>A game at its very beginning could be a lost one, so the player says which counts.</summary>
    [Theory]
    [InlineData(true, 700)]
    [InlineData(false, 50)]
    public void ANewGameNeverReplacesAnOldOneUnasked(bool server, int coins)
    {
        // With experience 0 here the plain notice is not enough, although nothing was played since
        // the last upload.
        PlayElsewhere(experienceHere: 0);
        Sync();
        Assert.Equal("700", Choice!.serverSource.coins.Text);
        Host.Step(60);
        (server ? Choice.serverSource : Choice.deviceSource).OnSelectClicked();
        // The right button declines the confirmation, so the choice must stay open. The same side
        // is then picked again and confirmed with the left one.
        PressRight();
        Host.Step(60);
        Assert.True(LarkmoorSyncAlgorithm.AsksPlayer);
        (server ? Choice.serverSource : Choice.deviceSource).OnSelectClicked();
        PressLeft();
        StepUntilSynced();
        Load();
        Host.Step(60);
        Assert.Equal((coins, false), (Player.Coins, Choice.Exists));
        Assert.Equal($"{coins}", CloudRecord().Record["coins"]);
    }

    /// <summary>The old game still runs while the new save lies on the disk.</summary>
    [Fact]
    public void NothingIsSavedOverADownloadedGame()
    {
        PlayElsewhere();
        Sync();
        // Holds up the requests for the record, so that the test can act between the download and
        // the reload.
        Services.Faults.Set("comp=metadata", FaultKind.Delay, 3);
        PressButton();
        Host.Step(90);
        Host.Minimise();
        Host.Step();
        Host.Restore();
        // Neither the pause above nor this save may write the running game's 50 coins over the
        // downloaded file.
        InstancesManager.Save(false);
        Assert.True(Host.StepUntil(() => LarkmoorGameSettings.Loading, Long));
        LoadAgain();
        Assert.Equal(700, Player.Coins);
    }

    [Fact]
    public void WithoutItsRecordADownloadIsTakenBack()
    {
        PlayElsewhere();
        Sync();
        Services.Faults.Set("comp=metadata", FaultKind.Refuse);
        PressButton();
        StepUntilSynced();
        Host.Step(60);
        Assert.Equal("Failed to download save", Message);
        // After the failure the old game simply goes on: its coins are there, saving is allowed
        // again and no reload has begun.
        Assert.Equal((50, true, false), (Player.Coins, InstancesManager.ShouldSave, LarkmoorGameSettings.Loading));
        Services.Faults.Clear();
        Restart();
        Load();
        Assert.Equal(700, Player.Coins);  // while loading it comes without a word
    }

    /// <summary>
    /// The game writes format 9, so 10 is one too new. The second number does not fit into a 32-bit
    /// integer and must be refused just the same.
    /// </summary>
    [Theory]
    [InlineData("10")]
    [InlineData("99999999999")]
    public void ASaveOfANewerGameIsLeftAlone(string format)
    {
        PlayElsewhere();
        ChangeCloudRecord(record => (record["format"], record["auto"]) = (format, "1"));
        Sync();
        Host.Step(60);
        Assert.Equal("ID_Text_Message_SaveFormatUnsupported", Message);
        Assert.Equal((50, false), (Player.Coins, LarkmoorGameSettings.Loading));
    }

    /// <summary>Nothing can be lost by an old version: the later game's save stays, and so does this device's.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACloudSaveThatCannotBeReadReplacesNothing(bool newer)
    {
        PlayElsewhere();
        InstancesManager.Save(false);
        var blob = PlayfabController.Instance.playFabID.ToLowerInvariant();
        // Reads the stored bytes of this player's container; the condition picks the row by its
        // snapshot, and the index throws if there is none.
        byte[] Cloud(string snapshot) => Services.Database.Rows($"SELECT content FROM blobs WHERE container = $1 AND snapshot {snapshot}", static r => r.GetFieldValue<byte[]>(0), blob)[0];
        // Either a well-formed save whose player has a type name the game does not know, or three
        // bytes that cannot be unpacked.
        var strange = newer ? Zip.Compress(Zip.Decompress(Cloud("= ''")).Replace("\"$type\": \"Player\"", "\"$type\": \"Unheard\"")) : [1, 2, 3];
        Services.Database.Run("UPDATE blobs SET content = $1 WHERE container = $2", strange, blob);
        Restart();
        // The unknown type stops loading with a message, while unreadable bytes let the device's
        // own game load.
        if (newer)
        {
            Assert.True(Host.StepUntil(static () => Message == "ID_Text_Message_SaveFormatUnsupported", Long));
            Host.Step(60);
        }
        else Load();
        Assert.Equal(50, Player.Coins);
        // The strange bytes must survive in the cloud: in the current row if they look newer,
        // otherwise in a row kept as a snapshot.
        Assert.Equal(strange, Cloud(newer ? "= ''" : "<> ''"));
        TakeErrors();
    }

    /// <summary>The upload was made, but this device does not know.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnOlderUploadOfThisDeviceNeverReplacesItsGame(bool notesAreLost)
    {
        Load();
        Player.Experience = 20;
        // Here the upload's record is never answered, so the device does not learn of its success.
        // In the other case the upload finishes and the notes are destroyed below.
        if (!notesAreLost) Services.Faults.Set("comp=metadata", FaultKind.Delay, ServiceFaults.Forever);
        InstancesManager.Save(true);
        // With the answer held back forever the synchronisation cannot finish, so a fixed number
        // of steps has to do.
        if (notesAreLost) StepUntilSynced();
        else Host.Step(120);
        Player.Experience = 100;
        InstancesManager.Save(false);
        Services.Faults.Clear();
        // Written after the last save and before the restart, so the next start finds notes it
        // cannot parse.
        if (notesAreLost) File.WriteAllText(Path.Combine(App.PersistentFolder, "preferences.json"), "{bad");
        Restart();
        // Without notes the device cannot tell that the cloud's save is its own earlier one, so
        // the player is asked; with them it goes on unasked.
        if (notesAreLost)
        {
            Assert.True(Host.StepUntil(static () => Choice.Exists, Long));
            Host.Step(60);
            Choice!.OnContinueClicked();
        }
        Load();
        Assert.Equal(100, Player.Experience);
        StepUntilSynced();
        Assert.Equal("100", CloudRecord().Record["xp"]);
        TakeErrors();
    }

    [Fact]
    public void WithoutAPlayerASynchronisationIsOverAtOnce()
    {
        Load();
        PlayfabController.Instance.playFabID = "";
        var results = new List<bool>();
        PlayersManager.OnSaveWasSynced += results.Add;
        Saves.Sync();
        // No step is made in between, so the result must be reported within the call itself.
        Assert.Equal([true], results);
    }

    [Fact]
    public void ALostRecordIsMadeAnewOfTheSaveItself()
    {
        PlayElsewhere(experienceHere: 10);
        ChangeCloudRecord(static record => record.Clear());
        Sync();
        // The record is rebuilt from the save and then compared as usual, which ends in the
        // notice. The last five are taken because Forget was not called and PlayElsewhere has
        // reported events too.
        Assert.Equal(["Sync:VersionRecovered", "Sync:GotVersionV2", "Sync:ST_LT_Zeroes", "Sync:ST_MoreThan_LT", "Sync:SyncAlert"], Events.TakeLast(5));
    }

    /// <summary>
    /// If refusals go on, there are four failure reports and the result is false. If the fault is
    /// lifted after the first, one report remains and the result is true.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnUploadIsTriedFourTimes(bool recovers)
    {
        const string report = "Sync:SendVersionFail";
        Load();
        Player.Coins += 10;
        Services.Faults.Set("comp=metadata", FaultKind.Refuse);
        Forget();
        // Null means no answer yet, which keeps a missing callback apart from a reported failure.
        bool? result = null;
        PlayersManager.OnSaveWasSynced += answer => result = answer;
        InstancesManager.Save(true);
        if (recovers)
        {
            Assert.True(Host.StepUntil(() => Events.Contains(report), Long));
            Services.Faults.Clear();
        }
        StepUntilSynced();
        Assert.Equal((recovers, recovers ? 1 : 4), (result, Events.Count(name => name == report)));
    }
}

/*
 * Checks saving and loading against real files in the save folder, comparing bytes, coins and the
 * events that PlayersManager raised. The constructor deletes old saves and notes each event as a
 * word in `events`; Reload drops the running game, loads again and returns those words joined in
 * order. Play leaves a save and a backup with different coins, so the number found after a load
 * tells which file it came from. Tests that provoke errors collect them with TakeErrors.
 */
using System.Diagnostics;

namespace Larkmoor.Tests;

public sealed class SaveFileTests : GameTest
{
    private static string Save => PlayersManager.SavePath;
    private static string Backup => PlayersManager.SaveBackupPath;
    private static PlayersManager Players => InstancesManager.PlayersManager;
    private readonly List<string> events = [];

    public SaveFileTests() : base(start: false)
    {
        GameEntry.Announce();
        InstancesManager.CreateInstanceManager();
        Players.DeleteSaves();
        PlayersManager.OnSaveLoadedFromDisk += result => events.Add($"loaded {result}");
        PlayersManager.OnBackupLoadedFromDisk += () => events.Add("backup");
        PlayersManager.OnNewSaveWasCreated += () => events.Add("new");
        PlayersManager.OnDiskFull += () => events.Add("disk full");
    }

    /// <summary>
    /// Looks the model up on every access, because Reload disposes the game state; a model kept
    /// from before would belong to the old game.
    /// </summary>
    private static int Coins
    {
        get => CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!.Coins;
        set => CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!.Coins = value;
    }

    /// <summary>Ends the running game without saving and loads what lies on the disk; tells what happened.</summary>
    private string Reload(bool async = false)
    {
        events.Clear();
        CurrentGameState.Dispose();
        Players.Clear();
        // Stays null until the callback comes, so "not finished" differs from "finished with
        // false".
        bool? done = null;
        Players.Load(async, result => done = result, noSync: true);
        // A synchronous load has to call back before Load returns, an asynchronous one must not;
        // the latter is then stepped to its end.
        Assert.Equal(async, done is null);
        Assert.True(Host.StepUntil(() => done is not null, 100_000));
        return string.Join(", ", events);
    }

    /// <summary>A game with 5 coins in the save and 4 in the backup.</summary>
    private void Play()
    {
        Reload();
        Coins = 4;
        Assert.True(Players.Save());
        // This load brings the 4 coins into the backup: a successful load leaves both files alike,
        // as the next test checks. The save after it changes only the main file.
        Reload();
        Coins = 5;
        Assert.True(Players.Save());
        events.Clear();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ANewGameIsSavedAtOnceAndFoundAgain(bool async)
    {
        // Stands for a lock file left by an earlier run; Init has to remove it. Before any game is
        // loaded, Save refuses and returns false.
        File.WriteAllText(Save + ".lock", "");
        Players.Init();
        Assert.False(File.Exists(Save + ".lock"));
        Assert.False(Players.Save());

        Assert.Equal("new, loaded True", Reload(async));
        // A new game starts with 1000 coins and is on the disk before anybody saves; the backup
        // only comes with a later load.
        Assert.Equal((1000, true, false), (Coins, File.Exists(Save), File.Exists(Backup)));
        Coins = 1234;
        Players.Save();
        Assert.Equal("loaded True", Reload(async));
        Assert.Equal(1234, Coins);
        Assert.Equal(File.ReadAllBytes(Save), File.ReadAllBytes(Backup));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheBackupStandsInForASaveThatIsSpoiltOrGone(bool gone)
    {
        Play();
        if (gone) File.Delete(Save);
        else File.WriteAllText(Save, "spoilt");
        Assert.Equal("backup, loaded True", Reload());
        Assert.Equal(4, Coins);
        // Loading from the backup also repairs the save, so both files are equal again.
        Assert.Equal(File.ReadAllBytes(Backup), File.ReadAllBytes(Save));
        TakeErrors();
    }

    [Fact]
    public void UnreadableFilesAreKeptWhenANewGameBegins()
    {
        Play();
        File.WriteAllText(Save, "spoilt");
        File.WriteAllText(Backup, "this, too");
        Assert.Equal("new, loaded True", Reload());
        Assert.Equal(1000, Coins);
        Assert.Equal(("spoilt", "this, too"), (File.ReadAllText(Save + ".broken"), File.ReadAllText(Backup + ".broken")));
        // The spoilt backup has moved to its .broken name, and the new game has not written
        // another yet.
        Assert.False(File.Exists(Backup));
        TakeErrors();
    }

    [Theory]
    [InlineData("CGS/SWD/Index", false)]
    [InlineData("CGS/SWD/Items", false)]
    [InlineData("CGS/SWD/Items", true)]
    public void FailedDesignDataCostNoFile(string missing, bool spoilt)
    {
        Play();
        if (spoilt) File.WriteAllText(Save, "spoilt");
        // Read after the spoiling, so the test also demands that a spoilt save stays in place when
        // the design data fail.
        var (save, backup) = (File.ReadAllBytes(Save), File.ReadAllBytes(Backup));
        Host.Faults.FailNext(missing);
        Assert.Equal("loaded False", Reload());
        Assert.Equal(save, File.ReadAllBytes(Save));
        Assert.Equal(backup, File.ReadAllBytes(Backup));
        // Just the save and the backup: nothing was set aside as .broken, since the fault was not
        // theirs.
        Assert.Equal(2, Directory.GetFiles(PlayersManager.SaveDirectory).Length);
        Assert.False(Players.Save());
        TakeErrors();
    }

    [Fact]
    public void KillingTheGameWhileItSavesLosesNoSave()
    {
        const string Told = "Saved ";
        Reload();
        // The fixed seed repeats the choice of moments, though the exact point of the kill still
        // depends on the machine.
        var random = new Random(1);
        var program = Path.Combine(AppContext.BaseDirectory, "../../Saver", new DirectoryInfo(AppContext.BaseDirectory).Name, "Saver");
        for (var round = 0; round < 3; round++)
        {
            using var game = Process.Start(new ProcessStartInfo(program, [App.PersistentFolder]) { RedirectStandardOutput = true })!;
            var (saved, saves) = (0, random.Next(1, 30));
            // ReadLine gives null once the killed program's output has closed. Lines already
            // written are still read, so `saved` ends as the last number told.
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (!line.StartsWith(Told)) continue;
                saved = int.Parse(line[Told.Length..]);
                Assert.Null(FolderLock.Take(App.PersistentFolder));  // nobody else may save here meanwhile
                if (--saves > 0) continue;
                // A short random wait lets the kill fall at different points of the following
                // save.
                Thread.SpinWait(random.Next(100_000));
                game.Kill();
            }
            game.WaitForExit();  // its output closes before it lets go of the folder
            Assert.InRange(saved, 1001, int.MaxValue);
            Assert.Equal("loaded True", Reload());
            // The program may die after a save is complete but before it tells so: with 1007 told
            // last, the disk may hold 1007 or 1008, but never less.
            Assert.InRange(Coins, saved, saved + 1);
            using var free = FolderLock.Take(App.PersistentFolder);
            Assert.NotNull(free);
        }
    }

    [Fact]
    public void AFullDiskLeavesTheFilesAsTheyAre()
    {
        Play();
        var save = File.ReadAllBytes(Save);
        // Changes the game, so that a save written in spite of the full disk would show in the
        // bytes.
        Coins = 6;
        Host.Faults.DiskFull = true;
        Assert.False(Players.Save());
        Assert.False(Players.ReplaceSaveFromData([1]));
        Assert.Equal(["disk full", "disk full"], events);
        Assert.Equal(save, File.ReadAllBytes(Save));
        Host.Faults.DiskFull = false;
        TakeErrors();
    }

    [Fact]
    public void WhatCannotBeStoredMakesTheSaveFail()
    {
        Play();
        var save = File.ReadAllBytes(Save);
        // The test object itself cannot be serialized. The failure is reported through the same
        // event as a full disk, though the disk has room.
        CurrentGameState.Instance.GenericDataStorage.AddData("Strange", this);
        Assert.False(Players.Save());
        Assert.Equal(["disk full"], events);
        Assert.Equal(save, File.ReadAllBytes(Save));
        Assert.NotEmpty(TakeErrors());
    }

    [Fact]
    public void ADownloadedSaveNeedsABackupOfTheOldOne()
    {
        Play();
        var save = Players.GetSaveData()!;
        // The bytes are stored as they come, without a check that they form a save; the old save
        // goes to the backup.
        Assert.True(Players.ReplaceSaveFromData([1, 2]));
        Assert.Equal(save, File.ReadAllBytes(Backup));
        Assert.Equal([1, 2], Players.GetSaveData());

        File.Delete(Backup);
        // A folder at the backup's path makes writing it fail, and then the save must not be
        // replaced either.
        Directory.CreateDirectory(Backup);  // nothing can be written there
        Assert.False(Players.ReplaceSaveFromData([3]));
        Assert.Equal([1, 2], Players.GetSaveData());
        Directory.Delete(Backup);
        TakeErrors();
    }

    [Fact]
    public void OptionsBelongToTheDevice()
    {
        var options = OptionsData.Instance;
        Assert.Equal((true, 1f, true, 1f, true, true),
            (options.MusicEnabled, options.MusicVolume, options.SoundEnabled, options.SoundVolume, options.FullScreen, options.NotificationEnabled));
        options.MusicEnabled = false;
        options.SoundVolume = 0.25f;
        Assert.Equal((false, 0.25f), (options.MusicEnabled, options.SoundVolume));
        Assert.Equal((false, 0.25f), (InstancesManager.AudioManager!.MusicEnabled, InstancesManager.AudioManager.SoundVolume));
        // The switch is stored as a number, and 2 reads as off: not every number but zero means
        // on.
        Preferences.Set("soundEnabled", 2);
        Assert.False(options.SoundEnabled);
    }
}

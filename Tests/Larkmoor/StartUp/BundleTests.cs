/*
 * Publishes small bundles on the shared host, starts the game against them and checks the local
 * Bundles folder and the reported errors. Faults are set by file name or by a part of the path,
 * and Load or StepUntil then runs the start. Restart begins another run that finds the folder as
 * the last one left it, so what is published or refused for that run is arranged between Restart
 * and Load.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests.StartUp;

/// <summary>What the game fetches before it loads, when it comes damaged, late or not at all.</summary>
public sealed class BundleTests : GameTest
{
    private const int Long = 1_000_000;

    private static string Folder => Path.Combine(App.PersistentFolder, "Bundles");
    private static string Local(string name) => Path.Combine(Folder, name);
    private static List<string> ShownErrors => [.. Analytics.Events.Where(e => e.Name == "StartUp:Error").Select(e => (string)e.Parameters[0].Value)];

    /// <summary>
    /// The content follows from the position alone, with the product cut to a byte: index 36 gives
    /// 252, index 37 gives 3. A shorter array is therefore the beginning of a longer one.
    /// </summary>
    private static byte[] Bytes(int length) => [.. Enumerable.Range(0, length).Select(static i => (byte)(i * 7))];

    [Fact]
    public void OnlyWhatIsMissingOrDamagedIsFetched()
    {
        SharedServices.Publish(App.Version, ("a.dat", Bytes(3000)), ("b.dat", Bytes(200_000)), ("c.dat", Bytes(0)));
        Load();
        // The length stays at 200,000 and just the last byte changes, from 185 to 0, so the damage
        // cannot be told by the size.
        File.WriteAllBytes(Local("b.dat"), [.. Bytes(199_999), 0]);
        // A leftover bundle is cleared away at the next start, whereas the text file below is left
        // alone; the list of names further down shows both.
        File.WriteAllText(Local("old.bundle"), "");
        File.WriteAllText(Local("notes.txt"), "");
        Restart();
        // This file is whole, so refusing it must not matter. The load would run into the refusal
        // if it asked for the file again.
        Services.Faults.Set("a.dat", FaultKind.Refuse);
        SharedServices.Publish(App.Version, ("a.dat", Bytes(3000)), ("b.dat", Bytes(200_000)), ("c.dat", Bytes(0)));
        Load();
        Assert.Equal(Bytes(200_000), File.ReadAllBytes(Local("b.dat")));
        Assert.Equal(["a.dat", "b.dat", "c.dat", "catalog.bin", "notes.txt"], Directory.GetFiles(Folder).Select(Path.GetFileName).Order());
        Restart();
        // Now the catalogue is refused as well, and the start must still go through on the files
        // already there, without showing an error.
        Services.Faults.Set("/bundles/", FaultKind.Refuse);
        Load();
        Assert.Empty(ShownErrors);
    }

    /// <summary>Builds of one version may differ. What was fetched before the game was closed need not come again.</summary>
    [Fact]
    public void WhatTheHostHasNewComesAtTheNextStart()
    {
        SharedServices.Publish(App.Version, ("a.dat", Bytes(3000)), ("b.dat", Bytes(10)), ("c.dat", Bytes(10)));
        Load();
        Begin("c.dat");
        Assert.True(Host.StepUntil(() => ShownErrors.Count > 0, Long));
        // The files refused now are those the interrupted run should already have. If b.dat is 20
        // bytes long at the end, it was kept from that run, and c.dat has come in this one.
        Begin("a.dat", "b.dat");
        Load();
        Assert.Equal((20, 20), (File.ReadAllBytes(Local("b.dat")).Length, File.ReadAllBytes(Local("c.dat")).Length));
        Assert.Empty(ShownErrors);

        void Begin(params string[] refused)
        {
            Restart();
            SharedServices.Publish(App.Version, ("a.dat", Bytes(3000)), ("b.dat", Bytes(20)), ("c.dat", Bytes(20)));
            foreach (var name in refused) Services.Faults.Set(name, FaultKind.Refuse);
        }
    }

    /// <summary>
    /// The entries name a path outside the folder, the catalogue itself, the parent folder or
    /// nothing. The others are of another version, since VERSION0 becomes the game's version with a
    /// 0 behind it, or hold no catalogue.
    /// </summary>
    [Theory]
    [InlineData("""{ "Version": "VERSION", "Files": [ { "Name": "../Saves/game.sav", "Hash": "" } ] }""")]
    [InlineData("""{ "Version": "VERSION", "Files": [ { "Name": "catalog.bin", "Hash": "" } ] }""")]
    [InlineData("""{ "Version": "VERSION", "Files": [ { "Name": "..", "Hash": "" } ] }""")]
    [InlineData("""{ "Version": "VERSION", "Files": [ null ] }""")]
    [InlineData("""{ "Version": "VERSION0", "Files": [] }""")]
    [InlineData("null")]
    [InlineData("<html>")]
    public void ACatalogueThatCannotBeUsedStopsTheStart(string catalog)
    {
        Directory.CreateDirectory(PlayersManager.SaveDirectory);
        File.WriteAllText(PlayersManager.SavePath, "precious");
        SharedServices.PublishCatalog(catalog.Replace("VERSION", App.Version));
        Assert.True(Host.StepUntil(() => ShownErrors.Count > 0, Long));
        // The error must still stand alone after 600 more steps: a useless catalogue is not tried
        // again by itself.
        Host.Step(600);
        Assert.Equal(["Unknown server error"], ShownErrors);
        Assert.Contains(Host.Drawn, static d => d.Name == "Unknown server error");
        Assert.Contains(Host.Drawn, static d => d.Name?.Contains("close the game") == true);
        Assert.Equal("precious", File.ReadAllText(PlayersManager.SavePath));
        Assert.NotEqual(LarkmoorGameSettings.LoadingState.Loading, LarkmoorGameSettings.State);
        TakeErrors();
    }

    [Fact]
    public void AFailureIsCountedDownAndTriedAgain()
    {
        SharedServices.Publish(App.Version, ("a.dat", Bytes(10)), ("b.dat", Bytes(10)));
        Services.Faults.Set("a.dat", FaultKind.Refuse);
        Assert.True(Host.StepUntil(() => ShownErrors.Count == 1, Long));
        Services.Faults.Clear();
        Load();
        // Six texts are expected for one failure: the bare error, then the same with 5, 4, 3, 2
        // and 1 behind it. The attempt after that succeeds, as the fault has been cleared.
        Assert.Equal(["HTTP 503", .. Enumerable.Range(1, 5).Reverse().Select(static left => $"HTTP 503 ... {left}")], ShownErrors);
    }

    /// <summary>What cannot be written must not leave the player before a bar that stands still.</summary>
    [Fact]
    public void AFileWithoutAPlaceIsTriedAgain()
    {
        // A directory with the name of the file takes its place, so the file cannot be put there
        // until the directory is deleted.
        var blocked = Directory.CreateDirectory(Local("small.dat"));
        Assert.True(Host.StepUntil(() => ShownErrors.Count > 3, Long));
        blocked.Delete();
        Load();
    }

    [Fact]
    public void EightFilesComeAtATime()
    {
        var names = Enumerable.Range(0, 10).Select(static i => $"{i}.dat").ToList();
        SharedServices.Publish(App.Version, names.Select(static name => (name, Bytes(10))));
        Services.Faults.Set(".dat", FaultKind.Delay, 2);
        var most = 0;
        Assert.True(Host.StepUntil(() =>
        {
            // The folder may not exist during the first steps, and GetFiles would throw then. The
            // pattern also counts names that go on after .dat.
            most = Math.Max(most, Directory.Exists(Folder) ? Directory.GetFiles(Folder, "*.dat*").Length : 0);
            return most > 0;
        }, Long));
        Host.Step(60);
        // Ten files are wanted and the answers are held back, so eight begun files mean that two
        // wait for a free place.
        Assert.Equal(8, Directory.GetFiles(Folder, "*.dat*").Length);
        Load();
        Assert.Equal(10, Directory.GetFiles(Folder, "*.dat").Length);
    }
}

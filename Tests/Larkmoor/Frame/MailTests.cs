/*
 * Checks the mails to support: Mail packs the log and the save into a zip beside the log, and the
 * host records the mail it is asked to open. The tests read both results back, the zip through
 * Packed and the mail through Sent. Packing must also cope with missing files and with a zip that
 * cannot be written. The game is only prepared by the base, so the constructor creates the
 * managers that Mail works with.
 */
using System.IO.Compression;

namespace Larkmoor.Tests;

public sealed class MailTests : GameTest
{
    /// <summary>The whole start takes place in here, with a log and a save.</summary>
    public MailTests() : base(start: false) => InstancesManager.CreateInstanceManager();

    /// <summary>
    /// Assert.Single makes this fail unless exactly one mail was opened, so a test that sends two
    /// has to index Host.Opened.
    /// </summary>
    private string Sent => File.ReadAllText(Assert.Single(Host.Opened));

    private static ZipArchive Archive => ZipFile.OpenRead(LogThread.LogPath + ".zip");

    private static string[] Packed
    {
        get
        {
            using var archive = Archive;
            // The names are copied into an array before the using closes the archive.
            return [.. archive.Entries.Select(e => e.FullName)];
        }
    }

    [Fact]
    public void TheSupportMailCarriesLogAndSave()
    {
        var log = LogThread.Instance;
        File.WriteAllText(PlayersManager.SavePath, "save");
        // The test does not flush, so the line gets into the zip only if sending the mail writes
        // it out.
        log.AddLogItem("The last line", "", LogKind.Log);
        Mail.SendMailWithLogs("Where are my coins?", "", save: false);

        Assert.Equal(["output.log", "game.sav"], Packed);
        using (var archive = Archive)
        using (var text = new StreamReader(archive.Entries[0].Open()))
            Assert.Contains("The last line", text.ReadToEnd());
        Assert.Contains($"To: {ServiceSettings.Current.SupportAddress}", Sent);
        Assert.Contains("output.log.zip", Sent);
        Assert.True(log.IsLogging);
    }

    [Fact]
    public void WhatIsMissingIsLeftOut()
    {
        LogThread.Instance.StopLogging();
        // The log is stopped first, so that its writer neither holds the file nor makes it anew.
        File.Delete(LogThread.LogPath);
        File.Delete(PlayersManager.SavePath);
        Mail.SendMailWithLogs("", "Load failed.", save: false);
        Assert.Empty(Packed);
        Assert.Contains("Subject: Larkmoor player message", Sent);
    }

    [Fact]
    public void AnArchiveThatCannotBeWrittenLeavesTheMailBare()
    {
        // A folder that bears the zip's name makes creating the file fail.
        Directory.CreateDirectory(LogThread.LogPath + ".zip");
        Mail.SendMailWithLogs("", "", save: false);
        Assert.StartsWith("The support mail goes without its files", Assert.Single(TakeErrors()));
        Assert.DoesNotContain("output.log.zip", Sent);
        Assert.True(LogThread.Instance.IsLogging);
    }

    [Fact]
    public void AComplaintCarriesTheChat()
    {
        Mail.SendChatComplain("", "", "old");
        // The second complaint must replace the text "old" and not add to it.
        Mail.SendChatComplain("", "", "Silly goose!");
        Assert.Equal("Silly goose!", File.ReadAllText(App.PersistentFolder + "/chat.dat"));
        Assert.Contains("chat.dat", File.ReadAllText(Host.Opened[1]));
    }

    /// <summary>Whoever knows the device's id gets into the account.</summary>
    [Fact]
    public void MailsHoldNoKeyToTheAccount()
    {
        var info = Mail.GetCommonInfo();
        Assert.Contains($"DID: {LMHelper.GetShortID(Device.Id)}\n", info);
        Assert.DoesNotContain(Device.Id, info);
    }
}

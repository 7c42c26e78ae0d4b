/*
 * Checks that Files.Replace swaps a file completely or not at all, and that Preferences and the
 * device id outlive a restart. Host.Faults plays the full disk, the failing file and the file held
 * by another program. Write sends text through Files.Replace to the one path the file tests share,
 * inside the folder of the running Host.
 */
using System.Text;

namespace Engine.Tests.Devices;

public sealed class StorageTests : EngineTest
{
    /// <summary>
    /// Worked out on each use, because the persistent folder belongs to the Host, and a test has a
    /// Host of its own.
    /// </summary>
    private static string FilePath => Path.Combine(App.PersistentFolder, "Saves", "game.sav");

    private static void Write(string text, bool ownerOnly = false) =>
        Files.Replace(FilePath, stream => stream.Write(Encoding.UTF8.GetBytes(text)), ownerOnly);

    [Fact]
    public void AFailedWriteLeavesTheOldFileWholeAndNothingBesideIt()
    {
        Write("a long first version");
        Assert.Throws<InvalidOperationException>(() => Files.Replace(FilePath, stream =>
        {
            // One byte is already written when the callback fails, so writing straight into the
            // old file would show.
            stream.WriteByte(1);
            throw new InvalidOperationException();
        }));
        Host.Faults.DiskFull = true;
        Assert.Throws<IOException>(() => Write("never"));
        Host.Faults.DiskFull = false;
        // This fault strikes once: the write of "second" below succeeds without its being taken
        // back.
        Host.Faults.FailNext("game.sav");
        Assert.Throws<IOException>(() => Write("never"));
        Assert.Equal("a long first version", File.ReadAllText(FilePath));

        Write("second");
        Assert.Equal("second", File.ReadAllText(FilePath));
        // The file is alone in its folder, so none of the three failures nor the success left a
        // helper file behind.
        Assert.Equal([FilePath], Directory.GetFileSystemEntries(Path.GetDirectoryName(FilePath)!));
    }

    [Fact]
    public void AFileInOtherHandsIsAwaitedButNotForEver()
    {
        Write("first");
        // 0.2 seconds is short enough for Write to wait out; the 60 further down are not, and end
        // in FileInUseException with the old text kept.
        Host.Faults.Hold("game.sav", 0.2);
        Write("second");
        Assert.Equal("second", File.ReadAllText(FilePath));

        Host.Faults.Hold("game.sav", 60);
        Assert.Throws<FileInUseException>(() => Write("never"));
        Assert.Equal("second", File.ReadAllText(FilePath));
        Assert.Single(Directory.GetFileSystemEntries(Path.GetDirectoryName(FilePath)!));
    }

    [Fact]
    public void PrivateFilesAreForTheirOwnerOnly()
    {
        if (OperatingSystem.IsWindows()) return;  // the folder itself is private there
        Write("open");
        // On Unix, writing over an existing file keeps its mode. A leftover under this name must
        // not pass its wide permissions on to the private file.
        File.WriteAllText(FilePath + ".new", "left by a crash, readable for all");
        Write("secret", ownerOnly: true);
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(FilePath));
    }

    [Fact]
    public void PreferencesKeepKindsApartAndSurviveAFullDisk()
    {
        Preferences.Set("whole", 3);
        Preferences.Set("part", 0.25f);
        Preferences.Set("one", 1f);
        Preferences.Set("text", "3");
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Host.Faults.DiskFull = true;
        // This save fails without throwing, and an error in the log would fail the test in
        // Dispose. The values must stay pending, so that the next Save still writes them.
        Preferences.Save();
        Host.Faults.DiskFull = false;
        Preferences.Save();

        var folder = App.PersistentFolder;
        // Disposing of the Host deletes its folder, so the files are carried to another one for
        // the second start.
        var copy = Directory.CreateTempSubdirectory().FullName;
        File.Copy(Path.Combine(folder, "preferences.json"), Path.Combine(copy, "preferences.json"));
        var id = Device.Id;
        File.Copy(Path.Combine(folder, "device-id"), Path.Combine(copy, "device-id"));
        Host.Dispose();
        Assert.False(Directory.Exists(folder));

        // Engine.Host is spelled out because plain Host means the test's property here.
        using (Engine.Host.Headless(new HostOptions { PersistentFolder = copy }))
        {
            Assert.Equal((3, 0.25f, 1f, "3"), (Preferences.Get("whole"), Preferences.Get("part", 0f), Preferences.Get("one", 0f), Preferences.Get("text", "")));
            // A value asked for as another kind counts as missing and yields the default, even
            // where the text "3" could be read as a number.
            Assert.Equal((7, "none"), (Preferences.Get("text", 7), Preferences.Get("whole", "none")));
            Assert.False(Preferences.Has("gone"));
            Assert.Equal(id, Device.Id);
        }
        using (Engine.Host.Headless()) Assert.NotEqual(id, Device.Id);
        Directory.Delete(copy, recursive: true);
    }
}

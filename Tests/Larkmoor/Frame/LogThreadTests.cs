/*
 * Checks the log file that LogThread.Instance writes: its record format, its cut to size, and its
 * behaviour when the file is locked or the writer is stopped. Records queue up through AddLogItem,
 * so a test calls Flush before it reads the file back. The instance and its path are shared
 * statics, and GameTest stops the logging at the end.
 */
namespace Larkmoor.Tests;

public sealed class LogThreadTests() : GameTest(start: false)
{
    private const int CutAbove = 3_145_728, Kept = 2_097_152;
    private readonly LogThread log = LogThread.Instance;

    private static string Written
    {
        get
        {
            // Sharing for reading and writing lets this open succeed while the log still holds the
            // file for writing.
            using var reader = new StreamReader(new FileStream(LogThread.LogPath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
            return reader.ReadToEnd();
        }
    }

    [Fact]
    public void ARecordTellsTimeKindMessageAndStack()
    {
        Assert.True(log.StartLogging());
        log.AddLogItem("Coins spent", "", LogKind.Log);
        log.AddLogItem("No such item", "at Shop.Buy", LogKind.Error);
        log.Flush();
        var time = Host.DeviceTime.ToLocalTime();
        Assert.Equal($"{time} Log: Coins spent\n\n{time} Error: No such item\nat Shop.Buy\n", Written.ReplaceLineEndings("\n"));
    }

    [Theory]
    [InlineData(CutAbove, CutAbove)]
    [InlineData(CutAbove + 1, Kept)]
    public void AFileThatHasGrownTooLongKeepsItsEnd(int length, int left)
    {
        // The marks are the first and last byte of the kept stretch, so a cut that is one byte off
        // fails the comparison.
        var bytes = new byte[length];
        (bytes[^Kept], bytes[^1]) = (1, 2);
        File.WriteAllBytes(LogThread.LogPath, bytes);
        Assert.Equal(length != left, log.Truncate());
        Assert.Equal(bytes[^left..], File.ReadAllBytes(LogThread.LogPath));
    }

    [Fact]
    public void NoLineIsLostWhileTheFileIsOutOfReach()
    {
        log.StartLogging();
        log.CloseStreams();
        // FileShare.None makes the log's own opening fail, so Flush has to return and keep "first"
        // for later.
        using (new FileStream(LogThread.LogPath, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            log.AddLogItem("first", "", LogKind.Log);
            log.Flush();
        }
        Assert.Equal("", Written);
        log.AddLogItem("second", "", LogKind.Log);
        log.Flush();
        // The \s+ takes the line breaks after "first"; the dot matches no line break, so "second"
        // must stand in the very next record.
        Assert.Matches("first\\s+.*second", Written);
    }

    [Fact]
    public void AWriterThatDoesNotRunHoldsNobodyUp()
    {
        log.StopLogging();
        log.Flush();
        log.StartLogging();
        log.StartLogging();
        log.StopLogging();
        log.Flush();
        Assert.False(log.IsLogging);
    }
}

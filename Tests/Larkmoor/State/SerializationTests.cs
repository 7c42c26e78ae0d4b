/*
 * Checks that Serialization replaces a file only when the new content is complete, and that small
 * records and texts survive the way into a string and back. The file test writes one good record,
 * then provokes two failures on the same path and expects the first record unchanged.
 */
namespace Larkmoor.Tests;

public sealed class SerializationTests() : GameTest(start: false)
{
    /// <summary>
    /// Its getter throws while the object is being written, which gives a failure that has nothing
    /// to do with the disk.
    /// </summary>
    private sealed class Failing
    {
        public int Before = 1;
        public int Now => throw new InvalidOperationException("half-way");
    }

    [Fact]
    public void AFailedFileLeavesTheOldOne()
    {
        var path = Path.Combine(App.PersistentFolder, "new folder", "record.json");
        Assert.True(Serialization.Serialize(new SerializedVector2(1, 2), path, out _));
        Assert.Equal(new SerializedVector2(1, 2), Serialization.DeSerialize<SerializedVector2>(path));

        Assert.False(Serialization.Serialize(new Failing(), path, out var error));
        // `error` stays empty when the object is at fault; a full disk, below, fills it with the
        // system's message.
        Assert.Equal("", error);
        Host.Faults.DiskFull = true;
        Assert.False(Serialization.SerializeBSON(new SerializedRect(1, 2, 3, 4), path, out error));
        Assert.Contains("No space", error);
        Assert.Equal("{\n  \"x\": 1.0,\n  \"y\": 2.0\n}", File.ReadAllText(path));
        Assert.Contains(TakeErrors(), e => e.StartsWith($"Failed to serialize to {path}: "));
    }

    [Fact]
    public void RecordsTravelAsText()
    {
        var rect = new SerializedRect(1, 2, 3, 4);
        Assert.Equal(rect, Serialization.DeSerializeBSONFromData<SerializedRect>(Serialization.SerializeBSONToString(rect)));
        Assert.Equal("", Serialization.SerializeBSONToString(null));
        Assert.Equal("Größe", Zip.Decompress(Zip.CompressToString("Größe")));
        Assert.Equal("", Zip.Decompress(Array.Empty<byte>()));
        Assert.Equal(new SerializedVector2(1, 2), SerializedVector2.FromVector3(new Vector3(1, 2, 3)));
    }
}

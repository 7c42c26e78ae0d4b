/*
 * Checks where the face of another player comes from: memory, a file on disk, the host's blobs or,
 * failing these, one of six built-in pictures. Publish logs in as a stranger, writes a hash and
 * perhaps a file, then brings the game's own player back. Show asks AvatarsController for that
 * stranger's face and steps the host until the callback delivers one. The tests take away one
 * source after another by faults and clean-ups; the last one works on AvatarsCache alone, with
 * files it has laid out itself.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The faces of other players, from the host and from the disk.</summary>
public sealed class AvatarPicturesTests : ServicesTest
{
    /// <summary>A name from when clothes gave it, which the host still knows.</summary>
    private readonly string Hash = $"{Guid.NewGuid():n}";

    private string CacheFile => $"{AvatarsCache.cacheFolderFullPath}/{Hash}{AvatarsCache.cacheFileExtension}";

    /// <summary>Another player publishes a hash and, under it, a file; then the game's own player is back.</summary>
    private string Publish(string hash, byte[]? file)
    {
        var stranger = Become("stranger");
        Ask(new WriteRecords(new() { [AvatarsController.AvatarTag] = hash }, Permission.Public));
        if (file is not null)
        {
            Ask(new OpenStorage());  // makes the container
            // Written straight into the table, so hash and bytes can be anything a test wants,
            // whatever an upload by the game would accept.
            Services.Database.Run("INSERT INTO blobs (container, name, snapshot, type, metadata, modified, content) VALUES ('avatars', $1, '', 'image/jpeg', '{}', 0, $2)", $"{hash}.jpg", file);
        }
        LogIn();
        return stranger;
    }

    private void LogIn()
    {
        PlayfabController.Instance.Login();
        Assert.True(Host.StepUntil(() => PlayfabController.Instance.Logged && !PlayfabController.Instance.loginInProgress, 1000));
    }

    /// <summary>
    /// The answer comes through a callback, perhaps frames later. A stranger without a usable
    /// picture still gets a built-in one, so null only means that the wait goes on.
    /// </summary>
    private Texture Show(string player, SceneObject? target = null)
    {
        Texture? shown = null;
        AvatarsController.Instance.GetAvatar(player, target, picture => shown = picture);
        Assert.True(Host.StepUntil(() => shown is not null, 1000));
        return shown!;
    }

    private static byte[] Picture(int side) => new Texture(side, side, PixelFormat.Rgb24).ToJpeg();
    private static Texture Stranger(string player) => Assets.Load<Texture>($"GUI/Avatar/avatar{"ABCDEF"[AvatarsController.DefaultIndex(player)]}")!;

    /// <summary>
    /// The number rows fit a hexadecimal id modulo six: 7 gives 1, and FFFFFFFFFFFFFFFE gives 2.
    /// The highest 64-bit value gives 0, as does text that is no number as a whole, even if it
    /// begins with one.
    /// </summary>
    [Theory]
    [InlineData("7", 1)]
    [InlineData("FFFFFFFFFFFFFFFF", 0)]
    [InlineData("FFFFFFFFFFFFFFFE", 2)]
    [InlineData("guest", 0)]
    [InlineData("10 and more", 0)]
    public void AStrangerAlwaysHasTheSameFace(string player, int face) => Assert.Equal(face, AvatarsController.DefaultIndex(player));

    /// <summary>Once from the host; after a new start from the disk, whatever the host does.</summary>
    [Fact]
    public void AnothersFaceIsFetchedOnce()
    {
        var stranger = Publish(Hash, Picture(40));
        Assert.Equal(40, Show(stranger).Width);
        Assert.True(File.Exists(CacheFile));
        // Drops what is in memory; with the blobs refused as well, only the file can supply the
        // width of 40.
        LogicControllersList.DisposeAll();
        Services.Faults.Set("/blobs/", FaultKind.Refuse, ServiceFaults.Forever);
        LogIn();
        Assert.Equal(40, Show(stranger).Width);
        File.WriteAllBytes(CacheFile, [1, 2, 3]);
        // Without this the picture in memory would answer and the damaged file would not be read.
        AvatarsController.Instance.CleanUp(true);
        Assert.Same(Stranger(stranger), Show(stranger));
        Services.Faults.Clear();
        AvatarsController.Instance.CleanUp(true);
        Assert.Equal(40, Show(stranger).Width);
        Assert.True(new FileInfo(CacheFile).Length > 3);  // a damaged one costs a download
    }

    /// <summary>
    /// An empty hash stands for the test's own valid one. The rows are a path that climbs out of
    /// the folder, a hash in capitals, a file that is missing, bytes that are no picture, and a
    /// picture 1200 wide.
    /// </summary>
    public static TheoryData<string, byte[]?> Wrong => new()
    {
        { "../../x", null }, { "0123456789ABCDEF0123456789ABCDEF", null }, { "", null }, { "", [0xFF, 0xD8, 0xFF, 9, 9, 9, 9] }, { "", Picture(1200) },
    };

    [Theory, MemberData(nameof(Wrong))]
    public void WhatIsNoFaceOfTheGameIsAStrangers(string hash, byte[]? file)
    {
        var stranger = Publish(hash.Length > 0 ? hash : Hash, file);
        Assert.Same(Stranger(stranger), Show(stranger));
        Assert.Empty(Directory.GetFiles(App.PersistentFolder, "*x*.avtc", SearchOption.AllDirectories));
        // GetFiles throws if the folder is missing, so it has to exist and be empty.
        Assert.Empty(Directory.GetFiles(AvatarsCache.cacheFolderFullPath));
    }

    [Fact]
    public void AFaceStaysAsLongAsSomebodyShowsIt()
    {
        var stranger = Publish(Hash, Picture(40));
        var (first, second) = (new SceneObject("First"), new SceneObject("Second"));
        var face = Show(stranger, first);
        Assert.Same(face, Show(stranger, second));
        AvatarsController.Instance.ReleaseAvatarImage(first);
        Host.Step(3);
        Assert.True(face.Exists);
        // Destroying the object counts as letting go of the face; no release is called for it.
        second.DestroyNow();
        AvatarsController.Instance.CleanUpDelayed();
        Host.Step(3);
        Assert.False(face.Exists);
    }

    [Fact]
    public void TheCacheForgetsWhatWasNotSeenForLongest()
    {
        Directory.CreateDirectory(AvatarsCache.cacheFolderFullPath);
        for (var i = 0; i < AvatarsCache.maxCacheSize; i++)
        {
            var path = $"{AvatarsCache.cacheFolderFullPath}/{i:x32}{AvatarsCache.cacheFileExtension}";
            // Only number 3 is read as a picture later, so the others can stay empty.
            File.WriteAllBytes(path, i == 3 ? Picture(8) : []);
            // Number 0 is the oldest, and each further file was seen an hour later.
            File.SetLastAccessTimeUtc(path, new DateTime(2025, 1, 1).AddHours(i));
        }
        var cache = new AvatarsCache();
        Assert.NotNull(cache.GetAvatar($"{3:x32}"));  // seen just now
        // Four new faces push out four old ones: 0, 1, 2 and then 4, since 3 has just been read.
        // The lowest left are 3, 5 and 6.
        for (var i = 0; i < 4; i++) Assert.True(cache.AddAvatar(new Texture(8, 8, PixelFormat.Rgb24), $"{1000 + i:x32}"));
        Assert.Equal([3, 5, 6], Directory.GetFiles(AvatarsCache.cacheFolderFullPath).Select(static f => Convert.ToInt32(Path.GetFileNameWithoutExtension(f)[^4..], 16)).Order().Take(3));
        Assert.Equal(AvatarsCache.maxCacheSize, cache.Count);
    }
}

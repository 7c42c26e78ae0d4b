/*
 * Keeps an index in memory over a folder of picture files, one file per hash. The constructor
 * fills it from the folder; after that GetAvatar reads a file only for a hash the index holds as
 * valid. A picture that cannot be read is marked invalid, which lets the next AddAvatar write it
 * anew. Read times decide what Clean deletes, and they are set on the files too, so that the order
 * can outlast a restart.
 */
namespace Larkmoor.Avatars;

/// <summary>Pictures of other players on the disk, by their hashes. Those that were not looked at for longest go first.</summary>
public sealed class AvatarsCache
{
    public sealed class CachedAvatar(string hash, string filePath, DateTime lastReadTime, bool isValid)
    {
        public string Hash => hash;
        public string FilePath => filePath;
        public DateTime LastReadTime { get; internal set; } = lastReadTime;
        public bool IsValid { get; internal set; } = isValid;
    }

    public const string cacheFolder = "AvatarsCache", cacheFileExtension = ".avtc";
    public const int maxCacheSize = 500;

    private readonly Dictionary<string, CachedAvatar> cachedAvatars = [];

    public static string cacheFolderFullPath => $"{App.PersistentFolder}/{cacheFolder}";

    public int Count => cachedAvatars.Count;

    public AvatarsCache()
    {
        try
        {
            Directory.CreateDirectory(cacheFolderFullPath);
            // Renaming comes before the search below, so that these files are found in the same
            // run; one that cannot be moved is skipped without stopping the rest.
            foreach (var old in Directory.GetFiles(cacheFolderFullPath, "*.jpg"))
                try { File.Move(old, Path.ChangeExtension(old, cacheFileExtension)); }
                catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
            foreach (var file in Directory.GetFiles(cacheFolderFullPath, "*" + cacheFileExtension)) Take(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Info($"There is no avatar cache: {e.Message}"); }
        Clean();
    }

    /// <summary>A new texture; none when the picture is not here, or damaged.</summary>
    public Texture? GetAvatar(string hash)
    {
        if (!cachedAvatars.TryGetValue(hash, out var cached) || !cached.IsValid) return null;
        try
        {
            if (AvatarsController.Decode(File.ReadAllBytes(cached.FilePath)) is { } picture)
            {
                cached.LastReadTime = TimeService.CurSystemTimeDTUTC;
                File.SetLastAccessTimeUtc(cached.FilePath, cached.LastReadTime);  // most file systems note it now and then only
                return picture;
            }
            Log.Info("Failed to load avatar from cache: it is no picture");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Info($"Failed to load avatar from cache: {e.Message}"); }
        // The entry stays in the index, so that later calls give up at once without touching the
        // disk.
        cached.IsValid = false;
        return null;
    }

    /// <summary>False when it has the picture already, or cannot keep it. A damaged one is replaced.</summary>
    public bool AddAvatar(Texture texture, string hash)
    {
        if (cachedAvatars.TryGetValue(hash, out var known) && known.IsValid) return false;
        cachedAvatars.Remove(hash);
        var path = $"{cacheFolderFullPath}/{hash}{cacheFileExtension}";
        try { Files.Replace(path, stream => stream.Write(texture.ToJpeg())); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"Failed to write avatar cache file: {e.Message}");
            return false;
        }
        // Entered only after the write, so that a failed one leaves no entry behind.
        cachedAvatars[hash] = new CachedAvatar(hash, path, TimeService.CurSystemTimeDTUTC, true);
        Clean();
        return true;
    }

    public void Clean()
    {
        // The rounds are counted beforehand: 503 entries make three. A round that finds nothing to
        // delete still uses up its turn, so the loop ends.
        for (var left = cachedAvatars.Count - maxCacheSize; left > 0; left--)
        {
            var now = TimeService.CurSystemTimeDTUTC;
            // Passes over entries whose time is not yet past, as can happen when the clock was set
            // back.
            if (cachedAvatars.Values.Where(c => c.LastReadTime < now).MinBy(static c => c.LastReadTime) is not { } oldest) continue;
            Delete(oldest.FilePath);
            oldest.IsValid = false;
            // The entry goes even if its file could not be deleted; the next start finds such a
            // file again.
            cachedAvatars.Remove(oldest.Hash);
        }
    }

    private void Take(string path)
    {
        try
        {
            // Reverses the path built in AddAvatar: abc.avtc becomes abc. The content is not read
            // here, so a damaged file counts as valid until GetAvatar tries it.
            var hash = Path.GetFileNameWithoutExtension(path);
            var read = File.GetLastAccessTimeUtc(path);
            Moments.SinceUTC(ref read);
            cachedAvatars.TryAdd(hash, new CachedAvatar(hash, path, read, true));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"Failed to init cached avatar {path}: {e.Message}");
            // A file whose time cannot be read has no place in the order.
            Delete(path);
        }
    }

    private static void Delete(string path)
    {
        try { File.Delete(path); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}

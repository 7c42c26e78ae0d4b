/*
 * Keeps small settings in one dictionary in memory, read from a JSON file on first use and shared
 * by all getters and setters. Setters only alter the dictionary and mark it changed; the disk is
 * touched again when Save finds that mark.
 */
namespace Engine;

/// <summary>
/// A few values that belong to this device and not to the player's progress. They reach the disk with <see cref="Save"/>, and by themselves
/// when the game is paused or ends.
/// </summary>
public static class Preferences
{
    private static Dictionary<string, object>? values;
    private static bool changed;

    private static string FilePath => Path.Combine(App.PersistentFolder, "preferences.json");
    private static Dictionary<string, object> Values => values ??= Load();

    /// <summary>
    /// A value of another kind counts as missing: after storing 2.5f, this returns the fallback.
    /// </summary>
    public static int Get(string key, int otherwise = 0) => Values.TryGetValue(key, out var value) && value is long number ? (int)number : otherwise;

    /// <summary>
    /// Whole numbers are accepted too, so a stored int 3 reads as 3f.
    /// </summary>
    public static float Get(string key, float otherwise) => Values.GetValueOrDefault(key) switch
    {
        double number => (float)number,
        long number => number,
        _ => otherwise,
    };

    public static string Get(string key, string otherwise) => Values.GetValueOrDefault(key) as string ?? otherwise;

    /// <summary>
    /// Widened to long, the type the int getter looks for and JSON integers are read as.
    /// </summary>
    public static void Set(string key, int value) => Keep(key, (long)value);
    public static void Set(string key, float value) => Keep(key, (double)value);
    public static void Set(string key, string value) => Keep(key, value);
    public static bool Has(string key) => Values.ContainsKey(key);
    public static void Delete(string key) => changed |= Values.Remove(key);

    /// <summary>Writes what has changed. A failure is logged, and the next call tries again.</summary>
    public static void Save()
    {
        if (!changed) return;
        try
        {
            Files.Replace(FilePath, stream =>
            {
                // Disposing the writer flushes its text, while the stream must stay open for
                // Replace to flush to disk.
                using var writer = new StreamWriter(stream, leaveOpen: true);
                Stored.Outside.Write(Values, writer);
            }, ownerOnly: true);
            // Reached only after the file is in place, so a failure leaves the mark set.
            changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"Preferences could not be saved: {e.Message}");
        }
    }

    private static void Keep(string key, object value)
    {
        // Equal values of the same type leave the mark alone, which spares a write.
        if (Values.TryGetValue(key, out var old) && old.Equals(value)) return;
        Values[key] = value;
        changed = true;
    }

    private static Dictionary<string, object> Load()
    {
        try
        {
            if (File.Exists(FilePath)) return Stored.Outside.Read<Dictionary<string, object>>(File.OpenRead(FilePath)) ?? [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or Newtonsoft.Json.JsonException)
        {
            Log.Warn($"Preferences could not be read: {e.Message}");
        }
        return [];
    }
}

using Newtonsoft.Json;

namespace Larkmoor.State;

/// <summary>Writes and reads every record that the game stores or exchanges. All of it may be called from several threads at once.</summary>
public static class Serialization
{
    private static readonly TextForm text = Prepare();
    private static readonly BinaryForm binary = Stored.Bson;

    public static JsonSerializerSettings GetSettings => text.Settings;

    public static string Serialize(object? value) => text.Write(value);

    /// <summary>Writes a file as a whole; false, with the old file untouched, when that fails.</summary>
    /// <param name="error">What the system said, when it was the system that failed.</param>
    public static bool Serialize(object? value, string fileName, out string error) => ToFile(fileName, out error, stream =>
    {
        using var writer = new StreamWriter(stream, leaveOpen: true);
        text.Write(value, writer);
    });

    public static byte[] SerializeBSON(object value) => binary.Write(value);
    public static bool SerializeBSON(object value, string fileName, out string error) => ToFile(fileName, out error, stream => stream.Write(binary.Write(value)));
    public static string SerializeBSONToString(object? value) => value is null ? "" : Convert.ToBase64String(binary.Write(value));

    public static T? DeSerialize<T>(string fileName) => text.Read<T>(File.OpenRead(fileName));
    public static T? DeSerialize<T>(Stream from) => text.Read<T>(from);
    public static T? DeSerializeFromData<T>(string data) => text.Read<T>(data);

    public static T? DeSerializeBSON<T>(string fileName) => binary.Read<T>(File.OpenRead(fileName));
    public static T? DeSerializeBSON<T>(Stream from) => binary.Read<T>(from);
    public static object? DeSerializeBSON(Stream from, Type type) => binary.Read(from, type);
    public static T? DeSerializeBSONFromData<T>(byte[] data) => binary.Read<T>(data);
    public static object? DeSerializeBSONFromData(byte[] data, Type type) => binary.Read(data, type);
    public static T? DeSerializeBSONFromData<T>(string base64) => binary.Read<T>(Convert.FromBase64String(base64));

    /// <summary>Everything stored goes through this class, so here the classes get their tags before the first of them is needed.</summary>
    private static TextForm Prepare()
    {
        TypeTags.Register(typeof(Serialization).Assembly);
        Stored.Json.Settings.Error = LogError;
        return Stored.Json;
    }

    private static void LogError(object? sender, Newtonsoft.Json.Serialization.ErrorEventArgs args)
    {
        // The error passes through every object around the one that it happened in.
        if (!ReferenceEquals(args.CurrentObject, args.ErrorContext.OriginalObject)) return;
        ThreadLog.Error($"{args.ErrorContext.Error.Message} {args.ErrorContext.OriginalObject} {args.ErrorContext.Member}", args.ErrorContext.Error);
    }

    private static bool ToFile(string fileName, out string error, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(fileName))!);
        error = "";
        try
        {
            Files.Replace(fileName, write);
            return true;
        }
        catch (Exception e)
        {
            if (e is IOException) error = e.Message;
            ThreadLog.Error($"Failed to serialize to {fileName}: {e.Message}", e);
            return false;
        }
    }
}

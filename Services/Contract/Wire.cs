using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>The form in which calls and answers travel. What the contract requires must be there when it is read, or reading fails.</summary>
public static class Wire
{
    private static readonly JsonSerializerOptions strict = new() { RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true };

    public static byte[] Write(object value) => JsonSerializer.SerializeToUtf8Bytes(value, value.GetType(), strict);

    public static string WriteText(object value) => JsonSerializer.Serialize(value, value.GetType(), strict);

    /// <summary>Null when the text says so.</summary>
    /// <exception cref="JsonException">This is no such value.</exception>
    public static T? Read<T>(ReadOnlySpan<byte> text) => JsonSerializer.Deserialize<T>(text, strict);

    internal static ValueTask<T?> Read<T>(Stream from, CancellationToken cancel) => JsonSerializer.DeserializeAsync<T>(from, strict, cancel);

    internal static T? Read<T>(JsonElement value) => value.Deserialize<T>(strict);
}

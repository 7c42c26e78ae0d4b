using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Larkmoor.Services;

/// <summary>The form in which calls and answers travel. What the contract requires must be there when it is read, or reading fails.</summary>
public static class Wire
{
    private static readonly JsonSerializerOptions strict = new() { RespectRequiredConstructorParameters = true, RespectNullableAnnotations = true };

    /// <summary>What games send: the annotations say nothing of what is in a list, and there nothing may be missing either.</summary>
    private static readonly JsonSerializerOptions sent = new(strict)
    {
        TypeInfoResolver = new DefaultJsonTypeInfoResolver
        {
            Modifiers =
            {
                static type =>
                {
                    if (type.Kind == JsonTypeInfoKind.Object) type.OnDeserialized = read => type.Properties.ToList().ForEach(property => CheckItems(property.Get?.Invoke(read)));
                },
            },
        },
    };

    public static byte[] Write(object value) => JsonSerializer.SerializeToUtf8Bytes(value, value.GetType(), strict);

    public static string WriteText(object value) => JsonSerializer.Serialize(value, value.GetType(), strict);

    /// <summary>Null when the text says so.</summary>
    /// <exception cref="JsonException">This is no such value.</exception>
    public static T? Read<T>(ReadOnlySpan<byte> text) => JsonSerializer.Deserialize<T>(text, strict);

    internal static async ValueTask<T?> Read<T>(Stream from, CancellationToken cancel) => CheckItems(await JsonSerializer.DeserializeAsync<T>(from, sent, cancel));

    internal static T? Read<T>(JsonElement value) => CheckItems(value.Deserialize<T>(sent));

    private static T CheckItems<T>(T value)
    {
        if ((value is IDictionary map ? map.Values : (object?)value) is IEnumerable<object?> items && items.Contains(null)) throw new JsonException("Something in a list is missing.");
        return value;
    }
}

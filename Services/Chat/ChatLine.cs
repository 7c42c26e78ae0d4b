using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Larkmoor.Services;

/// <summary>What is said, as games send and hear it. Of what somebody sends beside this nothing reaches the others.</summary>
internal sealed record ChatLine(string Channel, string SenderPlayfabID, string TextMessage, string? SenderDisplayName = null, long DateTime = 0, [property: JsonPropertyName("chatMessageType")] string? Kind = null)
{
    internal const string Plain = "ChatMessage";

    /// <summary>Any JSON.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public JsonElement? ExtraData { get; init; }

    /// <exception cref="JsonException">This is no message, or could not be handed on.</exception>
    internal static ChatLine Read(string text)
    {
        var line = Wire.Read<ChatLine>(Encoding.UTF8.GetBytes(text)) ?? throw new JsonException("This is no message.");
        // Some ends of lines are drawn as nothing, and others make a line as high as a page.
        return line with { TextMessage = line.TextMessage.ReplaceLineEndings(" ").Replace('\v', ' '), Kind = string.IsNullOrEmpty(line.Kind) ? Plain : line.Kind };
    }
}

using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <summary>What is said in the chat.</summary>
public sealed class ChatMessage
{
    public enum ChatMessageType { ChatMessage = 0, StickerChatMessage = 1, AdminChatMessage = 2 }

    public string? Channel, SenderPlayfabID, SenderDisplayName;

    /// <summary>In milliseconds, UTC.</summary>
    public long DateTime;

    /// <summary>What was said; for a sticker the path of its item.</summary>
    public string TextMessage = "";
    public string? chatMessageType;
    public object? ExtraData;

    /// <summary>In its channel; -1 until the host has numbered it.</summary>
    [JsonIgnore] public int MessageID = -1;
    [JsonIgnore] public string TranslatedText = "";

    [JsonIgnore]
    public ChatMessageType ChatMessageEnum
    {
        get => chatMessageType switch
        {
            nameof(ChatMessageType.StickerChatMessage) => ChatMessageType.StickerChatMessage,
            nameof(ChatMessageType.AdminChatMessage) => ChatMessageType.AdminChatMessage,
            _ => ChatMessageType.ChatMessage,
        };
        set => chatMessageType = value.ToString();
    }

    public int MaxHistoryMessages => RealtimeChatController.MaxHistoryMessages;
}

/// <summary>How the host keeps a message.</summary>
internal sealed record ChatHistoryMessage(int ID, string Channel, string SenderID, string SenderDisplayName, DateTime Time, string MessageData, int MessageID);
internal sealed record ChatHistoryMessageData(string Text, string MessageType, object? ExtraData);

namespace Larkmoor.Guilds;

/// <summary>The chat's page.</summary>
/// <remarks>Stand-in: the chat has no page yet.</remarks>
public sealed class ChatTabV2 : GuildTab;

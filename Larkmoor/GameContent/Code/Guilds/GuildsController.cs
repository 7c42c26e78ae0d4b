namespace Larkmoor.Guilds;

/// <summary>The player's guild.</summary>
/// <remarks>Stand-in: nobody has one.</remarks>
public sealed class GuildsController : BaseLogicController
{
    private static GuildsController? instance;
    private bool hasUnseenMessages;

    public static GuildsController Instance => instance ??= new GuildsController();
    public static bool IsExists => instance is not null;

    public event Action? OnGuildsInit;
    public event Action<bool>? OnMessagesStatusChange;

    // Empty without a guild.
    public string CurrentGuildID => "";
    public string CurrentGuildName => "";

    /// <summary>The guild is known.</summary>
    public bool Inited { get; private set; }

    public bool HasUnseenMessages
    {
        get => hasUnseenMessages;
        set
        {
            hasUnseenMessages = value;
            Guard.Each(OnMessagesStatusChange, value);
        }
    }

    public void Init()
    {
        Inited = true;
        Guard.Each(OnGuildsInit);
    }

    protected override void InternalDispose() => instance = null;
}

namespace Larkmoor.Guilds;

/// <summary>What is said in the guild.</summary>
/// <remarks>Stand-in: nothing is said.</remarks>
public sealed class RealtimeChatController : BaseLogicController
{
    private static RealtimeChatController? instance;
    private bool hasNewMessages;

    public static RealtimeChatController Instance => instance ??= new RealtimeChatController();
    public static bool IsExists => instance is not null;

    public event Action? OnVersionsUpdated;

    public bool HasNewMessages
    {
        get => hasNewMessages;
        set
        {
            hasNewMessages = value;
            Guard.Each(OnVersionsUpdated);
        }
    }

    protected override void InternalDispose() => instance = null;
}

namespace Larkmoor;

/// <summary>The player's guild.</summary>
public sealed class GuildsController : BaseLogicController
{
    private static GuildsController? instance;

    public static GuildsController Instance => instance ??= new GuildsController();
    public static bool IsExists => instance is not null;

    // Empty without a guild.
    public string CurrentGuildID => "";
    public string CurrentGuildName => "";

    public void Init() { }

    protected override void InternalDispose() => instance = null;
}

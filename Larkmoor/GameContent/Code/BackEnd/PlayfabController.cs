namespace Larkmoor;

/// <summary>The player's account at the back end.</summary>
public sealed class PlayfabController : BaseLogicController
{
    private static PlayfabController? instance;

    public static PlayfabController Instance => instance ??= new PlayfabController();
    public static bool IsExists => instance is not null;

    /// <summary>The player's id; empty before the login.</summary>
    public string playFabID = "";

    protected override void InternalDispose() => instance = null;
}

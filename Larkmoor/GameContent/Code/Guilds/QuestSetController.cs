namespace Larkmoor;

/// <summary>The guilds' tournaments.</summary>
public sealed class QuestSetController : BaseLogicController
{
    private static QuestSetController? instance;

    public static QuestSetController Instance => instance ??= new QuestSetController();

    /// <summary>None between tournaments.</summary>
    public Timer? currentTournamentTimer;
    public bool IsTournamentActive => currentTournamentTimer is not null;

    protected override void InternalDispose() => instance = null;
}

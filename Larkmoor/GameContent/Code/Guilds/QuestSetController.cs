/*
 * Keeps the timer of the running tournament in one lazily made instance and tells listeners when
 * that timer is replaced.
 */
namespace Larkmoor.Guilds;

/// <summary>The guilds' tournaments.</summary>
/// <remarks>Stand-in: there are none.</remarks>
public sealed class QuestSetController : BaseLogicController
{
    private static QuestSetController? instance;

    public static QuestSetController Instance => instance ??= new QuestSetController();
    /// <summary>
    /// Unlike Instance, asking this creates nothing.
    /// </summary>
    public static bool IsExists => instance is not null;

    /// <summary>Whether the tournament was heard of.</summary>
    public event Action<bool>? OnQuestSetChanged;

    /// <summary>None between tournaments.</summary>
    public Timer? currentTournamentTimer { get; private set; }
    public bool IsTournamentActive => currentTournamentTimer is not null;

    public void ChangeTournament(Timer? timer)
    {
        // Stored before the event, so that listeners asking IsTournamentActive already get the new
        // answer; null ends the tournament.
        currentTournamentTimer = timer;
        Guard.Each(OnQuestSetChanged, true);
    }

    protected override void InternalDispose() => instance = null;
}

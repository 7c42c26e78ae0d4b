/*
 * Opens the guild's windows in the town: those of a tournament and the one with unseen messages.
 * StartSequence, or the level change that unlocks guilds, leads to CheckMessages, which waits for
 * the login if need be and then asks both controllers. Their answers open nothing themselves; they
 * raise two flags, and EachFrame turns these into windows when the screen is free. WhenDestroyed
 * takes back the subscriptions, since the controllers can outlive this object.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;

namespace Larkmoor.Guilds;

/// <summary>Brings news of the guild once the player may have one and is logged in.</summary>
public sealed class TournamentsInterfaceActivator : MonoBehaviourEx
{
    private bool tournamentIsDue, messagesAreDue;

    /// <summary>None outside the town.</summary>
    public static TournamentsInterfaceActivator? Instance { get; private set; }

    public static bool isGuildsAvailable => PlayerController.Instance.PlayerInfo.Level >= GameController.Instance.GameSettings!.GuildsButtonMinLevel;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
        if (!isGuildsAvailable) PlayerController.Instance.PlayerInfo.OnLevelChanged += OnLevelChanged;
        QuestSetController.Instance.OnQuestSetChanged += OnQuestSetChanged;
    }

    private void OnLevelChanged()
    {
        if (!isGuildsAvailable) return;
        PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        CheckMessages();
    }

    public void StartSequence()
    {
        if (isGuildsAvailable) CheckMessages();
    }

    public void CheckMessages()
    {
        if (PlayfabController.Instance.Logged)
        {
            OnLoggedIn(true);
            return;
        }
        // Taken off before it is added, so repeated calls while logged out leave one subscription.
        PlayfabController.Instance.OnPlayFabLoggedIn -= OnLoggedIn;
        PlayfabController.Instance.OnPlayFabLoggedIn += OnLoggedIn;
    }

    private void OnLoggedIn(bool success)
    {
        if (!success) return;
        CheckTournaments();
        // A failed check raises the flag too, so messages that the controller already holds are
        // still shown.
        GuildsController.Instance.CheckMessages(ShowMessages, _ => ShowMessages());
    }

    /// <summary>Takes the controller's present state, since it may have found out before the town was there.</summary>
    private void CheckTournaments()
    {
        var tournaments = QuestSetController.Instance;
        OnQuestSetChanged(tournaments is { Inited: true, CheckInProgress: false });
    }

    private void ShowMessages() => messagesAreDue = true;

    /// <summary>
    /// A later false does not cancel a tournament that still waits to be shown; EachFrame alone
    /// lowers the flag.
    /// </summary>
    private void OnQuestSetChanged(bool changed) => tournamentIsDue |= changed && isGuildsAvailable;

    /// <summary>Opens windows for the host's answers once the player looks at the town with nothing else open.</summary>
    protected override void EachFrame()
    {
        if (!tournamentIsDue && !messagesAreDue || InterfaceActivator.WindowSequenceStarted || InstancesManager.WindowsManager.IsNonInitialWindowsExist) return;
        if (tournamentIsDue)
        {
            tournamentIsDue = false;
            QuestSetController.Instance.ShowTournamentWindows();
            // The messages wait for a later frame, when the check above can see the tournament's
            // windows.
            return;
        }
        messagesAreDue = false;
        var guilds = GuildsController.Instance;
        if (guilds.HasUnseenMessages && guilds.GetMessages() is { Count: > 0 } messages) InstancesManager.WindowsManager.CreateWindow(new MessagesWindowStarter(messages))?.View?.Show();
    }

    protected override void WhenDestroyed()
    {
        // An answer that comes later finds nobody.
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnLoggedIn;
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        if (QuestSetController.IsExists) QuestSetController.Instance.OnQuestSetChanged -= OnQuestSetChanged;
        // A newer instance may have taken the place already and must keep it.
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}

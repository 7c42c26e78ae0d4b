using Larkmoor.BackEnd;
using Larkmoor.Economy;

namespace Larkmoor.Guilds;

/// <summary>Brings news of the guild once the player may have one and is logged in.</summary>
public sealed class TournamentsInterfaceActivator : MonoBehaviourEx
{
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
        PlayfabController.Instance.OnPlayFabLoggedIn -= OnLoggedIn;
        PlayfabController.Instance.OnPlayFabLoggedIn += OnLoggedIn;
    }

    private void OnLoggedIn(bool success)
    {
        if (!success) return;
        var guilds = GuildsController.Instance;
        guilds.CheckMessages(Show, _ => Show());

        void Show()
        {
            if (this.Exists && guilds.HasUnseenMessages && guilds.GetMessages() is { Count: > 0 } messages) InstancesManager.WindowsManager.CreateWindow(new MessagesWindowStarter(messages))?.View?.Show();
        }
    }

    private void OnQuestSetChanged(bool changed)
    {
        if (changed && isGuildsAvailable) QuestSetController.Instance.ShowTournamentWindows();
    }

    protected override void WhenDestroyed()
    {
        // An answer that comes later finds nobody.
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnLoggedIn;
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        if (QuestSetController.IsExists) QuestSetController.Instance.OnQuestSetChanged -= OnQuestSetChanged;
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}

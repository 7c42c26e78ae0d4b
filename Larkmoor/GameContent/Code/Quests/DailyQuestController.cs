namespace Larkmoor.Quests;

/// <summary>The tasks of the day.</summary>
/// <remarks>Stand-in: there are none.</remarks>
public sealed class DailyQuestController : BaseLogicController
{
    private static DailyQuestController? instance;

    public static DailyQuestController Instance => instance ??= new DailyQuestController();
    public static bool IsExist => instance is not null;

    public event Action? OnDailyQuestsListUpdate, OnDailyQuestComplete;

    /// <summary>The player has not looked at today's tasks yet.</summary>
    public bool dailyQuestsListChanged { get; private set; }

    public void UpdateList()
    {
        dailyQuestsListChanged = true;
        Guard.Each(OnDailyQuestsListUpdate);
    }

    public void Complete() => Guard.Each(OnDailyQuestComplete);

    protected override void InternalDispose() => instance = null;
}

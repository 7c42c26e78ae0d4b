namespace Larkmoor;

/// <summary>The tasks of the day. So far there are none.</summary>
public sealed class DailyQuestController : BaseLogicController
{
    private static DailyQuestController? instance;

    public static DailyQuestController Instance => instance ??= new DailyQuestController();
    public static bool IsExist => instance is not null;

    protected override void InternalDispose() => instance = null;
}

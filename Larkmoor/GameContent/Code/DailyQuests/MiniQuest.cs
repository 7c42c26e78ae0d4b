using System.ComponentModel.DataAnnotations;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Newtonsoft.Json;

namespace Larkmoor.DailyQuests;

/// <summary>What a small task counts, when it can be offered, and where the player gets on with it. The count is kept with the task's node.</summary>
public abstract class MiniQuest
{
    [Range(1, int.MaxValue)] public int Target;
    public string SpriteCollectionName = "", SpriteName = "";

    /// <summary>The icon is a picture of its own.</summary>
    public bool UseBundle;

    private DailyQuestData? dailyQuestData;

    [JsonIgnore] public DataNode? DataNode { get; private set; }
    [JsonIgnore] public virtual bool Available => true;
    [JsonIgnore] public virtual bool WithOnWardButton => true;
    [JsonIgnore] public DailyQuestData DailyQuestData => dailyQuestData ??= DataNode!.GetSafeDynamicModelData(DailyQuestData.DataTypeName, static () => new DailyQuestData())!;
    [JsonIgnore] public int Counter { get => DailyQuestData.Counter; set => DailyQuestData.Counter = value; }
    [JsonIgnore] public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    [JsonIgnore] public SpriteCollection? Atlas => SpriteCollection;
    [JsonIgnore] public string BundleName => SpriteName + Platformer.CurRetinaType;

    protected static int PlayerLevel => PlayerController.Instance.PlayerInfo.Level;
    protected static CurrentGameState State => CurrentGameState.Instance;

    public bool IsRewardReceived() => DailyQuestData.RewardReceived;

    public virtual void Init(DataNode dataNode) => (DataNode, dailyQuestData) = (dataNode, null);

    /// <summary>Begins to count from 0.</summary>
    public virtual void Start()
    {
        Clear();
        Continue();
    }

    public virtual void Continue() { }
    public virtual void Stop() { }

    /// <summary>Whether the task is open, and such an event would get it on.</summary>
    public virtual bool WaitsFor(object? o, GameController.EventType eventType) => false;

    /// <summary>True when this has just completed it.</summary>
    public virtual bool OnNotify(object? o, GameController.EventType eventType) => false;
    public virtual bool IsDone() => Counter >= Target;
    public virtual void Complete() => DailyQuestData.RewardReceived = true;
    public virtual IReadOnlyList<IModelLink> GetLinks() => [];

    /// <summary>Leaves the window that lists the task for where the player gets on with it.</summary>
    public virtual void OnWard(ViewController vc) => vc.Close();

    public void Clear() => (Counter, DailyQuestData.RewardReceived) = (0, false);

    protected static void Show(IWindowStarter window) => InstancesManager.WindowsManager.CreateWindow(window)?.View?.Show();

    /// <summary>For what needs others: tells a player who cannot reach them.</summary>
    protected static bool IsOnline()
    {
        if (Extensions.CheckInternet() && BackEnd.PlayfabController.Instance.Logged) return true;
        NoInternetMessageBox.ShowMessageBox(null);
        return false;
    }

    protected static void ShowGuild(GuildView.GuildCategories tab) => GuildStarter.ShowWindow(tab);
}

/// <summary>One that counts events one by one, and tells of the one that reaches the target.</summary>
public abstract class EventMiniQuest : MiniQuest
{
    protected abstract GameController.EventType Event { get; }

    /// <summary>What the event adds; 0 when it does not count.</summary>
    protected virtual int StepOf(object? source) => 1;

    public override bool WaitsFor(object? o, GameController.EventType eventType) => !IsDone() && eventType == Event && StepOf(o) != 0;

    public override bool OnNotify(object? o, GameController.EventType eventType)
    {
        if (eventType != Event || StepOf(o) is not (not 0 and var step)) return false;
        Counter += step;
        return Reached();
    }

    protected virtual bool Reached() => Counter == Target;
}

/// <summary>How far the player is with a small task.</summary>
[TypeTag(nameof(DailyQuestData))]
public sealed class DailyQuestData
{
    public const string DataTypeName = "DailyQuestData";

    public int Counter;
    public bool RewardReceived;
}

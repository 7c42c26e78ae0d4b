namespace Larkmoor.Tests;

/// <summary>A test on the player's means: beside design data of its own, there are windows, controllers and a clock.</summary>
public abstract class EconomyTest : ModelTest
{
    protected EconomyTest()
    {
        InstancesManager.CreateInstanceManager();
    }

    protected static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    protected static InventoryModel Inventory => PlayerController.Instance.Inventory;
    protected static int Held(string path) => Inventory.GetInventoryItem(path)?.Count ?? 0;

    protected static new void Begin(params (string Path, string Text)[] nodes)
    {
        LogicControllersList.DisposeAll();
        ModelTest.Begin(nodes);
        StartControllers();
    }

    /// <summary>Saves the game, closes it for a while and opens it again.</summary>
    protected void Close(TimeSpan time = default)
    {
        Host.DeviceTime += time;
        Reload();
        StartControllers();
    }

    private static void StartControllers()
    {
        TimeService.Init(false, Assert.True);
        GameController.Instance.Init();
        GameController.Instance.QuestsStorage.QuestsTable.Clear();  // the game's own story is about another town
        PlayerController.Instance.Init();
        GameController.Instance.InitQuests();
        Acquaintance.Make(Player);
    }

    /// <summary>Records what the game announces.</summary>
    protected static List<(object? Source, GameController.EventType Type)> Listen()
    {
        var heard = new List<(object?, GameController.EventType)>();
        GameController.Instance.OnNotify += (source, type) => heard.Add((source, type));
        return heard;
    }

    protected static List<Analytics.Event> Reports(string name) => [.. Analytics.Events.Where(e => e.Name.StartsWith(name))];
}

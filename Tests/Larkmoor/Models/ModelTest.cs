/*
 * Builds small games from JSON text held in memory, so that tests of the models choose their own
 * design. Begin fills the static design map and starts a State, whose LoadStaticData turns the map
 * into the tree of static nodes. Reload saves that game and loads it into a new State from the
 * same map, less whatever Forget has taken out. Begin has to come first, since Get and Item look
 * in the current game.
 */
namespace Larkmoor.Tests;

/// <summary>A test on design data of its own, in the form in which the game loads them.</summary>
public abstract class ModelTest() : GameTest(start: false)
{
    private const string SavePath = "models.sav";
    /// <summary>
    /// Static, because Begin and Reload each make a new State that must find the same text. Begin
    /// replaces the whole map, so no design of an earlier test stays behind.
    /// </summary>
    private static Dictionary<string, string> design = [];

    private sealed class State : CurrentGameState
    {
        protected override void LoadStaticData(bool async, Action<bool> onComplete)
        {
            StaticDataRoot = new DataNode("StaticRoot");
            foreach (var (path, text) in design)
            {
                var node = Serialization.DeSerializeFromData<DataNode>(text)!;
                node.Name = DataNode.GetDataNodeNameFromPath(path);
                StaticDataRoot.SetNode(path, node);
            }
            StaticDataRoot.OnDeserialized();
            onComplete(true);
        }
    }

    /// <summary>Begins a game. What every game needs is there unless it is given.</summary>
    protected static void Begin(params (string Path, string Text)[] nodes)
    {
        design = new()
        {
            ["Player.PlayerInfo"] = """{ "$type": "Player" }""",
            ["Inventory.Inventory"] = """{ "$type": "Inventory" }""",
            ["Settings.PlayerSettings"] = """{ "$type": "PlayerSettings", "energyIncrementsByLevel": [{ "Level": 1, "Increment": 100 }] }""",
            ["Settings.GameSettingsModel"] = """{ "$type": "GameSettings" }""",
            ["Settings.HOSettingsModel"] = """{ "$type": "HOSettings", "SkillLevels": [{ "Points": 0 }, { "Points": 100, "Stars": 1 }] }""",
            ["Items.Rope"] = """{ "$type": "Item" }""",
            ["Items.Lamp"] = """{ "$type": "Item" }""",
            ["Items.Map"] = """{ "$type": "Item" }""",
        };
        // A given path replaces the default text whole and merges nothing: whoever passes
        // Settings.PlayerSettings must state the energy increments again. Of two equal paths the
        // later wins.
        foreach (var (path, text) in nodes) design[path] = text;
        CurrentGameState.Dispose();
        new State().Init(async: false, Assert.True);
    }

    /// <summary>Saves the game and opens it again.</summary>
    protected static void Reload()
    {
        var file = Path.Combine(App.PersistentFolder, SavePath);
        Assert.True(CurrentGameState.Instance.SaveToFile(file));
        // The file is written while the game still lives; then controllers and state go, so what a
        // test reads afterwards comes from the file and the design.
        LogicControllersList.DisposeAll();
        CurrentGameState.Dispose();
        new State().LoadFromFile(file, async: false, Assert.True);
    }

    /// <summary>What the design no longer has at the next <see cref="Reload"/>.</summary>
    protected static void Forget(string path) => design.Remove(path);

    protected static T Get<T>(string path) where T : DataNode => CurrentGameState.Instance.GetModel<T>(path)!;
    protected static InventoryModel.Item Item(string name, int count = 1) => new(Get<ItemModel>("Items." + name), count);
    protected static IEnumerable<(string, int)> Counts(IEnumerable<InventoryModel.Item> items) =>
        items.Select(i => (DataNode.GetDataNodeNameFromPath(i.ItemName), i.Count));
}

using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>What a quest has asked for is found once, whatever becomes of it then.</summary>
public sealed class FoundThingsTests() : BattleTest(new PreparedPlayer { Level = 30 })
{
    private static GameController Game => GameController.Instance;

    private QuestModel.QuestData Begin(string name)
    {
        Enter();
        Assert.True(Game.ResetQuestState(name, includeChildrens: true));
        Host.Step(60);
        CloseWindows();
        return Game.GetQuest(name)!;
    }

    /// <summary>The duel has taken the tonic, and the game is closed before the monster hands over what the captain misses.</summary>
    [Fact]
    public void ADuelThatWasWonNeedsNoSecondTonic()
    {
        Begin("captain_Flower");
        PlayerController.Instance.Inventory.AddInventoryItem(Tonic, 1, false);
        var window = Larkmoor.Map.Monster.ShowMonsterWindow(Model, Monster)!;
        Host.Step(60);
        Host.Tap(window.attackManualButton!.SceneObject);
        AwaitBoard();
        FindAll();
        Arrive("Map");
        Assert.Equal(0, PlayerController.Instance.CountOf(Tonic));
        Restart();
        Load();
        Enter();
        Host.Step(300);
        CloseWindows();
        Assert.True(Game.GetQuest("captain_Flower")!.IsCompleted);
        Assert.Empty(Map.Monsters);
    }

    /// <summary>The key is used up by its door, and a new version has filled all rooms anew; but its quest still waits for searches elsewhere.</summary>
    [Fact]
    public void ARoomHidesAThingUntilItIsFound()
    {
        const string Key = "Items.Story.ThirdKey";
        Begin("ThirdKey");
        Assert.True(IsHidden());
        for (var searches = 0; PlayerController.Instance.CountOf(Key) == 0 && searches < 5; searches++)
            UniversalController.Instance.SimulateGameComplete(Room(), addResourcesRewards: false);
        Assert.Equal((1, false), (PlayerController.Instance.CountOf(Key), IsHidden()));
        PlayerController.Instance.Inventory.RemoveInventoryItem(Key, 1, ResourceAnalytics.ItemSpentType.Unlock);
        Game.StorylineData.LocationsPrepared = false;
        InstancesManager.PlayersManager.Save();
        Restart();
        Load();
        Enter();
        Assert.Equal((true, false), (Game.GetQuest("ThirdKey")!.SourceModel!.CompleteConditions[0].Execute(), IsHidden()));

        static LocationModel Room() => CurrentGameState.Instance.GetModel<LocationModel>("Locations.MapRoom")!;
        static bool IsHidden() => UniversalController.GetPossibleRewards(Room()).Exists(static item => item.ItemName == Key);
    }
}

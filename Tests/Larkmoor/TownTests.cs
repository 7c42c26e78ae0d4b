/*
 * Checks the real game data as it is loaded, without opening a scene: the constructor loads the
 * game, and the tests then ask its models, quests and controllers directly. Some tests look at a
 * new player's belongings and at what a save contains. Others sweep all model types, search tasks
 * or levels, so a change of data alone can make them fail.
 */
namespace Larkmoor.Tests;

/// <summary>The town as players get it.</summary>
public sealed class TownTests : GameTest
{
    public TownTests() => Load();

    [Fact]
    public void ANewPlayerHasWhatItTakes()
    {
        var (player, inventory) = (PlayerController.Instance.PlayerInfo, PlayerController.Instance.Inventory);
        Assert.Equal((1000, 10, 100, 1), (player.Coins, player.Crystals, player.Energy, player.Level));
        foreach (var avatar in new[] { PlayerInfoModel.AvatarType.Female, PlayerInfoModel.AvatarType.Male })
        {
            player.Avatar = avatar;
            var worn = player.GetDressedList(avatar);
            // The paths come from the avatar's clothes and are looked up in the inventory, so a
            // starting garment the player does not own fails here.
            Assert.Equal(4, worn.Count);
            Assert.All(worn, path => Assert.NotNull(inventory.GetInventoryItem(path)));
        }
        Assert.Equal(5, inventory.GetInventoryItem("Items.HOTools.LightBulb")!.Count);
    }

    /// <summary>What no source mentions was never tried out by anybody.</summary>
    [Fact]
    public void EveryKindOfModelOccurs()
    {
        var state = CurrentGameState.Instance;
        var used = state.StaticDataRoot!.NestedData.Keys.SelectMany(state.GetAllModelsInGroup).Select(m => m.GetType()).Append(typeof(QuestModel)).ToHashSet();  // quests have a table of their own
        // StorageType can only be asked of an instance, which is why each type is created once;
        // abstract types and those without a public parameterless constructor are left out before
        // that.
        var designed = typeof(DataNode).Assembly.GetTypes()
            .Where(t => t.IsSubclassOf(typeof(DataNode)) && !t.IsAbstract && t.GetConstructor([]) is not null)
            .Where(t => ((DataNode)Activator.CreateInstance(t)!).StorageType == DataNode.NodeStorageType.AlwaysStatic);
        // A type also counts as used when only a type derived from it occurs, so base models need
        // no entry of their own.
        Assert.Empty(designed.Where(t => !used.Contains(t) && !used.Any(u => u.IsSubclassOf(t))).Select(t => t.Name));
    }

    [Fact]
    public void OnlyWhatIsThePlayersIsSaved()
    {
        var (state, player) = (CurrentGameState.Instance, PlayerController.Instance);
        player.Inventory.AddInventoryItem("Items.Weapon.Poison", 2, false);
        Assert.True(player.UseAmulet(state.GetModel<AmuletItemModel>("Items.Amulets.Noel")!));
        state.GetModel<ItemModel>("Items.Weapon.Poison")!.BoughtCount = 3;
        // The results are thrown away: each group is merely read before saving, so that the checks
        // below would notice if reading static models left anything in the saved tree.
        foreach (var hive in state.StaticDataRoot!.NestedData.Keys) state.GetAllModelsInGroup(hive);
        state.Save();
        Assert.Equal([DynamicAttachmentsStorageModel.ModelName, GenericDataStorageModel.ModelName, "Inventory", "Player"], state.DynamicDataRoot.NestedData.Keys.Order());
        Assert.Equal(["Inventory", "PlayerInfo"], state.DynamicDataRoot.NestedData.Values.SelectMany(group => group.NestedData.Keys).Order());
        // The count was set on a static model, yet it is saved as an attachment, found by the
        // model's path and then by the name of its data type.
        Assert.Equal(3, ((ItemModelData)state.DynamicAttachmentsStorage.GetAttachmentForModel("Items.Weapon.Poison")!["ItemModelData"]).BoughtCount);
    }

    /// <summary>What quests and roads make of a search is not lost on the way to the room.</summary>
    [Fact]
    public void SearchesAreOfTheKindThatWasAskedFor()
    {
        var state = CurrentGameState.Instance;
        var quests = GameController.Instance.QuestsStorage;
        List<SetHOModeTask> set = [.. quests.QuestsTable.Keys.SelectMany(name => quests.GetQuest(name, temporary: true)!.StartTasks).OfType<SetHOModeTask>(), .. state.GetAllModelsInGroup<RoadCampaignModel>("Campaigns").SelectMany(static road => road.RoadLocationSettings).Select(static step => step.Task)];
        var wanted = set.Where(static task => !task.HOMode.IsEmpty).ToList();
        // The lower bound also keeps the loop below from passing because there was nothing to
        // check.
        Assert.InRange(wanted.Count, 20, 100);
        foreach (var task in wanted)
        {
            var place = state.GetModel<LocationModel>(task.LocationPath)!;
            place.HOData.Points = 1_000_000;
            Assert.True(task.Execute());
            // Both modes are compared as text, so they need to print alike and not to be the same
            // object.
            Assert.Equal($"{task.HOMode}", $"{place.GetModifiedMode()}");
        }
        // A new value of the enum fails here until some quest or road asks for it.
        foreach (var kind in Enum.GetValues<SceneAndGUIModifier.SceneModifier>()) Assert.Contains(wanted, task => task.HOMode.sceneModifiers.Contains(kind));
    }

    /// <summary>How fast players should rise, in hours of play; the builder's table shows the whole way.</summary>
    [Fact]
    public void PlayersRiseAsFastAsTheyShould()
    {
        var balance = new Balance(GameController.LoadPrebuildData<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress), GameController.Instance.QuestsStorage, GameController.LoadPrebuildData<PrebuiltLocations>(LoadableResources.CGS_PrebuiltLocations));
        Assert.False(balance.RanOutAtFirst);
        var rows = balance.Rows.ToDictionary(row => row.Level);
        // In minutes this is 45 to about 70 for level 5; the later bounds are 360 to 540 for level
        // 15 and 1320 to 1920 for level 30.
        Assert.InRange(rows[5].Minutes / 60, 0.75, 1.17);
        Assert.InRange(rows[15].Minutes / 60, 6, 9);
        Assert.InRange(rows[30].Minutes / 60, 22, 32);
        Assert.All(Enumerable.Range(1, 30), level => Assert.NotEmpty(rows[level].Opens));
        // Up to level 15 the range is 0 to 0, so not a minute may be lost; from level 16 on up to
        // 20 are allowed.
        Assert.All(balance.Rows, static row => Assert.InRange(row.Early, 0, row.Level <= 15 ? 0 : 20));  // minutes of an evening without energy
    }
}

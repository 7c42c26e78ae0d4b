namespace Larkmoor.Tests;

/// <summary>The town as players get it.</summary>
public sealed class TownTests : GameTest
{
    public TownTests() => Load();

    [Fact]
    public void ANewPlayerHasWhatItTakes()
    {
        var (player, inventory) = (PlayerController.Instance.PlayerInfo, PlayerController.Instance.Inventory);
        Assert.Equal((1000, 10, 20, 1), (player.Coins, player.Crystals, player.Energy, player.Level));
        foreach (var avatar in new[] { PlayerInfoModel.AvatarType.Female, PlayerInfoModel.AvatarType.Male })
        {
            player.Avatar = avatar;
            var worn = player.GetDressedList(avatar);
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
        var used = state.StaticDataRoot!.NestedData.Keys.SelectMany(state.GetAllModelsInGroup).Select(m => m.GetType()).ToHashSet();
        var designed = typeof(DataNode).Assembly.GetTypes()
            .Where(t => t.IsSubclassOf(typeof(DataNode)) && !t.IsAbstract && t.GetConstructor([]) is not null)
            .Where(t => ((DataNode)Activator.CreateInstance(t)!).StorageType == DataNode.NodeStorageType.AlwaysStatic);
        Assert.Empty(designed.Where(t => !used.Contains(t) && !used.Any(u => u.IsSubclassOf(t))).Select(t => t.Name));
    }
}

namespace Larkmoor.Tests;

/// <summary>Searches bring what quests have asked for: pieces of albums, keys and materials, in each run of the game.</summary>
public sealed class StockTests() : VisitTest(player: new() { Level = 8 })
{
    private static string Brought => string.Join('\n', Map.Locations.Where(static place => place.GameType == GameType.HO)
        .Select(static place => $"{place.Name}: {string.Join(' ', UniversalController.GetPossibleRewards(place).Select(static item => item.ItemName).Order())}"));

    [Fact]
    public void SearchesBringTheSameAfterARestart()
    {
        Enter();
        var before = Brought;
        Assert.All(["Items.Collection.", "Items.Keys.", "Items.Materials."], group => Assert.Contains(group, before));
        InstancesManager.PlayersManager.Save();
        Restart();
        Load();
        Enter();
        Assert.Equal(before, Brought);
    }
}

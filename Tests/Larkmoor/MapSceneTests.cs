/*
 * Loads the real town and compares the sectors and wonders standing in it with those the models
 * define.
 */
namespace Larkmoor.Tests;

/// <summary>The town as the build puts it together.</summary>
public sealed class MapSceneTests : GameTest
{
    [Fact]
    public void EveryPlaceOfTheDesignStandsInTheTown()
    {
        Load();
        InstancesManager.LevelsManager!.GoTo("Map");
        // Sectors may appear after loading ends, so both are awaited.
        Assert.True(Host.StepUntil(() => !LevelsManager.IsLevelLoading && MapController.Instance.MapSectors.Count > 0, 600));
        var state = CurrentGameState.Instance;
        var map = MapController.Instance;
        // Sorting makes the order irrelevant, while a missing, extra or doubled name still fails.
        Assert.Equal(state.GetAllModelsInGroup<SectorModel>("Map").Select(sector => sector.Name).Order(), map.MapSectors.Select(sector => sector.Sector!.Name).Order());
        Assert.Equal(state.GetAllModelsInGroup<MiracleOfTheWorldModel>("Miracles").Select(wonder => wonder.Name).Order(), map.MapMiracles.Select(wonder => wonder.miracleName).Order());
        Assert.True(map.Castle.Exists);
    }
}

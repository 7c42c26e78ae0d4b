namespace Larkmoor.Social;

/// <summary>The top lists of locations.</summary>
/// <remarks>Stand-in: it gathers the points that the next look at a list would send.</remarks>
public sealed class LeaderboardController : BaseLogicController
{
    private static LeaderboardController? instance;

    public static LeaderboardController Instance => instance ??= new LeaderboardController();

    /// <summary>By the locations' names.</summary>
    public readonly Dictionary<string, int> AddPoints = [];

    public void UpdateLocationLeaderboardAfterPull(string locationName, int add) => AddPoints[locationName] = AddPoints.GetValueOrDefault(locationName) + add;

    protected override void InternalDispose() => instance = null;
}

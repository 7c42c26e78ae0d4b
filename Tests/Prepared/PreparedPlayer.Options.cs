using Larkmoor.Economy;

namespace Larkmoor.Prepared;

/// <content>Who has not rated the game yet is asked to after a new level.</content>
public sealed partial record PreparedPlayer
{
    public bool MayRate { get; init; }

    [Preparation]
    private void Rate() => CurrentGameState.Instance.GenericDataStorage.GetSafeData(GamePlayingStatsData.DataTypeName, static () => new GamePlayingStatsData()).WasRated = !MayRate;
}

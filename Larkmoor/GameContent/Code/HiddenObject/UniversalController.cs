namespace Larkmoor;

/// <summary>Holds the location that is being played, or about to be.</summary>
public sealed class UniversalController : BaseLogicController
{
    private static UniversalController? instance;

    public static UniversalController Instance => instance ??= new UniversalController();

    public LocationModel? CurrentLocationModel { get; set; }

    /// <summary>The running round; none outside of one.</summary>
    public BaseGame? Game { get; set; }
    public HOSettingsModel HOSettings { get; } = CurrentGameState.Instance.GetModel<HOSettingsModel>(HOSettingsModel.Path)!;

    /// <summary>The mode of the location's next round. Setting it without a location does nothing.</summary>
    public SceneAndGUIModifier? HOSceneAndGUIModifier
    {
        get => CurrentLocationModel?.HOData.CurrentMode;
        set => CurrentLocationModel?.HOData.CurrentMode = value;
    }

    public GameType GameType => CurrentLocationModel?.GameType ?? GameType.None;
    public MiniGameType MiniGameType => CurrentLocationModel is { GameType: GameType.MiniGame } location ? location.MiniGameType : MiniGameType.None;

    /// <summary>The skill level that so many mastery points reach.</summary>
    public HOSettingsModel.HOSkillLevel GetSkillLevel(int points) => HOSettings.GetCurrentSkillLevel(points);

    /// <summary>What the mounted location pays at its stars; none when the design has nothing for them.</summary>
    public HOSettingsModel.LocationLevel? GetCurrentLocationLevel() =>
        CurrentLocationModel?.GetLocationLevelsSettings().GetCurrentLocationLevel(CurrentLocationModel.GetCurrentSkillLevel().Stars);

    /// <summary>The energy that a play costs this player now.</summary>
    public static int GetLocationEnergyCost(LocationModel location) =>
        Math.Max((int)MathF.Round(location.NeededEnergy * GlobalModifiers.EnergyPrice), 0);

    protected override void InternalDispose() => instance = null;
}

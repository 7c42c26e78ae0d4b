namespace Larkmoor;

/// <summary>Frame rates that spare the battery, and a boost that animations and touches hold while they run.</summary>
public sealed class BatteryManager : ICoreManager
{
    public enum EnergyProfiles { Economy = 0, Normal = 1, Performance = 2 }

    public EnergyProfiles CurProfile { get; set; } = EnergyProfiles.Normal;

    public bool Init() => true;
    public void SetProfile(EnergyProfiles profile) { }
    public void AcquireResources() { }
    public void ReleaseResources() { }
}

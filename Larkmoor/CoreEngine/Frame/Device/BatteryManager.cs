namespace Larkmoor.Frame;

/// <summary>Frame rates that spare the battery, and a boost that animations and touches hold while they run.</summary>
public sealed class BatteryManager : ICoreManager
{
    public enum EnergyProfiles { Economy = 0, Normal = 1, Performance = 2 }

    private static readonly Dictionary<EnergyProfiles, int> fpsProfiles = new()
    {
        [EnergyProfiles.Economy] = 26,
        [EnergyProfiles.Normal] = 30,
        [EnergyProfiles.Performance] = 60,
    };

    private EnergyProfiles curProfile = EnergyProfiles.Normal;
    private int performanceRefCounter;

    /// <summary>Setting it also ends all boosts, which <see cref="SetProfile"/> does not.</summary>
    public EnergyProfiles CurProfile
    {
        get => curProfile;
        set
        {
            performanceRefCounter = 0;
            SetProfile(value);
        }
    }

    private static bool Saving => InstancesManager.Settings.useBatteryOptimization;

    public bool Init()
    {
        SetProfile(Saving ? EnergyProfiles.Normal : EnergyProfiles.Performance);
        return true;
    }

    /// <summary>Takes effect once nobody holds a boost any more.</summary>
    public void SetProfile(EnergyProfiles profile)
    {
        curProfile = profile;
        if (performanceRefCounter != 0) return;
        Clock.TargetRate = fpsProfiles[profile];
        Clock.FixedStep = Math.Max(Clock.FixedStep, 1f / Clock.TargetRate);
    }

    public void BoostPerformance()
    {
        Clock.TargetRate = fpsProfiles[EnergyProfiles.Performance];
        Clock.FixedStep = 1f / Clock.TargetRate;
    }

    /// <summary>Begins a boost. Each one is ended by one <see cref="ReleaseResources"/>.</summary>
    public void AcquireResources()
    {
        if (!Saving) return;
        performanceRefCounter++;
        BoostPerformance();
    }

    /// <summary>A boost for something that moves so long.</summary>
    public void AcquireResources(float seconds)
    {
        AcquireResources();
        Tweens.AfterSeconds(null, seconds, ReleaseResources);
    }

    public void ReleaseResources()
    {
        if (!Saving || --performanceRefCounter > 0) return;
        performanceRefCounter = 0;
        SetProfile(curProfile);
    }
}

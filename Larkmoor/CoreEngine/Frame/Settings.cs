namespace Larkmoor.Frame;

/// <summary>Product settings that the core managers read, and the hooks that the root calls while the game starts.</summary>
public class Settings
{
    public string productName = "Small Game";
    public (int Width, int Height, int RefreshRate) gameReferenceResolution = (1024, 768, 60);

    /// <summary>Saves are kept in the cloud, too.</summary>
    public bool useSharedWebStorage;
    public float windowShowHideTime = 0.5f;
    public bool blockOrientationOn43, blockOrientation, useNotifications;
    public bool useBatteryOptimization = true;

    /// <summary>No version had been recorded for this platform.</summary>
    public bool firstStart;

    /// <summary>The program is newer than the recorded version; also true on a first start.</summary>
    public bool firstStartAfterUpdate;

    public float gameReferenceRatio => (float)gameReferenceResolution.Height / gameReferenceResolution.Width;

    public virtual void ApplyDefaults() => Clock.TargetRate = 60;
    public virtual SyncAlgorithm? GetDefaultSyncAlgorithm() => null;
    public virtual bool HasUniqueUserID() => GetUniqueUserID().Length > 0;
    public virtual string GetUniqueUserID() => "";

    /// <summary>What a developer wants to see on the screen.</summary>
    public virtual string GetDebugData() =>
        $"\nDynamic Textures: {DynamicResourcesManager.Instance.LoadedTexturesSize / 1024} KB\nStatic textures:{DynamicResourcesManager.Instance.LoadedNonDynamicTexturesSize / 1024} KB";

    /// <summary>A new cover for the change of levels.</summary>
    public virtual LoadingViewController? GetLoadingScreen() => null;
    public virtual CurrentGameState GetCGS() => new();
    public virtual void ResetUpdateStatus() => firstStart = firstStartAfterUpdate = false;
    public virtual void SetupLockedOrientation() { }
    public virtual void OnCoreInit(bool fromMainScene, bool reInit) { }
    public virtual void OnBaseInit() { }
    public virtual void OnFullInit() { }

    /// <summary>What is still to be settled with others when the program's window has been closed. It goes on unseen, and not for long.</summary>
    public virtual IEnumerator<Wait>? Leave() => null;
}

namespace Larkmoor;

/// <summary>The player's save on the device.</summary>
public sealed class PlayersManager : ICoreManager
{
    public static event Action<bool>? OnSaveLoadedFromDisk;
    public static event Action? OnBackupLoadedFromDisk;
    public static event Action? OnNewSaveWasCreated;
    public static event Action<bool>? OnSaveWasSynced;
    public static event Action? OnDiskFull;

    public CurrentGameState? SaveData { get; private set; }

    public PlayersManager() => Init();

    public bool Init() => true;
    public void Load(bool async, Action<bool>? onComplete, bool noSync) { }
    public bool Save() => false;
    public void Sync() { }
}

/// <summary>Decides which copy of a save counts, the device's or the cloud's.</summary>
public abstract class SyncAlgorithm;

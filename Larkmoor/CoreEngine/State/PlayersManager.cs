namespace Larkmoor.State;

/// <summary>
/// The player's save on this device: a file and a backup beside it. Whatever fails, a file that was good stays: unreadable files are replaced
/// only once something better is at hand, and none is touched when the fault lies with the design data, or a later version of the game has written it.
/// </summary>
public sealed class PlayersManager : ICoreManager
{
    private const string saveFolder = "Saves";
    private static bool syncInProgress;

    /// <summary>At the end of every loading, with its result.</summary>
    public static event Action<bool>? OnSaveLoadedFromDisk;
    public static event Action? OnBackupLoadedFromDisk;
    public static event Action? OnNewSaveWasCreated;
    public static event Action<bool>? OnSaveWasSynced;

    /// <summary>The device cannot store the save.</summary>
    public static event Action? OnDiskFull;

    /// <summary>The save is in another program's hands. Handed over is what tries again.</summary>
    public static event Action<Action>? OnSaveInUse;

    private CurrentGameState? saveData;

    public PlayersManager() => Init();

    public static string SaveDirectory => $"{App.PersistentFolder}/{saveFolder}/";
    public static string SavePathWithoutExt => SaveDirectory + "game";
    public static string SavePath => SavePathWithoutExt + ".sav";
    public static string SaveBackupPath => SavePath + ".bak";
    private static string LockPath => SavePath + ".lock";

    public CurrentGameState? SaveData => saveData;
    public bool SyncInProgress => syncInProgress;

    public bool Init()
    {
        saveData = null;
        try
        {
            Directory.CreateDirectory(SaveDirectory);
            File.Delete(LockPath);  // older versions could leave one
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to create save directory:{e.Message}");
            Guard.Each(OnDiskFull);
            return false;
        }
    }

    /// <summary>Loads the save, or its backup, or else begins a new game.</summary>
    public void Load(bool async, Action<bool>? onComplete, bool noSync)
    {
        Clear();
        if (HasSave())
        {
            Analytics.SendEvent("Save:Load");
            Load(SavePath, async, loaded =>
            {
                if (loaded)
                {
                    MakeBackup();
                    InstancesManager.UnloadResources();
                    Finish(true);
                }
                else if (saveData!.StaticDataFailed || saveData.SaveIsNewer) Finish(false);
                else
                {
                    Log.Warn("Failed to load save");
                    LoadBackupOrBegin("No backup - creating a new one");
                }
            });
        }
        else LoadBackupOrBegin("No saves found - creating a new one");

        void LoadBackupOrBegin(string nothingThere)
        {
            if (!HasSaves(SaveBackupPath))
            {
                Log.Info(nothingThere);
                if (!HasSave()) Analytics.SendEvent("Save:NoSaves");
                CreateNewSave(async, Finish);
                return;
            }
            Analytics.SendEvent("Save:LoadBackup");
            Log.Info("Loading backup");
            LoadBackup(SaveBackupPath, async, loaded =>
            {
                if (loaded || saveData!.StaticDataFailed || saveData.SaveIsNewer) Finish(loaded);
                else
                {
                    Log.Warn("Failed to load backup - creating a new one");
                    CreateNewSave(async, Finish);
                }
            });
        }

        void Finish(bool result)
        {
            Guard.Each(OnSaveLoadedFromDisk, result);
            if (!noSync) Sync();
            onComplete?.Invoke(result);
        }
    }

    public void Load(string path, bool async, Action<bool>? onComplete)
    {
        saveData ??= InstancesManager.Settings.GetCGS();
        saveData.LoadFromFile(path, async, onComplete);
    }

    /// <summary>Loads a backup and puts it in the save's place.</summary>
    public void LoadBackup(string path, bool async, Action<bool>? onComplete) => Load(path, async, loaded =>
    {
        Analytics.SendEvent(loaded ? "Save:BackupLoaded" : "Save:BackupLoadFailed");
        InstancesManager.CollectMemory();
        if (loaded)
        {
            RestoreBackup(path);
            Guard.Each(OnBackupLoadedFromDisk);
        }
        onComplete?.Invoke(loaded);
    });

    /// <summary>Begins a new game. Files that are there, since nobody could read them, are set aside.</summary>
    public void CreateNewSave(bool async, Action<bool>? onComplete)
    {
        Analytics.SendEvent("CreateNewSave");
        Reset(async, ready =>
        {
            if (ready) Keep();
            onComplete?.Invoke(ready);
        });

        void Keep()
        {
            if (SetAside(SavePath, Keep) && SetAside(SaveBackupPath, Keep) && Save(Keep)) Guard.Each(OnNewSaveWasCreated);
        }
    }

    public void Reset(bool async, Action<bool>? onComplete)
    {
        saveData = InstancesManager.Settings.GetCGS();
        saveData.Init(async, onComplete);
    }

    /// <summary>Writes the current state; false when there is none, or when it could not be written.</summary>
    public bool Save() => Save(() => Save());

    private bool Save(Action again)
    {
        if (saveData is not { IsCurrent: true }) return false;  // a state that was not loaded, or is over, would wipe the player's
        var saved = false;
        Exception? failure = null;
        try
        {
            saved = saveData.SaveToFile(SavePath);
        }
        catch (Exception e)
        {
            Log.Exception(failure = e);
        }
        InstancesManager.UnloadResources();
        if (!saved) Complain(failure, again);
        return saved;
    }

    /// <summary>Tells the player when nothing can be written to the game's folder; false when all is well with it.</summary>
    internal static bool TellOfTrouble()
    {
        if (Files.FindTrouble(App.PersistentFolder) == DiskTrouble.None) return false;
        Guard.Each(OnDiskFull);
        return true;
    }

    private static void Complain(Exception? failure, Action again)
    {
        if (failure is FileInUseException) Guard.Each(OnSaveInUse, again);
        else Guard.Each(OnDiskFull);
    }

    /// <summary>Copies the save over the backup; false when that fails.</summary>
    public bool MakeBackup()
    {
        try
        {
            if (HasSave())
            {
                Copy(SavePath, SaveBackupPath);
                Log.Info("Save backuped");
            }
            Analytics.SendEvent("Save:Backuped");
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to backup save: {e.Message}");
            Complain(e, () => MakeBackup());
            return false;
        }
    }

    public void RestoreBackup(string path)
    {
        try
        {
            if (HasSaves(path))
            {
                Copy(path, SavePath);
                Log.Info($"Save restored from {path}");
            }
            Analytics.SendEvent("Save:Restored");
        }
        catch (Exception e)
        {
            Log.Error($"Failed to restore save from: {path}, {e.Message}");
        }
    }

    /// <summary>Puts a downloaded save in this one's place, which becomes the backup; false, with the save untouched, when either fails.</summary>
    public bool ReplaceSaveFromData(byte[] data)
    {
        if (!MakeBackup()) return false;
        try
        {
            // The next loading makes a new backup, and the player may miss this game later.
            if (HasSave()) Copy(SavePath, SavePath + Replaced);
            Files.Replace(SavePath, stream => stream.Write(data));
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to write save from server to file: {e.Message}");
            return false;
        }
    }

    /// <summary>The save file's bytes; none when it cannot be read.</summary>
    public byte[]? GetSaveData()
    {
        try
        {
            return Files.Read(SavePath);
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>Forgets the player on this device.</summary>
    public void DeleteSaves()
    {
        foreach (var path in new[] { SavePath, SaveBackupPath })
        {
            File.Delete(path);
            File.Delete(path + Broken);
        }
        File.Delete(SavePath + Replaced);
        Clear();
    }

    public bool HasSave() => HasSaves(SavePath);
    public bool HasSaves(string path) => File.Exists(path);

    /// <summary>Forgets the state and leaves the files.</summary>
    public void Clear() => saveData = null;

    /// <summary>Synchronises the save with its copy in the cloud. Without a network, or while that goes on already, nothing happens.</summary>
    public void Sync()
    {
        if (!Extensions.CheckInternet() || syncInProgress) return;
        Log.Info("Sync started");
        var settings = InstancesManager.Settings;
        if (settings.GetDefaultSyncAlgorithm() is { } algorithm && settings.useSharedWebStorage && settings.HasUniqueUserID()) SyncShared(algorithm);
        else OnSharedSaved(true);
    }

    public void SyncShared(SyncAlgorithm algorithm)
    {
        if (!Extensions.CheckInternet() || syncInProgress) return;
        syncInProgress = true;
        algorithm.Init(saveData, OnSharedSaved);
        algorithm.Sync();
    }

    private static void OnSharedSaved(bool result)
    {
        Log.Info($"Sync complete {result}");
        syncInProgress = false;
        Guard.Each(OnSaveWasSynced, result);
    }

    private const string Broken = ".broken", Replaced = ".replaced";

    private static bool SetAside(string path, Action again)
    {
        if (!File.Exists(path)) return true;
        try
        {
            Files.Move(path, path + Broken);
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to keep the unreadable save {path}: {e.Message}");
            Complain(e, again);
            return false;
        }
    }

    private static void Copy(string from, string to)
    {
        var save = Files.Read(from);
        Files.Replace(to, stream => stream.Write(save));
    }
}

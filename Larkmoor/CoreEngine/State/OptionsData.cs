namespace Larkmoor.State;

/// <summary>The player's options. They belong to the device and not to the save; setting one applies it at once.</summary>
public sealed class OptionsData
{
    private const string musicEnabledKey = "musicEnabled", musicVolumeKey = "musicVolume", soundEnabledKey = "soundEnabled",
        soundVolumeKey = "soundVolume", fullScreenKey = "fullScreen", notificationEnabledKey = "notificationEnabled";

    private static OptionsData? instance;
    private bool fullScreen;

    public static event Action<bool>? NotificationsSwitched;

    public static OptionsData Instance => instance ??= new OptionsData();

    public bool MusicEnabled
    {
        get => IsOn(musicEnabledKey);
        set
        {
            InstancesManager.AudioManager?.MusicEnabled = value;
            Keep(musicEnabledKey, value);
        }
    }

    public float MusicVolume
    {
        get => Preferences.Get(musicVolumeKey, 1f);
        set
        {
            InstancesManager.AudioManager?.MusicVolume = value;
            Preferences.Set(musicVolumeKey, value);
        }
    }

    public bool SoundEnabled
    {
        get => IsOn(soundEnabledKey);
        set
        {
            InstancesManager.AudioManager?.SoundEnabled = value;
            Keep(soundEnabledKey, value);
        }
    }

    public float SoundVolume
    {
        get => Preferences.Get(soundVolumeKey, 1f);
        set
        {
            InstancesManager.AudioManager?.SoundVolume = value;
            Preferences.Set(soundVolumeKey, value);
        }
    }

    public bool FullScreen
    {
        get => IsOn(fullScreenKey);
        set
        {
            Screen.FullScreen = fullScreen = value;
            Keep(fullScreenKey, value);
        }
    }

    /// <summary>Whether the game begins on the full screen: only for players who have chosen it.</summary>
    public static bool StartsInFullScreen => Preferences.Get(fullScreenKey, 0) == 1;

    public bool NotificationEnabled
    {
        get => IsOn(notificationEnabledKey);
        set
        {
            Guard.Each(NotificationsSwitched, value);
            Keep(notificationEnabledKey, value);
        }
    }

    /// <summary>Shows the game in a window or on the full screen, as the player chose last, and has F11 and Alt+Enter change it from then on.</summary>
    public void RestoreScreen()
    {
        if (StartsInFullScreen) Screen.FullScreen = fullScreen = true;
        InstancesManager.OnUpdate += () =>
        {
            if (!RawInput.WentDown(KeyCode.F11) && !(RawInput.WentDown(KeyCode.Enter) && RawInput.Held(KeyCode.LeftAlt))) return;
            FullScreen = !Screen.FullScreen;
            Preferences.Save();
        };
    }

    /// <summary>Puts all options back to their defaults. Not for the start: what the player chose would be gone.</summary>
    public void ApplySettings()
    {
        MusicEnabled = true;
        MusicVolume = 1;
        SoundEnabled = true;
        SoundVolume = 1;
        NotificationEnabled = true;
        FullScreen = fullScreen;
    }

    private static bool IsOn(string key) => Preferences.Get(key, 1) == 1;
    private static void Keep(string key, bool on) => Preferences.Set(key, on ? 1 : 0);
}

/// <summary>The design data's node for audio settings.</summary>
[TypeTag("AudioSettings")]
public sealed class SettingsModel : DataNode
{
    public const string path = "Settings.AudioSettings";
}

namespace Larkmoor.Options;

public sealed class OptionsWindowStarter : IWindowStarter
{
    public string GetGroup() => "Options";
    public string GetName() => "OptionsWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>Where the player sets how loud the game is, and whether it fills the screen.</summary>
/// <remarks>Stand-in: no language, account or support pages.</remarks>
public sealed class OptionsViewController : LMViewController
{
    private const float Dimmed = 0.4f;

    public Slider MusicSlider = null!, SoundSlider = null!;
    public Toggle SilenceToggle = null!, FullScreenToggle = null!;

    private readonly OptionsData optionsData = OptionsData.Instance;

    public override void Init()
    {
        base.Init();
        SilenceToggle.Set(!optionsData.MusicEnabled && !optionsData.SoundEnabled, notify: false);
        ShowScreen();
        Screen.Resized += ShowScreen;
        ShowVolumes();
    }

    /// <summary>The program may be ended in ways that leave no time for it.</summary>
    public override void OnHidden()
    {
        base.OnHidden();
        Preferences.Save();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Screen.Resized -= ShowScreen;
    }

    /// <summary>Keys and the system's own buttons change it as well.</summary>
    private void ShowScreen() => FullScreenToggle.Set(Screen.FullScreen, notify: false);

    private void ShowVolumes()
    {
        Show(MusicSlider, optionsData.MusicEnabled, optionsData.MusicVolume);
        Show(SoundSlider, optionsData.SoundEnabled, optionsData.SoundVolume);

        // What is switched off stands at 0 and keeps its volume for later.
        static void Show(Slider slider, bool on, float volume)
        {
            slider.Set(on ? volume : 0, notify: false);
            slider.Get<BoxCollider>()!.Enabled = on;
            slider.Get<UIWidget>()!.Alpha = on ? 1 : Dimmed;
        }
    }

    public void ChangeMusic(float value) => optionsData.MusicVolume = value;
    public void ChangeSound(float value) => optionsData.SoundVolume = value;
    public void ChangeFullScreen(bool on) => optionsData.FullScreen = on;

    public void ChangeSilence(bool on)
    {
        optionsData.MusicEnabled = optionsData.SoundEnabled = !on;
        ShowVolumes();
    }
}

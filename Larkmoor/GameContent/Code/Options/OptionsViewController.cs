namespace Larkmoor;

public sealed class OptionsWindowStarter : IWindowStarter
{
    public string GetGroup() => "Options";
    public string GetName() => "OptionsWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>Where the player sets how loud the game is.</summary>
public sealed class OptionsViewController : LMViewController
{
    public Slider MusicSlider = null!, SoundSlider = null!;

    private readonly OptionsData optionsData = OptionsData.Instance;

    public override void Init()
    {
        base.Init();
        MusicSlider.Value = optionsData.MusicEnabled ? optionsData.MusicVolume : 0;
        SoundSlider.Value = optionsData.SoundEnabled ? optionsData.SoundVolume : 0;
    }

    public void ChangeMusic(float value) => optionsData.MusicVolume = value;
    public void ChangeSound(float value) => optionsData.SoundVolume = value;
}

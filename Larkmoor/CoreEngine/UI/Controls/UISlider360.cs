namespace Larkmoor.UI;

/// <summary>A slider that also follows the arrow keys.</summary>
public sealed class UISlider360 : Slider, IKeyed
{
    private const float KeyStep = 0.125f;

    public void OnKey(KeyCode key)
    {
        var (less, more) = Along == 0 ? (KeyCode.Left, KeyCode.Right) : (KeyCode.Down, KeyCode.Up);
        if (key != less && key != more) return;
        var step = Steps > 1 ? 1f / (Steps - 1) : KeyStep;
        Value += key == more ? step : -step;
    }
}

/// <summary>Tells a slider's value in percent.</summary>
public sealed class GetSliderValue : SceneComponent
{
    public ProgressBar? slider;
    public string addChar = "%";

    private float shown = -1;

    protected override void EachFrameLate()
    {
        if (slider is not null && slider.Value != shown) OnSliderChange(slider.Value);
    }

    public void OnSliderChange(float val)
    {
        shown = val;
        var hundredths = (int)MathF.Round(val * 100);
        this.Get<UILabel>()!.Text = addChar == "%" ? hundredths.ToPercent() : $"{hundredths}{addChar}";
    }
}

/// <summary>Moves a slider up and down by itself.</summary>
public sealed class demo_ValueChange : SceneComponent
{
    private const float Low = 0.1f, High = 0.9f;

    /// <summary>The share of the whole way that the slider moves in a second.</summary>
    public float speed = 1;
    public bool pingPong = true;

    private ProgressBar? slider;
    private int dir = 1;

    protected override void WhenStarted() => slider = this.GetBelow<ProgressBar>();

    protected override void EachFrame()
    {
        if (slider is null) return;
        slider.Value += dir * Clock.Delta * speed;
        if (!pingPong && slider.Value >= 1) slider.Value = 0;
        else if (pingPong && slider.Value >= High) dir = -1;
        else if (pingPong && slider.Value <= Low) dir = 1;
    }
}

namespace Larkmoor.UI;

/// <summary>Wears the colour that <see cref="SetThemeColor"/> mixes.</summary>
public sealed class GetThemeColor : SceneComponent
{
    public static byte COLOR_R = 255, COLOR_G = 255, COLOR_B = 255;

    /// <summary>Follows every change; otherwise it keeps the colour that it began with.</summary>
    public bool realTime = true;

    private static Color Mixed => new(COLOR_R / 255f, COLOR_G / 255f, COLOR_B / 255f);

    protected override void WhenStarted() => Wear();

    protected override void EachFrame()
    {
        if (realTime) Wear();
    }

    private void Wear() => this.Get<UISprite>()?.Color = Mixed;
}

/// <summary>Takes the parts of a colour from three sliders.</summary>
public sealed class SetThemeColor : SceneComponent
{
    public void SetR(float value) => GetThemeColor.COLOR_R = ByteOf(value);
    public void SetG(float value) => GetThemeColor.COLOR_G = ByteOf(value);
    public void SetB(float value) => GetThemeColor.COLOR_B = ByteOf(value);

    private static byte ByteOf(float value) => (byte)MathF.Round(value * 255);
}

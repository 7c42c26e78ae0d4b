namespace Larkmoor.MiniGames;

/// <summary>Something that can be lost and won back, from 0 to its maximum.</summary>
public sealed class Vital(int value, int maxValue)
{
    public event Action? OnValueChanged;

    private int value = Math.Clamp(value, 0, maxValue);

    public Vital(int maxValue) : this(maxValue, maxValue) { }

    public int MaxValue => maxValue;
    public float NormilizedValue => (float)value / maxValue;

    public int Value
    {
        get => value;
        set
        {
            if (value == this.value) return;
            this.value = Math.Clamp(value, 0, maxValue);
            Guard.Each(OnValueChanged);
        }
    }
}

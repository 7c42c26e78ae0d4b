namespace Larkmoor;

/// <summary>A round's points, and the meter that multiplies them while finds follow quickly.</summary>
public class ScoreLayer
{
    public event Action<string>? OnScoreChanged;
    public event Action<float>? OnScoreBonusChanged;

    private int score;
    private float currentBonusValue;

    public int Score
    {
        get => score;
        set => OnScoreChanged?.Invoke((score = value).ToString());
    }

    public float CurrentBonusValue
    {
        get => currentBonusValue;
        set => OnScoreBonusChanged?.Invoke((currentBonusValue = value) / 100);
    }
}

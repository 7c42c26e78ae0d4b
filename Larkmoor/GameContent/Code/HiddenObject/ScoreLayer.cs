using System.Globalization;
using Larkmoor.Models;

namespace Larkmoor.HiddenObject;

/// <summary>A round's points, and the meter that multiplies them while successes follow quickly.</summary>
public class ScoreLayer
{
    /// <summary>The new score.</summary>
    public event Action<string>? OnScoreChanged;

    /// <summary>How full the meter is, 0 to 1.</summary>
    public event Action<float>? OnScoreBonusChanged;

    private int score;
    private float currentBonusValue;
    private int tweenID = -1;

    /// <summary>How full the meter is to be, in percent, for which multiplier.</summary>
    public Dictionary<string, int> Bonuses { get; } = new() { ["1x"] = 0, ["2x"] = 20, ["3x"] = 40, ["4x"] = 60, ["5x"] = 80, ["6x"] = 100 };

    public int Score
    {
        get => score;
        set
        {
            score = value;
            OnScoreChanged?.Invoke(value.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>The meter, 0 to 100.</summary>
    public float CurrentBonusValue
    {
        get => currentBonusValue;
        set
        {
            currentBonusValue = value;
            OnScoreBonusChanged?.Invoke(value / 100);
        }
    }

    /// <summary>What points are multiplied by now.</summary>
    public int Bonus => Math.Clamp((int)MathF.Ceiling(currentBonusValue / oneBonusInterval) + 1, 1, Bonuses.Count);

    public float oneBonusInterval => 100f / (Bonuses.Count - 1);

    /// <summary>The object with whose end the meter stops falling, too.</summary>
    protected virtual SceneObject? FallsWith => null;

    /// <param name="bonusTime">Seconds in which the meter falls; what was left of the last fall is added.</param>
    public void AddScore(int addScore, float bonusTime)
    {
        Score += (int)(Bonus * addScore * GlobalModifiers.LocationScore);
        var extra = tweenID == -1 ? 0 : currentBonusValue * bonusTime / oneBonusInterval;
        StopFading();
        CurrentBonusValue = oneBonusInterval * Math.Min(Bonus, Bonuses.Count - 1);
        tweenID = Tweens.Value(FallsWith, currentBonusValue, 0, bonusTime + extra, ChangeScore).OnDone(() => tweenID = -1).Id;
    }

    public void ChangeScore(float value) => CurrentBonusValue = value;

    /// <summary>The meter stays as it is.</summary>
    public virtual void StopFading() => MonoBehaviourEx.StopTween(ref tweenID, callOnComplete: false);
}

/// <summary>The points of a hidden-object round: each find brings some.</summary>
public sealed class HOScoreLayer : ScoreLayer
{
    private HOGameActivator? hoGameA;

    public HOSettingsModel HOSettings => UniversalController.Instance.HOSettings;
    public int CurrentPoints => Bonus * HOSettings.HowMuchPointsAreGivenFromEachHO;

    protected override SceneObject? FallsWith => hoGameA?.SceneObject;

    public void Init(HOGameActivator activator)
    {
        hoGameA = activator;
        activator.HOGame!.OnObjectStartAction += HandleOnScoreChanged;
    }

    private void HandleOnScoreChanged(HOObject found) => AddScore(HOSettings.HowMuchPointsAreGivenFromEachHO, HOSettings.HowMuchTimeBonusPointsAreActive);
}

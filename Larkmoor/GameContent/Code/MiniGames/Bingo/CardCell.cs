/*
 * Keeps the state of one number and draws its stamp and its pulse. A click asks the game whether
 * it counts, while a tool's stamp arrives after a delay without that question; both end in Select,
 * which tells the card through OnSelected. A stamped cell never becomes free again, and once its
 * card is finished a free one can no longer be stamped.
 */
using System.Globalization;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>A number on a card. It decides whether a click stamps it.</summary>
public sealed class CardCell : MonoBehaviourEx
{
    private const float StampSize = 1.6f, StampSeconds = 0.09f, InkSeconds = 2, Faint = 0.33f, PulseSeconds = 4;

    public event Action<CardCell>? OnClicked, OnSelected;

    public SceneText? label;
    public SceneSprite? crossSprite;

    /// <summary>Bursts out of a stamped cell: ink, and stars where a tool has stamped.</summary>
    public SceneObject? stampEffectPrefab, cellEffectPrefab;

    /// <summary>
    /// Stands first for the wait before a pulse and then for the pulse itself, so FinishHint can
    /// stop either.
    /// </summary>
    private int hintSeq = -1;
    private bool isFinished;

    public bool IsSelected { get; private set; }
    public int X { get; private set; }
    public int Y { get; private set; }
    public int Number { get; private set; }
    public bool IsHint => hintSeq >= 0;

    /// <summary>A tool will stamp it in a moment.</summary>
    public bool IsStampDue { get; private set; }

    private static BingoGame? Game => BingoGameController.Instance?.Activator?.Game;

    public void Init(int number, int x, int y)
    {
        (Number, X, Y) = (number, x, y);
        label!.Text = number.ToString(CultureInfo.InvariantCulture);
        InputSinkSafe.OnDown += _ => OnClick();
    }

    public void OnClick()
    {
        if (IsSelected || Game is not { TakesTaps: true } game) return;
        // The crayon is asked first, so it is used up even on a number that has been drawn.
        if (game.UseMarkNumberHint() || game.IsActiveNumber(Number)) Select(stampEffectPrefab!, "Stamp");
        // Raised after the stamp, because the card and the game tell a hit from a miss by
        // IsSelected.
        Guard.Each(OnClicked, this);
    }

    private void Select(SceneObject effectPrefab, string sound)
    {
        if (isFinished) return;
        // Has to precede OnSelected, as the card looks for a full line by this flag.
        IsSelected = true;
        FinishHint();
        label!.Color = Color.White;
        var stamp = crossSprite!.SceneObject;
        stamp.Active = true;
        stamp.Transform.LocalAngles = new Vector3(0, 0, Randomizer.GetRandValue(0f, 360f));
        stamp.Transform.LocalScale = new Vector3(StampSize, StampSize, 1);
        Tweens.Scale(stamp, Vector3.One, StampSeconds);
        var effect = SceneObject.Copy(effectPrefab, SceneObject);
        effect.Active = true;
        effect.DestroyLater(InkSeconds);
        BingoGame.Play(sound);
        Guard.Each(OnSelected, this);
    }

    /// <summary>Stamps it after a while, if it is still free then.</summary>
    public void SheduleSelection(float delay, string sound)
    {
        IsStampDue = true;
        Tweens.AfterSeconds(SceneObject, delay, () =>
        {
            // Cleared even if the player has stamped the cell meanwhile, since the game counts as
            // in animation while any stamp is due.
            IsStampDue = false;
            if (!IsSelected) Select(cellEffectPrefab!, sound);
        });
    }

    public void SheduleStartHinit(float delay) => StopAndPlayTween(ref hintSeq, false, () => Tweens.AfterSeconds(SceneObject, delay, StartHinit));

    /// <summary>Has the number pulse: it fades twice, rests, and begins again.</summary>
    private void StartHinit()
    {
        if (IsSelected || isFinished) return;
        // The label is faintest, at 0.33, after 0.5 and 1.5 seconds, and full again at 1 and 2. It
        // rests until 4, when StartHinit checks the cell anew.
        PlayTween(ref hintSeq, () => Tweens.Value(SceneObject, 0f, PulseSeconds, PulseSeconds, time =>
            label!.Color = label.Color.WithAlpha(time >= PulseSeconds / 2 ? 1 : 1 - (1 - Faint) * (1 - MathF.Cos(MathF.Tau * time)) / 2)).OnDone(StartHinit));
    }

    public void FinishHint()
    {
        if (!IsHint) return;
        StopTween(ref hintSeq, false);
        // The pulse may have been stopped halfway through a fade.
        label!.Color = label.Color.WithAlpha(1);
    }

    /// <summary>Shows the cell as one of a finished card.</summary>
    public void FinishAnimation(Color completedColor)
    {
        // Comes before the check below, because free cells must refuse later stamps as well.
        isFinished = true;
        if (!IsSelected) return;
        // The starting colours are kept so that each step blends from them and not from the step
        // before.
        var (number, stamp) = (label!.Color, crossSprite!.Color);
        Tweens.Value(SceneObject, 0f, 1f, 1, share => (label.Color, crossSprite.Color) = (Color.Lerp(number, completedColor, share), Color.Lerp(stamp, stamp * completedColor, share)));
    }
}

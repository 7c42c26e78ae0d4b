using System.Globalization;

namespace Larkmoor.MiniGames.Words;

/// <summary>A wooden letter. It moves by itself; what a place means is the row's affair.</summary>
public sealed class Letter : MonoBehaviourEx
{
    public enum StateType { Init = 0, ShowAnimation = 1, Idle = 2, Swap = 3, Drag = 4, AutoDragAnimation = 5, Completed = 6, HideAnimation = 7 }

    private const float letterIndexDelay = 0.05f, wordIndexDelay = 0.1f, zDragOffset = -10, Lift = 60, LiftSeconds = 0.15f, HopDelay = 0.03f, Hop = 30;
    private const int Skins = 5;

    /// <summary>What happens to the letter; raised with its number in the word.</summary>
    public event Action<int>? OnClick, OnSwapFinished, OnDragStarted, OnDragFinished;

    /// <summary>The dragged letter has come over another place than its own.</summary>
    public event Action<Letter, int>? OnDragIndexChanged;

    public SceneText? textMesh, textBack;
    public SceneSprite? face, selectionSprite, hintSprite;
    public Color completedTextColor = Color.White;

    private DragAndDropController dragAndDropController = null!;
    private string comleteSpriteName = "";
    private int wordIndex, maxIndex, spriteAplhaTweenId = -1, upDownTweenId = -1, dragTweenId = -1;
    private bool isWordSelection;
    private StateType state = StateType.Init;

    /// <summary>Its place in the row, from the left.</summary>
    [NotAuthored] public int Index { get; set; }

    /// <summary>Its place in the word.</summary>
    public int StartIndex { get; private set; }
    public char Sign { get; private set; }

    public StateType State
    {
        get => state;
        private set
        {
            if (state == StateType.Completed) return;
            state = value;
            dragAndDropController.Enabled = value is StateType.Idle or StateType.Drag or StateType.AutoDragAnimation;
        }
    }

    private Vector3 Place => new(Index * Word.letterSizeX, 0, 0);

    public void Init(char sign, int letterIndex, int row, int lastIndex)
    {
        (Sign, Index, StartIndex, wordIndex, maxIndex) = (sign, letterIndex, letterIndex, row, lastIndex);
        dragAndDropController = this.Get<DragAndDropController>()!;
        (dragAndDropController.moveY, dragAndDropController.zOffset) = (false, zDragOffset);
        textMesh!.Text = textBack!.Text = char.ToUpper(sign, CultureInfo.InvariantCulture).ToString();
    }

    protected override void WhenStarted()
    {
        var skin = Randomizer.GetRandValue(0, Skins).ToString(CultureInfo.InvariantCulture);
        (face!.SpriteName, comleteSpriteName) = ("letter_" + skin, "letter_complete_" + skin);
        selectionSprite!.Color = selectionSprite.Color.A(0);
        hintSprite!.Color = hintSprite.Color.A(0);
        InputSinkSafe.OnDown += _ => OnDownHandler();
        InputSinkSafe.OnUpOutside += _ => OnUpOutsideHandler();
        dragAndDropController.OnStart += OnDragStartHandler;
        dragAndDropController.OnDrag += OnDragHandler;
        dragAndDropController.OnFinish += OnDragFinishHandler;
        Transform.LocalPosition = Place;
        State = StateType.ShowAnimation;
        Transform.LocalScale = new Vector3(0, 0, 1);
        Tweens.Scale(SceneObject, Vector3.One, 0.6f).Ease(Easing.OutBack).DelaySeconds(Index * letterIndexDelay + wordIndex * wordIndexDelay).OnDone(() =>
        {
            if (state == StateType.ShowAnimation) State = StateType.Idle;
        });
    }

    /// <summary>Ends the letter's movement and puts it at its place at once.</summary>
    public void Snap()
    {
        if (state is StateType.Completed or StateType.HideAnimation) return;
        StopTweens();
        (Transform.LocalPosition, Transform.LocalScale) = (Place, Vector3.One);
        SetWordSelection(false, immediate: true);
        State = StateType.Idle;
    }

    private void OnDownHandler()
    {
        if (state != StateType.Idle) return;
        SetSelection(true);
        SetZPosition(zDragOffset);
        StopAndPlayTween(ref upDownTweenId, false, () => Tweens.MoveLocal(SceneObject, Axis.Y, Lift, LiftSeconds).Ease(Easing.OutQuad));
        WordsGame.Play("SelectWord");
    }

    private void OnUpOutsideHandler()
    {
        if (state != StateType.Idle) return;
        Drop();
        Guard.Each(OnClick, StartIndex);
        if (!isWordSelection && state == StateType.Idle) SetSelection(false);
    }

    private void Drop() => StopAndPlayTween(ref upDownTweenId, false, () => Tweens.MoveLocal(SceneObject, Axis.Y, 0, LiftSeconds).Ease(Easing.InQuad).OnDone(() => SetZPosition(0)));

    public void SetZPosition(float z) => Transform.LocalPosition = Transform.LocalPosition with { Z = z };

    public void SetSelection(bool isSelected, bool immediate = false)
    {
        StopTween(ref spriteAplhaTweenId, false);
        if (immediate) selectionSprite!.Color = selectionSprite.Color.A(isSelected ? 1 : 0);
        else PlayTween(ref spriteAplhaTweenId, () => isSelected ? Tweens.Alpha(selectionSprite!, 1, 0.2f) : Tweens.Alpha(selectionSprite!, 0, 4).Ease(Easing.OutExpo));
    }

    /// <summary>Marks the letter as chosen in its row, or as chosen no longer.</summary>
    public void SetWordSelection(bool isSelected, bool immediate = false)
    {
        isWordSelection = isSelected;
        SetSelection(isSelected, immediate);
    }

    /// <summary>Changes places with another letter: both shrink and grow again there. This one tells when that is done.</summary>
    public void Swap(Letter other)
    {
        (Index, other.Index) = (other.Index, Index);
        SwapAnimation(tells: true);
        other.SwapAnimation(tells: false);
    }

    private void SwapAnimation(bool tells)
    {
        State = StateType.Swap;
        Tweens.Scale(SceneObject, new Vector3(0.001f, 0.001f, 1), 0.1f).OnDone(() =>
        {
            Transform.LocalPosition = Place;
            Tweens.Scale(SceneObject, Vector3.One, 0.3f).Ease(Easing.OutBack).OnDone(() =>
            {
                State = StateType.Idle;
                if (tells) Guard.Each(OnSwapFinished, StartIndex);
            });
        });
    }

    public void SetCompleted()
    {
        Snap();
        State = StateType.Completed;
        face!.SpriteName = comleteSpriteName;
        textMesh!.Color = completedTextColor;
        Tweens.MoveLocal(SceneObject, Axis.Y, Hop, 0.15f).Ease(Easing.OutCirc).DelaySeconds(Index * HopDelay).OnDone(() => Tweens.MoveLocal(SceneObject, Axis.Y, 0, 1).Ease(Easing.OutElastic));
    }

    private void OnDragStartHandler()
    {
        if (state is not (StateType.Idle or StateType.AutoDragAnimation)) return;
        StopTween(ref dragTweenId, false);
        State = StateType.Drag;
        Guard.Each(OnDragStarted, StartIndex);
    }

    private void OnDragHandler()
    {
        if (state != StateType.Drag) return;
        var x = Math.Clamp(Transform.LocalPosition.X, 0, maxIndex * Word.letterSizeX);
        Transform.LocalPosition = Transform.LocalPosition with { X = x };
        var place = (int)MathF.Round(x / Word.letterSizeX);
        if (place == Index) return;
        Guard.Each(OnDragIndexChanged, this, place);
        Index = place;
    }

    private void OnDragFinishHandler()
    {
        if (state != StateType.Drag) return;
        State = StateType.AutoDragAnimation;
        SetZPosition(zDragOffset);
        SetSelection(false);
        WordsGame.Play("DropToNewPlace");
        SetIndex(Index, 0.1f, () =>
        {
            if (state != StateType.Completed) State = StateType.Idle;
            Drop();
            Guard.Each(OnDragFinished, StartIndex);
        });
    }

    private void SetIndex(int index, float time, Action finish)
    {
        Index = index;
        StopAndPlayTween(ref dragTweenId, false, () => Tweens.MoveLocal(SceneObject, Axis.X, Place.X, time).Ease(Easing.OutQuad).OnDone(finish));
    }

    /// <summary>Moves up to make room for a dragged neighbour.</summary>
    public void AutoDragAnimation(int index)
    {
        State = StateType.AutoDragAnimation;
        SetZPosition(0);
        SetIndex(index, 0.5f, () =>
        {
            if (state != StateType.AutoDragAnimation) return;
            State = StateType.Idle;
            Drop();
        });
    }

    public void ShowHintSprite() => Tweens.Alpha(hintSprite!, 1, 0.5f);
    public void HideHintSprite() => Tweens.Alpha(hintSprite!, 0, 0.5f);

    /// <summary>Flies out to the right and fades, the last letter first; tells how long that takes.</summary>
    public float HideAnimation()
    {
        State = StateType.HideAnimation;
        var delay = (maxIndex - Index) * letterIndexDelay + wordIndex * wordIndexDelay + 0.5f;
        Tweens.Scale(SceneObject, new Vector3(1.05f, 1.05f, 1), 0.25f).Ease(Easing.OutQuad).DelaySeconds(delay);
        Tweens.MoveLocal(SceneObject, Axis.X, Place.X + 1000, 0.3f).Ease(Easing.OutQuad).DelaySeconds(delay + 0.25f);
        Tweens.Value(SceneObject, 1f, 0f, 0.3f, alpha => (face!.Color, textMesh!.Color, textBack!.Color) = (face.Color.A(alpha), textMesh.Color.A(alpha), textBack.Color.A(alpha))).DelaySeconds(delay + 0.25f);
        return delay + 0.5f;
    }

    public void StopTweens()
    {
        Tweens.Cancel(SceneObject);
        Tweens.Cancel(selectionSprite!.SceneObject);
        spriteAplhaTweenId = upDownTweenId = dragTweenId = -1;
    }

    protected override void WhenDestroyed()
    {
        OnClick = OnSwapFinished = OnDragStarted = OnDragFinished = null;
        OnDragIndexChanged = null;
        base.WhenDestroyed();
    }
}

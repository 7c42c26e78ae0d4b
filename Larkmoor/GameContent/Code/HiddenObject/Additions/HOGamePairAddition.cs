/*
 * Runs a round in which a thing is found by tapping it and its twin in turn. SetUpPairs puts an
 * HOVisualObjectPair on both of two neighbours in the order of play and takes their own tap
 * handling away. Taps then go to OnItemSelected, which keeps at most one item waiting; when the
 * twin follows, Match hands a tap on to both pictures. A waiting item glows with a material of its
 * own, and its old materials return when the glow ends.
 */
namespace Larkmoor.HiddenObject;

/// <summary>Everything is there twice, and is found by tapping one after the other.</summary>
public sealed class HOGamePairAddition : HOGameStandartSurveyAddition
{
    public enum StateType { Idle = 0, Item1Selected = 1 }

    private StateType state;
    private HOVisualObjectPair? item1, item2;

    public HOGamePairAddition(HOGame game) : base(game) => game.OnInitialized += SetUpPairs;

    /// <summary>What waits for its twin.</summary>
    public HOVisualObjectPair? ItemSelected => state == StateType.Item1Selected && item1.Exists ? item1 : null;

    /// <summary>The addition of a round; none where things are not sought in pairs.</summary>
    public static HOGamePairAddition? Of(HOGame round) => round.GameAdditions.OfType<HOGamePairAddition>().FirstOrDefault();

    public override void DestroyAddition()
    {
        base.DestroyAddition();
        hoGame!.OnInitialized -= SetUpPairs;
    }

    /// <summary>The player has tapped on a thing.</summary>
    public void OnItemSelected(HOVisualObjectPair item)
    {
        // Tapping A and then A again clears the choice; A and then its twin matches both; A and
        // then an unrelated C clears A and picks C.
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        if (ItemSelected is not { } first)
        {
            (item1, state) = (item, StateType.Item1Selected);
            item.SetSelection(true);
            return;
        }
        item2 = item;
        first.SetSelection(false);
        // Must come before the nested call below: ItemSelected is then null, so that call takes
        // the new item as a first choice and goes no deeper.
        state = StateType.Idle;
        if (first == item2) return;
        if (item2.PairItem == first)
        {
            first.Match();
            item2.Match();
        }
        else OnItemSelected(item2);
    }

    public void DeSelect()
    {
        ItemSelected?.SetSelection(false);
        (item1, state) = (null, StateType.Idle);
    }

    /// <summary>Joins things to pairs, two by two in the order of play.</summary>
    private void SetUpPairs()
    {
        var order = hoGame!.HOVisualObjectsWithOrder!;
        // The last of an odd number gets no component and keeps its own tap handling.
        for (var i = 0; i + 1 < order.Count; i += 2)
        {
            // Both components must exist before either Init, since each is given the other.
            var (a, b) = (order[i].SceneObject.Add<HOVisualObjectPair>(), order[i + 1].SceneObject.Add<HOVisualObjectPair>());
            a.Init(this, order[i], b);
            b.Init(this, order[i + 1], a);
        }
    }
}

/// <summary>On a thing that is sought together with its twin: glows while it waits for that one.</summary>
public sealed class HOVisualObjectPair : MonoBehaviourEx
{
    private const float Glow = 2.25f, GlowSeconds = 0.5f;
    private static readonly int tint = Shader.Property("_TintColor");

    private HOVisualObject? thisVO;
    private HOGamePairAddition? game;
    private bool isSelected, isSelectionAnimation;
    private TweenSequence? selectAnimationSeq;
    private Material[]? prevMaterials;
    private Material? selectionMaterial;

    public HOVisualObject? ThisVO => thisVO;
    [NotAuthored] public HOVisualObjectPair? PairItem { get; set; }

    public void Init(HOGamePairAddition addition, HOVisualObject variant, HOVisualObjectPair partner)
    {
        (game, thisVO, PairItem) = (addition, variant, partner);
        variant.UnSubscribe();  // taps go to the mode
        InputSinkSafe.OnUp += OnTap;
    }

    /// <summary>
    /// Clearing the flag does not cut the glow off: the running pulse goes back to 1, and EndOfGlow
    /// then restores the materials. If the item is chosen again before that, the pulses simply go
    /// on.
    /// </summary>
    public void SetSelection(bool flag)
    {
        isSelected = flag;
        if (flag && !isSelectionAnimation) StartSelectionAnimation();
    }

    /// <summary>Counts the thing as found, since its twin was tapped, too.</summary>
    public void Match()
    {
        if (thisVO.Exists) thisVO.OnTap(thisVO.SceneObject);
    }

    public void StopSelectAnimation()
    {
        if (!isSelectionAnimation) return;
        selectAnimationSeq?.Cancel();
        RevertMaterial();
        isSelected = isSelectionAnimation = false;
    }

    public void RevertMaterial()
    {
        if (prevMaterials is not null && Sprite is { } picture) picture.SharedMaterials = prevMaterials;
        prevMaterials = null;
    }

    protected override void WhenDestroyed()
    {
        selectAnimationSeq?.Cancel();
        // The material was created by this component and has to go with it. The tween is cancelled
        // first, since it writes to that material.
        selectionMaterial?.DestroyNow();
        if (InputSink is { } sink) sink.OnUp -= OnTap;
        base.WhenDestroyed();
    }

    private void OnTap(SceneObject tapped) => game!.OnItemSelected(this);

    private void StartSelectionAnimation()
    {
        if (Sprite is not { } picture) return;
        isSelectionAnimation = true;
        // While the item stays selected, this runs again for each pulse, with the glow material
        // already on the sprite. The ??= keeps that material from being saved in place of the old
        // ones.
        prevMaterials ??= picture.SharedMaterials;
        selectionMaterial ??= new Material(prevMaterials[0]) { Shader = Shader.Find("Tinted")! };
        picture.SharedMaterials = [selectionMaterial];
        selectAnimationSeq = new TweenSequence().Append(() => Shine(1, Glow)).Append(() => Shine(Glow, 1)).Call(EndOfGlow);
        selectAnimationSeq.Start();
    }

    private Tween Shine(float from, float to) =>
        Tweens.Value(SceneObject, from, to, GlowSeconds, by => selectionMaterial!.Set(tint, new Vector4(by, by, by, 1)));

    private void EndOfGlow()
    {
        isSelectionAnimation = false;
        if (isSelected) StartSelectionAnimation();
        else RevertMaterial();
    }
}

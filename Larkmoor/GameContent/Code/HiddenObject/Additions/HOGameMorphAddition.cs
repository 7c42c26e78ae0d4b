/*
 * Runs a round in which things are joined two by two and partners fade in and out in opposite
 * phase. When the game is initialized, SetUpPairs puts an HOVisualObjectMorph on both things of a
 * pair, sets the win check and starts the first pair; StartNext starts further pairs as their
 * things join the search. Each morph runs its own clock through four phases. The start action of
 * either partner stops both clocks: the found one is shown in full, the other is hidden and
 * reported to the game as well.
 */
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.HiddenObject;

/// <summary>Two things in two places take turns to be there; whoever finds one has found both.</summary>
public sealed class HOGameMorphAddition : HOGameStandartSurveyAddition
{
    public sealed class MorphPair(HOVisualObjectMorph item1, HOVisualObjectMorph item2)
    {
        private bool isStarted;

        public bool IsStarted => isStarted;
        public bool IsFinished => IsDone(item1) || IsDone(item2);
        public bool Contains(HOVisualObjectMorph item) => item == item1 || item == item2;

        public void StartAnimation()
        {
            // A start can be asked for more than once, as each partner may come up as the next
            // thing. A second run would set a finished item back to Active and enable it again.
            if (isStarted) return;
            isStarted = true;
            item1.StartAnimation();
            item2.StartAnimation();
        }

        private static bool IsDone(HOVisualObjectMorph item) => !item.Exists || item.State == HOVisualObjectMorph.StateType.Finish;
    }

    /// <summary>The tools that know of things that are away.</summary>
    private static readonly string[] usable = [HOBulbHint.Path, HOFlareHint.Path];

    private readonly List<MorphPair> morphPairs = [];

    public HOGameMorphAddition(HOGame game) : base(game)
    {
        game.OnInitialized += SetUpPairs;
        game.OnObjectChangedObject += StartNext;
    }

    public override void DestroyAddition()
    {
        base.DestroyAddition();
        hoGame!.OnInitialized -= SetUpPairs;
        hoGame.OnObjectChangedObject -= StartNext;
    }

    /// <summary>
    /// A pair counts as soon as one of its things is finished or gone. TrueForAll is also true for
    /// an empty list.
    /// </summary>
    public bool CheckWin() => morphPairs.TrueForAll(static pair => pair.IsFinished);

    private void SetUpPairs()
    {
        hoGame!.SetCheckWin(CheckWin);
        var order = hoGame.HOVisualObjectsWithOrder!;
        // Takes neighbours in the order of play: of five things, 0 and 1 are a pair, 2 and 3
        // another, and 4 stays without a partner.
        for (var i = 0; i + 1 < order.Count; i += 2)
        {
            var (a, b) = (order[i].SceneObject.Add<HOVisualObjectMorph>(), order[i + 1].SceneObject.Add<HOVisualObjectMorph>());
            a.Init(order[i], order[i + 1], HOVisualObjectMorph.AnimStateType.Show);
            b.Init(order[i + 1], order[i], HOVisualObjectMorph.AnimStateType.Hide);
            morphPairs.Add(new MorphPair(a, b));
        }
        if (morphPairs.Count > 0) morphPairs[0].StartAnimation();
        hoGame.MainPanelViewController?.View?.KeepTools(usable);
    }

    private void StartNext(HOObject found, HOObject? next)
    {
        if (next?.VisualObject?.Get<HOVisualObjectMorph>() is not { } morph) return;
        morphPairs.Find(pair => pair.Contains(morph))?.StartAnimation();
        morph.SetCollider();  // whatever joins the search can be tapped, also what is away
    }
}

/// <summary>On a thing that is away for half of the time.</summary>
public sealed class HOVisualObjectMorph : MonoBehaviourEx
{
    public enum StateType { Start = 0, Active = 1, Finish = 2 }
    public enum AnimStateType { Show = 0, Hide = 1, ShowAnimation = 2, HideAnimation = 3 }

    private HOVisualObject? thisVO, pairVO;
    private Collider? objCollider;
    private StateType state;
    private AnimStateType animState;
    /// <summary>
    /// shownAlpha starts at -1, which is no alpha that Init sets, so the first SetAlpha gets past
    /// the test for an unchanged value.
    /// </summary>
    private float stateTimeRemained, shownAlpha = -1;

    [NotAuthored] public float ShowTime = 5, CrossfadeTime = 1;

    public StateType State => state;

    public void Init(HOVisualObject own, HOVisualObject partner, AnimStateType first)
    {
        (thisVO, pairVO, animState) = (own, partner, first);
        (ShowTime, CrossfadeTime) = (HOController.Instance.HOSettings.MorphShowTime, HOController.Instance.HOSettings.MorphCrossfadeTime);
        stateTimeRemained = GetStateTime();
        SetAlpha(first == AnimStateType.Show ? 1 : 0);
        own.VisualObjectStartAction += OwnFound;
        partner.VisualObjectStartAction += PartnerFound;
    }

    public float GetStateTime() => animState is AnimStateType.Show or AnimStateType.Hide ? ShowTime : CrossfadeTime;

    public void StartAnimation()
    {
        Enabled = true;
        SetCollider();
        state = StateType.Active;
    }

    /// <summary>It can be tapped from the moment when it begins to appear until it has gone.</summary>
    public void SetCollider() => objCollider?.Enabled = animState != AnimStateType.Hide;

    public void StopAnimation() => Enabled = false;

    public void Show() => SetAlpha(1);

    public void Hide()
    {
        SetAlpha(0);
        objCollider?.Enabled = false;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        objCollider = this.Get<Collider>();
        Enabled = false;
    }

    protected override void WhenDestroyed()
    {
        UnSubscribe();
        base.WhenDestroyed();
    }

    protected override void EachFrame()
    {
        stateTimeRemained -= Clock.Delta;
        // Comes before the fades, so that they work with the fresh time of a new phase and not
        // with a remainder below zero.
        if (stateTimeRemained <= 0) ChangeState();
        switch (animState)
        {
            // With 0.25 of 1 second left, the thing that comes is at 0.75 and the one that goes at
            // 0.25.
            case AnimStateType.ShowAnimation: SetAlpha(1 - stateTimeRemained / CrossfadeTime); break;
            case AnimStateType.HideAnimation: SetAlpha(stateTimeRemained / CrossfadeTime); break;
        }
    }

    /// <summary>
    /// With a ShowTime of 5 and a CrossfadeTime of 1, a thing is shown for 5 seconds, fades for 1,
    /// is away for 5 and comes back in 1, which makes a cycle of 12. Its partner starts half a
    /// cycle apart with the same times, so one fades in while the other fades out.
    /// </summary>
    private void ChangeState()
    {
        animState = animState switch
        {
            AnimStateType.Show => AnimStateType.HideAnimation,
            AnimStateType.Hide => AnimStateType.ShowAnimation,
            AnimStateType.ShowAnimation => AnimStateType.Show,
            _ => AnimStateType.Hide,
        };
        stateTimeRemained = GetStateTime();
        SetCollider();
        // A fade seldom meets a frame at exactly 0 or 1, so the end value is set here.
        if (animState == AnimStateType.Hide) Hide();
        if (animState == AnimStateType.Show) Show();
    }

    private void OwnFound(HOVisualObject found)
    {
        Finish();
        // It may have been found in the middle of a fade, and the stopped clock would leave it
        // half transparent.
        Show();
    }

    /// <summary>Hides this thing, since the player has found its partner, and counts it as found, too.</summary>
    private void PartnerFound(HOVisualObject found)
    {
        Finish();
        if (thisVO is not { Exists: true, ObjectInPickUpProcess: false }) return;
        Hide();
        if (thisVO.MyHOObject is { } thing) HOController.Instance.HOActivator?.HOGame?.HandleObjectStartAction(thing);
        // This thing's own end action waits for that of its partner, so both are completed
        // together.
        found.VisualObjectEndAction += PartnerArrived;
    }

    private void PartnerArrived(HOVisualObject found)
    {
        found.VisualObjectEndAction -= PartnerArrived;
        if (thisVO.Exists) thisVO.EndAction();
    }

    private void Finish()
    {
        state = StateType.Finish;
        UnSubscribe();
        StopAnimation();
    }

    private void UnSubscribe()
    {
        // Both are null until Init has run, and this is also called when the component is
        // destroyed.
        if (thisVO is not null) thisVO.VisualObjectStartAction -= OwnFound;
        if (pairVO is not null) pairVO.VisualObjectStartAction -= PartnerFound;
    }

    /// <summary>Fades the thing together with its shadow, which would give it away.</summary>
    private void SetAlpha(float alpha)
    {
        if (alpha == shownAlpha) return;
        shownAlpha = alpha;
        thisVO?.Sprite?.SetAlpha(Math.Clamp(alpha, 0, 1), includeChildren: true);
    }
}

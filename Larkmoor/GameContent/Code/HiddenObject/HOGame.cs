using Larkmoor.HiddenObjectUI;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObject;

/// <summary>
/// A round in which things are sought in a crowded room. A few can be found at a time; each that is found makes room for the next, until none is
/// left. Its clock runs from its creation, its things are chosen in <see cref="Init"/>.
/// </summary>
public partial class HOGame : BaseGame
{
    public delegate bool CheckWinDelegate();

    /// <summary>How often in a round a thing may wait because it would cover another one.</summary>
    private const int MaxReorderCount = 24;

    /// <summary>The found thing, and the one that takes its place.</summary>
    public event Action<HOObject, HOObject?>? OnObjectChangedObject;
    public event Action<HOObject>? OnObjectStartAction, OnObjectEndAction;
    public event Action? OnInitialized;

    private readonly HOGameActivator hoGameActivator;

    /// <summary>What cannot be found yet, in its order.</summary>
    private readonly List<HOVisualObject> vosQueue = [];
    private CheckWinDelegate? checkWin;
    private int collectedHOCount, reorderCount, initiallyActiveObjectCount;

    /// <summary>What the round is like, from its beginning to its end.</summary>
    public SceneAndGUIModifier? Mode { get; } = (SceneAndGUIModifier?)UniversalController.Instance.HOSceneAndGUIModifier?.Clone();

    public ViewControllerReference<HOPanelViewController>? HOPanelViewController;
    public ViewControllerReference<HORedRewardPanelWindowViewController>? HOPanelViewControllerAdditional;

    /// <summary>All things that are played; the first of them can be found. None before they are chosen.</summary>
    public List<HOVisualObject>? HOVisualObjectsWithOrder { get; private set; }
    public int CollectedHOCount => collectedHOCount;

    public HOGame(HOGameActivator activator)
    {
        UniversalController.Instance.Game = this;
        hoGameActivator = activator;
        activator.HOGame = this;
        var score = new HOScoreLayer();
        score.Init(activator);
        scoreLayer = score;
        hintLayer = new HOHintLayer();
        hintLayer.Init(this);
        MainPanelViewController = InstancesManager.WindowsManager.CreateWindow<HOMainPanelViewController>(new HOMainWindowStarter(activator));
        MainPanelViewController?.View?.Show();
        hintManager = new HOHintManager(this);
        RunTimer();
    }

    public HOData? HOData => CurrentLocation?.HOData;
    public List<HOObject> HOObjects => hoGameActivator.HOObjects;

    /// <summary>What of the round is left in the room.</summary>
    public List<HOVisualObject> HOVisualObjects => hoGameActivator.HOVisualObjects;

    public override bool Playable => CountFindable(null) > 0;
    public override bool IsComplete => HOObjects.Count == 0;

    public override bool InAnimation
    {
        get
        {
            foreach (var item in HOVisualObjects)
                if (item.ObjectInPickUpProcess) return true;
            return base.InAnimation;
        }
    }

    public override float TimeAmount => !HOController.IsOneWord ? base.TimeAmount
        : UniversalController.Instance.GetCurrentLocationLevel() is { } level ? HOController.OneWordSettings.GetTimeForLevel(level.Level) : 0;

    /// <summary>What can be found now.</summary>
    public List<HOVisualObject> HOActiveObjects
    {
        get
        {
            var findable = new List<HOVisualObject>();
            CountFindable(findable);
            return findable;
        }
    }

    private int CountFindable(List<HOVisualObject>? into)
    {
        if (HOVisualObjectsWithOrder is not { } order) return 0;
        var (count, window) = (0, Math.Min(HOController.Instance.HowMuchObjectsAreActive, order.Count));
        for (var i = 0; i < window; i++)
        {
            if (!order[i].Exists || order[i].SceneObject.Get<Collider>() is not { Enabled: true }) continue;
            count++;
            into?.Add(order[i]);
        }
        return count;
    }

    public List<HOVisualObject> GetHOActiveObjectsToTargetAmount(int amount) => [.. HOActiveObjects.Take(amount)];

    /// <summary>What a cell of the list asks for.</summary>
    public HOObject? GetTargetObject(int index) => HOPanelViewController?.View?.PanelLayer.HOPlayableObjects.ElementAtOrDefault(index);
    public HOObject? GetTargetObjectByLocalizationName(string name) => HOObjects.Find(o => o.LocalizationName == name);

    public void ToShowInGUI(HOObject thing) => HOPanelViewController?.View?.ToShow(thing);
    public void ToShadowInGUI(HOObject thing) => HOPanelViewController?.View?.ToShadow(thing);

    /// <summary>Chooses and prepares what is played. The list of names calls it once it is shown.</summary>
    public virtual void Init()
    {
        Log.Info($"Location {CurrentLocation?.GetFullPath()}");
        Log.Info($"Location Play Count = {HOController.Instance.GetHOCompletedCount() + 1}");
        reorderCount = 0;
        PrepareScene();
        ConnectThings();
        if (HOVisualObjectsWithOrder!.Count == 0)
        {
            HOController.Instance.GiveUp($"There is nothing to find in {CurrentLocation?.GetFullPath()}");
            return;
        }
        if (hoGameActivator.BackgroundInputSink is null) Log.Warn("Background doesn't have InputSink");
        else ActivateTapFailureCounter(false);
        HOController.Instance.ResetHowMuchObjectsArePlaying();
        initiallyActiveObjectCount = HOVisualObjectsWithOrder.Count;
        if (!TutorialController.IsTutorialLevel) InitRewardsToDrop();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "ho_start");
        checkWin = CheckWin;
        Guard.Each(OnInitialized);
    }

    /// <summary>Puts the chosen things in their order and lets the first of them be found.</summary>
    private void ConnectThings()
    {
        var pairwise = HOController.Plays(SceneAndGUIModifier.SceneModifier.HOPairGame);
        var playing = HOVisualObjects;
        for (var i = 0; i < playing.Count; i++)
        {
            if (pairwise && i % 2 == 1) playing[i].CreateMyHOObject();
            var thing = playing[i].MyHOObject!;
            thing.VisualObject = playing[i];
            thing.ObjectStartAction += HandleObjectStartAction;
            thing.ObjectEndAction += HandleObjectEndAction;
            thing.DisconnectInputSink();
        }
        for (var i = HOObjects.Count - 1; i >= 0; i--)
        {
            if (HOObjects[i].VisualObject.Exists) continue;
            var unused = HOObjects[i];
            HOObjects.RemoveAt(i);
            unused.SceneObject.DestroyNow();
        }
        HOVisualObjectsWithOrder = [.. playing];
        if (!pairwise) Randomizer.RandomizeList(HOVisualObjectsWithOrder);
        vosQueue.AddRange(HOVisualObjectsWithOrder);
        for (var left = Math.Min(HOController.Instance.HowMuchObjectsAreActive, vosQueue.Count); left > 0; left--) NextHOObject()?.ConnectInputSink();
    }

    /// <summary>Takes the next thing out of the queue. One that would cover what can be found now waits, but not for ever.</summary>
    public HOObject? NextHOObject()
    {
        var pairwise = HOController.Plays(SceneAndGUIModifier.SceneModifier.HOPairGame);
        // Two halves show all at once, and what takes turns would lose its partner.
        var inOrder = HOController.Plays(SceneAndGUIModifier.SceneModifier.HODiffGame) || HOController.Plays(SceneAndGUIModifier.SceneModifier.HOMorphGame);
        while (true)
        {
            var head = vosQueue[0];
            var secondOfPair = pairwise && vosQueue.Count % 2 == 1;
            if (inOrder || reorderCount >= MaxReorderCount || secondOfPair || !WouldCover(pairwise ? 2 : 1))
            {
                vosQueue.RemoveAt(0);
                return head.MyHOObject;
            }
            reorderCount++;
            var place = HOVisualObjectsWithOrder!.IndexOf(head);
            if (place < 0)
            {
                MoveToEnd(vosQueue, 0);  // it may not hold up the others
                return null;
            }
            for (var i = pairwise ? 2 : 1; i > 0; i--)
            {
                MoveToEnd(vosQueue, 0);
                MoveToEnd(HOVisualObjectsWithOrder, place);
            }
        }

        static void MoveToEnd(List<HOVisualObject> list, int index)
        {
            list.Add(list[index]);
            list.RemoveAt(index);
        }
    }

    /// <summary>Whether the first of the queue hide too much of what can be found now.</summary>
    private bool WouldCover(int count)
    {
        var covered = 0f;
        var findable = HOActiveObjects;
        for (var i = 0; i < count; i++)
        {
            var next = BoundsOf(vosQueue[i]);
            foreach (var item in findable)
            {
                var bounds = BoundsOf(item);
                covered += next.AreaOfIntersectBounds2D(bounds) / bounds.AreaOfBounds2D();
            }
        }
        return covered >= HOController.Instance.HOSettings.ItemIntersectGUIPercentToDestroy;
    }

    private static Bounds BoundsOf(HOVisualObject item) => item.SceneObject.Get<Renderer>()?.Bounds ?? default;

    /// <summary>Whether one more can be found once this one has gone.</summary>
    public bool SelectNextHOObject() => HOController.Instance.HowMuchObjectsAreActive < HOVisualObjects.Count;

    /// <summary>The player has found a thing.</summary>
    public virtual void HandleObjectStartAction(HOObject found)
    {
        collectedHOCount++;
        if (HOObjects.TrueForAll(thing => thing == found || thing.VisualObject is not { Exists: true, ObjectInPickUpProcess: false })) PauseTimer();  // that was the last
        if (HOObjects.Count == 1 && HOObjects[0] == found) MainPanelViewController?.View?.DisconnectInputSink();
        DropRewards(found);
        failureTapCounter = 0;
        Guard.Each(OnObjectStartAction, found);
    }

    /// <summary>Called when the found thing has flown to the list.</summary>
    public virtual void HandleObjectEndAction(HOObject found) => Guard.Each(OnObjectEndAction, found);

    /// <summary>The list has swept the found thing's name away.</summary>
    public virtual void OnObjectChangedFromGUI(HOObject found) => ProcessObject(found);

    /// <summary>Replaces a found thing by the next.</summary>
    public virtual void ProcessObject(HOObject? found)
    {
        if (found is null) return;
        var picture = found.VisualObject;
        if (picture.Exists) Remember(picture.SceneObject.Name);
        else Log.Warn($"{found.SceneObject.Name}VisualObject is null");
        found.Dispose();
        HOObjects.Remove(found);
        if (picture is not null) HOVisualObjectsWithOrder!.Remove(picture);
        var next = SelectNextHOObject() ? NextHOObject() : null;
        next?.ConnectInputSink();
        Guard.Each(OnObjectChangedObject, found, next);
        if (picture.Exists) picture.SceneObject.DestroyNow();
        HOVisualObjects.Clear();
        ProcessWin();
    }

    private void Remember(string name)
    {
        if (HOData is not { } data) return;
        if (!data.UsedObject.Contains(name)) data.UsedObject.Add(name);
        if (!data.UsedObjectLifetime.Contains(name)) data.UsedObjectLifetime.Add(name);
    }

    public void ProcessWin()
    {
        if (checkWin?.Invoke() is not true) return;
        PauseTimer();
        UniversalController.Instance.CloseGameFromWin();
    }

    public bool CheckWin() => IsComplete;

    /// <summary>Replaces the test that decides whether the round is won.</summary>
    public void SetCheckWin(CheckWinDelegate test) => checkWin = test;

    public override void Dispose()
    {
        base.Dispose();
        HOPanelViewController?.View?.Dispose();  // a name that is being swept away brings no next one
        HOPanelViewController?.Dispose();
        HOPanelViewControllerAdditional?.Dispose();
        foreach (var item in HOObjects) item.Dispose();
        checkWin = null;
        OnObjectChangedObject = null;
        OnObjectStartAction = OnObjectEndAction = null;
        OnInitialized = null;
        ResetEvents();
        DeactivateTapFailureCounter();
    }
}

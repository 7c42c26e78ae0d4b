using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Stands between a round and its list: knows which thing each cell shows, and hands a found one back once its cell has gone.</summary>
public sealed class HOPanelLayer
{
    /// <summary>The slot shows this thing now, or nothing any more.</summary>
    public event Action<int, HOObject?>? OnChangeOneItem;

    /// <summary>The slot's thing was found; then it has arrived at its cell.</summary>
    public event Action<int>? OnStartChangeOneItem, OnEndChangeOneItem;

    /// <summary>The list is done with the thing.</summary>
    public event Action<HOObject>? OnObjectChangedFromGUI;

    private HOPanelViewController? viewController;
    private HOGame? hoGame;

    /// <summary>The slots: their places are those of the list's cells.</summary>
    public List<HOObject?> HOPlayableObjects { get; } = [];

    public void Init(HOGame round, HOPanelViewController panel) => (hoGame, viewController) = (round, panel);

    /// <summary>The list stands: only now does the round choose its things, as none may lie beneath the list.</summary>
    public void Init()
    {
        if (hoGame is null) return;
        hoGame.Init();
        FillSlots(hoGame);
        OnObjectChangedFromGUI += hoGame.OnObjectChangedFromGUI;
        hoGame.OnObjectStartAction += thing => Guard.Each(OnStartChangeOneItem, GetIndex(thing));
        hoGame.OnObjectEndAction += thing => Guard.Each(OnEndChangeOneItem, GetIndex(thing));
        hoGame.OnObjectChangedObject += Replace;
    }

    /// <summary>Tells the list what its first cells show.</summary>
    public void SetFirstInformation(int count)
    {
        var active = viewController?.HowMuchObjectsAreActive ?? 0;
        for (var i = 0; i < count; i++) Guard.Each(OnChangeOneItem, i, i < active && i < HOPlayableObjects.Count ? HOPlayableObjects[i] : null);
    }

    /// <summary>The thing's slot, or -1.</summary>
    public int GetIndex(HOObject thing) => HOPlayableObjects.IndexOf(thing);

    /// <summary>The cell has been swept away; the slot's next thing arrives within this call. An empty slot has none to hand back.</summary>
    public void CallChangeObject(int slot)
    {
        if (slot >= 0 && slot < HOPlayableObjects.Count && HOPlayableObjects[slot] is { } thing) Guard.Each(OnObjectChangedFromGUI, thing);
    }

    public void Dispose()
    {
        OnChangeOneItem = null;
        OnStartChangeOneItem = OnEndChangeOneItem = null;
        OnObjectChangedFromGUI = null;
        HOPlayableObjects.Clear();
    }

    private void FillSlots(HOGame round)
    {
        HOPlayableObjects.Clear();
        if (round.HOVisualObjectsWithOrder is not { } order) return;
        var count = Math.Min(viewController!.HowMuchObjectsAreActive, order.Count);
        for (var i = 0; i < count; i++) HOPlayableObjects.Add(order[i].MyHOObject);
    }

    private void Replace(HOObject old, HOObject? next)
    {
        if (GetIndex(old) is not (>= 0 and var slot)) return;
        HOPlayableObjects[slot] = next;
        Guard.Each(OnChangeOneItem, slot, next);
    }
}

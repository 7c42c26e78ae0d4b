using Larkmoor.BackEnd;

namespace Larkmoor.Economy;

/// <summary>
/// Hands rewards to the player: each bursts out where it was earned and flies to its counter. Until it arrives it is a saved record, and whoever
/// takes the record from the list pays; so each is paid once, whatever happens to its icon.
/// </summary>
public sealed class DropController : BaseLogicController, IWindowStarter
{
    /// <summary>The atlas with the pictures of all that can drop.</summary>
    public const string AtlasName = "GUI_Items";

    /// <summary>Nearer than this, two drops lie at the same place.</summary>
    public const float DistanceInPix = 100;

    /// <summary>How far a drop can jump, to each side.</summary>
    public const float InjectionArea = 150;

    private const int Tries = 100;

    private static DropController? instance;
    private readonly Drops drops = CurrentGameState.Instance.GenericDataStorage.GetSafeData(Drops.DataTypeName, static () => new Drops());
    private readonly SceneObject? TemplateDrop = Assets.Load<SceneObject>(LoadableResources.DropTemplate);
    private Camera? MainCamera;
    private SceneObject? FollowToObject;

    /// <summary>The atlas with most icons. It is kept in memory, since loading it would make the first drop after a pause stutter.</summary>
    private SpriteCollection? pictures;

    /// <summary>Raised when no reward is on its way any more.</summary>
    public static event Action? OnDropsCleared;

    public static DropController Instance => instance ??= new DropController();
    public static bool IsExists => instance is not null;

    public List<DropData> DropItems => drops.DropItems;
    public List<DropGUIItem> DropGUIItems { get; } = [];
    public ViewController? DropsPanel { get; private set; }

    /// <summary>The scene shows drops.</summary>
    public bool Initialized { get; private set; }

    /// <summary>In a scene that shows drops: whether any can be seen. Otherwise whether any waits.</summary>
    public bool HasActiveDrops => Initialized ? AreDropsExist() : DropItems.Count > 0;

    private DropController()
    {
        foreach (var drop in DropItems) drop.Validate();
        foreach (var drop in DropItems.FindAll(static d => d.Count <= 0))
        {
            Log.Info($"A saved drop of {drop.Count} {drop.Name} is left out");
            DropItems.Remove(drop);
        }
        if (!TemplateDrop.Exists) Log.Error("There is no template for drops: rewards come without being seen");
    }

    /// <summary>Makes a scene ready for drops.</summary>
    /// <param name="dropsCenter">Stands at the scene's origin.</param>
    public void Init(SceneObject dropsCenter)
    {
        Unbind();
        (MainCamera, FollowToObject) = (InstancesManager.SceneLayersManager.SceneCamera, dropsCenter);
        // Before the panel listens, or it would be gone first. Without a cover only the second event comes.
        LevelsManager.OnLevelStartEnding += DeInit;
        LevelsManager.OnLevelEnding += DeInit;
        DropsPanel = InstancesManager.WindowsManager.CreateWindow(this)?.View;
        pictures = DynamicResourcesManager.Instance.LoadCollectionByName(AtlasName);
        if (pictures is not null) DynamicResourcesManager.Instance.AddRef(pictures);
        DropsPanel?.Show();
        DropsPanel?.BringToBack();
    }

    /// <summary>Lets all that waits burst out.</summary>
    public void ShowDropsWithInit()
    {
        if (Initialized) return;
        Initialized = true;
        foreach (var drop in DropItems.ToArray()) ShowDrop(drop, drop.SourcePosition, false);
    }

    /// <summary>Gives the player what is still in the air, since the scene ends.</summary>
    private void DeInit()
    {
        Unbind();
        Initialized = false;
        while (DropGUIItems.Count > 0)
        {
            var icon = DropGUIItems[0];
            icon.ApplyDrop();
            RemoveDrop(icon);
        }
        (FollowToObject, DropsPanel) = (null, null);
    }

    private void Unbind()
    {
        LevelsManager.OnLevelStartEnding -= DeInit;
        LevelsManager.OnLevelEnding -= DeInit;
        if (pictures is not null) DynamicResourcesManager.Instance.Release(pictures);
        pictures = null;
    }

    /// <summary>Keeps a reward for the next scene that shows drops. None for no reward.</summary>
    public DropData? AddDrop(string itemPath, int count) => AddDrop(itemPath, count, Vector3.Zero);
    public DropData? AddDrop(string itemPath, int count, Vector3 position) => AddDrop(itemPath, count, FindPlace(position, null), position, out _);

    /// <param name="isAdd">Whether there was none of the kind at the place, to which the reward could be added.</param>
    public DropData? AddDrop(string name, int count, Vector3 position, Vector3 srcPosition, out bool isAdd) =>
        Store(name, count, position, srcPosition, visibleToo: false, out isAdd);

    private DropData? Store(string name, int count, Vector3 position, Vector3 source, bool visibleToo, out bool isAdd)
    {
        isAdd = false;
        if (count <= 0 || name.Length == 0) return null;
        var drop = new DropData(name, count, position, source);
        if (DropItems.Find(known => known.Equals(drop) && (visibleToo || IconOf(known) is null)) is { } same)
        {
            same.Count += count;
            IconOf(same)?.ShowAmount();
            return same;
        }
        isAdd = true;
        DropItems.Add(drop);
        return drop;
    }

    private DropGUIItem? IconOf(DropData drop) => DropGUIItems.Find(icon => icon.Data == drop);

    /// <summary>Gives the player something, from the middle of the view.</summary>
    public DropGUIItem? AddAndShowDrop(string name, int count, ResourceAnalytics.ItemType resourceOrigin, string resourceOriginID, bool showManually)
    {
        if (SceneCamera is { } camera) return AddAndShowDrop(name, count, MiddleOf(camera), resourceOrigin, resourceOriginID, showManually);
        if (AddDrop(name, count) is { } drop) (drop.ResourceOrigin, drop.ResourceOriginID) = (resourceOrigin, resourceOriginID);
        return null;
    }

    /// <summary>Gives the player something.</summary>
    /// <param name="resourceOriginID">Tells more about the origin.</param>
    /// <param name="showManually">Whether the caller calls the icon's <see cref="DropGUIItem.Show"/>.</param>
    /// <returns>The icon; none when an earlier one brings it along, or the scene shows no drops.</returns>
    public DropGUIItem? AddAndShowDrop(string name, int count, Vector3 position, ResourceAnalytics.ItemType resourceOrigin, string resourceOriginID, bool showManually)
    {
        if (Store(name, count, FindPlace(position, SceneCamera), position, visibleToo: true, out var isAdd) is not { } drop) return null;
        (drop.ResourceOrigin, drop.ResourceOriginID) = (resourceOrigin, resourceOriginID);
        return isAdd ? ShowDrop(drop, position, showManually) : null;
    }

    /// <summary>Lets an icon fly that brings nothing: the player has it already.</summary>
    public void ShowRuntimeDrop(string name, int count)
    {
        if (SceneCamera is { } camera) ShowRuntimeDrop(name, count, MiddleOf(camera));
    }

    public void ShowRuntimeDrop(string name, int count, Vector3 position) =>
        ShowDrop(new DropData(name, count, FindPlace(position, SceneCamera), position), position, false);

    private static Camera? SceneCamera => InstancesManager.SceneLayersManager.SceneCamera is { Exists: true } camera ? camera : null;
    private static Vector3 MiddleOf(Camera camera) => camera.Transform.Position.Z(0);

    /// <summary>Beside a point and away from other drops, within the view if there is one.</summary>
    private Vector3 FindPlace(Vector3 point, Camera? view)
    {
        var place = point;
        for (var i = 0; i < Tries; i++)
        {
            place = point + new Vector3(Chance.Range(-InjectionArea, InjectionArea), Chance.Range(-InjectionArea, InjectionArea), 0);
            if (!IsOccupied(place) && IsSeen(place, view)) break;
        }
        return place;
    }

    private bool IsOccupied(Vector3 place)
    {
        foreach (var drop in DropItems)
            if (drop.IsNear(place)) return true;
        return false;
    }

    private static bool IsSeen(Vector3 place, Camera? view) => view?.WorldToViewport(place) is not { } seen || seen is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };

    /// <summary>
    /// Makes the icon of a drop; none when the scene shows no drops, the drop has its icon already, or there is no place for this kind here: then the
    /// player has it at once.
    /// </summary>
    public DropGUIItem? ShowDrop(DropData data, Vector3 sourcePosition, bool showManually)
    {
        if (!Initialized || IconOf(data) is not null) return null;
        var icon = DropKinds.AddIcon(TemplateDrop.Exists && DropsPanel.Exists ? SceneObject.Copy(TemplateDrop, DropsPanel.SceneObject) : new SceneObject("Drop"), data.Name);
        icon.Transform.LocalPosition = Vector3.Zero;
        DropGUIItems.Add(icon);
        if (!icon.HasPicture || !icon.InitDrop(data, MainCamera, FollowToObject, sourcePosition))
        {
            icon.Data = data;
            icon.ApplyDrop();
            RemoveDrop(icon);
            return null;
        }
        UIPanel.PushBack(icon.SceneObject);
        if (!showManually) icon.Show();
        return icon;
    }

    /// <summary>Gives rewards at once, without icons.</summary>
    public void ApplyDrop(List<DropData> dropData)
    {
        foreach (var drop in dropData)
        {
            var icon = DropKinds.AddIcon(new SceneObject("Drop"), drop.Name);
            icon.Data = drop;
            icon.ApplyDrop();
            icon.SceneObject.DestroyNow();
        }
    }

    /// <summary>Takes this very record out of the list; false when it is in none, so that nobody pays for it.</summary>
    internal bool Take(DropData drop)
    {
        var place = DropItems.FindIndex(known => ReferenceEquals(known, drop));
        if (place >= 0) DropItems.RemoveAt(place);
        return place >= 0;
    }

    public void RemoveDrop(string name) => Remove(DropItems.Find(drop => drop.Name == name));
    public void RemoveDrop(string name, Vector3 position) => Remove(Find(name, position));

    private void Remove(DropData? drop)
    {
        if (drop is not null) Take(drop);
        TellWhenCleared();
    }

    /// <summary>Called by the icon when it is done. What it has not paid waits for the next scene.</summary>
    public void RemoveDrop(DropGUIItem icon)
    {
        DropGUIItems.Remove(icon);
        Tweens.Cancel(icon.SceneObject);
        icon.SceneObject.DestroyNow();
        TellWhenCleared();
    }

    private void TellWhenCleared()
    {
        if (!HasActiveDrops) Guard.Each(OnDropsCleared);
    }

    public int GetCountFromDrop(string name, Vector3 position) => Find(name, position)?.Count ?? 0;
    private DropData? Find(string name, Vector3 position) => DropItems.Find(drop => drop.Name == name && drop.IsNear(position));

    public bool AreDropsExist() => DropGUIItems.Count > 0;

    /// <summary>Whether an icon can be seen whose name contains the text, such as an item's path.</summary>
    public bool IsHereDrop(string name) => DropGUIItems.Exists(icon => icon.SceneObject.Name.Contains(name));

    public string GetGroup() => "Drop";
    public string GetName() => "DropsPanel";
    public void SetupModels(ViewController view) { }

    protected override void InternalDispose()
    {
        OnDropsCleared = null;
        Unbind();
        instance = null;
    }
}

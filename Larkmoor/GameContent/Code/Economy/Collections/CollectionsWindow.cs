namespace Larkmoor;

public sealed class CollectionsStarter : IWindowStarter
{
    public string GetGroup() => "Collections";
    public string GetName() => "CollectionsWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>All collections. Those that the player has begun come first.</summary>
public sealed class CollectionsView : LMViewController
{
    private const float Missing = 0.2f;

    public Grid? grid;
    public ScrollView? scroll;
    public CollectionPad? template;

    public override void Init()
    {
        base.Init();
        template!.SceneObject.Active = false;
        foreach (var collection in GameController.Instance.Collections.OrderBy(static c => c.GetItemsNeeded().Exists(CollectionPad.IsHeld) ? 0 : 1)) Add(collection);
        grid!.Reposition();
        scroll!.ResetPosition();
        PlayerController.Instance.collectionsWatcher.MarkAllCollectionsAsWatched();
    }

    private void Add(CollectionModel collection)
    {
        var row = SceneObject.Copy(template!.SceneObject, grid!.SceneObject);
        row.Active = true;
        row.Child("Name")?.Get<UILabel>()?.Text = LocalizationManager.GetLocalizedStringUseID(collection.GetFullPath());
        var pad = row.Get<CollectionPad>()!;
        pad.Init(collection);
        foreach (var piece in collection.GetItemsNeeded())
            if (!CollectionPad.IsHeld(piece)) pad.GetItemPlace(piece.ItemName)?.Alpha = Missing;
    }
}

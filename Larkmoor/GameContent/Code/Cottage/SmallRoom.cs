namespace Larkmoor.Cottage;

/// <summary>A room in the open house, furnished as it is now: a picture for each slot, made by the build.</summary>
public sealed class SmallRoom : MonoBehaviourEx
{
    /// <summary>The path of the room's model.</summary>
    public string Path = "";

    protected override void WhenStarted()
    {
        base.WhenStarted();
        var room = DataNode.GetDataNodeNameFromPath(Path);
        foreach (var slot in PlayerRoomController.Instance.GetSlotsInRoom(Path))
        {
            if (SceneObject.Child(slot.Name)?.Get<UISprite>() is not { } place) continue;
            var piece = DataNode.GetDataNodeNameFromPath(slot.ActiveItemPath);
            place.SceneObject.Active = piece.Length > 0;
            if (piece.Length > 0) place.SpriteName = $"{room}-{piece}";
        }
    }
}

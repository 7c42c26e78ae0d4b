namespace Larkmoor.Map;

/// <summary>Something that moves about a wonder, or about its site.</summary>
public sealed class WonderLife : MonoBehaviourEx
{
    /// <summary>The wonder's name.</summary>
    public string wonder = "";

    /// <summary>Goes when the wonder comes.</summary>
    public bool onSite;

    private MapMiracle? place;

    protected override void WhenStarted()
    {
        place = MapController.Instance.GetMiracle(wonder);
        place?.OnBuilt += Follow;
        Follow();
    }

    private void Follow() => SceneObject.Active = place is { Model.WasBuild: true } != onSite;

    protected override void WhenDestroyed()
    {
        if (place.Exists) place.OnBuilt -= Follow;
        base.WhenDestroyed();
    }
}

namespace Larkmoor.Map;

/// <content>The camera comes, and an arrow points.</content>
public sealed partial class MapMiracle
{
    /// <param name="withCheck">Not to a wonder that can grow no more.</param>
    public void Focus(bool withCheck)
    {
        if (withCheck && data is not null && data.CurrentLevel >= LastLevel) return;
        Lead.To(Transform);
    }

    /// <summary>Brings the camera here and points the wonder out.</summary>
    public void ScrollCameraToShow() => Lead.To(this, () => arrow?.Show(true), HideArrow);

    public void HideArrow()
    {
        Lead.End(this);
        arrow?.Hide(false);
    }

    protected override void WhenDestroyed()
    {
        Lead.End(this);
        OnBuilt = null;
        if (MapController.IsExists) MapController.Instance.MapMiracles.Remove(this);
        base.WhenDestroyed();
    }
}

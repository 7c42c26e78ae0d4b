using System.Globalization;

namespace Larkmoor;

/// <summary>The mist over a closed place, for as long as its object is active. It hides the name, and parts when the place opens in the player's sight.</summary>
public sealed class MapMist : MonoBehaviourEx
{
    private const float PartingSeconds = 1;

    public SceneObject? Plate, Parting;

    /// <summary>Says what level opens the place.</summary>
    public SceneText? Level;

    /// <summary>A tap on the sign is one on the place.</summary>
    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (this.GetUpwards<MapSector>() is { } place && this.GetBelow<InputSink>(inactive: true) is { } sign) sign.OnUp += _ => place.InputSinkSafe.OnMouseUpAsButtonFromIM();
    }

    protected override void WhenEnabled()
    {
        Plate!.Active = false;
        Level!.Text = string.Format(CultureInfo.InvariantCulture, LocalizationManager.GetLocalizedString("ID_Text_Map_Level"), this.GetUpwards<MapSector>()?.OpeningLevel);
    }

    protected override void WhenDisabled()
    {
        if (SceneObject.Active) return;  // hidden with all of the town
        Plate!.Active = true;
        Parting!.Active = true;
        Tweens.AfterSeconds(Parting, PartingSeconds, () => Parting.Active = false);
    }
}

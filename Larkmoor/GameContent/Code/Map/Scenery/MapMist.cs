
namespace Larkmoor.Map;

/// <summary>Hides the name of a place while mist lies over it. When the place opens, the mist parts as soon as the player sees it.</summary>
public sealed class MapMist : MonoBehaviourEx
{
    public SceneObject? Mist, Plate;

    /// <summary>Looks like the mist when it begins.</summary>
    public ClipPlayer? Parting;

    /// <summary>Says what level opens the place.</summary>
    public SceneText? Level;

    private bool closed;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Mist!.GetBelow<InputSink>(inactive: true)!.OnUp += _ => InputSinkSafe.OnMouseUpAsButtonFromIM();  // a tap on the sign is one on the place
    }

    protected override void EachFrame()
    {
        if (closed != Mist!.Active)
        {
            closed = Mist.Active;
            Plate!.Active = !closed;
            if (closed) Level!.Text = LocalizationManager.Fill("ID_Text_Map_Level", this.Get<MapSector>()!.OpeningLevel);
            else (Parting!.Speed, Parting.SceneObject.Active) = (0, true);
        }
        else if (!Parting!.SceneObject.Active) return;
        else if (!Parting.Playing) Parting.SceneObject.Active = false;
        else Parting.Speed = InstancesManager.WindowsManager.IsNonInitialWindowsExist ? 0 : 1;  // windows celebrate the level first
    }
}

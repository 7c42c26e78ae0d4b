using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>
/// Bobs over the place that is worth a visit, and over the location's button once the place's menu is open. When the place is out of sight, it waits at
/// the edge of the view and points there.
/// </summary>
public sealed class MapPin : MonoBehaviourEx
{
    private const float BobHeight = 5, BobSeconds = 1.6f, GrowSeconds = 0.25f, GlideSeconds = 0.07f;

    /// <summary>From the middle of its disc: to its tip, and as far as it keeps from edges.</summary>
    private const float Tip = 39, Reach = 44;

    /// <summary>Where its tip is: a share of a building's height above the middle, and units above a button's.</summary>
    private const float OnRoof = 0.24f, OnButton = 42;

    /// <summary>All that is seen of it, and the part of that which turns.</summary>
    public SceneObject? body;
    public Transform? drop;

    private MapSector? place;
    private int button;
    private float presence;

    /// <summary>How many pixels the interface pushes it up.</summary>
    private float pushed;

    /// <summary>Its place is out of sight.</summary>
    private bool far;

    /// <summary>None while the pin is away.</summary>
    public LocationModel? Location { get; private set; }

    private static bool TownIsBusy =>
        LevelsManager.IsLevelLoading || InterfaceActivator.WindowSequenceStarted || InstancesManager.WindowsManager.IsNonInitialWindowsExist || MapSector.IsHinting;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        body!.GetBelow<InputSink>(inactive: true)!.OnUp += _ => OnTap();
    }

    private void OnTap()
    {
        if (Location is null) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_2");
        if (far) MapController.Instance.ShowLocation(Location);
        else place!.locationMenu_OnClick(Location);
    }

    // Whatever changes the choice, a level or a key, comes with a window. So it is made whenever the pin comes back.
    protected override void EachFrameLate()
    {
        if (TownIsBusy) Location = null;
        else if (Location is null && presence == 0) Choose();
        var appears = presence == 0;
        presence = Math.Clamp(presence + (Location is null ? -1 : 1) * Clock.Delta / GrowSeconds, 0, 1);
        body!.Active = presence > 0;
        if (body.Active && InstancesManager.SceneLayersManager.SceneCamera is { } camera) Point(camera, appears);
    }

    private void Choose()
    {
        if (MapController.Instance.FindNextLocation() is not { } next || MapController.FindMapSectorContainingLocation(next) is not { } its) Enabled = false;
        else (Location, place, button) = (next, its, its.Sector!.LocationModels.FindIndex(link => link.Model == next));
    }

    private void Point(Camera camera, bool atOnce)
    {
        var scale = ScreenSized.Scale;
        var pixels = scale * body!.Transform.LocalScale.X * Screen.Height / (2 * camera.OrthographicSize);  // of one of its units
        var aim = camera.WorldToScreen(place!.LocationMenu is { } menu ? menu.Buttons[button].Transform.Position + new Vector3(0, OnButton, 0)
            : place.Transform.Position + new Vector3(0, place.Sprite!.LocalBounds.Size.Y * OnRoof, 0)).ToVector2();
        var room = Reach * pixels;
        var disc = Vector2.Clamp(aim + new Vector2(0, Tip * pixels), new Vector2(room), new Vector2(Screen.Width - room, Screen.Height - room));
        pushed = float.Lerp(pushed, FreeHeight(disc, room) - disc.Y, atOnce ? 1 : Math.Min(Clock.Delta / GlideSeconds, 1));
        disc.Y += pushed;
        far = Vector2.Distance(aim, disc) > 3 * room;
        var toAim = Vector2.DistanceSquared(aim, disc) < 1 ? -Vector2.UnitY : Vector2.Normalize(aim - disc);
        disc += toAim * (BobHeight * pixels * MathF.Sin(Clock.Time * MathF.Tau / BobSeconds));
        Transform.Position = camera.ScreenToWorld(disc.ToVector3()) with { Z = Transform.Position.Z };
        Transform.LocalScale = new Vector3(scale * Easings.At(Easing.OutBack, presence));
        drop!.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(toAim.X, -toAim.Y)));
    }

    /// <summary>Where a point of the screen has so much room around it, once the interface has pushed it towards the middle.</summary>
    private static float FreeHeight(Vector2 point, float room)
    {
        var upwards = point.Y < Screen.Height / 2f;
        while (InterfaceArea.Over(new Rect(point.X - room, point.Y - room, 2 * room, 2 * room)) is { } covered)
            point.Y = upwards ? covered.MaxY + room + 1 : covered.Y - room - 1;
        return point.Y;
    }
}

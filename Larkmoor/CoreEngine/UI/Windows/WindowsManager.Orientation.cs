/*
 * Measures the screen and, when it has turned, replaces the windows that no longer fit. Init calls
 * FollowOrientation before the roots are made; it notes the permitted rotations, measures once
 * and, unless the settings fix the orientation, measures again at each late update. Turn acts only
 * on a change: it announces it, stores the new orientation and calls ChangeLayout, which destroys
 * and recreates windows through the creation methods. Locking narrows the permitted rotations, and
 * unlocking brings back those noted at the start.
 */
namespace Larkmoor.UI;

/// <content>Follows a screen that is turned. Windows with a template for each orientation are built anew.</content>
public sealed partial class WindowsManager
{
    /// <summary>
    /// Unknown stands for a screen not measured yet, and for a template or window that fits both
    /// orientations.
    /// </summary>
    public enum DeviceScreenOrientation { Unknown = 0, Landscape = 1, Portrait = 2 }

    public const string LandscapeLayoutPostfix = "_l", PortraitLayoutPostfix = "_p";

    /// <summary>Before the windows are built anew for the orientation.</summary>
    public static event Action<DeviceScreenOrientation>? OnDeviceOrientationWillBeChanged;

    /// <summary>At the end of the frame in which the orientation changed.</summary>
    public static event Action? OnDeviceOrientationChanged;

    /// <summary>
    /// The root's size as MakeRoots first finds it, kept because SetUpRoot overwrites the root's
    /// own values.
    /// </summary>
    private int uiWidth, uiHeight;
    private DeviceScreenOrientation currentOrientation, current = DeviceScreenOrientation.Landscape;
    /// <summary>
    /// False once the settings fix the orientation; LockOrientation and UnlockOrientation then do
    /// nothing.
    /// </summary>
    private bool orientationCanBeLocked = true;
    private bool autorotateToLandscapeLeft = true, autorotateToLandscapeRight = true, autorotateToPortrait = true, autorotateToPortraitUpsideDown = true;

    public DeviceScreenOrientation CurrentOrientation => currentOrientation;

    /// <summary>
    /// Goes by the end of the name, and case counts: "Shop_l" is Landscape, "Shop_L" is Unknown.
    /// </summary>
    public static DeviceScreenOrientation GetWindowOrientation(SceneObject obj) =>
        obj.Name.EndsWith(LandscapeLayoutPostfix, StringComparison.Ordinal) ? DeviceScreenOrientation.Landscape
        : obj.Name.EndsWith(PortraitLayoutPostfix, StringComparison.Ordinal) ? DeviceScreenOrientation.Portrait
        : DeviceScreenOrientation.Unknown;

    public string GetLayoutPostfix(DeviceScreenOrientation o) => o switch
    {
        DeviceScreenOrientation.Landscape => LandscapeLayoutPostfix,
        DeviceScreenOrientation.Portrait => PortraitLayoutPostfix,
        _ => "",
    };

    public string GetCurrentLayoutPostfix() => GetLayoutPostfix(currentOrientation);

    /// <summary>Keeps the screen from being turned over to the other orientation.</summary>
    public void LockOrientation()
    {
        if (!orientationCanBeLocked || currentOrientation == DeviceScreenOrientation.Unknown) return;
        var landscape = currentOrientation == DeviceScreenOrientation.Landscape;
        // In landscape this permits both landscape sides and neither portrait one, so the device
        // can still be turned by half a circle.
        Allow(landscape, landscape, !landscape, !landscape);
    }

    public void UnlockOrientation()
    {
        if (!orientationCanBeLocked) return;
        Allow(autorotateToLandscapeLeft, autorotateToLandscapeRight, autorotateToPortrait, autorotateToPortraitUpsideDown);
        Screen.Orientation = Orientation.AutoRotation;
    }

    private static void Allow(bool landscapeLeft, bool landscapeRight, bool portrait, bool portraitUpsideDown)
    {
        Screen.Rotations[(int)Orientation.LandscapeLeft - 1] = landscapeLeft;
        Screen.Rotations[(int)Orientation.LandscapeRight - 1] = landscapeRight;
        Screen.Rotations[(int)Orientation.Portrait - 1] = portrait;
        Screen.Rotations[(int)Orientation.PortraitUpsideDown - 1] = portraitUpsideDown;
    }

    private void FollowOrientation()
    {
        static bool Allowed(Orientation side) => Screen.Rotations[(int)side - 1];

        (autorotateToLandscapeLeft, autorotateToLandscapeRight) = (Allowed(Orientation.LandscapeLeft), Allowed(Orientation.LandscapeRight));
        (autorotateToPortrait, autorotateToPortraitUpsideDown) = (Allowed(Orientation.Portrait), Allowed(Orientation.PortraitUpsideDown));
        // Measured after the rotations are noted and before the roots are made, whose size depends
        // on the result. This first call announces and rebuilds nothing.
        OnLateUpdate();
        var settings = InstancesManager.Settings;
        if (settings.blockOrientation)
        {
            orientationCanBeLocked = false;
            settings.SetupLockedOrientation();
            return;
        }
        if (settings.blockOrientationOn43)
        {
            var only = Extensions.IsScreen43();
            Allow(true, true, !only, !only);
            if (only)
            {
                // Set directly, whatever was measured, and OnLateUpdate is not connected, so it
                // stays landscape.
                currentOrientation = DeviceScreenOrientation.Landscape;
                orientationCanBeLocked = false;
                Screen.Orientation = Orientation.AutoRotation;
                return;
            }
        }
        // From here on the size is compared at each late update. A square screen counts as
        // portrait.
        InstancesManager.OnLateUpdate += OnLateUpdate;
    }

    /// <summary>Looks which way the screen is turned.</summary>
    private void OnLateUpdate() => Turn(Screen.Height < Screen.Width ? DeviceScreenOrientation.Landscape : DeviceScreenOrientation.Portrait);

    internal void Turn(DeviceScreenOrientation measured)
    {
        current = measured;
        if (currentOrientation == current) return;
        var first = currentOrientation == DeviceScreenOrientation.Unknown;
        // Handlers get the new orientation as their argument, while CurrentOrientation still gives
        // the old one.
        if (!first) Guard.Each(OnDeviceOrientationWillBeChanged, current);
        // Must precede ChangeLayout, which picks the outdated windows and the new templates by it.
        currentOrientation = current;
        if (first) return;
        ChangeLayout();
        InstancesManager.ExecuteMethodDelayed(0f, static () => Guard.Each(OnDeviceOrientationChanged));
    }

    private void SetUpRoot()
    {
        if (InstancesManager.Settings.blockOrientation || UIRoot is not { } root) return;
        // Sorting the two sides makes the result independent of how the root was laid out: 1280 by
        // 720 becomes 720 by 1280 in portrait and stays as it is in landscape.
        var (longer, shorter) = (Math.Max(uiWidth, uiHeight), Math.Min(uiWidth, uiHeight));
        if (currentOrientation == DeviceScreenOrientation.Landscape) (root.ManualWidth, root.ManualHeight) = (longer, shorter);
        if (currentOrientation == DeviceScreenOrientation.Portrait) (root.ManualWidth, root.ManualHeight) = (shorter, longer);
        (root.FitHeight, root.FitWidth) = (true, false);
        root.Rescale();
    }

    /// <summary>Builds the windows anew whose template is for the other orientation only. Their listeners and places in the stack stay.</summary>
    private void ChangeLayout()
    {
        Log.Info($"Orientation changed to {currentOrientation}");
        SetUpRoot();
        RefreshVisibleViews();
        var outdated = GetAllWindows().FindAll(w => w.Layout != DeviceScreenOrientation.Unknown && w.Layout != currentOrientation);
        // Depths are noted before any window is rebuilt and set again at the end, so that showing
        // the new windows cannot disturb the order.
        var depths = new List<(UIPanel Panel, int Depth)>();
        foreach (var window in visibleViews.Except(outdated))
        {
            using var panels = Pooled<UIPanel>.Take();
            window.AllBelow(panels.List, inactive: true);
            foreach (var panel in panels.List) depths.Add((panel, panel.Depth));
        }
        var parents = new List<(ViewController Window, string Parent)>();
        foreach (var old in outdated)
        {
            // All of this must be read before the window is destroyed. The parent is kept by its
            // ID, since it may be rebuilt itself.
            var (parent, active, depth) = (old.Parent.Exists ? old.Parent.UniqueID : "", old.SceneObject.ActiveInScene, old.Depth);
            var (starter, data) = (old.TypeInfo!, old.GetTransientData());
            // The old window goes first, so that its number is free and the new one can take it;
            // references look for their window by that number.
            old.DestroyWindow(immediate: true);
            // A window that was open is created with its data and shown again; an inactive one is
            // only preloaded, without the data.
            var next = active ? CreateWindow(starter, data)?.View : PreloadWindow(starter, currentOrientation);
            if (next is null) continue;
            if (active)
            {
                next.ShowImmediate();
                if (next.CachedPanel.Exists) depths.Add((next.CachedPanel, depth));
            }
            parents.Add((next, parent));
        }
        // Only now have all the parents been rebuilt, so a child that was made before its parent
        // finds the new one.
        foreach (var (window, parent) in parents) window.Parent = GetWindow(parent);
        foreach (var (panel, depth) in depths)
            if (panel.Exists) panel.Depth = depth;
        // The depths were set on the panels themselves, so the visible list is sorted once more.
        SortVisible();
    }
}

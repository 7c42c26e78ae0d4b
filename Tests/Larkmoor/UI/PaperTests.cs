/*
 * Tries each window template that blocks input by laying a grid of points over what it draws and
 * asking which object a click there would meet. Show builds a scene with a backdrop named "Behind"
 * under the window; a point on the window that meets this name would close it by mistake. Points
 * on a list must meet something that scrolls. Faults are gathered over all templates and reported
 * together at the end.
 */
using System.Numerics;

namespace Larkmoor.Tests;

/// <summary>Only a click beside a window closes it, and its lists are dragged by all that is in them. Every window is looked at as its template draws it.</summary>
public sealed class PaperTests : GameTest
{
    /// <summary>
    /// The gap between tried points, and how far the outermost ones stay inside the border, both on
    /// the screen.
    /// </summary>
    private const float Spacing = 12, Edge = 2;

    private readonly List<ScrollView> lists = [];
    /// <summary>
    /// Set anew by Show, so PlacesIn can be used only after it.
    /// </summary>
    private Camera camera = null!;

    public PaperTests() : base(start: false) { }

    [Fact]
    public void NoPlaceOnAWindowBelongsToItsBackdrop()
    {
        var faults = new List<string>();
        // A fixed order keeps the report the same from run to run.
        foreach (var path in Assets.Names.Order(StringComparer.Ordinal))
        {
            if (Assets.Load<SceneObject>(path)?.Get<ViewController>() is not { InputBlockNeeded: true } window) continue;
            // Looks at the template itself, before it is shown, and includes inactive particles,
            // which could be switched on later.
            if (Particles(window).Find(static part => !part.Get<SetRenderQueue>().Exists) is { } bright) faults.Add($"{path}: the particles '{bright.SceneObject.Name}' lie over all windows");
            var shown = Show(path);
            var parts = Host.Drawn.Where(static part => IsGround(part.Object)).ToList();
            // Find gives a default item when nothing matches, so the pattern asks for an Object.
            // Only the first bare part of a window is reported.
            if (window.CloseByTapOnBackground && parts.Find(static part => PlacesOn(part).Any(static place => UIEvents.ObjectAt(place)?.Name == "Behind")) is { Object: not null } bare)
                faults.Add($"{path}: a click on '{bare.Name}' closes it");
            shown.AllBelow(lists);
            if (lists.Find(list => !PlacesIn(list).All(IsDragged)) is { } stiff) faults.Add($"{path}: '{stiff.SceneObject.Name}' is not dragged everywhere");
        }
        TakeErrors();  // of windows that have nothing to show
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static List<ParticleSystem> Particles(ViewController window)
    {
        var all = new List<ParticleSystem>();
        window.AllBelow(all, inactive: true);
        return all;
    }

    private SceneObject Show(string path)
    {
        SceneObject? shown = null;
        // The function runs when the scene is loaded, and only then are the camera and the shown
        // window set; hence the load has to come before the return.
        Scenes.Define("Window", () =>
        {
            camera = new SceneObject("Camera").Add<Camera>();
            var root = new SceneObject("Root").Add<UIRoot>().SceneObject;
            var behind = SceneObject.Copy(Assets.Load<SceneObject>("GUI/InputBlocker")!, new SceneObject("Backdrop", root).Add<UIPanel>().SceneObject);
            behind.Name = "Behind";
            shown = SceneObject.Copy(Assets.Load<SceneObject>(path)!, root);
            // Lifts the window over the backdrop; otherwise clicks could meet "Behind" first and
            // every template would seem at fault.
            UIPanel.BringForward(shown);
        });
        Scenes.Load("Window");
        Host.Step(30);
        return shown!;
    }

    /// <summary>All but what shines, or hangs over the edge.</summary>
    private static bool IsGround(SceneObject shown) =>
        shown.Get<UISprite>() is { FinalAlpha: > 0.5f } sprite && sprite.SpriteName is not ("glow" or "rays" or "halo" or "shade" or "ground" or "pointer" or "snow" or "leaves");

    /// <summary>
    /// The topmost object must itself carry one of the two components; a scrolling parent further
    /// up does not count.
    /// </summary>
    private static bool IsDragged(Vector2 place) => UIEvents.ObjectAt(place) is { } met && (met.Get<ScrollView>().Exists || met.Get<ScrollDrag>().Exists);

    /// <summary>Without the shadow around it, and without what a list hides.</summary>
    private static IEnumerable<Vector2> PlacesOn(DrawnItem part)
    {
        // Corners 0 and 2 lie opposite each other. The overlap of this widget rectangle with the
        // drawn area is what gets tried.
        var corners = part.Object.Get<UIWidget>()!.WorldCorners;
        var (low, high) = (part.Camera.WorldToScreen(corners[0]), part.Camera.WorldToScreen(corners[2]));
        return PlacesOn(Rect.FromCorners(Vector2.Max(part.Area.Min, new Vector2(low.X, low.Y)), Vector2.Min(part.Area.Max, new Vector2(high.X, high.Y))));
    }

    private IEnumerable<Vector2> PlacesIn(ScrollView list)
    {
        // Without an enabled collider there are no places, and All is true of none, so such a list
        // passes.
        if (list.Get<BoxCollider>() is not { Enabled: true, Bounds: var bounds }) return [];
        var (low, high) = (camera.WorldToScreen(bounds.Min), camera.WorldToScreen(bounds.Max));
        return PlacesOn(Rect.FromCorners(Vector2.Max(new Vector2(low.X, low.Y), Vector2.Zero), Vector2.Min(new Vector2(high.X, high.Y), new Vector2(Screen.Width, Screen.Height))));
    }

    /// <summary>Also just inside the edges.</summary>
    private static IEnumerable<Vector2> PlacesOn(Rect area) =>
        from x in Steps(area.X, area.MaxX) from y in Steps(area.Y, area.MaxY) select new Vector2(x, y);

    /// <summary>
    /// From 0 to 30 this gives 2, 14, 26 and then 28, the last being just inside the far edge
    /// whatever the spacing. A span of 4 or less gives nothing.
    /// </summary>
    private static IEnumerable<float> Steps(float from, float to)
    {
        for (var at = from + Edge; at < to - Edge; at += Spacing) yield return at;
        if (to - from > 2 * Edge) yield return to - Edge;
    }
}

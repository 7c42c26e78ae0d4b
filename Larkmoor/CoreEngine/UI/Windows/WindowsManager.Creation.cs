/*
 * Turns a starter into a window that its caller can show. The public CreateWindow overloads end in
 * the private one, which takes a record of the kind from loadedPrefabs, reuses a preloaded window
 * or copies a template under uiRoot, lets the starter fill it, switches it off and connects its
 * events. Templates are loaded only when the record has none that fits the present orientation.
 * PreloadWindow stops halfway: its window waits without models until a CreateWindow takes it.
 */
namespace Larkmoor.UI;

/// <content>From a starter to a window.</content>
public sealed partial class WindowsManager
{
    /// <summary>A window that is set up and waits to be shown; none without a template.</summary>
    public ViewControllerReference<ViewController>? CreateWindow(IWindowStarter starter, ViewController.ViewTransientData? transientData = null) =>
        CreateWindow<ViewController>(null, starter, transientData);
    public ViewControllerReference<ViewController>? CreateWindow(ViewController? parent, IWindowStarter starter, ViewController.ViewTransientData? transientData = null) =>
        CreateWindow<ViewController>(parent, starter, transientData);

    /// <summary>The reference is empty when the window is of another kind.</summary>
    public ViewControllerReference<T>? CreateWindow<T>(IWindowStarter starter, ViewController.ViewTransientData? transientData = null) where T : ViewController =>
        CreateWindow<T>(null, starter, transientData);
    public ViewControllerReference<T>? CreateWindow<T>(ViewController? parent, IWindowStarter starter, ViewController.ViewTransientData? transientData = null)
        where T : ViewController => CreateWindow<T>(GetWindowPrefab(starter), parent, starter, transientData);

    /// <summary>Makes the window from a given template, not from the one that the starter names.</summary>
    public ViewControllerReference<T>? CreateWindow<T>(ViewController? parent, SceneObject? externalWndObj, IWindowStarter starter,
        ViewController.ViewTransientData? transientData) where T : ViewController =>
        CreateWindow<T>(GetWindowPrefab(externalWndObj, starter), parent, starter, transientData);
    public ViewControllerReference<ViewController>? CreateWindowExternal(SceneObject? externalWndObj, IWindowStarter starter,
        ViewController.ViewTransientData? transientData = null) => CreateWindow<ViewController>(null, externalWndObj, starter, transientData);

    /// <summary>Loads a window in the background and shows it. Its template has its name alone for an address, or lies where windows do. The callback gets none when that fails.</summary>
    public void LoadAndShowView(IWindowStarter starter, Action<ViewControllerReference<ViewController>?>? onViewLoaded)
    {
        // The bare name wins if it is a known address; otherwise the general path is used, with
        // neither platform nor orientation in it.
        var load = Assets.FromAddress<SceneObject>(Assets.Has(starter.GetName()) ? starter.GetName() : PathOf(starter, false, ""));
        load.Completed += done =>
        {
            if (!done.Valid || !done.Result.Exists)
            {
                Miss(starter);
                onViewLoaded?.Invoke(null);
                // No window uses the template, so its handle can go at once.
                done.Release();
                return;
            }
            // The loaded template is used only if the record has none for the present orientation.
            // The callback gets the window before it is shown and can still change it.
            var reference = CreateWindowExternal(done.Result, starter);
            onViewLoaded?.Invoke(reference);
            if (reference?.View is not { } view) return;
            view.Show();
            // The loaded template is held as long as its window lives and let go one frame after
            // that is destroyed, even if the scene ends in between.
            view.OnWindowDestroyed += _ => Tweens.AfterFrames(null, 1, done.Release).SurviveClear();
        };
    }

    /// <summary>Builds a window ahead of its first use; none when there is no template, or one waits already.</summary>
    public ViewController? PreloadWindow(IWindowStarter starter) => PreloadWindow(starter, currentOrientation);

    public ViewController? PreloadWindow(IWindowStarter starter, DeviceScreenOrientation orientation)
    {
        var key = GetFullWindowTypeName(starter);
        var entry = loadedPrefabs.GetValueOrDefault(key);
        // A recorded template without a postfix fits both orientations, so it ends the preload
        // here as well.
        if (entry?.ContainsOrientedPrefab(orientation) is true) return null;
        if (LoadWindowPrefabSafe(starter, orientation) is not { } template) return null;
        entry = Record(key, template);
        // The template is recorded even if a window waits already. The copy is asked for by the
        // template's own orientation, which is Unknown for a name without a postfix, not by the
        // one requested.
        if (entry.GetFirstNonActive() is not null || Instantiate(entry, GetWindowOrientation(template)) is not { } window) return null;
        window.TypeInfo = starter;
        window.IsPreloaded = true;
        // GetFirstNonActive finds only windows that are both preloaded and inactive.
        window.SceneObject.Active = false;
        return window;
    }

    /// <summary>The first that exists of the templates for platform and orientation, platform, orientation, and for all.</summary>
    public SceneObject? LoadWindowPrefabSafe(IWindowStarter starter) => LoadWindowPrefabSafe(starter, currentOrientation);

    /// <summary>
    /// The platform counts for more than the orientation: in landscape, a platform's "Shop" is
    /// taken before a general "Shop_l".
    /// </summary>
    public SceneObject? LoadWindowPrefabSafe(IWindowStarter starter, DeviceScreenOrientation orientation) =>
        Assets.Load<SceneObject>(PathOf(starter, true, GetLayoutPostfix(orientation))) ?? Assets.Load<SceneObject>(PathOf(starter, true, "")) ??
        Assets.Load<SceneObject>(PathOf(starter, false, GetLayoutPostfix(orientation))) ?? Assets.Load<SceneObject>(PathOf(starter, false, ""));

    /// <param name="platform">Whether the path names the platform.</param>
    /// <param name="layout">Whether it names the screen's present orientation.</param>
    public string GetWindowPrefabPath(IWindowStarter starter, bool platform, bool layout) => PathOf(starter, platform, layout ? GetCurrentLayoutPostfix() : "");

    /// <summary>
    /// Names the most general path, the last one that LoadWindowPrefabSafe tries, and adds a hint
    /// drawn from the known asset names.
    /// </summary>
    private static void Miss(IWindowStarter starter)
    {
        var path = PathOf(starter, false, "");
        Log.Warn($"There is no template '{path}' for the window of {starter.GetType().Name}{Nearest.Hint(path, Assets.Names)}");
    }

    private static string PathOf(IWindowStarter starter, bool platform, string postfix) =>
        $"GUI/{starter.GetFolder()}/{(platform ? Platformer.CurBuildPlatform + "/" : "")}{starter.GetName()}{postfix}";

    /// <summary>
    /// When nothing can be loaded, a record that has only the other orientation may still come
    /// back. Then a kept window can serve, but Instantiate finds no template and gives none.
    /// </summary>
    private WindowPrefab? GetWindowPrefab(IWindowStarter starter)
    {
        var entry = loadedPrefabs.GetValueOrDefault(GetFullWindowTypeName(starter));
        return entry?.ContainsOrientedPrefab(currentOrientation) is true ? entry : GetWindowPrefab(LoadWindowPrefabSafe(starter), starter);
    }

    /// <summary>
    /// A given template does not replace a fitting one that is recorded already; the first stays.
    /// </summary>
    private WindowPrefab? GetWindowPrefab(SceneObject? template, IWindowStarter starter)
    {
        var key = GetFullWindowTypeName(starter);
        var entry = loadedPrefabs.GetValueOrDefault(key);
        return !template.Exists || entry?.ContainsOrientedPrefab(currentOrientation) is true ? entry : Record(key, template);
    }

    /// <summary>
    /// The orientation is read from the template's name. For a new record the constructor has added
    /// the template already, and AddPrefab then changes nothing.
    /// </summary>
    private WindowPrefab Record(string key, SceneObject template)
    {
        var orientation = GetWindowOrientation(template);
        if (!loadedPrefabs.TryGetValue(key, out var entry)) loadedPrefabs.Add(key, entry = new WindowPrefab(template, orientation));
        entry.AddPrefab(template, orientation);
        return entry;
    }

    private ViewControllerReference<T>? CreateWindow<T>(WindowPrefab? entry, ViewController? parent, IWindowStarter starter,
        ViewController.ViewTransientData? transientData) where T : ViewController
    {
        if (entry is null)
        {
            Miss(starter);
            return null;
        }
        var window = entry.GetFirstNonActive();
        if (window is not null)
        {
            // The window is switched off again below. Were it still marked as preloaded, the next
            // CreateWindow would hand out the same one before it is shown.
            window.IsPreloaded = false;
            window.SceneObject.Active = true;
        }
        else window = Instantiate(entry, currentOrientation);
        if (window is null) return null;

        // OnWindowDestroyedInternal needs the starter to find the record from which the window
        // must be removed.
        window.TypeInfo = starter;
        starter.SetupModels(window);
        window.Parent = parent;
        window.Layout = GetWindowOrientation(window.SceneObject);
        try
        {
            // A failure here is logged only: the window is still connected, announced and
            // returned, with whatever data it had taken by then.
            window.InitTransiented(transientData);
        }
        catch (Exception e)
        {
            Log.Error($"Failed to init view controller for starter ({GetFullWindowTypeName(starter)}):{e.Message}\n{e.StackTrace}");
        }
        window.SceneObject.Active = false;
        // The manager listens before the window is announced, so a handler of OnWindowCreated that
        // shows it at once gets it into the visible list.
        Listen(window);
        Log.Info($"Window created: {GetFullWindowTypeName(starter)}");
        Guard.Each(OnWindowCreated, window);
        // With another T the window is made and recorded all the same; only the reference holds
        // nothing.
        return new ViewControllerReference<T>(window as T);
    }

    private ViewController? Instantiate(WindowPrefab entry, DeviceScreenOrientation orientation)
    {
        if (entry.GetPrefab(orientation) is not { } template) return null;
        var item = SceneObject.Copy(template, uiRoot);
        // The copy must keep the template's name, because its ending, such as "_l", later tells
        // the window's Layout.
        item.Name = template.Name;
        item.Transform.LocalScale = Vector3.One;
        if (item.Get<ViewController>() is not { } window)
        {
            Log.Error($"The template of window '{item.Name}' has no window component.");
            // Otherwise a copy that no record knows would stay under the root.
            item.DestroyNow();
            return null;
        }
        // Gives the window its number, by which GetWindow and the references find it.
        entry.AddWnd(window);
        return window;
    }

    // A reused window has these once, too.
    private void Listen(ViewController window)
    {
        // Removing a handler that was never added does nothing, so new windows can pass here too.
        // Without this, a window in its second use would report its closing twice.
        window.OnShowWindow -= OnWindowDepthChangedInternal;
        window.OnDepthChanged -= OnWindowDepthChangedInternal;
        window.OnWindowClosed -= OnWindowClosedInternal;
        window.OnWindowDestroyed -= OnWindowDestroyedInternal;
        window.OnShowWindow += OnWindowDepthChangedInternal;
        window.OnDepthChanged += OnWindowDepthChangedInternal;
        window.OnWindowClosed += OnWindowClosedInternal;
        window.OnWindowDestroyed += OnWindowDestroyedInternal;
    }
}

using Larkmoor.HiddenObjectUI;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObject;

/// <content>Before the player sees the room: what is played stays findable, some of the rest stays as scenery, and all else goes.</content>
public partial class HOGame
{
    /// <summary>The lesson that ends the first search. Once it is done, nothing hides where the player could not see it without panning.</summary>
    private const string PanningTutorial = "Tutorial8";

    /// <summary>So much of a thing may lie beyond the picture's edge.</summary>
    private const float MostCutOff = 0.1f;

    /// <summary>Effects that are loaded before the round, since loading them in it would make a frame late.</summary>
    private static readonly string[] preloaded =
    [
        LoadableResources.HOFlyingObject, LoadableResources.HOFoundPoints, LoadableResources.HOFoundStroke, LoadableResources.HOParticlesRound, LoadableResources.HOParticlesTail,
        LoadableResources.HintBulbStartParticles, LoadableResources.HintBulbParticles, LoadableResources.HintBulbParticlesBoom,
        LoadableResources.HintMagnetTrail, LoadableResources.HintMagnet, LoadableResources.HintBeetle, LoadableResources.MissClick,
    ];

    private void PrepareScene()
    {
        var (controller, activator, data) = (HOController.Instance, hoGameActivator, HOData ?? new HOData());
        CleaningUsedObject(data);
        var count = controller.HowMuchObjectsArePlaying;
        if (TutorialController.IsAllComplete() || TutorialController.FindByName(PanningTutorial) is { IsComplete: true }) CleaningObjectsWhichIntersectGUI();
        Preload();
        var playable = TutorialController.IsTutorialLevel ? Largest(count) : HOSelections.GeneratePlayableObjects(activator, count, HOSelections.GetHOVisualsFromStringList(activator, data.UsedObject),
            controller.HowMuchObjectsUsedFromPrevGames, activator.DeprecatedPairs, activator.ActiveGroup, data.UsedObjectLifetime);
        var sceneryCount = Math.Clamp(controller.HowMuchUnActiveObjectsAreUsedInGame, 0, Math.Max(HOObjects.Count - count, 0));
        var scenery = HOSelections.GenerateUnActiveObjects(activator, sceneryCount, playable, activator.DeprecatedPairs);

        var (all, kept) = (HOVisualObjects, new HashSet<HOVisualObject>([.. playable, .. scenery]));
        foreach (var item in all)
            if (!kept.Contains(item)) item.SceneObject.DestroyNow();
        foreach (var item in scenery) DestroyHOVisualObject(item);
        all.Clear();
        all.AddRange(playable);
    }

    /// <summary>For the first search: different things, each in its largest picture.</summary>
    private List<HOVisualObject> Largest(int count) =>
        [.. HOVisualObjects.OrderByDescending(static item => BoundsOf(item).AreaOfBounds2D()).DistinctBy(static item => item.MyHOObject).Take(count)];

    /// <summary>Leaves the sets of things that are not played now out of what was found before.</summary>
    public void CleaningUsedObject(HOData data)
    {
        if (data.UsedObject.Count > 0) data.UsedObject = [.. HOVisualObjects.Select(static v => v.SceneObject.Name).Where(data.UsedObject.Contains)];
    }

    /// <summary>Removes what the player could not see without panning, or only a part of. It is measured on the whole view, whatever is seen now.</summary>
    public void CleaningObjectsWhichIntersectGUI()
    {
        if (CameraZoomer.Instance is not { } zoomer || zoomer.Get<Camera>() is not { } camera || InstancesManager.SceneLayersManager.GUICamera is not { } guiCamera) return;
        var bars = FindBars(guiCamera);
        var views = HOController.Plays(SceneAndGUIModifier.SceneModifier.HODiffGame) && zoomer.copyToCameras.Count > 0 ? zoomer.copyToCameras : [camera];

        var (zoom, place) = (zoomer.CurrentZoom, zoomer.Transform.Position);
        zoomer.CurrentZoom = 100;
        zoomer.UpdateMoveArea();
        zoomer.Transform.Position = new Vector3(0, 0, place.Z);
        var hidden = HOVisualObjects.FindAll(item => views.Exists(view => IsHidden(BoundsOf(item), view)));
        zoomer.CurrentZoom = zoom;
        zoomer.UpdateMoveArea();
        zoomer.Transform.Position = place;

        if (hidden.Count > 0) Log.Info($"Destroy items (intersect GUI): {string.Concat(hidden.Select(static v => v.SceneObject.Name + " "))}");
        foreach (var item in hidden) item.SceneObject.DestroyNow();
        HOVisualObjects.Clear();

        bool IsHidden(Bounds thing, Camera view)
        {
            var (bounds, picture) = (OnScreen(thing, view), view.PixelRect);
            var whole = bounds.AreaOfBounds2D();
            var covered = 1 - Bounds.FromCorners(picture.Min.ToVector3(), picture.Max.ToVector3()).AreaOfIntersectBounds2D(bounds) / whole;
            if (covered > MostCutOff) return true;
            foreach (var bar in bars) covered += bar.AreaOfIntersectBounds2D(bounds) / whole;
            return covered >= HOController.Instance.HOSettings.ItemIntersectGUIPercentToDestroy;
        }
    }

    /// <summary>What the interface covers, in pixels of the screen.</summary>
    private static List<Bounds> FindBars(Camera guiCamera)
    {
        var tagged = new List<SceneObject>();
        Scenes.FindTagged("HOGUIIntersector", tagged);
        return tagged.ConvertAll(bar => OnScreen(WidgetMath.Absolute(bar), guiCamera));
    }

    /// <summary>How high the dock reaches, in pixels: what lies below is hidden, or almost.</summary>
    public static float DockHeight => InstancesManager.SceneLayersManager.GUICamera is not { } camera ? 0
        : FindBars(camera).Where(static bar => bar.Min.Y < 1).Select(static bar => bar.Max.Y).DefaultIfEmpty().Max();

    private static Bounds OnScreen(Bounds bounds, Camera camera) => Bounds.FromCorners(camera.WorldToScreen(bounds.Min), camera.WorldToScreen(bounds.Max));

    /// <summary>Makes a picture plain scenery. Its object goes, with all other places where it could have been.</summary>
    public void DestroyHOVisualObject(HOVisualObject item)
    {
        var thing = item.MyHOObject;
        item.Transform.SetParent(hoGameActivator.Transform, keepWorld: true);
        if (thing.Exists)
        {
            HOObjects.Remove(thing);
            thing.SceneObject.DestroyNow();
        }
        item.ClearCollider();
        item.GetBelow<HOVisualObjectGhost>()?.Stay();
        item.DestroyNow();
    }

    private static void Preload()
    {
        if (LoadableResources.LoadEffect(LoadableResources.HOSoundPreloader) is { } sounds) SceneObject.Copy(sounds);
        InstancesManager.AudioManager?.Preload();
        InstancesManager.WindowsManager.PreloadWindow(new HOCompleteWindowStarter());
        InstancesManager.WindowsManager.PreloadWindow(new HOFailWindowStarter());
        foreach (var path in preloaded) PreloadObject(path);
    }

    private static void PreloadObject(string path)
    {
        if (LoadableResources.Load<SceneObject>(path) is not { } template) return;
        var item = SceneObject.Copy(template);
        Tweens.AfterFrames(item, 2, item.DestroyNow);
    }
}

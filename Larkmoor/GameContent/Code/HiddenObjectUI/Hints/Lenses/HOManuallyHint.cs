using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>A tool with a lens that the player moves, until its time is over or another is taken.</summary>
public abstract class HOManuallyHint(HOHintManager? manager) : HOHint(manager)
{
    /// <summary>All of the lens.</summary>
    public SceneObject? SelfObject { get; private set; }

    public override void FinishHint() => Dispose();

    public override void Dispose()
    {
        if (SelfObject.Exists) SelfObject.DestroyNow();
        SelfObject = null;
        GC.SuppressFinalize(this);
    }

    /// <summary>Makes the lens where the pointer is, under all windows; none when its template is missing.</summary>
    protected T? MakeLens<T>(string path) where T : GUIDetector
    {
        if (LoadableResources.LoadEffect(path) is not { } template || InstancesManager.WindowsManager.UIRoot is not { } root) return null;
        SelfObject = SceneObject.Copy(template, root.SceneObject);
        SelfObject.Name = template.Name;
        SelfObject.SetSceneLayerRecursively();
        UIPanel.PushBack(SelfObject);
        var (lens, mover) = (SelfObject.GetBelow<T>()!, SelfObject.GetBelow<DetectorMover>()!);
        (lens.GUIDetectorMover, mover.Detector) = (mover, lens);
        if (Platformer.HasMouse) lens.Transform.LocalPosition = Vector3.Zero;  // only a finger would hide what it shows
        mover.MoveTo(InputHelper.Position.ToVector2());
        lens.OnEnableManual();
        return lens;
    }
}

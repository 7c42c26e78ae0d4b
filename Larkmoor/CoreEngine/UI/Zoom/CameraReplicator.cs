namespace Larkmoor.UI;

/// <summary>Keeps its camera at the scale of a layer's main camera, also while that one zooms.</summary>
public sealed class CameraReplicator : CameraSizeSaver
{
    public SceneLayer.LayerType sourceLayer;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        LevelsManager.OnLevelLoaded += FollowLevel;
    }

    // In a level that is still loading the layer may be missing; the event comes later then.
    protected override void WhenStarted()
    {
        if (LevelsManager.levelLoadingState != LevelsManager.LoadingState.LevelPhysicallyLoading) Follow();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        LevelsManager.OnLevelLoaded -= FollowLevel;
    }

    private void FollowLevel(LevelsManager.Level level) => Follow();

    private void Follow()
    {
        if (cachedCamera is null || InstancesManager.SceneLayersManager.GetLayer(sourceLayer)?.mainCamera is not { Exists: true } source) return;
        if (source.Get<CameraZoomer>() is { } zoomer) zoomer.AddCameraToReplicationList(cachedCamera);
        else CameraZoomer.CopyCameraParameters(source, cachedCamera);
    }
}

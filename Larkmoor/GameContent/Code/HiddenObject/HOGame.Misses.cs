namespace Larkmoor.HiddenObject;

/// <content>Taps that find nothing: in the end they cost time.</content>
public partial class HOGame
{
    private const float CrossSeconds = 1, CrossFadeSeconds = 2;

    /// <summary>How far behind the camera's own place a cross lies.</summary>
    private const float CrossDepth = 30;

    /// <summary>How many wrong taps there were since the last find, or since they last cost time.</summary>
    private int failureTapCounter;

    /// <summary>Where and when the background was pressed.</summary>
    private (Vector2 Place, float Time) pressed;

    /// <summary>The player drags the view. It stays where it is as long as it shows the whole room, and that is no tap either.</summary>
    private bool IsDrag => Clock.RealTime - pressed.Time > CameraZoomer.MouseHoldSeconds &&
        Vector2.Distance(InputHelper.Position.ToVector2(), pressed.Place) >= CameraZoomer.ZoomDistanceTreshold;

    /// <param name="includingNightGame">In the dark, taps cost nothing unless this is set.</param>
    public void ActivateTapFailureCounter(bool includingNightGame)
    {
        if (hoGameActivator.BackgroundInputSink is not { } sink || !includingNightGame && HOController.Plays(SceneAndGUIModifier.SceneModifier.HONightGame)) return;
        DeactivateTapFailureCounter();
        sink.OnDown += NotePress;
        sink.OnUp += HandleMiss;
    }

    public void DeactivateTapFailureCounter()
    {
        if (hoGameActivator.BackgroundInputSink is not { } sink) return;
        sink.OnDown -= NotePress;
        sink.OnUp -= HandleMiss;
    }

    private void NotePress(SceneObject background) => pressed = (InputHelper.Position.ToVector2(), Clock.RealTime);

    private void HandleMiss(SceneObject background)
    {
        if (IsDrag) return;
        ShowMissClick();
        failureTapCounter++;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "AcessDeniedBuzz");
        if (failureTapCounter < UniversalController.Instance.HOSettings.FailureTapCounterValue || Timer is null) return;
        failureTapCounter = 0;
        LoseTime();
    }

    /// <summary>Marks where the player has tapped.</summary>
    public static void ShowMissClick()
    {
        if (LoadableResources.LoadEffect(LoadableResources.MissClick) is not { } template) return;
        if (InstancesManager.SceneLayersManager.SceneLayer is not { mainCamera: { Exists: true } main } layer) return;
        var half = CameraZoomer.Instance?.copyToCameras is { Count: > 1 } halves ? halves.Find(static c => c.PixelRect.Contains(InputHelper.Position.ToVector2())) : null;
        var camera = half ?? main;
        var cross = SceneObject.Copy(template, layer.SceneObject);
        cross.SetSceneLayerRecursively();
        if (half is not null) LayerHelper.SetLayerRecursive(cross, HOGameDiffAddition.LayerOf(half));
        cross.Transform.Position = camera.ScreenToWorld(InputHelper.Position).Z(camera.Transform.Position.Z + CrossDepth);
        if (cross.Sprite() is { } sprite) Tweens.Alpha(sprite, 0, CrossFadeSeconds).DelaySeconds(CrossSeconds);
        cross.DestroyLater(CrossSeconds + CrossFadeSeconds);
    }
}

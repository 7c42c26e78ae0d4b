using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The lamp of a night round, which the mode brings along. Taps into the dark cost nothing.</summary>
public sealed class HOFlashLightHint : HOManuallyHint
{
    private HOGame? hoGame;

    public HOFlashLightHint(HOHintManager? manager) : base(manager) => Instance = this;

    /// <summary>The lamp of the current round.</summary>
    public static HOFlashLightHint? Instance { get; private set; }

    /// <summary>The lens that the player moves, and the light that it throws into the scene.</summary>
    public GUIFlashLightDetector? GUIDetector { get; private set; }
    public SceneObject? SceneDetector { get; private set; }

    public override void StartHint(Action finish)
    {
        GUIDetector = MakeLens<GUIFlashLightDetector>(LoadableResources.HOFlashLight);
        if (LoadableResources.LoadEffect(LoadableResources.HONightFlashSceneHole) is { } template && sceneLayer is not null)
        {
            SceneDetector = SceneObject.Copy(template);
            SceneDetector.Name = "FlashLightSceneHole";
            sceneLayer.AddNewGameObject(SceneDetector);
            if (HOController.Plays(SceneAndGUIModifier.SceneModifier.HODiffGame)) LayerHelper.SetLayerRecursive(SceneDetector, HOGameDiffAddition.FlashlightLayer);
        }
        if (GUIDetector is not null) GUIDetector.SceneDetector = SceneDetector;
        hoGame = HOController.Instance.HOActivator?.HOGame;
        if (hoGame is not null) Tweens.AfterFrames(SceneDetector, 2, hoGame.DeactivateTapFailureCounter);
    }

    public override void FinishHint()
    {
        hoGame?.ActivateTapFailureCounter(false);
        Dispose();
    }

    public override void Dispose()
    {
        base.Dispose();
        if (SceneDetector.Exists) SceneDetector.DestroyNow();
        (SceneDetector, GUIDetector) = (null, null);
        if (Instance == this) Instance = null;
    }
}

/// <summary>The lamp's lens. Other lenses take the light along.</summary>
public sealed class GUIFlashLightDetector : GUIDetector
{
    private const float HoleDepth = 10;

    public static GUIFlashLightDetector? Instance { get; private set; }

    [NotAuthored] public SceneObject? SceneDetector { get; set; }

    public override void OnEnableManual()
    {
        base.OnEnableManual();
        Instance = this;
    }

    /// <summary>None: the lamp reaches every edge, since things may lie there.</summary>
    protected override Vector2 Margin => default;

    protected override void EachFrameLate()
    {
        if (!SceneDetector.Exists || SuitableCamera is not { } camera) return;
        var lens = UniversalController.Instance.Game?.HintManager?.CurrentHint is HOManuallyHint { SelfObject: { Exists: true } other } ? other.GetBelow<GUIDetector>() ?? this : this;
        SceneDetector.Transform.Position = lens.PlaceInRoom.Z(camera.Transform.Position.Z + HoleDepth);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }
}

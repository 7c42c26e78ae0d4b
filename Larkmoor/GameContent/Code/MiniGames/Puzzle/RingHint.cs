/*
 * Carries out the puzzle's hint tool and draws its effect. StartHint asks the running PuzzleGame
 * for HintElement, which chooses the two pieces and hands them to PuzzleRingEffect.StartEffect.
 * The tool reports its finish by its own timer of one second, whatever the effect is doing. Init
 * has to give the effect its button before the first trail.
 */
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames.Puzzle;

/// <summary>Points at a piece and at its place. The player moves it.</summary>
public sealed class RingHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.PuzzleTools.Ring";
    public const float CooldownTime = 1;

    public override void StartHint(Action finish)
    {
        ((PuzzleGame)hintManager!.Game).HintElement();
        Tweens.AfterSeconds(MiniGameControllerFactory.Current?.BaseActivator?.SceneObject, CooldownTime, finish);
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

/// <summary>Two trails from the tool's button, and sparks around the pieces that they reach.</summary>
public sealed class PuzzleRingEffect : MonoBehaviourEx
{
    private const float FlySeconds = 0.5f, SparksDelay = 0.25f, EndDelay = 0.75f, TrailSeconds = 4, SparksSeconds = 3, SparksDepth = -20, SparksBreadth = 6;

    public SceneObject? TrailPrefab, EdgeParticlesPrefab;
    public Texture? trailPicture;
    private SceneObject? hintButton;

    public void Init(SceneObject button) => hintButton = button;

    /// <summary>
    /// Sparks start 0.25 seconds in, halfway through the trails' flight of 0.5. A callback, if
    /// given, comes 0.75 seconds after that, one second from the start.
    /// </summary>
    public void StartEffect(PuzzleElement piece1, PuzzleElement piece2, Action? onCompleted)
    {
        ShowTrail(piece1);
        ShowTrail(piece2);
        Tweens.AfterSeconds(SceneObject, SparksDelay, () =>
        {
            ShowEdges(piece1);
            ShowEdges(piece2);
            if (onCompleted is not null) Tweens.AfterSeconds(SceneObject, EndDelay, onCompleted);
        });
    }

    private void ShowTrail(PuzzleElement piece)
    {
        var flying = Add(TrailPrefab!, hintButton!, TrailSeconds);
        var trail = flying.Get<Trail>()!;
        // Each trail gets a new material, so fading one leaves the other alone.
        trail.Materials = [new Material(trailPicture!) { Shader = Shader.Find("Tinted")! }];
        var material = trail.Materials[0];  // its own, which keeps its place among the windows
        var layers = InstancesManager.SceneLayersManager;
        var from = flying.Transform.Position;
        // Pieces are seen by the scene's camera and the trail by the interface's, so the target is
        // converted between them; the trail keeps its own depth. The target is taken once and does
        // not follow a piece that moves.
        Tweens.Move(flying, piece.Transform.Position.CamToCam_ConvertPosition(layers.SceneLayer?.mainCamera, layers.InterfaceLayer?.mainCamera) with { Z = from.Z }, FlySeconds);
        Tweens.Value(flying, 0.25f, 0.6f, 1.5f, width => trail.WidthFactor = width).Ease(Easing.InOutQuad).DelaySeconds(0.5f);
        Tweens.Value(flying, 1f, 0f, 1, alpha => material.Set("_TintColor", new Color(1, 1, 1, alpha))).Ease(Easing.InOutQuad).DelaySeconds(0.25f);
    }

    private void ShowEdges(PuzzleElement piece)
    {
        // The piece may have been destroyed during the delay before the sparks.
        if (!piece.Exists) return;
        var (w, h) = (piece.TileSize.X, piece.TileSize.Y);
        // One strip for each side, centred on the edge. For a piece of 100 by 80, the upper strip
        // lies at (0, 40) and measures 100 by 6, the right one at (50, 0) and measures 6 by 80.
        foreach (var (place, area) in ((Vector2, Vector2)[])[(new(0, h / 2), new(w, SparksBreadth)), (new(0, -h / 2), new(w, SparksBreadth)), (new(w / 2, 0), new(SparksBreadth, h)), (new(-w / 2, 0), new(SparksBreadth, h))])
        {
            var sparks = Add(EdgeParticlesPrefab!, piece.SceneObject, SparksSeconds);
            sparks.Transform.LocalPosition = new Vector3(place, SparksDepth);
            sparks.Get<ParticleSystem>()!.Area = area;
        }
    }

    private static SceneObject Add(SceneObject prefab, SceneObject under, float seconds)
    {
        var copy = SceneObject.Copy(prefab, under);
        copy.SetSceneLayerRecursively();
        copy.Active = true;
        copy.DestroyLater(seconds);
        return copy;
    }
}

/*
 * Moves a figure from point to point of a way graph and keeps its animation facing the way it
 * goes. Init places it through MakeFirstStep; WhenStarted then looks up the picture by modelName
 * and, if that succeeds, attaches the two update handlers. OnUpdate steps towards targetPoint and,
 * on arrival, picks the next point and its range of frames; OnLateUpdate holds the animator within
 * that range. Subclasses replace the picture, the starting point or the choice of the next point.
 */
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>Walks the streets of the town. Its picture turns the way it goes.</summary>
public abstract class NPC : MonoBehaviourEx
{
    /// <summary>
    /// DirectionTo also uses this as the number of directions, so a change here touches both.
    /// </summary>
    private const int FramesOfDirection = 8;

    /// <summary>Units in a second.</summary>
    public float speed = 20;

    protected string npcName = "";
    protected NPCModel? model;
    protected WayPointsGraph? wayGraph;
    protected bool paused;
    protected WayPointData? targetPoint, prevPoint;
    /// <summary>
    /// The walk reckons from this and writes it to the Transform, so a place set on the Transform
    /// from outside is lost at the next step.
    /// </summary>
    protected Vector3 currentPosition;
    /// <summary>
    /// The end frame is exclusive: direction 2 covers frames 16 to 23, with 24 as its end.
    /// </summary>
    protected int animStartFrame, animEndFrame, animDirectIndex;
    private FlipBook? animator;
    private Camera? viewCamera;
    /// <summary>
    /// Matches no frame, so the first late update does its check.
    /// </summary>
    private int prevFrame = -1;
    private AssetLoad<SceneObject>? resourceHandle;
    /// <summary>
    /// True once the handlers are attached, so that WhenDestroyed detaches them just in that case.
    /// </summary>
    private bool walking;

    public string NPCName { get => npcName; set => npcName = value; }
    public float Speed { get => speed; set => speed = value; }
    public NPCModel? Model => model;
    public WayPointsGraph? WayGraph { get => wayGraph; set => wayGraph = value; }
    public WayPointData? PrevPoint => prevPoint;
    /// <summary>
    /// Looked up again when the remembered camera no longer exists.
    /// </summary>
    public Camera? ViewCamera => viewCamera.Exists ? viewCamera : viewCamera = SceneLayer?.mainCamera;
    public virtual string modelName => model?.Name ?? "";

    public WayPointData? TargetPoint
    {
        get => targetPoint;
        set
        {
            targetPoint = value;
            UpdateAnimationDirect();
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        animator = this.Get<FlipBook>();
        // Null where there is no IsometricController; WayGraph must then be set before
        // MakeFirstStep, which reads it unchecked.
        wayGraph = IsometricController.Instance?.wayPoints;
    }

    protected override void WhenStarted()
    {
        if (!SetupVisual(modelName)) return;
        UpdateAnimationDirect();
        walking = true;
        InstancesManager.OnUpdate += OnUpdate;
        InstancesManager.OnLateUpdate += OnLateUpdate;
    }

    protected override void WhenDestroyed()
    {
        if (walking)
        {
            InstancesManager.OnUpdate -= OnUpdate;
            InstancesManager.OnLateUpdate -= OnLateUpdate;
        }
        resourceHandle?.Release();
        resourceHandle = null;
        base.WhenDestroyed();
    }

    /// <param name="handle">Of what the figure was made from; given back with it.</param>
    public void Init(NPCModel npcModel, NPCData.NPCState? state, AssetLoad<SceneObject> handle)
    {
        resourceHandle = handle;
        Init(npcModel, state);
    }

    /// <summary>
    /// Subclasses that have a model must store it here, as modelName is read from WhenStarted on.
    /// </summary>
    public virtual void Init(NPCModel npcModel, NPCData.NPCState? state) => MakeFirstStep();

    public virtual void MakeFirstStep() => MakeFirstStep(GetWaySpawnPoint().position);

    /// <summary>Stands at the nearest point of the streets and chooses its way from there.</summary>
    public virtual void MakeFirstStep(Vector3 position)
    {
        // Both start as the same point, so the first update counts as an arrival and chooses the
        // first real target.
        prevPoint = targetPoint = wayGraph!.FindNearestPoint(position.X, position.Y)!;
        Transform.Position = currentPosition = prevPoint.position;
        ShowVisual();
    }

    protected virtual WayPointData GetWaySpawnPoint() => Randomizer.GetRandomElement(wayGraph!.RespawnPoints)!;

    protected virtual bool SetupVisual(string visualName)
    {
        if (animator?.Find(visualName) is not { } clip)
        {
            Log.Info($"{visualName} animation wasn't found.");
            Enabled = false;
            // A figure without a clip of its name is removed at once, and false tells WhenStarted
            // not to attach anything to it.
            SceneObject.DestroyNow();
            return false;
        }
        if (Sprite is { } sprite && clip.Frames.Count > 0) sprite.Show(clip.Frames[0].Collection!, clip.Frames[0].Sprite);
        if (SceneLayer is { } layer) LayerHelper.SetLayerRecursive(SceneObject, layer.SceneObject.Layer);
        animator.DefaultClip = clip;
        animator.Play(clip);
        return true;
    }

    public virtual void ShowVisual() => Fade(0, 1);
    public virtual void HideVisual() => Fade(1, 0);

    private void Fade(float from, float to)
    {
        if (Sprite is { } sprite) Tweens.Value(SceneObject, from, to, 1, alpha => sprite.SetAlpha(alpha, true));
    }

    public virtual void Pause()
    {
        paused = true;
        animator?.Pause();
    }

    public virtual void UnPause()
    {
        animator?.Resume();
        paused = false;
    }

    protected virtual void OnUpdate()
    {
        if (!paused) MoveToTargetPoint();
    }

    protected virtual void OnLateUpdate()
    {
        if (!paused) UpdateAnimationFrame();
    }

    /// <summary>Moves a point towards another by one step, and not beyond it.</summary>
    public static Vector3 StepTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        var length = way.Length();
        // Returns the goal itself when it is within reach, so rounding can't keep a walker from
        // arriving: from 0 to 10 by steps of 4 it goes 4, 8, 10.
        return length <= step || length == 0 ? to : from + way / length * step;
    }

    protected virtual void MoveToTargetPoint()
    {
        if (targetPoint is null) return;
        currentPosition = StepTowards(currentPosition, targetPoint.position, speed * Clock.Delta);
        // Z is left out, because the depth rule below sets it from Y.
        var arrived = Vector2.DistanceSquared(currentPosition.ToVector2(), targetPoint.position.ToVector2()) < 1e-10f;
        if (IsometricController.Instance is { } rule) currentPosition = rule.GetPosition(currentPosition.X, currentPosition.Y);
        Transform.Position = currentPosition;
        // What is left of a step on arrival is dropped, so a walker passes at most one point an
        // update.
        if (!arrived) return;
        FindNextPoint();
        UpdateAnimationDirect();
    }

    /// <summary>Chooses where to go on: any neighbour of this point, also the one it came from.</summary>
    protected virtual void FindNextPoint()
    {
        prevPoint = targetPoint;
        // The entries of next are indices into WayPoints, so the point needs at least one
        // neighbour.
        targetPoint = wayGraph!.WayPoints[targetPoint!.next[Randomizer.GetRandValue(0, targetPoint.next.Length)]];
    }

    /// <summary>Keeps the animation in the frames of the present direction, in the same step of the walk when that changes.</summary>
    protected virtual void UpdateAnimationFrame()
    {
        // A new direction waits here until the animator moves on to another frame.
        if (animator is null || animator.CurrentFrame == prevFrame) return;
        var frame = animator.CurrentFrame;
        // The remainder is the step within the walk: frame 19 of direction 2 is step 3, so
        // direction 4 goes on at 32 + 3 = 35. Running past the end, from 23 to 24, leads back to
        // 16 in the same way.
        if ((frame < animStartFrame || frame >= animEndFrame) && animator.Clip is { } clip) animator.PlayFrom(clip, animStartFrame + frame % FramesOfDirection);
        // Read again, as PlayFrom may have changed it.
        prevFrame = animator.CurrentFrame;
    }

    public virtual void UpdateAnimationDirect()
    {
        if (animator is null || targetPoint is null) return;
        animDirectIndex = DirectionTo(Transform.Position, targetPoint.position);
        (animStartFrame, animEndFrame) = (FramesOfDirection * animDirectIndex, FramesOfDirection * (animDirectIndex + 1));
    }

    /// <summary>Eighths of a turn: 0 is down, 2 right, 4 up, 6 left.</summary>
    public static int DirectionTo(Vector3 from, Vector3 to)
    {
        // Counts from the right and anticlockwise; adding 2 makes down the zero. Up is a quarter
        // turn, 2 + 2 = 4; down is three quarters, 6 + 2 = 8, which wraps to 0. An angle just
        // short of a full turn rounds to 8 and gives 2, right again.
        var angle = MathF.Atan2(to.Y - from.Y, to.X - from.X);
        if (angle < 0) angle += MathF.Tau;
        return ((int)MathF.Round(angle / MathF.PI * 4) + 2) % FramesOfDirection;
    }
}

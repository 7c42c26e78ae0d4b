using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>A monster that walks the town, with its portrait above its head. Its place is saved with it.</summary>
public sealed partial class Monster : NPC
{
    public enum State
    {
        Idle = 0,

        /// <summary>Beaten; the reward waits.</summary>
        UnderAttack = 1,
        Dead = 2, ShouldBeRemoved = 3, WaitingForSummon = 4,
    }

    private const float LabelDepth = 17, ArrowHeight = 1.4f;

    private MapArrow? arrow;

    /// <summary>Takes the taps; as large as the picture.</summary>
    private BoxCollider? boxCollider;

    public NPCData.NPCState? Data { get; private set; }
    public MonsterInfo? MonsterInfo { get; private set; }
    public MapArrow? Arrow => arrow;
    public Collider? Collider => boxCollider;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        boxCollider = this.Get<BoxCollider>();
        MapController.Instance.Monsters.Add(this);
        InputSinkSafe.OnUp += Tap;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (!this.Exists) return;  // there is no picture of it
        var bounds = Sprite?.UntrimmedBounds ?? default;
        if (boxCollider is not null) (boxCollider.Center, boxCollider.Size) = (bounds.Center, bounds.Size with { Z = 1 });
        MonsterInfo = AddChild(LoadableResources.MonsterInfo)?.Get<MonsterInfo>();
        MonsterInfo?.Init(model!, bounds.Size.Y);
        if (MonsterInfo is not null) SceneObject.Add<SpriteButtonColored>().targetSprites = MonsterInfo.Pictures;
        arrow = AddChild(LoadableResources.MonsterArrow, MonsterInfo?.SceneObject)?.Get<MapArrow>();
        arrow?.SceneObject.Active = false;
        LoadHideEffect();
        defaultSpeed = speed;
        FindVictim();
    }

    private SceneObject? AddChild(string template, SceneObject? parent = null)
    {
        if (LoadableResources.Load<SceneObject>(template) is not { } found) return null;
        var child = SceneObject.Copy(found, parent ?? SceneObject);
        child.SetSceneLayerRecursively();
        return child;
    }

    protected override void WhenDestroyed()
    {
        StopFollowing();
        Lead.End(this);
        hideEffectLoad?.Release();
        if (MapController.IsExists) MapController.Instance.Monsters.Remove(this);
        base.WhenDestroyed();
    }

    public override void Init(NPCModel npcModel, NPCData.NPCState? state)
    {
        (model, Data) = (npcModel, state!);
        npcName = Data.NPCName;
        SceneObject.Name = $"{Data.NPCName}_{Data.ID}";
        MakeFirstStep();
        if (Data.MonsterState == State.UnderAttack) Attack();
    }

    /// <summary>Begins to walk: where the monster stood last, if it was here before.</summary>
    public override void MakeFirstStep()
    {
        if (Data!.IsRespawned) MakeFirstStep(Data.Position);
        else
        {
            Data.IsRespawned = true;
            base.MakeFirstStep();
        }
    }

    /// <summary>Gives the monster a name, and a number if another one has it.</summary>
    public void Rename(string newName)
    {
        NPCGenerator.Instance.npcData.RenameState(Data!, newName);
        npcName = Data!.NPCName;
        SceneObject.Name = $"{npcName}_{Data.ID}";
    }

    protected override void OnUpdate()
    {
        if (paused) return;
        Hunt();
        base.OnUpdate();
        Data!.Position = Transform.Position;
        if (MonsterInfo is not null && ViewCamera is { } camera) MonsterInfo.KeepInFront(camera.Transform.Position.Z + LabelDepth);
    }

    public string GetLifeTimerName() => $"{Data!.NPCName}_{Data.ID}_LifeTimer";

    /// <summary>Has the monster go when its time is over.</summary>
    public void InitLifeTimer()
    {
        if (Data!.LifeTimerLink is not { } link || TimersController.Instance.GetTimer(link.TimerName) is not { } timer) EndLife();
        else timer.OnTimerFinished += _ =>
        {
            if (this.Exists) EndLife();
        };
    }

    /// <summary>Has the monster fade away, since its time is over, unless it was beaten and still has to pay.</summary>
    private void EndLife()
    {
        if (Data!.MonsterState == State.UnderAttack) return;
        Data.LifeTimerLink = null;
        MonsterInfo?.SceneObject.Active = false;
        if (Sprite is { } sprite) Tweens.Value(SceneObject, 1f, 0f, 1, alpha => sprite.SetAlpha(alpha, true)).OnDone(() => SceneObject.DestroyLater());
        else SceneObject.DestroyLater();
        Remove();
    }

    /// <summary>Takes the monster out of the town's records. Its figure may still be seen for a moment.</summary>
    private void Remove()
    {
        MapController.Instance.Monsters.Remove(this);
        Data!.MonsterState = State.ShouldBeRemoved;
        FreeVictim();
    }

    public void RemoveImmediate()
    {
        Remove();
        SceneObject.DestroyNow();
    }
}

/// <summary>The portrait above a monster, and the sign that it has caught somebody.</summary>
public sealed class MonsterInfo : MonoBehaviourEx
{
    private const float FadeSeconds = 0.5f;

    public SceneSprite? picture, bubble;
    public BoxCollider? boxCollider;
    public SceneObject? attackGameObject;
    public float offsetY = -15;

    public float HalfHeight => boxCollider!.Size.Y / 2;

    /// <summary>The pictures that darken while the monster is pressed.</summary>
    public List<SceneSprite> Pictures => attackGameObject?.Get<SceneSprite>() is { } sign ? [picture!, sign] : [picture!];

    public void Init(NPCModel monster, float height)
    {
        picture!.SpriteName = monster.Name;
        attackGameObject?.Active = false;
        Transform.LocalPosition = new Vector3(0, offsetY + HalfHeight + height, -1).Round(z: false);
    }

    public void KeepInFront(float z) => Transform.Position = Transform.Position with { Z = z };
    public void ShowAttack(bool on) => attackGameObject?.Active = on;

    public void Hide()
    {
        ShowAttack(false);
        Transform.LocalPosition = Transform.LocalPosition with { Z = 0 };
        Tweens.Alpha(picture!, 0, FadeSeconds);
        if (bubble is not null) Tweens.Alpha(bubble, 0, FadeSeconds);
    }
}

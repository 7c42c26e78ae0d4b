namespace Larkmoor.HiddenObject;

/// <summary>What a find shows before it flies off: a burst of light, and the thing itself leaps forward.</summary>
public abstract class HOVisualObjectEffect : MonoBehaviourEx
{
    private const float LeapScale = 1.33f, LeapSeconds = 0.3f, SettleSeconds = 0.33f, EffectSeconds = 0.5f;
    private const float BurstDepth = -1, BurstScale = 1.33f, BurstTurnSeconds = 3.1f;

    /// <summary>Half the diagonal of a thing that fills the burst as it is drawn; larger ones get a larger one.</summary>
    private const float BurstReach = 100;

    private HOObject? myHOObject;

    /// <summary>Where the picture lay at first, from back to front.</summary>
    protected float orgZ;
    protected ParticleSystem? RoundParticles;

    /// <summary>The object that the picture belongs to: one or two levels above.</summary>
    public HOObject? MyHOObject
    {
        get
        {
            if (!myHOObject.Exists) myHOObject = Transform.Parent?.SceneObject.Get<HOObject>() ?? Transform.Parent?.Parent?.SceneObject.Get<HOObject>();
            return myHOObject;
        }
    }

    /// <summary>An object of its own, for pictures that are sought in pairs.</summary>
    public void CreateMyHOObject()
    {
        if (MyHOObject is not { } shared) return;
        myHOObject = shared.SceneObject.Add<HOObject>();
        myHOObject.VisualObjects = [.. shared.VisualObjects];
        myHOObject.Group = shared.Group;
        HOController.Instance.HOActivator?.HOObjects.Add(myHOObject);
    }

    public virtual void StartEffect()
    {
        if (MyHOObject is { } thing)
        {
            HOController.Instance.HOActivator?.HOGame?.ToShowInGUI(thing);
            PlaceBurst();
            if (thing.SuitableCamera is { } camera) MoveTo(camera.Transform.Position.Z + 1);
        }
        StartObjectEffect();
        CallLater(StartEffectComplete, EffectSeconds);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", Randomizer.GetRandBool() ? "ho_found_1" : "ho_found_3");
    }

    public virtual void StartObjectEffect() => Tweens.Scale(SceneObject, Transform.LocalScale * LeapScale, LeapSeconds).PingPong(Tween.Endless);

    public void StartEffectComplete()
    {
        Tweens.Cancel(SceneObject);
        Tweens.Scale(SceneObject, Vector3.One, SettleSeconds);
        EndStartEffect();
    }

    public virtual void EndStartEffect() { }

    /// <summary>Moves the picture before everything else in the room, so that no shade lies on it.</summary>
    public void MoveToTopZPosition()
    {
        if (SceneLayer?.mainCamera is { } camera) MoveTo(camera.Transform.Position.Z + 10);
    }

    /// <summary>Destroys the picture's collider at once, so that no tap or tool finds it any more.</summary>
    public void ClearCollider() => (this.Get<BoxCollider>() ?? (Collider?)this.Get<MeshCollider>())?.DestroyNow();

    public void MoveToOrgZPosition() => MoveTo(orgZ);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        orgZ = Transform.Position.Z;
    }

    /// <summary>Destroys the sparks a moment later, so that they can burn out.</summary>
    protected override void WhenDestroyed()
    {
        if (RoundParticles.Exists) RoundParticles.SceneObject.DestroyLater(BurstTurnSeconds);
        base.WhenDestroyed();
    }

    private void PlaceBurst()
    {
        if (!RoundParticles.Exists) RoundParticles = MakeEffect(LoadableResources.HOParticlesRound)?.Get<ParticleSystem>();
        if (RoundParticles is null) return;
        var burst = RoundParticles.SceneObject;
        burst.Transform.Position = Transform.Position.Z(BurstDepth);
        var reach = (this.Get<Renderer>()?.Bounds.Size.Length() ?? 0) * 0.5f / BurstReach;
        burst.Transform.LocalScale = new Vector3(MathF.Max(reach, 1) * BurstScale);
        RoundParticles.Play();
        Tweens.Rotate(burst, Vector3.UnitZ, -360 * Randomizer.GetRandOneMinusOne(), BurstTurnSeconds).Ease(Easing.InOutSine);
    }

    /// <summary>Makes an effect in the room, and in the half of it where this picture is.</summary>
    public SceneObject? MakeEffect(string path)
    {
        if (LoadableResources.LoadEffect(path) is not { } template) return null;
        var effect = SceneObject.Copy(template);
        effect.Name = $"{SceneObject.Name}_{template.Name}";
        InstancesManager.SceneLayersManager.SceneLayer?.AddNewGameObject(effect);
        LayerHelper.SetLayerRecursive(effect, SceneObject.Layer);
        return effect;
    }

    private void MoveTo(float z) => Transform.Position = Transform.Position.Z(z);
}

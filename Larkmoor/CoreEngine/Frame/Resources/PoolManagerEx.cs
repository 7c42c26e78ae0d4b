/*
 * Lets a scene use objects again instead of copying their template each time. PopOrCreate takes a
 * parked object from the template's group or has CreateObject make one, and the object's own Push
 * brings it back. PoolManager keeps the groups and calls OnPop, OnPush or FailedPush on the
 * object, which switches itself on, parks itself or goes. Both sides rely on the object keeping
 * its template's name, since that is its group.
 */
namespace Larkmoor.Frame;

/// <summary>The pool of a scene: parks objects below itself, grouped by the name of their template.</summary>
public class PoolManagerEx : SceneComponent
{
    /// <summary>
    /// Counts groups, not objects, and is read once, in WhenCreated; later only SetMaxInstanceCount
    /// or PushAndExtend raises the limit. With 128, pushes are refused once 127 groups exist, as
    /// 127 + 1 is not below 128.
    /// </summary>
    public int maxInstanceCount = 128;

    private PoolManager<string, PoolMonoBehaviourEx> poolManager = null!;

    public Transform CachedTransform { get; private set; } = null!;

    protected override void WhenCreated()
    {
        poolManager = new PoolManager<string, PoolMonoBehaviourEx>(maxInstanceCount);
        CachedTransform = Transform;
    }

    /// <summary>Raises the limit; a lower one changes nothing.</summary>
    public void SetMaxInstanceCount(int newLimit)
    {
        if (newLimit > poolManager.MaxInstances) poolManager.Extend(newLimit - poolManager.MaxInstances);
    }

    public virtual bool CanPush() => poolManager.CanPush();
    public virtual bool Push(string groupKey, PoolMonoBehaviourEx value) => poolManager.Push(groupKey, value);

    public virtual bool PushAndExtend(string groupKey, PoolMonoBehaviourEx value)
    {
        // One step is enough at the edge: with 127 groups and a limit of 128, the new limit of 129
        // lets the push through.
        if (!CanPush()) poolManager.Extend(1);
        return Push(groupKey, value);
    }

    public virtual T PopOrCreate<T>(T template) where T : PoolMonoBehaviourEx => PopOrCreate(template, Vector3.Zero, Quaternion.Identity);

    public virtual T PopOrCreate<T>(T template, Vector3 position, Quaternion rotation) where T : PoolMonoBehaviourEx
    {
        // A reused object hears OnPop but not OnCreate, a new one the reverse, so whatever must be
        // reset for each use cannot rest on one of them alone.
        if (Pop<T>(template.PoolGroup) is not { } popped) return CreateObject(template, position, rotation);
        popped.SetTransform(position, rotation);
        return popped;
    }

    /// <summary>Prepares a number of objects and parks them.</summary>
    public virtual void CreatePool<T>(T template, int count) where T : PoolMonoBehaviourEx
    {
        for (var i = 0; i < count; i++) CreateObject(template, Vector3.Zero, Quaternion.Identity).Push();
    }

    public virtual void ClearPool<T>(T template) where T : PoolMonoBehaviourEx => poolManager.Clear(template.PoolGroup);
    public virtual PoolMonoBehaviourEx? Pop(string groupKey) => Pop<PoolMonoBehaviourEx>(groupKey);
    public virtual T? Pop<T>(string groupKey) where T : PoolMonoBehaviourEx => poolManager.Pop<T>(groupKey);
    public virtual bool Contains(string groupKey) => poolManager.Contains(groupKey);
    public virtual void Clear() => poolManager.Clear();

    public virtual T CreateObject<T>(T template, Vector3 position, Quaternion rotation) where T : PoolMonoBehaviourEx
    {
        var copy = SceneObject.Copy(template.SceneObject);
        // PoolGroup reads this name; under another one the copy would be parked in a group where
        // PopOrCreate does not look for it.
        copy.Name = template.SceneObject.Name;
        var created = copy.Get<T>()!;
        // Must come before SetTransform, which uses the transform stored here; Push needs the pool
        // stored with it.
        created.OnCreate(this);
        created.SetTransform(position, rotation);
        return created;
    }
}

/// <summary>Base of components that go back to a scene's pool instead of being destroyed.</summary>
public class PoolMonoBehaviourEx : MonoBehaviourEx, IPoolObject<string>
{
    protected Transform? myTransform;
    protected PoolManagerEx? container;

    public virtual string PoolGroup => SceneObject.Name;

    public virtual void SetTransform(Vector3 position, Quaternion rotation) =>
        (myTransform!.Position, myTransform.Rotation) = (position, rotation);

    public virtual void OnCreate(PoolManagerEx pool) => (container, myTransform) = (pool, Transform);
    public virtual void OnPop() => SceneObject.Active = true;

    public virtual void OnPush()
    {
        SceneObject.Active = false;
        Transform.SetParent(container!.CachedTransform, keepWorld: true);
        // A tween still running would go on changing the parked object, even into its next use.
        Tweens.Cancel(SceneObject);
    }

    public virtual void Push() => container!.Push(PoolGroup, this);
    public virtual void FailedPush() => SceneObject.DestroyLater();

    public virtual void Destroy()
    {
        // The object may already be gone while its group still lists it.
        if (SceneObject.Exists) SceneObject.DestroyNow();
    }
}

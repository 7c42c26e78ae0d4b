namespace Larkmoor.MiniGames;

/// <summary>Makes a copy of a template inside itself when it is first needed, and a fresh one whenever it is asked to.</summary>
public sealed class PrefabLoader : MonoBehaviourEx
{
    public SceneObject? prefab;
    public bool loadOnAwake = true;

    private SceneObject? instance;

    /// <summary>The copy was made of the current template.</summary>
    private bool isInstanceUpdate;

    public SceneObject? Instance
    {
        get
        {
            if (!instance.Exists || !isInstanceUpdate) CreateInstance();
            return instance;
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (loadOnAwake) CreateInstance();
    }

    public void CreateInstance()
    {
        if (prefab is null) return;
        RemoveInstance();
        instance = SceneObject.Copy(prefab, SceneObject);
        (instance.Transform.LocalPosition, instance.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        instance.Name = instance.Name.Replace("(Clone)", "", StringComparison.Ordinal);
        instance.SetSceneLayerRecursively();
        isInstanceUpdate = true;
    }

    public void RemoveInstance()
    {
        for (var i = Transform.ChildCount - 1; i >= 0; i--) Transform[i].SceneObject.DestroyNow();
        instance = null;
    }

    public T? GetComponent<T>() where T : class => Instance?.Get<T>();
}

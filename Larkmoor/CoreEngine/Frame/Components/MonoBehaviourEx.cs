namespace Larkmoor.Frame;

/// <summary>Base of the game's scene components: short ways to what lies beside them, and single running tweens kept by id.</summary>
public abstract class MonoBehaviourEx : SceneComponent
{
    private InputSink? cachedSink;

    public virtual InputSink? InputSink => cachedSink ?? SceneObject.InputSink();

    /// <summary>The object's input component, added when it has none.</summary>
    public virtual InputSink InputSinkSafe => cachedSink ??= SceneObject.AddInputSinkIfNeeded();
    public virtual SceneSprite? Sprite => SceneObject.Sprite();
    public virtual BitmapText? Text => SceneObject.Text();
    public virtual ViewController? ViewController => SceneObject.ViewController();
    public virtual UIRoot? UIRoot => SceneObject.UIRoot();
    public virtual UIPanel? UIPanel => SceneObject.UIPanel();
    public virtual UIWidget? UIWidget => SceneObject.UIWidget();
    public virtual UISprite? UISprite => SceneObject.UISprite();
    public virtual UILabel? UILabel => SceneObject.UILabel();
    public virtual SceneLayer? SceneLayer => SceneObject.SceneLayer();

    protected override void WhenCreated() => cachedSink = InputSink;
    protected override void WhenDestroyed() => cachedSink = null;

    /// <summary>Ends the tween whose id a slot holds; -1 is none.</summary>
    public static void StopTween(ref int id, bool callOnComplete)
    {
        if (id >= 0) Tweens.Cancel(id, callOnComplete);
        id = -1;
    }

    public static void PlayTween(ref int id, Func<Tween> factory) => id = factory().Id;

    public static void StopAndPlayTween(ref int id, bool callOnComplete, Func<Tween> factory)
    {
        StopTween(ref id, callOnComplete);
        PlayTween(ref id, factory);
    }

    /// <summary>From a child found by its name or path, "a/b".</summary>
    public T? GetComponentFromChild<T>(string childName) where T : class => SceneObject.Child(childName)?.Get<T>();
}

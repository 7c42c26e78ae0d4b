namespace Larkmoor.UI;

/// <summary>Gives a component something of the player's language when its object starts. Whoever changes the id applies it with <see cref="OnLocalize()"/>.</summary>
public abstract class BaseLocalization : MonoBehaviourEx
{
    [NotAuthored] public string ID = "";

    /// <summary>The component to fill; by default the object's widget, or else its text.</summary>
    public SceneComponent? Target;
    protected bool mStarted;

    /// <summary>The id as templates write it: "id" is the element's own there.</summary>
    [Authored, ListedName("texts")] public string LocId { get => ID; set => ID = value; }

    protected static LocalizationData? Table => InstancesManager.LocalizationManager?.CurLocalization;

    protected override void WhenStarted() => OnLocalize();

    protected virtual void InitComponentAndID()
    {
        if (!Target.Exists) Target = FindTarget();
        if (Target is null) Log.Warn($"Please, assign reference!     {SceneObject.Name}");
        else if (ID.Length == 0) Log.Warn($"Please, assign ID! {SceneObject.Name}");
        else mStarted = true;
    }

    protected virtual void OnLocalize(SceneComponent? component) { }

    public virtual void OnLocalize()
    {
        if (!mStarted) InitComponentAndID();
        OnLocalize(Target);
    }

    protected virtual SceneComponent? FindTarget() => UIWidget ?? (SceneComponent?)this.Get<SceneText>();
}

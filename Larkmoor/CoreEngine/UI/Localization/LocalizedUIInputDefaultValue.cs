namespace Larkmoor.UI;

/// <summary>A label over an empty input: it goes when the player begins to write, and comes back when nothing was written.</summary>
public class LocalizedUIInputDefaultValue : MonoBehaviourEx
{
    /// <summary>By default that of the object above.</summary>
    public TextInput? Input;

    /// <summary>By default the object's own.</summary>
    public UILabel? Label;
    public ActionTrigger? EventTrigger;

    /// <summary>Begins to follow the input.</summary>
    public void Execute()
    {
        if (!Input.Exists) Input = Transform.Parent?.SceneObject.Get<TextInput>();
        if (!Label.Exists) Label = UILabel;
        if (!Input.Exists) return;
        Input.Submits.Add(OnSubmit);
        EventTrigger = Input.SceneObject.Need<ActionTrigger>();
        EventTrigger.Clicks.Add(OnClick);
    }

    public void OnClick() => Label?.Enabled = false;

    public void OnSubmit()
    {
        if (Input?.Text.Length == 0) Label?.Enabled = true;
    }
}

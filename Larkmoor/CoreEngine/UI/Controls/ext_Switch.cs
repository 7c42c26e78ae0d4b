namespace Larkmoor.UI;

/// <summary>A switch whose thumb slides from one side to the other.</summary>
public sealed class ext_Switch : Toggle
{
    private ext_SwitchButtonEvent? thumb;

    protected override void WhenCreated()
    {
        thumb = this.GetBelow<ext_SwitchButtonEvent>(inactive: true);
        base.WhenCreated();
    }

    protected override void ShowLook(bool atOnce)
    {
        base.ShowLook(atOnce);
        thumb?.SetState(Value);
    }
}

/// <summary>The thumb of a switch.</summary>
public sealed class ext_SwitchButtonEvent : SceneComponent
{
    /// <summary>How far the thumb slides from the middle to either side.</summary>
    public float xOffset = 25;

    public void SetState(bool s)
    {
        var way = this.Get<TweenPlayer>()!;
        (way.From, way.To) = (new Vector3(-xOffset, 0, 0), new Vector3(xOffset, 0, 0));
        way.Play(s);
    }
}

/// <summary>Shows or hides something as the switch above says, when it is clicked on.</summary>
public sealed class ext_SwitchActivateEvent : SceneComponent, IClicked
{
    public SceneObject? target;

    public void OnClick() => target?.Active = Transform.Parent?.SceneObject.Get<ext_Switch>()?.Value ?? false;
}

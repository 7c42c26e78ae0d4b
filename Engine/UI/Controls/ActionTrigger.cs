using System.Numerics;

namespace Engine;

/// <summary>Lets templates bind methods to the pointer events of any object with a collider.</summary>
public sealed class ActionTrigger : SceneComponent, IClicked, IPressed, IDragged
{
    [Authored] public ActionList Clicks { get; set; } = new();
    [Authored] public ActionList Presses { get; set; } = new();
    [Authored] public ActionList Releases { get; set; } = new();
    [Authored] public ActionList Drags { get; set; } = new();

    void IClicked.OnClick() => Clicks.Run(this);
    void IPressed.OnPress(bool pressed) => (pressed ? Presses : Releases).Run(this);
    void IDragged.OnDrag(Vector2 delta) => Drags.Run(this);
}

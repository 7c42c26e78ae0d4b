using System.Numerics;

namespace Engine;

/// <summary>Lets the player drag a scroll view by this object: a row, a button, a background.</summary>
public sealed class ScrollDrag : SceneComponent, IPressed, IDragged, IPressLost
{
    /// <summary>The nearest view above unless authored.</summary>
    [Authored] public ScrollView? Target { get; set; }

    /// <summary>None while the object itself is what the player drags.</summary>
    internal ScrollView? View => this.Get<DragItem>() is not null ? null : Target.Exists ? Target : this.GetUpwards<ScrollView>();

    void IPressed.OnPress(bool pressed) => View?.Hold(pressed);
    void IDragged.OnDrag(Vector2 delta) => View?.Drag(delta);
    void IPressLost.OnPressLost() => View?.Hold(false);
}

using System.Numerics;

namespace Engine;

/// <summary>Hands the pointer events of its object to code elsewhere, with the object as sender.</summary>
public sealed class PointerListener : SceneComponent, IClicked, IPressed, IDragged, IHovered
{
    public event Action<SceneObject>? Click;
    public event Action<SceneObject, bool>? Press, Hover;
    public event Action<SceneObject, Vector2>? Drag;

    /// <summary>The listener of an object, added where it is missing.</summary>
    public static PointerListener Get(SceneObject item) => item.Need<PointerListener>();

    void IClicked.OnClick() => Click?.Invoke(SceneObject);
    void IPressed.OnPress(bool pressed) => Press?.Invoke(SceneObject, pressed);
    void IDragged.OnDrag(Vector2 delta) => Drag?.Invoke(SceneObject, delta);
    void IHovered.OnHover(bool over) => Hover?.Invoke(SceneObject, over);
}

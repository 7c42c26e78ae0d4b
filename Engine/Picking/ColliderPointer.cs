using System.Numerics;

namespace Engine;

/// <summary>
/// What the mouse's left button, or the first finger, does on a collider of the scene; objects under a panel have events of their own.
/// Whether the interface or a lock stands in the way is for the game to decide.
/// </summary>
public interface IColliderPointer
{
    void PointerEnter() { }
    void PointerExit() { }
    void PointerDown() { }

    /// <summary>For every release of a press that began here.</summary>
    void PointerUp() { }

    /// <summary>Before <see cref="PointerUp"/>, when the pointer is still here.</summary>
    void PointerClick() { }

    /// <summary>Each frame while the pointer is here.</summary>
    void PointerOver() { }

    /// <summary>Each frame while held, wherever the pointer is.</summary>
    void PointerDrag() { }
}

/// <summary>Walks the cameras from the front to the back for the collider under the mouse.</summary>
internal static class ColliderPointers
{
    private static readonly List<Hit> hits = [];
    private static SceneObject? over, held;

    internal static void Step()
    {
        var next = RawInput.HasMouse || RawInput.TouchesActAsMouse && RawInput.Touches.Count > 0 ? ObjectAt(RawInput.MousePosition) : null;
        if (next != over)
        {
            Send(over, static c => c.PointerExit());
            over = next;
            Send(over, static c => c.PointerEnter());
        }
        Send(over, static c => c.PointerOver());
        if (RawInput.WentDown(MouseButton.Left)) Send(held = over, static c => c.PointerDown());
        else if (RawInput.Held(MouseButton.Left)) Send(held, static c => c.PointerDrag());
        if (!RawInput.WentUp(MouseButton.Left)) return;
        if (held == over && !RawInput.LetGo) Send(held, static c => c.PointerClick());
        Send(held, static c => c.PointerUp());
        held = null;
    }

    /// <summary>What the mouse meets at a place of the screen.</summary>
    internal static SceneObject? ObjectAt(Vector2 screen)
    {
        for (var i = Camera.All.Count - 1; i >= 0; i--)
        {
            var camera = Camera.All[i];
            if (camera.Target is not null || !camera.PixelRect.Contains(screen)) continue;
            Picking.RayAll(camera.ScreenRay(screen), camera.Far - camera.Near, camera.CullingMask & camera.EventMask & Picking.DefaultLayers, hits);
            foreach (var hit in hits)
                if (hit.Collider.GetUpwards<UIPanel>() is null) return hit.SceneObject;
            if (camera.Clear is ClearMode.Solid or ClearMode.Sky) return null;
        }
        return null;
    }

    private static void Send(SceneObject? target, Action<IColliderPointer> call)
    {
        if (!target.Exists) return;
        for (var i = 0; i < target.Components.Count; i++)
            if (target.Components[i] is IColliderPointer receiver && target.Components[i].ActiveAndEnabled) Guard.Run(call, receiver);
    }
}

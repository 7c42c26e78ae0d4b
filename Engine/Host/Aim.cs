/*
 * Works out the pixel at which a simulated click reaches an object, or throws with the reason why
 * none does. It projects a point of the collider through the camera that shows it, then compares
 * what pointers find there with the object.
 */
using System.Numerics;

namespace Engine;

/// <summary>Finds where on the screen a player would have to tap an object.</summary>
internal static class Aim
{
    /// <param name="beside">From the middle, in halves of the upright box around it; for what lies partly under something else.</param>
    internal static Vector2 At(SceneObject item, Vector2 beside = default)
    {
        var name = $"'{PathOf(item)}'";
        if (!item.ActiveInScene) throw Refusal($"{name} is not active");
        if (item.Get<Collider>() is not { } collider) throw Refusal($"{name} has no collider");
        if (!collider.Enabled) throw Refusal($"The collider of {name} is switched off");
        if (UIEvents.CameraOf(item) is not { } camera) throw Refusal($"No camera shows {name}");
        // In a box 4 wide, a beside.X of 0.5 moves the point by 0.5 * 4 / 2 = 1.
        var seen = camera.WorldToScreen(collider.AimPoint + new Vector3(beside, 0) * collider.Bounds.Size / 2);
        var place = new Vector2(seen.X, seen.Y);
        if (!camera.PixelRect.Contains(place) || !new Rect(0, 0, Screen.Width, Screen.Height).Contains(place))
            throw Refusal($"{name} lies outside the screen, at {place}");
        var inInterface = item.GetUpwards<UIPanel>() is not null;
        // The interface is asked first, so whatever it finds there covers an object of the world.
        var target = UIEvents.ObjectAt(place) ?? (inInterface ? null : ColliderPointers.ObjectAt(place));
        // Outside the interface, an object below a Body is expected to be found as that Body's
        // object.
        if (target == item || !inInterface && target == (item.GetUpwards<Body>()?.SceneObject ?? item)) return place;
        throw Refusal(target is null ? $"{name} is clipped, or no camera hands it events" : $"{name} is covered by '{PathOf(target)}'");
    }

    private static InvalidOperationException Refusal(string why) => new($"Cannot tap: {why}.");

    private static string PathOf(SceneObject item) => item.Transform.Parent is { } parent ? $"{PathOf(parent.SceneObject)}/{item.Name}" : item.Name;
}

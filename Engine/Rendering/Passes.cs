/*
 * Lets a camera's components rework its picture in turn, each reading what the one before it
 * wrote, and copies the last result back.
 */
namespace Engine;

/// <summary>Full-screen passes over what a camera drew.</summary>
internal static class Passes
{
    internal static void Run(Camera camera, int target, RectInt viewport)
    {
        var components = camera.SceneObject.Components;
        var left = 0;
        for (var i = 0; i < components.Count; i++)
            if (IsPass(components[i])) left++;
        if (left == 0) return;

        using var first = new TemporaryTarget(viewport.Width, viewport.Height);
        using var second = new TemporaryTarget(viewport.Width, viewport.Height);
        var (from, to) = (first.Target, second.Target);
        BackEnd.Graphics.CopyTarget(target, viewport, from.GraphicsId);
        for (var i = 0; i < components.Count; i++)
        {
            if (!IsPass(components[i])) continue;
            // The picture in "to" is an older one, so a pass must cover all of it.
            components[i].CallProcessPicture(from, to);
            (from, to) = (to, from);
        }
        // Each swap leaves the newest picture in "from"; after three passes that is the second
        // target.
        Rendering.Copy(from.AsTexture, target, viewport, null, 0);
    }

    private static bool IsPass(SceneComponent component) => component.ActiveAndEnabled && component.Hooks.Has(Hook.ProcessPicture);
}

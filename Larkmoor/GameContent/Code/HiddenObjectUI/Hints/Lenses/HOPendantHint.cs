/*
 * Shows sought things through the pendant's glass by laying a copy of each picture near the
 * camera. Detect rebuilds the copies from the list it gets, EachFrameLate lights them around the
 * glass in each frame, and Clear removes them before a new list and when the detector is
 * destroyed. fakeObjects pairs each copy with its thing.
 */
using Larkmoor.HiddenObject;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The pendant: through its glass, what is sought is seen before everything that hides it.</summary>
public sealed class HOPendantHint(HOHintManager manager) : HOSeekingHint<GUIPendantDetector>(manager)
{
    public const string Path = "Pendant";

    protected override (string Template, string StartSound, string LoopSound) Look => (LoadableResources.HintPendant, "amulet_take", "amulet_loop");
}

public sealed class GUIPendantDetector : GUISeekingDetector
{
    private const float Depth = 30, WaitSeconds = 0.5f;

    /// <summary>How far its glass reaches.</summary>
    public float glassRadius = 80;

    private readonly List<(HOVisualObject Thing, SceneSprite Copy)> fakeObjects = [];

    protected override void EachFrameLate()
    {
        if (SuitableCamera is not { } camera) return;
        // The glass radius goes from interface units to pixels, then from pixels to the room's
        // units, since RoomNight.Light gets it with a place in the room.
        var (place, radius) = (PlaceInRoom, glassRadius * PixelsPerUnit / PixelsPerWorld(camera));
        foreach (var (thing, copy) in fakeObjects)
            if (copy.Exists)
            {
                // A thing on its way to being picked up must not show a second picture.
                copy.SceneObject.Active = !thing.ObjectInPickUpProcess;
                RoomNight.Light(copy, place, radius);
            }
    }

    protected override void WhenDestroyed()
    {
        Clear();
        base.WhenDestroyed();
    }

    protected override void Detect(List<HOVisualObject> sought)
    {
        Clear();
        foreach (var thing in sought)
        {
            if (thing.Sprite is not { } picture) continue;
            var copy = new SceneObject("Seen", thing.SceneObject).Add<SceneSprite>();
            copy.Show(picture.Collection, picture.SpriteName);
            (copy.Scale, copy.ShaderName, copy.SceneObject.Layer) = (picture.Scale, "ThroughGlass", thing.SceneObject.Layer);
            // Only the depth changes: the copy stands 30 from the camera, in front of what covers
            // the thing.
            if (thing.MyHOObject?.SuitableCamera is { } camera) copy.Transform.Position = copy.Transform.Position.Z(camera.Transform.Position.Z + Depth);
            fakeObjects.Add((thing, copy));
        }
    }

    protected override void Take(HOVisualObject thing, Camera camera)
    {
        thing.MyHOObject?.ForcedStart();
        // The search goes on half a second after the take.
        Tweens.AfterSeconds(SceneObject, WaitSeconds, Resume);
    }

    private void Clear()
    {
        foreach (var (_, copy) in fakeObjects)
            if (copy.Exists) copy.SceneObject.DestroyNow();
        fakeObjects.Clear();
    }
}

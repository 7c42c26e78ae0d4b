/*
 * Applies two amulet effects to a round: names in the list are dimmed while their pictures lie
 * outside the camera's view, and the list's controls are pixelized. MakeAddition reads the global
 * modifiers and sets up what they ask for. For the dimming it puts an
 * HOVisualObjectPositionObserver on the activator's object, which compares the pictures with the
 * camera's pixel area each frame and raises an event when one crosses the edge. The addition also
 * goes through the observer's CatchedObjects again whenever the list gets new names.
 */
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;

namespace Larkmoor.HiddenObject;

/// <summary>What the player's amulets do in a round.</summary>
public sealed class HOGameAmuletAddition(HOGame game) : HOGameAddition(game)
{
    private HOVisualObjectPositionObserver? observer;

    public override void MakeAddition()
    {
        if (GlobalModifiers.HOInvisibleItemsHidingMode) DimWhatIsOutOfView();
        if (GlobalModifiers.OracleMode) AddPictureAid();
        Register();
    }

    public override void DestroyAddition()
    {
        // Removing a handler that was never added does nothing, so this also works when the
        // dimming was not switched on.
        hoGame!.OnInitialized -= DimSoon;
        hoGame.OnObjectChangedObject -= DimNext;
    }

    private void DimWhatIsOutOfView()
    {
        if (HOController.Instance.HOActivator is not { } activator) return;
        observer = activator.SceneObject.Add<HOVisualObjectPositionObserver>();
        (observer.HOGame, observer.MainCamera) = (hoGame, activator.SceneLayer?.mainCamera);
        observer.CatchedObject += Dim;
        observer.LostObject += picture =>
        {
            if (picture.MyHOObject is { } thing) hoGame!.ToShowInGUI(thing);
        };
        hoGame!.OnInitialized += DimSoon;
        hoGame.OnObjectChangedObject += DimNext;
    }

    private void Dim(HOVisualObject picture)
    {
        // A picture can be destroyed while it is still in CatchedObjects, since the observer
        // passes over such pictures without taking them out.
        if (picture.Exists && picture.MyHOObject is { } thing) hoGame!.ToShadowInGUI(thing);
    }

    private void DimNext(HOObject found, HOObject? next) => DimSoon();

    /// <summary>Dims the names of things that are out of view, two frames later, when the list shows its new names.</summary>
    private void DimSoon() => Tweens.AfterFrames(observer!.SceneObject, 2, () => observer.CatchedObjects.ForEach(Dim));

    private void AddPictureAid()
    {
        if (HOController.Plays(SceneAndGUIModifier.SceneModifier.HODiffGame) || hoGame!.HOPanelViewController?.View is not { } list) return;
        foreach (var control in list.Controls) HOPixelization.AddPixelization(control.SceneObject);
    }
}

/// <summary>Tells when pictures of a round leave the view of a camera, and when they come back.</summary>
public sealed class HOVisualObjectPositionObserver : MonoBehaviourEx
{
    public event Action<HOVisualObject>? CatchedObject, LostObject;

    [NotAuthored] public HOGame? HOGame { get; set; }
    [NotAuthored] public Camera? MainCamera { get; set; }

    /// <summary>What is out of view.</summary>
    [NotAuthored] public List<HOVisualObject> CatchedObjects { get; set; } = [];

    public bool IfCan() => HOGame is not null;

    protected override void EachFrame()
    {
        if (!IfCan() || !MainCamera.Exists) return;
        var area = MainCamera.PixelRect;
        foreach (var picture in HOGame!.HOVisualObjects)
        {
            if (!picture.Exists) continue;
            var away = !area.Contains(MainCamera.WorldToScreen(picture.Transform.Position).ToVector2());
            // Both true or both false means that nothing has changed. A picture that stays away
            // for 100 frames thus raises CatchedObject once.
            if (away == CatchedObjects.Contains(picture)) continue;
            if (away) CatchedObjects.Add(picture);
            else CatchedObjects.Remove(picture);
            Guard.Each(away ? CatchedObject : LostObject, picture);
        }
    }

    protected override void WhenDestroyed()
    {
        CatchedObject = LostObject = null;
        base.WhenDestroyed();
    }
}

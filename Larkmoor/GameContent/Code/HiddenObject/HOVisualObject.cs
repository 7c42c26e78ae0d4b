using Larkmoor.HiddenObjectUI;

namespace Larkmoor.HiddenObject;

/// <summary>One of the pictures that an object can show. Tapped, it bursts out of the scene and flies to its name in the list.</summary>
public class HOVisualObject : HOVisualObjectEffect, IDisposable
{
    private const float FlySeconds = 0.5f, FadeSeconds = 1, TurnSeconds = 2, TrailSeconds = 0.75f, TrailLag = 0.05f, ShadowSeconds = 0.15f;
    private const float Turn = 720;

    /// <summary>Where the points of a find rise, from its middle, so that they do not cover it.</summary>
    private static readonly Vector3 besidePoints = new(16, 18, 0);

    public event Action<HOVisualObject>? VisualObjectStartAction, VisualObjectEndAction;

    private SceneObject? removableObject;

    /// <summary>What shows the find: the picture itself, or its double in the other half of the scene.</summary>
    private HOVisualObjectEffect? effect;

    /// <summary>Whether the thing was found and its picture is still on its way to the list.</summary>
    public bool ObjectInPickUpProcess { get; set; }

    public virtual void Dispose()
    {
        ObjectInPickUpProcess = false;
        GC.SuppressFinalize(this);
    }

    public virtual void StartAction()
    {
        Guard.Each(VisualObjectStartAction, this);
        ObjectInPickUpProcess = true;
    }

    public void EndAction() => Guard.Each(VisualObjectEndAction, this);

    public void StartRoundParticles() => (effect ??= this).StartEffect();

    /// <summary>Has the picture no longer answer to taps.</summary>
    public void UnSubscribe()
    {
        if (InputSink is { } sink) sink.OnUp -= OnTap;
    }

    public override void StartObjectEffect()
    {
        base.StartObjectEffect();
        MoveToTopZPosition();
        FadeShadow();
    }

    public override void EndStartEffect() => RunMoveToPanel();

    public void RunMoveToPanel()
    {
        var destination = MyHOObject is { } thing ? HOController.Instance.GetControlByObject(thing) : null;
        if (!destination.Exists || PlacementUISprite(FlyingPanel) is not { } copy)
        {
            EndAction();  // nowhere to fly to, and found all the same
            return;
        }
        AddRotateMoment(copy);
        AddMoveMoment(copy.SceneObject, destination, FlySeconds, null);
        AddColorMoment(copy, FadeSeconds);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "ho_item_fly");
        LeaveTrail(copy.SceneObject, destination.Transform.Position);
    }

    /// <summary>Puts a copy of the picture over the interface, exactly where the scene shows it, and hides the picture itself.</summary>
    public UISprite? PlacementUISprite(UIPanel? panel)
    {
        if (Sprite is not { } picture || MyHOObject?.SuitableCamera is not { } camera) return null;
        if (PutOver<UISprite>(panel, LoadableResources.HOFlyingObject, Transform.PointToWorld(picture.UntrimmedBounds.Center)) is not { } copy) return null;
        (copy.Atlas, copy.SpriteName, copy.Color) = (picture.Collection, picture.SpriteName, picture.Color);
        VerifyAndFlipHorizontal(copy);
        copy.Transform.LocalRotation = Transform.LocalRotation;
        AddResizeMoment(copy, picture, camera);
        picture.Color = Color.White.A(0);
        return copy;
    }

    /// <summary>Makes a copy as large on the screen as the picture is at this moment, whatever the zoom.</summary>
    public static void AddResizeMoment(UISprite copy, SceneSprite picture, Camera camera)
    {
        var natural = ViewHelper.returnSizeInUnitsFromPixelsInDepth(camera, copy.LocalSize, 1);
        var shown = picture.UntrimmedBounds.Size * picture.Transform.Scale;
        (copy.Width, copy.Height) = ((int)MathF.Round(shown.X * copy.Width / natural.X), (int)MathF.Round(shown.Y * copy.Height / natural.Y));
    }

    /// <summary>Mirrors the copy that flies to the list, if the room is seen in a mirror.</summary>
    public static void VerifyAndFlipHorizontal(UISprite copy)
    {
        copy.FlipX = HOController.Plays(SceneAndGUIModifier.SceneModifier.HOMirrorGame);
        copy.FlipY = HOController.Plays(SceneAndGUIModifier.SceneModifier.HOVerticalMirrorGame);
    }

    public static void AddRotateMoment(UISprite copy) =>
        Tweens.Rotate(copy.SceneObject, Vector3.UnitZ, Turn * Randomizer.GetRandOneMinusOne(), TurnSeconds);

    public static void AddColorMoment(UISprite copy, float time) => Tweeners.TweenUIWidgetAlpha(copy, 1, 0, time);

    public void AddMoveMoment(SceneObject copy, UIWidget destination, float time, Action? whenThere) =>
        AddMoveMoment(copy, destination.Transform.Position, time, whenThere);

    public void AddMoveMoment(SceneObject copy, Vector3 destination, float time, Action? whenThere)
    {
        removableObject = copy;
        Fly(copy, destination, time).OnDone(() =>
        {
            MoveObjectComplete();
            whenThere?.Invoke();
        });
    }

    public void MoveObjectComplete()
    {
        if (removableObject.Exists) removableObject.DestroyLater();
        EndAction();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        InputSinkSafe.OnUp += OnTap;
    }

    protected override void WhenDestroyed()
    {
        UnSubscribe();
        base.WhenDestroyed();
    }

    /// <summary>Shows the points of a find, which rise from the thing.</summary>
    public void ShowPoints(int points)
    {
        if (points <= 0 || Sprite is not { } picture) return;
        var corner = Transform.PointToWorld(picture.UntrimmedBounds.Center + picture.UntrimmedBounds.Size / 2) + besidePoints;
        if (PutOver<UILabel>(FlyingPanel, LoadableResources.HOFoundPoints, corner) is not { } label) return;
        RisingLabel.Play(label, $"+{points.ToText()}");
    }

    /// <summary>Puts a copy of a template over the interface, where the scene shows a place of this picture.</summary>
    private T? PutOver<T>(UIPanel? panel, string path, Vector3 place) where T : UIWidget
    {
        if (!panel.Exists || HOObject.CameraOf((effect ?? this).SceneObject) is not { } camera || InstancesManager.SceneLayersManager.GUICamera is not { } interfaceCamera) return null;
        if (LoadableResources.LoadEffect(path) is not { } template) return null;
        var copy = SceneObject.Copy(template, panel.SceneObject);
        copy.Name = template.Name;
        copy.SetSceneLayerRecursively();
        copy.Transform.Position = place.CamToCam_ConvertPosition(camera, interfaceCamera, interfaceCamera.Transform.Position.Z + 0.1f);
        return copy.Get<T>();
    }

    private static UIPanel? FlyingPanel => HOController.Instance.HOActivator?.HOGame?.HOPanelViewController?.View?.FlyingPanel?.View?.UIPanel;

    /// <summary>Whether an object of a round lies where the player can see it: in its camera's part of the screen, and clear of the dock.</summary>
    public static bool IsObjectEnteredInVisibleArea(HOVisualObject visualObject)
    {
        if (visualObject.MyHOObject?.SuitableCamera is not { } camera) return false;
        var point = camera.WorldToScreen(visualObject.Transform.Position).ToVector2();
        return camera.PixelRect.Contains(point) && point.Y >= HOGame.DockHeight && point.Y < Screen.Height;
    }

    /// <summary>Takes a tap as a find.</summary>
    /// <param name="tapped">The picture itself, or its double in the other half.</param>
    public void OnTap(SceneObject tapped)
    {
        UnSubscribe();
        effect = tapped.Get<HOVisualObjectEffect>();
        StartAction();
    }

    /// <summary>Fades the thing's shadows, which stay behind when it leaves.</summary>
    public void FadeShadow()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform[i].SceneObject is var shadow && shadow.Get<HOVisualObjectGhost>() is null && shadow.Sprite() is { } cast) Tweens.Alpha(cast, 0, ShadowSeconds);
    }

    private void LeaveTrail(SceneObject copy, Vector3 destination)
    {
        if (LoadableResources.LoadEffect(LoadableResources.HOParticlesTail) is not { } template) return;
        var trail = SceneObject.Copy(template, copy.Transform.Parent!.SceneObject);
        trail.Transform.LocalPosition = copy.Transform.LocalPosition;
        trail.SetSceneLayerRecursively();
        Fly(trail, destination, FlySeconds).DelaySeconds(TrailLag);
        trail.DestroyLater(TrailSeconds);
    }

    /// <summary>Flies something to a place in a bow: it leaves sideways and arrives from above or below.</summary>
    private static Tween Fly(SceneObject item, Vector3 destination, float time)
    {
        var from = item.Transform.Position;
        var to = destination.Z(from.Z);
        return Tweens.Along(item, Course.Bezier(from, from.X((from.X + to.X) / 2), to.Y((from.Y + to.Y) / 2), to), time).Ease(Easing.InSine);
    }
}

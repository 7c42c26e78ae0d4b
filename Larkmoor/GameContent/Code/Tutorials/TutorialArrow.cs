namespace Larkmoor.Tutorials;

public sealed class TutorialArrowStarter : IWindowStarter
{
    public string GetGroup() => "Tutorial";
    public string GetName() => "Arrow";
    public void SetupModels(ViewController view) { }
}

/// <summary>An arrow that bobs beside something and points at it.</summary>
public sealed class TutorialArrow : LMViewController
{
    public enum TypeOfDirection { ToLeft = 0, ToRight = 1, ToBottom = 2, ToTop = 3, Invisible = 4 }

    private static TutorialArrow? shown;

    /// <summary>Points to the right as authored.</summary>
    public UISprite? pointer;

    private SceneObject? target;

    /// <summary>Shows the arrow at a widget. There is one at a time.</summary>
    /// <param name="tweenDistanceInPix">How far it moves.</param>
    public static TutorialArrow? ShowObject(SceneObject target, TypeOfDirection direction, bool nonBlocking, bool useDarkHole, float holeSizeCoeff,
        float tweenTime, float tweenDistanceInPix)
    {
        if (shown.Exists) shown.CloseSingle();
        shown = InstancesManager.WindowsManager.CreateWindow<TutorialArrow>(new TutorialArrowStarter())?.View;
        if (shown is null) return null;
        shown.target = target;
        shown.InputBlockNeeded = !nonBlocking;
        shown.Show();
        shown.Place(direction, holeSizeCoeff, tweenTime, tweenDistanceInPix);
        return shown;
    }

    public static void HideObject(SceneObject target)
    {
        if (shown.Exists && shown.target == target) shown.Close();
    }

    private void Place(TypeOfDirection direction, float room, float seconds, float pixels)
    {
        var (way, angle) = direction switch
        {
            TypeOfDirection.ToLeft => (new Vector3(-1, 0, 0), 180f),
            TypeOfDirection.ToBottom => (new Vector3(0, -1, 0), -90f),
            TypeOfDirection.ToTop => (new Vector3(0, 1, 0), 90f),
            _ => (new Vector3(1, 0, 0), 0f),
        };
        pointer!.SceneObject.Active = direction != TypeOfDirection.Invisible;
        var bounds = WidgetMath.Absolute(target!);
        var reach = Math.Abs(way.X) * bounds.Size.X / 2 + Math.Abs(way.Y) * bounds.Size.Y / 2;
        var place = bounds.Center with { Z = pointer.Transform.Position.Z } - way * (reach * room + pointer.Width / 2f);
        (pointer.Transform.Position, pointer.Transform.Angles) = (place, new Vector3(0, 0, angle));
        Tweens.Move(pointer.SceneObject, place - way * (pixels * (UIRoot?.PixelSizeAdjustment ?? 1)), seconds / 2).Ease(Easing.InOutSine).PingPong(Tween.Endless);
    }

    protected override void WhenDestroyed()
    {
        if (shown == this) shown = null;
        base.WhenDestroyed();
    }
}

namespace Larkmoor.HiddenObjectUI;

/// <summary>A number that was won or lost: it pops up, rises and is gone.</summary>
public static class RisingLabel
{
    private const float Seconds = 1, Rise = 44;

    public static void Play(UILabel label, string text)
    {
        label.Text = text;
        var item = label.SceneObject;
        item.Transform.LocalScale = new Vector3(0.4f);
        Tweens.Scale(item, Vector3.One, Seconds / 4).Ease(Easing.OutBack);
        Tweens.MoveLocal(item, Axis.Y, item.Transform.LocalPosition.Y + Rise, Seconds).Ease(Easing.OutCubic);
        Tweens.Alpha(label, 0, Seconds / 3).DelaySeconds(Seconds * 2 / 3).OnDone(() => item.DestroyLater());
    }
}

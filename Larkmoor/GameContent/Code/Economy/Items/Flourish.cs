namespace Larkmoor.Economy;

/// <summary>Small movements with which the windows of the economy answer the player. They run while a round stands still, too.</summary>
public static class Flourish
{
    private const float PulseSeconds = 0.15f, PuffSeconds = 0.5f, ShakeSeconds = 0.4f, ShakeDegrees = 7, Shakes = 3;

    /// <summary>Has something swell for a moment to draw the eye.</summary>
    public static void Pulse(SceneObject thing)
    {
        Tweens.Cancel(thing);
        Tweens.Value(thing, 1f, 1.25f, PulseSeconds, size => thing.Transform.LocalScale = new Vector3(size, size, 1)).PingPong(1).Unscaled();
    }

    /// <summary>One more of these: a copy of the picture grows and fades.</summary>
    public static void Puff(UISprite picture)
    {
        var copy = new SceneObject("Puff", picture.SceneObject).Add<UISprite>();
        (copy.Atlas, copy.SpriteName, copy.Width, copy.Height, copy.Depth) = (picture.Atlas, picture.SpriteName, picture.Width, picture.Height, picture.Depth + 1);
        Tweens.Scale(copy.SceneObject, new Vector3(2, 2, 1), PuffSeconds).Unscaled();
        Tweens.Alpha(copy, 0, PuffSeconds).Unscaled().OnDone(copy.SceneObject.DestroyNow);
    }

    /// <summary>Has something shake to and fro, as the answer to a click that can do nothing.</summary>
    public static void Refuse(SceneObject thing)
    {
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "wrong");
        Tweens.Value(thing, 1f, 0f, ShakeSeconds, left => thing.Transform.LocalAngles = new Vector3(0, 0, ShakeDegrees * left * MathF.Sin(left * Shakes * MathF.Tau))).Unscaled();
    }
}

namespace Larkmoor.MiniGames;

/// <summary>Behind the picture of a tool: light that tells that it works.</summary>
public sealed class ToolShine : MonoBehaviourEx
{
    private const float FlareSeconds = 0.5f, Turn = 60;

    /// <summary>The second one stands still, or turns against the first.</summary>
    public UISprite? shine, sparkle;

    /// <param name="beat">Seconds in which it fades while the tool works; 0 to flare up once.</param>
    public void Play(float beat)
    {
        Stop();
        foreach (var light in new[] { shine!, sparkle! })
        {
            (light.SceneObject.Active, light.Alpha, light.Transform.LocalScale) = (true, 1, Vector3.One);
            if (beat == 0) Flare(light, light == shine ? -1 : 1);
        }
        if (beat > 0) Tweens.Alpha(shine!, 0, beat).PingPong(Tween.Endless);
    }

    private static void Flare(UISprite light, int direction)
    {
        light.Transform.LocalScale = new Vector3(0, 0, 1);
        Tweens.Scale(light.SceneObject, Vector3.One, FlareSeconds).OnDone(() => Tweens.Alpha(light, 0, FlareSeconds));
        Tweens.Rotate(light.SceneObject, Vector3.UnitZ * direction, Turn, 2 * FlareSeconds).OnDone(() => light.SceneObject.Active = false);
    }

    public void Stop()
    {
        foreach (var light in new[] { shine!, sparkle! })
        {
            Tweens.Cancel(light.SceneObject);
            light.SceneObject.Active = false;
        }
    }
}

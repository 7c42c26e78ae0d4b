namespace Larkmoor;

/// <summary>One layer of the screen, with its cameras.</summary>
public sealed class SceneLayer : MonoBehaviourEx
{
    public Camera? GetMainCamera() => this.GetBelow<Camera>();
}

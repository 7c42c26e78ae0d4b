namespace Larkmoor.Map;

/// <summary>Gives its object's sprite the next of several pictures, so that a crowd shows them all.</summary>
public sealed class TakingTurns : SceneComponent
{
    private static int next;

    public string[] Sprites = [];

    protected override void WhenEnabled()
    {
        if (this.Get<SceneSprite>() is { SpriteName: "" } sprite) sprite.SpriteName = Sprites[next++ % Sprites.Length];
    }
}

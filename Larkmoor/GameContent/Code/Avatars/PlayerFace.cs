namespace Larkmoor.Avatars;

/// <summary>The player's own face, cut round: for rings. Where no picture was taken yet, a stranger's.</summary>
public sealed class PlayerFace : RoundPicture
{
    private Texture? own;

    /// <summary>Takes the newest picture.</summary>
    public void Refresh()
    {
        var before = own;
        own = AvatarsController.LoadMainAvatarTexture();
        Texture = own ?? Assets.Load<Texture>($"{LoadableResources.DefaultAvatars}A");
        before?.DestroyLater();
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (!own.Exists) Refresh();
    }

    protected override void WhenDestroyed()
    {
        own?.DestroyLater();
        base.WhenDestroyed();
    }
}

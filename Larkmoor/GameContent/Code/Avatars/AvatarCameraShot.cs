namespace Larkmoor.Avatars;

/// <summary>Takes the pictures of the player's figure, far away from the scene.</summary>
/// <remarks>Stand-in: there are no figures; it only reports.</remarks>
public class AvatarCameraShot : MonoBehaviourEx
{
    private const string Rig = "Customization/AvatarMaker";

    public event Action<AvatarCameraShot>? OnAvatarMade;

    /// <summary>None when the rig cannot be loaded.</summary>
    public static AvatarCameraShot? InstanceCameraShot() => Assets.Load<SceneObject>(Rig) is { } rig ? SceneObject.Copy(rig).Get<AvatarCameraShot>() : null;

    public virtual void MakeAvatars() => Tweens.AfterFrames(SceneObject, 1, () => OnAvatarMade?.Invoke(this));
}

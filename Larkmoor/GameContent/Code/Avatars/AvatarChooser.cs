using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>Shows the player's figure: the woman or the man, of which only one is in memory.</summary>
public sealed class AvatarChooser : MonoBehaviourEx
{
    /// <summary>Addresses of the two figures.</summary>
    public string female = "", male = "";

    private AssetLoad<SceneObject>? currentActiveOp;

    /// <summary>The first one that was enabled.</summary>
    public static AvatarChooser? Instance { get; private set; }

    /// <summary>The figure that is shown; none while it is on its way.</summary>
    public SceneObject? currentActive { get; private set; }
    public PlayerInfoModel.AvatarType curType { get; private set; }

    /// <summary>Whether the figure could not be loaded: nothing is on its way, and nothing has come.</summary>
    public bool HasFailed => currentActiveOp is { Done: true } && !currentActive.Exists;

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Player.InitDefaultDress();
    }

    protected override void WhenEnabled()
    {
        if (Player.Avatar != PlayerInfoModel.AvatarType.None) UpdateAvatar();
        if (!Instance.Exists) Instance = this;
    }

    public void UpdateAvatar() => UpdateAvatar(Player.Avatar);

    public void UpdateAvatar(PlayerInfoModel.AvatarType type)
    {
        if (type == curType) return;
        var delay = DynamicResourcesManager.ReleaseFrameCount;
        DynamicResourcesManager.ReleaseFrameCount = 0;  // two wardrobes at a time are too much
        if (currentActive.Exists) currentActive.DestroyNow();
        currentActive = null;
        currentActiveOp?.Release();
        currentActiveOp = Assets.FromAddress<SceneObject>(type == PlayerInfoModel.AvatarType.Female ? female : male);
        currentActiveOp.Completed += OnLoaded;
        curType = type;
        DynamicResourcesManager.ReleaseFrameCount = delay;
    }

    protected override void WhenDestroyed()
    {
        currentActiveOp?.Release();
        currentActiveOp = null;
        if (Instance == this) Instance = null;
        base.WhenDestroyed();
    }

    private void OnLoaded(AssetLoad<SceneObject> load)
    {
        if (load.Result is not { } figure)
        {
            Log.Error($"There is no figure for {curType}.");
            return;
        }
        currentActive = SceneObject.Copy(figure, SceneObject);
        LayerHelper.SetLayerRecursive(currentActive, SceneObject.Layer);
    }
}

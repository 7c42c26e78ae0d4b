/*
 * Runs the wardrobe scene from entry to exit. On creation it loads the scenery named by room, and
 * on start it opens the shop window. When the next level is preloaded, MakeAvatars has the camera
 * rig take its pictures, and Leave then saves in small steps. Both waits hang on handlers of
 * static LevelsManager events, so each handler has to come off again for loading to go on.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>The tailor's corner, where the player's figure is dressed. Who leaves it takes new pictures along.</summary>
public sealed class AvatarShop : MonoBehaviourEx
{
    /// <summary>The tab that opens first. Whoever leads here may choose another one.</summary>
    public static ItemModel.ItemType StartupPad { get; set; } = ItemModel.ItemType.AvatarHair;

    /// <summary>What the figure stands in.</summary>
    public string room = "";

    private AssetLoad<SceneObject>? scenery;
    private AvatarShopWindowController? avatarShopWindow;
    private bool makingAvatar;
    private float loadingProgress;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        GameController.GameStage = GameController.GameStageType.AvatarCustomizator;
        LevelsManager.OnLevelLoadedBlocking += KeepCover;
        scenery = Assets.FromAddress<SceneObject>(room);
        scenery.Completed += load =>
        {
            // A load that ends without a result copies nothing, but KeepCover still comes off
            // below, so the wait ends either way.
            if (load.Result is { } found) SceneObject.Copy(found, SceneObject).SetSceneLayerRecursively();
            LevelsManager.OnLevelLoadedBlocking -= KeepCover;
        };
    }

    protected override void WhenStarted()
    {
        var windows = InstancesManager.WindowsManager;
        avatarShopWindow = windows.CreateWindow<AvatarShopWindowController>(new AvatarShopWindowStarter(StartupPad))?.View;
        avatarShopWindow?.Show();
        // Reset only after the starter above has read it, so that a choice made by the caller
        // holds for one visit.
        StartupPad = ItemModel.ItemType.AvatarHair;
        windows.CaptureInitialWindowsCount();
        LevelsManager.OnPreloadLevelBlocking += MakeAvatars;
    }

    /// <summary>
    /// Does nothing when called; it matters only by being subscribed.
    /// </summary>
    private static void KeepCover(LevelsManager.Level level) { }

    /// <summary>Takes the pictures of the new clothes, for which the next scene waits, and tells how far that is.</summary>
    private float MakeAvatars()
    {
        // Later calls only report progress, so the pictures and Leave are started once.
        if (makingAvatar) return loadingProgress;
        makingAvatar = true;
        if (AvatarCameraShot.InstanceCameraShot() is { } rig)
        {
            rig.OnAvatarMade += OnAvatarMade;
            rig.MakeAvatars();
        }
        else StartRoutine(Leave());
        return loadingProgress;
    }

    private void OnAvatarMade(AvatarCameraShot rig)
    {
        rig.SceneObject.DestroyLater();
        StartRoutine(Leave());
    }

    private IEnumerator<Wait> Leave()
    {
        yield return Wait.FrameEnd;
        AvatarsController.Instance.SaveAvatar();
        loadingProgress = 0.1f;
        yield return Wait.FrameEnd;
        if (avatarShopWindow.Exists) avatarShopWindow.CloseSingle();
        loadingProgress = 0.2f;
        yield return Wait.FrameEnd;
        InstancesManager.Save(true);
        loadingProgress = 0.3f;
        yield return Wait.FrameEnd;
        // Taking the handler off marks the end, not the progress, which stops at 0.3.
        LevelsManager.OnPreloadLevelBlocking -= MakeAvatars;
    }

    protected override void WhenDestroyed()
    {
        scenery?.Release();
        LevelsManager.OnLevelLoadedBlocking -= KeepCover;
        // Needed when the scene goes before Leave has finished: the static event would still hold
        // this object and call it.
        LevelsManager.OnPreloadLevelBlocking -= MakeAvatars;
        base.WhenDestroyed();
    }
}

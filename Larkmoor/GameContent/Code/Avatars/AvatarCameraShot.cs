using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

/// <summary>Takes the pictures of the player's figure, far away from the scene. They stand for it wherever it does not move.</summary>
public class AvatarCameraShot : MonoBehaviourEx
{
    /// <summary>A figure that does not come in this time gets no pictures.</summary>
    private const float Patience = 10;

    public event Action<AvatarCameraShot>? OnAvatarMade;

    public Camera? AvatarCamera;

    /// <summary>The ground behind a face.</summary>
    public SceneObject? SubstrateBackground;
    public AvatarChooser? chooser;

    /// <summary>Half the height that each picture shows.</summary>
    public float AvatarCameraOrthoSizeAvatar = 163, AvatarCameraOrthoSizeAvatarSmall = 128, AvatarCameraOrthoSizeLevelUp = 281, AvatarCameraOrthoSizeShare = 500;

    /// <summary>Heights on the figure that lie in the middle of the pictures: of its face, of its bust, and of the whole.</summary>
    public float FaceHeight, BustHeight, MiddleHeight;

    private readonly List<RenderTarget> targets = [];
    private float oldScale = 1;
    private bool making;

    public RenderTarget CurrrentRenderTexture => Platformer.CurRetinaType == "1x" ? Target(256, 256) : Target(512, 512);
    public RenderTarget CurrentRenderLevelUpTexture => Platformer.CurRetinaType == "1x" ? Target(400, 434) : Target(800, 868);
    public RenderTarget CurrentRenderShareTexture => Target(600, 768);
    public RenderTarget CurrentSmallRenderTexture => Target(256, 256);

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    /// <summary>None when the rig cannot be loaded.</summary>
    public static AvatarCameraShot? InstanceCameraShot()
    {
        if (Assets.Load<SceneObject>(LoadableResources.AvatarMaker) is not { } template) return null;
        var rig = SceneObject.Copy(template);
        rig.Transform.Position = new Vector3(0, 0, 10000);
        InstancesManager.SceneLayersManager.ReorderLayers();
        return rig.Get<AvatarCameraShot>();
    }

    /// <summary>Ends with <see cref="OnAvatarMade"/>, whether there are pictures then or not.</summary>
    public virtual void MakeAvatars()
    {
        if (making) return;
        making = true;
        StartRoutine(Steps());
    }

    private IEnumerator<Wait> Steps()
    {
        chooser!.UpdateAvatar(Player.Avatar);
        var started = Clock.RealTime;
        while (!chooser.currentActive.Exists && !chooser.HasFailed && Clock.RealTime < started + Patience) yield return Wait.FrameEnd;
        if (chooser.currentActive.Exists)
        {
            oldScale = chooser.currentActive.Transform.LocalScale.X;
            yield return Wait.FrameEnd;
            foreach (var shot in Shots())
            {
                Pose(shot);
                yield return Wait.FrameEnd;  // widgets follow with the next layout
                yield return Wait.FrameEnd;
                Take(shot);
            }
            AvatarPictures.Note(Player);
        }
        else Log.Warn("The player's figure does not come: no pictures are taken.");
        AvatarCamera!.Target = null;
        chooser.SceneObject.DestroyLater();
        Guard.Each(OnAvatarMade, this);
    }

    /// <param name="Height">What of the figure lies in the middle.</param>
    private sealed record Shot(string Key, Func<AvatarImageData> Make, RenderTarget Target, float Scale, float Size, float Height, bool HasGround);

    private Shot[] Shots() =>
    [
        new(AvatarImageData.DataTypeName, static () => new AvatarImageData(), CurrrentRenderTexture, 0.5f, AvatarCameraOrthoSizeAvatar, FaceHeight, true),
        new(AvatarImageSmallData.DataTypeName, static () => new AvatarImageSmallData(), CurrentSmallRenderTexture, 0.47f, AvatarCameraOrthoSizeAvatarSmall, FaceHeight, true),
        new(AvatarImageShareData.DataTypeName, static () => new AvatarImageShareData(), CurrentRenderShareTexture, oldScale, AvatarCameraOrthoSizeShare, MiddleHeight, false),
        new(AvatarImageLevelUpData.DataTypeName, static () => new AvatarImageLevelUpData(), CurrentRenderLevelUpTexture, 0.6f, AvatarCameraOrthoSizeLevelUp, BustHeight, false),
    ];

    private void Pose(Shot shot)
    {
        chooser!.currentActive!.Transform.LocalScale = new Vector3(shot.Scale);
        SubstrateBackground?.Active = shot.HasGround;
        (AvatarCamera!.Target, AvatarCamera.OrthographicSize) = (shot.Target, shot.Size);
        AvatarCamera.Transform.LocalPosition = AvatarCamera.Transform.LocalPosition.Y(shot.Height * shot.Scale);
        SubstrateBackground?.Transform.LocalPosition = SubstrateBackground.Transform.LocalPosition.Y(shot.Height * shot.Scale);
    }

    /// <summary>The record comes first: if the program ends in between, the town finds that the picture is missing.</summary>
    private void Take(Shot shot)
    {
        var (width, height) = (shot.Target.Width, shot.Target.Height);
        AvatarCamera!.Render();
        var picture = new Texture(width, height, PixelFormat.Rgba32);
        picture.ReadFrom(shot.Target, new Rect(0, 0, width, height));
        var file = picture.ToPng();
        picture.DestroyNow();
        var record = Player.GetSafeDynamicModelData(shot.Key, () =>
        {
            var made = shot.Make();
            (made.ImageWidth, made.ImageHeight) = (width, height);
            return made;
        })!;
        try { Files.Replace(record.Path, stream => stream.Write(file)); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warn($"Failed to save {record.Path}: {e.Message}"); }
    }

    private RenderTarget Target(int width, int height)
    {
        if (targets.Find(t => t.Width == width && t.Height == height) is { } known) return known;
        var made = new RenderTarget(width, height);
        targets.Add(made);
        return made;
    }

    protected override void WhenDestroyed()
    {
        foreach (var target in targets) target.DestroyNow();
        targets.Clear();
        base.WhenDestroyed();
    }
}

namespace Larkmoor.Avatars;

public sealed class MakePhotoStarter() : WindowStarter<MakePhotoView>("HO", "MakePhotoWindow")
{
    protected override void SetUp(MakePhotoView view) => view.imagePath = ScreenshotMaker.Path;
}

/// <summary>A flash, and then the photo. It is shown in its folder by itself once, and by the button as often as asked for.</summary>
public sealed class MakePhotoView : LMViewController
{
    private const float FlashSeconds = 0.12f, FadeSeconds = 0.6f, LeastSeconds = 2;

    public PictureWidget? photo;

    /// <summary>The photo's card, with all that belongs to it.</summary>
    public SceneObject? card;
    public UIWidget? flash;

    [NotAuthored] public string imagePath = "";

    private Texture? texture;
    private bool canClose, sended;

    public override void Init()
    {
        base.Init();
        card!.Active = false;
        var height = UIRoot?.ActiveHeight ?? 768;
        (flash!.Width, flash.Height) = (2 * height * Screen.Width / Screen.Height, 2 * height);
    }

    /// <summary>Fades the flash in, which covers the screen while the photo is taken.</summary>
    public override void ShowAnimation()
    {
        flash!.Alpha = 0;
        Tweens.Alpha(flash, 1, FlashSeconds).OnDone(OnShown);
    }

    public void ShowPhoto()
    {
        if (File.Exists(imagePath))
        {
            texture = new Texture(2, 2, PixelFormat.Rgb24);
            texture.LoadPicture(File.ReadAllBytes(imagePath));
            photo!.Texture = texture;
            (photo.Width, photo.Height) = ((int)(texture.Width / Platformer.CurRetinaScale), (int)(texture.Height / Platformer.CurRetinaScale));
        }
        card!.Active = true;
        Tweens.Alpha(flash!, 0, FadeSeconds);
        card.Transform.LocalScale = new Vector3(1.2f, 1.2f, 1);
        Tweens.Scale(card, Vector3.One, FadeSeconds).Ease(Easing.OutBack).OnDone(() => Tweens.AfterSeconds(SceneObject, LeastSeconds, () =>
        {
            canClose = true;
            if (!sended) SendPhoto();
        }));
    }

    /// <summary>Closes when the photo could not be taken.</summary>
    internal void GiveUp()
    {
        (canClose, sended) = (true, true);
        flash!.Alpha = 0;
        Close();
    }

    public void OnShareButtonClicked() => SendPhoto();

    public void SendPhoto()
    {
        sended = true;
        AndroidNativeAPI.shareImage(imagePath, App.ProductName);
    }

    public override void Close()
    {
        if (canClose) base.Close();
    }

    protected override void WhenDestroyed()
    {
        texture?.DestroyLater();
        base.WhenDestroyed();
    }
}

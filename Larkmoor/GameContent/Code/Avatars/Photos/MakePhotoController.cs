/*
 * Runs one photo from the click to the closed window. A click opens the photo window; once that is
 * shown, two ScreenshotMaker copies are made, of which the second lays its overlay on the first
 * one's picture and writes the file. When the second reports back, the window shows the photo, or
 * Fail ends the attempt. Both outcomes end in PhotoWasClosed, which removes the copies and brings
 * the button back. Init has to come before the first click, since it sets the template paths.
 */
namespace Larkmoor.Avatars;

/// <summary>The camera button of a screen: takes a photo of its scene and shows it as a postcard.</summary>
public sealed class MakePhotoController : MonoBehaviourEx
{
    private const float FadeSeconds = 0.5f;

    /// <summary>The camera, and the button that it stands on.</summary>
    public UISkeletonWidget? makePhoto;
    public Button? makePhotoButton;

    private AssetLoad<SceneObject>? first, second;
    private string pathToFirstScreenShotMaker = "", pathToSecondScreenShotMaker = "";
    private ScreenshotMaker? screenshotMaker, screenshotMakerAdditionalInfo;
    private MakePhotoView? photoWnd;
    /// <summary>
    /// True from the click until the window has closed, so that further clicks do nothing
    /// meanwhile.
    /// </summary>
    private bool makingPhoto;

    private UISprite Face => makePhotoButton!.SceneObject.Get<UISprite>()!;

    public void Init(string firstPath, string secondPath)
    {
        (pathToFirstScreenShotMaker, pathToSecondScreenShotMaker) = (firstPath, secondPath);
        HideButton();
    }

    /// <summary>Shows the button: the camera hops in, and the button fades in behind it.</summary>
    public void Activate()
    {
        makePhotoButton!.SceneObject.Active = true;
        Face.Alpha = 0;
        Tweens.AfterFrames(SceneObject, 2, () =>
        {
            // Without a skeleton or its animation the duration counts as 0, and the fade starts at
            // once.
            var hop = makePhoto?.AnimationState?.SetAnimation(0, "appear", false)?.Animation.Duration ?? 0;
            Tweens.Alpha(Face, 1, FadeSeconds).DelaySeconds(hop);
        });
    }

    private void HideButton()
    {
        makePhotoButton!.SceneObject.Active = false;
        Face.Alpha = 0;
    }

    public void HideAnimation(float showTime)
    {
        if (makePhotoButton!.SceneObject.ActiveInScene) Tweens.MoveLocal(makePhotoButton.SceneObject, Axis.Y, makePhotoButton.Transform.LocalPosition.Y - Screen.Height, showTime);
    }

    public void OnMakePhotoClick()
    {
        if (makingPhoto) return;
        makingPhoto = true;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "make_photo");
        InputHelper.SwitchOFF(this);
        photoWnd = InstancesManager.WindowsManager.CreateWindow<MakePhotoView>(new MakePhotoStarter())?.View;
        if (!photoWnd.Exists)
        {
            Fail();
            return;
        }
        // Both handlers are in place before ShowImpl, so neither event can be missed.
        photoWnd.OnWindowWasShown += TakePhoto;
        photoWnd.OnWindowClosed += PhotoWasClosed;
        photoWnd.ShowImpl();
    }

    private void TakePhoto(ViewController window)
    {
        window.OnWindowWasShown -= TakePhoto;
        screenshotMaker = Make(ref first, pathToFirstScreenShotMaker);
        screenshotMakerAdditionalInfo = Make(ref second, pathToSecondScreenShotMaker);
        if (screenshotMaker is null || screenshotMakerAdditionalInfo is null)
        {
            Fail();
            return;
        }
        screenshotMaker.MakeScreenshot();
        // Only the second maker is waited for: its picture contains the first one's, and its
        // IsSaved tells whether the file was written.
        screenshotMakerAdditionalInfo.OnMakeScreenshot += PhotoIsThere;
        screenshotMakerAdditionalInfo.MakeScreenshot(screenshotMaker);
        HideButton();
    }

    /// <summary>Makes the object that takes the photo. Its template stays loaded for the next one.</summary>
    private static ScreenshotMaker? Make(ref AssetLoad<SceneObject>? load, string path)
    {
        // A handle that is missing or no longer valid is loaded anew; ref lets the field keep it
        // for the next photo.
        if (load is not { Valid: true }) load = Assets.FromAddress<SceneObject>(path);
        if (load.WaitUntilDone() is not { } template || InstancesManager.SceneLayersManager.SceneLayer is not { } scene) return null;
        return SceneObject.Copy(template, scene.SceneObject).GetBelow<ScreenshotMaker>(inactive: true);
    }

    private void PhotoIsThere()
    {
        screenshotMakerAdditionalInfo!.OnMakeScreenshot -= PhotoIsThere;
        // The event is raised inside the second maker's routine, and Fail may destroy that maker,
        // so the outcome is handled a frame later.
        Tweens.AfterFrames(SceneObject, 1, () =>
        {
            if (screenshotMakerAdditionalInfo is { IsSaved: true } && photoWnd.Exists)
            {
                photoWnd.ShowPhoto();
                InputHelper.SwitchON(this);
            }
            else Fail();
        });
    }

    /// <summary>Tells the player that the photo has failed, and lets the button work again.</summary>
    private void Fail()
    {
        InputHelper.SwitchON(this);
        // With no window there is no closing event, so the clean-up is called directly; otherwise
        // makingPhoto would stay true and block the button.
        if (photoWnd.Exists) photoWnd.GiveUp();
        else PhotoWasClosed(null);
        MessageBox.ShowMessageBox(null, "ID_Text_Photo_Failed");
    }

    private void PhotoWasClosed(ViewController? window)
    {
        window?.OnWindowClosed -= PhotoWasClosed;
        (photoWnd, makingPhoto) = (null, false);
        DropMakers();
        if (SceneObject.ActiveInScene) Activate();
    }

    private void DropMakers()
    {
        foreach (var maker in (ReadOnlySpan<ScreenshotMaker?>)[screenshotMaker, screenshotMakerAdditionalInfo])
            if (maker.Exists) RootOf(maker).DestroyNow();
        (screenshotMaker, screenshotMakerAdditionalInfo) = (null, null);
    }

    /// <summary>The maker may lie below the root of its template.</summary>
    private static SceneObject RootOf(ScreenshotMaker maker)
    {
        var scene = InstancesManager.SceneLayersManager.SceneLayer?.Transform;
        // Climbs until the parent is the scene layer: with the maker below a card and the card
        // below the layer, it stops at the card.
        var root = maker.Transform;
        while (root.Parent is { } above && above != scene) root = above;
        return root.SceneObject;
    }

    protected override void WhenDestroyed()
    {
        // Input was switched off in this object's name, so it is switched on again in case
        // destruction comes in the middle of a photo.
        InputHelper.SwitchON(this);
        DropMakers();
        first?.Release();
        second?.Release();
        base.WhenDestroyed();
    }
}

/*
 * Clicks the camera button and follows the photo to its window, its file and, on failure, its
 * message. Button puts a copy of the prefab under the UI root, gives it its two screenshot makers
 * and waits until it is ready. Every photo goes to the same path, so an older one may lie there
 * and must not be taken for the new one.
 */
namespace Larkmoor.Tests;

/// <summary>The camera button, wherever it stands.</summary>
public sealed class PhotoTests : VisitTest
{
    private MakePhotoController Button(string first = LoadableResources.FirstScreenshotMakerForAvatarShop)
    {
        Enter();
        var button = SceneObject.Copy(Assets.Load<SceneObject>("GUI/HO/PhotoButton")!, InstancesManager.WindowsManager.UIRoot!.SceneObject).Get<MakePhotoController>()!;
        button.Init(first, LoadableResources.SecondScreenshotMakerForAvatarShop);
        button.Activate();
        Host.Step(90);
        return button;
    }

    /// <summary>
    /// Throws if two photo windows are visible, so every read also checks that a double click made
    /// only one.
    /// </summary>
    private static MakePhotoView? View => InstancesManager.WindowsManager.VisibleViews.OfType<MakePhotoView>().SingleOrDefault();

    [Fact]
    public void APhotoStaysForTwoSeconds()
    {
        var button = Button();
        button.OnMakePhotoClick();
        button.OnMakePhotoClick();
        Assert.True(Host.StepUntil(static () => View is { card.Active: true }, 120));
        Assert.True(File.Exists(ScreenshotMaker.Path));
        Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);
        Host.Step(90);
        // After 90 steps the two seconds are not over and Close does nothing; 120 steps later it
        // works.
        View!.Close();
        Assert.True(View.IsVisible);
        Host.Step(120);
        View!.Close();
        Host.Step(60);
        Assert.Null(View);
        Assert.True(button.makePhotoButton!.SceneObject.Active);
    }

    /// <summary>A message, and the next click works.</summary>
    [Theory]
    [InlineData("Nowhere", false)]
    [InlineData(LoadableResources.FirstScreenshotMakerForAvatarShop, true)]
    public void WhatFailsShowsNoOldPhoto(string first, bool diskFull)
    {
        var button = Button(first);
        File.WriteAllText(ScreenshotMaker.Path, "old");
        Host.Faults.DiskFull = diskFull;
        button.OnMakePhotoClick();
        Assert.True(Host.StepUntil(static () => Message == "ID_Text_Photo_Failed", 240));
        Host.Step(60);
        Assert.Null(View);
        // The old file must survive a failure whole, neither shown nor overwritten.
        Assert.Equal("old", File.ReadAllText(ScreenshotMaker.Path));
        Host.Faults.DiskFull = false;
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        // The row with the unknown maker needs a real one before its second click can succeed.
        button.Init(LoadableResources.FirstScreenshotMakerForAvatarShop, LoadableResources.SecondScreenshotMakerForAvatarShop);
        button.OnMakePhotoClick();
        Assert.True(Host.StepUntil(static () => View is { card.Active: true }, 240));
        TakeErrors();
    }

    /// <summary>
    /// A limit of 13 keeps 11 characters and one of 16 keeps 14, each followed by three dots; a
    /// name that fits stays as it is.
    /// </summary>
    [Theory]
    [InlineData("Wren", 13, "Wren")]
    [InlineData("Twenty letters long.", 13, "Twenty lett...")]
    [InlineData("Twenty letters long.", 16, "Twenty letters...")]
    public void LongNamesAreCut(string name, int most, string shown) => Assert.Equal(shown, ScreenshotPlayerInfo.Shorten(name, most));
}

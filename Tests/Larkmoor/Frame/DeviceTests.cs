/*
 * Checks what the game derives from its device: picture resolution, phone or tablet, a lasting id,
 * frame rate, and also a countdown text and the visible area. Each test sets the host's window,
 * display or stored preferences first and then reads the result. Most of the cases sit right at a
 * limit, so they fix on which side it falls.
 */
namespace Larkmoor.Tests;

public sealed class DeviceTests() : GameTest(start: false)
{
    [Theory]
    [InlineData(1400, 1050, "2x", 2, "@2x")]
    [InlineData(1399, 1049, "1x", 1, "")]
    public void LargeScreensGetPicturesOfDoubleResolution(int width, int height, string type, float scale, string suffix)
    {
        Host.Resize(width, height);
        Host.Step();
        Assert.Equal((type, scale, suffix), (Platformer.CurRetinaType, Platformer.CurRetinaScale, Platformer.CurRetinaSuffix));
    }

    /// <summary>Some systems give a window the size of its display only after the first frames.</summary>
    [Theory]
    [InlineData(2560, true, "2x")]
    [InlineData(1920, true, "1x")]
    [InlineData(2560, false, "1x")]
    [InlineData(2560, null, "1x")]
    public void WhoeverBeginsOnALargeFullScreenGetsItsPictures(int display, bool? chosen, string type)
    {
        // A null leaves the option untouched, and the game then gets the same pictures as with
        // full screen turned off.
        if (chosen is { } full) OptionsData.Instance.FullScreen = full;
        Host.DisplaySize = new(display, 1080);
        Host.Step();
        Assert.Equal(type, Platformer.CurRetinaType);
    }

    // The host's display is as large as its window and does not tell its density, so it has 96 pixels an inch.
    [Theory]
    [InlineData(403, 537, "Phone")]
    [InlineData(404, 538, "Tablet")]
    public void ADisplaySevenInchesAcrossIsATablet(int width, int height, string type)
    {
        // The diagonal decides: 403 by 537 is about 671.4 pixels or 6.99 inches, 404 by 538 about
        // 672.8 or 7.01. IsTablet is expected to be true for both, so DeviceType is what tells
        // them apart.
        Host.Resize(width, height);
        Assert.Equal((type, true, "Android"), (Platformer.DeviceType, Platformer.IsTablet, Platformer.CurBuildPlatform));
    }

    [Fact]
    public void TheFirstIdStaysTheDevicesId()
    {
        // The last entry of the history is taken, and the history is then removed. The id is
        // remembered, so the second call leaves the new history unread, which is why its key still
        // exists.
        Preferences.Set("DID_History", """["older","newer"]""");
        Assert.Equal("newer", LMHelper.GetFirstDeviceID());
        Assert.False(Preferences.Has("DID_History"));
        Preferences.Set("DID_History", "[]");
        Assert.Equal("newer", LMHelper.GetFirstDeviceID());
        Assert.True(Preferences.Has("DID_History"));
    }

    [Theory]
    [InlineData("rubbish")]
    [InlineData("[]")]
    [InlineData("{}")]
    [InlineData("")]
    public void WithoutAUsableHistoryTheDevicesOwnIdCounts(string history)
    {
        Preferences.Set("DID_History", history);
        Assert.Equal(Device.Id, LMHelper.GetFirstDeviceID());
        Assert.Equal((false, Device.Id), (Preferences.Has("DID_History"), Preferences.Get("deviceID", "")));
        // Not every unusable history need log an error, and All passes on an empty list. What is
        // logged must come from reading the history.
        Assert.All(TakeErrors(), error => Assert.StartsWith("Failed to deserialize devices history: ", error));
    }

    [Fact]
    public void TheFrameRateFollowsProfilesAndBoosts()
    {
        var battery = InstancesManager.BatteryManager;
        // Economy is set first so that SetProfile has a real change to make.
        battery.CurProfile = BatteryManager.EnergyProfiles.Economy;
        battery.SetProfile(BatteryManager.EnergyProfiles.Normal);
        Assert.Equal((30, 1 / 26f), (Clock.TargetRate, Clock.FixedStep));

        battery.AcquireResources();
        // Boosts are counted, so after two calls and one release the rate is still 60. The profile
        // set meanwhile waits for the last release and then gives 26.
        battery.AcquireResources();
        battery.ReleaseResources();
        battery.SetProfile(BatteryManager.EnergyProfiles.Economy);
        Assert.Equal((60, 1 / 60f), (Clock.TargetRate, Clock.FixedStep));
        battery.ReleaseResources();
        Assert.Equal((26, 1 / 26f), (Clock.TargetRate, Clock.FixedStep));

        battery.AcquireResources();
        // Unlike SetProfile, assigning CurProfile takes effect during a boost: the rate falls to
        // 30 at once, and the release leaves it there.
        battery.CurProfile = BatteryManager.EnergyProfiles.Normal;
        Assert.Equal(30, Clock.TargetRate);
        battery.ReleaseResources();
        Assert.Equal(30, Clock.TargetRate);
    }

    /// <summary>
    /// Exactly 24 hours are still told as hours, and one millisecond more brings the day count,
    /// whose text starts with 1.
    /// </summary>
    [Theory]
    [InlineData(24 * 60 * 60 * 1000L, false)]
    [InlineData(24 * 60 * 60 * 1000L + 1, true)]
    public void LongCountdownsTellDays(long milliseconds, bool days)
    {
        var text = LMHelper.GetRemainingTimeStringDays(new Timer("Sale", milliseconds));
        Assert.Equal(days, text.StartsWith('1'));
        if (!days) Assert.Equal("24:00:00", text);
    }

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(0, -400, false)]
    [InlineData(600, 0, false)]
    public void FindsAreVisibleInsideThePicture(float x, float y, bool visible)
    {
        new SceneObject().Add<Camera>();
        var find = new SceneObject("key").Add<HOObject>();
        find.Transform.LocalPosition = new Vector3(x, y, 0);
        // The picture is a child of the find, so it is the parent's place that moves it in or out
        // of view.
        Assert.Equal(visible, HOVisualObject.IsObjectEnteredInVisibleArea(new SceneObject("picture", find.SceneObject).Add<HOVisualObject>()));
    }
}

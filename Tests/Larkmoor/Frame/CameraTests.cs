/*
 * Checks the conversions between world units and reference pixels, and between the views of two
 * cameras. At places a camera with a given half height, on which all the ratios rest.
 */
namespace Larkmoor.Tests;

public sealed class CameraTests() : GameTest(start: false)
{
    private static Camera At(Vector3 place, float size)
    {
        var camera = new SceneObject("camera").Add<Camera>();
        (camera.Transform.Position, camera.OrthographicSize) = (place, size);
        return camera;
    }

    /// <summary>
    /// A pixel is the size divided by 384, so 3.84 gives 0.01 units. Pixels count from the camera's
    /// place: 110.5 is 10.5 units from 100 and comes out as the whole number 10.
    /// </summary>
    [Theory]
    [InlineData(384, 110.5f, 10, 1)]
    [InlineData(3.84f, 100.1f, 10, 0.01f)]
    public void ReferencePixelsFollowTheCamerasSize(float size, float x, float pixels, float unit)
    {
        var camera = At(new Vector3(100, 0, -10), size);
        Assert.Equal(pixels, ViewHelper.returnPixelsFromUnitsInDepth(camera, x, 0, 0).X);
        Assert.Equal(unit, ViewHelper.returnPPUFromDepth(camera, 0), 5);
        Assert.Equal(100 + 10 * unit, ViewHelper.returnUnitsFromPixelsInDepth(camera, 10, 0, 5).X, 4);
    }

    [Fact]
    public void APlaceIsWhereTheOtherCameraShowsIt()
    {
        var (world, screen) = (At(new Vector3(1000, 500, -10), 768), At(new Vector3(0, 0, -10), 384));
        // The point lies (100, -50) from the world camera, and 384 / 768 halves that. The depth is
        // the one passed in. A size is halved alike, but without regard to where the cameras
        // stand.
        Assert.Equal(new Vector3(50, -25, 3), new Vector3(1100, 450, 0).CamToCam_ConvertPosition(world, screen, 3).Round());
        Assert.Equal(new Vector3(10, 20, 0), new Vector3(20, 40, 0).CamToCam_ConvertSize(world, screen, 0));
        Assert.Equal(Vector3.One, Vector3.One.CamToCam_ConvertPosition(world, null));
    }
}

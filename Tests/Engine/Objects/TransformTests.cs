/*
 * Checks how transforms combine through a parent, what a change of parent keeps, and in which
 * range angles are read back. Results are compared through Close, which allows for rounding.
 */
namespace Engine.Tests.Objects;

public class TransformTests : EngineTest
{
    [Fact]
    public void AChildFollowsItsParentAndKeepsItsPlaceWhenMovedElsewhere()
    {
        var parent = new SceneObject("p").Transform;
        var child = new SceneObject("c", parent.SceneObject).Transform;
        child.LocalPosition = new Vector3(10, 0, 0);
        parent.Position = new Vector3(100, 50, 0);
        parent.Angles = new Vector3(0, 0, 90);
        parent.LocalScale = new Vector3(2, 2, 1);
        // The local (10, 0, 0) is doubled to (20, 0, 0), turned by 90 degrees to (0, 20, 0) and
        // moved by (100, 50, 0).
        Close(new Vector3(100, 70, 0), child.Position);
        Close(new Vector3(10, 0, 0), parent.PointToLocal(child.Position));
        Assert.Equal(90, child.Angles.Z, 3);

        child.SetParent(null, keepWorld: true);
        Close(new Vector3(100, 70, 0), child.Position);
        Close(new Vector3(2, 2, 1), child.LocalScale);
        child.SetParent(parent, keepWorld: false);
        parent.LocalPosition = default;
        // Without keepWorld the numbers (100, 70, 0) become local: doubled to (200, 140, 0), then
        // turned to (-140, 200, 0) about a parent now at zero.
        Close(new Vector3(-140, 200, 0), child.Position);
        // A parent can't be put under its own child, as that would close a loop.
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child, true));
    }

    [Theory]
    [InlineData(0, 0, -90, 0, 0, 270)]
    [InlineData(0, 180, 0, 0, 180, 0)]
    [InlineData(20, 30, 40, 20, 30, 40)]
    public void AnglesComeBackFrom0To360(float x, float y, float z, float backX, float backY, float backZ)
    {
        var t = new SceneObject().Transform;
        t.LocalAngles = new Vector3(x, y, z);
        Close(new Vector3(backX, backY, backZ), t.LocalAngles);
    }

    private static void Close(Vector3 expected, Vector3 actual) => Assert.True((expected - actual).Length() < 0.01f, $"{expected} != {actual}");
}

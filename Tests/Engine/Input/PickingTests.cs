/*
 * Checks Picking's rays and spheres, the colliders' closest points and a Body's free movement.
 * Most tests place flat boxes and compare the names of what a ray along z meets, nearest first.
 * Names asks for all hits and for the first one, and insists that the two queries agree before it
 * returns anything.
 */
namespace Engine.Tests.Input;

public class PickingTests : EngineTest
{
    /// <summary>
    /// Starts 100 in front of z = 0, so a box there is hit at distance 100.
    /// </summary>
    private static readonly Ray towardsScene = new(new Vector3(0, 0, -100), Vector3.UnitZ);

    /// <summary>
    /// Flat in z, and reaching size / 2 to each side: 5 by default.
    /// </summary>
    private static BoxCollider Box(string name, Vector3 at, float size = 10, SceneObject? parent = null)
    {
        var item = new SceneObject(name, parent);
        item.Transform.LocalPosition = at;
        var box = item.Add<BoxCollider>();
        box.Size = new Vector3(size, size, 0);
        return box;
    }

    /// <summary>
    /// A radius of 0 makes the sphere a plain ray; without layers the default ones are searched. No
    /// hit gives an empty string.
    /// </summary>
    private static string Names(Ray ray, float radius = 0, int? layers = null)
    {
        var hits = new List<Hit>();
        Picking.SphereAll(ray, radius, 1000, layers ?? Picking.DefaultLayers, hits);
        var found = Picking.Sphere(ray, radius, 1000, layers ?? Picking.DefaultLayers, out var first);
        Assert.Equal(hits.Count > 0, found);
        if (found) Assert.Equal(hits[0], first);
        return string.Join(" ", hits.Select(h => h.SceneObject.Name));
    }

    [Fact]
    public void TheNearestComesFirstAndOfEquallyNearOnesTheOneDrawnLast()
    {
        Box("far", new Vector3(0, 0, 0.001f));
        Box("under", default);
        Box("over", default);
        // Spans 6 to 16 in x, so the ray at 0 misses it; the next box lies behind the ray's start.
        // "far" is only 0.001 deeper, which must still outweigh the drawing order.
        Box("beside", new Vector3(11, 0, 0));
        Box("behind", new Vector3(0, 0, -101));
        Assert.Equal("over under far", Names(towardsScene));
    }

    [Fact]
    public void LayersSwitchesAndMovesCountAtOnce()
    {
        var (a, b, c) = (Box("a", default), Box("b", default), Box("c", default));
        a.SceneObject.Layer = 5;
        b.SceneObject.Layer = Layers.Named("Ignore Raycast");
        // "b" is missing because its layer is not among the default ones; "c" comes before "a" as
        // the later of two equally near boxes.
        Assert.Equal("c a", Names(towardsScene));
        Assert.Equal("a", Names(towardsScene, layers: 1 << 5));
        c.Enabled = false;
        Assert.Equal("a", Names(towardsScene));
        // A disabled collider is not hit but still knows its bounds.
        Assert.Equal(10, c.Bounds.Size.X);
        a.SceneObject.Active = false;
        Assert.Equal("", Names(towardsScene));

        c.Enabled = true;
        c.Transform.LocalPosition = new Vector3(50, 0, 0);
        // No step lies between the move and the query, so picking must not work from positions of
        // the last frame.
        Assert.Equal("", Names(towardsScene));
        Assert.Equal("c", Names(new Ray(new Vector3(50, 0, -100), Vector3.UnitZ)));
    }

    [Fact]
    public void AHitNamesTheBodyAbove()
    {
        var parent = new SceneObject("body");
        parent.Add<Body>();
        var part = Box("part", default, parent: parent);
        Assert.True(Picking.Ray(towardsScene, 1000, -1, out var hit));
        // The hit names the object that carries the Body, but keeps the collider that was met.
        Assert.Equal((parent, part, 100f), (hit.SceneObject, hit.Collider, hit.Distance));
        Assert.False(Picking.Ray(towardsScene, 99, -1, out _));
    }

    /// <summary>
    /// The radius is 9 and the box ends at 5. At (12, 12) the corner is 7 * 1.414 = 9.9 away and
    /// out of reach; at (11, 11) it is 8.5 away and is met.
    /// </summary>
    [Theory]
    [InlineData(13, 5, true)]    // 8 beside the box's edge, which it reaches
    [InlineData(16, 5, false)]
    [InlineData(12, 12, false)]  // near the corner the box around is hit, the box is not
    [InlineData(11, 11, true)]
    public void ASphereReachesAsFarAsItsRadius(float x, float y, bool meets)
    {
        Box("box", default);
        Assert.Equal(meets ? "box" : "", Names(new Ray(new Vector3(x, y, -100), Vector3.UnitZ), 9));
    }

    [Fact]
    public void ASphereDoesNotReportWhatItTouchesAtTheStart()
    {
        Box("here", default);
        Box("there", new Vector3(0, 0, 50));
        // The sphere starts 5 from "here", less than its radius of 9, so it already touches that
        // box; "there" is 55 away.
        Assert.Equal("there", Names(new Ray(new Vector3(0, 0, -5), Vector3.UnitZ), 9));
    }

    [Fact]
    public void TurnedAndMirroredShapesAreHitWhereTheyAreSeen()
    {
        var box = Box("box", default);
        box.Transform.Angles = new Vector3(0, 0, 45);
        // Turned by 45 degrees, the box has a corner at 7.07 on the x axis, so 6.5 hits. The point
        // (4.5, 4.5) would lie in the unturned box, but is 6.4 from the middle towards a side that
        // ends at 5.
        Assert.Equal("box", Names(new Ray(new Vector3(6.5f, 0, -100), Vector3.UnitZ)));
        Assert.Equal("", Names(new Ray(new Vector3(4.5f, 4.5f, -100), Vector3.UnitZ)));
        // Out of the way, as it would also be hit by the rays below.
        box.SceneObject.Active = false;

        var sprite = new SceneObject("sprite");
        sprite.Add<MeshCollider>().Mesh = new Mesh([new(0, 0, -0.1f), new(10, 0, -0.1f), new(0, 10, -0.1f)], [0, 1, 2]);
        // Mirroring moves the triangle to negative x and reverses its winding, which must not
        // matter for a hit.
        sprite.Transform.LocalScale = new Vector3(-1, 1, 1);
        Assert.Equal("sprite", Names(new Ray(new Vector3(-2, 2, -100), Vector3.UnitZ)));
        Assert.Equal("", Names(new Ray(new Vector3(2, 2, -100), Vector3.UnitZ)));
        Assert.Equal("", Names(new Ray(new Vector3(-9, 9, -100), Vector3.UnitZ)));
        // The slanted side runs from (-10, 0) to (0, 10); (-7, 7) lies 2.83 beyond it, within the
        // radius of 3.
        Assert.Equal("sprite", Names(new Ray(new Vector3(-7, 7, -100), Vector3.UnitZ), 3));
    }

    [Fact]
    public void ClosestPointsLieOnTheShapeAndInsideArePointsThemselves()
    {
        // A tetrahedron: closed, so that points can lie inside.
        var solid = new SceneObject().Add<MeshCollider>();
        solid.Mesh = new Mesh([new(0, 0, 0), new(9, 0, 0), new(0, 9, 0), new(0, 0, 9)], [0, 2, 1, 0, 1, 3, 0, 3, 2, 1, 2, 3]);
        Assert.True(solid.Contains(new Vector3(2, 2, 2)));
        // The slanted face is where x + y + z = 9. The sum of 6 above is inside, 12 is outside,
        // and the nearest point of the face to (4, 4, 4) is (3, 3, 3).
        Assert.False(solid.Contains(new Vector3(4, 4, 4)));
        Assert.True((solid.ClosestPoint(new Vector3(4, 4, 4)) - new Vector3(3)).Length() < 0.001f);
        Assert.Equal(new Vector3(0, 0, 1), solid.ClosestPoint(new Vector3(-5, -5, 1)));
    }

    [Fact]
    public void AFreeBodyMovesInsideItsLimits()
    {
        var body = new SceneObject().Add<Body>();
        body.Velocity = new Vector3(100, -30, 0);
        body.Limits = new Bounds(default, new Vector3(40, 40, 0));
        // Unlimited, 61 steps of a sixtieth second would lead to about 101.7 and -30.5; the
        // limits, 40 wide around zero, stop the body at 20 and -20.
        Host.Step(61);
        Assert.Equal(20, body.Transform.Position.X);
        Assert.Equal(-20, body.Transform.Position.Y, 2);
        // The velocity is still set, but a kinematic body does not follow it.
        body.Kinematic = true;
        body.Transform.Position = default;
        Host.Step(10);
        Assert.Equal(default, body.Transform.Position);
    }
}

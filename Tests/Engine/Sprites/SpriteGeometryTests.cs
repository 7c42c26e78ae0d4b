/*
 * Checks the quads that SpriteGeometry writes for sliced, tiled and plain sprites. Each test fills
 * a new Geometry from the sprite made by Framed, and Quads turns the vertices back into pairs of
 * place and texture rectangle that can be compared with numbers worked out by hand. The sprite's
 * drawn area is 4 units taller than its logical one, which shows whether a method draws the part
 * outside the logical rectangle.
 */
namespace Engine.Tests.Sprites;

public class SpriteGeometryTests : EngineTest
{
    /// <summary>60 x 40 units with borders of 10; drawn are the logical rectangle and a shadow of 4 below it.</summary>
    private static SpriteDefinition Framed() => new("framed", new Vector2(60, 40), Vector2.Zero, new Rect(0, 0, 60, 44),
        [new(-30, -24), new(-30, 20), new(30, 20), new(30, -24)], [new(0, 0), new(0, 1), new(1, 1), new(1, 0)], new Material(Shader.Plain), null, new Vector4(10, 10, 10, 10));

    /// <summary>
    /// Relies on four vertices per quad, with the first and third at opposite corners; those two
    /// are enough to rebuild both rectangles.
    /// </summary>
    private static (Rect Place, Rect Uv)[] Quads(Geometry g)
    {
        var v = g.Vertices.ToArray();
        return [.. Enumerable.Range(0, v.Length / 4).Select(i => (Flat(v[i * 4].Position, v[i * 4 + 2].Position), Rect.FromCorners(v[i * 4].Uv, v[i * 4 + 2].Uv)))];

        static Rect Flat(Vector3 a, Vector3 b) => Rect.FromCorners(new(a.X, a.Y), new(b.X, b.Y));
    }

    [Fact]
    public void ASlicedSpriteKeepsItsCornersAndItsShadow()
    {
        var g = new Geometry();
        SpriteGeometry.AddSliced(g, Framed(), new Rect(0, 0, 200, 100), 0);
        var quads = Quads(g);
        Assert.Equal(9, quads.Length);
        // Quads run from the bottom row up and from left to right. The bottom row is the border of
        // 10 plus the shadow of 4, so it is 14 high and starts at -4, outside the rectangle asked
        // for. Its share of the texture is 14 of 44.
        Assert.Equal(new Rect(0, -4, 10, 14), quads[0].Place);
        Assert.Equal(new Rect(10, -4, 180, 14), quads[1].Place);
        Assert.Equal(new Rect(190, 90, 10, 10), quads[8].Place);
        Assert.Equal(1, quads[8].Uv.MaxX, 0.0001f);
        Assert.Equal(14 / 44f, quads[0].Uv.Height, 0.0001f);
    }

    [Fact]
    public void BordersShrinkWhereTheyDoNotFit()
    {
        var g = new Geometry();
        SpriteGeometry.AddSliced(g, Framed(), new Rect(0, 0, 10, 100), 0);
        // Two borders of 10 do not fit into a width of 10, so both are halved to 5. Nothing is
        // left between them, and the middle column is not drawn.
        Assert.Equal([0f, 5f], Quads(g).Select(q => q.Place.X).Distinct());
        Assert.Equal(10, Quads(g).Max(q => q.Place.MaxX));
    }

    [Theory]
    [InlineData(30, 20, 5)]
    [InlineData(45, 20, 7.5f)]
    [InlineData(30, 80, 10)]
    public void BelowItsOwnSizeASpriteShrinksWithItsCorners(float width, float height, float corner)
    {
        var g = new Geometry();
        SpriteGeometry.AddSliced(g, Framed(), new Rect(0, 0, width, height), 0);
        // The corner follows the larger of the two size ratios, up to 1: 45 of 60 is 0.75 and 20
        // of 40 is 0.5, which gives 7.5. For 30 by 80 the height ratio of 2 counts as 1, and the
        // corner stays 10.
        Assert.Equal([0, corner, width - corner], Quads(g).Select(q => q.Place.X).Distinct());
        Assert.Equal(height - corner, Quads(g)[^1].Place.Y);
    }

    [Fact]
    public void ARoundBadgeGrowsIntoAPill()
    {
        var g = new Geometry();
        // Side borders of 30 use up the sprite's whole width of 60, so its middle column is empty
        // in the texture. It must still be drawn, here 100 - 60 = 40 wide, or the pill would have
        // a hole.
        SpriteGeometry.AddSliced(g, Framed() with { Borders = new Vector4(30, 10, 30, 10) }, new Rect(0, 0, 100, 40), 0);
        Assert.Equal([new Rect(30, 10, 40, 20)], Quads(g).Select(q => q.Place).Where(p => p is { X: 30, Y: 10 }));
    }

    [Theory]
    [InlineData(100, 2)]
    [InlineData(130, 3)]
    public void RepeatedEdgesEndWithAWholePiece(float width, int pieces)
    {
        var g = new Geometry();
        SpriteGeometry.AddSliced(g, Framed(), new Rect(0, 0, width, 40), 0, repeatEdges: true);
        // The shadow puts the bottom row below zero, which picks it out. Its source piece is 60 -
        // 20 = 40 wide: at 100 the gap of 80 takes two, at 130 the gap of 110 takes three,
        // squeezed to about 36.7 each. The two corners are added to the count.
        var bottom = Quads(g).Where(q => q.Place.Y < 0).ToList();
        Assert.Equal(pieces + 2, bottom.Count);
        Assert.All(bottom.Zip(bottom.Skip(1)), pair => Assert.Equal(pair.First.Place.MaxX, pair.Second.Place.X, 0.001f));
        Assert.Equal(width, bottom[^1].Place.MaxX, 0.001f);
    }

    [Fact]
    public void TilesAreCutOffAtTheEnd()
    {
        var g = new Geometry();
        SpriteGeometry.AddTiled(g, Framed(), new Rect(0, 0, 150, 40), 0);
        var quads = Quads(g);
        // 150 holds two tiles of 60 and half of a third, which is cut in place and texture alike
        // rather than squeezed. The tiles cover the logical height of 40, without the shadow.
        Assert.Equal([new Rect(0, 0, 60, 40), new Rect(60, 0, 60, 40), new Rect(120, 0, 30, 40)], quads.Select(q => q.Place));
        Assert.Equal(0.5f, quads[2].Uv.MaxX, 0.0001f);
    }

    [Fact]
    public void APartLiesWhereItIsInTheWhole()
    {
        var g = new Geometry();
        // The last rectangle is a fraction of the whole: the right half of 120 starts at -60 + 60
        // = 0, and the lower half of 80 starts at -40.
        SpriteGeometry.AddPlain(g, Framed(), new Rect(-60, -40, 120, 80), 0, new Rect(0.5f, 0, 0.5f, 0.5f));
        Assert.Equal(new Rect(0, -40, 60, 40), Quads(g).Single().Place);
        Assert.Equal(0.5f, Quads(g).Single().Uv.X);
    }
}

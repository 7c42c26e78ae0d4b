/*
 * Exercises sprites on live scene objects: mirroring, materials of their own, usage reports, and
 * clips played frame by frame. Make builds a one-picture collection for the tests that need a
 * picture, and Book is put into the static SpriteCollection.Usage to log starts and stops. The
 * clip test shows no picture; it moves time on with Host.Step and reads SpriteName after each
 * step.
 */
namespace Engine.Tests.Sprites;

public class SceneSpriteTests : EngineTest
{
    private sealed class Book : ISpriteUsage
    {
        /// <summary>
        /// The sign tells a start from a stop and the number is the collection's Count, so a
        /// one-picture collection logs +1 and then -1.
        /// </summary>
        public readonly List<string> Entries = [];
        public void Started(SpriteCollection collection, SceneComponent user) => Entries.Add($"+{collection.Count}");
        public void Stopped(SpriteCollection collection, SceneComponent user) => Entries.Add($"-{collection.Count}");
    }

    /// <summary>
    /// With these settings a pixel comes out as one unit: the 40 by 20 picture is expected to
    /// centre on (20, 10), measured from its bottom-left anchor.
    /// </summary>
    private static SpriteCollection Make(float width) => SpriteCollection.FromTexture(new Texture((int)width, 20, PixelFormat.Rgba32), 384, 768, Pivot.BottomLeft);

    [Fact]
    public void FlippingMirrorsThePictureAndTheColliderAboutTheAnchor()
    {
        var sprite = new SceneObject("sprite").Add<SceneSprite>();
        sprite.Show(Make(40), "");
        var box = sprite.SceneObject.Add<BoxCollider>();
        (box.Center, box.Size) = (new Vector3(20, 10, 0), new Vector3(40, 20, 1));
        Assert.Equal(new Vector3(20, 10, 0), sprite.Bounds.Center);
        sprite.FlipX = true;
        // Setting the same value again must change nothing; if each assignment mirrored the
        // collider, its centre would be back at x = 20.
        sprite.FlipX = true;
        Assert.Equal(new Vector3(-20, 10, 0), sprite.Bounds.Center);
        Assert.Equal(new Vector3(-20, 10, 0), sprite.UntrimmedBounds.Center);
        Assert.Equal(new Vector3(-20, 10, 0), box.Center);
    }

    [Fact]
    public void AChangeToOwnMaterialsShowsOnNobodyElse()
    {
        var collection = Make(40);
        var (one, other) = (new SceneObject().Add<SceneSprite>(), new SceneObject().Add<SceneSprite>());
        one.Show(collection, "");
        other.Show(collection, "");
        // Going through Materials gives this sprite a material of its own, so the black stays off
        // the one that the other sprite shares.
        one.Materials[0].Color = Color.Black;
        Assert.Equal(Color.White, other.SharedMaterials[0].Color);
        var copied = SceneObject.Copy(one.SceneObject).Get<SceneSprite>()!;
        Assert.Equal(Color.Black, copied.SharedMaterials[0].Color);
        var own = one.Materials[0];
        // The own material goes with its sprite, so the copy made above must hold a separate one
        // to stay black and alive.
        one.SceneObject.DestroyNow();
        Assert.False(own.Exists);
        Assert.True(copied.SharedMaterials[0].Exists);
        Assert.True(other.SharedMaterials[0].Exists);
    }

    [Fact]
    public void ACollectionOnShowIsReportedOnceAndGivenBackOnce()
    {
        var book = new Book();
        SpriteCollection.Usage = book;
        var sprite = new SceneObject().Add<SceneSprite>();
        sprite.Collection = Make(40);
        sprite.SpriteName = "";
        // Switching the object off and on must not count as a stop and a new start.
        sprite.SceneObject.Active = false;
        sprite.SceneObject.Active = true;
        Assert.Equal(["+1"], book.Entries);
        sprite.SceneObject.DestroyNow();
        Assert.Equal(["+1", "-1"], book.Entries);
    }

    [Theory]
    [InlineData(ClipEnd.Repeat, "a b c a b c a")]
    [InlineData(ClipEnd.Stop, "a b c c c c c")]
    [InlineData(ClipEnd.TurnBack, "a b c b a b c")]
    public void AFlipBookShowsOneFrameAfterTheOther(ClipEnd end, string expected)
    {
        var item = new SceneObject();
        var sprite = item.Add<SceneSprite>();
        item.Add<FlipBook>().Play(new SpriteClip { FramesPerSecond = 10, End = end, Frames = [.. "abc".Select(c => new SpriteFrame { Sprite = $"{c}" })] });
        var shown = new List<string> { sprite.SpriteName };
        for (var i = 0; i < 6; i++)
        {
            // A frame lasts 0.1 s at 10 frames per second; the small surplus carries each step
            // past the frame's end despite rounding. With the name read before the loop, six steps
            // give seven entries.
            Host.Step(1, 0.1001f);
            shown.Add(sprite.SpriteName);
        }
        Assert.Equal(expected, string.Join(" ", shown));
    }
}

/*
 * Plays small animation clips on a Box and checks the values they set, the methods they call and
 * the way from state to state. Add builds the object and begins the clip, Host.Step moves it on,
 * and Box.Told keeps the calls in order. Most expected values follow from straight lines between
 * two keys, such as "0 0, 1 10", which gives 7.5 after 0.75 seconds.
 */
namespace Engine.Tests.Clips;

public class ClipTests : EngineTest
{
    /// <summary>
    /// Offers a clip a property, fields of two types, and a private and a public method, all found
    /// by name: renaming one breaks the clips below.
    /// </summary>
    public sealed class Box : SceneComponent
    {
        [Authored] public float Fill { get; set; }
        public int Count;
        public Color Tint;
        [NotAuthored] public List<string> Told = [];
        /// <summary>
        /// Runs in the middle of a call from the clip, which lets a test change the player or
        /// destroy the object at that moment.
        /// </summary>
        [NotAuthored] public Action? WhenHalf;

        private void Half()
        {
            Told.Add("half");
            WhenHalf?.Invoke();
        }

        public void EndOfAnimation() => Told.Add("end");
    }

    private static ClipTrack Track(string member, string keys, string target = "") => new() { Member = member, Keys = Curve.Parse(keys), Target = target };

    /// <summary>Opens in a second and then waits; raised, "Out" leads away.</summary>
    private static AnimationClip Opening() => new()
    {
        States =
        [
            new() { Name = "In", Next = "Wait", Tracks = [Track("fill", "0 0, 1 10")], Calls = [new() { At = 1, Method = "EndOfAnimation" }, new() { At = 0.5f, Method = "Half" }] },
            new() { Name = "Wait", Loop = true, Seconds = 0.5f, Calls = [new() { At = 0.25f, Method = "Half" }] },
            new() { Name = "Out", Flag = "Out", Tracks = [Track("fill", "0 10, 1 0")] },
        ],
    };

    /// <summary>
    /// The child "lid" is there for tracks with a target. One frame passes before Play, so that
    /// times in the tests count from this call.
    /// </summary>
    private (Box Box, ClipPlayer Player) Add(AnimationClip clip)
    {
        var item = new SceneObject("box");
        _ = new SceneObject("lid", item);
        var (box, player) = (item.Add<Box>(), item.Add<ClipPlayer>());
        player.Clip = clip;
        Host.Step();
        player.Play();
        return (box, player);
    }

    [Fact]
    public void AStateRunsOnceCallsItsMethodsOnceAndHandsOver()
    {
        var (box, player) = Add(Opening());
        Host.Step(3, 0.25f);
        Assert.Equal(7.5f, box.Fill, 0.001f);
        Assert.Equal(0.75f, player.Position, 0.001f);
        Assert.Equal(["half"], box.Told);
        // 1.05 seconds pass the end, yet Fill is exactly the last key's 10. "end" comes after
        // "half" although it is listed first: the time decides. Length is now that of "Wait".
        Host.Step(1, 0.3f);
        Assert.Equal(10, box.Fill);
        Assert.Equal(["half", "end"], box.Told);
        Assert.Equal(0.5f, player.Length);
        Host.Step(4, 0.25f);
        Assert.Equal(["half", "end", "half", "half"], box.Told);  // each round anew
    }

    [Fact]
    public void FlagsLeadToTheirStateAndBack()
    {
        var (box, player) = Add(Opening());
        player.SetFlag("Out", false);  // was not up
        player.SetFlag("Out", true);
        // The first key is applied as the flag goes up, without waiting for a frame.
        Assert.Equal(10, box.Fill);
        Host.Step(1, 0.3f);
        player.SetFlag("Out", true);  // is up already
        Host.Step(1, 0.3f);
        // 10 - 0.6 * 10: raising the flag again did not begin the state anew.
        Assert.Equal(4, box.Fill, 0.001f);
        Host.Step(2, 0.3f);
        // "Out" neither loops nor has a next state, so the player stops; lowering the flag starts
        // it again with "In".
        Assert.False(player.Playing);
        player.SetFlag("Out", false);
        Host.Step(1, 0.3f);
        Assert.Equal(3, box.Fill, 0.001f);
    }

    [Fact]
    public void EnabledAgainItBeginsWithTheDefaultState()
    {
        var (box, player) = Add(Opening());
        player.Play("Out");
        Host.Step(1, 0.3f);
        player.SceneObject.Active = false;
        player.SceneObject.Active = true;
        // "In" has set its first key already, before any frame.
        Assert.Equal(0, box.Fill);
        Assert.True(player.Playing);
    }

    [Fact]
    public void AMethodMayBeginAnotherStateOrEndTheObject()
    {
        var (box, player) = Add(Opening());
        box.WhenHalf = () => player.Play("Out");
        Host.Step(4, 0.3f);
        Assert.Equal(["half"], box.Told);
        // The call comes in the second frame and starts "Out" at 0; two more frames make 0.6
        // seconds and so 4.
        Assert.Equal(4, box.Fill, 0.001f);
        (box, player) = Add(Opening());
        // The player is destroyed by its own call, and the next frame must neither fail nor call
        // again.
        box.WhenHalf = box.SceneObject.DestroyNow;
        Host.Step(1, 0.3f);
        Host.Step(1, 0.3f);
        Assert.Equal(["half"], box.Told);
    }

    [Fact]
    public void AMethodMayLieOnAnObjectAbove()
    {
        var box = new SceneObject("box").Add<Box>();
        // Neither "lid" nor "hinge" has the method, so the search has to climb two objects. Play
        // is not called: the clip begins by itself.
        new SceneObject("lid", new SceneObject("hinge", box.SceneObject)).Add<ClipPlayer>().Clip =
            new AnimationClip { States = [new() { Calls = [new() { At = 0.5f, Method = "Half" }] }] };
        Host.Step(5, 0.25f);
        Assert.Equal(["half"], box.Told);
    }

    [Fact]
    public void KeysMovePlacesNumbersAndColours()
    {
        var (box, player) = Add(new AnimationClip { States = [new() { Tracks =
        [
            Track("angle", "0 0, 1 90", "lid"), Track("scaleX", "0 1, 1 3"), Track("Box.count", "0 0, 1 5"), Track("tint", "0 #000000, 1 #FFFFFF00"),
        ] }] });
        // With no speed the frames apply the set position without leaving it.
        player.Speed = 0;
        player.Position = 0.5f;
        Host.Step(5);
        // Halfway, 2.5 becomes 2 in the whole number Count, and the colour's alpha goes from 1 to
        // 0 like its other parts.
        Assert.Equal((45, 2, 2, new Color(0.5f, 0.5f, 0.5f, 0.5f)), (MathF.Round(box.SceneObject.Child("lid")!.Transform.LocalAngles.Z), box.Transform.LocalScale.X, box.Count, box.Tint));
    }

    [Fact]
    public void WhatTheClipDoesNotFindIsToldOnce()
    {
        var clip = new AnimationClip { States = [new() { Loop = true, Tracks = [Track("width", "0")], Calls = [new() { Method = "Fly" }] }] };
        for (var i = 0; i < 2; i++)
        {
            var (_, player) = Add(clip);
            player.Play("Outt");
            player.SetFlag("Up", true);
            Host.Step(3, 0.5f);
            Assert.True(player.Playing);
        }
        // The member, the method, the state and the flag are told once each, though two players
        // use the clip and it loops.
        Assert.Equal(4, TakeErrors().Count);
    }

    [Fact]
    public void ARunningClipAllocatesNothing()
    {
        Add(new AnimationClip { States = [new() { Loop = true, Seconds = 0.1f, Tracks = [Track("fill", "0 0, 0.1 1"), Track("x", "0 0, 0.1 1")] }] });
        // Lets whatever is made only once be made before counting. Then Life.Animate is called
        // directly, to keep the rest of a frame out of the count.
        Host.Step(20);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Life.Animate();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
